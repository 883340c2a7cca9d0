import { TEXTS } from "../../src/i18n/texts/en/all";

/** First words of the texts' keys. Those of the levels have no place in the English dictionaries. */
const FAMILIES = new Set(["lvl", ...Object.keys(TEXTS).map((key) => key.split(".")[0])]);

/** Finds a text's key, or a placeholder such as "{name}", that players see instead of words. Parts of an address don't count. */
export const RAW_KEY = new RegExp(`(?<![\\w./@])(${[...FAMILIES].join("|")})\\.[a-zA-Z]\\w+|\\{\\w+\\}`);
