/*
 * Checks each translation against the English texts. One suite runs per language and splits its
 * keys in two: those with an English text are compared with it, and level keys, which English
 * lacks, are checked by rules of their own. A check collects the keys that break a rule and
 * expects none, so a failure names the keys to mend. The tables at the top hold the accepted
 * exceptions and must change along with the texts.
 */
import { describe, expect, it } from "vitest";
import type { LanguageId } from "../languages";
import { TEXTS as ar } from "./ar/all";
import { TEXTS as ENGLISH } from "./en/all";
import { DEVELOPER_NAME } from "./en/uiApp";
import { TEXTS as es } from "./es/all";
import { TEXTS as he } from "./he/all";
import { TEXTS as ru } from "./ru/all";
import { TEXTS as uk } from "./uk/all";

type Texts = Record<string, string>;
type Translated = Exclude<LanguageId, "en">;
const en: Texts = ENGLISH;
const LANGUAGES: Record<Translated, Texts> = { he, es, ar, ru, uk };
const words = (text: string) => text.trim().split(/\s+/);

/** Keys in which English shows. */
const GAPS: Record<Translated, number> = { he: 0, es: 21, ar: 21, ru: 5, uk: 5 };

/** Keys that read as in English: in all languages, and in some. */
const EQUAL_IN_ALL =
  words(`common.logoAria room.boxRush om.boxRush heroes.title iomodes.title pass.title pass.open
  sales.col.heroes sales.col.bossrush ioworlds.suffix ioworlds.cardAria color.hex wardrobe.powerupsLocked
  powerups.lockedTitle rooms.seats br.seats br.hud.elapsed`);
/**
 * Shared by Russian and Ukrainian, so translating one of these in a single language means giving
 * that language its own list.
 */
const EQUAL_IN_CYRILLIC = words("rooms.pinShort br.title modes.live sales.col.cool sales.col.live");
const EQUAL: Record<Translated, string[]> = {
  he: ["modes.live"],
  ar: [],
  ru: EQUAL_IN_CYRILLIC,
  uk: EQUAL_IN_CYRILLIC,
  es: words(`settings.audio menu.tutorial brand.boxName family.ROBOTS round.ko rooms.pinShort br.title br.c.hexer
    rs.kos sales.col.cool sales.col.live sales.col.halloween sales.col.hiphop sales.col.neo cmap.rivalsOne
    authui.perkOnline setui.beta oc.top oc.rank`),
};

/** Words that keep their Latin letters wherever the English text has them. */
const KEPT = ["Quillmoor", DEVELOPER_NAME, "DAZIDA DE", "BOX RUSH", "COLOR PASS", "WASD", "Google"];
/**
 * Kept in the order of the level keys, because the lists are compared in order.
 */
const RUSH_TIPS = words("s2 j4 u4 c4 cd4 a4 uw4 sp4 dk2 dc3 nt2");

/**
 * Sorting lets a translation move its placeholders: "{n} / {total}" gives "{n},{total}" in either
 * order. Repeated ones still count.
 */
const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join();
/**
 * Gives undefined for a text without a sign, so two plain texts match.
 */
const leadingSign = (text: string) => /^[\p{Extended_Pictographic}✓]/u.exec(text)?.[0];

describe.each(Object.entries(LANGUAGES) as [Translated, Texts][])("%s", (id, texts) => {
  const keys = Object.keys(texts).filter((key) => !key.startsWith("lvl."));
  const levelKeys = Object.keys(texts).filter((key) => key.startsWith("lvl."));
  // Returns the keys themselves, so that a failed comparison shows which texts are at fault.
  const keysWhere = (test: (text: string, english: string) => boolean) =>
    keys.filter((key) => test(texts[key], en[key]));

  it("has every text but its gaps, with the placeholders, signs and names of the English one", () => {
    // Exact in both directions: filling a gap means lowering the number in `GAPS`.
    expect(Object.keys(en).length - keys.length).toBe(GAPS[id]);
    expect(keysWhere((text) => text.trim() === "")).toEqual([]);
    // A key that English lacks fails here with an error, as its English text is undefined.
    expect(keysWhere((text, english) => placeholders(text) !== placeholders(english))).toEqual([]);
    expect(keysWhere((text, english) => leadingSign(text) !== leadingSign(english))).toEqual([]);
    for (const word of KEPT) {
      expect(keysWhere((text, english) => english.includes(word) && !text.includes(word))).toEqual([]);
    }
    expect(texts["about.body"].endsWith(DEVELOPER_NAME)).toBe(true);
    expect(texts["oc.rule"].endsWith("\u00a01.")).toBe(true);
  });

  it("leaves in English only what is meant to be", () => {
    // Both sides are sorted, so only membership matters. A text that newly equals English fails,
    // and so does a listed one that has since been translated.
    expect(keysWhere((text, english) => text === english).sort()).toEqual(
      [...EQUAL_IN_ALL, ...EQUAL[id]].sort(),
    );
  });

  it.runIf(id === "he" || id === "ar")(
    "keeps numbers in order and signs before them, and turns arrows around",
    () => {
      expect(keysWhere((text) => /(?<![\u2066\u200e])[+−][\d{]/.test(text))).toEqual([]);
      // Every isolate that is opened needs its closing mark, or the direction would run on into
      // the rest of the text.
      expect(keysWhere((text) => text.split("\u2066").length !== text.split("\u2069").length)).toEqual([]);
      expect(keysWhere((text) => text.includes("→"))).toEqual([]);
      // With spaces around the stroke, the second number would come first.
      expect(keysWhere((text) => /(?<!\u2066\{\w+)\} \/ /.test(text))).toEqual([]);
    },
  );

  it("tells of all levels in plain words", () => {
    // 263 keys, the same for every language.
    expect(levelKeys).toHaveLength(120 + 120 + 23);
    // Order counts too, which lets one `RUSH_TIPS` list serve all languages.
    expect(levelKeys).toEqual(Object.keys(he).filter((key) => key.startsWith("lvl.")));
    // Rejects empty texts, digits, placeholders and emoji, so numbers have to be spelled out.
    expect(levelKeys.filter((key) => /^$|[\d{\p{Extended_Pictographic}]/u.test(texts[key]))).toEqual([]);
    expect(levelKeys.filter((key) => texts[key].includes("Rush"))).toEqual(
      RUSH_TIPS.map((level) => `lvl.${level}.tip`),
    );
    expect(texts["lvl.k3.name"]).toContain("Quillmoor");
  });
});
