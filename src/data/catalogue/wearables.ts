import { isHexColor } from "../../core/color";
import type { ItemRarity } from "../types";

/** One shirt or one pair of glasses. */
export interface WearableDef {
  id: string;
  name: string;
  /** Diamonds; 0 is owned by everyone. */
  price: number;
  rarity: ItemRarity;
  /** Which drawing shows it; null draws nothing. */
  shape: string | null;
  /** Main colour: a shirt's fabric, the frame of glasses. */
  color: string;
  /** Second colour: a shirt's print. */
  accent: string;
}

/** Diamonds. */
const PRICES: Record<ItemRarity, number> = { COMMON: 50, RARE: 75, EPIC: 75, LEGENDARY: 100, MYTHIC: 100 };

export function makeWearable(
  id: string,
  shape: string | null,
  name: string,
  rarity: ItemRarity,
  color: string,
  accent: string,
  price = shape ? PRICES[rarity] : 0,
): WearableDef {
  return { id, name, price, rarity, shape, color, accent };
}

export function hexOr(text: string | null | undefined, fallback: string): string {
  return text && isHexColor(text) ? text : fallback;
}

/**
 * The code of a worn shirt (id:fabric:print:background) or pair of glasses (id:colour). The main colour is
 * written as it stands; the others only when they are colours.
 */
export function wearableCode(
  id: string,
  color: string | null | undefined,
  accent?: string | null,
  background?: string | null,
): string {
  const print = hexOr(accent, "");
  const behind = hexOr(background, "");
  let code = `${id}:${color ?? ""}`;
  if (print || behind) code += `:${print}`;
  if (behind) code += `:${behind}`;
  return code;
}

const CODES_KEPT = 512;

/**
 * Wraps a parser of look codes so that each code is read once: characters ask for theirs in every frame.
 * The results are shared, so nobody may change them. Peers send any text, hence the bound.
 */
export function rememberCodes<T>(parse: (code: string) => T): (code: string | null | undefined) => T {
  const known = new Map<string, T>();
  return (code) => {
    const key = code ?? "";
    const found = known.get(key);
    if (found !== undefined) return found;
    const result = parse(key);
    if (known.size >= CODES_KEPT) known.delete(known.keys().next().value!);
    known.set(key, result);
    return result;
  };
}
