/** The classic glasses; the lenses are centred at x = -7 and 7 on the eye line. */
import { ellipsePath, roundBoxPath, type Surface, starPath } from "../../kit/artKit";
import { disc, strokeShape } from "../../kit/flatShapes";
import { shadeColor, wearSparkle } from "../../kit/wearKit";

interface Glasses {
  /** Outline of a lens round its centre; `side` is -1 for the left lens. */
  lens?: (side: number) => Path2D;
  /** Colour of the lens, where it is not the accent. */
  fill?: string;
  /** Drawn on each lens, round its centre. */
  detail?: (ctx: Surface, accent: string) => void;
  /** One lens for both eyes. */
  band?: () => Path2D;
  /** Drawn over both eyes. */
  across?: (ctx: Surface, accent: string) => void;
  /** Half the length of the bridge, 2 where absent. Null, for glasses in one piece, also leaves out the temples. */
  bridge?: number | null;
}

const outline = (data: string) => () => new Path2D(data);
const round =
  (rx: number, ry = rx) =>
  () =>
    ellipsePath(0, 0, rx, ry);
const SUNGLASS = "rgb(25,30,48)";
const pentagon = outline("M0 -6 L6 -2 L4 5 L-4 5 L-6 -2 Z");

const GLASSES: ReadonlyMap<string, Glasses> = new Map<string, Glasses>([
  ["sport", { band: () => roundBoxPath(-13, -5, 26, 9, 5), bridge: null }],
  [
    "cyber",
    {
      band: () => roundBoxPath(-13, -5, 26, 9, 2),
      across: (ctx, accent) => strokeShape(ctx, "M-10 1 L10 -3", shadeColor(accent, 0.6), 1.6),
      bridge: null,
    },
  ],
  ["star", { lens: () => starPath(0, -1, 6, 3) }],
  ["heart", { lens: outline("M0 -4 C6 -9 8 -1 0 6 C-8 -1 -6 -9 0 -4 Z") }],
  ["lightning", { lens: outline("M-5 -5 L2 -5 L-1 -1 L5 -1 L-4 5 L-1 1 L-6 1 Z") }],
  ["crystal", { lens: pentagon }],
  [
    "magic",
    {
      lens: pentagon,
      detail: (ctx) => {
        ctx.fillStyle = "#ffffff";
        wearSparkle(ctx, 0, -7.5, 2.6);
      },
    },
  ],
  ["sunline", { lens: outline("M-5 2 L-5 0 A5 5 0 0 1 5 0 L5 2 Z") }],
  ["leaflens", { lens: outline("M-6 1 Q0 -8 6 1 Q0 6 -6 1 Z") }],
  ["faewing", { lens: (side) => new Path2D(`M0 0 Q${8 * side} -8 ${6 * side} 4 Q0 7 0 0 Z`), bridge: 7 }],
  [
    "afterglow",
    {
      band: () => roundBoxPath(-14, -4, 28, 6, 2),
      across: (ctx, accent) => strokeShape(ctx, "M-11 -1 L11 -1", accent, 2.4),
    },
  ],
  ["obsidian", { lens: outline("M-6 -4 L4 -6 L6 3 L-3 5 Z") }],
  ["skyglass", { lens: round(5), detail: (ctx) => disc(ctx, -1, -2, 2, "#ffffff") }],
  [
    "constellation",
    {
      lens: () => starPath(0, 0, 5, 4),
      across: (ctx, accent) => strokeShape(ctx, "M-11 -4 L10 4", accent, 1.3),
    },
  ],
  [
    "candycoil",
    {
      lens: round(5),
      fill: "#ffffff",
      detail: (ctx, accent) => {
        ctx.beginPath();
        ctx.arc(0, 0, 2.5, 0, 5);
        ctx.strokeStyle = accent;
        ctx.lineWidth = 1.5;
        ctx.stroke();
      },
    },
  ],
  [
    "rideframe",
    {
      lens: round(5.5),
      detail: (ctx) => {
        ctx.beginPath();
        for (let k = 0; k < 6; k++) {
          ctx.moveTo(0, 0);
          ctx.lineTo(5 * Math.cos((k * Math.PI) / 3), 5 * Math.sin((k * Math.PI) / 3));
        }
        ctx.lineWidth = 1;
        ctx.stroke();
      },
    },
  ],
  [
    "iceprism",
    {
      lens: outline("M0 -6 L6 -1 L2 6 L-5 3 Z"),
      detail: (ctx) => strokeShape(ctx, "M-3 2 L3 -3", "#ffffff", 1.4),
    },
  ],
  ["current", { lens: outline("M-6 2 Q0 -7 6 1 Q0 6 -6 2 Z") }],
  [
    "starnav",
    {
      band: () => roundBoxPath(-14, -5, 28, 9, 3),
      across: (ctx, accent) =>
        strokeShape(ctx, "M3 0 A3 3 0 1 1 -3 0 A3 3 0 1 1 3 0 M-4 0 H4 M0 -4 V4", shadeColor(accent, 0.7), 1),
      bridge: null,
    },
  ],
  [
    "spiritveil",
    {
      lens: round(5, 6),
      across: (ctx, accent) => strokeShape(ctx, "M-12 4 Q0 8 12 4", accent, 1.6),
    },
  ],
  ["classic", { lens: round(5.5, 4), fill: SUNGLASS }],
  ["pirate", { lens: round(5.5, 4), fill: SUNGLASS }],
  ["explorer", { lens: round(6, 4) }],
  ["rainbow", { lens: round(5.5, 4.5) }],
]);

const PLAIN: Glasses = { lens: round(5.5, 4) };

/** Comes with the colour as stroke style and a line width of 2.4. */
export function drawBuiltInGlasses(ctx: Surface, shape: string, color: string, accent: string): void {
  const { lens, fill = accent, detail, band, across, bridge = 2 } = GLASSES.get(shape) ?? PLAIN;
  const glaze = (path: Path2D) => {
    // Opaque: through clear glass the outline's ink would show, not the eyes.
    ctx.fillStyle = fill;
    ctx.fill(path);
    ctx.stroke(path);
  };

  if (bridge !== null) strokeShape(ctx, `M${-bridge} 0 H${bridge} M-13 -1 L-16 -3 M13 -1 L16 -3`, color, 2.4);
  if (band) glaze(band());
  for (const side of lens ? [-1, 1] : []) {
    ctx.save();
    ctx.translate(7 * side, 0);
    glaze(lens!(side));
    detail?.(ctx, accent);
    ctx.restore();
  }
  across?.(ctx, accent);
}
