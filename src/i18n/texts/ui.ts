import type { Dictionary } from "../languages";
import { UI_APP_TEXTS } from "./uiApp";
import { UI_MATCH_TEXTS } from "./uiMatch";
import { UI_SHOP_TEXTS } from "./uiShop";
import { UI_WORLD_TEXTS } from "./uiWorlds";

/** The main dictionary, written in four files. */
export const UI_TEXTS: Dictionary = {
  en: { ...UI_APP_TEXTS.en, ...UI_SHOP_TEXTS.en, ...UI_MATCH_TEXTS.en, ...UI_WORLD_TEXTS.en },
  he: { ...UI_APP_TEXTS.he, ...UI_SHOP_TEXTS.he, ...UI_MATCH_TEXTS.he, ...UI_WORLD_TEXTS.he },
  es: { ...UI_APP_TEXTS.es, ...UI_SHOP_TEXTS.es, ...UI_MATCH_TEXTS.es, ...UI_WORLD_TEXTS.es },
  ar: { ...UI_APP_TEXTS.ar, ...UI_SHOP_TEXTS.ar, ...UI_MATCH_TEXTS.ar, ...UI_WORLD_TEXTS.ar },
  ru: { ...UI_APP_TEXTS.ru, ...UI_SHOP_TEXTS.ru, ...UI_MATCH_TEXTS.ru, ...UI_WORLD_TEXTS.ru },
  uk: { ...UI_APP_TEXTS.uk, ...UI_SHOP_TEXTS.uk, ...UI_MATCH_TEXTS.uk, ...UI_WORLD_TEXTS.uk },
};
