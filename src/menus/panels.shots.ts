/*
 * Lists the screenshots of the menu's panels in their states: loading, empty, full, failed, as a
 * guest and after certain presses. A shot first routes the panel's requests to an Answer, which
 * replies from FULL, passes the request on or aborts it, then opens the panel, waits for it to
 * settle and runs its own `next` step. The shots for loading wrap an ordinary one and leave its
 * requests hanging.
 */
import type { Page, Route } from "playwright-core";
import { type SheetShot, shots } from "../core/sheet";
import { CHARACTERS } from "../data/catalogue/characters";
import { HATS } from "../data/catalogue/hats";
import { defaultSave } from "../data/player/save";
import { pressText, textOf } from "../i18n/testTexts";
import type { TextKey } from "../i18n/translate";
import { testGift, testMissions, testPass } from "./daily/testReplies";
import { everywhere, openPanel, skipGiftOpening, type TestPanel } from "./testPanels";

/**
 * Long, short, unbroken, right-to-left and accented names, so that the rows are seen with text
 * that strains their layout.
 */
const NAMES = ["Marguerite Waves", "Ben", "WWWWWWWWWWWWWWWW", "נועה", "sky_runner.77", "Ola", "Tomás"];

/**
 * Levels fall from 128 by 5 a place to 8 at the last index, 24. The strides reach CHARACTERS[72]
 * and HATS[51], so shorter catalogues would break this list as the module loads.
 */
const PLAYERS = Array.from({ length: 25 }, (_, i) => ({
  id: `player-${i}`,
  username: NAMES[i % NAMES.length],
  level: 128 - 5 * i,
  character_id: CHARACTERS[3 * i].id,
  color_id: `custom:${CHARACTERS[3 * i].accent}`,
  equipped_hat: HATS[2 * i + 3].id,
}));

/** Replies by the end of their address. */
type Replies = Record<string, unknown>;

/**
 * The keys do double duty: they name the canned replies and, joined in `shot`, make the pattern of
 * addresses to intercept. A new key is therefore intercepted without further work.
 */
const FULL: Replies = {
  get_daily_missions: testMissions(),
  claim_daily_mission: { state: testMissions(true), granted: 100 },
  get_my_daily_login: testGift(),
  claim_my_daily_login: { state: testGift(true), kind: "coins" },
  get_my_color_pass: testPass(),
  claim_my_pass_rewards: { state: testPass(9), coins_given: 320, diamonds_given: 15 },
  get_my_invite: { code: "K7PQ2MXA", invitedCount: 3, coinsEarned: 1500 },
  get_my_outfit_presets: PLAYERS.slice(0, 2).map(({ character_id, color_id, equipped_hat }, i) => ({
    ...defaultSave(),
    ...defaultSave().equipped,
    slot: i + 1,
    character: character_id,
    color: color_id,
    hat: equipped_hat,
  })),
  get_one_chance_board: {
    top: PLAYERS.slice(0, 10).map((look, i) => ({
      ...look,
      name: look.username,
      rank: i + 1,
      map: 24 - 2 * i,
      me: i === 4,
      look,
    })),
    me: { map: 16, rank: 5 },
  },
};

type Answer = (route: Route, name: string) => unknown;

/** The board, with the signed-in player in its fifth place. */
async function topPlayers(page: Page): Promise<object[]> {
  // Needs a signed-in page: without the stored session there is no user to read the id from, and
  // the call throws.
  const id = await page.evaluate(() => JSON.parse(localStorage.getItem("quillmoor.auth")!).user.id);
  // `with` returns a copy, so PLAYERS keeps its own fifth id for the other shots.
  return PLAYERS.with(4, { ...PLAYERS[4], id });
}

/**
 * public_leaderboard has no entry in FULL, so it falls through to the board built for the
 * signed-in player.
 */
const full: Answer = async (route, name) =>
  route.fulfill({ json: FULL[name] ?? (await topPlayers(route.request().frame().page())) });
/**
 * Requests named in FULL go on to the server; the leaderboard alone is answered here, with an
 * empty list.
 */
const empty: Answer = (route, name) => (name in FULL ? route.continue() : route.fulfill({ json: [] }));
const failed: Answer = (route) => route.abort();

type Extra = Partial<SheetShot> & { answer?: Answer; next?(page: Page): Promise<unknown> };

function shot(panel: TestPanel, state: string, { answer = full, next, ...rest }: Extra = {}): SheetShot {
  // The word boundary keeps a name from matching the start of a longer one: get_my_invite does not
  // match get_my_invite_x.
  const asked = new RegExp(`/(${Object.keys(FULL).join("|")}|public_leaderboard)\\b`);
  // `rest` is spread last so that a shot can replace these defaults, even with an explicit
  // undefined, as GUEST does to drop the account.
  return {
    name: `${panel}-${state}`,
    path: "/",
    size: "small",
    account: "marguerite",
    async prepare(page) {
      await page.emulateMedia({ reducedMotion: "reduce" });
      await skipGiftOpening(page);
      // The handler runs just for addresses that match the pattern, so the second match is sure to
      // find the name.
      await page.route(asked, (route) => answer(route, asked.exec(route.request().url())![1]));
    },
    async steps(page) {
      await openPanel(page, panel);
      await page.getByRole("dialog").waitFor();
      // In the loading state that text never goes away, so waiting for it to vanish would run into
      // the timeout.
      if (state !== "loading")
        await page.getByText(await textOf(page, "common.loading")).waitFor({ state: "detached" });
      await next?.(page);
      await page.waitForTimeout(600);
    },
    ...rest,
  };
}

/** A text that these have of their own while they wait; the others look as the frame does without their code. */
const WAITING: Partial<Record<TestPanel, TextKey>> = {
  missions: "dm.loading",
  onechance: "oc.ask",
  look: "presets.hint",
};

/** No answer comes once the menu stands. */
function loading(panel: TestPanel): SheetShot {
  const next = async (page: Page) =>
    page.getByText(await textOf(page, WAITING[panel] ?? "common.loading")).waitFor();
  const waiting = shot(panel, "loading", { answer: failed, next });
  return {
    ...waiting,
    async steps(page) {
      // Playwright asks the newest matching handler first, so this one comes before the one from
      // `prepare`. Its empty body neither answers nor passes on, which leaves the requests
      // pending.
      await page.route("**/rest/v1/**", () => {});
      // Requests of the first load may already have been aborted by `failed`; the reload makes the
      // page ask again, now under the silent handler.
      await page.reload();
      await waiting.steps!(page);
    },
  };
}

/** Another tab of the browser signs out while the panel is open. */
const signOutElsewhere = (page: Page) =>
  page.evaluate(() => new BroadcastChannel("quillmoor.auth").postMessage({ event: "SIGNED_OUT" }));

const FETCHING = ["missions", "gift", "pass", "top", "onechance", "look", "invite"] as const;
const GUEST: Extra = { account: undefined, answer: (route) => route.continue() };
const KID = { account: "HappyPanda1234", child: true };
const press = (key: TextKey) => (page: Page) => pressText(page, key);

/**
 * The first group passes through `everywhere`; the shots after it are listed as they are. Gift and
 * pass keep their account for the guest state and lose it by a sign-out while open, whereas the
 * other panels start without one.
 */
export default shots([
  ...[
    ...FETCHING.flatMap((panel) => [
      loading(panel),
      shot(panel, "empty", { answer: empty }),
      shot(panel, "full"),
      shot(panel, "failed", { answer: failed }),
      shot(panel, "guest", panel === "gift" || panel === "pass" ? { next: signOutElsewhere } : GUEST),
    ]),
    shot("profile", "full"),
    shot("profile", "guest", GUEST),
    shot("share", "full", KID),
  ].flatMap(everywhere),
  shot("missions", "claimed", { next: press("dm.claim") }),
  shot("gift", "claimed", { next: press("gift.claim") }),
  shot("pass", "claimed", { next: press("pass.claimAll") }),
  shot("top", "kid", KID),
  shot("profile", "editing", { next: press("profile.edit") }),
  shot("profile", "dice", { ...GUEST, child: true, next: press("profile.edit") }),
  shot("profile", "kid", { ...KID, next: press("account.signOut") }),
  shot("profile", "delete", { next: press("account.delete") }),
  shot("profile", "deleted", {
    account: "leaver",
    // The order matters: the first press brings up the question that holds the confirming button.
    next: (page) => pressText(page, "account.delete").then(() => pressText(page, "account.deleteConfirm")),
  }),
]);
