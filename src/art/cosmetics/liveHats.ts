/** Hats that move: `phase` runs from 0 to 1 in each loop. */
import { TAU } from "../../core/numbers";
import { isBackView, oval, type Surface } from "../kit/artKit";
import {
  bar,
  clipped,
  disc,
  dome,
  fillShape,
  glint,
  peak,
  placed,
  star,
  strokeArc,
  strokeShape,
} from "../kit/flatShapes";
import { shadeColor, WEAR_RAINBOW, wearGloss } from "../kit/wearKit";
import { drawHalloweenHat, ribbedCuff } from "./halloweenHats";
import { paintWear, type WearPainter } from "./painters";

/**
 * Draws a family of animated hats as flat canvas shapes round an origin near the brim, with
 * negative y pointing up. drawLiveHat tries the halloween collection first and then looks the
 * shape up in HATS, whose painter receives both colours and `phase`. The painters keep no state of
 * their own between frames. Motion is built so that phase 1 meets phase 0 without a jump: sines of
 * whole multiples of TAU * phase, ages wrapped with % 1, or parts out of sight at both ends.
 * Layers go down from back to front, so the order of calls decides what covers what.
 */
const GOLD = "#ffe14a";

const ledCap: WearPainter = (ctx, color, accent, phase) => {
  dome(ctx, 0, 0, 12.5, 10.5, color);
  ctx.fillRect(-12.5, -1, 25, 2);
  oval(ctx, -4, -6, 5, 3, shadeColor(color, 0.3), -0.5);
  peak(ctx, 4, 0, 14, 4.4, shadeColor(color, -0.35));
  if (isBackView()) return;
  bar(ctx, -8.5, -8.2, 17, 6.6, 1.8, "#151827");
  // The loop has 12 steps and the lights repeat after 4 columns, so the pattern runs by three
  // times and closes. The tiny addend keeps a phase such as 7/12, which may land just under a
  // whole number after multiplying, from falling back one step.
  const frame = Math.floor(12 * phase + 1e-6);
  for (let row = 0; row < 3; row++) {
    for (let column = 0; column < 8; column++) {
      // The middle row runs one column behind, so that the lights form arrow heads.
      const lit = (column - frame + (row === 1 ? 1 : 0)) % 4 === 0;
      // The remainder also works left of the frame: column 1 at frame 5 in the top row gives -4 %
      // 4, that is -0, and -0 === 0 holds.
      disc(ctx, -7 + 2 * column, -6.8 + 2 * row, 0.75, lit ? accent : "#2c3148");
    }
  }
  disc(ctx, 0, -10.3, 1.8, shadeColor(color, -0.2));
};

const sequinBucket: WearPainter = (ctx, color, accent, phase) => {
  oval(ctx, 0, 1, 17, 5, shadeColor(color, -0.3));
  const crown = "M-11 1 L-9 -11 Q0 -14 9 -11 L11 1 Z";
  fillShape(ctx, crown, color);
  const lit = shadeColor(color, 0.35);
  const dull = shadeColor(color, -0.15);
  clipped(ctx, crown, () => {
    for (let row = 0; row < 6; row++) {
      const y = -13 + 2.6 * row;
      // The upper three rows hold 10 sequins from x = -12, the lower three 9 from -10.7, a shift
      // of half the 2.6 spacing.
      const upper = row < 3;
      for (let k = 0; k < (upper ? 10 : 9); k++) {
        const x = (upper ? -12 : -10.7) + 2.6 * k;
        // A slanted wave travels to the right, two full cycles per loop. Its height picks the
        // shade: above 0.75 white, above 0.2 lit, otherwise dull.
        const wave = Math.sin(TAU * 2 * phase - 0.35 * x + 0.2 * y);
        disc(ctx, x, y, 1.05, wave > 0.75 ? "#ffffff" : wave > 0.2 ? lit : dull);
      }
    }
  });
  bar(ctx, -10.5, -3, 21, 3, 1.2, accent);
  const glints = [
    [-7, -9],
    [6, -6],
    [0, -12],
  ];
  glints.forEach(([x, y], k) => {
    // The glints start a third of a loop apart and live for 0.35 of it, with full size at age
    // 0.175. Past 0.35 the sine, and so the size, would turn negative, hence the return.
    const age = (phase + k / 3) % 1;
    if (age >= 0.35) return;
    const size = Math.sin((Math.PI * age) / 0.35);
    glint(ctx, x, y, 3.4 * size, 0.8 * size);
  });
};

const pomBeanie: WearPainter = (ctx, color, accent, phase) => {
  // The absolute value folds the sine into two hops per loop, with landings at phase 0 and 0.5.
  const bounce = Math.abs(Math.sin(TAU * phase));
  // On landing squash is 0.78, so the pom is drawn 0.78 as high and 1 / 0.78, about 1.28, as wide.
  // At the top of the hop it is round.
  const squash = 1 - 0.22 * (1 - bounce);
  placed(ctx, 1.2 * Math.sin(TAU * phase + 0.6), -10.5 - 4 * bounce, 0, () => {
    ctx.scale(1 / squash, squash);
    for (let k = 0; k < 9; k++) {
      const angle = (TAU * k) / 9;
      disc(ctx, 3 * Math.cos(angle), -4 + 3 * Math.sin(angle), 2.2, accent);
    }
    disc(ctx, 0, -4, 3.4, accent);
    disc(ctx, -1.4, -5.6, 1.4, shadeColor(accent, 0.5));
  });
  dome(ctx, 0, 0, 13, 12.5, color);
  // The clip path repeats the dome's 13 by 12.5 half ellipse, so that the stripes stop at its
  // edge. Change both together.
  clipped(ctx, "M-13 0 A13 12.5 0 0 1 13 0 Z", () => {
    ctx.fillStyle = accent;
    ctx.fillRect(-14, -10, 28, 2);
    ctx.fillRect(-14, -6, 28, 2);
  });
  ribbedCuff(ctx, shadeColor(color, -0.3), shadeColor(color, -0.5));
};

const starWizard: WearPainter = (ctx, color, accent, phase) => {
  const sway = 3.2 * Math.sin(TAU * phase);
  oval(ctx, 0, 0, 18, 5, shadeColor(color, -0.3));
  // The tip takes the sway in full and the other moving points take 0.8, 0.4 and 0.3 of it, so the
  // cone bends instead of sliding over its brim.
  const left = `M-10.5 -1 Q-5 -14 ${-1 + 0.3 * sway} -24`;
  const tip = `${9 + sway} -27`;
  const cone = `${left} Q${4 + 0.8 * sway} -31 ${tip} Q${4 + 0.4 * sway} -24 3.5 -18 Q6 -8 10.5 -1 Z`;
  fillShape(ctx, cone, color);
  // `left` is an open path and serves twice: as the cone's left edge and, closed through the foot
  // at x = -3, as the lit strip that bends with it.
  clipped(ctx, cone, () => fillShape(ctx, `${left} L-3 -1 Z`, shadeColor(color, 0.25)));
  bar(ctx, -10.8, -5, 21.6, 4, 1.5, accent);
  const stars = [
    [-4, -10],
    [3, -13],
    [-1, -18],
    [5 + 0.6 * sway, -24],
  ];
  stars.forEach(([x, y], k) => {
    const size = 0.35 + 0.65 * Math.abs(Math.sin(TAU * (phase + 0.27 * k)));
    star(ctx, x, y, 2.4 * size, size, k % 2 ? "#ffffff" : accent);
  });
  disc(ctx, 9 + sway, -27, 1.6, GOLD);
};

/** How far the ears stand out of the hat, 0..1. */
function earRise(phase: number): number {
  // The ears rise from 0.15 to 0.3, stay up until 0.7 and are gone at 0.82: phase 0.225 gives 0.5,
  // and so does 0.76. Beyond 0.82 the last formula would go below zero, so this test comes first.
  if (phase < 0.15 || phase >= 0.82) return 0;
  if (phase < 0.3) return (phase - 0.15) / 0.15;
  return phase <= 0.7 ? 1 : 1 - (phase - 0.7) / 0.12;
}

const magicTopHat: WearPainter = (ctx, color, accent, phase) => {
  oval(ctx, 0, 0, 17, 5, shadeColor(color, -0.3));
  bar(ctx, -9.5, -18, 19, 18, 0, color);
  bar(ctx, -9.5, -18, 4, 18, 0, shadeColor(color, 0.18));
  bar(ctx, -9.5, -6, 19, 4, 0, accent);
  oval(ctx, 0, -18, 9.5, 3.4, shadeColor(color, -0.45));
  const rise = earRise(phase);
  // Without this return white stubs would show in the opening, because the outer ear ovals keep a
  // radius of 1 even at height 0.
  if (rise === 0) return;
  const height = 12 * rise;
  const wobble = 0.12 * rise * Math.sin(TAU * 3 * phase);
  // The ears end behind the front of the rim.
  clipped(ctx, "M-12 -40 H12 V-18 H9.5 A9.5 3.4 0 0 1 -9.5 -18 H-12 Z", () => {
    for (const [x, turn] of [
      [-3, -0.18 - wobble],
      [3, 0.18 + wobble],
    ]) {
      placed(ctx, x, -17, turn, () => {
        oval(ctx, 0, -0.55 * height, 2.6, 0.6 * height + 1, "#ffffff");
        oval(ctx, 0, -0.55 * height, 1.2, 0.45 * height, "#ffb3c7");
      });
    }
  });
  // The sparks belong to the way up: rise passes 0.9 at about phase 0.285, and the limit of 0.42
  // ends them well before the ears sink.
  if (rise > 0.9 && phase < 0.42) {
    glint(ctx, 9, -26, 2.6, 0.8, GOLD);
    glint(ctx, -9, -22, 1.8, 0.6, GOLD);
  }
};

const jesterCap: WearPainter = (ctx, color, accent, phase) => {
  const gold = "#ffcc33";
  for (const k of [-1, 0, 1]) {
    const bend = 0.9 * k;
    const x = 14 * k + 2.2 * Math.sin(TAU * phase + 1.3 * k);
    const y = k === 0 ? -25 : -15 + 1.5 * Math.cos(TAU * phase + k);
    const flap =
      `M${5 * k - 6} -4 Q${6 * k - 4 + 2 * bend} -16 ${x} ${y} ` +
      `Q${6 * k + 2 + 3 * bend} -12 ${5 * k + 6} -4 Z`;
    fillShape(ctx, flap, k === 0 ? accent : color);
    disc(ctx, x, y + 1.6, 2.4, gold);
    bar(ctx, x - 1.6, y + 1.8, 3.2, 0.7, 0, shadeColor(gold, -0.4));
    wearGloss(ctx, x - 0.8, y + 0.8, 0.8, 0.5, -0.5, 0.8);
  }
  // Laid over the flaps, whose lower edges at y = -4 it hides.
  bar(ctx, -13.5, -5, 27, 5.5, 2.2, shadeColor(color, -0.35));
  for (let k = 0; k < 5; k++) {
    placed(ctx, -10 + 5 * k, -2.3, 0, () =>
      fillShape(ctx, "M0 -2.1 L1.6 0 L0 2.1 L-1.6 0 Z", k % 2 ? accent : gold),
    );
  }
};

const fez: WearPainter = (ctx, color, accent, phase) => {
  fillShape(ctx, "M-10 1 L-7.5 -14 L7.5 -14 L10 1 Z", color);
  fillShape(ctx, "M-10 1 L-7.5 -14 L-4.5 -14 L-6.5 1 Z", shadeColor(color, 0.25));
  bar(ctx, -10.4, -3, 20.8, 4, 1.4, shadeColor(color, -0.3));
  oval(ctx, 0, -14, 7.5, 2.2, shadeColor(color, -0.15));
  // The angle is measured from straight down and centred on 0.5, so it runs from -0.05 to 1.05 and
  // the tassel keeps to one side. At 0 the cord ends at (5, -6.5), at 1.05 near (12.8, -11).
  const swing = 0.55 * Math.sin(TAU * phase) + 0.5;
  const x = 5 + 9 * Math.sin(swing);
  const y = -15.5 + 9 * Math.cos(swing);
  strokeShape(ctx, `M0 -15 Q5 -16.5 ${x} ${y}`, shadeColor(accent, -0.25), 1.1);
  placed(ctx, x, y, -0.9 * swing, () => {
    fillShape(ctx, "M-1 0 L1 0 L2.6 6 L-2.6 6 Z", accent);
    const threads = "M-1 1 L-2 6 M-.5 1 L-1 6 M0 1 L0 6 M.5 1 L1 6 M1 1 L2 6";
    strokeShape(ctx, threads, shadeColor(accent, -0.3), 0.5);
    disc(ctx, 0, 0, 1.3, shadeColor(accent, 0.3));
  });
  disc(ctx, 0, -15, 1.3, shadeColor(accent, -0.25));
};

const starBoppers: WearPainter = (ctx, color, accent, phase) => {
  for (const side of [-1, 1]) {
    const bounce = 2.4 * Math.sin(TAU * 2 * phase + (side > 0 ? 0.9 : 0));
    const sway = 2.2 * Math.sin(TAU * phase + (side > 0 ? 2 : 0));
    const foot = 6 * side;
    const x = 9 * side + sway;
    const y = -25 + bounce;
    let spring = `M${foot} -1.5`;
    for (let j = 1; j <= 10; j++) {
      const t = j / 10;
      // Odd points go 1.5 right and even ones 1.5 left. The tenth has no offset, so the spring
      // ends straight below the star, at y + 3.
      const offset = j === 10 ? 0 : j % 2 ? 1.5 : -1.5;
      spring += `L${foot + (x - foot) * t + offset} ${-1.5 + (y + 4.5) * t}`;
    }
    strokeShape(ctx, spring, "#c9d2e0", 1.1);
    placed(ctx, x, y, 0.08 * sway + 0.04 * bounce, () => {
      star(ctx, 0, 0, 5.2, 2.4, side > 0 ? shadeColor(accent, 0.15) : accent);
      wearGloss(ctx, -1.4, -1.6, 1.4, 0.8, -0.5, 0.6);
    });
  }
  strokeArc(ctx, 0, 10, 14, 13, Math.PI * 1.1, Math.PI * 1.9, color, 3.2);
  strokeArc(ctx, 0, 9.4, 13.5, 12.4, Math.PI * 1.15, Math.PI * 1.45, shadeColor(color, 0.45), 1);
};

const partyHat: WearPainter = (ctx, color, accent, phase) => {
  placed(ctx, 0, 0, 0.12, () => {
    const cone = "M-10 0 L0 -26 L10 0 Z";
    fillShape(ctx, cone, color);
    clipped(ctx, cone, () => {
      for (let k = 0; k < 4; k++) {
        const y = -7 * k;
        fillShape(ctx, `M-12 ${y - 4} L12 ${y - 9} L12 ${y - 6} L-12 ${y - 1} Z`, accent);
      }
    });
    disc(ctx, 0, -26, 2.6, "#ffffff");
  });
  for (let k = 0; k < 7; k++) {
    // Seven pieces, a seventh of a loop apart, leave the tip in a steady stream and fan out up to
    // 1.26 radians to either side of straight up.
    const age = (phase + k / 7) % 1;
    const angle = -Math.PI / 2 + 0.42 * (k - 3);
    const reach = 4 + 14 * age;
    // The pieces are drawn outside the hat's tilted frame, so they start round x = 3, about where
    // the tilt of 0.12 puts the tip.
    const x = 3 + 1.3 * reach * Math.cos(angle);
    // A low arc: higher pieces would leave the hat's picture.
    const y = -27 + 0.45 * reach * Math.sin(angle) + 8 * age * age;
    // Pieces shrink as they age, for faded ones would show the outline's ink.
    const piece = () => bar(ctx, -1.3, -0.7, 2.6, 1.4, 0, WEAR_RAINBOW[k % 6]);
    placed(ctx, x, y, 6 * age + k, piece, 1.9 - 1.2 * age);
  }
};

const crystalCrown: WearPainter = (ctx, color, accent, phase) => {
  const crown = "M-14 1 L-14 -8 L-10 -17 L-6 -9 L0 -24 L6 -9 L10 -17 L14 -8 L14 1 Z";
  fillShape(ctx, crown, color);
  const facets = "M-12 -6 L-10 -17 L-9.4 -6 Z M-4 -6 L0 -24 L.6 -6 Z M8 -6 L10 -17 L10.6 -6 Z";
  fillShape(ctx, facets, shadeColor(color, 0.5));
  bar(ctx, -14.5, -3, 29, 4, 1.5, shadeColor(color, -0.35));
  for (const x of [-8, 0, 8]) disc(ctx, x, -1, 1.4, accent);
  // The gleam starts and ends beyond the crown's edges, so its jump back at the end of the loop
  // stays out of sight.
  const x = -22 + 44 * phase;
  clipped(ctx, crown, () =>
    fillShape(ctx, `M${x} 2 L${x + 5} 2 L${x + 13} -26 L${x + 8} -26 Z`, "rgba(255,255,255,0.55)"),
  );
  const twinkle = Math.sin(TAU * 2 * phase);
  // The threshold skips the half cycles in which the sine, and with it the size, is negative.
  if (twinkle > 0.1) glint(ctx, 0, -24, 4 * twinkle, 0.9 * twinkle);
};

const HATS: ReadonlyMap<string, WearPainter> = new Map([
  ["ledcap", ledCap],
  ["sequinbucket", sequinBucket],
  ["pombeanie", pomBeanie],
  ["starwizard", starWizard],
  ["magictop", magicTopHat],
  ["jester", jesterCap],
  ["fez", fez],
  ["boppers", starBoppers],
  ["partyhat", partyHat],
  ["crystalcrown", crystalCrown],
]);

/** True when this family or the halloween collection knows the shape and has drawn it. */
export function drawLiveHat(
  ctx: Surface,
  shape: string,
  color: string,
  accent: string,
  phase: number,
): boolean {
  // `||` stops at the first success, so HATS is consulted only when the halloween painter returns
  // false. A shape known to both is drawn once, by the halloween one.
  return (
    drawHalloweenHat(ctx, shape, color, accent, phase) || paintWear(HATS, ctx, shape, color, accent, phase)
  );
}
