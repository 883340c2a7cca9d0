/** Prints that move: `phase` runs from 0 to 1 in each loop. */
import { TAU } from "../../core/numbers";
import { oval } from "../kit/artKit";
import {
  atAlpha,
  bar,
  clipped,
  disc,
  fillShape,
  mirrored,
  placed,
  polar,
  rimmed,
  sparkle,
  strokeArc,
  strokeShape,
  wedge,
} from "../kit/flatShapes";
import {
  heartbeat,
  heartPath,
  pulseWave,
  sameColor,
  shadeHex,
  tintOr,
  WEAR_RAINBOW,
  whiteStroke,
} from "../kit/wearKit";
import { BADGE, inGlow, type PrintPainter, paintPrint, radialRamp } from "./printParts";

/**
 * Draws animated shirt prints, small pictures roughly 12 units wide that sit above the origin.
 * drawLiveTee hands the shape and the TEES table to paintPrint, and a painter receives a set of
 * inks (plain colours and the gradient makers `ramp` and `tinted`) together with `phase`. Nothing
 * is remembered between frames: positions, sizes and alphas are worked out afresh from phase,
 * often with an offset per part so that the parts don't move in step. Several painters fill a path
 * and then outline that same current path with whiteStroke, so no other path may be built between
 * the two calls.
 */
const { sin, cos, abs, PI } = Math;
const DARK = "#1c1730";
const YELLOW = "#ffd84a";

const beatingHeart: PrintPainter = (ctx, { accent, tinted }, phase) => {
  const size = 3.6 + 0.9 * heartbeat(phase);
  heartPath(ctx, 0, -9, size);
  ctx.fillStyle = tinted(-size, -9 - size, size, -9 + size, "#ff9ab4", "#ff2d55", "#b3123a");
  ctx.fill();
  whiteStroke(ctx, 0.8);
  oval(ctx, -1.6, -10.4, 1, 0.6, "rgba(255,255,255,0.55)", -0.6);
  // One spike runs along the line.
  let line = "";
  for (let k = 0; k <= 30; k++) {
    // Subtracting phase moves the spike to the right, and adding 1 keeps the remainder from going
    // negative when phase exceeds k / 30. At phase 0.25 the middle of the spike, along = 0.5, lies
    // at k / 30 = 0.75, which is x = 2.7.
    const along = (k / 30 - phase + 1) % 1;
    // One full sine between 0.4 and 0.6, up by 2 and then down by 2; the line is flat elsewhere.
    const spike = along > 0.4 && along < 0.6 ? 2 * sin((TAU * (along - 0.4)) / 0.2) : 0;
    line += `${k ? "L" : "M"}${-5.4 + 0.36 * k} ${-2.6 - spike}`;
  }
  inGlow(ctx, accent, 3, () => strokeShape(ctx, line, "#ffffff", 0.9));
};

const equalizer: PrintPainter = (ctx, { accent, ramp }, phase) => {
  // The bars share one gradient over the whole height range, so a colour marks a level and a short
  // bar doesn't reach the upper colours.
  const glow = ramp(0, -1.4, 0, -12.6, accent, YELLOW, "#ff5eb4");
  for (let k = 0; k < 5; k++) {
    // Heights lie between 4.75 and 11.8, so a bar never vanishes. The absolute value gives four
    // peaks per loop, shifted by 1.3 radians from bar to bar.
    const height = 2.4 + 9.4 * (0.25 + 0.75 * abs(sin(2 * TAU * phase + 1.3 * k)));
    bar(ctx, -5.25 + 2.2 * k, -1.4 - height, 1.7, height, 0.85, glow);
    whiteStroke(ctx, 0.5);
  }
  sparkle(ctx, 4.8, -13, 1);
};

const lavaLamp: PrintPainter = (ctx, { accent, ramp }, phase) => {
  const glass = "M-2.4 -12 H2.4 L3.8 -3 H-3.8 Z";
  fillShape(ctx, glass, ramp(0, -12, 0, -3, "#3a1c58", "#2a1650", "#1c1240"));
  const lit = tintOr(accent, "#ff8a1f", "#fff1a6");
  // The designed orange gets a pink edge; another accent gets a darker shade of itself.
  const edge = sameColor(accent, "#ff8a1f") ? "#ff2d6e" : shadeHex(accent, -0.35);
  clipped(ctx, glass, () => {
    for (let blob = 0; blob < 3; blob++) {
      // The blobs follow each other a third of a loop apart. The radius grows from 1.2 to 2 at
      // half height and shrinks back, while the centre climbs from y = -3.4 to -11.8.
      const rise = (phase + blob / 3) % 1;
      const r = 1.2 + 0.8 * sin(PI * rise);
      // The gradient is centred on (0, 0) and made before the blob is placed. Canvas applies the
      // transform in force at filling time, so the shading travels with the blob.
      const lava = radialRamp(ctx, [-0.3, -0.3, 0.1], [0, 0, r], [0, lit], [0.5, accent], [1, edge]);
      placed(ctx, 1.2 * sin(TAU * (rise + 0.3 * blob)), -3.4 - 8.4 * rise, 0, () => disc(ctx, 0, 0, r, lava));
    }
  });
  strokeShape(ctx, glass, "#ffffff", 0.8);
  const brass = ramp(-3, 0, 3, 0, "#c98a12", "#fff1a6", "#c98a12");
  bar(ctx, -2.2, -13.4, 4.4, 1.5, 0.6, brass);
  bar(ctx, -4.4, -3, 8.8, 1.9, 0.7, brass);
  sparkle(ctx, -4.6, -11, 1);
};

const turntable: PrintPainter = (ctx, { accent, light, ramp }, phase) => {
  placed(ctx, -0.6, -7, 0, () => {
    disc(ctx, 0, 0, 4.6, radialRamp(ctx, [-1, -1.6, 0.4], [0, 0, 4.8], [0, "#4a5070"], [1, "#141830"]));
    whiteStroke(ctx, 0.8);
    // Turning starts after the disc is filled, so the sheen of the record stays put while the rest
    // of this callback rotates. Plain rings look alike at every angle; the white bar and the wedge
    // make the spin visible.
    ctx.rotate(TAU * phase);
    for (const r of [3.8, 3.1, 2.5]) strokeArc(ctx, 0, 0, r, r, 0, TAU, "rgba(255,255,255,0.2)", 0.4);
    disc(ctx, 0, 0, 1.8, ramp(-1.8, -1.8, 1.8, 1.8, light, accent, "#ff5eb4"));
    bar(ctx, -0.35, -1.8, 0.7, 1.1, 0, "#ffffff");
    wedge(ctx, 0, 0, 4.4, -0.7, -0.2, "rgba(255,255,255,0.35)");
  });
  strokeShape(ctx, "M5 -12.4 L4.6 -6.4 L2.4 -4.6", ramp(5, -13, 2, -4, "#ffffff", "#c8d2ff", "#8a96c0"), 0.9);
  disc(ctx, 5, -12.4, 0.9, YELLOW);
};

const warpSpeed: PrintPainter = (ctx, { accent, light, ramp }, phase) => {
  fillShape(ctx, BADGE, ramp(0, -12, 0, -2, "#2a1a6e", "#1c1250", "#120c38"));
  clipped(ctx, BADGE, () => {
    for (let k = 0; k < 12; k++) {
      // The step of 0.137 scatters the streaks along their flight, and 2.4 radians between
      // neighbours spreads them round the centre. A streak's inner end runs from radius 0.6 to 5.2
      // while its length grows from 0.6 to 2.2.
      const flight = (phase + 0.137 * k) % 1;
      const near = 0.6 + 4.6 * flight;
      const far = near + 0.6 + 1.6 * flight;
      const angle = 2.4 * k + 0.3;
      const streak = `M${polar(near, angle, 0, -7)} L${polar(far, angle, 0, -7)}`;
      atAlpha(ctx, 0.25 + 0.75 * flight, () =>
        strokeShape(ctx, streak, k % 3 ? "#ffffff" : light, 0.6 + 0.5 * flight),
      );
    }
  });
  strokeShape(ctx, BADGE, "#ffffff", 0.8);
  inGlow(ctx, accent, 4, () => sparkle(ctx, 0, -7, 1.8));
};

const chomper: PrintPainter = (ctx, { accent, light, dark, ramp }, phase) => {
  // Four bites per loop; the lower limit of 0.25 keeps the mouth from closing fully.
  const open = 0.25 + 0.75 * abs(sin(2 * TAU * phase));
  disc(ctx, 0, -7, 5, ramp(-5, -12, 5, -2, light, accent, dark));
  whiteStroke(ctx, 0.8);
  // The middle of a quadratic curve lies half way to its control point: with open = 1 the control
  // is at -1.8 and the lower lip at -4.
  fillShape(ctx, `M-3.8 -6.2 Q0 ${-6.2 + 4.4 * open} 3.8 -6.2 Q0 ${-6.2 - 0.8 * open} -3.8 -6.2 Z`, DARK);
  // The tips sink from -5.1 with the mouth wide open to -4.65 at its narrowest.
  const tip = -5.1 + 0.6 * (1 - open);
  for (const x of [-2.2, 0, 2.2])
    fillShape(ctx, `M${x - 0.8} -6.4 L${x} ${tip} L${x + 0.8} -6.4 Z`, "#ffffff");
  for (const x of [-2, 2]) {
    disc(ctx, x, -9.2, 1.4, "#ffffff");
    disc(ctx, x + 0.4, -9, 0.7, DARK);
  }
  oval(ctx, -2.8, -10.8, 1, 0.6, "rgba(255,255,255,0.5)", -0.6);
};

const fireworks: PrintPainter = (ctx, { accent }, phase) => {
  // `as const` keeps the rows as tuples, so that x, y and start are typed as numbers and color as
  // a string; plain arrays would mix the two types.
  for (const [x, y, start, color] of [
    [-1.8, -9.4, 0, accent],
    [2.2, -5, 0.5, "#ff5eb4"],
  ] as const) {
    // The second burst is half a loop behind the first. Reach grows from 0.8 to 4 while the rays
    // fade to an alpha of 0.15 and the spark to 0.
    const age = (phase + start) % 1;
    const reach = 0.8 + 3.2 * age;
    let rays = "";
    for (let k = 0; k < 8; k++) {
      rays += `M${polar(0.5 * reach, (k * TAU) / 8, x, y)} L${polar(reach, (k * TAU) / 8, x, y)}`;
    }
    atAlpha(ctx, 1 - 0.85 * age, () => strokeShape(ctx, rays, color, 0.9));
    atAlpha(ctx, 1 - age, () => sparkle(ctx, x, y, 1.4 * (1 - age) + 0.4));
  }
  sparkle(ctx, 4.4, -12.4, 1, YELLOW);
};

const fishTank: PrintPainter = (ctx, { ramp, tinted }, phase) => {
  const sway = sin(TAU * phase);
  fillShape(ctx, BADGE, tinted(0, -12, 0, -2, "#c8fbff", "#7fdcff", "#3aa8e8"));
  clipped(ctx, BADGE, () => {
    ctx.fillStyle = "rgba(255,255,255,0.35)";
    ctx.fillRect(-6, -12.4, 12, 1.4);
    for (const x of [-3.4, 3.2]) {
      const weed = `M${x} -1.8 Q${x - 1.4 + 0.8 * sway} -4 ${x} -6 Q${x + 0.8} -4 ${x + 0.8} -1.8 Z`;
      fillShape(ctx, weed, "#3aa65a");
    }
    // The x position follows a sine, so the sign of the cosine gives the direction: below zero the
    // fish swims left and is mirrored. The flip falls on the turning points, where the cosine
    // passes zero.
    placed(ctx, 2.4 * sway, -7.6 + 0.5 * sin(2 * TAU * phase), 0, () => {
      // It turns round at both ends of its way.
      if (cos(TAU * phase) < 0) ctx.scale(-1, 1);
      const gold = ramp(-3.4, 0, 2, 0, "#ffb03a", "#ff8a1f", "#ff5e3a");
      oval(ctx, 0, 0, 2, 1.3, gold);
      fillShape(ctx, "M-1.8 0 L-3.4 -1.3 V1.3 Z", gold);
      disc(ctx, 1, -0.3, 0.35, DARK);
    });
    for (let bubble = 0; bubble < 3; bubble++) {
      // Alpha falls to 0 at the top, so a bubble has vanished before it starts again at the
      // bottom.
      const rise = (phase + bubble / 3) % 1;
      const r = 0.5 + 0.15 * bubble;
      atAlpha(ctx, 1 - rise, () =>
        strokeArc(ctx, 1.6 + 0.6 * bubble, -3 - 8 * rise, r, r, 0, TAU, "#ffffff", 0.5),
      );
    }
  });
  strokeShape(ctx, BADGE, "#ffffff", 0.8);
  oval(ctx, -3, -10, 1.2, 0.6, "rgba(255,255,255,0.55)", -0.7);
};

const rainbowScroll: PrintPainter = (ctx, _inks, phase) => {
  const frame =
    "M-2.6 -12 H2.6 A2.6 2.6 0 0 1 5.2 -9.4 V-4.6 A2.6 2.6 0 0 1 2.6 -2 H-2.6 A2.6 2.6 0 0 1 -5.2 -4.6 V-9.4 " +
    "A2.6 2.6 0 0 1 -2.6 -12 Z";
  clipped(ctx, frame, () => {
    // The bands drift 13.2 = 6 * 2.2 to the right, so spare ones wait on the left. At phase 0 the
    // last band ends at 5.4, just past the frame's edge at 5.2; at phase 1 the first still starts
    // at -14.4, outside the frame.
    for (let band = -2; band <= 12; band++) {
      // A loop moves the bands by one rainbow.
      const x = -23.2 + 2.2 * band + 13.2 * phase;
      fillShape(ctx, `M${x} -2 h2.2 l4.2 -10 h-2.2 Z`, WEAR_RAINBOW[(band + 6) % 6]);
    }
    ctx.fillStyle = "rgba(255,255,255,0.3)";
    ctx.fillRect(-5.2, -12, 10.4, 3);
  });
  strokeShape(ctx, frame, "#ffffff", 0.8);
  sparkle(ctx, 4.8, -12.4, 1.1);
};

const thunderstorm: PrintPainter = (ctx, { ramp, tinted }, phase) => {
  const flash = phase > 0.5 && phase < 0.62;
  ctx.beginPath();
  // Canvas links the end of one arc to the start of the next, so the three arcs make a single
  // outline for the fill and the white stroke.
  ctx.arc(-2.6, -10, 2.4, 0.5 * PI, 1.5 * PI);
  ctx.arc(0, -11.6, 2.8, PI, 1.9 * PI);
  ctx.arc(2.8, -10.2, 2.2, 1.3 * PI, 0.5 * PI);
  ctx.closePath();
  const [top, middle, base] = flash ? ["#ffffff", "#ffffff", "#e8f2ff"] : ["#dfe6f4", "#aab6d0", "#7d8aa8"];
  ctx.fillStyle = ramp(0, -14, 0, -8, top, middle, base);
  ctx.fill();
  whiteStroke(ctx, 0.8);
  const bolt = "M1 -8.2 L-2.2 -4.4 H-.2 L-1.4 -1 L2.8 -5.6 H.8 L2 -8.2 Z";
  const fire = tinted(0, -8, 0, -1, "#fff6b0", YELLOW, "#ff8a1f");
  // Outside the flash the glow size is 0, so one call serves both states.
  inGlow(ctx, "#ffe14a", flash ? 5 : 0, () => fillShape(ctx, bolt, fire));
  strokeShape(ctx, bolt, "#ffffff", 0.6);
  let rain = "";
  for (let drop = 0; drop < 3; drop++) {
    // Doubling phase gives two falls per loop. The factor must be whole, or the drops would jump
    // when the loop restarts.
    const fall = (2 * phase + drop / 3) % 1;
    rain += `M${[-4.4, 0.6, 4.4][drop]} ${-7 + 5 * fall} l-.4 1.4`;
  }
  strokeShape(ctx, rain, "#7fc8ff", 0.8);
};

const dancingBones: PrintPainter = (ctx, { accent }, phase) => {
  const swing = sin(2 * TAU * phase);
  placed(ctx, 0, -0.9 * abs(swing), 0, () => {
    let bones = "M0 -9.4 V-3.8";
    for (const y of [-8.4, -7.2, -6]) bones += `M-1.8 ${y + 0.3} Q0 ${y - 0.5} 1.8 ${y + 0.3}`;
    for (const side of [-1, 1]) {
      // `lift` has opposite signs on the two sides, so one hand goes up while the other goes down.
      // The body hops at both extremes of the swing.
      const lift = side * swing;
      bones +=
        `M${side} -8.8 L${3.2 * side} ${-8.4 - 0.8 * lift} L${4.6 * side} ${-10.6 + 1.8 * lift}` +
        `M0 -3.8 L${1.8 * side} ${-1.6 - 0.5 * lift} L${2.2 * side} .4`;
    }
    inGlow(ctx, accent, 3, () => strokeShape(ctx, bones, "#ffffff", 1));
    const skull = radialRamp(ctx, [-0.6, -12.6, 0.2], [0, -11.8, 2.6], [0, "#ffffff"], [1, "#d8dcf0"]);
    disc(ctx, 0, -11.8, 2.3, skull);
    for (const x of [-0.8, 0.8]) {
      disc(ctx, x, -12, 0.6, DARK);
      disc(ctx, x, -12, 0.25, accent);
    }
  });
};

const pumpkinGrin: PrintPainter = (ctx, { tinted }, phase) => {
  const flicker = pulseWave(phase);
  // The middle rib comes last and overlaps the outer two. Each rib has a gradient over its own
  // width, which keeps the three apart.
  for (const [x, rx] of [
    [-2.4, 2.8],
    [2.4, 2.8],
    [0, 3.1],
  ]) {
    oval(ctx, x, -7, rx, 4.3, tinted(x - rx, -11, x + rx, -3, "#ffb03a", "#ff8a1f", "#d9600f"));
  }
  strokeArc(ctx, 0, -7, 5.3, 4.3, 0, TAU, "#ffffff", 0.8);
  const face =
    "M-2.4 -7.4 H-1 L-1.7 -9.2 Z M2.4 -7.4 H1 L1.7 -9.2 Z " +
    "M-2.8 -5.8 L-1.4 -5.2 L0 -5.8 L1.4 -5.2 L2.8 -5.8 L2 -4.2 H-2 Z";
  // Green alone follows the flicker and moves the face between orange and yellow: a flicker of 0.5
  // gives 225, together with a glow of 4.
  const candle = `rgb(255, ${Math.round(200 + 50 * flicker)}, 90)`;
  inGlow(ctx, YELLOW, 2 + 4 * flicker, () => fillShape(ctx, face, candle));
  strokeShape(ctx, "M0 -11.2 Q.4 -12.8 1.8 -13", "#3d7a2e", 1.2);
  oval(ctx, -1.4, -12.2, 1.4, 0.6, "#5ee86a", 0.5);
};

const ghost: PrintPainter = (ctx, { accent, ramp }, phase) => {
  const float = sin(TAU * phase);
  placed(ctx, 0, -6.6 + 1.1 * float, 0, () => {
    let sheet = "M-3.8 3.6 V-.6 Q-3.8 -5 0 -5 Q3.8 -5 3.8 -.6 V3.6";
    for (let fold = 0; fold < 3; fold++) {
      // The hem runs from right to left in three folds of 2.53, together 7.59, which ends it at
      // the left edge near -3.8. The control points ripple while the joints stay at 3.6, so the
      // folds remain connected.
      const x = 3.8 - 2.53 * fold;
      const ripple = 2.2 + 0.6 * sin(TAU * phase + fold);
      sheet += `Q${x - 0.6} ${ripple} ${x - 1.27} 3.6 Q${x - 1.9} 4.6 ${x - 2.53} 3.6`;
    }
    rimmed(ctx, `${sheet} Z`, ramp(0, -5, 0, 4, "#ffffff", "#f0f2ff", "#c8ccf0"), 0.6);
    mirrored(ctx, () => oval(ctx, 1.3, -1.6, 0.6, 0.85, DARK));
    oval(ctx, 0, 0.5, 0.75, 0.95, DARK);
  });
  // The maximum cuts off the negative half of the sine: the shout rests at 0.8 and swells to 1.1
  // while the ghost is below its middle height.
  const loudness = 0.8 + 0.3 * Math.max(0, float);
  // Set ten times larger: letters of so few pixels would all land on whole ones.
  const shout = () => {
    ctx.font = "900 34px sans-serif";
    ctx.textAlign = "center";
    ctx.textBaseline = "middle";
    // The outline is stroked first, so that the fill covers its inner half and the letters keep
    // their shape. Its width of 10 shrinks with the text to about 1.
    ctx.strokeStyle = DARK;
    ctx.lineWidth = 10;
    ctx.strokeText("BOO!", 0, 0);
    ctx.fillStyle = accent;
    ctx.fillText("BOO!", 0, 0);
  };
  placed(ctx, 2.4, -13, 0.2, shout, loudness / 10);
};

const TEES: ReadonlyMap<string, PrintPainter> = new Map([
  ["pulsetee", beatingHeart],
  ["eqtee", equalizer],
  ["lavatee", lavaLamp],
  ["turntable", turntable],
  ["warptee", warpSpeed],
  ["chomper", chomper],
  ["fireworks", fireworks],
  ["fishtank", fishTank],
  ["rainbowscroll", rainbowScroll],
  ["stormtee", thunderstorm],
  ["skeletontee", dancingBones],
  ["pumpkintee", pumpkinGrin],
  ["ghosttee", ghost],
]);

/** True when this family knows the shape and has drawn it. */
export function drawLiveTee(
  ctx: CanvasRenderingContext2D,
  shape: string,
  _color: string,
  accent: string,
  phase: number,
): boolean {
  // The garment's colour isn't passed on; of the two colours a print can follow the accent alone.
  return paintPrint(TEES, ctx, shape, accent, phase);
}
