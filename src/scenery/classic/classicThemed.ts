/** Plain drawings of themed props, in groups for some worlds each. A group has one more, for any prop it doesn't list. */
import { TAU } from "../../core/numbers";
import {
  faded,
  fillCircle,
  fillCurve,
  fillDome,
  fillDots,
  fillEllipse,
  fillPolygon,
  fillRect,
  fillRoundRect,
  glowing,
  inFrame,
  pickByHue,
  strokeCurve,
  strokeEllipse,
  strokeLine,
} from "../kit";
import type { Ctx, Paint } from "../types";
import {
  drawGenericTree,
  drawGlowSilhouette,
  drawTropicalFlower,
  type GlowShape,
  leafRing,
} from "./classicShapes";

/** What moves and colours a drawing. */
export interface ClassicPose {
  /** 0..1. */
  hue: number;
  /** The prop's own phase in radians. */
  p: number;
  /** The clock in seconds. */
  t: number;
  /** Radians. */
  sway: number;
  /** The strength of lights, 0.6..0.96. */
  pulse: number;
}

/**
 * Draws about the prop's foot at the origin, with up as negative y, and takes all motion from the
 * pose. The caller keeps `sway` within 0.08 radians either way, so a factor such as `20 * sway`
 * moves a point by at most 1.6 units.
 */
type ClassicArt = (ctx: Ctx, pose: ClassicPose) => void;

/**
 * The drawings for a set of worlds. drawWorldProp picks one group by world, then one drawing by
 * prop type; a type listed in another group isn't looked for there and gets this group's `other`.
 */
interface ClassicGroup {
  /** None where the group serves every other world. */
  worlds?: readonly string[];
  /**
   * Keyed by prop type. A key may be any string the map data uses, since the lookup checks for own
   * keys.
   */
  props: Readonly<Record<string, ClassicArt>>;
  /** Any other prop. */
  other: ClassicArt;
}

// ---------------------------------------------------------------- shared shapes

/** Strokes with round ends in a row: their points, and a width for all. */
function strokeLines(ctx: Ctx, lines: readonly (readonly number[])[], paint: Paint, width: number): void {
  // The round ends reach half the width beyond the first and last point.
  for (const points of lines) strokeLine(ctx, points, paint, width, "round");
}

/** A line with dashes of another colour on it. */
function dashedCurve(
  ctx: Ctx,
  points: readonly number[],
  width: number,
  colors: readonly string[],
  dash: number[],
) {
  strokeCurve(ctx, points, colors[0], width, "round");
  // The dashes go over the solid line, so the first colour shows in the gaps. They are stroked
  // without asking for round ends: at width 6, such ends would stretch a dash of 4 to 10 and close
  // the whole period of 9.
  ctx.setLineDash(dash);
  strokeCurve(ctx, points, colors[1], width);
  // The dash pattern is part of the context's state; left set, it would break up the strokes that
  // follow.
  ctx.setLineDash([]);
}

/** Half rings in a row from the outermost. */
function strokeArches(
  ctx: Ctx,
  y: number,
  radii: readonly number[],
  colors: readonly string[],
  width: number,
) {
  // Radii and colours pair up by index, so both lists need the same length. From PI to TAU the
  // ring runs over the top. The rainbow's radii differ by 4, the same as its line width, so its
  // bands touch without a gap.
  radii.forEach((r, k) => {
    strokeEllipse(ctx, 0, y, r, r, colors[k], width, Math.PI, TAU);
  });
}

/**
 * `top` is the height of the ridge above the ground and `eaves` is half the width of the roof, so
 * it must exceed `w / 2` for the roof to overhang. The beach hut's walls reach 15 to each side and
 * its roof 20.
 */
function paintHouse(
  ctx: Ctx,
  w: number,
  h: number,
  top: number,
  wall: string,
  roof: string,
  eaves: number,
): void {
  fillRoundRect(ctx, -w / 2, -h, w, h, 3, wall);
  // The roof starts 2 units below the top of the wall, so no gap shows between them.
  fillPolygon(ctx, [-eaves, 2 - h, 0, -top, eaves, 2 - h], roof);
}

/** A glowing flower, crystal or tree of the magic world; two in five glow, and every one in a sprite. */
function magicHalo(ctx: Ctx, key: string, { p, pulse }: ClassicPose, shape: GlowShape): void {
  // The choice hangs on the prop's fixed phase, so a prop doesn't start or stop glowing from frame
  // to frame. A phase of 1 gives 101, remainder 1, and glows; 0.03 gives 3 and doesn't. Dividing
  // by 0.96, the highest pulse, makes the alpha run from 0.625 to 1.
  if (Math.floor(p * 101) % 5 < 2) drawGlowSilhouette(ctx, key, pulse / 0.96, shape);
}

/** Three stems from one root, each with a shining bulb. */
function paintBulbs(ctx: Ctx, stem: string, bulbs: readonly string[], glow: string, blur: number): void {
  [-11, 0, 11].forEach((x, k) => {
    // The middle bulb stands 8 units above its neighbours.
    const y = k === 1 ? -32 : -24;
    // The control point lies at a fifth of the way out but three fifths of the way up, so a stem
    // leaves the root nearly upright and bends outwards near its bulb.
    strokeCurve(ctx, [0, 0, 0.2 * x, 0.6 * y, x, y], stem, 3, "round");
    // Bulbs take the colours by turns: with two colours the outer pair shares the first and the
    // middle has the second, and with one colour all three match.
    glowing(ctx, glow, blur, () => fillCircle(ctx, x, y, 4.4, bulbs[k % bulbs.length]));
  });
}

// ---------------------------------------------------------------- beaches and jungle

const beach: ClassicGroup = {
  worlds: ["summer", "island"],
  props: {
    surfboard(ctx, { hue }) {
      fillEllipse(ctx, 0, -18, 6, 20, pickByHue(hue, ["#ff5f7e", "#35c8e8", "#ffd33d"]));
      // The stripe keeps inside the board, which reaches from -38 to 2.
      strokeLine(ctx, [0, -35, 0, -1], "#ffffff", 1.6);
    },
    beachhut(ctx) {
      paintHouse(ctx, 30, 23, 40, "#ffcf81", "#ef5d75", 20);
      fillRect(ctx, -5, -13, 10, 13, "#37a8c8");
    },
    tropicalflower: (ctx, { sway }) => drawTropicalFlower(ctx, sway, ["#f05f7f", "#ffd65a", "#f7f1dc"]),
  },
  other: (ctx, { sway }) => drawGenericTree(ctx, "#754522", ["#246f38", "#3f9844", "#69bc50"], sway, false),
};

/**
 * Serves two prop types. The strand of moss is fixed to the wall at both ends; the sway moves just
 * the control point between them, so it bulges without coming loose.
 */
const mossyRuin: ClassicArt = (ctx, { sway }) => {
  fillRoundRect(ctx, -14, -24, 28, 24, 3, "#71846b");
  fillRoundRect(ctx, -10, -20, 9, 6, 2, "#a6b58c");
  fillRoundRect(ctx, 2, -11, 9, 6, 2, "#a6b58c");
  strokeCurve(ctx, [-14, -24, -14 + 20 * sway, -14, -13, -4], "#3f8f43", 2.4, "round");
};

const jungle: ClassicGroup = {
  worlds: ["jungle"],
  props: {
    ruin: mossyRuin,
    stonebridge: mossyRuin,
    bamboo(ctx, { sway }) {
      for (const x of [-7, 0, 7]) {
        const height = x === 0 ? 46 : 53;
        const lean = 30 * sway;
        // The control point sits straight above the root at half height. Height then grows evenly
        // along the curve while the lean grows with its square, so the foot stays upright and the
        // top bends most.
        strokeCurve(ctx, [x, 0, x, -height / 2, x + lean, -height], x === 0 ? "#b3d95f" : "#8dbd47", 5);
        for (const up of [12, 24, 36]) {
          // Finds the stem's x at this height from that square law, so the joints stay on the
          // bending stem. With a lean of 2.4 and a height of 53, the joint at 24 moves by 2.4 *
          // (24 / 53) ** 2, about 0.5.
          const joint = x + lean * (up / height) ** 2;
          strokeLine(ctx, [joint - 2.5, -up, joint + 2.5, -up], "#5f8a34", 1.2);
        }
      }
    },
    vine(ctx, { sway }) {
      // The foot is fixed and the top swings by up to 5.6 units.
      strokeCurve(ctx, [0, 0, -9, -24, 70 * sway, -48], "#4f9b3f", 5, "round");
    },
    giantleaf(ctx, { sway }) {
      for (let k = -2; k <= 2; k++) {
        // Five leaves fan out about the root, from -0.72 to 0.72 radians, and the sway turns the
        // whole fan. Leaves further right lie over those to their left.
        inFrame(ctx, [0, 0, 0.36 * k + 0.6 * sway], () => {
          fillEllipse(ctx, 0, -22, 8, 22, k % 2 === 0 ? "#3f9b3f" : "#1f6b34");
          strokeLine(ctx, [0, -2, 0, -40], "rgba(15,50,20,0.5)", 1);
        });
      }
    },
    orchid: (ctx, { sway }) => drawTropicalFlower(ctx, sway, ["#ff7ad1", "#ffe066", "#c86bff"]),
  },
  other(ctx, { sway }) {
    // The roots sway half as far as the tree and are painted first, so the trunk hides where they
    // meet.
    inFrame(ctx, [0, 0, 0.5 * sway], () => {
      fillCurve(ctx, [-13, 2, -5, -3, -3, -18, 0, -4, 0, 0], "#4a3220");
      fillCurve(ctx, [13, 2, 6, -3, 5, -18, 0, -4, 0, 0], "#4a3220");
    });
    drawGenericTree(ctx, "#5b3d24", ["#12482c", "#22693a", "#4f8e3d"], sway, true);
  },
};

// ---------------------------------------------------------------- magic

/** A leaning shard; `key` names the prop. */
function makeShard(key: string, color: string, glow: string): ClassicArt {
  // One function draws both the shard and its halo, so the two outlines can't drift apart.
  // Changing the points means changing `box` as well: x from -12 to 11 gives the width of 23, y
  // from -43 to 0 the height.
  const draw = (ctx: Ctx) => fillPolygon(ctx, [-9, 0, -12, -22, 3, -43, 11, -20, 8, 0], color);
  const shape: GlowShape = { color: glow, blur: 14.4, box: [-12, -43, 23, 43], draw };
  return (ctx, pose) => {
    // A halo is kept under its key. The two shards glow in different colours, so sharing a key
    // would give the second one the halo of whichever was drawn first.
    magicHalo(ctx, `crystal:${key}`, pose, shape);
    draw(ctx);
  };
}

/**
 * The halo's box has to match what `draw` paints: a dome of radius 13 on a base at -14 reaches
 * from -27 to -14.
 */
const MUSHROOM_CAP: GlowShape = {
  color: "#ff79df",
  blur: 11.5,
  box: [-13, -27, 26, 13],
  draw: (ctx) => fillDome(ctx, 0, -14, 13, 13, "#bb63e8"),
};

function magicPetals(ctx: Ctx, length: number): void {
  // The ring's radius equals half a petal's length, so petals start at the centre and end at twice
  // `length`. The halo's box, four lengths wide, follows from this.
  leafRing(ctx, [0, 0], 6, [length, length], [length, 3.4], ["#e69bff", "#8ff2ff"]);
}

/**
 * The oval is centred at -18 with a half height of 16, so its box runs from -34 to -2.
 */
const RUIN_OVAL: GlowShape = {
  color: "#79fff2",
  blur: 15.4,
  box: [-10, -34, 20, 32],
  draw: (ctx) => fillEllipse(ctx, 0, -18, 10, 16, "#79fff2"),
};

/**
 * The box must hold all five leaf masses. They span x from -24 to 26 and y from -61 to -32; a mass
 * placed beyond the box and its blur margin would have its halo cut off.
 */
const MAGIC_CANOPY: GlowShape = {
  color: "#79fff2",
  blur: 9.6,
  box: [-24, -62, 50, 34],
  draw(ctx) {
    // Later masses lie over earlier ones, so the pale one in the middle stays in front.
    for (const [x, y, rx, ry, color] of [
      [-11, -42, 13, 9, "#7f6bd6"],
      [13, -41, 13, 9, "#a58bff"],
      [-6, -52, 12, 9, "#5fd8c8"],
      [9, -52, 11, 8, "#8ff5e2"],
      [1, -45, 12, 8, "#c9a6ff"],
    ] as const) {
      fillEllipse(ctx, x, y, rx, ry, color);
    }
  },
};

const magic: ClassicGroup = {
  worlds: ["magic"],
  props: {
    crystal: makeShard("crystal", "#69e6ef", "#73fff2"),
    ancientstone: makeShard("ancientstone", "#786ba3", "#c184ff"),
    mushroom(ctx, pose) {
      fillRect(ctx, -3, -16, 6, 16, "#eee7ff");
      // The halo goes over the stem but under the cap, which keeps the cap's own colours clear.
      magicHalo(ctx, "mushroom", pose, MUSHROOM_CAP);
      MUSHROOM_CAP.draw(ctx);
      fillDots(ctx, [-6, -18, 1, -22, 6.4, -17.4], 1.8, "#ffe9ff");
    },
    magicflower(ctx, pose) {
      const { sway, t, p } = pose;
      strokeCurve(ctx, [0, 0, 4, -4, 20 * sway, -8], "#2f6a58", 2, "round");
      // The origin moves to the tip of the stem, so this offset must stay the same as the end of
      // the curve above.
      inFrame(ctx, [20 * sway, -8], () => {
        // The flower opens and closes between 0.2 and 1 of its full size.
        const q = 0.6 + 0.4 * Math.sin(1.2 * t + p);
        // Halos are cached, so their size is rounded to eighths. That makes seven of them, from 2
        // to 8, instead of a new one for each frame. At q = 0.73 the size is 6 and the halo's
        // petals measure 4.5, while the flower itself is drawn at 4.38.
        const size = Math.max(1, Math.round(8 * q));
        const length = (6 * size) / 8;
        // The size belongs in the key, because a key keeps the shape it was first given.
        magicHalo(ctx, `flower:${size}`, pose, {
          color: "#c77dff",
          blur: 13.4,
          box: [-2 * length, -2 * length, 4 * length, 4 * length],
          draw: (halo) => magicPetals(halo, length),
        });
        magicPetals(ctx, 6 * q);
        fillCircle(ctx, 0, 0, 2.4, "#fff6a8");
      });
    },
    ruinarch(ctx, pose) {
      magicHalo(ctx, "ruinarch", pose, RUIN_OVAL);
      fillEllipse(ctx, 0, -18, 10, 16, "rgba(121,255,242,0.35)");
      for (const x of [-17, 10]) fillRect(ctx, x, -34, 7, 34, "#5c4d83");
      // The arch continues the pillars: its middle line at 13.5 with a width of 7 covers 10 to 17,
      // just where they stand.
      strokeArches(ctx, -34, [13.5], ["#5c4d83"], 7);
    },
  },
  other(ctx, pose) {
    inFrame(ctx, [0, 0, pose.sway], () => {
      // Drawn inside the swaying frame, so the halo moves with the crown, and before the trunk, so
      // it stays behind the tree.
      magicHalo(ctx, "canopy", pose, MAGIC_CANOPY);
      const trunk = [0, 0, 9, -12, 0, -22, -8, -32, 2, -42];
      strokeCurve(ctx, trunk, "#3c2a3a", 9, "round");
      strokeCurve(ctx, trunk, "#6b4c62", 4, "round");
      // Comes after the trunk to cover its upper end.
      MAGIC_CANOPY.draw(ctx);
    });
  },
};

// ---------------------------------------------------------------- sunset

const sunset: ClassicGroup = {
  worlds: ["sunset"],
  props: {
    lighthouse(ctx, { t, p }) {
      const swing = Math.sin(0.6 * t + p);
      // The beam is faintest, at 0.18, when it points straight to the right and brightest, at
      // 0.38, at both ends of its swing. It is painted before the tower, which hides where it
      // starts.
      faded(ctx, 0.18 + 0.2 * Math.abs(swing), () => {
        inFrame(ctx, [0, -36, 0.9 * swing], () =>
          fillPolygon(ctx, [0, -2, 70, -11, 70, 11, 0, 2], "#ffe9b0"),
        );
      });
      fillPolygon(ctx, [-9, 0, -6, -42, 6, -42, 9, 0], "#f6eee0");
      // The band follows the taper of the tower, whose half width falls from 9 to 6 over 42 units:
      // 8 at height 14 and about 7.4 at 23.
      fillPolygon(ctx, [-8, -14, -7.4, -23, 7.4, -23, 8, -14], "#ef604f");
      glowing(ctx, "#ffd36b", 18, () => fillRect(ctx, -4, -40, 8, 6, "#ffe997"));
      fillPolygon(ctx, [-8, -42, 0, -50, 8, -42], "#ef604f");
    },
    pier(ctx) {
      // The posts come first, so the deck covers their tops.
      for (const x of [-12, -4, 4, 12]) strokeLine(ctx, [x, -6, x, 5], "#6d4638", 3);
      fillRect(ctx, -18, -11, 36, 9, "#875d4c");
    },
    coastalhouse(ctx) {
      paintHouse(ctx, 28, 23, 38, "#f8bd81", "#83548d", 18);
      for (const x of [-9, 3]) fillRect(ctx, x, -15, 6, 6, "#ffe6a5");
    },
    cliffrock(ctx) {
      fillPolygon(ctx, [-16, 0, -12, -19, -1, -29, 10, -21, 16, 0], "#7c6a74");
      // The lit face shares three corners with the outline, so moving one of those means moving it
      // in both lists.
      fillPolygon(ctx, [-12, -19, -1, -29, 1, -14, -8, -8], "#f5b47c");
    },
    lantern(ctx, { pulse }) {
      strokeLine(ctx, [0, 0, 0, -30, 9, -30], "#5d4436", 3);
      // The blur breathes with the pulse, from 8.4 to about 13.4, while the lamp keeps its size.
      glowing(ctx, "#ffcf6b", 14 * pulse, () => fillEllipse(ctx, 9, -24, 4, 5, "#ffe6a0"));
    },
    sunsetpalm(ctx, { sway }) {
      inFrame(ctx, [0, 0, 0.8 * sway], () => {
        strokeCurve(ctx, [0, 0, 7, -24, 2, -44], "#4a3126", 8, "round");
        strokeCurve(ctx, [0, 0, 7, -24, 2, -44], "#7d523a", 4, "round");
        for (let k = 0; k < 6; k++) {
          // Subtracting 2.5 centres six fronds about the vertical, at -1.5, -0.9, -0.3, 0.3, 0.9
          // and 1.5 radians, so none stands quite upright.
          inFrame(ctx, [2, -44, 0.6 * (k - 2.5)], () => {
            // A frond reaches 2 units past the point it turns about, so the fronds overlap there,
            // and the nut drawn last covers the joint.
            fillEllipse(ctx, 0, -13, 5, 15, k % 2 === 0 ? "#2f5f4a" : "#4a7d54");
          });
        }
        fillCircle(ctx, 2, -43, 3.4, "#c98a4b");
      });
    },
  },
  other: (ctx, { sway }) => drawGenericTree(ctx, "#6b402c", ["#294f3b", "#47755a", "#76966a"], sway, false),
};

// ---------------------------------------------------------------- volcano

const lavavent: ClassicArt = (ctx, { t, p, pulse }) => {
  fillEllipse(ctx, 0, -3, 16, 9, "#25232a");
  glowing(ctx, "#ff5c25", 16 * pulse, () => {
    fillEllipse(ctx, 0, -4, 9, 4, "#ff8a24");
    // The remainder makes the spark climb from -12 to -28 and start again at the bottom. At 12
    // units per second a climb takes 4/3 seconds; the phase shifts the start for each vent.
    fillCircle(ctx, 3 * Math.sin(2 * t + p), -12 - ((12 * t + 9 * p) % 16), 2.4, "#ffd94a");
  });
};

/**
 * Three puffs one above the other, larger and higher with k: at -34, -43 and -52 with radii 7, 9
 * and 11. Their drift uses the clock without the prop's phase, so smoke from several props moves
 * in step.
 */
function drawSmoke(ctx: Ctx, { t }: ClassicPose): void {
  for (let k = 0; k < 3; k++) {
    fillCircle(ctx, 6 * Math.sin(t + k), -34 - 9 * k, 7 + 2 * k, "rgba(211,195,203,0.25)");
  }
}

const volcano: ClassicGroup = {
  worlds: ["volcano"],
  props: {
    lavavent,
    crater(ctx, { pulse }) {
      fillEllipse(ctx, 0, -3, 21, 12, "#25232a");
      glowing(ctx, "#ff5c25", 16 * pulse, () => fillEllipse(ctx, 0, -4, 13, 6, "#ff8a24"));
    },
    smoketower(ctx, pose) {
      fillRoundRect(ctx, -10, -26, 20, 26, 4, "#39343b");
      // The smoke comes last, so it veils the top of the tower.
      drawSmoke(ctx, pose);
    },
    volcanicruin(ctx, pose) {
      for (const x of [-13, 6]) fillRect(ctx, x, -24, 7, 24, "#39343b");
      // The lintel is laid over the pillars' tops and overhangs them by 2 units on both sides.
      fillRect(ctx, -15, -29, 30, 6, "#39343b");
      drawSmoke(ctx, pose);
    },
    glowrock(ctx, { pulse }) {
      fillPolygon(ctx, [-14, 0, -11, -13, -1, -20, 10, -13, 14, 0], "#2c272f");
      glowing(ctx, "#ff7737", 14 * pulse, () =>
        strokeLine(ctx, [-5, -14, 0, -9, -2, -5, 5, -1], "#ff9a3d", 2),
      );
    },
  },
  other(ctx) {
    fillPolygon(ctx, [-13, 0, -10, -15, 0, -20, 10, -13, 13, 0], "#2f2b34");
    fillPolygon(ctx, [-10, -15, 0, -20, 2, -9, -7, -5], "#4a4350");
  },
};

// ---------------------------------------------------------------- clouds

const cloud: ClassicGroup = {
  worlds: ["cloud"],
  props: {
    windmill(ctx, { t, p }) {
      fillRoundRect(ctx, -8, -30, 16, 30, 4, "#f5debc");
      // The sails turn about the hub by 0.7 radians per second, a full turn in about 9 seconds.
      // The phase gives each mill its own starting angle.
      inFrame(ctx, [0, -28, 0.7 * t + p], () => {
        strokeLines(
          ctx,
          [
            [-20, 0, 20, 0],
            [0, -20, 0, 20],
          ],
          "#cf76a8",
          5,
        );
      });
    },
    balloon(ctx, { hue, t, p }) {
      inFrame(ctx, [0, 5 * Math.sin(t + p)], () => {
        // The ropes come before the balloon and basket, which hide their ends.
        strokeLines(
          ctx,
          [
            [-8, -24, -4, -10],
            [8, -24, 4, -10],
          ],
          "#836c78",
          1,
        );
        fillEllipse(ctx, 0, -34, 13, 18, pickByHue(hue, ["#ff81be", "#7ee4ff", "#ffd75b"]));
        fillRoundRect(ctx, -5, -11, 10, 8, 2, "#bc865d");
      });
    },
    rainbowarch: (ctx) =>
      strokeArches(ctx, 0, [19, 15, 11, 7], ["#ff6e9c", "#ffd85d", "#70e59a", "#76cfff"], 4),
    cloudhouse(ctx) {
      // The puffs are drawn first and the house is raised by 6, so it seems to stand in the cloud.
      for (const x of [-13, 0, 13]) fillCircle(ctx, x, -3, 9, "rgba(255,255,255,0.9)");
      inFrame(ctx, [0, -6], () => {
        paintHouse(ctx, 24, 18, 32, "#fff2f8", "#7fd0ff", 16);
        fillRoundRect(ctx, -4, -10, 8, 10, 3, "#ffb7dc");
      });
    },
    floatingrock(ctx, { t, p }) {
      inFrame(ctx, [0, 4 * Math.sin(1.1 * t + p)], () => {
        fillPolygon(ctx, [-16, -20, 16, -20, 6, -6, 0, 0, -7, -7], "#9db6c9");
        fillEllipse(ctx, 0, -20, 16, 5, "#a0e6a0");
      });
    },
    skyflower(ctx, { sway, t, p }) {
      strokeCurve(ctx, [0, 0, -5, -16, 30 * sway, -32], "#67b678", 3, "round");
      // The blossom turns about the tip of the stem, whose end uses the same `30 * sway`.
      inFrame(ctx, [30 * sway, -32, 0.4 * t + p], () => {
        leafRing(ctx, [0, 0], 7, [8, 8], [9, 4.5], ["#ffc0e4", "#c9e9ff"]);
        fillCircle(ctx, 0, 0, 4, "#fff3a1");
      });
    },
  },
  other: (ctx, { sway }) => drawGenericTree(ctx, "#835c3d", ["#3f825a", "#69ad78", "#a2cf8b"], sway, true),
};

// ---------------------------------------------------------------- candy

const SPIRAL = Array.from({ length: 40 }, (_, k) => [
  0.28 * k * Math.cos(0.32 * k),
  0.28 * k * Math.sin(0.32 * k),
]).flat();

const candy: ClassicGroup = {
  worlds: ["candy"],
  props: {
    lollipop(ctx, { hue, sway, t, p }) {
      strokeLine(ctx, [0, 0, 8 * sway, -26], "#fff6e2", 4, "round");
      inFrame(ctx, [8 * sway, -34, 0.6 * t + p], () => {
        fillCircle(ctx, 0, 0, 11, "#fff3f8");
        // The spiral is built once when the module loads and shared by all lollipops. Its last
        // point lies at 0.28 * 39 = 10.92 from the centre, just within the disc's radius of 11,
        // after about two turns.
        strokeLine(ctx, SPIRAL, pickByHue(hue, ["#ff5fa9", "#ffd23f", "#7ce0ff"]), 3.4, "round");
      });
    },
    candycane(ctx) {
      // Points alternate between ends and controls. A control midway on a straight line, as at
      // -15, keeps that stretch straight; those at the two upper corners bend the hook.
      const cane = [-4, 0, -4, -15, -4, -30, -4, -39, 4, -39, 11, -39, 11, -30];
      dashedCurve(ctx, cane, 6, ["#fff4f8", "#ff4f92"], [4, 5]);
    },
    chocolateblock(ctx) {
      fillRoundRect(ctx, -15, -18, 30, 18, 3, "#6b3b1f");
      fillRoundRect(ctx, -15, -18, 30, 9, 3, "#8a5029");
      strokeLines(
        ctx,
        [
          [-5, -17, -5, -1],
          [5, -17, 5, -1],
        ],
        "#4f2a14",
        1.4,
      );
    },
    candyhouse(ctx) {
      paintHouse(ctx, 28, 22, 38, "#ffe9c2", "#ff7ab8", 19);
      // Icing drops along the lower edge of the roof, which paintHouse puts at 2 - 22 = -20. Six
      // of them fit, from -15 to 15.
      for (let x = -15; x <= 15; x += 6) fillCircle(ctx, x, -20, 3.2, "#fffdf5");
      fillRoundRect(ctx, -4, -12, 8, 12, 3, "#7ce0ff");
      fillDots(ctx, [-9, -9, 9, -9], 2.6, "#ffd23f");
    },
    cupcaketower(ctx, { pulse }) {
      fillPolygon(ctx, [-13, -14, 13, -14, 9, 0, -9, 0], "#e8b077");
      // The folds spread by a factor of 1.3 towards the top, as the paper case widens upwards.
      for (const x of [-6, -2, 2, 6]) strokeLine(ctx, [1.3 * x, -13, x, -1], "rgba(140,80,40,0.4)", 1);
      for (const [y, rx] of [
        [-16, 14],
        [-22, 10],
        [-28, 6],
      ]) {
        // The tiers go from the bottom up, so each narrower one lies on the one below.
        fillEllipse(ctx, 0, y, rx, 5, "#fff0f7");
      }
      glowing(ctx, "#ff5fa9", 12 * pulse, () => fillCircle(ctx, 0, -34, 3.4, "#ff4f7e"));
    },
    gummybush(ctx, { hue }) {
      faded(ctx, 0.85, () => {
        // One colour is picked for all three balls, so they read as a single bush.
        const color = pickByHue(hue, ["#7ce0ff", "#8bef9f", "#ff8fc4"]);
        fillCircle(ctx, -7, -7, 8, color);
        fillCircle(ctx, 7, -7, 8, color);
        fillCircle(ctx, 0, -12, 9, color);
        fillEllipse(ctx, -3, -15, 3.4, 2, "rgba(255,255,255,0.8)", -0.5);
      });
    },
  },
  other(ctx, { sway }) {
    inFrame(ctx, [0, 0, sway], () => {
      // The striped trunk is drawn before the crown, which hides its upper end.
      dashedCurve(ctx, [0, 0, 3, -17, 0, -34], 8, ["#c2763f", "#ffd9a8"], [4, 5]);
      fillCircle(ctx, -10, -38, 12, "#ff8fc4");
      fillCircle(ctx, 11, -39, 11, "#ffc3e4");
      fillCircle(ctx, 0, -48, 12, "#fff0f7");
      fillDots(ctx, [-9, -42, 3, -50, 12, -37], 1.8, "#ffd23f");
    });
  },
};

// ---------------------------------------------------------------- amusement park

/** `balloons` bob over the booth's roof. */
function makeBooth(awning: string, balloons: readonly string[] = []): ClassicArt {
  // The clock and phase move just the balloons; a booth without any stands still.
  return (ctx, { t, p }) => {
    balloons.forEach((color, k) => {
      // The spacing suits three balloons, at -8, 0 and 8, with the middle one raised by 5. A
      // fourth would go to 16, off centre.
      const x = 8 * (k - 1);
      const y = -47 + 2 * Math.sin(t + p) - (k === 1 ? 5 : 0);
      // The strings start at -26, behind the awning, which is painted over them afterwards.
      strokeLine(ctx, [0, -26, x, y], "#8d9ab8", 0.8);
      fillEllipse(ctx, x, y, 4.6, 5.6, color);
    });
    fillRect(ctx, -13, -24, 26, 24, "#f6f1e6");
    fillRect(ctx, -16, -30, 32, 8, awning);
    // White stripes 4 wide with gaps of 4 let the awning's colour show between them.
    for (const x of [-12, -4, 4, 12]) fillRect(ctx, x - 2, -30, 4, 8, "#ffffff");
    fillRect(ctx, -14, -12, 28, 4, "#3d4b6b");
  };
}

const CABINS = ["#ff4d6d", "#4dc3ff", "#ffd45c", "#68e08a"];

const park: ClassicGroup = {
  worlds: ["park"],
  props: {
    ferriswheel(ctx, { t, p }) {
      strokeLine(ctx, [-15, 0, 0, -34, 15, 0], "#5b6b8c", 4);
      strokeEllipse(ctx, 0, -34, 26, 26, "#ffd45c", 3);
      for (let k = 0; k < 8; k++) {
        // A quarter radian per second makes a turn in about 25 seconds. Cabins k and k + 4 face
        // each other and share a colour, as there are four colours for eight cabins.
        const angle = 0.25 * t + p + (k * TAU) / 8;
        // The position is worked out instead of turning the frame, so the cabins stay upright as
        // the wheel goes round.
        const [x, y] = [26 * Math.cos(angle), -34 + 26 * Math.sin(angle)];
        strokeLine(ctx, [0, -34, x, y], "#e9eef8", 1.4);
        fillRoundRect(ctx, x - 4, y - 1, 8, 7, 2, CABINS[k % 4]);
      }
    },
    rollercoaster(ctx, { t, p }) {
      for (const x of [-24, -8, 8, 24]) strokeLine(ctx, [x, 0, x, -15], "#8d9ab8", 3);
      const track = [-28, -10, -14, -34, 0, -22, 13, -10, 28, -16];
      strokeCurve(ctx, track, "#ff4d6d", 5, "round");
      strokeCurve(ctx, track, "#ffe483", 1.6, "round");
      // Maps the sine to 0..1, so the car runs to the right and back again.
      const r = (Math.sin(0.7 * t + p) + 1) / 2;
      // The car has an arc of its own, from y = -16 at both ends to -30 in the middle. It isn't
      // read from `track`, so a change to the rails needs one here too.
      fillRoundRect(ctx, -31 + 46 * r, -16 - 14 * Math.sin(Math.PI * r), 10, 6, 2, "#2f3b57");
    },
    carousel(ctx, { t, p }) {
      fillEllipse(ctx, 0, -3, 22, 7, "#f4e2c8");
      for (const x of [-15, 0, 15]) strokeLine(ctx, [x, -4, x, -30], "#c9b48f", 2);
      fillEllipse(ctx, 12 * Math.sin(0.8 * t + p), -14, 6, 4, "#ffd45c");
      fillPolygon(ctx, [-23, -29, 0, -44, 23, -29], "#ff6f91");
      // Six pennants 8 wide meet edge to edge and cover -24 to 24, a little more than the roof.
      for (let x = -20; x <= 20; x += 8) fillPolygon(ctx, [x - 4, -29, x + 4, -29, x, -23], "#fff4e2");
    },
    ticketbooth: makeBooth("#ff8f6b"),
    foodstand: makeBooth("#ffd45c"),
    balloonstand: makeBooth("#9fe0ff", ["#ff4d6d", "#4dc3ff", "#ffd45c"]),
  },
  other(ctx, { pulse }) {
    strokeCurve(ctx, [-16, -27, 0, -17, 16, -27], "rgba(255,228,131,0.8)", 1.4);
    strokeLine(ctx, [0, 0, 0, -32], "#4b5878", 3);
    glowing(ctx, "#ffe483", 12 * pulse, () => fillCircle(ctx, 0, -35, 5, "#fff3bd"));
  },
};

// ---------------------------------------------------------------- ice

function makeIceShard(color: string, height: number): ClassicArt {
  return (ctx) => {
    faded(ctx, 0.9, () => {
      // The shoulders scale with the height and the base stays 18 wide. At height 30 they sit at
      // -18 and -15, at 46 at -27.6 and -23.
      fillPolygon(ctx, [-9, 0, -7, -0.6 * height, 1, -height, 8, -0.5 * height, 9, 0], color);
      fillPolygon(ctx, [-5, -4, -4, -0.58 * height, 1, -height, 0, -8], "#ffffff");
    });
  };
}

const ice: ClassicGroup = {
  worlds: ["ice"],
  props: {
    icecastle(ctx, { pulse }) {
      fillRect(ctx, -20, -34, 40, 34, "#dcefff");
      fillRect(ctx, -20, -30, 40, 5, "#bcdcf6");
      for (const [x, height] of [
        [-18, 52],
        [0, 62],
        [18, 52],
      ]) {
        // The upper 12 units of a tower are its roof. For a height of 62 the wall ends at -50 and
        // the tip at -62.
        fillRect(ctx, x - 6, 12 - height, 12, height - 12, "#eaf6ff");
        fillPolygon(ctx, [x - 8, 12 - height, x, -height, x + 8, 12 - height], "#8fd0f2");
      }
      // The gate comes after the towers, since the middle one would otherwise cover it.
      glowing(ctx, "#7fe6ff", 12 * pulse, () => fillRoundRect(ctx, -5, -14, 10, 14, 4, "#a8ecff"));
    },
    icespire: makeIceShard("#bfe6ff", 46),
    crystalice: makeIceShard("#8fe0ff", 30),
    igloo(ctx) {
      fillDome(ctx, 0, 0, 18, 18, "#f2fbff");
      strokeEllipse(ctx, 0, 0, 12, 12, "#c5deef", 1, Math.PI, TAU);
      // The joints stop just inside the dome, whose half width is about 17.3 at height 5 and 14.2
      // at height 11.
      strokeLines(
        ctx,
        [
          [-17, -5, 17, -5],
          [-14, -11, 14, -11],
        ],
        "#c5deef",
        1,
      );
      // The doorway is drawn last and hides the lower joint where they cross.
      fillDome(ctx, 0, 0, 6, 9, "#2c4d78");
    },
    frozenfall(ctx, { t, p }) {
      fillRoundRect(ctx, -12, -34, 24, 34, 4, "#a6dcf7");
      // The streaks shimmer between 0.43 and 0.67 of full strength without moving.
      faded(ctx, 0.55 + 0.12 * Math.sin(1.2 * t + p), () => {
        strokeLines(
          ctx,
          [
            [-6, -30, -6, -5],
            [0, -32, 0, -3],
            [6, -29, 6, -6],
          ],
          "#eafaff",
          2,
        );
      });
      fillEllipse(ctx, 0, 0, 15, 4, "#ffffff");
    },
    snowrock(ctx) {
      fillPolygon(ctx, [-14, 0, -10, -14, 1, -19, 11, -12, 14, 0], "#8fa4bd");
      fillCurve(
        ctx,
        [-11, -11, -8, -20, 1, -20, 10, -19, 12, -10, 4, -14, 0, -10, -5, -14, -11, -11],
        "#f4fbff",
      );
    },
  },
  other(ctx, { sway }) {
    inFrame(ctx, [0, 0, 0.5 * sway], () => {
      fillRect(ctx, -3, -10, 6, 10, "#5d4530");
      for (const [y, half] of [
        [-8, 17],
        [-21, 13],
        [-33, 9],
      ]) {
        // Tiers go from the lowest up, so each overlaps the one below. They are all 20 high and
        // get narrower.
        fillPolygon(ctx, [-half, y, 0, y - 20, half, y], "#2f6b52");
        // Halfway up a tier its side has come in to half its width, so the corners of the snow lie
        // exactly on the edges.
        fillPolygon(ctx, [-half / 2, y - 10, 0, y - 20, half / 2, y - 10, 0, y - 7], "#f4fbff");
      }
    });
  },
};

// ---------------------------------------------------------------- under water

/** How far the current turns what grows there, in radians. */
function drift({ t, p }: ClassicPose): number {
  // Twice the reach of the common sway and slower, about 7 seconds for a full swing. It replaces
  // `sway` for the plants that use it.
  return 0.16 * Math.sin(0.9 * t + p);
}

const underwater: ClassicGroup = {
  worlds: ["underwater"],
  props: {
    sunkenship(ctx) {
      // Tilts the wreck by about 9 degrees. All its parts share the frame, so they stay fitted
      // together.
      inFrame(ctx, [0, 0, -0.16], () => {
        strokeLine(ctx, [2, -14, 5, -32], "#7d5a37", 3);
        strokeCurve(ctx, [5, -30, 14, -24, 20, -14], "#9fd8c0", 1.2);
        fillCurve(ctx, [-24, -16, -20, 2, -8, 2, 6, 2, 14, 2, 22, 0, 24, -16], "#6b4a2c");
        fillRect(ctx, -24, -17, 48, 4, "#4e341e");
        fillDots(ctx, [-11, -7, 0, -7, 11, -7], 2.4, "#3f8f7a");
      });
    },
    coral(ctx, pose) {
      const color = pickByHue(pose.hue, ["#ff8f5a", "#ff6fa5", "#ffd06b", "#8f7dff"]);
      inFrame(ctx, [0, 0, drift(pose)], () => {
        for (const branch of [
          [0, 0, -4, -14, -13, -22],
          [0, 0, 1, -16, 0, -30],
          [0, 0, 5, -12, 13, -19],
        ]) {
          // A branch is stroked twice on the same points, the thin pale line giving it a rounded
          // look.
          strokeCurve(ctx, branch, color, 6, "round");
          strokeCurve(ctx, branch, "rgba(255,255,255,0.35)", 2, "round");
        }
      });
    },
    seaweed(ctx, pose) {
      const wave = 44 * drift(pose);
      for (const x of [-7, 0, 7]) {
        // The middle and the tip move in opposite directions, which gives the S bend. The outer
        // strands end at -29, 7 units lower than the middle one.
        strokeCurve(ctx, [x, 0, x - wave, -18, x + wave, -36 + Math.abs(x)], "#2f9a6b", 5, "round");
      }
    },
    reefcolumn(ctx) {
      fillRect(ctx, -7, -38, 14, 36, "#cbb98d");
      for (const y of [-42, -5]) fillRoundRect(ctx, -11, y, 22, 6, 2, "#b6a377");
      fillEllipse(ctx, -3, -16, 4, 7, "#3f8f7a", 0.3);
    },
    urchinrock(ctx) {
      fillDome(ctx, 0, 0, 15, 12, "#4c5f6b");
      for (let k = 0; k < 9; k++) {
        // Nine spines take eight equal steps from left over the top to right; the fifth points
        // straight up, to -22.
        const angle = Math.PI + (k * Math.PI) / 8;
        strokeLine(ctx, [0, -9, 13 * Math.cos(angle), -9 + 13 * Math.sin(angle)], "#2b2b4a", 1.6, "round");
      }
    },
    bubblevent(ctx, { t, p }) {
      fillPolygon(ctx, [-12, 0, -6, -10, 6, -10, 12, 0], "#8b7a55");
      faded(ctx, 0.6, () => {
        for (let k = 0; k < 4; k++) {
          // Bubbles rise from 6 to 42 at 14 units per second and then start again. The offset of 9
          // is a quarter of the span of 36, so the four stay evenly spaced.
          const up = 6 + ((14 * t + 12 * p + 9 * k) % 36);
          const r = 2 + 0.6 * k;
          strokeEllipse(ctx, 3 * Math.sin(2 * k), -up, r, r, "#dffcff", 1);
        }
      });
    },
  },
  other(ctx) {
    fillDome(ctx, 0, 0, 13, 13, "#ffe3d0");
    for (let k = -3; k <= 3; k++) {
      // Ribs fan out to 1.26 radians on both sides of upright and, at a length of 12, end within
      // the shell's radius of 13.
      const angle = 0.42 * k;
      strokeLine(ctx, [0, 0, 12 * Math.sin(angle), -12 * Math.cos(angle)], "rgba(190,120,120,0.45)", 1.2);
    }
  },
};

// ---------------------------------------------------------------- space

const space: ClassicGroup = {
  worlds: ["space"],
  props: {
    spacestation(ctx, { pulse }) {
      for (const side of [-1, 1]) {
        strokeLine(ctx, [20 * side, -14, 30 * side, -14], "#8fa3d0", 3);
        // A rectangle starts at its left edge, so the two sides need different values: -42 to -30
        // on the left mirrors 30 to 42 on the right.
        fillRect(ctx, side < 0 ? -42 : 30, -23, 12, 18, "#2b3557");
      }
      fillRoundRect(ctx, -13, -38, 26, 16, 5, "#5f74a8");
      // The body covers the inner ends of both arms, so it has to come after them.
      fillRoundRect(ctx, -22, -26, 44, 26, 6, "#40507a");
      glowing(ctx, "#7cf3ff", 14 * pulse, () => {
        for (const x of [-14, -3, 8]) fillRect(ctx, x, -16, 6, 5, "#9df7ff");
      });
    },
    rocketpad(ctx, { pulse }) {
      fillEllipse(ctx, 0, -2, 20, 7, "#39456b");
      fillPolygon(ctx, [-7, -18, -14, -3, -5, -7, 5, -7, 14, -3, 7, -18], "#ff9d3d");
      fillCurve(ctx, [-7, -6, -11, -32, 0, -46, 11, -32, 7, -6], "#e8eefb");
      glowing(ctx, "#7cf3ff", 10 * pulse, () => fillCircle(ctx, 0, -26, 3.4, "#9df7ff"));
    },
    energypylon(ctx, { pulse }) {
      strokeLine(ctx, [-11, 0, 0, -32, 11, 0], "#5c6c9e", 4);
      // At height 11 the legs stand about 7.2 from the middle, so the crossbar just meets them.
      strokeLine(ctx, [-7, -11, 7, -11], "#5c6c9e", 2.4);
      // The ring's lowest point is at -39 + 7 = -32, where the legs meet.
      glowing(ctx, "#7cf3ff", 16 * pulse, () => strokeEllipse(ctx, 0, -39, 7, 7, "#7cf3ff", 3));
    },
    satellitedish(ctx, { t, p }) {
      strokeLine(ctx, [0, 0, 0, -22], "#3c4a72", 4);
      // The dish nods between -0.7 and -0.3 radians about the top of its mast.
      inFrame(ctx, [0, -25, -0.5 + 0.2 * Math.sin(0.3 * t + p)], () => {
        fillEllipse(ctx, 0, 0, 17, 9, "#dfe7fb");
        fillEllipse(ctx, 0, -1.4, 12, 5.6, "#9fb0dc");
      });
    },
    sciplatform(ctx, { t, p, pulse }) {
      inFrame(ctx, [0, 3 * Math.sin(1.1 * t + p)], () => {
        fillEllipse(ctx, 0, -10, 21, 7, "#4c5c85");
        glowing(ctx, "#7cf3ff", 12 * pulse, () => fillRoundRect(ctx, -14, -8, 28, 2.6, 1.3, "#7cf3ff"));
      });
    },
    moonrock(ctx) {
      fillCurve(ctx, [-14, 0, -15, -14, 0, -18, 15, -15, 14, 0], "#7c88a6");
      fillEllipse(ctx, -4, -9, 4, 2.6, "#616d8c");
      fillEllipse(ctx, 6, -5, 2.8, 1.8, "#616d8c");
    },
  },
  other(ctx, { sway, pulse }) {
    inFrame(ctx, [0, 0, 0.7 * sway], () => paintBulbs(ctx, "#3f8f8a", ["#ffc27a"], "#ff9d3d", 10 * pulse));
  },
};

// ---------------------------------------------------------------- cemetery and dark castle

const graveyard: ClassicGroup = {
  worlds: ["cemetery", "darkcastle"],
  props: {
    cryptgate(ctx, { pulse }) {
      for (const x of [-17, 10]) fillRect(ctx, x, -32, 7, 32, "#6a6478");
      fillPolygon(ctx, [-20, -31, 0, -44, 20, -31], "#6a6478");
      // The glow comes before the bars, which then stand dark against it.
      glowing(ctx, "#c9ffb8", 14 * pulse, () => fillEllipse(ctx, 0, -15, 5, 8, "#d8ffcb"));
      for (const x of [-6, 0, 6]) strokeLine(ctx, [x, -30, x, 0], "#39344a", 2);
    },
    gravestone(ctx, { hue }) {
      // Here `hue` sets a fixed lean, not a colour: 0 gives -0.125 radians, 0.5 stands straight
      // and 1 gives 0.125.
      inFrame(ctx, [0, 0, (hue - 0.5) * 0.25], () => {
        fillRect(ctx, -8, -14, 16, 14, "#9a94ab");
        // The rounded top starts half a unit below the slab's upper edge, so no seam shows.
        fillDome(ctx, 0, -13.5, 8, 8, "#9a94ab");
        strokeLines(
          ctx,
          [
            [-4, -14, 4, -14],
            [-4, -10, 4, -10],
          ],
          "#6f6982",
          1.2,
        );
      });
      // The grass is outside the leaning frame, so it stays upright whatever the stone does.
      strokeLines(
        ctx,
        [
          [-9, 1, -11, -4],
          [-7, 1, -7, -5],
          [-5, 1, -3, -3],
        ],
        "#41603f",
        1.6,
      );
    },
    lanternpost(ctx, { pulse }) {
      strokeLine(ctx, [0, 0, 0, -34, 10, -34], "#3d3850", 3);
      glowing(ctx, "#ffd98a", 16 * pulse, () => fillEllipse(ctx, 10, -28, 4, 5, "#ffe9b5"));
    },
    ruinwall(ctx) {
      for (const [x, height] of [
        [-19, 16],
        [-6, 23],
        [7, 13],
      ]) {
        // The blocks are 12 wide and start 13 apart, which leaves a joint of 1; the uneven heights
        // make the broken top.
        fillRect(ctx, x, -height, 12, height, "#5d5870");
        fillRect(ctx, x, -height, 12, 4, "#454055");
      }
      fillEllipse(ctx, -11, -4, 6, 3, "#4f7a4b");
    },
    pumpkinpatch(ctx) {
      for (const [x, y, r] of [
        [-10, -6, 8],
        [9, -6, 7],
        [0, -4, 9],
      ]) {
        // The stem starts inside the pumpkin, whose body is painted next and hides that end. The
        // middle pumpkin comes last and stands in front.
        strokeLine(ctx, [x, y - 0.7 * r, x + 1.4, y - 1.3 * r], "#4f7a4b", 2.4, "round");
        fillEllipse(ctx, x, y, r, 0.8 * r, "#e8792c");
        // Narrower ellipses of the same height show as two pairs of curved ribs.
        for (const rib of [0.2, 0.6]) strokeEllipse(ctx, x, y, rib * r, 0.8 * r, "rgba(140,60,10,0.45)", 1);
      }
    },
    fogstone(ctx, { t, p }) {
      fillCurve(ctx, [-10, 0, -12, -24, 0, -27, 12, -24, 10, 0], "#575269");
      // The mist lies over the stone's foot and varies between 0.14 and 0.3 in strength.
      faded(ctx, 0.22 + 0.08 * Math.sin(0.8 * t + p), () => fillEllipse(ctx, 0, -4, 22, 7, "#dfe6ff"));
    },
  },
  other(ctx, { sway, pulse }) {
    inFrame(ctx, [0, 0, 0.6 * sway], () => {
      strokeCurve(ctx, [0, 0, 6, -16, -1, -26, -5, -36, 2, -46], "#3a3040", 8, "round");
      strokeCurve(ctx, [1, -24, 8, -32, 17, -36], "#3a3040", 4, "round");
      strokeCurve(ctx, [-1, -32, -9, -36, -15, -45], "#3a3040", 4, "round");
      // The two lights are inside the swaying frame, so they stay on the trunk.
      glowing(ctx, "#c9ffb8", 12 * pulse, () => fillDots(ctx, [0, -20, 5, -20], 1.5, "#d8ffcb"));
    });
  },
};

// ---------------------------------------------------------------- everywhere else

const elsewhere: ClassicGroup = {
  props: {
    energycrystal(ctx, { pulse }) {
      glowing(ctx, "#4dffff", 18 * pulse, () =>
        fillPolygon(ctx, [-9, -4, -7, -24, 1, -42, 9, -22, 7, -2], "#5861c4"),
      );
    },
    portal(ctx, { pulse }) {
      // Centred at -25 with a half height of 25, so the ring stands on the ground.
      glowing(ctx, "#ff55dc", 18 * pulse, () => strokeEllipse(ctx, 0, -25, 15, 25, "#ff72e2", 5));
    },
    futuredome(ctx, { pulse }) {
      fillDome(ctx, 0, -6, 19, 21, "#6be5eb");
      // The base overlaps the dome's lower edge by 1 unit.
      fillRoundRect(ctx, -22, -7, 44, 7, 2, "#404071");
      glowing(ctx, "#64faff", 12 * pulse, () => fillRoundRect(ctx, -5, -17, 10, 14, 4, "#d9ffff"));
    },
    cosmicrock(ctx, { t, p, pulse }) {
      inFrame(ctx, [0, 3 * Math.sin(1.4 * t + p)], () => {
        // The last point repeats the first, because the outline is stroked as an open line and
        // would otherwise lack its final side.
        const rock = [-14, -6, -9, -19, 3, -22, 14, -12, 8, -1, -6, 0, -14, -6];
        fillPolygon(ctx, rock, "#2b2b55");
        faded(ctx, 0.5 + 0.4 * pulse, () => strokeLine(ctx, rock, "#64faff", 1.4, "round"));
      });
    },
  },
  other(ctx, { sway, pulse }) {
    inFrame(ctx, [0, 0, 1.4 * sway], () => {
      paintBulbs(ctx, "#3c8f7f", ["#ff8ae4", "#64faff"], "#ff59d6", 12 * pulse);
    });
  },
};

/** The first that serves a world counts. */
export const CLASSIC_GROUPS: readonly ClassicGroup[] = [
  beach,
  jungle,
  magic,
  sunset,
  volcano,
  cloud,
  candy,
  park,
  ice,
  underwater,
  space,
  graveyard,
  elsewhere,
];

/** Draws a prop with its foot at the origin, in the manner of its world. */
export function drawWorldProp(ctx: Ctx, worldId: string, type: string, pose: ClassicPose): void {
  // `elsewhere` names no worlds and so matches whatever is left, which is why the `!` holds. It
  // must stay last: a group placed after it would never be reached.
  const { props, other } = CLASSIC_GROUPS.find(({ worlds }) => !worlds || worlds.includes(worldId))!;
  // A plain lookup would find inherited names. For "constructor" it would yield Object's own
  // function instead of the group's `other`.
  const paint = Object.hasOwn(props, type) ? props[type] : other;
  paint(ctx, pose);
}
