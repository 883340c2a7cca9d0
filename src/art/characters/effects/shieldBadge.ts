/** The badge that a shielded character wears on its chest. */
import { type Painter, starPath, strokeRound } from "../../kit/artKit";
import { type BakedImage, drawBaked, type SpriteContext } from "../../kit/bakeCache";
import { keyedSprite } from "../../kit/keyedSprites";
import { headTopY } from "../speciesRig";
import type { CharacterFrame } from "../types";

/** Seconds in which the badge fades at the end. */
const FADE = 0.8;
const OPACITY = 0.58;
/** A glint crosses the badge in so many seconds and steps, and comes back after a pause. */
const GLINT = 0.9;
const GLINT_STEPS = 16;
const GLINT_EVERY = 2.6;

/** Its top middle is the origin. */
function badgePath(w: number, h: number): Path2D {
  const path = new Path2D();
  path.moveTo(0, 0);
  path.quadraticCurveTo(0.32 * w, 0.1 * h, 0.5 * w, 0.06 * h);
  path.lineTo(0.5 * w, 0.42 * h);
  path.quadraticCurveTo(0.48 * w, 0.8 * h, 0, h);
  path.quadraticCurveTo(-0.48 * w, 0.8 * h, -0.5 * w, 0.42 * h);
  path.lineTo(-0.5 * w, 0.06 * h);
  path.quadraticCurveTo(-0.32 * w, 0.1 * h, 0, 0);
  path.closePath();
  return path;
}

function badgeSprite(scale: number, w: number, h: number): BakedImage | null {
  const paint: Painter = (ctx) => {
    const badge = badgePath(w, h);
    const glass = ctx.createLinearGradient(0, 0, 0, h);
    glass.addColorStop(0, "rgba(160,230,255,0.75)");
    glass.addColorStop(1, "rgba(70,160,255,0.6)");
    ctx.save();
    ctx.shadowColor = "rgba(120,220,255,0.9)";
    // A blur ignores the transform.
    ctx.shadowBlur = 6 * scale;
    ctx.fillStyle = glass;
    ctx.fill(badge);
    ctx.restore();
    strokeRound(ctx, badge, "#effcff", Math.max(1.6, 0.06 * w));
    ctx.translate(0, 0.09 * h);
    ctx.scale(0.82, 0.82);
    strokeRound(ctx, badge, "rgba(40,120,220,0.85)", Math.max(1, 0.025 * w) / 0.82);
    ctx.scale(1 / 0.82, 1 / 0.82);
    ctx.fillStyle = "rgba(255,255,255,0.92)";
    ctx.fill(starPath(0, 0.36 * h, 0.21 * w, 0.09 * w));
  };
  return keyedSprite(`shield|${w}|${h}|${scale}`, scale, -w / 2 - 8, -8, w + 16, h + 16, paint);
}

function glintSprite(scale: number, w: number, h: number, step: number): BakedImage | null {
  const paint: Painter = (ctx) => {
    const x = -w + (2 * w * step) / (GLINT_STEPS - 1);
    const band = ctx.createLinearGradient(x - 0.35 * w, 0, x + 0.35 * w, 0.35 * h);
    band.addColorStop(0, "rgba(255,255,255,0)");
    band.addColorStop(0.5, "rgba(255,255,255,0.6)");
    band.addColorStop(1, "rgba(255,255,255,0)");
    ctx.clip(badgePath(w, h));
    ctx.fillStyle = band;
    ctx.fillRect(-w, 0, 2 * w, h);
  };
  return keyedSprite(`glint|${step}|${w}|${h}|${scale}`, scale, -w / 2 - 1, -1, w + 2, h + 2, paint);
}

/** In the mirrored frame of the body, yet always on the right as the viewer sees it. */
export function drawShieldBadge(ctx: SpriteContext, { entity, state, time }: CharacterFrame): void {
  const { rig, s: scale, facing } = state;
  const top = headTopY(rig);
  const height = 5 - top;
  const w = Math.round(0.6 * height);
  const h = Math.round(0.72 * height);
  const x = 0.3 * height * facing;
  const y = top + 0.36 * height + 0.8 * Math.sin(2.2 * time);
  const alpha = ctx.globalAlpha;
  ctx.globalAlpha = alpha * OPACITY * Math.min(1, (entity.boosts.SHIELD ?? 0) / FADE);
  drawBaked(ctx, badgeSprite(scale, w, h), x, y);
  const progress = (time % GLINT_EVERY) / GLINT;
  if (progress < 1) drawBaked(ctx, glintSprite(scale, w, h, Math.floor(GLINT_STEPS * progress)), x, y);
  ctx.globalAlpha = alpha;
}
