/** Colour arithmetic, the generated shades, and the codes that name a colour wherever a look travels. */
import { wrapped } from "./numbers";

/** Red, green and blue, 0..255 each, possibly with a fraction. */
export type Rgb = [red: number, green: number, blue: number];

const UNREADABLE: Readonly<Rgb> = [255, 94, 168];

/** Reads #rrggbb and #rgb, with or without the hash; anything else is the game's pink. */
export function hexToRgb(text: string): Rgb {
  let digits = text.replace("#", "");
  if (digits.length === 3) digits = digits.replace(/./g, "$&$&");
  if (!/^[0-9a-f]{6}$/i.test(digits)) return [...UNREADABLE];
  const value = Number.parseInt(digits, 16);
  return [(value >> 16) & 255, (value >> 8) & 255, value & 255];
}

/** Every client must write the same digits: nearest whole number, kept within 0..255, lower case. */
export function rgbToHex(red: number, green: number, blue: number): string {
  let hex = "#";
  for (const channel of [red, green, blue]) {
    const whole = Math.min(255, Math.max(0, Math.round(channel)));
    hex += whole.toString(16).padStart(2, "0");
  }
  return hex;
}

/** True for #rrggbb only. */
export function isHexColor(text: string): boolean {
  return /^#[0-9a-fA-F]{6}$/.test(text);
}

/** Hue in degrees, any number; saturation and value 0..1. */
function hsvToRgb(hue: number, saturation: number, value: number): Rgb {
  const chroma = value * saturation;
  const sector = wrapped(hue, 360) / 60;
  const second = chroma * (1 - Math.abs((sector % 2) - 1));
  let rgb: Rgb;
  if (sector < 1) rgb = [chroma, second, 0];
  else if (sector < 2) rgb = [second, chroma, 0];
  else if (sector < 3) rgb = [0, chroma, second];
  else if (sector < 4) rgb = [0, second, chroma];
  else if (sector < 5) rgb = [second, 0, chroma];
  else rgb = [chroma, 0, second];
  const rest = value - chroma;
  return [(rgb[0] + rest) * 255, (rgb[1] + rest) * 255, (rgb[2] + rest) * 255];
}

export function hsvToHex(hue: number, saturation: number, value: number): string {
  return rgbToHex(...hsvToRgb(hue, saturation, value));
}

/** Moves a colour toward white. */
export function lighten(hex: string, factor = 0.45): string {
  const [red, green, blue] = hexToRgb(hex);
  return rgbToHex(red + (255 - red) * factor, green + (255 - green) * factor, blue + (255 - blue) * factor);
}

/** Moves a colour toward black. */
export function darken(hex: string, factor = 0.35): string {
  const [red, green, blue] = hexToRgb(hex);
  return rgbToHex(red * (1 - factor), green * (1 - factor), blue * (1 - factor));
}

/** How different two colours look: 0 for equal ones, just under 255 for black and white. */
export function colorDistance(a: string, b: string): number {
  return rgbDistance(hexToRgb(a), hexToRgb(b));
}

/**
 * The same for colours that are compared again and again. The weights follow the eye: it sees differences in green
 * best, and in red the better, the redder the colours are.
 */
export function rgbDistance([redA, greenA, blueA]: Rgb, [redB, greenB, blueB]: Rgb): number {
  const meanRed = (redA + redB) / 2;
  const red = redA - redB;
  const green = greenA - greenB;
  const blue = blueA - blueB;
  const squares =
    (2 + meanRed / 256) * red * red + 4 * green * green + (2 + (255 - meanRed) / 256) * blue * blue;
  return Math.sqrt(squares) / 3;
}

/** The two body colours of a character: as given, and lighter. */
export interface ColorPair {
  base: string;
  light: string;
}

export function colorPair(base: string): ColorPair {
  return { base, light: lighten(base) };
}

// ---------------------------------------------------------------- the generated shades

export const COLOR_FAMILIES = [
  "Reds",
  "Oranges",
  "Yellows",
  "Greens",
  "Cyans",
  "Blues",
  "Purples",
  "Pinks",
  "Neutrals",
] as const;

export type ColorFamily = (typeof COLOR_FAMILIES)[number];
export type ColorTone = "Pastel" | "Classic" | "Neon" | "Dark" | "Metal";

export interface PaletteColor extends ColorPair {
  id: string;
  name: string;
  family: ColorFamily;
  tone: ColorTone;
}

/** `h` is the hue in degrees. */
const PALETTE_HUES: readonly { family: ColorFamily; name: string; h: number }[] = [
  { family: "Reds", name: "Red", h: 0 },
  { family: "Reds", name: "Crimson", h: 348 },
  { family: "Reds", name: "Coral", h: 12 },
  { family: "Oranges", name: "Orange", h: 26 },
  { family: "Oranges", name: "Peach", h: 20 },
  { family: "Oranges", name: "Tangerine", h: 34 },
  { family: "Yellows", name: "Gold", h: 44 },
  { family: "Yellows", name: "Yellow", h: 52 },
  { family: "Yellows", name: "Lemon", h: 60 },
  { family: "Greens", name: "Lime", h: 82 },
  { family: "Greens", name: "Green", h: 128 },
  { family: "Greens", name: "Mint", h: 150 },
  { family: "Greens", name: "Emerald", h: 160 },
  { family: "Cyans", name: "Teal", h: 174 },
  { family: "Cyans", name: "Turquoise", h: 182 },
  { family: "Cyans", name: "Cyan", h: 190 },
  { family: "Blues", name: "Sky", h: 202 },
  { family: "Blues", name: "Azure", h: 212 },
  { family: "Blues", name: "Blue", h: 222 },
  { family: "Blues", name: "Indigo", h: 245 },
  { family: "Purples", name: "Violet", h: 262 },
  { family: "Purples", name: "Purple", h: 275 },
  { family: "Purples", name: "Lavender", h: 268 },
  { family: "Pinks", name: "Magenta", h: 300 },
  { family: "Pinks", name: "Fuchsia", h: 318 },
  { family: "Pinks", name: "Pink", h: 332 },
  { family: "Pinks", name: "Rose", h: 340 },
];

/** `label` goes before the hue's name. */
const PALETTE_TONES: readonly {
  tone: ColorTone;
  label: string;
  saturation: number;
  value: number;
}[] = [
  { tone: "Pastel", label: "Pastel", saturation: 0.42, value: 1 },
  { tone: "Classic", label: "", saturation: 0.74, value: 0.98 },
  { tone: "Neon", label: "Neon", saturation: 1, value: 1 },
  { tone: "Dark", label: "Dark", saturation: 0.82, value: 0.58 },
];

/** Tones in which these hues are no longer themselves. */
const SKIPPED_TONES = new Map<string, readonly ColorTone[]>([
  ["Peach", ["Neon", "Dark"]],
  ["Lavender", ["Neon", "Dark"]],
  ["Gold", ["Neon"]],
]);

const METALS = [
  ["black", "Black", "#000000"],
  ["silver", "Silver", "#c3cbd6"],
  ["platinum", "Platinum", "#e4e8ee"],
  ["gold-metal", "Golden", "#ffb02e"],
  ["bronze", "Bronze", "#c98b5e"],
  ["charcoal", "Charcoal", "#4a5160"],
  ["midnight", "Midnight", "#2c3560"],
  ["chocolate", "Chocolate", "#7a4a2b"],
  ["ivory", "Ivory", "#fff4d6"],
] as const;

function buildGeneratedColors(): PaletteColor[] {
  const colors: PaletteColor[] = [];
  for (const { family, name, h } of PALETTE_HUES) {
    for (const { tone, label, saturation, value } of PALETTE_TONES) {
      if (SKIPPED_TONES.get(name)?.includes(tone)) continue;
      // A peach is a pale orange.
      const base = hsvToHex(h, name === "Peach" ? saturation * 0.75 : saturation, value);
      colors.push({
        id: `${name.toLowerCase()}-${tone.toLowerCase()}`,
        name: label ? `${label} ${name}` : name,
        base,
        light: lighten(base, tone === "Dark" ? 0.55 : 0.45),
        family,
        tone,
      });
    }
  }
  for (const [id, name, base] of METALS) {
    colors.push({ id, name, ...colorPair(base), family: "Neutrals", tone: "Metal" });
  }
  return colors;
}

export const GENERATED_COLORS: readonly PaletteColor[] = buildGeneratedColors();

// ---------------------------------------------------------------- colour codes

/** The id of a colour of the player's own choice; its hex is kept beside the id. */
export const CUSTOM_COLOR_ID = "custom";
/** Stands in for a custom colour that is missing or malformed. */
export const DEFAULT_CUSTOM_COLOR = "#ff5ea8";

const CUSTOM_PREFIX = `${CUSTOM_COLOR_ID}:`;

/** The code of an equipped colour: its id, or "custom:#rrggbb". */
export function colorCode(colorId: string, customHex?: string | null): string {
  return colorId === CUSTOM_COLOR_ID && customHex && isHexColor(customHex)
    ? CUSTOM_PREFIX + customHex
    : colorId;
}

/** What follows "custom:", unchecked; null for every other code. */
export function customHexOf(code: string): string | null {
  return code.startsWith(CUSTOM_PREFIX) ? code.slice(CUSTOM_PREFIX.length) : null;
}

/** Resolves custom and generated colours; null for every other code, named catalogue colours included. */
export function resolveColorCode(code: string | null | undefined): (ColorPair & { name: string }) | null {
  if (!code) return null;
  const hex = customHexOf(code);
  if (hex) return isHexColor(hex) ? { ...colorPair(hex), name: "Custom" } : null;
  const color = GENERATED_COLORS.find((candidate) => candidate.id === code);
  return color ? { base: color.base, light: color.light, name: color.name } : null;
}

// ---------------------------------------------------------------- opponents

export const OPPONENT_COLORS: readonly string[] = [
  "#5b7bff",
  "#ff8b3d",
  "#9b5bff",
  "#22c1a0",
  "#ffd93d",
  "#39d5ff",
  "#ff6b5b",
  "#57d97b",
  "#ff5ea8",
  "#c07bff",
  "#12b5c9",
  "#a6e831",
  "#ff9f1c",
  "#6c4dff",
  "#2fd6a5",
  "#ffb02e",
];

/** Opponents' colours must lie farther than this from every colour in use, while there are enough. */
const CLEAR_DISTANCE = 40;

/**
 * A binary insertion sort whose comparisons are drawn from the generator. The order decides the bots'
 * colours in a seeded match, so it must not depend on how a browser sorts.
 */
function drawOrder(colors: readonly string[], random: () => number): string[] {
  const order: string[] = [];
  for (const color of colors) {
    let from = 0;
    let to = order.length;
    while (from < to) {
      const middle = (from + to) >> 1;
      if (random() < 0.5) to = middle;
      else from = middle + 1;
    }
    order.splice(from, 0, color);
  }
  return order;
}

function distanceToNearest(color: string, others: readonly string[]): number {
  let nearest = Number.POSITIVE_INFINITY;
  for (const other of others) nearest = Math.min(nearest, colorDistance(color, other));
  return nearest;
}

/** Picks `count` opponent colours that stand out from the colours in use and from one another. */
export function pickDistinctColors(inUse: readonly string[], count: number, random: () => number): string[] {
  const candidates = drawOrder(OPPONENT_COLORS, random);
  const taken = [...inUse];
  const picks: string[] = [];
  const pick = (color: string): void => {
    picks.push(color);
    taken.push(color);
  };

  for (const color of candidates) {
    if (picks.length >= count) break;
    if (distanceToNearest(color, taken) > CLEAR_DISTANCE) pick(color);
  }
  while (picks.length < count) {
    let best = candidates[0];
    let bestDistance = -1;
    for (const color of candidates) {
      const distance = distanceToNearest(color, taken);
      if (distance > bestDistance) {
        best = color;
        bestDistance = distance;
      }
    }
    pick(best);
  }
  return picks;
}
