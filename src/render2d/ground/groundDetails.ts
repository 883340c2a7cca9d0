/** What lies about on the ground: tufts, pebbles, rivets, and the soft shadows of the props. */
import type { Rgb } from "../../core/color";
import { TAU } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { createContext } from "../../scenery/baking";
import {
  fillCircle,
  fillEllipse,
  fillPolygon,
  fillRect,
  inFrame,
  radialGradient,
  starPoints,
  strokeEllipse,
  strokeLine,
  strokeOutline,
} from "../../scenery/kit";
import { propKind, propShadow } from "../../scenery/propTables";
import type { Ctx } from "../../scenery/types";
import { TERRAIN_ZONES } from "../../sim/world/terrainZones";
import { CHUNK_CELLS, chunkKey, chunkOrigin } from "./groundGrid";
import { cellHash } from "./groundNoise";
import type { DetailKind, DetailRule, GroundStyle } from "./groundStyles";
import { sampleLand2x, type TerrainFields } from "./terrainFields";

// ---------------------------------------------------------------- the details

/** Details of inland cells in worlds with zones, by zone. */
const REGION_DETAILS = new Map<number, readonly DetailRule[]>([
  [
    TERRAIN_ZONES.JUNGLE,
    [
      ["fern", 5],
      ["leaflitter", 4],
    ],
  ],
  [
    TERRAIN_ZONES.MAGIC,
    [
      ["glowspeck", 6],
      ["tuft", 6],
    ],
  ],
  [
    TERRAIN_ZONES.HIDDEN,
    [
      ["glint", 8],
      ["tuft", 5],
    ],
  ],
]);

const PETALS = ["#ffffff", "#ffe66b", "#ff9ecb", "#c9b6ff"];
const DRY_LEAVES = ["#6b6a2a", "#8a6a2c", "#4f6b2a", "#9b7a3a"];
const SPRINKLES = ["#ff5fa9", "#7ce0ff", "#ffd23f", "#8bef9f", "#c07bff"];

/**
 * Factors above 1 can push a channel past 255, as 240 * 1.08 gives 259; CSS clamps such values.
 */
function shade(color: Rgb, factor: number, alpha = 1): string {
  const [r, g, b] = color.map((channel) => Math.trunc(channel * factor));
  return `rgba(${r},${g},${b},${alpha})`;
}

/**
 * The callers' outer colours have an alpha of 0, so the spot fades out without a visible rim.
 */
function lightSpot(ctx: Ctx, r: number, inner: string, outer: string): void {
  const glow = radialGradient(ctx, 0, 0, 0, 0, 0, r, [
    [0, inner],
    [1, outer],
  ]);
  fillCircle(ctx, 0, 0, r, glow);
}

/** Paints one of the six variants about the origin, in world pixels; `turn` goes with the variant. */
type DetailPainter = (ctx: Ctx, variant: number, turn: number, style: GroundStyle) => void;

/**
 * The origin is the middle of a square of 24 world pixels, so a painter must stay within 12 of it
 * on each side or be cut off. Variants run from 0 to 5. The y axis points down.
 */
const DETAILS: Readonly<Record<DetailKind, DetailPainter>> = {
  tuft(ctx, variant, _turn, { g0, g2 }) {
    const blades = 4 + (variant % 3);
    for (let k = 0; k < blades; k++) {
      // Blades fan out around straight up, 0.32 rad apart: four of them stand at -0.48, -0.16,
      // 0.16 and 0.48. The sine adds up to 0.1 either way, so that the fan isn't quite regular.
      const lean = -Math.PI / 2 + (k - (blades - 1) / 2) * 0.32 + 0.1 * Math.sin(variant + k);
      // Neighbours differ in length: variant 0 gives 5, 8, 7 and 6.
      const length = 5 + ((7 * k + variant) % 4);
      const x = k - blades / 2;
      const tipX = x + length * Math.cos(lean);
      const tipY = 3 + length * Math.sin(lean);
      // The bend has 0.6 of the blade's height but just 0.3 of its sideways reach, so a blade
      // rises steeply and leans over towards its tip.
      const bendX = x + 0.3 * length * Math.cos(lean);
      const bendY = 3 + 0.6 * length * Math.sin(lean);
      const blade = [
        [x, 3],
        [bendX, bendY, tipX, tipY],
      ];
      strokeOutline(ctx, blade, shade(g0, 0.82), 1.5, "round");
      strokeLine(
        ctx,
        [(bendX + tipX) / 2, (bendY + tipY) / 2, tipX, tipY],
        shade(g2, 1.08, 0.9),
        0.8,
        "round",
      );
    }
  },

  clover(ctx, _variant, turn, { g0, g2 }) {
    for (let k = 0; k < 3; k++) {
      const angle = turn + (k * TAU) / 3;
      fillCircle(ctx, 1.8 * Math.cos(angle), 1.8 * Math.sin(angle), 1.9, shade(g2, 1.05, 0.85));
    }
    fillCircle(ctx, 0.4, 0.6, 0.9, shade(g0, 0.9, 0.6));
  },

  speckflower(ctx, variant, turn) {
    for (let k = 0; k < 5; k++) {
      const angle = turn + (k * TAU) / 5;
      // Six variants share four colours, so variants 4 and 5 repeat the first two.
      fillCircle(ctx, 1.6 * Math.cos(angle), 1.6 * Math.sin(angle), 1.25, PETALS[variant % 4]);
    }
    fillCircle(ctx, 0, 0, 0.9, "#ffb938");
  },

  pebble(ctx, variant, turn, { band, ground, b1 }) {
    // Radii are 2.2, 3 and 3.8.
    const r = 2.2 + 0.8 * (variant % 3);
    // On basalt bands and regolith the stones take the style's own colour, elsewhere a fixed grey.
    const stone: Rgb = band === "basalt" || ground === "regolith" ? b1 : [150, 142, 136];
    // The shadow's offset doesn't turn with the stone, so the light seems to come from the same
    // side for each variant.
    fillEllipse(ctx, 0.9, 1, r, 0.7 * r, "rgba(0,0,0,0.22)", 0.2 * turn);
    fillEllipse(ctx, 0, 0, r, 0.7 * r, shade(stone, 1), 0.2 * turn);
    fillEllipse(ctx, -0.3 * r, -0.25 * r, 0.4 * r, 0.22 * r, "rgba(255,255,255,0.35)", 0.2 * turn);
  },

  shellbit(ctx, variant, turn) {
    inFrame(ctx, [0, 0, turn], () => {
      ctx.fillStyle = variant % 2 === 1 ? "#ffd6e2" : "#fff1dc";
      ctx.beginPath();
      ctx.moveTo(0, 1.5);
      // Between 1.1 and 1.9 pi the arc runs over the top. Starting from its centre makes the
      // filled shape a fan rather than a cap.
      ctx.arc(0, 1.5, 3, 1.1 * Math.PI, 1.9 * Math.PI);
      ctx.fill();
      for (const angle of [1.3, 1.5, 1.7]) {
        // Ribs start at the fan's hinge and end at 2.8, just inside its rim at 3.
        const rib = [0, 1.5, 2.8 * Math.cos(angle * Math.PI), 1.5 + 2.8 * Math.sin(angle * Math.PI)];
        strokeLine(ctx, rib, "rgba(170,110,110,0.45)", 0.5);
      }
    });
  },

  starfish(ctx, _variant, turn) {
    inFrame(ctx, [0, 0, turn], () => fillPolygon(ctx, starPoints(0, 0, 4.2, 1.6), "#ff8a5c"));
    fillCircle(ctx, 0, 0, 1, "rgba(255,230,200,0.7)");
  },

  leaflitter(ctx, variant, turn) {
    fillEllipse(ctx, 0, 0, 3.8, 1.7, DRY_LEAVES[variant % 4], turn);
    const x = 3.4 * Math.cos(turn);
    const y = 3.4 * Math.sin(turn);
    strokeLine(ctx, [-x, -y, x, y], "rgba(30,25,10,0.45)", 0.5);
  },

  fern(ctx, _variant, _turn, { g0 }) {
    const color = shade(g0, 0.75);
    for (let k = -1; k <= 1; k++) {
      // Each frond grows along its own x axis from a common foot at (0, 3); the middle one points
      // straight up.
      inFrame(ctx, [0, 3, -Math.PI / 2 + 0.55 * k], () => {
        strokeLine(ctx, [0, 0, 8, 0], color, 0.9, "round");
        for (let pair = 1; pair <= 4; pair++) {
          const x = 1.6 * pair;
          // Leaflets shorten towards the tip: 2.2, 1.8, 1.4 and 1. Each pair is a single stroke
          // through the stem, with its ends swept 0.8 forward.
          const reach = 2.6 - 0.4 * pair;
          strokeLine(ctx, [x + 0.8, -reach, x, 0, x + 0.8, reach], color, 0.8, "round");
        }
      });
    }
  },

  glowspeck(ctx, variant) {
    lightSpot(ctx, 6, "rgba(150,255,240,0.55)", "rgba(120,255,240,0)");
    for (let k = 0; k < 3; k++) {
      // The specks spiral outwards: they lie 0.6, 1.6 and 2.6 from the middle while their radii
      // shrink from 0.9 to 0.5.
      const angle = variant + 2.3 * k;
      fillCircle(ctx, (0.6 + k) * Math.cos(angle), (0.6 + k) * Math.sin(angle), 0.9 - 0.2 * k, "#d8fff8");
    }
  },

  cobble(ctx, _variant, turn) {
    fillEllipse(ctx, 0, 0, 3, 1.6, "rgba(60,140,90,0.7)", turn);
  },

  ash(ctx, _variant, turn) {
    for (let k = 0; k < 4; k++) {
      const angle = turn + 1.7 * k;
      fillRect(ctx, 3 * Math.cos(angle), 2.5 * Math.sin(angle), 1.1, 1.1, "rgba(170,160,165,0.5)");
    }
  },

  ember(ctx, variant) {
    lightSpot(ctx, 5, "rgba(255,140,50,0.7)", "rgba(255,80,20,0)");
    // Odd variants mirror the crack top to bottom.
    const side = variant % 2 === 0 ? 1 : -1;
    strokeLine(
      ctx,
      [-3, 1.2 * side, -1, -0.8 * side, 0.8, 0.9 * side, 3, -1 * side],
      "#ffcf5a",
      0.9,
      "round",
    );
  },

  puff(ctx, variant) {
    const side = variant % 2 === 0 ? 1 : -1;
    const balls = [
      [0, 0, 4],
      [-4 * side, 1.2, 3],
      [3.6 * side, 1.4, 2.6],
    ];
    // The shades of all balls come before the white, or one ball's shade would fall on its
    // neighbour.
    for (const [x, y, r] of balls) fillCircle(ctx, x + 0.6, y + 1.4, r, "rgba(190,180,245,0.55)");
    for (const [x, y, r] of balls) fillCircle(ctx, x, y, r, "#ffffff");
  },

  crater(ctx, variant, _turn, { g0, g2 }) {
    const r = 3 + 1.6 * (variant % 3);
    fillEllipse(ctx, 0, 0, r, 0.72 * r, shade(g0, 0.7));
    // Angles from 0 to pi are the lower half. A bright lower rim and a dark upper one make the
    // ellipse read as a hollow lit from above.
    strokeEllipse(ctx, 0, 0, r, 0.72 * r, shade(g2, 1.15, 0.8), 1.1, 0.1 * Math.PI, 0.9 * Math.PI);
    strokeEllipse(ctx, 0, 0, r, 0.72 * r, "rgba(0,0,20,0.45)", 1.1, 1.1 * Math.PI, 1.9 * Math.PI);
  },

  glint(ctx, variant) {
    const color = variant % 2 === 1 ? "rgba(140,250,255,0.9)" : "rgba(255,255,255,0.85)";
    fillPolygon(ctx, starPoints(0, 0, 3, 0.6, 4), color);
  },

  snowdrift(ctx, _variant, turn) {
    fillEllipse(ctx, 0, 0, 5, 2, "rgba(255,255,255,0.7)", 0.1 * turn);
    ctx.fillStyle = "rgba(150,190,230,0.35)";
    ctx.beginPath();
    // Half an ellipse, the lower one, shades the underside of the drift.
    ctx.ellipse(0.8, 1, 4.5, 1.3, 0, 0, Math.PI);
    ctx.fill();
  },

  sprinkle(ctx, variant, turn) {
    for (let k = 0; k < 3; k++) {
      const x = 3.4 * Math.cos(turn + 2.1 * k);
      const y = 3.4 * Math.sin(turn + 2.1 * k);
      inFrame(ctx, [x, y, turn + 2 * k], () =>
        fillRect(ctx, -1.6, -0.6, 3.2, 1.2, SPRINKLES[(variant + k) % 5]),
      );
    }
  },

  rivet(ctx) {
    fillCircle(ctx, 0.5, 0.5, 1.6, "rgba(20,30,50,0.35)");
    fillCircle(ctx, 0, 0, 1.2, "rgba(230,240,255,0.7)");
  },
};

/** Sides of a detail's picture in world pixels. */
const SPRITE_SIDE = 24;

const detailSpriteCache = new Map<string, HTMLCanvasElement>();

/**
 * Paints a detail once and hands out the same canvas afterwards; callers must not draw on it.
 */
function detailSprite(kind: DetailKind, variant: number, style: GroundStyle, res: number): HTMLCanvasElement {
  // The colours enter the key as text, so separate style objects with equal g0 and b0 share their
  // sprites. A new resolution gets sprites of its own.
  const key = `${kind}:${variant}:${res}:${style.g0}:${style.b0}`;
  let sprite = detailSpriteCache.get(key);
  if (!sprite) {
    // Whole at the quarter steps of the resolution: 12, 18, 24 or 30 pixels.
    const side = SPRITE_SIDE * res;
    const ctx = createContext(side, side)!;
    inFrame(ctx, [side / 2, side / 2, 0, res], () =>
      DETAILS[kind](ctx, variant, (2.1 * variant) % TAU, style),
    );
    sprite = ctx.canvas;
    detailSpriteCache.set(key, sprite);
  }
  return sprite;
}

// ---------------------------------------------------------------- shadows

let decoShadowSprite: HTMLCanvasElement | null = null;

/**
 * One soft ellipse serves all props; drawImage stretches it to the size of each. It is made on
 * first use.
 */
function shadowSprite(): HTMLCanvasElement {
  if (decoShadowSprite) return decoShadowSprite;
  const ctx = createContext(96, 48)!;
  const shadow = radialGradient(ctx, 0, 0, 0, 0, 0, 48, [
    [0, "rgba(10,20,30,0.42)"],
    [0.45, "rgba(10,20,30,0.3)"],
    [1, "rgba(10,20,30,0)"],
  ]);
  // Halving the y scale squeezes the circle of radius 48 into the canvas height of 48, and its
  // gradient with it.
  inFrame(ctx, [48, 24, 0, 1, 0.5], () => fillCircle(ctx, 0, 0, 48, shadow));
  decoShadowSprite = ctx.canvas;
  return decoShadowSprite;
}

function paintShadows({ world, decoByChunk }: TerrainFields, ctx: Ctx, cx: number, cy: number): void {
  const { cell } = GRID;
  // A piece without props has no entry in the map.
  for (const index of decoByChunk.get(chunkKey(cx, cy)) ?? []) {
    const { type, x, y, s } = world.deco[index];
    if (propKind(type) === "water") continue;
    const [rx, ry, dx, dy] = propShadow(type);
    // Radii and offset are both scaled by the prop's `s`. With rx 10, dx 2 and s 1.5 the shadow is
    // 30 wide and starts 12 left of the prop, so its centre lies 3 to the right.
    const left = x * cell + (dx - rx) * s;
    const top = y * cell + (dy - ry) * s;
    ctx.drawImage(shadowSprite(), left, top, 2 * rx * s, 2 * ry * s);
  }
}

// ---------------------------------------------------------------- one piece of ground

function detailsOf({ world, groundRGB, style }: TerrainFields, cell: number): readonly DetailRule[] {
  // Sand comes first: a beach keeps its band details in whatever zone it lies.
  if (world.sand[cell]) return style.bandDetails;
  // Without `groundRGB`, or in a zone that has no entry, the style's own details apply.
  return (groundRGB && REGION_DETAILS.get(world.region[cell])) || style.details;
}

/** Clouds lie along the very edge, everything else keeps away from it. */
function fitsSand(kind: DetailKind, land: number): boolean {
  // The land field is 0.5 at the coast and grows inland, so puffs get a strip along the water and
  // other kinds start further in.
  return kind === "puff" ? land >= 0.52 && land <= 0.9 : land >= 0.72;
}

/**
 * Everything here follows from one hash of the cell, so a piece that was dropped and is painted
 * again looks the same as before.
 */
function paintCell(fields: TerrainFields, ctx: Ctx, x: number, y: number, res: number): void {
  const { world, w, style } = fields;
  const index = y * w + x;
  if (!world.land[index]) return;
  const dice = cellHash(x, y, 911);
  // One byte of the hash places the detail between 0.15 and 0.85 of the cell, clear of its edges:
  // 0 gives 0.15, 255 gives 0.85. The next byte does the same for y.
  const placeX = x + 0.15 + (0.7 * ((dice >>> 8) & 255)) / 255;
  const placeY = y + 0.15 + (0.7 * ((dice >>> 16) & 255)) / 255;
  // The land field has two samples per cell, with sample i at (i + 0.5) / 2 cells. Turned round,
  // cell position 3.25 is sample 6. Inland cells skip the test against the coast, which null
  // stands for.
  const land = world.sand[index] ? sampleLand2x(fields, 2 * placeX - 0.5, 2 * placeY - 0.5) : null;
  detailsOf(fields, index).forEach(([kind, every], n) => {
    // About one cell in `every` gets the detail. Each rule looks at the hash from 5 bits further
    // up, so that the rules don't strike together; where two do, both are drawn at the same spot,
    // the later on top. The unsigned shift keeps the remainder from being negative.
    if ((dice >>> (5 * n)) % every !== 0 || (land !== null && !fitsSand(kind, land))) return;
    const sprite = detailSprite(kind, (dice >>> 24) % 6, style, res);
    const half = SPRITE_SIDE / 2;
    const left = placeX * GRID.cell - half;
    const top = placeY * GRID.cell - half;
    // The size is given in world pixels. The canvas is scaled by `res`, and the sprite was painted
    // at that resolution, so its pixels are neither enlarged nor shrunk.
    ctx.drawImage(sprite, left, top, SPRITE_SIDE, SPRITE_SIDE);
  });
}

/** Paints details and shadows onto a piece's canvas of `res` pixels per world pixel. */
export function paintChunkDetails(
  fields: TerrainFields,
  ctx: Ctx,
  cx: number,
  cy: number,
  res: number,
): void {
  // From here on coordinates are world pixels of the whole map; the frame moves the piece's origin
  // to the canvas corner.
  inFrame(ctx, [-chunkOrigin(cx) * res, -chunkOrigin(cy) * res, 0, res], () => {
    // Pieces at the far edges may reach past the world, where there are no cells to read.
    for (let y = cy * CHUNK_CELLS; y < Math.min(fields.h, (cy + 1) * CHUNK_CELLS); y++) {
      for (let x = cx * CHUNK_CELLS; x < Math.min(fields.w, (cx + 1) * CHUNK_CELLS); x++) {
        paintCell(fields, ctx, x, y, res);
      }
    }
    // Shadows come last so that they darken the details beneath them too.
    paintShadows(fields, ctx, cx, cy);
  });
}
