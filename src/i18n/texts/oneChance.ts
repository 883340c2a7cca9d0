import type { Dictionary } from "../languages";

/** The ONE CHANCE map run and its board. */
export const ONE_CHANCE_TEXTS: Dictionary = {
  en: {
    "oc.cardSub": "Top 10 · up to Map {n}",
    "oc.ask": "How far can you go?",
    "oc.rule": "Survive a map - on to the next. Lose once - back to Map 1.",
    "oc.life": "One life",
    "oc.maps": "{n} maps",
    "oc.top": "Top 10",
    "oc.map": "Map {n}",
    "oc.best": "Your best",
    "oc.rank": "#{n}",
    "oc.noBest": "No run yet",
    "oc.start": "START",
    "oc.from": "from Map 1",
    "oc.empty": "No records yet - be the first!",
    "oc.loading": "Loading…",
    "oc.failed": "The board could not be loaded right now.",
    "oc.signIn": "Sign in to get on the board.",
    "oc.newBest": "New record: Map {n}!",
  },
  he: {},
  es: {},
  ar: {},
  ru: {},
  uk: {},
};
