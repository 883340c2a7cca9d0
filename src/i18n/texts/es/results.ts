/*
 * Spanish wording for the results of a run and for the mission shown with it.
 */
import type { Translation } from "../../translation";
import type { RESULTS_TEXTS as ENGLISH } from "../en/results";

/**
 * Some values are fragments that need a neighbour: rs.rankOf gives just "de 12" for {n} as 12,
 * without the rank itself. "¡TE ELIMINARON!" avoids a participle that would have to agree with the
 * player's gender.
 */
export const RESULTS_TEXTS: Translation<typeof ENGLISH> = {
  "rs.eliminated": "¡TE ELIMINARON!",
  "rs.by": "Fue {name}",
  "rs.ownTrail": "Chocaste con tu propio rastro",
  "rs.newBest": "¡NUEVO RÉCORD!",
  "rs.unsaved": "Tu progreso no se puede guardar en este dispositivo.",
  "rs.territory": "Territorio",
  "rs.rankOf": "de {n}",
  "rs.time": "Tiempo",
  "rs.xpToGo": "{n} XP más",
  "rs.levelUp": "¡Nivel {n}!",
  "rs.watch": "Mirar",
  "rs.nextMap": "Siguiente mapa",
  "rs.allCleared": "¡TODOS LOS MAPAS SUPERADOS!",
  "rs.mission": "Misión",
  "rs.andMore": "y {n} más",
  "rs.kos": "KOs",
  "rs.boxes": "Cajas",
  "rs.round": "Ronda {n}",
  "rs.winner": "Victoria",
  "rs.you": "Tú",
  "mission.eliminate": "Elimina a un jugador",
  "mission.coins": "Junta {n} monedas",
  "mission.done": "¡Misión cumplida!",
  "mission.failed": "Se acabó el tiempo",
};
