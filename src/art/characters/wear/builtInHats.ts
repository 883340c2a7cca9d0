/** The classic hats; the origin is the hat's anchor on top of the head. */
import { isBackView, isSideView, oval, type Surface } from "../../kit/artKit";
import {
  atAlpha,
  bar,
  clipped,
  disc,
  dome,
  fillShape,
  mirrored,
  peak,
  placed,
  strokeArc,
  strokeShape,
} from "../../kit/flatShapes";
import { accessoryPhase, shadeColor } from "../../kit/wearKit";

/**
 * The colours handed to each painter. `drawHatShape` derives `shade` and `light` with steps of
 * -0.28 and 0.3; a painter that needs another step, such as -0.4 in the crown, calls `shadeColor`
 * itself.
 */
interface Tones {
  color: string;
  accent: string;
  /** Darker than the colour. */
  shade: string;
  /** Lighter than the colour. */
  light: string;
}

/**
 * Paints round the anchor at (0, 0) with y down, so whatever rises above the head has a negative
 * y. Later calls cover earlier ones, which makes the order of lines the depth of the parts. The
 * view and the animation phase are no parameters: painters read them from the kits while they
 * draw, so both must be set beforehand.
 */
type HatPainter = (ctx: Surface, tones: Tones) => void;

/** The light spot on the upper left of a crown. */
function highlight(ctx: Surface, x: number, y: number, fill: string, rx = 3.2, ry = 1.7): void {
  // The turn is in radians: -0.5 is about 29 degrees and lifts the right end of the spot.
  oval(ctx, x, y, rx, ry, fill, -0.5);
}

const straw: HatPainter = (ctx, { color, accent, shade, light }) => {
  oval(ctx, 0, 1, 21, 6.5, shade);
  oval(ctx, 0, 0, 21, 6, color);
  // The rings keep the brim's proportions of 21 to 6. The smallest is 12.6 wide to each side,
  // still outside the crown's 10, and the crown drawn next covers what lies behind it.
  for (const ring of [0.9, 0.75, 0.6]) strokeArc(ctx, 0, 0, 21 * ring, 6 * ring, 0, Math.PI * 2, shade, 0.6);
  dome(ctx, 0, -3, 10, 8, color);
  bar(ctx, -10, -5.2, 20, 3.4, 1.2, accent);
  highlight(ctx, -4.5, -8, light, 2.8, 1.4);
};

const cap: HatPainter = (ctx, { color, accent, shade }) => {
  dome(ctx, 0, 0, 12.5, 10, color);
  // No fill style is set here, so the strip takes the one the context holds after `dome`. A call
  // put between the two could recolour it.
  ctx.fillRect(-12.5, -1, 25, 2);
  peak(ctx, 4, 0, 14, 4.4, shade);
  disc(ctx, 0, -9.5, 2, accent);
};

const beanie: HatPainter = (ctx, { color, accent, shade }) => {
  dome(ctx, 0, 0, 13, 12, color);
  bar(ctx, -13.5, -2.5, 27, 5, 2.2, shade);
  disc(ctx, 0, -13, 4, accent);
};

const visor: HatPainter = (ctx, { color, shade }) => {
  bar(ctx, -13, -3, 26, 4, 1.5, shade);
  // Seen from behind, the head hides the peak and only the band is left.
  if (!isBackView()) peak(ctx, 4, 0.5, 15, 5.5, color);
};

const headband: HatPainter = (ctx, { color, accent }) => {
  bar(ctx, -13.5, -2.25, 27, 4.5, 2, color);
  // The two loops lie at x = -9 and -2, so their middle is -5.5, where the creases start and the
  // knot is drawn last to cover the joint. Moving the bow means moving all of these together.
  oval(ctx, -9, -4, 4.5, 3.6, accent, -0.5);
  oval(ctx, -2, -4, 4.5, 3.6, accent, 0.5);
  strokeShape(
    ctx,
    "M-5.5 -4 L-10 -5 M-5.5 -4 L-9.5 -2.5 M-5.5 -4 L-1 -5 M-5.5 -4 L-1.5 -2.5",
    shadeColor(accent, -0.25),
    0.9,
  );
  disc(ctx, -5.5, -4, 1.8, color);
};

const pirate: HatPainter = (ctx, { color, accent }) => {
  fillShape(ctx, "M-19 2 Q-12 -14 0 -13 Q12 -14 19 2 Q0 7 -19 2 Z", color);
  if (isBackView()) return;
  disc(ctx, 0, -5, 3.4, accent);
  bar(ctx, -1.9, -3, 3.8, 2.9, 0.9, accent);
  mirrored(ctx, () => disc(ctx, 1.4, -5.2, 0.8, color));
};

const snorkel: HatPainter = (ctx, { color, accent }) => {
  // The tube comes first so that the strap, from y = -2 to 2, covers its foot. It stays in the
  // back view, unlike the mask.
  fillShape(ctx, "M7 0 L9 -16 L13 -16 L11 0 Z", accent);
  bar(ctx, -13, -2, 26, 4, 1.5, shadeColor(color, -0.3));
  if (isBackView()) return;
  bar(ctx, -11, -8, 22, 8, 4, color);
  bar(ctx, -9, -6.6, 18, 5, 2.5, "rgb(230,255,255)");
};

const cowboy: HatPainter = (ctx, { color, accent, shade, light }) => {
  fillShape(ctx, "M-21 -6 C-17 2 -9 3 0 3 C9 3 17 2 21 -6 C15 -3 8 -3 0 -3 C-8 -3 -15 -3 -21 -6 Z", shade);
  fillShape(ctx, "M-10 -1 L-11 -13 Q-6 -18 0 -14 Q6 -18 11 -13 L10 -1 Z", color);
  bar(ctx, -10.6, -5.5, 21.2, 3.2, 0.8, accent);
  highlight(ctx, -6, -11, light);
  if (!isBackView()) disc(ctx, 0, -4, 1.7, "#ffd84a");
};

const captain: HatPainter = (ctx, { color, accent, light }) => {
  bar(ctx, -12.5, -10, 25, 8, 0, color);
  oval(ctx, 0, -10, 15.5, 5, color);
  bar(ctx, -12.5, -4, 25, 4.2, 0.8, "#1f2440");
  bar(ctx, -12.5, -4, 25, 1, 0, accent);
  highlight(ctx, -9, -11.5, light);
  // The crown and the band go all round and are drawn by now; the peak and the emblem belong to
  // the front alone.
  if (isBackView()) return;
  peak(ctx, 1.5, 0.4, 13.5, 3.8, "#151827");
  strokeShape(ctx, "M0 -12 V-6.5 M-2.4 -11 H2.4 M2.6 -8.5 A2.6 2.6 0 0 1 -2.6 -8.5", accent, 1.3);
};

const pith: HatPainter = (ctx, { color, accent, shade, light }) => {
  oval(ctx, 0, 0, 19.5, 5, shade);
  dome(ctx, 0, -1, 13, 14, color);
  bar(ctx, -13, -4.4, 26, 3.4, 1, accent);
  oval(ctx, 0, -15, 2.6, 1.6, shade);
  highlight(ctx, -6, -10, light);
};

const aviator: HatPainter = (ctx, { color, accent, shade, light }) => {
  // Drawn before the dome, which hides the upper ends of the flaps; their lower ends reach y = 8,
  // well below the hat's edge.
  mirrored(ctx, () => bar(ctx, 10.3, -3, 6.4, 11, 3, shade));
  dome(ctx, 0, 1, 14.8, 14.8, color);
  strokeShape(ctx, "M0 -13.5 V-4", shade, 1.2);
  bar(ctx, -14.5, -6, 29, 2.6, 1, "#3a2a22");
  highlight(ctx, -6, -11, light);
  if (isBackView()) return;
  // A loop over x rather than `mirrored`, because the glint sits 1.2 to the left in both lenses,
  // on the same side as the highlight of the crown. The radii 4.6 and 3.3 leave a rim of 1.3.
  for (const x of [-5.6, 5.6]) {
    disc(ctx, x, -5, 4.6, "#8a6a2a");
    disc(ctx, x, -5, 3.3, accent);
    disc(ctx, x - 1.2, -6.2, 1, "rgba(255,255,255,0.85)");
  }
};

const gladiator: HatPainter = (ctx, { color, accent, shade, light }) => {
  fillShape(ctx, "M-11 -9 C-13 -20 -8 -27 0 -27 C8 -27 13 -20 11 -9 Q0 -14 -11 -9 Z", accent);
  let strands = "";
  for (let k = -3; k <= 3; k++) {
    // The strands fan out and shorten toward the sides to stay within the rounded crest: for k = 0
    // one runs from (0, -12.5) to (0, -25), for k = 3 from (8.4, -11.3) to (9.6, -20.2).
    strands += `M${2.8 * k} ${-12.5 + 0.4 * Math.abs(k)} L${3.2 * k} ${-25 + 1.6 * Math.abs(k)}`;
  }
  strokeShape(ctx, strands, shadeColor(accent, -0.35), 1);
  dome(ctx, 0, 1, 14.6, 14.6, color);
  bar(ctx, -14.6, -3.4, 29.2, 3.2, 1.4, shade);
  mirrored(ctx, () => bar(ctx, 9.8, -3, 5.2, 9, 2.4, shade));
  highlight(ctx, -6.5, -8.5, light);
};

const panama: HatPainter = (ctx, { color, accent, shade, light }) => {
  oval(ctx, 0, 0.8, 20, 5.2, shade);
  oval(ctx, 0, 0, 19.5, 4.6, color);
  fillShape(
    ctx,
    "M-10 -1 L-10.5 -10 C-8 -13.5 -4 -11.5 0 -11.5 C4 -11.5 8 -13.5 10.5 -10 L10 -1 Q0 1.5 -10 -1 Z",
    color,
  );
  bar(ctx, -10.3, -5, 20.6, 3.2, 0.8, accent);
  oval(ctx, 7.5, -3.4, 2.4, 1.6, shadeColor(accent, 0.3), 0.5);
  highlight(ctx, -6, -8.6, light, 2.8, 1.4);
};

const chef: HatPainter = (ctx, { color, accent }) => {
  // The puffs and the body share one colour and melt into a single shape, so these lines alone
  // give it folds.
  const crease = shadeColor(color, -0.2);
  bar(ctx, -10, -15, 20, 10, 0, color);
  mirrored(ctx, () => disc(ctx, 7, -14, 6.5, color));
  disc(ctx, 0, -18.5, 8, color);
  strokeShape(ctx, "M-5.5 -12 Q-7.5 -15 -6.5 -18 M5.5 -12 Q7.5 -15 6.5 -18", crease, 0.9);
  bar(ctx, -11, -6.5, 22, 7, 2, color);
  strokeShape(ctx, "M-6 -5.5 V-.5 M-2 -5.5 V-.5 M2 -5.5 V-.5 M6 -5.5 V-.5", crease, 0.9);
  bar(ctx, -11, -7, 22, 1.5, 0.5, accent);
};

const firefighter: HatPainter = (ctx, { color, accent, shade, light }) => {
  oval(ctx, 0, 1, 20, 4.8, shade);
  dome(ctx, 0, 0, 13.8, 13.8, color);
  bar(ctx, -2.2, -15.5, 4.4, 15, 2.2, shadeColor(color, -0.15));
  highlight(ctx, -8, -8, light);
  if (isBackView()) return;
  fillShape(ctx, "M0 -13 L5.5 -10.5 L5.5 -5.5 L0 -2.5 L-5.5 -5.5 L-5.5 -10.5 Z", accent);
  disc(ctx, 0, -7.8, 2.2, color);
};

const mortarboard: HatPainter = (ctx, { color, accent, shade }) => {
  bar(ctx, -11, -7, 22, 8, 3, color);
  // The same rhombus is drawn twice, 2 units apart. What shows of the darker lower one below the
  // lighter upper one reads as the thickness of the board.
  fillShape(ctx, "M-20 -7.5 L0 -12.5 L20 -7.5 L0 -2.5 Z", shade);
  fillShape(ctx, "M-20 -9.5 L0 -14.5 L20 -9.5 L0 -4.5 Z", shadeColor(color, 0.12));
  strokeShape(ctx, "M0 -9.5 L14 -8 L14.5 -1", accent, 1.3);
  bar(ctx, 13, -2, 3, 6.5, 1.4, accent);
  disc(ctx, 0, -9.5, 1.7, accent);
};

const robin: HatPainter = (ctx, { color, accent, shade, light }) => {
  fillShape(ctx, "M-14 0 Q-13 -12 1 -14 Q12 -15.5 19 -21 Q18 -8 14 0 Z", color);
  fillShape(ctx, "M-14.5 1 L-13.6 -4 Q0 -2.5 16 -4 L14.5 1 Q0 2.5 -14.5 1 Z", shade);
  // The feather is drawn upright with its root near its own origin, then set at (5, -10) and
  // turned by 0.55 radians, about 32 degrees. Its shape can be changed without touching its place.
  placed(ctx, 5, -10, 0.55, () => {
    oval(ctx, 0, -8, 2.7, 9.5, accent);
    strokeShape(ctx, "M0 1 V-16", shadeColor(accent, -0.35), 0.8);
  });
  highlight(ctx, -6, -9, light);
};

const detective: HatPainter = (ctx, { color, accent, shade }) => {
  peak(ctx, 0, 0.6, 13, 4.6, shade);
  dome(ctx, 0, 1, 14, 14, color);
  // The clip repeats the dome above it, a half circle of radius 14 round (0, 1). If one changes,
  // the other must follow, or the plaid spills over the edge or stops short of it.
  clipped(ctx, "M-14 1 A14 14 0 0 1 14 1 Z", () =>
    atAlpha(ctx, 0.6, () => {
      const plaid =
        "M-9 -14 V1 M-4 -14 V1 M1 -14 V1 M6 -14 V1 M11 -14 V1 M-14 -11 H14 M-14 -6 H14 M-14 -1.5 H14";
      strokeShape(ctx, plaid, accent, 0.9);
    }),
  );
  // The ear flaps are folded up and tied on top.
  mirrored(ctx, () => {
    fillShape(ctx, "M15.2 .5 C17 -7 12 -14 2 -14.5 C8 -11.5 10.5 -7 9.5 .5 Z", shadeColor(color, -0.2));
    oval(ctx, 3, -14.5, 2.8, 1.5, accent, 0.2);
  });
  // The loops of the bow begin at x = 0.2 on either side; this knot closes the gap and so comes
  // after them.
  disc(ctx, 0, -14.5, 1.3, accent);
  highlight(ctx, -4.5, -8.5, "rgba(255,255,255,0.35)");
};

const flower: HatPainter = (ctx, { color, accent }) => {
  // The blossom is worn on one side of the head, so it changes sides on the canvas when the back
  // is shown: x = -10.5 from the front, 10.5 from behind, with the tilt reversed too.
  const side = isBackView() ? 1 : -1;
  const blossom = () => {
    for (let k = 0; k < 6; k++) {
      const angle = (k * Math.PI) / 3;
      // Six petals, 60 degrees apart, round (0, -5): k = 0 lies at (6, -5) and k = 3 at (-6, -5).
      // Each is turned by its own angle, so its long axis points outward.
      oval(ctx, 6 * Math.cos(angle), -5 + 5 * Math.sin(angle), 5, 4, color, angle);
    }
    disc(ctx, 0, -5, 3.6, accent);
  };
  placed(ctx, 10.5 * side, 0.5, 0.3 * side, blossom, 0.62);
};

/** Where the leaves of the bandana's print lie, and how they are turned. */
const LEAVES = [
  [-10, -4.5, 0.4],
  [-6.5, -9.5, -0.8],
  [-3.5, -5, 1.2],
  [-0.5, -12, 0.3],
  [2.5, -7.5, -0.5],
  [6, -11, 0.9],
  [7.5, -5, 2.4],
  [11, -7.5, -1.2],
] as const;

const bandana: HatPainter = (ctx, { color, accent, shade }) => {
  const cloth = "M-14.5 1.5 C-15 -10 -9 -15.5 0 -15.5 C9 -15.5 15 -10 14.5 1.5 Q0 -1.5 -14.5 1.5 Z";
  // In views other than the back, the ends of the knot stick out at the side. They come before the
  // cloth, which covers their roots.
  if (!isBackView()) fillShape(ctx, "M11 -4 L21 -3.5 L19 1 Z M11 -2 L19.5 3.5 L16 7 Z", shade);
  fillShape(ctx, cloth, color);
  // The same outline as the fill, so leaves that cross the edge are cut off there. The hem is
  // drawn after them and hides those that reach the lower edge.
  clipped(ctx, cloth, () => {
    for (const [x, y, turn] of LEAVES) {
      placed(ctx, x, y, turn, () => {
        oval(ctx, 0, 0, 1.9, 1.1, accent);
        disc(ctx, 2.6, 0, 0.55, accent);
      });
    }
  });
  fillShape(ctx, "M-14.5 1.5 L-14.4 -1.2 Q0 -4.2 14.4 -1.2 L14.5 1.5 Q0 -1.5 -14.5 1.5 Z", shade);
  highlight(ctx, -7.5, -8, "rgba(255,255,255,0.3)");
  // From behind, the knot faces the viewer: its ends hang from (0, -2) over the hem, and the disc
  // covers the point where they meet.
  if (isBackView()) {
    fillShape(ctx, "M0 -2 L-8 7.5 L-4 10 Z M0 -2 L3.5 10.5 L7.5 8.5 Z", shade);
    disc(ctx, 0, -2, 3.2, color);
  }
};

const topHat: HatPainter = (ctx, { color, accent }) => {
  oval(ctx, 0, 0, 17, 5, shadeColor(color, -0.3));
  bar(ctx, -9.5, -18, 19, 18, 0, color);
  // The lid is 9.5 wide to each side, half of the tube's 19, and is centred on the tube's upper
  // edge, so the two fit without a step.
  oval(ctx, 0, -18, 9.5, 3.4, shadeColor(color, 0.14));
  bar(ctx, -9.5, -6, 19, 4, 0, accent);
};

const horns: HatPainter = (ctx, { color, accent }) => {
  mirrored(ctx, () => fillShape(ctx, "M5 0 Q13 -5 11 -15 Q8 -6 2 -1 Z", color));
  // Covers the roots of the horns, which would otherwise end openly near the middle.
  oval(ctx, 0, -2, 6, 3.4, accent);
};

const crown: HatPainter = (ctx, { color, accent, light }) => {
  // Lies behind the outline and shows between the spikes, as the inside of the crown.
  dome(ctx, 0, -4, 11, 11, shadeColor(accent, -0.4));
  const outline =
    "M-13.5 1 L-15 -12 L-10.5 -5.5 L-7 -15 L-3.5 -6 L0 -18.5 L3.5 -6 L7 -15 L10.5 -5.5 L15 -12 L13.5 1 Z";
  fillShape(ctx, outline, color);
  // A glint 10 units wide crosses the crown once a cycle. At phase 0 it covers x = -26 to -16, at
  // phase 1 x = 26 to 36, both outside the outline's -15 to 15, so the restart of the cycle is not
  // seen.
  const x = -26 + 52 * accessoryPhase;
  clipped(ctx, outline, () => {
    bar(ctx, -14, -10, 3, 10, 0, light);
    fillShape(ctx, `M${x} 2 L${x + 3.5} 2 L${x + 10} -20 L${x + 6.5} -20 Z`, "rgba(255,255,255,0.75)");
  });
  bar(ctx, -14, -3.2, 28, 5, 1.6, shadeColor(color, -0.22));
  // These are the tips of `outline` once more; a changed spike needs its bead moved as well.
  for (const [tipX, tipY] of [
    [-15, -12],
    [-7, -15],
    [0, -18.5],
    [7, -15],
    [15, -12],
  ]) {
    disc(ctx, tipX, tipY, 1.9, "#fff6d6");
  }
  fillShape(ctx, "M0 -14 L2.6 -10.5 L0 -7 L-2.6 -10.5 Z M0 -3.2 L2.4 -.7 L0 1.8 L-2.4 -.7 Z", accent);
  mirrored(ctx, () => {
    disc(ctx, 7.5, -0.7, 1.7, "#39b5ff");
    disc(ctx, 12, -0.7, 1.2, "#5fe08a");
  });
};

const wizard: HatPainter = (ctx, { color, accent }) => {
  oval(ctx, 0, 1, 18, 5.5, shadeColor(color, -0.25));
  fillShape(ctx, "M-11 0 Q-6 -13 -3.5 -21 Q-2 -28 3 -28 Q1.5 -24 3 -19 Q6 -8 11 0 Q0 3.5 -11 0 Z", color);
  disc(ctx, -3, -8, 1.8, accent);
  disc(ctx, 2, -15, 1.4, accent);
  disc(ctx, -1, -21, 1.1, accent);
};

const duskFin: HatPainter = (ctx, { color, accent }) => {
  fillShape(ctx, "M-17 1 Q-12 -8 -2 -8.8 Q-4.5 -5 1 -2.5 Q4.5 -8 13 -8.8 Q10.5 -4 17 1 Z", color);
  strokeShape(ctx, "M-13 -.5 Q0 -5 13 -.5", accent, 2);
};

const magmaCrest: HatPainter = (ctx, { color, accent }) => {
  fillShape(ctx, "M-14 1 L-10 -13 L-3 -7 L1 -20 L6 -8 L13 -14 L14 1 Z", color);
  strokeShape(ctx, "M-8 -8 L-2 -3 L2 -12 L8 -4", accent, 2);
};

const orbitRing: HatPainter = (ctx, { color, accent }) => {
  placed(ctx, 0, -7, -0.3, () => strokeArc(ctx, 0, 0, 18, 7, 0, Math.PI * 2, color, 4));
  disc(ctx, 12, -13, 4, accent);
  disc(ctx, -11, -2, 2, accent);
};

const sugarSpire: HatPainter = (ctx, { color, accent }) => {
  const spire = "M-11 1 L-5 -18 L0 -9 L6 -22 L12 1 Z";
  fillShape(ctx, spire, color);
  // The upper stripe passes x = 0 at about y = -8.7, just under the notch at -9, so without the
  // clip part of its width of 3 would bridge the gap between the peaks.
  clipped(ctx, spire, () => strokeShape(ctx, "M-7 -4 L8 -14 M-5 -11 L9 -3", accent, 3));
};

const paradeCrown: HatPainter = (ctx, { color, accent }) => {
  let spikes = "";
  // Five spikes, 5 units apart and 6 wide, so neighbours overlap by 1 at the foot. The middle one
  // rises to y = -15 and the outer ones to -19; the oval drawn next covers their feet.
  for (let k = -2; k <= 2; k++)
    spikes += `M${5 * k - 3} 0 L${5 * k - 3} -4 L${5 * k} ${-15 - 2 * Math.abs(k)} L${5 * k + 3} -4 V0 Z`;
  fillShape(ctx, spikes, accent);
  oval(ctx, 0, 1, 16, 6, color);
};

const glacierCrown: HatPainter = (ctx, { color, accent }) => {
  const ice = "M-15 1 L-11 -12 L-5 -7 L0 -22 L6 -9 L12 -16 L15 1 Z";
  fillShape(ctx, ice, color);
  strokeShape(ctx, ice, accent, 2);
};

const cometHelm: HatPainter = (ctx, { color, accent }) => {
  fillShape(ctx, "M-14 1 Q-9 -16 0 -17 Q9 -16 14 1 Z", color);
  strokeShape(ctx, "M-14 -8 Q0 -19 14 -9", accent, 2);
  disc(ctx, 7, -12, 3, accent);
};

const flatBrim: HatPainter = (ctx, { color, accent, shade }) => {
  dome(ctx, 0, 0, 13, 13, color);
  bar(ctx, -13, -2, 26, 3, 0.6, shade);
  fillShape(ctx, "M-4 0 L21 0 L18 4 L-2 3 Z", shade);
  if (!isBackView()) bar(ctx, -2, -10, 4, 5, 0.6, accent);
};

const bucket: HatPainter = (ctx, { color, accent, shade }) => {
  fillShape(ctx, "M-11 -12 L11 -12 L15 0 L-15 0 Z", color);
  // Here the brim follows the crown, since it has to cover the crown's straight lower edge.
  oval(ctx, 0, 0, 19, 5, shade);
  strokeShape(ctx, "M-12 -6 H12", accent, 2);
};

const graffitiCap: HatPainter = (ctx, { color, accent }) => {
  dome(ctx, 0, 0, 13, 13, color);
  peak(ctx, 8, 1, 14, 4, color);
  if (!isBackView()) strokeShape(ctx, "M-8 -4 L-3 -10 L1 -5 L6 -9", accent, 2.5);
};

const backCap: HatPainter = (ctx, { color, accent, shade }) => {
  dome(ctx, 0, 0, 13, 13, color);
  bar(ctx, -13, -2, 26, 3, 0.6, shade);
  // Set at x = -12, away from the side the character faces, where the other caps have theirs at a
  // positive x.
  peak(ctx, -12, 1, 12, 3, shade);
  bar(ctx, -2, -11, 4, 3, 0.8, accent);
};

const headphones: HatPainter = (ctx, { color, accent, shade }) => {
  // From the side a single cup is seen over the ear, 11 units below the anchor, with a short piece
  // of the band. Front and back share the drawing below.
  if (isSideView()) {
    strokeShape(ctx, "M-6.5 5.5 Q-6.5 -2.5 -3.5 -5", color, 4);
    disc(ctx, -6.5, 11, 6, shade);
    disc(ctx, -6.5, 11, 4.4, color);
    disc(ctx, -6.5, 11, 2, accent);
    return;
  }
  // The upper half of a circle round (0, 11), since y points down and the arc runs from π to 2π.
  // Its top is at y = -5, where the pad lies over it, and its ends meet the cups, which are
  // centred on x = 15.5.
  strokeArc(ctx, 0, 11, 16, 16, Math.PI, Math.PI * 2, color, 4.5);
  bar(ctx, -6, -6.6, 12, 4, 2, shade);
  mirrored(ctx, () => {
    bar(ctx, 11.9, 3.5, 7.2, 14, 3.6, shade);
    bar(ctx, 13.1, 5, 4.8, 11, 2.4, color);
    disc(ctx, 15.5, 10.5, 2, accent);
  });
};

const chainCap: HatPainter = (ctx, { color, accent }) => {
  dome(ctx, 0, 0, 13, 13, color);
  peak(ctx, 7, 1, 14, 4, color);
  // Dark first: the links would melt into one bar.
  for (const [metal, width] of [
    [shadeColor(accent, -0.5), 2.4],
    [accent, 1],
  ] as const) {
    // Links are 5.2 wide at a spacing of 3, so they overlap. The whole dark pass must end before
    // the accent pass: drawn link by link, each dark ring would cut into the bright one before it.
    // The widths 2.4 and 1 leave a dark rim of 0.7 on both sides.
    for (let k = -3; k <= 3; k++) {
      strokeArc(ctx, 3 * k, -3 + 0.4 * Math.abs(k), 2.6, 1.6, 0, Math.PI * 2, metal, width);
    }
  }
};

/**
 * Keys are the catalogue's shape names, matched exactly, and some differ from the painter's name,
 * such as "magma". A shape must not be known to another hat family as well: `drawHatShape` asks
 * those first, so the entry here would not be reached.
 */
const HATS: ReadonlyMap<string, HatPainter> = new Map([
  ["straw", straw],
  ["cap", cap],
  ["beanie", beanie],
  ["visor", visor],
  ["headband", headband],
  ["pirate", pirate],
  ["snorkel", snorkel],
  ["cowboy", cowboy],
  ["captain", captain],
  ["pith", pith],
  ["aviator", aviator],
  ["gladiator", gladiator],
  ["panama", panama],
  ["chef", chef],
  ["firefighter", firefighter],
  ["mortarboard", mortarboard],
  ["robin", robin],
  ["detective", detective],
  ["flower", flower],
  ["bandana", bandana],
  ["tophat", topHat],
  ["horns", horns],
  ["crown", crown],
  ["wizard", wizard],
  ["duskfin", duskFin],
  ["magma", magmaCrest],
  ["orbit", orbitRing],
  ["sugarspire", sugarSpire],
  ["parade", paradeCrown],
  ["glacier", glacierCrown],
  ["comet", cometHelm],
  ["flatbrim", flatBrim],
  ["bucket", bucket],
  ["graffiticap", graffitiCap],
  ["backcap", backCap],
  ["headphones", headphones],
  ["chaincap", chainCap],
]);

/** `shade` and `light` are darker and lighter tones of the colour. An unknown shape draws nothing. */
export function drawBuiltInHat(
  ctx: Surface,
  shape: string,
  color: string,
  accent: string,
  shade: string,
  light: string,
): void {
  // Nothing is returned, so a caller cannot tell whether the shape was known. This suits its place
  // as the last resort in `drawHatShape`, after the families that report whether they drew.
  HATS.get(shape)?.(ctx, { color, accent, shade, light });
}
