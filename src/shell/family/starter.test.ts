// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";

beforeEach(() => {
  localStorage.clear();
  vi.resetModules();
});

test.each([
  [{}, true],
  [{ "quillmoor.starter.v1": "" }, true],
  [{ "quillmoor.starter.v1": "pip" }, false],
  [{ "verdanmoss.save.v1": "{}" }, false],
])("a device that holds %j: first run %s", async (stored, first) => {
  for (const [key, text] of Object.entries(stored)) localStorage.setItem(key, text);
  expect((await import("./starter")).isFirstRun()).toBe(first);
});

test("the chosen character is the only one, worn in its own colour", async () => {
  const { chooseStarter, isFirstRun } = await import("./starter");
  const { defaultSave, loadSave } = await import("../../data/save");
  const { characterAccent } = await import("../../data/characters");
  chooseStarter("pip");
  const base = defaultSave();
  expect(loadSave()).toEqual({
    ...base,
    owned: { ...base.owned, characters: ["pip"] },
    equipped: { ...base.equipped, character: "pip", color: "custom" },
    customColor: characterAccent("pip"),
  });
  expect(isFirstRun()).toBe(false);
});

test("the game begins on a device that keeps nothing", async () => {
  const { chooseStarter, isFirstRun } = await import("./starter");
  vi.spyOn(console, "warn").mockImplementation(() => {});
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new Error("full");
  });
  chooseStarter("pip");
  expect(isFirstRun()).toBe(false);
});
