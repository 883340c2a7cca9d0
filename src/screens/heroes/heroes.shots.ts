/*
 * Describes the pictures to be taken of the heroes lobby and of its match, each in a state that is
 * hard to reach by playing. The helpers build on each other: lobby and match give the path,
 * account, sizes and a wait, while result and cover refine match. Most states come from replies
 * that are put in place of the server's before the page opens, in prepare. The steps then wait
 * until the screen shows what the picture is about.
 */
import type { Page } from "playwright-core";
import { type ScreenName, type SheetShot, shots } from "../../core/sheet";
import { CHARACTERS } from "../../data/catalogue/characters";
import { COLORS } from "../../data/catalogue/colorCatalogue";
import type { HeroesRoundResult, HeroesServerState } from "../../online/worlds/heroesCalls";

const SIZES: ScreenName[] = ["small", "landscape", "desktop"];
const CREW = ["Mia", "Jolly Otter 42", "Maximiliane_2014", "Noa", "Brave Panda 7"].map((name, i) => ({
  id: String(i),
  name,
}));

/**
 * The round ends so many seconds after the first question. Players get the server's own key, because nobody else may
 * join the round's channel.
 */
function withRound(page: Page, seconds: number, more: Partial<HeroesServerState> = {}): Promise<unknown> {
  // Fixed once, while the time of the server is read anew for each reply. A page that asks again
  // therefore sees the round run down.
  const end = Date.now() + seconds * 1000;
  return page.route("**/rpc/heroes_my_match_state", async (route) => {
    // The request still goes to the server, and only its key is kept. The other fields are
    // replaced.
    const { roundKey }: HeroesServerState = await (await route.fetch()).json();
    const json: HeroesServerState = {
      roundKey: roundKey ?? "h7",
      startedAt: new Date(end - 900_000).toISOString(),
      endsAt: new Date(end).toISOString(),
      serverNow: new Date().toISOString(),
      humans: 12,
      lateJoinNewRound: false,
      paidRound: null,
      ...more,
    };
    return route.fulfill({ json });
  });
}

async function withRecord(page: Page): Promise<void> {
  await withRound(page, 500);
  const best = { percent: 71.44, participants: CREW, achieved_at: "2026-03-14T12:00:00Z" };
  await page.route("**/heroes_best?*", (route) => route.fulfill({ json: [best] }));
  // The last of the crew gets no row, so the record also shows a player without a known look. The
  // step of 7 spreads the characters, and the catalogue must reach at least index 21.
  const rows = CREW.slice(0, -1).map(({ id }, i) => ({
    id,
    character_id: CHARACTERS[7 * i].id,
    color_id: COLORS[i].id,
  }));
  await page.route("**/public_leaderboard?*", (route) => route.fulfill({ json: rows }));
}

/**
 * Whatever is in `more` replaces the default as a whole: a `size` of its own drops the three
 * sizes, and a `prepare` or `steps` of its own runs instead of the one here.
 */
const lobby = (name: string, more: Partial<SheetShot>): SheetShot => ({
  name,
  path: "/heroes-lobby",
  account: "mia",
  size: SIZES,
  async steps(page) {
    await page.getByRole("main").waitFor();
    await page.waitForTimeout(1500);
  },
  ...more,
});

const match = (name: string, more: Partial<SheetShot>): SheetShot => ({
  name,
  path: "/heroes",
  account: "mia",
  size: SIZES,
  // Two waits, as the buttons may be there while the cover still lies over the match. The
  // paragraph after the status is part of that cover, and the picture is taken once it is hidden.
  async steps(page) {
    await page.locator("button[data-side]").waitFor({ timeout: 120_000 });
    await page.locator("main p[role=status] + p").waitFor({ state: "hidden", timeout: 120_000 });
  },
  ...more,
});

const VICTORY: HeroesRoundResult = {
  winner: "blue",
  bluePercent: 71.44,
  redPercent: 20.3,
  coins: 500,
  xp: 300,
  gold: true,
  best: { percent: 71.44, participants: CREW },
};

/**
 * Keeps the record of the victory, because only the fields of this round differ.
 */
const DEFEAT: HeroesRoundResult = {
  ...VICTORY,
  winner: "red",
  bluePercent: 8.2,
  redPercent: 64,
  coins: 0,
  xp: 100,
  gold: false,
};

/** As the server tells it. */
const toReply = ({ coins, xp, ...verdict }: HeroesRoundResult) => ({
  ...verdict,
  roundCoins: coins,
  roundXp: xp,
});

/** Null for `verdict` stands for a server out of reach. */
const result = (name: string, verdict: HeroesRoundResult | null, more: Partial<SheetShot> = {}): SheetShot =>
  match(name, {
    async prepare(page) {
      // With 0 seconds the round is over by the time the page asks for it.
      await withRound(page, 0);
      // One pattern answers both calls, so it doesn't matter by which of them the page gets its
      // verdict.
      await page.route(/rpc\/heroes_(settle|collect)_round/, (route) =>
        verdict ? route.fulfill({ json: toReply(verdict) }) : route.abort(),
      );
    },
    async steps(page) {
      // The text differs by outcome: a verdict brings its XP, and an aborted call brings the
      // message of a failed connection.
      await page.getByText(verdict ? " XP" : "Connection failed").waitFor({ timeout: 120_000 });
      await page.waitForTimeout(1000);
    },
    ...more,
  });

/** The round before was won while the player was away. */
async function withFormerVictory(page: Page): Promise<void> {
  // The paid round has another key than the running one, so the page has a former verdict to
  // collect.
  await withRound(page, 500, { paidRound: "h0" });
  await page.route("**/rpc/heroes_collect_round", (route) => route.fulfill({ json: toReply(VICTORY) }));
}

/** Stays on the cover for ever, because the realtime connection never opens. */
const cover = (name: string, seconds: number, more: Partial<SheetShot> = {}): SheetShot =>
  match(name, {
    async prepare(page) {
      await withRound(page, seconds);
      // The handler neither connects to the server nor sends anything, so the page hears no word
      // from the channel.
      await page.routeWebSocket(/realtime/, () => {});
    },
    async steps(page) {
      // Waits for the same paragraph whose disappearance a plain match waits for.
      await page.locator("main p[role=status] + p").waitFor({ timeout: 120_000 });
      await page.waitForTimeout(1000);
    },
    ...more,
  });

export default shots([
  lobby("lobby-empty", {}),
  lobby("lobby-record", { size: [...SIZES, "phone"], prepare: withRecord }),
  lobby("lobby-mirrored", { language: "he", size: ["small", "landscape"], prepare: withRecord }),
  lobby("lobby-former-won", { language: "ru", size: "small", prepare: withFormerVictory }),
  lobby("lobby-signed-out", { account: undefined, size: "phone" }),
  cover("joining", 500),
  cover("joining-mirrored", 500, { language: "he", size: "small" }),
  cover("counting", 0, { size: "small" }),
  cover("unreachable", 500, {
    size: "small",
    // Takes the place of the cover's own preparation, so no round is made up: the very first
    // question about it fails.
    prepare: (page) => page.route("**/rpc/heroes_my_match_state", (route) => route.abort()),
    steps: (page) => page.getByText("Could not reach").waitFor({ timeout: 120_000 }),
  }),
  match("hud", { prepare: (page) => withRound(page, 500, { lateJoinNewRound: true }) }),
  match("hud-former-won", { size: "small", prepare: withFormerVictory }),
  match("hud-mirrored", { language: "he", size: "small" }),
  match("hud-3d", {
    size: "small",
    // Runs before the page's own scripts, so the setting is already stored when they read it.
    prepare: (page) => page.addInitScript(() => localStorage.setItem("qm.graphics", "3d")),
  }),
  result("victory", VICTORY),
  result("defeat", DEFEAT, { size: "small" }),
  result("defeat-mirrored", DEFEAT, { language: "he", size: "small" }),
  result("unreported", null, { size: "small" }),
]);
