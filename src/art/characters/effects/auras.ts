/** The signs of a species' power, round its body. */
import { oval, type Painter, polylinePath, quadCurvePath, starPath, strokeRound } from "../../kit/artKit";
import { type BakedImage, drawBaked, placeBaked, type SpriteContext } from "../../kit/bakeCache";
import { disc } from "../../kit/flatShapes";
import { keyedSprite } from "../../kit/keyedSprites";
import { SIDES } from "../shapes";
import type { CharacterFrame } from "../types";

/**
 * Draws the sign of a species' power around its body. Once a frame drawPowerAura builds an Aura
 * and hands it to the painter that AURAS holds for the power. Painters get their shapes through
 * the Aura's sprite function, which keys them by power, name, colour and scale, and then place
 * them on ctx. Movement comes from where, how large and at what angle a sprite is placed; the
 * tether alone has a separate sprite for each of its positions.
 */
const { sin, cos, PI } = Math;

interface Aura {
  ctx: SpriteContext;
  /** #rrggbb */
  color: string;
  /** Breathes between 0.54 and 0.9. */
  pulse: number;
  /** Seconds. */
  time: number;
  /**
   * Shifts the phase of the pulse and of the sliding grips, so that entities with different ids
   * don't move in step.
   */
  id: number;
  /** A sprite of this power over the box from (x, y). */
  sprite(name: string, x: number, y: number, w: number, h: number, paint: Painter): BakedImage | null;
}

type AuraPainter = (aura: Aura) => void;

/** The mean of the pulse, at which breathing shapes are baked. */
const MEAN = 0.72;

/** Part of a circle that breathes; the angles are fractions of a half turn. */
function drawArc(
  { ctx, color, pulse, sprite }: Aura,
  y: number,
  radius: number,
  from: number,
  to: number,
  width: number,
  alpha: string,
  cap: CanvasLineCap,
): void {
  // Baked at the mean size, so the stretch at placing stays close to 1: radius 23 is baked as
  // 24.44, and a pulse of 0.9 enlarges it by 24.8 / 24.44, about 1.015.
  const baked = radius + 2 * MEAN;
  const half = baked + width;
  // Of the arc's measures the name holds the radius alone, so two arcs of one power need different
  // radii, as flight's 24 and 29 are.
  const arc = sprite(`arc${radius}`, -half, -half, 2 * half, 2 * half, (surface) => {
    const path = new Path2D();
    path.arc(0, 0, baked, from * PI, to * PI);
    strokeRound(surface, path, color + alpha, width, cap);
  });
  placeBaked(ctx, arc, 0, y, 0, (radius + 2 * pulse) / baked);
}

function drawWind({ ctx, color, sprite }: Aura): void {
  const streaks = sprite("streaks", -28, -27, 35, 29, (surface) => {
    for (let k = 0; k < 3; k++) {
      const y = 10 * k - 20;
      strokeRound(surface, quadCurvePath(-20 - 3 * k, y, -8, y - 5, 5, y), `${color}bb`, 2.2);
    }
  });
  drawBaked(ctx, streaks);
}

/** Four copies of a small shape that circle the body. */
function drawOrbs({ ctx, color, time, sprite }: Aura, speed: number, shape: () => Path2D): void {
  const orb = sprite("orb", -5, -5, 10, 10, (surface) => {
    surface.fillStyle = color;
    surface.fill(shape());
  });
  for (let k = 0; k < 4; k++) {
    // The copies stand a quarter turn apart on an ellipse of 23 by 15, and the same angle turns
    // the shape itself. At speed 1.1 a circuit takes about 5.7 seconds, at 1.8 about 3.5.
    const angle = speed * time + (k * PI) / 2;
    placeBaked(ctx, orb, 23 * cos(angle), -16 + 15 * sin(angle), angle);
  }
}

function drawForceField({ ctx, color, pulse, sprite }: Aura): void {
  const glass = "rgba(215,235,255,.16)";
  const rx = 23 + 3 * MEAN;
  const ry = 29 + 2 * MEAN;
  const bubble = sprite("bubble", -rx - 2, -ry - 2, 2 * rx + 4, 2 * ry + 4, (surface) => {
    oval(surface, 0, 0, rx, ry, glass);
    surface.strokeStyle = `${color}dd`;
    surface.lineWidth = 2.4;
    // This stroke names no path: the rim relies on oval leaving its ellipse as the current path,
    // so no other path may be begun in between.
    surface.stroke();
  });
  // Width and height breathe by different amounts, hence two factors: at a pulse of 0.9 they are
  // 25.7 / 25.16 and 30.8 / 30.44.
  placeBaked(ctx, bubble, 0, -13, 0, (23 + 3 * pulse) / rx, (29 + 2 * pulse) / ry);
  const dots = sprite("dots", -15, -31, 33, 32, (surface) => {
    disc(surface, -11, -27, 3, glass);
    disc(surface, 14, -3, 2.2, glass);
  });
  drawBaked(ctx, dots);
}

function drawShadowPuffs({ ctx, pulse, sprite }: Aura): void {
  const rx = 10 + 2 * MEAN;
  const puff = sprite("puff", -rx - 1, -5, 2 * rx + 2, 10, (surface) =>
    oval(surface, 0, 0, rx, 4, "rgba(25,22,48,.34)"),
  );
  // The puffs step down to the right, from (-14, -7) to (14, -1). The pulse changes their length
  // but not their thickness, whose factor stays 1.
  for (let k = 0; k < 3; k++) placeBaked(ctx, puff, 14 * k - 14, 3 * k - 7, -0.35, (10 + 2 * pulse) / rx, 1);
}

function drawFlight(aura: Aura): void {
  drawWind(aura);
  // Canvas angles run clockwise from the right, so 0.16 to 0.84 lies below the centre and 1.16 to
  // 1.84 above it.
  drawArc(aura, -10, 24, 0.16, 0.84, 3.2, "bb", "round");
  drawArc(aura, -10, 29, 1.16, 1.84, 3.2, "bb", "round");
  const wings = aura.sprite("wings", -29, -30, 58, 23, (surface) => {
    surface.fillStyle = aura.color;
    for (const side of SIDES) {
      const wing = [
        [19 * side, -29],
        [28 * side, -18],
        [19 * side, -8],
        [22 * side, -18],
      ] as const;
      surface.fill(polylinePath(wing, true));
    }
  });
  drawBaked(aura.ctx, wings);
}

function drawBolts({ ctx, sprite }: Aura): void {
  const bolts = sprite("bolts", -24, -37, 48, 32, (surface) => {
    surface.strokeStyle = "#ffe86b";
    surface.lineWidth = 2.2;
    surface.lineCap = "butt";
    surface.lineJoin = "miter";
    for (const side of SIDES) {
      const zigzag = [
        [12 * side, -34],
        [19 * side, -25],
        [13 * side, -16],
        [20 * side, -8],
      ] as const;
      surface.stroke(polylinePath(zigzag));
    }
  });
  drawBaked(ctx, bolts);
}

function drawShards({ ctx, sprite }: Aura): void {
  const shards = sprite("shards", -23, -19, 46, 19, (surface) => {
    surface.fillStyle = "rgba(220,250,255,.88)";
    for (const side of SIDES) {
      const shard = [
        [10 * side, -8],
        [22 * side, -18],
        [14 * side, -1],
      ] as const;
      surface.fill(polylinePath(shard, true));
    }
  });
  drawBaked(ctx, shards);
}

function drawFlames({ ctx, sprite }: Aura): void {
  // Far enough out to show beside a cape.
  const flames = sprite("flames", -24, -26, 48, 28, (surface) => {
    surface.fillStyle = "rgba(255,185,55,.72)";
    for (const side of SIDES) {
      const tongue = quadCurvePath(15 * side, 1, 25 * side, -13, 18 * side, -25);
      tongue.quadraticCurveTo(11 * side, -12, 15 * side, 1);
      surface.fill(tongue);
    }
  });
  drawBaked(ctx, flames);
}

/** A line to climb by; two grips slide along it. */
function drawTether({ ctx, color, time, id, sprite }: Aura): void {
  const slide = 4 * sin(5 * time + id);
  // Half-unit steps limit how many tethers are baked: slide stays within -4 and 4, which leaves at
  // most 17 values. A slide of 1.3 becomes 1.5.
  const sway = Math.round(2 * slide) / 2;
  const rail = sprite("rail", 23, -46, 4, 57, (surface) => {
    surface.lineCap = "butt";
    surface.setLineDash([3, 4]);
    surface.strokeStyle = `${color}cc`;
    surface.lineWidth = 2.4;
    surface.stroke(quadCurvePath(25, -44, 25, -20, 25, 9));
  });
  const tether = sprite(`tether${sway}`, 10, -36, 17, 22, (surface) =>
    strokeRound(surface, quadCurvePath(12, sway - 20, 21, -28, 25, -34), `${color}dd`, 2),
  );
  const grip = sprite("grip", -4, -4, 8, 8, (surface) => disc(surface, 0, 0, 3.2, color));
  drawBaked(ctx, rail);
  drawBaked(ctx, tether);
  // The grips move against each other, this one between -37 and -29, the lower one between -9 and
  // -1. They are closest when slide is 4.
  drawBaked(ctx, grip, 25, slide - 33);
  drawBaked(ctx, grip, 25, -5 - slide);
}

const diamond = (): Path2D => starPath(0, 0, 4, 4, 2);
const star = (): Path2D => starPath(0, 0, 3.5, 1.6);

const AURAS: ReadonlyMap<string, AuraPainter> = new Map<string, AuraPainter>([
  ["force-field", drawForceField],
  ["shadow", drawShadowPuffs],
  ["wind", drawWind],
  ["speed", drawWind],
  ["flight-strength", drawFlight],
  ["lightning", drawBolts],
  ["telekinesis", (aura) => drawOrbs(aura, 1.1, diamond)],
  ["energy", (aura) => drawOrbs(aura, 1.8, star)],
  ["ice", drawShards],
  ["fire", drawFlames],
  ["strength", (aura) => drawArc(aura, -9, 23, 0.18, 0.82, 3, "aa", "butt")],
  ["wall-crawl", drawTether],
]);

/** Round the lifted body, not mirrored. */
export function drawPowerAura(ctx: SpriteContext, { entity, state, time }: CharacterFrame): void {
  const { rig, pal, s: scale } = state;
  const { power } = rig.sp;
  // A power without an entry draws nothing, and the optional call then skips building the Aura
  // too.
  AURAS.get(power)?.({
    ctx,
    color: pal.light,
    pulse: MEAN + 0.18 * sin(3 * time + entity.id),
    time,
    id: entity.id,
    // Whatever changes the picture must be in the key: painters put a varying radius or sway into
    // the name, and colour and scale are added here. Pulse and time stay out, or nearly every
    // frame would ask for a new sprite.
    sprite: (name, x, y, w, h, paint) =>
      keyedSprite(`aura|${power}|${name}|${pal.light}|${scale}`, scale, x, y, w, h, paint),
  });
}
