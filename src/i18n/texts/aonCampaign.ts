import type { Dictionary } from "../languages";

/** The all-or-nothing campaign. */
export const AON_CAMPAIGN_TEXTS: Dictionary = {
  en: {
    "aoncamp.worldSub": "{n} lands, one world - conquer them all",
    "aoncamp.progress": "Conquered {n} of {total}",
    "aoncamp.notRecorded": "The win could not be saved - check your connection.",
    "aoncamp.nextLand": "Your next land",
    "aoncamp.yours": "Your land",
    "aoncamp.holds": "{name}'s land",
    "aoncamp.locked": "Win the stage before to open",
    "aoncamp.keepIt": "Play again to keep it",
    "aoncamp.takeIt": "Win a round here and the crown is yours",
    "aoncamp.free": "Nobody holds it yet - be the first",
    "aoncamp.enter": "ENTER",
    "aoncamp.you": "You",
    "aoncamp.unlocked": "Unlocked: {world}!",
    "aoncamp.allDone": "You have won every stage!",
    "aoncamp.title": "VAD EZ ADEVUDI CAMPAIGN",
    "aoncamp.sub": "Win a world to open the next one. Same rules: first to 90% wins.",
    "aoncamp.stage": "Stage {n}",
    "aoncamp.winner": "Winner: {name}",
    "aoncamp.play": "PLAY",
  },
  he: {},
  es: {},
  ar: {},
  ru: {},
  uk: {},
};
