/** Glasses of the neo collection, whose lenses follow the chosen colour, and the cosmic visor. */
import type { Surface } from "../kit/artKit";
import { clipped, disc, fillShape, polar, sparkle, strokeShape } from "../kit/flatShapes";
import { goldFrameGradient, neoSparkle, templeArms, threeStopGradient, tintedGradient } from "../kit/wearKit";

/**
 * Draws glasses in two ways: designs held as data in FRAMES, which one routine paints, and a visor
 * with a painter of its own. drawNeoGlasses looks the shape up and passes the chosen colour on as
 * the tint of the lens gradients, while frames, bridges and details keep the colours of their
 * design; the accent reaches the visor alone. A lens outline is given once, round its own centre,
 * and is mirrored and moved 7 units to either side. The other coordinates of a design refer to the
 * whole pair, with the origin between the lenses.
 */
type Stops = readonly [light: string, mid: string, dark: string];

interface NeoFrames {
  /** Colours of the lenses; `mid` is the colour that the glasses are sold in. */
  lens: Stops;
  /** Outline of the right lens round its centre. */
  outline: string;
  /**
   * A function and not a gradient, because a CanvasGradient is made by a context, which exists
   * only when the glasses are painted.
   */
  frame: (ctx: Surface) => CanvasGradient;
  /** Width of the rims. */
  rim: number;
  /**
   * Replaces the frame gradient on the rims alone; the bridge, the detail and the temples still
   * get the gradient.
   */
  rimColor?: string;
  bridge: string;
  bridgeWidth: number;
  /** Where the temples leave the rims, and their width. */
  temples?: readonly [x: number, y: number, width: number];
  /**
   * Runs after the rims and the bridge, so it can cover them, and before the temples and the
   * sparkle. It receives the frame gradient so as to match the rest.
   */
  detail?: (ctx: Surface, frame: CanvasGradient) => void;
  sparkle: readonly [x: number, y: number, r: number, color?: string];
}

/**
 * Returns a maker that waits for the context. `x` is half the width: gradient(12, -5, 5, ...) runs
 * from (-12, -5) to (12, 5).
 */
const gradient =
  (x: number, y0: number, y1: number, ...stops: Stops) =>
  (ctx: Surface) =>
    threeStopGradient(ctx, -x, y0, x, y1, ...stops);
const gold = goldFrameGradient;
const YELLOW = "#ffd84a";

/** Closed path data round a ring of points. */
function ring(count: number, point: (angle: number) => string): string {
  // The angles stop one step short of a full turn, since Z closes the ring: a count of 6 gives 0
  // to 300 degrees. With 40 points the flower's radius varies between 3.7 and 5.2, and |cos(2.5 *
  // angle)| peaks five times per turn, which makes five petals.
  const points = Array.from({ length: count }, (_, k) => point((k / count) * Math.PI * 2));
  return `M${points.join(" L")} Z`;
}

/**
 * The key is the shape's name. A new design needs just an entry here, provided that its outline is
 * closed, as the lens is filled, clipped to and stroked with it.
 */
const FRAMES: ReadonlyMap<string, NeoFrames> = new Map<string, NeoFrames>([
  [
    "neoaviator",
    {
      lens: ["#41eaff", "#5b6cff", "#ff5ec8"],
      outline: "M-5.2 -3.6 Q0 -5.4 5.2 -3.6 Q5.6 4.6 -.5 4.4 Q-5.6 3.6 -5.2 -3.6 Z",
      frame: gold,
      rim: 1.4,
      bridge: "M-1.8 -3.6 H1.8 M-2 -1.2 Q0 -2.2 2 -1.2",
      bridgeWidth: 1.2,
      temples: [12.2, -3.4, 1.3],
      sparkle: [11.5, -5, 1.6],
    },
  ],
  [
    "roundframes",
    {
      lens: ["#d8c8ff", "#a88bff", "#ffc3d8"],
      outline: "M4.9 -.5 A4.9 4.9 0 1 1 -4.9 -.5 A4.9 4.9 0 1 1 4.9 -.5 Z",
      frame: gradient(12, -5, 5, "#ffd1c2", "#ff8aa6", "#ffc3a0"),
      rim: 1.5,
      bridge: "M-2.1 -1.5 Q0 -3 2.1 -1.5",
      bridgeWidth: 1.4,
      temples: [11.9, -1.5, 1.3],
      sparkle: [11, -5.5, 1.5],
    },
  ],
  [
    "neocateye",
    {
      lens: ["#2a1650", "#5b2bd8", "#ff5eb4"],
      outline: "M-4.6 -2.6 Q0 -4.4 6.4 -5.6 Q5.6 3.8 .4 3.8 Q-4.8 3.6 -4.6 -2.6 Z",
      frame: gradient(14, -6, 4, "#ff5eb4", "#c04dff", "#ff5eb4"),
      rim: 2,
      bridge: "M-2.4 -1.6 H2.4",
      bridgeWidth: 1.6,
      detail: (ctx) => {
        for (const x of [-12.6, 12.6]) disc(ctx, x, -4.6, 0.9, YELLOW);
      },
      sparkle: [14.5, -6.5, 1.6],
    },
  ],
  [
    "hexframes",
    {
      lens: ["#39ffd0", "#20b8ff", "#1e4fff"],
      outline: ring(6, (angle) => `${5.3 * Math.cos(angle)} ${-0.5 + 4.7 * Math.sin(angle)}`),
      frame: gold,
      rim: 1.5,
      bridge: "M-1.8 -1.2 H1.8",
      bridgeWidth: 1.3,
      temples: [12.2, -1, 1.3],
      sparkle: [11.5, -5.5, 1.5],
    },
  ],
  [
    "boldsquare",
    {
      lens: ["#e8fbff", "#bfefff", "#d8e4ff"],
      outline:
        "M-3 -4.6 H3 Q5.2 -4.6 5.2 -2.4 V1.6 Q5.2 3.8 3 3.8 H-3 Q-5.2 3.8 -5.2 1.6 V-2.4 Q-5.2 -4.6 -3 -4.6 Z",
      frame: gradient(13, -5, 4, "#3a2a8f", "#7a4dff", "#3a2a8f"),
      rim: 2.4,
      bridge: "M-1.8 -1.6 H1.8",
      bridgeWidth: 2,
      temples: [12.2, -3, 2],
      sparkle: [11.5, -6, 1.5, YELLOW],
    },
  ],
  [
    "flowerframes",
    {
      lens: ["#fff6c0", YELLOW, "#ffb03a"],
      outline: ring(40, (angle) =>
        polar(3.7 + 1.5 * Math.abs(Math.cos(2.5 * (angle - Math.PI / 2))), angle - Math.PI / 2, 0, -0.5),
      ),
      frame: gradient(13, -6, 5, "#ff9ad5", "#ff5eb4", "#ff9ad5"),
      rim: 1.7,
      bridge: "M-1.9 -1.4 H1.9",
      bridgeWidth: 1.5,
      temples: [12.4, -1.5, 1.4],
      // Covers the middle of the bridge, which is already drawn.
      detail: (ctx) => disc(ctx, 0, -1.4, 1.2, YELLOW),
      sparkle: [11.6, -6.2, 1.5],
    },
  ],
  [
    "y2koval",
    {
      lens: ["#41eaff", "#8a6bff", "#ff5ec8"],
      outline: "M5.6 -.5 A5.6 3.2 0 1 1 -5.6 -.5 A5.6 3.2 0 1 1 5.6 -.5 Z",
      frame: gradient(13, -3, 3, "#ffffff", "#c8d2ff", "#ffffff"),
      rim: 1.2,
      bridge: "M-1.5 -.8 H1.5",
      bridgeWidth: 1.2,
      temples: [12.5, -0.8, 1.2],
      sparkle: [11.5, -4.2, 1.5],
    },
  ],
  [
    "browline",
    {
      lens: ["#ffe34a", "#ff8a1f", "#ff2d6e"],
      outline: "M-5.2 -3 H5.2 Q5.4 4 0 4 Q-5.4 4 -5.2 -3 Z",
      frame: gold,
      rim: 0.9,
      rimColor: "#ffffff",
      bridge: "",
      bridgeWidth: 0,
      temples: [12.5, -2, 1.4],
      // The brow is one piece across both lenses, and its part between x = -1.6 and 1.6 joins
      // them. It has to come after the rims to lie over their upper edges.
      detail: (ctx, frame) => {
        const brow =
          "M-12.6 -2.6 Q-7 -5.6 -1.6 -3.4 H1.6 Q7 -5.6 12.6 -2.6 L12.4 -1.2 Q7 -3.6 1.4 -2 H-1.4 " +
          "Q-7 -3.6 -12.4 -1.2 Z";
        fillShape(ctx, brow, frame);
        strokeShape(ctx, brow, "#ffffff", 0.6);
      },
      sparkle: [11.4, -6, 1.5],
    },
  ],
]);

function paintFrames(ctx: Surface, design: NeoFrames, tint: string | null): void {
  // Made once in the coordinates of the pair, so the colours run on from the left rim over the
  // bridge to the right one.
  const frame = design.frame(ctx);
  for (const side of [-1, 1]) {
    const x = 7 * side;
    const lens = new Path2D();
    // The path is transformed and not the context, so that the frame gradient isn't mirrored along
    // with the left lens. `a` flips x and `e` shifts it: the point (5.2, -3.6) lands at x = 12.2
    // on the right and -12.2 on the left.
    lens.addPath(new Path2D(design.outline), { a: side, d: 1, e: x });
    ctx.fillStyle = tintedGradient(ctx, x - 5, -5, x + 5, 4, ...design.lens, tint);
    ctx.fill(lens);
    // The clip holds the streak inside the lens and must be lifted before the rim is stroked, or
    // the outer half of the rim would be cut off.
    ctx.save();
    ctx.clip(lens);
    fillShape(ctx, `M${x - 4} 5 L${x - 0.5} -6 H${x + 1.4} L${x - 2.1} 5 Z`, "rgba(255,255,255,0.5)");
    ctx.restore();
    ctx.strokeStyle = design.rimColor ?? frame;
    ctx.lineWidth = design.rim;
    ctx.stroke(lens);
  }
  strokeShape(ctx, design.bridge, frame, design.bridgeWidth);
  design.detail?.(ctx, frame);
  // A design without this entry, such as the cat eye, gets no temple arms here.
  if (design.temples) {
    const [x, y, width] = design.temples;
    templeArms(ctx, x, y, frame, width);
  }
  const [x, y, r, color] = design.sparkle;
  neoSparkle(ctx, x, y, r, color);
}

function paintCosmicVisor(ctx: Surface, color: string, accent: string): void {
  const visor = "M-15 -3 Q-8 -7.5 0 -6.2 Q8 -7.5 15 -3 Q13 3.5 7 4 Q2 4 0 1.6 Q-2 4 -7 4 Q-13 3.5 -15 -3 Z";
  // The first two stops follow the chosen colour and the accent; the pink end is fixed.
  fillShape(ctx, visor, threeStopGradient(ctx, -15, -6, 15, 4, color, accent, "#ff5ec8"));
  strokeShape(ctx, visor, "#ffffff", 1.1);
  clipped(ctx, visor, () => fillShape(ctx, "M-11 4 L-6 -7 H-3.5 L-8.5 4 Z", "rgba(255,255,255,0.55)"));
  sparkle(ctx, 10.5, -3, 2);
}

/** True when this family knows the shape and has drawn it. */
export function drawNeoGlasses(ctx: Surface, shape: string, color: string, accent: string): boolean {
  // FRAMES is asked first, then the one shape with its own painter. For an unknown shape nothing
  // is drawn before false is returned.
  const frames = FRAMES.get(shape);
  if (frames) paintFrames(ctx, frames, color);
  else if (shape === "cosmicshield") paintCosmicVisor(ctx, color, accent);
  else return false;
  return true;
}
