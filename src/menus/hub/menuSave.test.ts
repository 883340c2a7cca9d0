// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { BackendStandIn } from "../../data/player/backendStandIn";
import type { PlayerSave } from "../../data/types";

/**
 * The row of an account that has not chosen a look yet. Ben gets it, and the tests expect the menu
 * to fill it with the look of the save.
 */
const NEW_ROW = {
  ...{ level: 1, xp: 0, coins: 250, owned_shirts: [], owned_glasses: [] },
  ...{ character_id: "", color_id: "", equipped_hat: "straw", hat_color: null },
  ...{ equipped_shirt: "none", shirt_color: "#29a9ff", shirt_accent_color: "", shirt_print_bg: null },
  ...{ equipped_glasses: "none", glasses_color: "#ffd23f" },
};

/**
 * Laid over NEW_ROW, with a look of her own, so here the row decides what is worn. Her hat,
 * character and stars differ from Ben's, which lets a test recognise them when they turn up in the
 * wrong place.
 */
const ANA = {
  ...{ ...NEW_ROW, id: "ana", username: "Ana", level: 9, xp: 40, coins: 7000, campaign_stars: { s1: 3 } },
  ...{ character_id: "pip", color_id: "sky-neon", equipped_hat: "crown", equipped_glasses: "star" },
  ...{ owned_hats: ["crown"], owned_glasses: ["none", "star"] },
};

/**
 * These three are filled anew before each test, because the modules behind them are loaded again
 * each time. A static import would hold on to an older instance.
 */
let backend: BackendStandIn;
let saves: typeof import("../../data/player/save");
let menus: typeof import("./menuSave");
let leaveMenu = (): void => {};

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/**
 * Leaves the unsubscribe function in leaveMenu, so that afterEach ends the menu even when a test
 * fails halfway. A second call overwrites it, so leave the first menu before opening another.
 */
function openMenu() {
  const menu = menus.createMenuSave();
  leaveMenu = menu.follow();
  return menu;
}

async function signIn(id: string): Promise<void> {
  backend.signIn(id);
  await settle();
}

/**
 * Builds a change for setSave that touches hat and character only and keeps the rest of the save
 * it is given.
 */
const wear =
  (hat: string, character = "pip") =>
  (save: PlayerSave): PlayerSave => ({ ...save, equipped: { ...save.equipped, hat, character } });

/** From now on a write reaches its row only when the returned function is called, the oldest first. */
function slowConnection(): () => Promise<unknown> {
  // Each update parks its resolver here until the test lets it through. Calling the returned
  // function with nothing under way throws, so it also checks that a write was really waiting.
  const underWay: (() => void)[] = [];
  backend.beforeUpdate = () => new Promise((arrive) => underWay.push(arrive));
  return () => {
    underWay.shift()!();
    return settle();
  };
}

/**
 * Only the save's own key is refused; other keys still reach the real setItem, which has to be
 * picked up before the spy takes its place.
 */
function refuseSaves(): void {
  vi.spyOn(console, "warn").mockReturnValue();
  const { setItem } = Storage.prototype;
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(function (this: Storage, key, text) {
    if (key === "quillmoor.save.v1") throw new Error("full");
    setItem.call(this, key, text);
  });
}

/**
 * One entry for each update sent, in order, so a test sees both which hats were written and how
 * often.
 */
const hatsWritten = () => backend.paramsOf("update").map((columns) => columns.equipped_hat);

beforeEach(async () => {
  localStorage.clear();
  // The modules keep state of their own, such as the account store. Emptying the registry before
  // the imports gives each test fresh instances that share one another.
  vi.resetModules();
  backend = (await import("../../data/player/backendStandIn")).useBackendStandIn();
  saves = await import("../../data/player/save");
  menus = await import("./menuSave");
  backend.rows.set("ana", ANA);
  backend.rows.set("ben", { ...NEW_ROW, id: "ben", username: "Ben" });
  (await import("../../data/player/account")).startAccount();
});

afterEach(async () => {
  // The menu stops following before the sign-out, so it doesn't react to the account going away.
  leaveMenu();
  backend.signOut();
  await settle();
});

test("the row brings name, figures and what is worn, and is not written back", async () => {
  const menu = openMenu();
  expect(menus.isAccountLinked()).toBe(false);
  await signIn("ana");
  expect(menu.store.get()).toMatchObject({
    ...{ username: "Ana", level: 9, xp: 40, coins: 7000, shirtAccentColor: "#b9f4ff" },
    equipped: { character: "pip", color: "sky-neon", hat: "crown", glasses: "star" },
    owned: { glasses: ["none", "star"], colors: expect.arrayContaining(["galaxy"]) },
  });
  expect(saves.loadSave()).toEqual(menu.store.get());
  expect(menus.isAccountLinked()).toBe(true);
  expect(hatsWritten()).toEqual([]);
});

test("a guest's look stays on in a new account, and is written once", async () => {
  const menu = openMenu();
  // A guest has no profile, so setSave keeps the change on the device and sends nothing. Ben's row
  // has no look, so his sign-in then writes the wizard hat to it, a single time.
  await menu.actionsOf(null).setSave(wear("wizard"));
  expect(hatsWritten()).toEqual([]);
  await signIn("ben");
  expect(saves.loadSave().equipped.hat).toBe("wizard");
  expect(hatsWritten()).toEqual(["wizard"]);
});

test.each(["keeps", "refuses"])(
  "nothing of one account reaches the next on a device that %s the save",
  async (device) => {
    const menu = openMenu();
    await signIn("ana");
    if (device === "refuses") refuseSaves();
    // From here Ana's wizard hat is under way and the pirate hat waits behind it when Ben signs
    // in.
    const arrive = slowConnection();
    const ana = menu.actionsOf("ana");
    void ana.setSave(wear("wizard"));
    await settle();
    const waiting = ana.setSave(wear("pirate"));

    await signIn("ben");
    // These actions belong to Ana. As Ben is the user now, setSave returns without even calling
    // the change.
    void ana.setSave((save) => ({ ...save, owned: { ...save.owned, hats: ["late reply"] } }));
    await arrive();
    await arrive();
    await expect(waiting).rejects.toThrow();

    const fresh = { ...saves.defaultSave(), username: "Ben" };
    expect(menu.store.get()).toEqual(fresh);
    // The refusing device still holds Ana's save, so Ben's exists only in the menu's own copy.
    expect(saves.loadSave()).toMatchObject(device === "keeps" ? fresh : { username: "Ana" });
    expect(backend.rows.get("ben")).toMatchObject({ character_id: "sunny", equipped_hat: "straw" });
    // As one text, each call made as Ben can be searched at once for Ana's hats, stars and
    // character.
    const sentAsBen = JSON.stringify(backend.calls.filter(({ account }) => account === "ben"));
    expect(sentAsBen).not.toMatch(/crown|wizard|pirate|s1|pip/);
  },
);

test("of three quick changes over a slow connection the last stays on, also after PLAY", async () => {
  await signIn("ana");
  const { setSave } = openMenu().actionsOf("ana");
  const arrive = slowConnection();
  void setSave(wear("wizard"));
  await settle();
  const replaced = vi.fn();
  // The cap replaces this change before it is sent. Its promise then ends with the write that took
  // its place.
  setSave(wear("pirate")).then(replaced);
  void setSave(wear("cap", "robo"));
  const last = { hat: "cap", character: "robo" };
  // The row that arrives still wears the crown. Its coins are taken, but the look not yet written
  // stays on top.
  backend.change("ana", { coins: 1 });
  expect(saves.loadSave()).toMatchObject({ coins: 1, equipped: last });

  // Leaving stops the following of rows, not the writes already asked for.
  leaveMenu();
  await arrive();
  expect(saves.loadSave().equipped).toMatchObject(last);
  expect(replaced).not.toHaveBeenCalled();
  await arrive();
  expect(replaced).toHaveBeenCalled();
  expect(hatsWritten()).toEqual(["wizard", "cap"]);
  expect(backend.rows.get("ana")).toMatchObject({ equipped_hat: "cap", character_id: "robo" });

  // Once it is written the row decides again.
  backend.change("ana", { equipped_hat: "crown" });
  expect(openMenu().store.get().equipped).toMatchObject({ hat: "crown", character: "robo" });
});

test("a failed write is told to who waits for it, and a refused name is not taken", async () => {
  await signIn("ana");
  const menu = openMenu();
  const { setSave, rename } = menu.actionsOf("ana");
  // Imported here and not at the top, where it would be another class than the one the freshly
  // loaded modules know.
  const { Refusal } = await import("../../core/rpc");
  backend.failure = new Refusal("Closed for an hour");
  // Nobody handles this promise, so the test also covers that a dropped failure raises no
  // unhandled rejection, which vitest would report as an error.
  void setSave(wear("pirate"));
  await settle();
  await expect(setSave(wear("wizard"))).rejects.toThrow("Closed for an hour");
  // rename waits for the account before it touches the save, so a refusal leaves the old name.
  await expect(rename("Nova")).rejects.toThrow("Closed for an hour");
  expect(menu.store.get().username).toBe("Ana");

  backend.failure = null;
  await rename("Nova");
  await setSave(wear("cap"));
  expect(backend.rows.get("ana")).toMatchObject({ username: "Nova", equipped_hat: "cap" });
});

test("on a full device the menu goes on with its own copy", async () => {
  await signIn("ana");
  const menu = openMenu();
  refuseSaves();
  // The device refuses this save, so the menu holds it in memory. The next row must be folded into
  // that copy: starting from the device would lose the cap.
  await menu.actionsOf("ana").setSave((save) => ({ ...save, owned: { ...save.owned, hats: ["cap"] } }));
  backend.change("ana", { coins: 1 });
  expect(menu.store.get()).toMatchObject({ coins: 1, owned: { hats: ["cap", "crown"] } });
});
