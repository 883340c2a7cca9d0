/** What a language owes: the types make a missing or an unknown key a compile error. */

/** The texts of an English dictionary in another language; for the `Gaps` the English ones show. */
export type Translation<English, Gaps extends keyof English = never> = Record<
  Exclude<keyof English, Gaps>,
  string
>;

/** The graphics tab is translated into Hebrew only. */
export type GraphicsGaps =
  `settings.${"graphics" | "renderer" | "rendererHint" | "renderer2d" | "renderer3d"}`;

/** What Spanish and Arabic leave in English. */
export type WiderGaps =
  | GraphicsGaps
  | `menu.${"gameModes" | "ioLabel" | "management" | "developerCredit" | "heroesLabel" | "heroesStatus"}`
  | `common.${"done" | "online" | "level"}`
  | `audio.${"unmute" | "mute" | "settings" | "music" | "effects"}`
  | `top.${"loading" | "empty"}`;

export type LevelText = readonly [id: string, title: string, tip: string, boss?: string];

export function buildLevelTexts(levels: readonly LevelText[]): Record<string, string> {
  const texts: Record<string, string> = {};
  for (const [id, title, tip, boss] of levels) {
    texts[`lvl.${id}.name`] = title;
    texts[`lvl.${id}.tip`] = tip;
    if (boss) texts[`lvl.${id}.boss`] = boss;
  }
  return texts;
}
