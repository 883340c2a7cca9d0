/** What surrounds a character: its shadow, power-ups, sparks and the play of its idle gestures. */
import { quadCurvePath, starPath, strokeRound } from "../../kit/artKit";
import { type BakedImage, drawBaked, newCanvas, placeBaked, type SpriteContext } from "../../kit/bakeCache";
import { disc } from "../../kit/flatShapes";
import { glowSprite, keyedSprite } from "../../kit/keyedSprites";
import type { CharacterFrame, DrawableEntity } from "../types";
import { drawShieldBadge } from "./shieldBadge";

/**
 * Draws a character's shadow, boosts and gestures in separate passes, whose origins differ: the
 * ground point, the head's centre or the mirrored body. The caller has to set up the matching
 * frame before each pass. Apart from the one shadow canvas, the shapes painted here come from
 * keyed sprites that characters can share, while time and motion set their place, size and
 * opacity. Code that changes globalAlpha multiplies the value it finds and puts it back
 * afterwards, so a faded character keeps its effects faded.
 */
const { sin, cos, abs, PI } = Math;

// ---------------------------------------------------------------- on the ground

/** Size of the shadow of species that float. */
export const FLOAT_SHADOW_SCALE = 0.85;

const SHADOW_PX = 96;

/**
 * Undefined until the first attempt, null if no canvas could be made. The null is kept, so a
 * failed attempt isn't repeated for later shadows.
 */
let shadow: HTMLCanvasElement | null | undefined;

function paintShadow(): HTMLCanvasElement | null {
  const canvas = newCanvas(SHADOW_PX, SHADOW_PX);
  const ctx = canvas?.getContext("2d");
  if (!ctx) return null;
  const middle = SHADOW_PX / 2;
  const soft = ctx.createRadialGradient(middle, middle, 0, middle, middle, middle);
  soft.addColorStop(0, "rgba(22, 16, 58, 0.5)");
  soft.addColorStop(0.55, "rgba(22, 16, 58, 0.24)");
  // Transparency is reached at the edge of the square, 48 pixels from the middle, and holds in the
  // corners beyond, so no border shows when the square is stretched.
  soft.addColorStop(1, "rgba(22, 16, 58, 0)");
  ctx.fillStyle = soft;
  ctx.fillRect(0, 0, SHADOW_PX, SHADOW_PX);
  return canvas;
}

export function drawGroundShadow(ctx: SpriteContext, x: number, y: number, rx: number, ry: number): void {
  if (shadow === undefined) shadow = paintShadow();
  if (shadow) ctx.drawImage(shadow, x - rx, y - ry, 2 * rx, 2 * ry);
}

/** The direction of travel, in radians: to the left without any, which no match brings about. */
function travelAngle({ free, heading, dir }: DrawableEntity): number {
  // A free mover's finite heading goes before dir. The check also turns away undefined and null,
  // which is why the `!` holds.
  if (free && Number.isFinite(heading)) return heading!;
  return dir.x === 0 && dir.y === 0 ? PI : Math.atan2(dir.y, dir.x);
}

interface StreakStyle {
  /**
   * Must be above 1, since a streak's position is index / (count - 1).
   */
  count: number;
  /** Radians from the first streak to the last. */
  spread: number;
  /** Radians a second. */
  flicker: number;
  /**
   * A factor on the streak's own length, not a length in units.
   */
  length: number;
}

const SPEED_STREAKS: StreakStyle = { count: 5, spread: 0.35, flicker: 12, length: 1.1 };
const DASH_STREAKS: StreakStyle = { count: 7, spread: 0.55, flicker: 19, length: 1.4 };

function streakSprite(scale: number, style: StreakStyle, index: number): BakedImage | null {
  const side = index / (style.count - 1) - 0.5;
  // The remainder scatters the lengths, yet gives an index the same one in every frame: index 1 of
  // 5 gets 35 * 1.1 * 0.945, about 36.4.
  const length = (18 + ((53 * index) % 18)) * style.length * (1 - 0.22 * abs(side));
  const y = 14 * side;
  const bend = 0.18 * side * length;
  const width = 3.1 - 1.1 * abs(side);
  // A quadratic curve with level ends strays half as far as its control point, so bend / 2 bounds
  // it; the rest leaves room for the line's thickness.
  const top = Math.min(y, y + bend / 2) - width - 1;
  const bottom = Math.max(y, y + bend / 2) + width + 1;
  // Spread and length are not in the key. The count tells the styles apart, so another style would
  // need a count of its own.
  const key = `speed|${style.count}|${index}|${scale}`;
  return keyedSprite(key, scale, -width, top, length + 2 * width, bottom - top, (ctx) => {
    const fade = ctx.createLinearGradient(0, 0, length, 0);
    fade.addColorStop(0, "rgba(255,255,255,1)");
    fade.addColorStop(0.6, "rgba(255,255,255,0.55)");
    fade.addColorStop(1, "rgba(255,255,255,0)");
    strokeRound(ctx, quadCurvePath(0, y, length / 2, y + bend, length, y), fade, width);
  });
}

/** Lines that trail behind a quick character. */
function drawSpeedStreaks(ctx: SpriteContext, { entity, state, time }: CharacterFrame): void {
  const style = entity.dashTimer > 0 ? DASH_STREAKS : SPEED_STREAKS;
  const backward = travelAngle(entity) + PI;
  const alpha = ctx.globalAlpha;
  for (let index = 0; index < style.count; index++) {
    const side = index / (style.count - 1) - 0.5;
    const flicker = 0.5 + 0.5 * sin(time * style.flicker + 1.9 * index + 0.7 * entity.id);
    ctx.globalAlpha = alpha * (0.4 + 0.6 * flicker * (1 - 0.25 * abs(side)));
    // The sprite points right until it is turned backward. With side between -0.5 and 0.5 the
    // whole fan covers `spread`: dash streaks reach 0.275 radians to either side.
    placeBaked(ctx, streakSprite(state.s, style, index), 0, -12, backward + side * style.spread);
  }
  ctx.globalAlpha = alpha;
}

function dotSprite(name: string, scale: number, radius: number, color: string): BakedImage | null {
  // Radius and colour are not in the key, so a name must stand for one pair of them. A radius
  // above 2.5 would be cut off by the box.
  return keyedSprite(`${name}|${scale}`, scale, -2.5, -2.5, 5, 5, (ctx) => disc(ctx, 0, 0, radius, color));
}

/** Speed streaks, snowflakes and glow; the origin is the ground point, neither lifted nor mirrored. */
export function drawGroundEffects(ctx: SpriteContext, frame: CharacterFrame): void {
  const { entity, state, time } = frame;
  const { rig, pal, s: scale } = state;
  const { SPEED = 0, FREEZE = 0 } = entity.boosts;
  if (SPEED > 0 || entity.dashTimer > 0) drawSpeedStreaks(ctx, frame);
  if (FREEZE > 0) {
    const flake = dotSprite("freeze", scale, 1.8, "rgba(180,240,255,0.8)");
    for (let k = 0; k < 5; k++) {
      const angle = 2 * time + 1.25 * k;
      // The height swings 1.4 times as fast as the sideways movement, so the flakes weave about
      // instead of following one ellipse.
      drawBaked(ctx, flake, 20 * cos(angle), -14 + 12 * sin(1.4 * angle));
    }
  }
  if (rig.sp.glow) drawBaked(ctx, glowSprite(pal.light, scale), 0, rig.headCY + 6);
}

// ---------------------------------------------------------------- round the body

/** Over the face of a species that scans; the origin is the head's centre. */
export function drawScanLine(ctx: SpriteContext, { state, motion }: CharacterFrame): void {
  const { rig, pal, s: scale, view } = state;
  if (rig.sp.signature !== "scan" || !motion.signing || view === "back") return;
  const { headRx: rx, headRy: ry } = rig;
  const width = 2 * rx - 6;
  // The head's width is in the key because it sets the line's length; its height merely moves the
  // line.
  const line = keyedSprite(`scan|${pal.led}|${rx}|${scale}`, scale, -width / 2, 0, width, 1.6, (surface) => {
    surface.fillStyle = pal.led;
    surface.fillRect(-width / 2, 0, width, 1.6);
  });
  const alpha = ctx.globalAlpha;
  ctx.globalAlpha = alpha * 0.5 * motion.signSwell;
  // Runs from 4 units inside the top of the head to 4 inside the bottom: with ry 14, from -10
  // through 0 at half progress to 10.
  drawBaked(ctx, line, 0, 4 - ry + motion.signProgress * (2 * ry - 8));
  ctx.globalAlpha = alpha;
}

const FLAME_COLORS = ["#ffd93d", "#ff9f1c", "#ff6b5b"];

/** Breathed out in front of the mouth. */
function drawFlamePuffs(ctx: SpriteContext, { state, motion }: CharacterFrame): void {
  const { rig, s: scale } = state;
  // Relative to the baked size: 0.375 at progress 0 and 1 at progress 1, so the puffs are baked at
  // their largest.
  const size = (0.6 + motion.signProgress) / 1.6;
  const alpha = ctx.globalAlpha;
  ctx.globalAlpha = alpha * motion.signSwell;
  FLAME_COLORS.forEach((color, k) => {
    // Radii of 6.4, 4.8 and 3.2: the puffs shrink away from the mouth, and the smaller ones are
    // drawn over the larger.
    const r = (4 - k) * 1.6;
    const key = `puff|${color}|${scale}`;
    const puff = keyedSprite(key, scale, -r - 1, -r - 1, 2 * r + 2, 2 * r + 2, (surface) =>
      disc(surface, 0, 0, r, color),
    );
    placeBaked(ctx, puff, rig.headRx + 2 + 4 * k, rig.headCY + rig.eyeY + 7, 0, size);
  });
  ctx.globalAlpha = alpha;
}

/** Stars that circle the head. */
function drawTwinkles(ctx: SpriteContext, { state, motion }: CharacterFrame): void {
  const star = keyedSprite(`twinkle|${state.s}`, state.s, -6, -6, 12, 12, (surface) => {
    surface.fillStyle = "rgba(255,255,255,0.95)";
    surface.fill(starPath(0, 0, 5.04, 1.4 * Math.SQRT2, 4));
  });
  const swell = motion.signSwell;
  const reach = 18 + 10 * swell;
  for (let k = 0; k < 5; k++) {
    const angle = 6 * motion.signProgress + 1.26 * k;
    const y = state.rig.headCY + 0.6 * reach * sin(angle);
    // The star is baked for full swell, where 1.2 + 1.6 makes 2.8 and the factor is 1; without
    // swell it shrinks to about 0.43.
    placeBaked(ctx, star, reach * cos(angle), y, 0, (1.2 + 1.6 * swell) / 2.8);
  }
}

/** Gestures, sparks of joy and the shield's badge, in the mirrored frame of the body. */
export function drawBodyEffects(ctx: SpriteContext, frame: CharacterFrame): void {
  const { entity, state, motion, time } = frame;
  const { signature } = state.rig.sp;
  if (motion.signing && state.view !== "back") {
    if (signature === "flamePuff") drawFlamePuffs(ctx, frame);
    else if (signature === "sparkle") drawTwinkles(ctx, frame);
  }
  // Unlike the gestures above, these sparks show from behind as well.
  if (motion.celebrating || entity.mood === "EXCITED") {
    const spark = dotSprite("spark", state.s, 1.6, "rgba(255,255,255,0.9)");
    for (let k = 0; k < 3; k++) {
      const angle = 4 * time + 2.1 * k;
      drawBaked(ctx, spark, 22 * cos(angle), state.rig.headCY - 12 + 6 * sin(angle));
    }
  }
  // Comes last, so that the badge lies over the puffs, stars and sparks.
  if ((entity.boosts.SHIELD ?? 0) > 0) drawShieldBadge(ctx, frame);
}
