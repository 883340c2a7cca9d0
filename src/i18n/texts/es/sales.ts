/*
 * Spanish wording for the sales tab, its sets, the purchase prompt and the names of the
 * collections.
 */
import type { Translation } from "../../translation";
import type { SALES_TEXTS as ENGLISH } from "../en/sales";

/**
 * The three sales.ends texts take different placeholders: {d} with {h}, {h} with {m}, or {m}
 * alone. With 2 and 15, sales.endsHours reads "Termina en 2 h 15 min"; the short units need no
 * plural.
 */
export const SALES_TEXTS: Translation<typeof ENGLISH> = {
  "sales.tab": "OFERTAS",
  "sales.today": "OFERTA DEL DÍA",
  "sales.setOf": "Conjunto {name}",
  "sales.buySet": "COMPRAR CONJUNTO",
  "sales.ownedAll": "Ya tienes todo el conjunto",
  "sales.owned": "Tuyo",
  "sales.onSale": "En oferta",
  "sales.none": "Ahora no hay ofertas. ¡Vuelve pronto!",
  "sales.endsDays": "Termina en {d} d {h} h",
  "sales.endsHours": "Termina en {h} h {m} min",
  "sales.endsMinutes": "Termina en {m} min",
  "sales.confirmTitle": "¿Comprar {name}?",
  "sales.youPay": "Pagas",
  "sales.bought": "Conjunto comprado. ¡Disfrútalo!",
  "sales.signIn": "Inicia sesión para comprar conjuntos",
  "sales.col.heroes": "HEROES",
  "sales.col.bossrush": "ZEVORA RIZU",
  "sales.col.island": "Isla",
  "sales.col.cool": "Cool",
  "sales.col.live": "Live",
  "sales.col.halloween": "Halloween",
  "sales.col.hiphop": "Hip-Hop",
  "sales.col.neo": "Neo",
};
