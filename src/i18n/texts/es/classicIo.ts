/*
 * Spanish wording for the classic IO maps: who won last, how many are playing, and what a round's
 * end announces.
 */
import type { Translation } from "../../translation";
import type { CLASSIC_IO_TEXTS as ENGLISH } from "../en/classicIo";

/**
 * The 85% goal is spelled out in cio.worldSub, cio.takeIt, cio.goal and cio.sub, with no
 * placeholder, so these four must change together. cio.needStars reads well for 1 star too.
 */
export const CLASSIC_IO_TEXTS: Translation<typeof ENGLISH> = {
  "cio.worldSub": "Quien llega al 85% de un mapa lo gana y se queda en él",
  "cio.playing": "{n} jugando ahora",
  "cio.empty": "Nadie juega ahora",
  "cio.yours": "La última victoria es tuya",
  "cio.holds": "Última victoria: {name}",
  "cio.needStars": "Estrellas que faltan: {n}",
  "cio.keepIt": "Vuelve a ganar para seguir en él",
  "cio.takeIt": "Llega al 85% y el mapa será tuyo",
  "cio.free": "Nadie ha ganado aquí todavía: ¡adelántate!",
  "cio.enter": "ENTRAR",
  "cio.goal": "Meta: 85%",
  "cio.youWin": "¡GANASTE!",
  "cio.wins": "¡GANA {name}!",
  "cio.sub": "El 85% del mapa, antes que nadie",
  "cio.reward": "+{n} monedas",
  "cio.onMap": "Tu personaje ya luce en este mapa",
  "cio.nextRound": "Nueva ronda en {n}",
};
