/*
 * Checks how a text is looked up and filled in, and how the first language is chosen from the
 * stored one and the device's list.
 */
import { afterEach, describe, expect, it, vi } from "vitest";
import { initialLanguage, LANGUAGE_KEY } from "./languages";
import { isolateLtr, type TextKey, type TextValues, translateIn } from "./translate";

// A value goes in literally, so "$&" and braces inside it survive. Null leaves the placeholder,
// while 0 fills it. An unknown key comes back itself, even "constructor".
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
  expect(translateIn("en", key as TextKey, values)).toBe(text);
});

describe("the first language", () => {
  afterEach(() => vi.unstubAllGlobals());

  // A stored id must match exactly, so "RU" falls through to the device. There case and region are
  // ignored, and the first supported language wins.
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
    // Answers only to the real key, so reading another one would find nothing stored.
    vi.stubGlobal("localStorage", { getItem: (key: string) => (key === LANGUAGE_KEY ? stored : null) });
    expect(initialLanguage()).toBe(language);
  });
});
