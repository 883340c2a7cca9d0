/*
 * Spanish wording for choosing an IO mode, with the classic map list and the stage journey under
 * their own key prefixes.
 */
import type { Translation } from "../../translation";
import type { MODES_TEXTS as ENGLISH } from "../en/modes";

/**
 * modes.aonTitle repeats aon.title of aon.ts, and aoncamp.title contains the same words, so a new
 * name for the mode touches all three. With {n} as 4 and {total} as 12, modes.progress reads
 * "Etapa 4 de 12".
 */
export const MODES_TEXTS: Translation<typeof ENGLISH> = {
  "modes.aonTitle": "TODO O NADA",
  "modes.kicker": "Elige un modo",
  "modes.classicTitle": "IO CLÁSICO",
  "modes.classicSub": "Mundo abierto: captura toda la tierra que puedas",
  "modes.aonSub": "Gana quien llegue al 90%, etapa tras etapa",
  "modes.maps": "{n} mapas",
  "modes.stages": "{n} etapas",
  "modes.live": "EN VIVO {n}",
  "modes.allWon": "¡Todas las etapas ganadas!",
  "modes.progress": "Etapa {n} de {total}",
  "modes.start": "Empieza en la etapa 1",
  "classic.playNow": "JUGAR YA",
  "classic.playNowSub": "Salta al mapa abierto con más gente",
  "classic.open": "Abiertos para ti",
  "classic.stars": "Se abren con estrellas",
  "classic.playing": "{n} jugando",
  "journey.quick": "JUEGO RÁPIDO",
  "journey.quickSub": "La sala abierta, sin etapas",
  "journey.next": "TU PRÓXIMA ETAPA",
  "journey.play": "JUGAR",
};
