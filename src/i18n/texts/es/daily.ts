/*
 * Spanish wording for the daily missions, the sale label and the daily XP and coin limits.
 */
import type { Translation } from "../../translation";
import type { DAILY_TEXTS as ENGLISH } from "../en/daily";

/**
 * The opening mark stands before the plus sign, so {n} as 50 gives "¡+50 monedas!" in dm.got. The
 * 5 of dm.campaign_5 is in both the key and the text, not filled in. ONLINE MATCH stays in
 * English.
 */
export const DAILY_TEXTS: Translation<typeof ENGLISH> = {
  "dm.title": "Misiones diarias",
  "dm.open": "Misiones diarias",
  "dm.newIn": "Nuevas misiones en {time}",
  "dm.io_win": "Gana una partida de IO",
  "dm.online_win": "Gana un ONLINE MATCH contra tus amigos",
  "dm.campaign_5": "Completa 5 niveles nuevos de la campaña",
  "dm.claim": "Recoger {n}",
  "dm.claimed": "Recogido",
  "dm.signIn": "Inicia sesión para recoger",
  "dm.foot": "Cada misión: {n} monedas · misiones nuevas cada día",
  "dm.loading": "Cargando misiones…",
  "dm.failed": "Ahora no se pueden cargar las misiones.",
  "dm.claimFailed": "No se pudo recoger el premio. Vuelve a intentarlo.",
  "dm.got": "¡+{n} monedas!",
  "sale.open": "Oferta: {n}% de descuento",
  "xp.dayCap": "Llegaste al límite de XP de hoy. ¡Mañana, más!",
  "coins.dayCap": "Llegaste al límite de monedas de hoy. ¡Mañana, más!",
};
