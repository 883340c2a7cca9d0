import type { Dictionary } from "../languages";

/** Titles, tips and boss names of the campaign levels. The English ones stand in the level table itself. */
export const LEVEL_TEXTS: Dictionary = {
  en: {},
  he: {},
  es: {},
  ar: {},
  ru: {},
  uk: {},
};
