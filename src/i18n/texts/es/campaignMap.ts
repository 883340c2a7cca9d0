/*
 * Spanish wording for the campaign map and for the note to signed-out players.
 */
import type { Translation } from "../../translation";
import type { CAMPAIGN_MAP_TEXTS as ENGLISH } from "../en/campaignMap";

/**
 * cmap.lockedStars puts the number after a colon, so the phrase holds for 1 as well as for 5. The
 * rivals can't do that, hence the separate cmap.rivalsOne beside "{n} rivales".
 */
export const CAMPAIGN_MAP_TEXTS: Translation<typeof ENGLISH> = {
  "cmap.worlds": "Mundos",
  "cmap.here": "Estás aquí",
  "cmap.world": "Mundo {n}",
  "cmap.level": "Nivel {n}",
  "cmap.prev": "Mundo anterior",
  "cmap.next": "Mundo siguiente",
  "cmap.swipeHint": "Desliza para cambiar de mundo",
  "cmap.lockedPrev": "Gana el nivel anterior para abrir este",
  "cmap.lockedStars": "Estrellas que te faltan: {n}",
  "cmap.rivalsOne": "1 rival",
  "cmap.rivals": "{n} rivales",
  "cmap.boss": "Jefe: {name}",
  "cmap.claimed": "Premio recogido",
  "cmap.allStars": "al completarlo",
  "cmap.inWorld": "{got} / {total} en este mundo",
  "cmap.mission": "Misión",
  "signedOut.title": "No has iniciado sesión",
  "signedOut.sub": "Tu progreso solo se guarda en este teléfono",
  "signedOut.signIn": "Entrar",
};
