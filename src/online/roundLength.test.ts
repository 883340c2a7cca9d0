/*
 * Checks in each language that the texts about a round's length agree with the tuned seconds, so
 * that neither changes alone.
 */
import { expect, test } from "vitest";
import { BOX_RUSH } from "../core/tuning";
import { LANGUAGES } from "../i18n/languages";
import { loadLanguage } from "../i18n/loadLanguage";
import { type TextKey, translateIn } from "../i18n/translate";
import { HEROES } from "./worlds/heroes";

const LENGTHS: [key: TextKey, seconds: number][] = [
  ["room.boxRushRule", BOX_RUSH.roundSeconds],
  ["heroes.sub", HEROES.roundSeconds],
  ["heroes.lateJoinNew", HEROES.roundSeconds],
];

test.each(LANGUAGES)("players read in $label how many minutes a round lasts", async ({ id }) => {
  await loadLanguage(id);
  for (const [key, seconds] of LENGTHS) {
    // The word boundaries matter: 180 seconds look for 3, which "13" or "30" must not satisfy. The
    // key names the failing text.
    expect(translateIn(id, key), key).toMatch(new RegExp(`\\b${seconds / 60}\\b`));
  }
});
