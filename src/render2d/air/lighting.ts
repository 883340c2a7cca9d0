/** The light of a world: colour and shade over everything, and patterns that stay put in the world. */
import { wrapped } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { blend, fillEllipse, fillPolygon, fillRect, linearGradient, radialGradient } from "../../scenery/kit";
import type { Ctx, Paint } from "../../scenery/types";
import type { LightingMode, WorldMap } from "../../sim/types";
import { isLand } from "../../sim/world/land";
import type { LightBox } from "../types";
import { drawGlow } from "./ambientSprites";

interface Light {
  ctx: Ctx;
  world: WorldMap;
  /** What is lit, in world pixels. */
  box: LightBox;
  /** The cells in view. */
  x0: number;
  x1: number;
  y0: number;
  y1: number;
  /** Seconds. */
  clock: number;
}

/** Covers all that is lit. */
function cover({ ctx, box }: Light, mode: GlobalCompositeOperation, paint: Paint, alpha = 1): void {
  ctx.globalCompositeOperation = mode;
  ctx.globalAlpha = alpha;
  fillRect(ctx, box.left, box.top, box.w, box.h, paint);
}

/** Evenly spaced colours from the lit area's upper left corner to its lower right one. */
function diagonal({ ctx, box }: Light, ...colors: string[]): CanvasGradient {
  return blend(ctx, box.left, box.top, box.left + box.w, box.top + box.h, ...colors);
}

function vertical({ ctx, box }: Light, top: string, bottom: string): CanvasGradient {
  return blend(ctx, 0, box.top, 0, box.top + box.h, top, bottom);
}

/** Around a point of the lit area, given as shares of its size; `reach` is a share of its longer side. */
function radial({ ctx, box }: Light, x: number, y: number, reach: number, from: string, to: string) {
  const centerX = box.left + x * box.w;
  const centerY = box.top + y * box.h;
  const r = reach * Math.max(box.w, box.h);
  return radialGradient(ctx, centerX, centerY, 0, centerX, centerY, r, [
    [0, from],
    [1, to],
  ]);
}

// ---------------------------------------------------------------- patterns in the world

/** Cells between two spots of sun under the trees, and between two glows of lava. */
const SUN_SPOT_GAP = 7;
const LAVA_GLOW_GAP = 6;

function drawSunSpots({ ctx, x0, x1, y0, y1, clock }: Light): void {
  for (let y = Math.floor(y0 / SUN_SPOT_GAP) * SUN_SPOT_GAP; y <= y1; y += SUN_SPOT_GAP) {
    for (let x = Math.floor(x0 / SUN_SPOT_GAP) * SUN_SPOT_GAP; x <= x1; x += SUN_SPOT_GAP) {
      const r = 16 + 6 * Math.sin(0.7 * clock + 0.4 * x + 0.3 * y);
      fillEllipse(ctx, x * GRID.cell, y * GRID.cell, r, 0.7 * r, "#f6ffb0", 0.5);
    }
  }
}

/** Lava glows wherever there is no land, beyond the map too. */
function drawLavaGlows({ ctx, world }: Light): void {
  const { cell } = GRID;
  const box = shownBox(ctx);
  const left = Math.floor(box.left / cell / LAVA_GLOW_GAP) * LAVA_GLOW_GAP;
  const top = Math.floor(box.top / cell / LAVA_GLOW_GAP) * LAVA_GLOW_GAP;
  // A glow reaches half the way to the next.
  const right = (box.left + box.w) / cell + LAVA_GLOW_GAP / 2;
  const bottom = (box.top + box.h) / cell + LAVA_GLOW_GAP / 2;
  for (let y = top; y <= bottom; y += LAVA_GLOW_GAP) {
    for (let x = left; x <= right; x += LAVA_GLOW_GAP) {
      if (!isLand(world.land, x, y)) drawGlow(ctx, "rgb(255,110,30)", x * cell, y * cell, 120, 120);
    }
  }
}

/** Slanted shafts of light that drift through the water; all in world pixels. */
const SHAFT = { gap: 260, speed: 5, slant: Math.tan(0.22), margin: 160 };

const SHAFT_LIGHT = [
  [0, "rgba(180,255,245,0)"],
  [0.3, "rgba(180,255,245,0.85)"],
  [0.7, "rgba(180,255,245,0.85)"],
  [1, "rgba(180,255,245,0)"],
] as const;

function drawLightShafts({ ctx, box, clock }: Light): void {
  const { gap, slant, margin } = SHAFT;
  const drifted = SHAFT.speed * clock;
  const top = box.top - margin;
  const bottom = box.top + box.h + margin;
  const first = Math.floor((box.left - margin - drifted - bottom * slant) / gap) - 1;
  const last = Math.ceil((box.left + box.w + margin - drifted - top * slant) / gap) + 1;
  for (let i = first; i <= last; i++) {
    const width = 34 + 12 * wrapped(i, 3);
    const upper = gap * i + drifted + top * slant;
    const lower = gap * i + drifted + bottom * slant;
    // Across the shaft, from edge to edge.
    const across = width / (1 + slant * slant);
    const light = linearGradient(ctx, upper, top, upper + across, top - across * slant, SHAFT_LIGHT);
    ctx.globalAlpha = 0.085 + 0.025 * Math.sin(0.35 * clock + 1.7 * i);
    fillPolygon(ctx, [upper, top, upper + width, top, lower + width, bottom, lower, bottom], light);
  }
}

// ---------------------------------------------------------------- the modes

const LIGHTS: Readonly<Record<LightingMode, (light: Light) => void>> = {
  sunny(light) {
    cover(light, "soft-light", diagonal(light, "rgba(255,246,190,0.18)", "rgba(255,190,120,0.06)"));
  },
  dappled(light) {
    cover(light, "multiply", "rgba(30,80,50,0.22)");
    light.ctx.globalCompositeOperation = "lighter";
    light.ctx.globalAlpha = 0.1;
    drawSunSpots(light);
  },
  glow(light) {
    const { glow } = light.world.theme.palette;
    const strength = 0.12 + 0.03 * Math.sin(0.8 * light.clock);
    cover(light, "screen", radial(light, 0.5, 0.5, 0.6, glow, "rgba(60,20,90,0)"), strength);
    cover(light, "multiply", "#2a2352", 0.25);
  },
  sunset(light) {
    const { left, top, w, h } = light.box;
    const sky = linearGradient(light.ctx, left + w, top, left, top + h, [
      [0, "rgba(255,150,60,0.35)"],
      [0.5, "rgba(255,110,130,0.18)"],
      [1, "rgba(70,50,130,0.28)"],
    ]);
    cover(light, "overlay", sky);
  },
  lava(light) {
    cover(light, "multiply", "rgba(60,30,45,0.3)");
    light.ctx.globalCompositeOperation = "lighter";
    light.ctx.globalAlpha = 0.18 + 0.05 * Math.sin(1.6 * light.clock);
    drawLavaGlows(light);
  },
  heavenly(light) {
    cover(light, "screen", vertical(light, "rgba(255,255,255,0.3)", "rgba(190,235,255,0.08)"));
  },
  neon(light) {
    cover(light, "multiply", "rgba(30,20,60,0.35)");
    const signs = diagonal(light, "rgba(80,250,255,0.7)", "rgba(160,80,255,0.4)", "rgba(255,90,214,0.7)");
    cover(light, "lighter", signs, 0.16);
  },
  candy(light) {
    cover(light, "lighter", vertical(light, "rgba(255,190,225,0.9)", "rgba(255,240,190,0.5)"), 0.13);
  },
  carnival(light) {
    const lamps = diagonal(light, "rgba(255,220,120,0.9)", "rgba(255,140,170,0.5)", "rgba(130,200,255,0.8)");
    cover(light, "lighter", lamps, 0.11);
  },
  frost(light) {
    cover(light, "screen", vertical(light, "rgba(200,235,255,0.95)", "rgba(150,190,230,0.35)"), 0.16);
  },
  aqua(light) {
    cover(light, "multiply", "rgba(30,90,120,0.3)");
    light.ctx.globalCompositeOperation = "lighter";
    drawLightShafts(light);
  },
  scifi(light) {
    const { left, w } = light.box;
    cover(light, "multiply", "rgba(25,35,70,0.32)");
    const screens = blend(light.ctx, left, 0, left + w, 0, "rgba(124,243,255,0.8)", "rgba(255,157,61,0.5)");
    cover(light, "lighter", screens, 0.13);
  },
  moonlit(light) {
    cover(light, "multiply", "rgba(40,40,75,0.42)");
    const moon = radial(light, 0.5, 0.3, 0.7, "rgba(201,255,184,0.8)", "rgba(120,130,200,0)");
    cover(light, "lighter", moon, 0.1);
  },
};

/** What a canvas shows, in world pixels, under a transform without rotation. */
function shownBox(ctx: Ctx): LightBox {
  const { a, d, e, f } = ctx.getTransform();
  return { left: -e / a, top: -f / d, w: ctx.canvas.width / a, h: ctx.canvas.height / d };
}

/**
 * Lays the world's light over everything drawn so far, in the world transform. Its gradients span the light
 * box, or what the canvas shows when there is none.
 */
export function drawLighting(
  ctx: Ctx,
  world: WorldMap,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  clock: number,
  lightBox?: LightBox,
): void {
  ctx.save();
  LIGHTS[world.theme.lighting]({ ctx, world, box: lightBox ?? shownBox(ctx), x0, x1, y0, y1, clock });
  ctx.restore();
}
