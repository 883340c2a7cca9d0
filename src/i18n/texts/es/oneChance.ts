/*
 * Spanish wording for the ONE CHANCE run, where one loss sends the player back to map 1, and for
 * its board.
 */
import type { Translation } from "../../translation";
import type { ONE_CHANCE_TEXTS as ENGLISH } from "../en/oneChance";

export const ONE_CHANCE_TEXTS: Translation<typeof ENGLISH> = {
  "oc.cardSub": "Top 10 · hasta el mapa {n}",
  "oc.ask": "¿Hasta dónde llegarás?",
  "oc.rule": "Si sobrevives, pasas al siguiente mapa. Si pierdes, vuelves al mapa\u00a01.",
  "oc.life": "Una vida",
  "oc.maps": "{n} mapas",
  "oc.top": "Top 10",
  "oc.map": "Mapa {n}",
  "oc.best": "Tu récord",
  "oc.rank": "#{n}",
  "oc.noBest": "Aún sin intentos",
  "oc.start": "EMPEZAR",
  "oc.from": "desde el mapa 1",
  "oc.empty": "Aún no hay récords. ¡Estrena la tabla!",
  "oc.loading": "Cargando…",
  "oc.failed": "Ahora no se puede cargar la tabla.",
  "oc.signIn": "Inicia sesión para salir en la tabla.",
  "oc.newBest": "¡Nuevo récord: mapa {n}!",
};
