/*
 * Lists the screenshots of the IO menus and worlds, and how the page gets into the state that each
 * one shows. Menus are fed by replacing network answers in `crowd`. World screens mostly reach
 * into the running visit through `visitOf` and change its game directly, then wait for the text or
 * dialog that proves the change was drawn. Both builders spread `more` last, so an entry's own
 * `prepare` or `steps` replaces the default instead of adding to it.
 */
import type { Page } from "playwright-core";
import { REFUSAL_CODE } from "../../core/rpc";
import { type ScreenName, type SheetShot, shots } from "../../core/sheet";
import { IO_WORLD_IDS } from "../../data/campaign/ioWorlds";
import { CHARACTERS } from "../../data/catalogue/characters";
import { COLORS } from "../../data/catalogue/colorCatalogue";
import type { AonCampaignState } from "../../online/worlds/winners";
import { fall, handedDown } from "../play/round/testSteps";
import type { IoVisit } from "./match/visit";

const SIZES: ScreenName[] = ["small", "landscape", "desktop"];
const NAMES = ["Mia", "Maximiliane_2014", "Noa", "Jolly Otter 42"];

/**
 * Winners for seven stages, with gaps between them, so that taken and free worlds appear together.
 * The third entry, stage index 2, is the player's own.
 */
const CROWNED: AonCampaignState = {
  worlds: IO_WORLD_IDS,
  max_cleared: 5,
  winners: Object.fromEntries(
    [0, 1, 2, 4, 5, 9, 14].map((stage, i) => {
      // Steps of 7 spread the portraits over the catalogue. The last entry has `i` = 6 and reads
      // `CHARACTERS[42]`, so a catalogue with fewer than 43 characters would throw here.
      const look = { character_id: CHARACTERS[7 * i].id, color_id: COLORS[i].id };
      return [IO_WORLD_IDS[stage], { name: NAMES[i % NAMES.length], me: i === 2, look }];
    }),
  ),
};

/** Answers in the server's place with winners, and with players in some worlds. */
async function crowd(page: Page): Promise<void> {
  // The same answer serves both requests, so it has to suit the campaign and the classic winners
  // alike.
  await page.route(/get_aon_campaign|get_classic_io_winners/, (route) => route.fulfill({ json: CROWNED }));
  await page.routeWebSocket(/realtime/, (socket) =>
    socket.connectToServer().onMessage((message) => {
      // Finds the world whose id the message mentions. A message without one gives -1, and -1 % 8
      // picks no length, which makes an empty player list.
      const world = IO_WORLD_IDS.findIndex((id) => String(message).includes(`-${id}-2`));
      // The eight counts repeat along the worlds: index 5 and index 13 both get 12 players, index
      // 0 gets 3.
      const players = Array.from({ length: [3, 0, 0, 0, 0, 12, 0, 1][world % 8] }, (_, i) => [
        i,
        { metas: [{ phx_ref: i }] },
      ]);
      const state = `"presence_state",${JSON.stringify(Object.fromEntries(players))}`;
      // Only an empty presence state is filled. Other messages lack that text and pass through
      // unchanged.
      socket.send(String(message).replace('"presence_state",{}', state));
    }),
  );
}

const menu = (name: string, path: string, more: Partial<SheetShot> = {}): SheetShot => ({
  name,
  path,
  account: "mia",
  size: SIZES,
  prepare: crowd,
  async steps(page) {
    await page.getByRole("main").waitFor();
    // A fixed pause comes first, because the check for empty portraits below would also succeed
    // while no portrait is on the page yet.
    await page.waitForTimeout(1500);
    // Portraits are drawn when the page has time.
    await page.waitForFunction(() => !document.querySelector("main span[style*='90px']:empty"));
  },
  ...more,
});

const visitOf = (page: Page) => handedDown<IoVisit>(page, "visit");

/** Fills the HUD as far as it goes. */
async function fillHud(page: Page): Promise<void> {
  // The function runs inside the page, so it can use the live game but nothing from this module's
  // scope.
  await (await visitOf(page)).evaluate(async ({ session: { game, onNotice } }) => {
    game.entities[0].protect = 100;
    // Waits frame by frame until six are alive, which guarantees a rival for the next step. The
    // game is paused only afterwards, since the count has to grow first.
    while (game.aliveCount < 6) await new Promise(requestAnimationFrame);
    // `filter` keeps the order, so entity 0 comes first as long as it is alive.
    const [player, rival] = game.entities.filter(({ alive }) => alive);
    game.paused = true;
    game.ioMissions!.active = { kind: "COINS", goal: 25, base: 0, left: 41 };
    player.boosts.SHIELD = 1;
    // Puts the rival exactly on the player's position.
    Object.assign(rival, { cx: player.cx, cy: player.cy });
    onNotice("Maximiliane_2014 entered the world", "#ff4f9a");
  });
  await page.getByText("⚔").waitFor();
}

/** The world's clock stands still at a win, so that its card stays. */
const wonBy = (winner: "player" | "rival") => async (page: Page) => {
  // `own` is handed over as an argument, because the page can't see the variable `winner` of the
  // outer function.
  await (await visitOf(page)).evaluate(({ session: { game, me } }, own) => {
    const now = game.wallClock();
    // With the clock fixed at `now`, the win below keeps an age of 4 however long the screenshot
    // takes.
    game.wallClock = () => now;
    const uid = own ? me.uid : "rival";
    // Long enough ago to be paid.
    game.aon = { winner: { uid, name: "Maximiliane_2014", color: "#ff4f9a" }, at: now - 4 };
  }, winner === "player");
  await page.getByRole("dialog").waitFor();
  await page.waitForTimeout(1000);
};

const world = (name: string, path: string, more: Partial<SheetShot> = {}): SheetShot => ({
  name,
  path,
  account: "mia",
  size: "small",
  steps: fillHud,
  ...more,
});

export default shots([
  menu("modes", "/io"),
  menu("modes-signed-out", "/io", { account: undefined, size: "small" }),
  menu("modes-signed-out-mirrored", "/io", { account: undefined, language: "he", size: "phone" }),
  menu("classic", "/io/classic"),
  menu("classic-signed-out", "/io/classic", { account: undefined, prepare: undefined, size: "phone" }),
  menu("campaign", "/aon-campaign"),
  menu("campaign-empty", "/aon-campaign", { prepare: undefined, size: "phone" }),
  menu("campaign-mirrored", "/aon-campaign", { language: "he", size: ["phone", "landscape"] }),
  menu("campaign-offline", "/aon-campaign", {
    size: "small",
    // Replaces `crowd`, so the request for the campaign fails as it would without a connection.
    prepare: (page) => page.route(/get_aon_campaign/, (route) => route.abort()),
  }),
  world("hud", "/io/summer", { size: ["small", "desktop"] }),
  world("hud-all-or-nothing", "/io/summer?mode=aon", { size: "landscape" }),
  world("hud-mirrored", "/io/summer?mode=aon", { language: "he" }),
  world("fallen", "/io/summer", {
    async steps(page) {
      await visitOf(page);
      await fall(page);
      // A trial click waits until the button can be clicked, but doesn't click it, so the card
      // stays open.
      await page.getByRole("button", { name: "NEW LIFE" }).click({ trial: true });
    },
  }),
  world("won", "/io/summer", { steps: wonBy("player") }),
  world("stage-won", "/io/summer?mode=aoncamp", {
    prepare: (page) => page.route(/record_aon_campaign_win/, (route) => route.fulfill({ json: CROWNED })),
    steps: wonBy("player"),
  }),
  world("stage-unrecorded", "/io/summer?mode=aoncamp", {
    // When recording a win throws, `recordWin` returns an outcome with `failed`, and the winner's
    // card shows it as a message.
    prepare: (page) =>
      page.route(/record_aon_campaign_win/, (route) =>
        route.fulfill({ status: 400, json: { code: REFUSAL_CODE, message: "This land is still locked." } }),
      ),
    steps: wonBy("player"),
  }),
  world("takeover", "/io/summer?mode=aon", {
    async steps(page) {
      // Starts the takeover halfway: an age of 100 out of 200 puts the eased count at 12 × (1 -
      // 0.5³) = 10.5 percent, with ample time left before the card goes.
      await (await visitOf(page)).evaluate(({ session: { game } }) => {
        game.entities[0].protect = 100;
        game.aonLast = { name: "Maximiliane_2014", pct: 12, at: game.time - 100, dur: 200 };
      });
      await page.getByText("Maximiliane_2014").waitFor();
    },
  }),
  world("rival-won", "/io/summer?mode=aon", { steps: wonBy("rival") }),
  world("unreachable", "/io/summer", {
    // No match is reached here, so the steps wait for the error text instead of filling the HUD.
    prepare: (page) => page.route(/\/profiles\?/, (route) => route.fulfill({ status: 400, json: {} })),
    steps: (page) => page.getByText("Connection failed").waitFor(),
  }),
]);
