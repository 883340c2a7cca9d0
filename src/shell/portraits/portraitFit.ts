/** Portraits: characters in square boxes, with hat, ears and all. How each fits is measured once and kept. */
import { drawCharacter } from "../../art/characters/drawCharacter";
import type { DrawableEntity } from "../../art/characters/types";
import { newCanvas, type SpriteContext } from "../../art/kit/bakeCache";
import { PREVIEW_CACHE_VERSION } from "../../core/imageCache";
import { readJson, writeJson } from "../../core/storage";
import { speciesTraitsFor } from "../../data/catalogue/species";
import type { CharacterLook } from "../../data/types";

/** What every portrait on a page can be given. */
export interface PortraitProps extends Partial<CharacterLook> {
  base: string;
  light: string;
  /** Side of the box in layout pixels. */
  size?: number;
  /** Layout pixels a unit, for a figure that needs no shrinking. */
  scale?: number;
  /** Fills the box as well as it can, instead of standing where its neighbours stand. */
  center?: boolean;
}

export interface Portrait extends Required<Pick<PortraitProps, "size" | "scale" | "center">> {
  entity: DrawableEntity;
  /** Names all that decides about the fit. */
  key: string;
}

export interface FitResult {
  /** Factor on the portrait's scale, 1 at most. */
  k: number;
  /** The ground point from the top of the box and from its left side, in boxes. */
  ay: number;
  ax?: number;
}

export function portraitEntity(
  look: CharacterLook,
  mood: string,
  pose: DrawableEntity["pose"] = "idle",
): DrawableEntity {
  const { base, light, hat, shirt, glasses, species } = look;
  return {
    id: 0,
    isPlayer: false,
    name: "",
    base,
    light,
    hat,
    shirt,
    glasses,
    species,
    dir: { x: 0, y: 1 },
    face: 0,
    alive: true,
    deathT: 0,
    mood,
    pose,
    dashTimer: 0,
    boosts: {},
  };
}

export function moodForSpecies(species: string): "EXCITED" | "HAPPY" {
  return speciesTraitsFor(species).family === "MAGICAL" ? "EXCITED" : "HAPPY";
}

const ORIGIN = { x: 0, y: 0 };

/**
 * Draws into the box whose corner is the context's origin; `time` in seconds. At 0 the figure blinks, so still pictures
 * show second 1, and moving ones begin there.
 */
export function drawPortrait(ctx: SpriteContext, portrait: Portrait, time: number): void {
  const { entity, size, scale, key, center } = portrait;
  const { k, ay, ax = 0.5 } = fitCharacter(entity, size, scale, key, center);
  ctx.translate(size * ax, size * ay);
  ctx.scale(scale * k, scale * k);
  drawCharacter(ctx, entity, ORIGIN, time);
}

// ---------------------------------------------------------------- fits that are known

const KEY = "qm.fit";
const FITS_KEPT = 600;
const SAVE_DELAY_MS = 1500;

let fits: Map<string, FitResult> | undefined;
let saving = false;

function knownFits(): Map<string, FitResult> {
  if (!fits) {
    const stored = readJson(KEY) as { build?: unknown; fits?: Record<string, FitResult> } | null | undefined;
    fits = new Map(stored?.build === PREVIEW_CACHE_VERSION ? Object.entries(stored.fits ?? {}) : []);
  }
  return fits;
}

function storeFit(key: string, fit: FitResult): void {
  const known = knownFits();
  if (known.size > FITS_KEPT) known.clear();
  known.set(key, fit);
  if (saving) return;
  saving = true;
  setTimeout(() => {
    saving = false;
    writeJson(KEY, { build: PREVIEW_CACHE_VERSION, fits: Object.fromEntries(known) });
  }, SAVE_DELAY_MS);
}

/** How the character fits into a box of `size` layout pixels. */
export function fitCharacter(
  entity: DrawableEntity,
  size: number,
  scale: number,
  key: string,
  centred = false,
): FitResult {
  const fitKey = centred ? `${key}|c` : key;
  const known = knownFits().get(fitKey);
  if (known && known.k > 0 && known.ay > 0) return known;
  const ctx = measuringContext();
  if (!ctx) return UNMEASURED;
  const extent = measure(ctx, entity, size, scale, centred ? CENTRED_TIMES : STANDING_TIMES);
  const fit = extent ? (centred ? centredFit : standingFit)(extent, size) : UNMEASURED;
  storeFit(fitKey, fit);
  return fit;
}

// ---------------------------------------------------------------- measuring

/** Seconds at which a figure is measured: it breathes, bobs and waves. */
const STANDING_TIMES = [1, 1.35, 1.7, 1.92];
const CENTRED_TIMES = [1, 1.25, 1.5, 1.75, 2, 2.25];
/** From this alpha on, of 255, a pixel belongs to the figure. */
const VISIBLE = 24;

/** Free space around a figure, in boxes. */
const MARGIN = 0.04;
/** Where most figures stand, and the lowest place for tall ones, in boxes from the top. */
const GROUND = 0.78;
const LOWEST_GROUND = 0.9;
const SMALLEST = 0.4;
const UNMEASURED: FitResult = { k: 1, ay: GROUND };

/** How far a figure reaches from its ground point, in pixels; at least 1. */
interface Extent {
  up: number;
  down: number;
  side: number;
}

let scratch: CanvasRenderingContext2D | null | undefined;

function measuringContext(): CanvasRenderingContext2D | null {
  scratch ??= newCanvas(1, 1)?.getContext("2d", { willReadFrequently: true });
  return scratch ?? null;
}

/** Draws the figure in three times its box; null when nothing shows. */
function measure(
  ctx: CanvasRenderingContext2D,
  entity: DrawableEntity,
  size: number,
  scale: number,
  times: readonly number[],
): Extent | null {
  const side = Math.ceil(3 * size);
  const x = side / 2;
  const y = (1 + GROUND) * size;
  ctx.canvas.width = ctx.canvas.height = side;
  // All moments lie over one another, since reading pixels costs more than drawing them.
  for (const time of times) {
    ctx.resetTransform();
    ctx.translate(x, y);
    ctx.scale(scale, scale);
    drawCharacter(ctx, entity, ORIGIN, time);
  }
  // A faint glow adds up with every layer, and must not count for that.
  const visible = 255 * (1 - (1 - VISIBLE / 255) ** times.length);
  const { data } = ctx.getImageData(0, 0, side, side);
  let left = side;
  let right = -1;
  let top = side;
  let bottom = -1;
  for (let row = 0, i = 3; row < side; row++) {
    for (let column = 0; column < side; column++, i += 4) {
      if (data[i] < visible) continue;
      if (column < left) left = column;
      if (column > right) right = column;
      if (row < top) top = row;
      bottom = row;
    }
  }
  if (right < 0) return null;
  return {
    up: Math.max(1, y - top),
    down: Math.max(1, bottom + 1 - y),
    side: Math.max(x - left, right + 1 - x),
  };
}

/** As large as the box allows, with the feet at its lower margin. */
function centredFit({ up, down, side }: Extent, size: number): FitResult {
  const margin = MARGIN * size;
  const k = Math.min(1, (size - 2 * margin) / (up + down), (size / 2 - margin) / side);
  return { k, ax: 0.5, ay: (size - margin - down * k) / size };
}

/** On the ground line that all share; tall figures stand lower, and shrink where that is not enough. */
function standingFit({ up, down, side }: Extent, size: number): FitResult {
  const margin = MARGIN * size;
  const lowest = Math.min(LOWEST_GROUND, (size - margin / 2 - down) / size);
  const ay = Math.max(GROUND, Math.min((up + margin) / size, lowest));
  const k = Math.min(
    1,
    (ay * size - margin) / up,
    ((1 - ay) * size - margin / 2) / down,
    (size / 2 - margin) / side,
  );
  return { k: Math.max(SMALLEST, k), ay };
}
