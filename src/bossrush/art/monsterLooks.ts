/** One colour, one power: what tells the monsters apart. */
import type { MonsterKind, ShotKind } from "../../sim/types";

/**
 * "plain" stands for a monster without an element of its own, and for stage kinds where the stage
 * has none.
 */
export type MonsterElement = ShotKind | "plain";
export type Crest = "horns" | "flame" | "bolt" | "spike" | "drop" | "orb" | "wisp";

/** The body from light to dark, the belly, the crest and its shade, the front feet. */
export type MonsterPalette = Record<
  "top" | "mid" | "deep" | "belly" | "spike" | "spikeDeep" | "foot",
  string
>;

/**
 * All that `paintMonster` is told about a monster besides its pose and mood. `palettes` is there
 * to be indexed with a variant that `monsterSprite` has already brought into range.
 */
export interface MonsterLook {
  /** Its variants. */
  palettes: readonly MonsterPalette[];
  crest: Crest;
  crown: boolean;
  /** Frowns in every mood. */
  heavy: boolean;
}

/**
 * Each row is one variant: seven colours split at single spaces, in the order of the destructuring
 * below. The types can't see into a string, so a row that is one colour short would leave `foot`
 * undefined.
 */
function palettes(...rows: string[]): MonsterPalette[] {
  return rows.map((row) => {
    const [top, mid, deep, belly, spike, spikeDeep, foot] = row.split(" ");
    return { top, mid, deep, belly, spike, spikeDeep, foot };
  });
}

/**
 * A list may be shorter than `MONSTER_VARIANTS`, as with hex, because `monsterSprite` takes the
 * variant modulo its length. It must not be longer: the sprite cache's key has room for just that
 * many variants, and a fourth would share a key with another sprite.
 */
const ELEMENT_PALETTES: Record<MonsterElement, MonsterPalette[]> = {
  plain: palettes(
    "#5fd6a0 #1f9e72 #075441 #a9f0d2 #e8c14a #9a7412 #064536",
    "#74cf8a #2f9455 #0d4d2c #b5eec3 #dcba45 #8e6c11 #0a3f25",
    "#4bc49a #17855f #04402f #9ae8cd #d8b441 #876710 #033427",
  ),
  fire: palettes(
    "#ffb257 #e2621b #7c1f06 #ffd9a8 #ffd24d #a85c0c #5a1605",
    "#ff9f45 #cf4f12 #6b1804 #ffcd95 #ffc63c #9b4f09 #5c1404",
    "#ffc169 #ef7226 #8a2708 #ffe2bb #ffdc63 #b56a10 #711e06",
  ),
  volt: palettes(
    "#ffef7a #e8c31d #7a5c02 #fff8c4 #fffbdc #c99c08 #664c02",
    "#ffe85e #d9b410 #6b5001 #fff4ae #fffbd0 #bb8f05 #5a4201",
    "#fff28f #f0ce2c #8a6905 #fffad4 #ffffe8 #d6a90e #735704",
  ),
  wave: palettes(
    "#79c4ff #1f66c4 #05204f #bfe4ff #bdeaff #1b7fb8 #041a41",
    "#66b4f7 #1857b0 #041a44 #b0daff #a9e0ff #166fa3 #03153a",
    "#8bd0ff #2775d6 #08295f #cbebff #cdf1ff #2190cc #06204d",
  ),
  gust: palettes(
    "#ffffff #cfd4dc #7f8794 #ffffff #ffffff #b6bcc6 #79818e",
    "#f7f8fa #c4cad3 #757d8a #ffffff #fbfcfd #adb4bf #6e7684",
    "#ffffff #d8dce3 #89919d #ffffff #ffffff #c0c6cf #828a96",
  ),
  hex: palettes("#f58cff #a8219a #45054a #fbcdff #ffd6fb #7d1078 #3a0440"),
};

/**
 * These replace the element's colours altogether. A boss looks the same on every stage but for its
 * crest, which still follows the element.
 */
const KIND_PALETTES: Partial<Record<MonsterKind, MonsterPalette[]>> = {
  wraith: palettes("#4a4560 #1c1828 #07050d #2e2940 #a875ff #5326a8 #06040b"),
  brute: palettes("#b8854f #7a4a24 #361c0b #d9b184 #9b7040 #523c1b #2e1708"),
  boss: palettes("#9b6aff #5a1fb8 #20073f #cdb0ff #ffd34d #b87a08 #1a0534"),
};

/** In the order in which the lobby presents them. */
export const KIND_ELEMENTS: Record<MonsterKind, MonsterElement | "stage"> = {
  splotch: "plain",
  ember: "fire",
  volt: "volt",
  tide: "wave",
  gale: "gust",
  hexer: "hex",
  brute: "plain",
  wraith: "plain",
  champion: "stage",
  boss: "stage",
};

const ELEMENT_CRESTS: Record<MonsterElement, Crest> = {
  plain: "horns",
  fire: "flame",
  volt: "bolt",
  gust: "wisp",
  hex: "orb",
  wave: "drop",
};

/**
 * Goes before the element's crest. The wraith counts as plain and would otherwise have horns; no
 * element leads to "spike".
 */
const KIND_CRESTS: Partial<Record<MonsterKind, Crest>> = { wraith: "spike", brute: "horns" };

/** The ring around a monster that is about to fire. */
export const AIM_GLOW: Readonly<Record<MonsterElement, string>> = {
  plain: "#e8c14a",
  fire: "#ff8a2c",
  volt: "#ffee5e",
  gust: "#ffffff",
  hex: "#e879ff",
  wave: "#57b0ff",
};

export const MONSTER_INK = "rgba(14,9,32,0.92)";

/** Champions and the boss wear the element of their stage. Only champions fire it: the boss always throws fire. */
export function monsterElement(kind: MonsterKind, stageElement: ShotKind | null): MonsterElement {
  const element = KIND_ELEMENTS[kind];
  // A champion on a stage without an element turns plain, with the horns and colours of that.
  return element === "stage" ? (stageElement ?? "plain") : element;
}

/**
 * Both the sprite cache, which needs the number of variants, and `monsterLook` ask here, so the
 * variant chosen by the one fits the list used by the other.
 */
export function monsterPalettes(kind: MonsterKind, element: MonsterElement): readonly MonsterPalette[] {
  return KIND_PALETTES[kind] ?? ELEMENT_PALETTES[element];
}

/**
 * Colours and crest are looked up apart, each by kind first and by element second. A boss on a
 * wave stage thus has its own palette with the drop crest, plus crown and heavy brows.
 */
export function monsterLook(kind: MonsterKind, element: MonsterElement): MonsterLook {
  return {
    palettes: monsterPalettes(kind, element),
    crest: KIND_CRESTS[kind] ?? ELEMENT_CRESTS[element],
    crown: kind === "champion" || kind === "boss",
    heavy: kind === "boss" || kind === "brute",
  };
}
