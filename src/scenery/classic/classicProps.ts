/**
 * Draws any prop with a few plain shapes, moved by the clock. It stands in for art that a prop lacks, in its sprite
 * or, for a prop without a sprite, in the running match. Every prop that the worlds place has art of its own, so this
 * shows only while a new one is being made. It has nothing to do with the classic mode.
 */
import { TAU } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import type { DecoItem } from "../../sim/types";
import {
  fillCircle,
  fillCurve,
  fillDome,
  fillEllipse,
  fillPolygon,
  fillRect,
  fillRoundRect,
  inFrame,
  pickByHue,
  strokeCurve,
  strokeLine,
} from "../kit";
import { setFallbackPropPainter } from "../propSprites";
import { duringPropPass, softShadow } from "../softShadow";
import type { Ctx } from "../types";
import { drawClassicTree, leafRing } from "./classicShapes";
import { type ClassicPose, drawWorldProp } from "./classicThemed";

// ---------------------------------------------------------------- props of every world

type ClassicPainter = (ctx: Ctx, pose: ClassicPose, worldId: string) => void;

/**
 * The third colour also paints the highlight on the crown, so a list needs at least three.
 */
function treeLeaves(worldId: string): readonly string[] {
  if (worldId === "sunset") return ["#315f42", "#4f8153", "#77a35f"];
  if (worldId === "cloud") return ["#397b55", "#5da66d", "#8bc77b"];
  return ["#226a39", "#378d42", "#62b852"];
}

/** Six wedges of a circle or half circle about a point, in the given colours by turns. */
function fillWedges(
  ctx: Ctx,
  x: number,
  y: number,
  r: number,
  from: number,
  step: number,
  colors: readonly string[],
): void {
  // Canvas angles grow clockwise because y points down. The umbrella's six steps of 30 degrees
  // from PI therefore run over the top and end at the right, while the ball's steps of 60 degrees
  // close a full circle.
  for (let k = 0; k < 6; k++) {
    ctx.fillStyle = colors[k % colors.length];
    // Without a new path for each wedge, a fill would also repaint the earlier wedges in the new
    // colour.
    ctx.beginPath();
    ctx.moveTo(x, y);
    ctx.arc(x, y, r, from + k * step, from + (k + 1) * step);
    ctx.fill();
  }
}

/**
 * `hasSail` picks the colours of hull and trim; mast and sail are drawn either way. The sail's
 * colour comes from `hue`, where exactly 0.5 already counts as the upper half. The phase `p` keeps
 * boats from bobbing in step.
 */
function drawBoat(ctx: Ctx, hasSail: boolean, { hue, t, p }: ClassicPose): void {
  inFrame(ctx, [0, 1.5 * Math.sin(1.3 * t + p)], () => {
    fillEllipse(ctx, 0, 2, 20, 6, "rgba(0,60,90,0.18)");
    fillPolygon(ctx, [-18, -8, 18, -8, 12, 2, -12, 2], hasSail ? "#f2e6cf" : "#e8b46a");
    // The trim follows the slope of the hull, whose side moves in by 6 over a height of 10. Two
    // units down that is 1.2, hence 18 becomes 16.8.
    fillPolygon(ctx, [-18, -8, 18, -8, 16.8, -6, -16.8, -6], hasSail ? "#c9564a" : "#b8843f");
    strokeLine(ctx, [0, -8, 0, -30], "#6d4a2b", 2);
    fillPolygon(ctx, [1.4, -30, 14, -11, 1.4, -11], hue < 0.5 ? "#ffffff" : "#ffe2a8");
  });
}

/**
 * Names found here win over the themed groups, in whatever world the prop stands. A Map also has
 * no inherited keys to mistake for a prop.
 */
const CLASSIC_PROPS = new Map<string, ClassicPainter>([
  [
    "palm",
    (ctx, { sway }) => {
      // The shadow stays outside the swaying frame, so it lies still on the ground while the palm
      // moves.
      softShadow(ctx, 4, 4, 18, 8);
      inFrame(ctx, [0, 0, sway], () => {
        strokeCurve(ctx, [0, 0, 6, -26, 2, -48], "#714322", 9, "round");
        strokeCurve(ctx, [0, -1, 6, -27, 2, -49], "#b97838", 5, "round");
        for (let k = 0; k < 5; k++) {
          // The sway turns the leaf ring on top of the turn of the whole frame, so the crown
          // swings further than the trunk.
          const angle = (k * TAU) / 5 + sway;
          const [x, y] = [Math.cos(angle), Math.sin(angle)];
          const isOdd = k % 2 === 1;
          fillEllipse(ctx, 2 + 16 * x, -48 + 9 * y, 17, 8, isOdd ? "#23783b" : "#3f9b42", angle);
          fillEllipse(ctx, 1 + 14 * x, -51 + 8 * y, 11, 4, isOdd ? "#4fbd52" : "#72c95a", angle);
        }
        fillCircle(ctx, 2, -46, 4, "#5d351d");
      });
    },
  ],
  ["tree", (ctx, { sway }, worldId) => drawClassicTree(ctx, 0.7 * sway, treeLeaves(worldId), false)],
  [
    "bush",
    (ctx, _pose, worldId) => {
      const [dark, light] = worldId === "sunset" ? ["#315e43", "#668e55"] : ["#27783c", "#57a94c"];
      softShadow(ctx, 2, 3, 13, 6);
      fillCircle(ctx, -7, -6, 8, dark);
      fillCircle(ctx, 7, -6, 8, dark);
      fillCircle(ctx, 0, -9, 10, dark);
      fillCircle(ctx, -3, -12, 5, light);
    },
  ],
  [
    "rock",
    (ctx) => {
      softShadow(ctx, 2, 2, 12, 5);
      fillCurve(ctx, [-12, 0, -12, -9, -6, -13, 1, -17, 7, -12, 12, -8, 12, 0], "#9fb0bd");
      fillEllipse(ctx, -3, -10, 5, 2.4, "#c3d2dc", -0.4);
    },
  ],
  [
    "flower",
    (ctx, { sway, hue }) => {
      inFrame(ctx, [0, 0, 1.6 * sway], () => {
        strokeLine(ctx, [0, 0, 0, -11], "#57c04f", 2);
        const petal = pickByHue(hue, ["#ff6fa5", "#ffd93d", "#a97bff", "#ff8a4c", "#7be3ff"]);
        leafRing(ctx, [0, -11], 5, [4.5, 4.5], [3.4, 3.4], [petal]);
        fillCircle(ctx, 0, -11, 2.8, "#fff3b0");
      });
    },
  ],
  [
    "umbrella",
    (ctx) => {
      softShadow(ctx, 3, 3, 14, 6);
      fillRect(ctx, -1, -26, 2, 26, "#d8b47c");
      fillWedges(ctx, 0, -22, 19, Math.PI, Math.PI / 6, ["#ff6b6b", "#ffd93d"]);
    },
  ],
  [
    "ball",
    (ctx) => {
      softShadow(ctx, 1, 2, 9, 4);
      // Six colours for six wedges, so none comes twice.
      const colors = ["#ff6b6b", "#4ac3ff", "#ffd93d", "#6ee87f", "#ff8ab8", "#ffffff"];
      fillWedges(ctx, 0, -8, 9, 0, TAU / 6, colors);
      fillCircle(ctx, -3, -11, 2.2, "rgba(255,255,255,0.7)");
    },
  ],
  [
    "hut",
    (ctx) => {
      softShadow(ctx, 4, 4, 22, 8);
      fillRoundRect(ctx, -16, -24, 32, 24, 3, "#e8c48f");
      fillPolygon(ctx, [-22, -22, 0, -42, 22, -22], "#c98a4b");
      fillRect(ctx, -6, -14, 12, 14, "#8a5a2b");
    },
  ],
  ["boat", (ctx, pose) => drawBoat(ctx, false, pose)],
  ["sailboat", (ctx, pose) => drawBoat(ctx, true, pose)],
  [
    "shell",
    (ctx, { hue }) => {
      softShadow(ctx, 1, 1, 6, 3);
      fillDome(ctx, 0, 0, 6, 6, hue < 0.5 ? "#ffe7d6" : "#ffd0e3");
      for (let k = -2; k <= 2; k++) {
        // The angle is measured from straight up, hence sine for x and minus cosine for y. For k =
        // 2 it is 1 radian and the rib ends near (4.7, -3), inside the dome's radius of 6.
        const angle = 0.5 * k;
        strokeLine(ctx, [0, 0, 5.6 * Math.sin(angle), -5.6 * Math.cos(angle)], "rgba(180,110,120,0.5)", 0.8);
      }
    },
  ],
]);

// ---------------------------------------------------------------- any prop

/** `reach` of the sway in radians, `rate` in radians per second. */
function poseAt({ hue, p }: DecoItem, t: number, reach: number, rate: number): ClassicPose {
  // The sway runs from -`reach` to `reach`. Adding `p` to both sines gives props side by side
  // different moments of the same motion.
  const sway = reach * Math.sin(rate * t + p);
  return { hue, p, t, sway, pulse: 0.78 + 0.18 * Math.sin(2.4 * t + p) };
}

/** Draws a prop at its place on the map; `clock` in seconds. */
function drawClassicProp(ctx: Ctx, item: DecoItem, clock: number, worldId: string): void {
  const { type, x, y, s } = item;
  // Map positions are in cells. Inside this frame the prop's foot is the origin and up is negative
  // y, which the drawings rely on.
  inFrame(ctx, [x * GRID.cell, y * GRID.cell, 0, s], () => {
    const paint = CLASSIC_PROPS.get(type);
    if (paint) {
      paint(ctx, poseAt(item, clock, 0.06, 1.4), worldId);
    } else {
      // Themed drawings get this common shadow before they paint, so that it lies beneath them.
      softShadow(ctx, 2, 4, 13, 5);
      drawWorldProp(ctx, worldId, type, poseAt(item, clock, 0.08, 1.5));
    }
  });
}

// Runs on import, which is what puts this painter in place. The pass is set around the whole
// drawing so that softShadow can heed it without being handed it: in the "body" pass no shadow is
// painted.
setFallbackPropPainter((ctx, item, clock, worldId, pass) => {
  duringPropPass(pass, () => drawClassicProp(ctx, item, clock, worldId));
});
