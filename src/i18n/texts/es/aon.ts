/*
 * Spanish wording for the all-or-nothing match and the iomodes choice, under the keys of the
 * English table, which is imported for its type alone and so adds nothing at run time.
 */
import type { Translation } from "../../translation";
import type { AON_TEXTS as ENGLISH } from "../en/aon";

/**
 * aon.goal takes the winning share through {pct}, while iomodes.aonSub has 90% written out, so a
 * new share means editing that sentence by hand.
 */
export const AON_TEXTS: Translation<typeof ENGLISH> = {
  "aon.youTook": "¡Te quedaste con toda la tierra de {name}!",
  "aon.youWin": "¡GANASTE!",
  "aon.wins": "¡GANA {name}!",
  "aon.title": "TODO O NADA",
  "aon.reward": "+{n} monedas",
  "aon.nextMatch": "Próxima partida en {n}",
  "aon.tagline": "Elimina a un rival y quédate con TODA su tierra",
  "aon.goal": "¡Gana quien llegue al {pct}%!",
  "aon.leader": "Líder",
  "aon.took": "¡{name} se lo llevó todo!",
  "iomodes.title": "IO",
  "iomodes.sub": "Elige cómo jugar",
  "iomodes.classic": "CLÁSICO",
  "iomodes.classicSub": "El mundo abierto. Píntalo de tu color.",
  "iomodes.aonSub": "Cada eliminación se lleva todo el territorio. Gana quien llegue al 90%.",
  "iomodes.new": "NUEVO",
};
