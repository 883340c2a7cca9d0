import type { SpriteContext } from "../../art/kit/bakeCache";
import { TAU } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { createContext, freeCanvas } from "../../scenery/baking";
import {
  fillCircle,
  fillEllipse,
  fillLettering,
  fillRect,
  frac,
  inClip,
  linearGradient,
  radialGradient,
  strokeEllipse,
  strokeSame,
} from "../../scenery/kit";
import { softShadow } from "../../scenery/softShadow";
import type { Ctx, Paint } from "../../scenery/types";
import { shownPosition } from "../../sim/entity";
import type { Flyer, MatchState, Pickup } from "../../sim/types";

/** What it takes to draw a pickup; positions in cells. */
export type ShownPickup = Pick<Pickup, "x" | "y" | "kind" | "p" | "big">;

/** Where a taken pickup is on its way to its taker. */
interface FlyerPose {
  /** Cells. */
  x: number;
  y: number;
  scale: number;
  alpha: number;
}

// ---------------------------------------------------------------- sprites

const SPRITE_CAP = 800;
/** How many of the oldest go when the cache is full. */
const SPRITES_DROPPED = 200;

/** By key and scale. */
const pickupSpriteCache = new Map<string, HTMLCanvasElement>();

/** For a new match or scale: most sprites wear the colours of their world. */
export function dropPickupSprites(): void {
  for (const sprite of pickupSpriteCache.values()) freeCanvas(sprite);
  pickupSpriteCache.clear();
}

function makeSprite(size: number, scale: number, paint: (ctx: Ctx) => void): HTMLCanvasElement {
  const side = Math.ceil(size * scale);
  const ctx = createContext(side, side)!;
  ctx.translate(side / 2, side / 2);
  ctx.scale(scale, scale);
  paint(ctx);
  return ctx.canvas;
}

/** Draws a square sprite around (x, y), all in world pixels; `paint` makes it around the origin. */
function drawSprite(
  ctx: SpriteContext,
  key: string,
  size: number,
  scale: number,
  x: number,
  y: number,
  paint: (ctx: Ctx) => void,
): void {
  const fullKey = `${key}|${scale}`;
  let sprite = pickupSpriteCache.get(fullKey);
  if (!sprite) {
    if (pickupSpriteCache.size >= SPRITE_CAP) {
      const oldest = [...pickupSpriteCache.keys()].slice(0, SPRITES_DROPPED);
      // Their canvases stay whole: a picture that is being recorded for the GPU may still show them.
      for (const old of oldest) pickupSpriteCache.delete(old);
    }
    sprite = makeSprite(size, scale, paint);
    pickupSpriteCache.set(fullKey, sprite);
  }
  ctx.drawImage(sprite, x - size / 2, y - size / 2, size, size);
}

/** Half steps from 1 up, so that a changing zoom makes few sprites. */
function spriteScale(pixelScale: number): number {
  return Math.max(1, Math.round(2 * pixelScale) / 2);
}

/** Fills a rounded square around the origin; the corners are true quarter circles. */
function fillTile(ctx: Ctx, side: number, r: number, paint: Paint): void {
  fillSlab(ctx, -side / 2, -side / 2, side, side, r, paint);
}

function fillSlab(ctx: Ctx, x: number, y: number, w: number, h: number, r: number, paint: Paint): void {
  ctx.fillStyle = paint;
  ctx.beginPath();
  ctx.arc(x + r, y + r, r, 0.5 * TAU, 0.75 * TAU);
  ctx.arc(x + w - r, y + r, r, 0.75 * TAU, TAU);
  ctx.arc(x + w - r, y + h - r, r, 0, 0.25 * TAU);
  ctx.arc(x + r, y + h - r, r, 0.25 * TAU, 0.5 * TAU);
  ctx.closePath();
  ctx.fill();
}

/** A soft disc of light around the origin. */
function fillGlow(ctx: Ctx, inner: number, r: number, from: string, to: string): void {
  const glow = radialGradient(ctx, 0, 0, inner, 0, 0, r, [
    [0, from],
    [1, to],
  ]);
  fillCircle(ctx, 0, 0, r, glow);
}

// ---------------------------------------------------------------- coins

/** Light, middle and dark gold, and where the middle lies. */
type Gold = readonly [light: string, mid: string, midAt: number, dark: string];

const FRONT_GOLD: Gold = ["#fff6c9", "#ffd34c", 0.45, "#e0961a"];
const BACK_GOLD: Gold = ["#fff0b3", "#f2b92f", 0.5, "#c9810f"];

function fillCoin(
  ctx: Ctx,
  x: number,
  y: number,
  r: number,
  [light, mid, midAt, dark]: Gold,
  rim: string,
  rimWidth: number,
): void {
  const gold = radialGradient(ctx, x - 0.3 * r, y - 0.35 * r, 0.1 * r, x, y, r, [
    [0, light],
    [midAt, mid],
    [1, dark],
  ]);
  fillCircle(ctx, x, y, r, gold);
  strokeSame(ctx, rim, rimWidth);
}

function paintCoin(ctx: Ctx): void {
  fillCoin(ctx, 0, 0, 8, FRONT_GOLD, "#a8650f", 1.28);
  strokeEllipse(ctx, 0, 0, 5.76, 5.76, "rgba(255,255,255,0.55)", 0.64);
  fillEllipse(ctx, -2.56, -3.04, 2.24, 1.28, "rgba(255,255,255,0.85)", -0.5);
}

function paintTwoCoins(ctx: Ctx): void {
  fillCoin(ctx, 7.8, -5.4, 9.84, BACK_GOLD, "#8f5410", 1.56);
  fillCoin(ctx, 0, 0, 12, FRONT_GOLD, "#a8650f", 1.92);
  strokeEllipse(ctx, 0, 0, 10.56, 10.56, "rgba(255,255,255,0.5)", 0.84);
}

function paintHighlight(ctx: Ctx): void {
  fillEllipse(ctx, -6.6, -7.44, 2.04, 1.2, "rgba(255,255,255,0.85)", -0.6);
}

const GLINT_SECONDS = 2.2;
/** The part of that time in which a glint runs over the coin, and its steps. */
const GLINT_SHARE = 0.35;
const GLINT_STEPS = 40;

/** A band of light that runs over a coin of radius `r` every now and then. */
function drawGlint(
  ctx: SpriteContext,
  key: string,
  size: number,
  scale: number,
  r: number,
  alpha: number,
  time: number,
): void {
  const passed = frac(time / GLINT_SECONDS);
  if (passed >= GLINT_SHARE) return;
  const phase = Math.floor((passed / GLINT_SHARE) * GLINT_STEPS) / GLINT_STEPS;
  drawSprite(ctx, `${key}|${phase}`, size, scale, 0, 0, (sprite) => {
    const x = -1.3 * r + 2.6 * r * phase;
    const band = linearGradient(sprite, x - 0.3 * r, 0, x + 0.3 * r, 0, [
      [0, "rgba(255,255,255,0)"],
      [0.5, `rgba(255,255,255,${alpha})`],
      [1, "rgba(255,255,255,0)"],
    ]);
    sprite.beginPath();
    sprite.arc(0, 0, 0.98 * r, 0, TAU);
    inClip(sprite, () => fillRect(sprite, x - 0.35 * r, -1.2 * r, 0.7 * r, 2.4 * r, band));
  });
}

function drawTwinkle(ctx: SpriteContext, scale: number, x: number, y: number, r: number, time: number): void {
  const before = ctx.globalAlpha;
  ctx.globalAlpha = before * (0.55 + 0.45 * Math.sin(6 * time));
  drawSprite(ctx, `dot|${r}`, Math.ceil(2 * r + 2), scale, x, y, (sprite) =>
    fillCircle(sprite, 0, 0, r, "#ffffff"),
  );
  ctx.globalAlpha = before;
}

function drawCoin(ctx: SpriteContext, scale: number, clock: number, p: number): void {
  drawSprite(ctx, "coin", 20, scale, 0, 0, paintCoin);
  drawGlint(ctx, "coinGlint", 18, scale, 8, 0.9, clock + 3 * p);
  drawTwinkle(ctx, scale, 4.4, 4, 0.72, clock + 5 * p);
}

function drawBigCoin(ctx: SpriteContext, scale: number, clock: number, p: number): void {
  ctx.translate(-1.2, 1.2);
  drawSprite(ctx, "coinX2", 40, scale, 0, 0, paintTwoCoins);
  drawGlint(ctx, "coinX2Glint", 26, scale, 12, 0.8, clock + 3 * p);
  const label = x2Label(12);
  if (label) ctx.drawImage(label.canvas, -label.w / 2, 0.6 - label.h / 2, label.w, label.h);
  drawSprite(ctx, "coinX2Hi", 26, scale, 0, 0, paintHighlight);
  drawTwinkle(ctx, scale, 7.2, 7.44, 0.84, clock + 5 * p);
}

// ---------------------------------------------------------------- the label of the big coin

interface Label {
  canvas: HTMLCanvasElement;
  /** World pixels. */
  w: number;
  h: number;
}

const LABEL_FONT = '"Lilita One", "Arial Black", Impact, sans-serif';
/** Canvas pixels per world pixel. */
const LABEL_SCALE = 3;

/** By quarters of the font size. */
const x2Labels = new Map<number, Label | null>();

// A label made before the display font was there stands in another one until then.
if (typeof document !== "undefined") {
  document.fonts?.addEventListener("loadingdone", () => x2Labels.clear());
}

function makeX2Label(size: number): Label | null {
  const fontPx = Math.round(size);
  const w = 1.9 * fontPx + 0.6 * size;
  const h = 1.3 * fontPx + 0.6 * size;
  const ctx = createContext(Math.ceil(LABEL_SCALE * w), Math.ceil(LABEL_SCALE * h));
  if (!ctx) return null;
  ctx.scale(LABEL_SCALE, LABEL_SCALE);
  ctx.font = `${fontPx}px ${LABEL_FONT}`;
  ctx.textAlign = "center";
  ctx.textBaseline = "middle";
  ctx.lineJoin = "round";
  ctx.lineWidth = 0.26 * size;
  ctx.strokeStyle = "rgba(255,236,160,0.95)";
  ctx.strokeText("X2", w / 2, h / 2);
  ctx.fillStyle = "#7a4308";
  ctx.fillText("X2", w / 2, h / 2);
  return { canvas: ctx.canvas, w, h };
}

function x2Label(size: number): Label | null {
  const key = Math.round(4 * size);
  let label = x2Labels.get(key);
  if (label === undefined) {
    label = makeX2Label(size);
    x2Labels.set(key, label);
  }
  return label;
}

// ---------------------------------------------------------------- boxes

function drawHuntBox(ctx: SpriteContext, scale: number, pixelScale: number, clock: number, p: number): void {
  drawSprite(ctx, "huntGlow", 78, scale, 0, 0, (sprite) =>
    fillGlow(sprite, 3, 38, "rgba(255,230,72,.9)", "rgba(255,120,20,0)"),
  );
  for (let i = 0; i < 6; i++) {
    const angle = 2.4 * clock + p + (i * TAU) / 6;
    const color = i % 2 === 1 ? "#ffffff" : "#ffe648";
    const r = i % 2 === 1 ? 2.8 : 1.8;
    const x = 23 * Math.cos(angle);
    const y = 12 * Math.sin(angle);
    drawSprite(ctx, `huntDot|${color}|${r}`, Math.ceil(2 * r + 2), scale, x, y, (sprite) =>
      fillCircle(sprite, 0, 0, r, color),
    );
  }
  ctx.rotate(0.08 * Math.sin(2 * clock + p));
  const pulse = 1 + 0.08 * Math.sin(5 * clock + p);
  ctx.scale(pulse, pulse);
  drawSprite(ctx, "huntBody", 40, spriteScale(1.2 * pixelScale), 0, 0, paintHuntBody);
}

function paintHuntBody(ctx: Ctx): void {
  fillTile(ctx, 34, 8, "#ff9f1c");
  strokeSame(ctx, "#fff4a3", 3);
  fillLettering(ctx, "!", 0, 1, "900 27px sans-serif", "#ffffff");
}

/** The faces of a mystery box, each with hues of its own. */
const BOX_FACES = 72;

function drawMysteryBox(
  ctx: SpriteContext,
  scale: number,
  clock: number,
  p: number,
  accent: string,
  glow: string,
): void {
  const hue = 360 * frac((120 * clock + 40 * p) / 360);
  drawSprite(ctx, `glow|${glow}`, 70, scale, 0, 0, (sprite) =>
    fillGlow(sprite, 4, 34, glow, "hsla(0, 0%, 100%, 0)"),
  );
  for (let i = 0; i < 4; i++) {
    const angle = 1.6 * clock + p + (i * TAU) / 4;
    const dotHue = Math.floor(((hue + 60 * i) % 360) / 5) * 5;
    const x = 20 * Math.cos(angle);
    const y = 9 * Math.sin(angle) - 2;
    drawSprite(ctx, `rushDot|${dotHue}`, 7, scale, x, y, (sprite) =>
      fillCircle(sprite, 0, 0, 2.4, `hsla(${dotHue}, 100%, 72%, 0.85)`),
    );
  }
  ctx.rotate(0.12 * Math.sin(1.6 * clock + p));
  const pulse = 1 + 0.07 * Math.sin(3 * clock + p);
  ctx.scale(pulse, pulse);
  const face = Math.floor((hue / 360) * BOX_FACES) % BOX_FACES;
  drawSprite(ctx, `face|${accent}|${face}`, 40, 1.2 * scale, 0, 0, (sprite) =>
    paintFace(sprite, accent, (360 / BOX_FACES) * face),
  );
  // Apart from the faces: each canvas with text on it keeps a font of its own.
  drawSprite(ctx, "boxSign", 26, 1.2 * scale, 0, 0, paintBoxSign);
}

function paintFace(ctx: Ctx, accent: string, hue: number): void {
  fillTile(ctx, 32, 10, "#ffffff");
  const paint = linearGradient(ctx, -16, -16, 16, 16, [
    [0, accent],
    [1, `hsl(${(hue + 90) % 360}, 95%, 60%)`],
  ]);
  fillTile(ctx, 28, 9, paint);
  strokeSame(ctx, `hsla(${(hue + 180) % 360}, 100%, 85%, 0.95)`, 3);
  fillSlab(ctx, -10, -11, 18, 6, 3, "rgba(255,255,255,0.4)");
}

function paintBoxSign(ctx: Ctx): void {
  ctx.lineWidth = 4;
  ctx.lineJoin = "round";
  ctx.strokeStyle = "rgba(40,20,60,0.35)";
  ctx.font = "800 22px system-ui";
  ctx.textAlign = "center";
  ctx.textBaseline = "middle";
  ctx.strokeText("?", 0, 2);
  ctx.fillStyle = "#ffffff";
  ctx.fillText("?", 0, 2);
}

// ---------------------------------------------------------------- pickups

/**
 * Draws a pickup in the world transform. `clock` is the effects clock, `pixelScale` device pixels per world
 * pixel. Without its shadow it uses transforms, alpha and cached images only, so that it can be recorded; the
 * shadow needs a real canvas.
 */
export function drawPickup(
  ctx: SpriteContext,
  pickup: ShownPickup,
  clock: number,
  accent: string,
  glow: string,
  pixelScale = 1,
  shadow = true,
): void {
  const { kind, p } = pickup;
  const isBig = kind === "COIN" && pickup.big === true;
  const x = pickup.x * GRID.cell;
  const ground = pickup.y * GRID.cell;
  if (shadow) {
    softShadow(ctx as Ctx, x, ground + 8, 8, 4);
    if (isBig) softShadow(ctx as Ctx, x, ground + 11, 12, 5);
  }

  const scale = spriteScale(pixelScale);
  const lift = isBig ? 3 : kind === "COIN" ? 0 : 6;
  ctx.save();
  ctx.translate(x, ground + 3 * Math.sin(3 * clock + p) - lift);
  if (isBig) drawBigCoin(ctx, scale, clock, p);
  else if (kind === "COIN") drawCoin(ctx, scale, clock, p);
  else if (kind === "HUNT") drawHuntBox(ctx, scale, pixelScale, clock, p);
  else drawMysteryBox(ctx, scale, clock, p, accent, glow);
  ctx.restore();
}

/** Speeds up towards the taker's chest, shrinks, and fades at the end; without a taker it stays about its place. */
export function flyerPose(state: MatchState, flyer: Flyer): FlyerPose {
  const { x, y, to, t } = flyer;
  const taker = state.entities.find((entity) => entity.id === to);
  const target = taker ? shownPosition(taker) : flyer;
  const way = t * t;
  return {
    x: x + (target.x - x) * way,
    y: y + (target.y - 0.55 - y) * way,
    scale: 1 - 0.65 * t,
    alpha: t > 0.8 ? (1 - t) / 0.2 : 1,
  };
}
