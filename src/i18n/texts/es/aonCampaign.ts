/*
 * Spanish wording for the all-or-nothing campaign: the lands of a world, who holds each one, and
 * the stages that open one after another.
 */
import type { Translation } from "../../translation";
import type { AON_CAMPAIGN_TEXTS as ENGLISH } from "../en/aonCampaign";

/**
 * Placeholders may move within a sentence but must keep their names: with {n} as 3 and {total} as
 * 8, aoncamp.progress reads "Conquistadas: 3 de 8". The 90% in aoncamp.sub is plain text, as in
 * iomodes.aonSub of aon.ts.
 */
export const AON_CAMPAIGN_TEXTS: Translation<typeof ENGLISH> = {
  "aoncamp.worldSub": "{n} tierras, un mundo: conquístalas todas",
  "aoncamp.progress": "Conquistadas: {n} de {total}",
  "aoncamp.notRecorded": "No se pudo guardar la victoria.",
  "aoncamp.nextLand": "Tu próxima tierra",
  "aoncamp.yours": "Tu tierra",
  "aoncamp.holds": "Tierra de {name}",
  "aoncamp.locked": "Gana la etapa anterior para abrirla",
  "aoncamp.keepIt": "Vuelve a jugar para conservarla",
  "aoncamp.takeIt": "Gana una ronda aquí y la corona será tuya",
  "aoncamp.free": "Aún no es de nadie: ¡adelántate!",
  "aoncamp.enter": "ENTRAR",
  "aoncamp.you": "Tú",
  "aoncamp.unlocked": "¡Desbloqueaste {world}!",
  "aoncamp.allDone": "¡Ganaste todas las etapas!",
  "aoncamp.title": "CAMPAÑA TODO O NADA",
  "aoncamp.sub": "Gana un mundo para abrir el siguiente. Mismas reglas: gana quien llegue al 90%.",
  "aoncamp.stage": "Etapa {n}",
  "aoncamp.winner": "Ganó {name}",
  "aoncamp.play": "JUGAR",
};
