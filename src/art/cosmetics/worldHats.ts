/** Hats of the campaign worlds. */
import { isBackView, oval } from "../kit/artKit";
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
  wedge,
} from "../kit/flatShapes";
import { shadeColor, wearGloss, wearStar } from "../kit/wearKit";
import { type HatPainter, paintHat } from "./hatTones";

/**
 * The horns are painted first so that the dome covers their inner ends, and the brow bar comes
 * late so that it covers the lower edge of the dome.
 */
const dragonHelm: HatPainter = (ctx, { color, accent, dark, darker }) => {
  mirrored(ctx, () => {
    fillShape(ctx, "M9 -7 C18 -12 22 -22 17 -31 C16 -24 13 -16 5 -12 Z", accent);
    const ridges = "M11.7 -12.2 L8.7 -14.9 M13.5 -15 L10.5 -17.5 M15.3 -17.8 L12.3 -20.1";
    strokeShape(ctx, ridges, shadeColor(accent, -0.3), 1.1);
  });
  dome(ctx, 0, 1, 14.5, 14.5, color);
  // Each row gives a height and a sideways shift. The middle row is moved by 2.6, half the column
  // spacing of 5.2, so its scales sit between those of its neighbours.
  for (const [y, shift] of [
    [-9, 0],
    [-4.8, 2.6],
    [-0.6, 0],
  ]) {
    for (let column = -2; column <= 2; column++) {
      const x = 5.2 * column + shift;
      // Keeps a scale when its point lies within 12.5 of (0, 1), the point the dome is built on,
      // which leaves a margin inside the radius of 14.5. At y = -9 the limit for x is 7.5, so
      // three of the five columns remain; the row at -4.8 loses just x = 13 and keeps four, and
      // the lowest row keeps all five.
      if (x * x + (y - 1) * (y - 1) <= 12.5 * 12.5) peak(ctx, x, y, 2.6, 2.6, dark);
    }
  }
  fillShape(
    ctx,
    "M-2.4 -11 L0 -19 L2.4 -11 Z M-2.4 -6 L0 -13 L2.4 -6 Z M-2.4 -1.5 L0 -7.5 L2.4 -1.5 Z",
    darker,
  );
  bar(ctx, -14.5, -2, 29, 4, 2, darker);
  fillShape(ctx, "M0 -4.5 L3 0 L0 3 L-3 0 Z", accent);
  wearGloss(ctx, -6, -9, 4, 2.2);
};

const plumeHelm: HatPainter = (ctx, { color, accent, light, dark }) => {
  fillShape(ctx, "M-2 -12 C-4 -30 14 -34 22 -22 C16 -26 9 -22 5 -12 Z", accent);
  let barbs = "";
  for (let t = 0; t <= 4; t++) {
    // Gathers five barbs in one path string for a single stroke. They fan out along the plume: t =
    // 0 runs from (1, -14) to (9, -27), t = 4 from (7, -16.4) to (21, -20.6).
    barbs += `M${1 + 1.5 * t} ${-14 - 0.6 * t} Q${4 + 3 * t} ${-25 + t} ${9 + 3 * t} ${-27 + 1.6 * t}`;
  }
  strokeShape(ctx, barbs, shadeColor(accent, -0.35), 1);
  dome(ctx, 0, 1, 14.5, 14.5, color);
  // Canvas angles grow clockwise from the right, so PI to 1.45 PI lights the left side of the dome
  // and stops just short of its top.
  wedge(ctx, 0, 1, 14.5, Math.PI, Math.PI * 1.45, light);
  bar(ctx, -1.6, -13, 3.2, 12, 1.5, dark);
  // The view is module state in artKit, so it has to be set before the painter runs. A side view
  // gets the visor too, since the test is for the back alone.
  if (!isBackView()) {
    bar(ctx, -13.5, -4, 27, 6, 2.5, dark);
    strokeShape(ctx, "M-10 -2.2 L10 -2.2 M-10 .2 L10 .2", "#1c2030", 1.4);
    for (const x of [-11, -5, 5, 11]) disc(ctx, x, -6.3, 1, shadeColor(color, 0.55));
  }
  wearGloss(ctx, -7, -8, 3.6, 2);
};

const ninjaBand: HatPainter = (ctx, { color, accent, light, dark }) => {
  // Both tails start at x = 12, inside the band's edge at 14.5, and are painted before it so that
  // the band hides where they begin.
  fillShape(ctx, "M12 -6 C16 -10 20 2 34 -2 L32 2 C18 0 15 -3 12 -2 Z", dark);
  fillShape(ctx, "M12 -3 C16 -7 20 -3 30 -7 L28 -3 C18 3 15 0 12 1 Z", dark);
  fillShape(ctx, "M-14.5 -7 Q0 -10.5 14.5 -7 L14.5 -1 Q0 -4 -14.5 -1 Z", color);
  fillShape(ctx, "M-14 -6.5 Q0 -10 14 -6.5 L14 -5.2 Q0 -8.6 -14 -5.2 Z", light);
  // Whatever follows is left out from behind. A detail that should show on the back has to be
  // painted above this line.
  if (isBackView()) return;
  bar(ctx, -6.5, -9.8, 13, 8.4, 2, accent);
  strokeShape(ctx, "M-3 -3.5 Q0 -9.5 3 -3.5 M0 -8 L0 -3.2", shadeColor(accent, -0.45), 1.3);
  const rivet = shadeColor(accent, 0.6);
  for (const y of [-8.5, -2.8]) mirrored(ctx, () => disc(ctx, 5, y, 0.7, rivet));
};

const antennaCap: HatPainter = (ctx, { color, accent, light, dark, darker }) => {
  strokeShape(ctx, "M0 -13 L0 -22", dark, 2.2);
  // Without white behind it, the glow would show the outline's ink.
  disc(ctx, 0, -25, 6, "#ffffff");
  // The bolt goes between the white disc and the translucent glow, so the glow tints it while the
  // solid bulb covers its upper end.
  strokeShape(ctx, "M-3.5 -18 L-1 -21 L-3 -23.5 L0 -26", accent, 1.6);
  atAlpha(ctx, 0.35, () => disc(ctx, 0, -25, 6, accent));
  disc(ctx, 0, -25, 3.3, accent);
  wearGloss(ctx, -1, -26.2, 1.3, 0.8, 0, 0.9);
  dome(ctx, 0, 1, 14, 14, color);
  wedge(ctx, 0, 1, 14, Math.PI, Math.PI * 1.5, light);
  strokeArc(ctx, 0, 1, 9, 9, Math.PI * 1.05, Math.PI * 1.95, dark, 1.2);
  bar(ctx, -14.5, -2.5, 29, 4.5, 2, darker);
  for (const x of [-9, -3, 3, 9]) disc(ctx, x, -0.3, 1.2, accent);
  const rivet = shadeColor(color, 0.6);
  mirrored(ctx, () => {
    disc(ctx, 10, -6, 0.9, rivet);
    disc(ctx, 5, -11, 0.9, rivet);
  });
};

const tricorn: HatPainter = (ctx, { color, accent, dark, darker }) => {
  fillShape(ctx, "M-21 -4 Q-12 -20 0 -16 Q12 -20 21 -4 Q0 -11 -21 -4 Z", dark);
  dome(ctx, 0, -7, 12, 9, color);
  // Carries the crown straight down to the brim. It sets no colour of its own and fills with the
  // fillStyle in force after the dome call, so no other fill may come between. Starting at -7.5,
  // half a unit above the dome's base, it overlaps the dome and leaves no seam.
  ctx.fillRect(-12, -7.5, 24, 6);
  // The front brim follows the crown and covers its lower edge, while the back brim was painted
  // before the crown and stays behind it.
  fillShape(ctx, "M-22 -3 Q-8 1 0 6 Q8 1 22 -3 Q10 -7 0 -3 Q-10 -7 -22 -3 Z", color);
  strokeShape(ctx, "M-21 -3.5 Q-10 -7 0 -3 Q10 -7 21 -3.5", dark, 1);
  strokeShape(ctx, "M-21 -3 Q-8 .8 0 5 Q8 .8 21 -3", accent, 1.6);
  if (!isBackView()) {
    const bone = "#f5f2e8";
    disc(ctx, 0, -9, 3.8, bone);
    bar(ctx, -2.4, -7, 4.8, 3.6, 1, bone);
    mirrored(ctx, () => disc(ctx, 1.4, -9.2, 1, darker));
    strokeShape(ctx, "M-5 -3 L5 -13 M5 -3 L-5 -13", bone, 1.2);
  }
  wearGloss(ctx, -6, -12, 3, 1.6);
};

const ringmasterHat: HatPainter = (ctx, { color, accent, light, dark, darker }) => {
  // The small negative turn leans the hat to the left. The brim is centred on the origin, so the
  // hat tips about the middle of its brim.
  placed(ctx, 0, 0, -0.08, () => {
    oval(ctx, 0, 0, 17, 4.5, darker);
    fillShape(ctx, "M-9 0 L-10 -26 Q0 -29 10 -26 L9 0 Z", color);
    fillShape(ctx, "M-9 0 L-10 -26 Q-6 -27 -4.5 -27.2 L-4.5 0 Z", light);
    oval(ctx, 0, -26, 10, 2.6, dark);
    bar(ctx, -9.4, -7.5, 18.8, 4.5, 1, accent);
    ctx.fillStyle = shadeColor(accent, 0.55);
    for (const [x, y, r] of [
      [-3, -16, 2.6],
      [4, -20, 1.8],
      [3, -12, 1.4],
    ]) {
      wearStar(ctx, x, y, r);
      // Fills the path that wearStar has just traced; the colour was set once before the loop.
      ctx.fill();
    }
  });
};

const nemes: HatPainter = (ctx, { color, accent }) => {
  // Lays the accent over the whole outline, then colour bars clipped to it. Bars of 2.1 every 4.2
  // give stripes of equal width, and `top` sets where they begin. The bars span -20 to 20 and the
  // loop runs on to y = 12, so an outline that reaches beyond those bounds would lose stripes
  // there.
  const striped = (outline: string, top: number) => {
    fillShape(ctx, outline, accent);
    clipped(ctx, outline, () => {
      ctx.fillStyle = color;
      for (let y = top; y < 12; y += 4.2) ctx.fillRect(-20, y, 40, 2.1);
    });
  };
  // The side flaps come first so that the hood overlaps their upper ends.
  striped("M11 -6 L19 9 L12 11 L8 0 Z M-11 -6 L-19 9 L-12 11 L-8 0 Z", -8);
  striped("M-15 2 Q-15 -18 0 -18 Q15 -18 15 2 Z", -19);
  bar(ctx, -15, -2, 30, 4, 1.5, accent);
  fillShape(ctx, "M-2.6 -2 Q-3 -9 0 -11 Q3 -9 2.6 -2 Z", shadeColor(accent, -0.25));
  disc(ctx, 0, -7.5, 1.1, "#e84b4b");
  wearGloss(ctx, -7, -12, 3.6, 1.8);
};

const monsterHorns: HatPainter = (ctx, { color, accent, dark, darker }) => {
  let ridges = "";
  for (const n of [0.35, 0.6, 0.82]) {
    // `n` is the position along the horn. The ends of a ridge close in as it rises, to fit the
    // narrowing tip: they are 2.3 apart in x at 0.35, but 1.36 at 0.82.
    ridges += `M${3 + 9 * n} ${-13 - 12 * n} L${6 + 7 * n} ${-10.5 - 12.5 * n}`;
  }
  mirrored(ctx, () => {
    fillShape(ctx, "M5 -12 Q12 -16 13 -27 Q7 -20 1 -15 Z", accent);
    strokeShape(ctx, ridges, shadeColor(accent, -0.35), 1.3);
  });
  fillShape(ctx, "M-14 -2 Q-15 -17 0 -17 Q15 -17 14 -2 Z", color);
  let knit = "";
  // Scaling x by 1.05 and then 0.8 bends the lines with the cap: the one from x = 10 bows outward
  // and ends at x = 8.
  for (const x of [-10, -6, -2, 2, 6, 10]) knit += `M${x} -3 Q${1.05 * x} -10 ${0.8 * x} -15`;
  strokeShape(ctx, knit, dark, 1);
  bar(ctx, -15, -4, 30, 6, 2.5, dark);
  let cuff = "";
  for (let k = 0; k <= 10; k++) cuff += `M${-13 + 2.6 * k} -3.2 V1.2`;
  strokeShape(ctx, cuff, darker, 1.1);
  fillShape(ctx, "M6 -8 L8 -4.5 L10 -8 Z", "#ffffff");
  wearGloss(ctx, -6, -11, 3.6, 2);
};

const coconut: HatPainter = (ctx, { color, accent, dark }) => {
  for (const [turn, length] of [
    [-0.9, 15],
    [-0.25, 17],
    [0.55, 14],
  ]) {
    // Each frond is drawn along its own x axis from the top of the shell, then turned into place.
    // The shell is painted later and hides the joint.
    placed(ctx, 1, -13, turn, () => {
      const half = length / 2;
      fillShape(ctx, `M0 0 Q${half} -6 ${length} -1 Q${half} 2 0 0 Z`, accent);
      strokeShape(ctx, `M1 -.3 Q${half} -2.6 ${length - 1} -1`, shadeColor(accent, -0.35), 0.9);
    });
  }
  dome(ctx, 0, 1, 14, 14, color);
  let fibres = "";
  for (let k = 0; k <= 8; k++) {
    // Nine angles from 1.08 PI to 1.92 PI, symmetrical about straight up at 1.5 PI. The fibres run
    // from radius 5 to 13 and so end one unit inside the shell's edge.
    const angle = Math.PI * (1.08 + 0.105 * k);
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    fibres += `M${5 * cos} ${1 + 5 * sin} L${13 * cos} ${1 + 13 * sin}`;
  }
  strokeShape(ctx, fibres, dark, 1);
  bar(ctx, -14.5, -1.5, 29, 3, 1.5, shadeColor(color, 0.55));
  for (let k = 0; k < 5; k++) {
    // Five petals, 72 degrees apart, each pushed 2.3 out from the flower's centre. The yellow disc
    // is painted after them to cover the middle.
    placed(ctx, -8, -7, (2 * Math.PI * k) / 5, () => oval(ctx, 2.3, 0, 2, 1.4, "#ff5a7a"));
  }
  disc(ctx, -8, -7, 1, "#ffe066");
  wearGloss(ctx, 5, -8, 3, 1.6, -0.4, 0.4);
};

/**
 * The keys are the shape names that callers pass in, and several differ from the painter's name,
 * such as "antenna" for antennaCap. A new painter stays out of reach until it is entered here.
 */
const HATS: ReadonlyMap<string, HatPainter> = new Map([
  ["dragonhelm", dragonHelm],
  ["plumehelm", plumeHelm],
  ["ninjaband", ninjaBand],
  ["antenna", antennaCap],
  ["tricorn", tricorn],
  ["ringmaster", ringmasterHat],
  ["nemes", nemes],
  ["monsterhorns", monsterHorns],
  ["coconut", coconut],
]);

/** True when this family knows the shape and has drawn it. */
export function drawWorldHat(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
): boolean {
  // Just two colours come in; the light, dark and darker tones that the painters take are supplied
  // by paintHat.
  return paintHat(HATS, ctx, shape, color, accent);
}
