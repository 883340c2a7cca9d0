/*
 * Spanish wording for the prompts shown before leaving the game or a match.
 */
import type { Translation } from "../../translation";
import type { BACK_TEXTS as ENGLISH } from "../en/back";

/**
 * back.exitConfirm and back.leaveConfirm both read "Salir"; the title and body tell the two
 * prompts apart, so keep "juego" in one and "partida" in the other.
 */
export const BACK_TEXTS: Translation<typeof ENGLISH> = {
  "back.exitTitle": "Salir del juego",
  "back.exitBody": "¿Quieres salir del juego?",
  "back.cancel": "Cancelar",
  "back.exitConfirm": "Salir",
  "back.leaveBody": "¿Dejar la partida y volver al inicio?",
  "back.liveNote": "La partida sigue mientras decides.",
  "back.resume": "Seguir jugando",
  "back.leaveConfirm": "Salir",
  "back.pausedTitle": "Juego en pausa",
  "back.liveTitle": "Partida en curso",
  "back.leaveTitle": "Dejar la partida",
};
