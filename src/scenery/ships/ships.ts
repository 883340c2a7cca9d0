/** The sailing ships on the open water of some worlds. */
import { TAU } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import type { WorldMap } from "../../sim/types";
import { createContext, freeCanvas, stampSilhouette, tintPicture } from "../baking";
import {
  blend,
  fillEllipse,
  fillRect,
  linearGradient,
  radialGradient,
  strokeCurve,
  strokeEllipse,
} from "../kit";
import type { CellBox, Ctx } from "../types";
import { paintShip, paintShipFlags } from "./shipArt";
import { findShipLanes, type Ship, type ShipFleet, type ShipMotion, shipMotion } from "./shipLanes";
import { SHIP_FLEETS, SHIP_LOOKS, SHIP_REFLECTION_SQUASH, SHIP_SPRITE_BOX } from "./shipTables";

// ---------------------------------------------------------------- the fleet

const fleets = new WeakMap<WorldMap, ShipFleet | null>();

/** The world's fleet, planned at the first request, when the grid must have the world's size. */
export function fleetFor(world: WorldMap): ShipFleet | null {
  let fleet = fleets.get(world);
  if (fleet === undefined) {
    const spec = SHIP_FLEETS[world.id];
    fleet = spec && world.land.length === GRID.w * GRID.h ? findShipLanes(world, spec) : null;
    fleets.set(world, fleet);
  }
  return fleet;
}

/** Where a ship is at one moment. */
interface ShipPose extends ShipMotion {
  scale: number;
  /** Key of `SHIP_LOOKS`. */
  look: string;
  /** Offset of the ship's animations. */
  seed: number;
  /** World pixels, down positive. */
  bob: number;
  /** Radians. */
  roll: number;
}

const bobOf = (ship: Ship, clock: number) => 1.6 * Math.sin(1.25 * clock + ship.seed);

const rollOf = (ship: Ship, { dir, speed }: ShipMotion, clock: number) =>
  0.026 * Math.sin(0.9 * clock + 1.3 * ship.seed) + 0.012 * dir * speed;

/** One pose per ship of the world's fleet, always in the same order. */
export function shipPoses(world: WorldMap, clock: number): ShipPose[] {
  if (typeof document === "undefined") return [];
  const ships = fleetFor(world)?.ships ?? [];
  return ships.map((ship) => {
    const motion = shipMotion(ship, clock);
    const { scale, look, seed } = ship;
    return { ...motion, scale, look, seed, bob: bobOf(ship, clock), roll: rollOf(ship, motion, clock) };
  });
}

// ---------------------------------------------------------------- sprites

/** Width of the outline in ship units. */
const OUTLINE = 1.45;

function makeShipSprite(look: string, res: number, ink: string): HTMLCanvasElement | null {
  const { x0, y0 } = SHIP_SPRITE_BOX;
  const w = Math.ceil(SHIP_SPRITE_BOX.w * res);
  const h = Math.ceil(SHIP_SPRITE_BOX.h * res);
  const body = createContext(w, h);
  const ctx = createContext(w, h);
  if (!body || !ctx) return null;
  body.setTransform(res, 0, 0, res, -x0 * res, -y0 * res);
  paintShip(body, SHIP_LOOKS[look]);

  stampSilhouette(ctx, body.canvas, OUTLINE * res, ink);
  ctx.drawImage(body.canvas, 0, 0);
  freeCanvas(body.canvas);

  const light = linearGradient(ctx, (-70 - x0) * res, (-160 - y0) * res, (70 - x0) * res, (10 - y0) * res, [
    [0, "rgba(255,248,215,0.22)"],
    [0.45, "rgba(255,255,255,0)"],
    [1, "rgba(24,14,60,0.22)"],
  ]);
  tintPicture(ctx, light);
  return ctx.canvas;
}

/** By look, resolution and ink; null for a failed one. */
const shipSpriteCache = new Map<string, HTMLCanvasElement | null>();

/** The outlined picture of a ship, `res` pixels to a ship unit; null without a canvas. */
export function bakeShipSprite(look: string, res: number, ink: string): HTMLCanvasElement | null {
  const key = `${look}|${res}|${ink}`;
  let sprite = shipSpriteCache.get(key);
  if (sprite === undefined) {
    sprite = makeShipSprite(look, res, ink);
    shipSpriteCache.set(key, sprite);
  }
  return sprite;
}

/** The ship's sprite for this scale of the view, in device pixels per world pixel. */
function spriteFor(ship: Ship, pixelScale: number, ink: string): HTMLCanvasElement | null {
  const res = Math.min(2.5, Math.max(1, Math.ceil(pixelScale * ship.scale * 2.5) / 2));
  if (!ship.sprite || ship.res !== res || ship.ink !== ink) {
    ship.sprite = bakeShipSprite(ship.look, res, ink);
    ship.res = res;
    ship.ink = ink;
  }
  return ship.sprite;
}

/** Plans the world's fleet and bakes its sprites before any ship comes into view, one for each step. */
export function* warmShips(world: WorldMap, pixelScale: number, ink: string): Generator<void, void> {
  for (const ship of fleetFor(world)?.ships ?? []) {
    spriteFor(ship, pixelScale, ink);
    yield;
  }
}

/** Size of the wake's picture; the stern is at the middle of its left edge. */
const WAKE = { w: 160, h: 48 };
let wakeSprite: HTMLCanvasElement | null = null;

function getWakeSprite(): HTMLCanvasElement | null {
  if (wakeSprite) return wakeSprite;
  const ctx = createContext(2 * WAKE.w, 2 * WAKE.h);
  if (!ctx) return null;
  ctx.scale(2, 2);
  const foam = blend(ctx, 0, 0, WAKE.w, 0, "rgba(255,255,255,0.6)", "rgba(255,255,255,0)");
  fillEllipse(ctx, 80, 24, 80, 4.5, foam);
  strokeCurve(ctx, [0, 22.5, 80, 19, 160, 8], foam, 1.6);
  strokeCurve(ctx, [0, 26.5, 80, 31, 160, 44], foam, 1.6);
  wakeSprite = ctx.canvas;
  return wakeSprite;
}

let lampSprite: HTMLCanvasElement | null = null;

function getLampSprite(): HTMLCanvasElement | null {
  if (lampSprite) return lampSprite;
  const ctx = createContext(48, 48);
  if (!ctx) return null;
  const light = radialGradient(ctx, 24, 24, 0, 24, 24, 24, [
    [0, "rgba(255,226,140,0.9)"],
    [0.4, "rgba(255,200,90,0.35)"],
    [1, "rgba(255,190,80,0)"],
  ]);
  fillRect(ctx, 0, 0, 48, 48, light);
  lampSprite = ctx.canvas;
  return lampSprite;
}

// ---------------------------------------------------------------- a ship on the water

/** Foam behind and before a ship under way; (x, y) is the middle of its waterline in world pixels. */
function drawWake(
  ctx: Ctx,
  base: DOMMatrix,
  ship: Ship,
  motion: ShipMotion,
  x: number,
  y: number,
  clock: number,
) {
  const { scale, seed } = ship;
  const { dir, speed, width } = motion;
  const strength = speed * Math.min(1, 1.4 * width);
  const sternX = x - dir * 54 * scale * width;
  const waterY = y + 3;
  const length = (60 + 70 * speed) * scale;
  const spread = 0.24 * length;

  const sprite = getWakeSprite();
  if (sprite) {
    ctx.globalAlpha = strength;
    ctx.translate(sternX, waterY);
    ctx.scale((-dir * length) / WAKE.w, spread / 18);
    ctx.drawImage(sprite, 0, -WAKE.h / 2, WAKE.w, WAKE.h);
    ctx.setTransform(base);
  }

  ctx.globalAlpha = 0.7 * strength;
  ctx.fillStyle = "#ffffff";
  ctx.beginPath();
  for (let j = 0; j < 5; j++) {
    const age = ((j + 0.9 * clock + seed) % 5) / 5;
    const r = (3.2 * scale + 1) * (1 - age) * (1 - age);
    if (r < 0.4) continue;
    const puffX = sternX - dir * length * age;
    const upper = waterY - 1.5 - spread * (0.2 * age + 0.47 * age * age);
    const lower = waterY + 2.5 + spread * (0.26 * age + 0.57 * age * age);
    ctx.moveTo(puffX + r, upper);
    ctx.ellipse(puffX, upper, r, 1.1, 0, 0, TAU);
    ctx.moveTo(puffX + r, lower);
    ctx.ellipse(puffX, lower, r, 1.1, 0, 0, TAU);
  }
  ctx.fill();

  const [from, to] = dir > 0 ? [-0.3, 1.3] : [Math.PI - 1.3, Math.PI + 0.3];
  const bowX = x + dir * 60 * scale * width;
  strokeEllipse(ctx, bowX, waterY, 9 * scale, 3.2 * scale, "#ffffff", 1.8, from, to);
  ctx.globalAlpha = 1;
}

/** Rings around a ship that lies still. */
function drawRipples(ctx: Ctx, { scale, seed }: Ship, x: number, y: number, clock: number): void {
  for (let j = 0; j < 2; j++) {
    const age = (0.35 * clock + 0.5 * j + seed) % 1;
    ctx.globalAlpha = 0.3 * (1 - age);
    strokeEllipse(ctx, x, y + 3, (58 + 34 * age) * scale, (5 + 5 * age) * scale, "#ffffff", 1.4);
  }
  ctx.globalAlpha = 1;
}

function drawShip(
  ctx: Ctx,
  base: DOMMatrix,
  ship: Ship,
  motion: ShipMotion,
  sprite: HTMLCanvasElement,
  clock: number,
  ink: string,
): void {
  const { scale, seed } = ship;
  const { dir, speed, width } = motion;
  const { x0, y0, w, h } = SHIP_SPRITE_BOX;
  const x = motion.x * GRID.cell;
  const y = motion.y * GRID.cell;
  const bob = bobOf(ship, clock);
  const flip = dir * width * scale;

  fillEllipse(ctx, x + 7, y + 6, 66 * scale * Math.max(0.35, width), 9 * scale, "rgba(6,38,78,0.24)");
  if (speed > 0.05) drawWake(ctx, base, ship, motion, x, y, clock);
  else drawRipples(ctx, ship, x, y, clock);

  ctx.translate(x, y + 3);
  ctx.scale(flip, -scale * SHIP_REFLECTION_SQUASH * (1 + 0.04 * Math.sin(2.1 * clock + seed)));
  ctx.globalAlpha = 0.13;
  ctx.drawImage(sprite, x0, y0, w, h);
  ctx.globalAlpha = 1;
  ctx.setTransform(base);

  ctx.translate(x, y + bob);
  ctx.rotate(rollOf(ship, motion, clock));
  ctx.scale(flip, scale);
  ctx.drawImage(sprite, x0, y0, w, h);
  paintShipFlags(ctx, SHIP_LOOKS[ship.look], clock, seed, ink);
  const lamp = getLampSprite();
  if (lamp) {
    ctx.globalAlpha = 0.55 + 0.15 * Math.sin(2.3 * clock + seed);
    ctx.drawImage(lamp, -90, -75, 28, 28);
  }
  ctx.setTransform(base);

  ctx.globalAlpha = 0.5 + 0.12 * Math.sin(1.7 * clock + seed);
  const foamWidth = 58 * scale * Math.max(0.3, width);
  strokeEllipse(ctx, x, y + 2 + 0.5 * bob, foamWidth, 4.5 * scale, "#ffffff", 2.2, 0.15, Math.PI - 0.15);
  ctx.globalAlpha = 1;
}

/** Draws the world's fleet in the world transform; `pixelScale` is device pixels per world pixel. */
export function drawShips(
  ctx: Ctx,
  world: WorldMap,
  view: CellBox,
  clock: number,
  pixelScale: number,
  ink: string,
): void {
  if (typeof document === "undefined") return;
  const ships = fleetFor(world)?.ships;
  if (!ships?.length) return;
  const base = ctx.getTransform();
  for (const ship of ships) {
    const motion = shipMotion(ship, clock);
    const { x, y } = motion;
    const isInView =
      x + ship.hw >= view.x0 - 1 &&
      x - ship.hw <= view.x1 + 1 &&
      y + ship.bottom >= view.y0 - 1 &&
      y - ship.top <= view.y1 + 1;
    if (!isInView) continue;
    const sprite = spriteFor(ship, pixelScale, ink);
    if (!sprite) return;
    drawShip(ctx, base, ship, motion, sprite, clock, ink);
  }
}
