// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { defaultSave, loadSave, SAVE_EVENT, saveHooks, storeSave } from "./save";

const KEY = "quillmoor.save.v1";
const OLD_KEY = "verdanmoss.save.v1";

beforeEach(() => {
  localStorage.clear();
  // The hook is module state and would otherwise carry over into the next test.
  saveHooks.stored = null;
});

test("a save of the older build loads, and the next write goes to the new key", () => {
  // `bubble` becomes `sunny`, which is already owned and so stays once, and `minibot` becomes
  // `robo`. The unknown `jumps` is dropped because only the default stats are copied, while the
  // unknown `badge` at the top level is kept.
  const old = JSON.stringify({
    coins: 900,
    owned: { characters: ["bubble", "sunny", "minibot"] },
    equipped: { character: "bubble", hat: "crown" },
    stats: { matches: 4, jumps: 9 },
    campaign: { stars: { s1: 3 } },
    badge: "founder",
  });
  localStorage.setItem(OLD_KEY, old);
  const base = defaultSave();
  const save = loadSave();
  expect(save).toEqual({
    ...base,
    coins: 900,
    owned: { ...base.owned, characters: ["sunny", "robo"] },
    equipped: { ...base.equipped, hat: "crown" },
    stats: { ...base.stats, matches: 4 },
    campaign: { stars: { s1: 3 }, best: {}, claimed: {} },
    badge: "founder",
  });

  // From now on the new key is found first, so the old text can stay as it was.
  storeSave({ ...save, coins: 901 });
  expect(loadSave()).toEqual({ ...save, coins: 901 });
  expect(localStorage.getItem(OLD_KEY)).toBe(old);
});

// Each field falls back on its own: a wrong kind, a number beyond the safe integers or a bad
// colour costs only that field. Text that is no record at all gives the whole default save.
test.each([
  ["{", {}],
  ["null", {}],
  ['{"coins":5,"campaign":null,"owned":{"hats":null},"equipped":{"hat":7}}', { coins: 5 }],
  ['{"coins":"5","xp":1e99,"level":null,"stats":{"wins":"x"},"play":{"stage":[]}}', {}],
  ['{"credits":8,"campaign":{"stars":[1],"claimed":"s1"}}', { credits: 8 }],
  ['{"shirtPrintBg":"#A1B2C3","shirtColor":""}', { shirtPrintBg: "#A1B2C3" }],
  ['{"shirtPrintBg":"red","glassesColor":3,"hatColor":3}', {}],
])("reads the stored text %s", (text, fields) => {
  localStorage.setItem(KEY, text);
  expect(loadSave()).toEqual({ ...defaultSave(), ...fields });
  // Loading repairs the save in memory only; the stored text stays untouched.
  expect(localStorage.getItem(KEY)).toBe(text);
});

test("a write is announced at once and handed on afterwards; a refused one is neither", async () => {
  // Reading inside the listener shows that the write comes before the event.
  const announced = vi.fn(() => loadSave().coins);
  // The failure must stay inside the promise chain of `storeSave`, because the save itself has
  // already succeeded.
  const stored = vi.fn(() => {
    throw new Error("no connection");
  });
  window.addEventListener(SAVE_EVENT, announced);
  saveHooks.stored = stored;
  const save = { ...defaultSave(), coins: 7 };
  storeSave(save);
  expect(announced).toHaveReturnedWith(7);
  expect(stored).not.toHaveBeenCalled();
  // The hook was queued as a microtask before this one, so it has run when the wait ends.
  await Promise.resolve();
  expect(stored).toHaveBeenCalledWith(save);

  // The write comes first in `storeSave`, so its error skips both the event and the hook, and the
  // counts below stay at 1.
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new Error("full");
  });
  expect(() => storeSave(save)).toThrow("full");
  await Promise.resolve();
  expect(announced).toHaveBeenCalledTimes(1);
  expect(stored).toHaveBeenCalledTimes(1);
  window.removeEventListener(SAVE_EVENT, announced);
});
