import "../scenery/classic/classicProps";
import "../scenery/props/all";
import { drawCharacter } from "../art/characters/drawCharacter";
import { secondsSinceLoad } from "../core/clock";
import { probeBegin, probeEnd } from "../core/frameProbe";
import { GRID, viewScale } from "../core/tuning";
import { drawProp, setPropOccluders } from "../scenery/drawProp";
import { blend, fillRect } from "../scenery/kit";
import { drawShips } from "../scenery/ships/ships";
import type { CellBox, Ctx } from "../scenery/types";
import { entityPosition, shownPosition } from "../sim/entity";
import { nearShop } from "../sim/revivePost";
import type { DecoItem, MatchEntity, MatchState, Monster, Pickup, Point } from "../sim/types";
import { drawAmbientParticles } from "./air/ambient";
import { drawCloudShadows, drawVignette } from "./air/atmosphere";
import { drawLighting } from "./air/lighting";
import { blitGroundChunks, quantizeRenderScale } from "./ground/groundChunks";
import { groundStyleFor } from "./ground/groundStyles";
import { drawTerrain } from "./ground/surface";
import { drawPaintWave } from "./land/captureWave";
import { drawTerritory, TERRITORY_REPAINTS } from "./land/territory";
import { drawTrails } from "./land/trails";
import { creaturePainters } from "./things/creaturePainters";
import { drawFx, drawMarkers, drawTwinRing, drawWaterSparkles } from "./things/effects";
import { drawPickup, flyerPose } from "./things/pickups";
import { drawShop } from "./things/revivePost";
import type { FixedView, Viewport } from "./types";

// ---------------------------------------------------------------- what stands on the ground

type DrawKind = "prop" | "pickup" | "entity" | "monster";

/** One thing on the ground. Of the last four groups of fields only that of its kind counts. */
interface DrawItem {
  /** Where its foot stands, in cells: what stands lower on the map is drawn later. */
  y: number;
  kind: DrawKind;
  deco: DecoItem;
  pick: Pickup;
  mon: Monster;
  ent: MatchEntity;
  /** Where the entity is drawn, in cells. */
  at: Point;
}

/** Items of earlier frames, used again. */
const pool: DrawItem[] = [];
const list: DrawItem[] = [];

function addItem(kind: DrawKind, y: number): DrawItem {
  const item = (pool[list.length] ??= {} as DrawItem);
  item.kind = kind;
  item.y = y;
  list.push(item);
  return item;
}

/** Cells below the view at which the tallest props, monsters and crowned heads still reach into it. */
const TALLEST = 7;

/** True when a point lies in a box of cells grown by `side` to the left and right, `above` and `below`. */
function isNear(box: CellBox, x: number, y: number, side: number, above: number, below: number): boolean {
  return x >= box.x0 - side && x <= box.x1 + side && y >= box.y0 - above && y <= box.y1 + below;
}

function listItems(state: MatchState, box: CellBox): void {
  list.length = 0;
  for (const deco of state.world.deco) {
    if (isNear(box, deco.x, deco.y, 3, 1, TALLEST)) addItem("prop", deco.y).deco = deco;
  }
  for (const pick of state.pickups) {
    if (isNear(box, pick.x, pick.y, 1, 1, 2)) addItem("pickup", pick.y).pick = pick;
  }
  for (const ent of state.entities) {
    if (ent.departed) continue;
    const at = shownPosition(ent);
    if (!isNear(box, at.x, at.y, 3, 3, TALLEST)) continue;
    const item = addItem("entity", at.y);
    item.ent = ent;
    item.at = at;
  }
  for (const mon of state.creatures ?? []) {
    if (mon.active && isNear(box, mon.x, mon.y, 4, 3, TALLEST)) addItem("monster", mon.y).mon = mon;
  }
  // Equal places keep the order above.
  list.sort((a, b) => a.y - b.y);
}

/** Kinds of art whose failure was reported. */
const failed = new Set<string>();

/** A painter that throws must not end the page's frame loop. */
function reportFailure(item: DrawItem, error: unknown): void {
  const name = item.kind === "prop" ? item.deco.type : item.kind;
  if (failed.has(name)) return;
  failed.add(name);
  console.error(`Drawing "${name}" failed:`, error);
}

/** Where the characters stand, whom no prop may hide. */
const occluders: Point[] = [];

/** Draws all that stands in the box, what is higher on the map first. */
function drawStanding(
  ctx: Ctx,
  state: MatchState,
  box: CellBox,
  clock: number,
  ink: string,
  pixelScale: number,
): void {
  const { world, fxTime } = state;
  const { accent, glow } = world.theme.palette;
  const base = ctx.getTransform();
  occluders.length = 0;
  for (const entity of state.entities) {
    if (entity.alive && !entity.departed) occluders.push(entityPosition(entity));
  }
  setPropOccluders(occluders);

  probeBegin("d.list");
  listItems(state, box);
  for (const item of list) {
    try {
      if (item.kind === "prop") {
        probeBegin("l.prop");
        drawProp(ctx, item.deco, clock, world.id, base, ink, pixelScale);
        probeEnd("l.prop");
      } else if (item.kind === "pickup") {
        probeBegin("l.pick");
        drawPickup(ctx, item.pick, fxTime, accent, glow, pixelScale);
        probeEnd("l.pick");
      } else if (item.kind === "monster") {
        creaturePainters.drawMonster?.(ctx, item.mon, pixelScale, state.creatureShot);
      } else {
        probeBegin("l.tag");
        drawTwinRing(ctx, item.ent, item.at, fxTime);
        probeEnd("l.tag");
        probeBegin("l.char");
        drawCharacter(ctx, item.ent, item.at, fxTime);
        probeEnd("l.char");
      }
    } catch (error) {
      ctx.setTransform(base);
      ctx.globalAlpha = 1;
      reportFailure(item, error);
    }
  }
  probeEnd("d.list");
}

/** Draws projectiles, and taken pickups on their way. */
function drawFlying(ctx: Ctx, state: MatchState, box: CellBox, pixelScale: number): void {
  const { cell } = GRID;
  const { accent, glow } = state.world.theme.palette;
  for (const projectile of state.projectiles ?? []) {
    if (projectile.active && isNear(box, projectile.x, projectile.y, 3, 3, 4)) {
      creaturePainters.drawProjectile?.(ctx, projectile);
    }
  }
  for (const flyer of state.flyers) {
    const pose = flyerPose(state, flyer);
    ctx.save();
    ctx.globalAlpha = pose.alpha;
    ctx.translate(pose.x * cell, pose.y * cell);
    ctx.scale(pose.scale, pose.scale);
    drawPickup(ctx, { ...flyer, x: 0, y: 0 }, state.fxTime, accent, glow, pixelScale, false);
    ctx.restore();
  }
}

// ---------------------------------------------------------------- the frame

let backdrop: { key: string; gradient: CanvasGradient } | null = null;

function drawBackdrop(ctx: Ctx, state: MatchState, { w, h }: Viewport, fixed?: FixedView): void {
  const { backdropTop, backdropBottom } = state.world.theme.palette;
  let top = 0;
  let bottom = h;
  if (fixed?.lightBox) {
    top = h / 2 + (fixed.lightBox.top - fixed.cy * GRID.cell) * fixed.scale;
    bottom = top + fixed.lightBox.h * fixed.scale;
  }
  const key = `${backdropTop}|${backdropBottom}|${top}|${bottom}`;
  if (backdrop?.key !== key) {
    backdrop = { key, gradient: blend(ctx, 0, top, 0, bottom, backdropTop, backdropBottom) };
  }
  fillRect(ctx, 0, 0, w, h, backdrop.gradient);
}

/** Draws one frame of a match, or its ground alone when a fixed view is given. */
export function drawMatch2D(ctx: Ctx, state: MatchState, viewport: Viewport, fixed?: FixedView): void {
  const { w, h, dpr } = viewport;
  const { cell } = GRID;
  const { fxTime } = state;
  const world = fixed?.world ?? state.world;
  const { theme } = world;
  const clock = fixed?.clock ?? secondsSinceLoad();

  const followed = state.entities.find((entity) => entity.id === state.spectateId) ?? state.entities[0];
  const center = fixed ? { x: fixed.cx, y: fixed.cy } : (viewport.center ?? shownPosition(followed));
  const scale = fixed?.scale ?? viewScale(Math.min(w, h));
  const zoom = fixed ? 1 : 1 + 0.06 * state.zoomPulse + (state.tension > 0.6 ? 0.02 : 0);
  const shake = fixed ? 0 : 12 * state.shake;
  // Without the pulse of the zoom: sprites are baked for this scale.
  const pixelScale = dpr * scale;

  // Half of the view in cells, and the cells under it, one more on each side.
  const halfW = w / 2 / (scale * zoom * cell);
  const halfH = h / 2 / (scale * zoom * cell);
  const left = Math.floor(center.x - halfW) - 1;
  const right = Math.ceil(center.x + halfW) + 1;
  const top = Math.floor(center.y - halfH) - 1;
  const bottom = Math.ceil(center.y + halfH) + 1;
  const box: CellBox = {
    x0: Math.max(0, left),
    x1: Math.min(GRID.w - 1, right),
    y0: Math.max(0, top),
    y1: Math.min(GRID.h - 1, bottom),
  };

  ctx.save();
  ctx.scale(dpr, dpr);
  drawBackdrop(ctx, state, viewport, fixed);
  ctx.translate(w / 2 + (Math.random() - 0.5) * shake, h / 2 + (Math.random() - 0.5) * shake);
  ctx.scale(scale * zoom, scale * zoom);
  ctx.translate(-center.x * cell, -center.y * cell);

  if (!fixed) probeBegin("d.terrain");
  const res = quantizeRenderScale(pixelScale);
  drawTerrain(
    ctx,
    world,
    box,
    clock,
    res,
    w * dpr,
    h * dpr,
    () => drawWaterSparkles(ctx, world, box.x0, box.x1, box.y0, box.y1, clock),
    (chunks, matrix) => {
      if (fixed?.territory === false) blitGroundChunks(ctx, matrix, chunks, res);
      else
        drawTerritory(ctx, state, chunks, matrix, res, fixed ? Number.POSITIVE_INFINITY : TERRITORY_REPAINTS);
    },
    fixed ? 0 : undefined,
    fixed?.lightBox,
  );
  if (!fixed) {
    probeEnd("d.terrain");
    drawPaintWave(ctx, state, box);
  }
  if (fixed?.trails !== false) drawTrails(ctx, state, fxTime);

  const { ink } = groundStyleFor(theme);
  if (fixed?.ships !== false) drawShips(ctx, world, box, clock, pixelScale, ink);
  if (fixed) {
    if (fixed.lighting) {
      drawLighting(ctx, world, box.x0, box.x1, box.y0, box.y1, clock, fixed.lightBox);
    }
    ctx.restore();
    return;
  }

  if (state.shop) {
    const player = state.entities[0];
    drawShop(ctx, state.shop, fxTime, nearShop(state.shop, player.cx + 0.5, player.cy + 0.5));
  }
  drawStanding(ctx, state, box, clock, ink, pixelScale);
  drawFlying(ctx, state, box, pixelScale);

  probeBegin("d.light");
  drawCloudShadows(ctx, world, box, clock);
  drawLighting(ctx, world, box.x0, box.x1, box.y0, box.y1, clock);
  drawAmbientParticles(ctx, world, left, right, top, bottom, clock);
  probeEnd("d.light");

  probeBegin("d.fx");
  const around: CellBox = { x0: box.x0 - 12, x1: box.x1 + 12, y0: box.y0 - 4, y1: box.y1 + 4 };
  drawMarkers(ctx, state, around);
  drawFx(ctx, state, around);
  probeEnd("d.fx");

  ctx.restore();
  drawVignette(ctx, viewport, theme.lighting);
}
