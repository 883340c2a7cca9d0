import { afterEach, describe, expect, it, vi } from "vitest";
import { DICTIONARIES } from "./dictionaries";
import { initialLanguage, LANGUAGE_KEY, LANGUAGES } from "./languages";
import { isolateLtr, type TextValues, translateIn } from "./translate";

const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join();

describe("dictionaries", () => {
  it("hold every English text, each key in one place", () => {
    const sizes = DICTIONARIES.map((texts) => Object.keys(texts.en).length);
    expect(sizes).toEqual([
      659, 40, 52, 11, 13, 28, 100, 26, 16, 19, 20, 21, 19, 17, 17, 27, 7, 9, 31, 17, 0,
    ]);
    expect(new Set(DICTIONARIES.flatMap((texts) => Object.keys(texts.en))).size).toBe(1149);
  });

  it("translate known keys only, with the placeholders of the English text", () => {
    const faults = DICTIONARIES.flatMap((texts) =>
      LANGUAGES.flatMap(({ id }) =>
        Object.entries(texts[id])
          .filter(([key]) => !key.startsWith("lvl."))
          .filter(([key, text]) => !(key in texts.en) || placeholders(text) !== placeholders(texts.en[key]))
          .map(([key]) => `${id} ${key}`),
      ),
    );
    expect(faults).toEqual([]);
  });
});

it.each<[key: string, values: TextValues | undefined, text: string]>([
  ["splash.isOut", { name: "Coco" }, "Coco is out"],
  ["splash.isOut", { name: "{name} $&" }, "{name} $& is out"],
  ["splash.isOut", {}, "{name} is out"],
  ["splash.isOut", undefined, "{name} is out"],
  ["splash.isOut", { name: null }, "{name} is out"],
  ["splash.land", { n: 0 }, "+0 land"],
  ["loading.mapOf", { n: 3, total: 24 }, "Map 3/24"],
  ["reward.coins", { n: isolateLtr("+5") }, "\u2066+5\u2069 coins"],
  ["world.nowhere.name", { n: 1 }, "world.nowhere.name"],
  ["constructor", undefined, "constructor"],
])("%s with %o reads %s", (key, values, text) => {
  expect(translateIn("en", key, values)).toBe(text);
});

describe("the first language", () => {
  afterEach(() => vi.unstubAllGlobals());

  it.each<[stored: string | null, preferred: string[], language: string]>([
    [null, ["fr-FR", "he-IL", "en"], "he"],
    [null, ["ES-419"], "es"],
    [null, ["pt-BR"], "en"],
    [null, [""], "en"],
    ["ru", ["he"], "ru"],
    ["fr", ["uk"], "uk"],
    ["RU", ["ar"], "ar"],
  ])("stored %s, device %j: %s", (stored, languages, language) => {
    vi.stubGlobal("navigator", { languages });
    vi.stubGlobal("localStorage", { getItem: (key: string) => (key === LANGUAGE_KEY ? stored : null) });
    expect(initialLanguage()).toBe(language);
  });
});
