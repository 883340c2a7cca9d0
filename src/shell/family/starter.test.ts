// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";

// firstRun looks at the storage while it loads and keeps the result. The reset makes each test
// load it again.
beforeEach(() => {
  localStorage.clear();
  vi.resetModules();
});

// A starter or a save counts as a choice already made, the save of the older build included.
test.each([
  [{}, true],
  [{ "quillmoor.starter.v1": "" }, true],
  [{ "quillmoor.starter.v1": "pip" }, false],
  [{ "verdanmoss.save.v1": "{}" }, false],
])("a device that holds %j: first run %s", async (stored, first) => {
  // Has to be filled before the import, which already reads it.
  for (const [key, text] of Object.entries(stored)) localStorage.setItem(key, text);
  expect((await import("./firstRun")).isFirstRun()).toBe(first);
});

test.each(["sunny", "pip"] as const)("%s is the only character, worn in its own colour", async (id) => {
  const { isFirstRun } = await import("./firstRun");
  const { chooseStarter } = await import("./starter");
  const { defaultSave, loadSave } = await import("../../data/player/save");
  const { characterAccent } = await import("../../data/catalogue/characters");
  chooseStarter(id);
  const base = defaultSave();
  // Compares the whole save, so a starter that changed anything beyond these fields would fail
  // too.
  expect(loadSave()).toEqual({
    ...base,
    owned: { ...base.owned, characters: [id] },
    equipped: { ...base.equipped, character: id, color: "custom" },
    customColor: characterAccent(id),
  });
  expect(isFirstRun()).toBe(false);
});

test("the game begins on a device that keeps nothing", async () => {
  const { isFirstRun } = await import("./firstRun");
  const { chooseStarter } = await import("./starter");
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // Set on the prototype, where the methods of `localStorage` live; a spy on the object itself
  // would not take hold.
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new Error("full");
  });
  chooseStarter("pip");
  // Holds although nothing could be written, because `endFirstRun` also sets the store in memory.
  expect(isFirstRun()).toBe(false);
});
