/** Monsters as both renderers and the pages show them. */

import { contextZoom } from "../../art/kit/bakeCache";
import { clamp } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import type { MonsterBillboard, MonsterSprite } from "../../render2d/things/creaturePainters";
import { fillEllipse, frac, strokeEllipse } from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import type { Monster, MonsterKind, ShotKind } from "../../sim/types";
import { MONSTER_KINDS } from "../monsters/config";
import { speedOf } from "../monsters/simulation";
import { AIM_GLOW, type MonsterElement, monsterElement } from "./monsterLooks";
import { HOP_FRAMES, MONSTER_SPRITE_BOX, MONSTER_VARIANTS, monsterSprite } from "./monsterSprites";

/** Sprite units. */
const HOP_HEIGHT = 9;

const hopLift = (phase: number): number => HOP_HEIGHT * Math.sin(Math.PI * frac(phase));
const hopFrame = (phase: number): number => Math.min(HOP_FRAMES - 1, Math.floor(frac(phase) * HOP_FRAMES));
const hueVariant = (hue: number): number =>
  clamp(Math.floor(MONSTER_VARIANTS * hue), 0, MONSTER_VARIANTS - 1);
const roundToHalf = (value: number): number => Math.max(0.5, Math.round(2 * value) / 2);
const spriteResolution = (kind: MonsterKind, pixelScale: number): number =>
  clamp(roundToHalf(pixelScale * roundToHalf(MONSTER_KINDS[kind].scale)), 1, 3);

/** Stretched on its way up and down, squashed where it lands. */
function moveSquash(monster: Monster, shape: MonsterBillboard["shape"]): void {
  const speed = speedOf(monster);
  const runs = Number(speed >= 0.3 && monster.state !== "AIM" && monster.state !== "STUNNED");
  const angle = Math.PI * frac(monster.hop);
  const landed = Math.max(0, 1 - 4 * Math.sin(angle));
  const stretch = runs * 0.1 * Math.abs(Math.cos(angle)) * (1 - landed);
  const squash = runs * 0.12 * landed;
  shape.sx = 1 - 0.6 * stretch + squash;
  shape.sy = 1 + stretch - squash;
  shape.tilt = runs * Math.min(1, speed / 4) * 0.09;
}

const billboard = { shape: { sx: 1, sy: 1, tilt: 0 } } as MonsterBillboard;
const aimRing = { glow: "", pulse: 0 };

/** How a monster stands at this moment; null without a sprite. The record holds until the next call. */
export function monsterBillboard(
  monster: Monster,
  pixelScale: number,
  stageElement: ShotKind | null,
): MonsterBillboard | null {
  const { kind, state, hop, age } = monster;
  const { scale } = MONSTER_KINDS[kind];
  const element = monsterElement(kind, stageElement);
  const aims = state === "AIM";
  const res = spriteResolution(kind, pixelScale);
  const angry = aims || state === "CHASE";
  const sprite = monsterSprite(kind, element, hueVariant(monster.hue), hopFrame(hop), angry, res);
  if (!sprite) return null;

  const throb = Math.sin(22 * age);
  aimRing.glow = AIM_GLOW[element];
  aimRing.pulse = 0.5 + 0.5 * throb;
  billboard.sprite = sprite;
  billboard.size = scale;
  billboard.lift = hopLift(hop) * scale;
  billboard.shrink = (1 - (0.3 * hopLift(hop)) / HOP_HEIGHT) * scale;
  billboard.swell = aims ? 1 + 0.1 * throb : 1;
  billboard.face = monster.face < 0 ? -1 : 1;
  billboard.sway = state === "STUNNED" ? 0.12 * Math.sin(9 * age) : 0;
  billboard.aim = aims ? aimRing : null;
  moveSquash(monster, billboard.shape);
  return billboard;
}

let warmTurn = 0;

/** Bakes at most one sprite. Called after every frame, it has a stage's monsters ready before they come into view. */
export function warmMonsters(
  monsters: readonly Monster[],
  pixelScale: number,
  stageElement: ShotKind | null,
): void {
  const { active, kind, hue } = monsters[warmTurn % monsters.length];
  const round = Math.floor(warmTurn++ / monsters.length);
  if (!active) return;
  const element = monsterElement(kind, stageElement);
  const frame = (round >> 1) % (HOP_FRAMES / 2);
  monsterSprite(kind, element, hueVariant(hue), frame, round % 2 === 0, spriteResolution(kind, pixelScale));
}

/** The part of a sprite's box that any pose reaches; the empty rest would cost nearly as much again. */
const INKED = { x: -46, y: -70, w: 74, h: 74 };

function drawSprite(ctx: Ctx, { canvas, ox, oy, w }: MonsterSprite): void {
  const res = canvas.width / w;
  const { x, y } = INKED;
  ctx.drawImage(canvas, (x - ox) * res, (y - oy) * res, INKED.w * res, INKED.h * res, x, y, INKED.w, INKED.h);
}

/** In the world transform, with its shadow and its aim ring. */
export function drawMonster(
  ctx: Ctx,
  monster: Monster,
  pixelScale: number,
  stageElement: ShotKind | null,
): void {
  const art = monsterBillboard(monster, pixelScale, stageElement);
  if (!art) return;
  const { size, shrink, swell, shape, aim } = art;
  ctx.save();
  ctx.translate(monster.x * GRID.cell, monster.y * GRID.cell);
  fillEllipse(ctx, 0, 1.5, 17 * shrink, 7 * shrink, "rgba(12,8,28,0.38)");
  if (aim) {
    const radius = (16 + 7 * aim.pulse) * size;
    ctx.globalAlpha = 0.3 + 0.45 * aim.pulse;
    strokeEllipse(ctx, 0, -9 * size, radius, radius, aim.glow, 3 + 2 * aim.pulse);
    ctx.globalAlpha = 1;
  }
  ctx.translate(0, -art.lift);
  ctx.scale(art.face * size * swell * shape.sx, size * swell * shape.sy);
  ctx.rotate(shape.tilt + art.sway);
  drawSprite(ctx, art.sprite);
  ctx.restore();
}

/** A still figure for a square of `size` pixels at the origin. Its upper part reaches above that square. */
export function drawMonsterPortrait(
  ctx: Ctx,
  kind: MonsterKind,
  variant: number,
  size: number,
  phase = 0.35,
  angry = false,
  element: MonsterElement = "plain",
): void {
  const unit = size / MONSTER_SPRITE_BOX.w;
  const sprite = monsterSprite(
    kind,
    element,
    variant,
    hopFrame(phase),
    angry,
    Math.max(1, roundToHalf(unit * contextZoom(ctx))),
  );
  if (!sprite) return;
  ctx.save();
  ctx.translate(size / 2, size / 2 + (0.4 * hopLift(phase) - 19) * unit);
  ctx.scale(unit, unit);
  drawSprite(ctx, sprite);
  ctx.restore();
}
