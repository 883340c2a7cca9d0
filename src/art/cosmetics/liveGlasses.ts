/** Glasses that move: `phase` runs from 0 to 1 in each loop. */
import { TAU } from "../../core/numbers";
import {
  atAlpha,
  bar,
  clipped,
  disc,
  fillShape,
  glint,
  placed,
  polar,
  strokeArc,
  strokeShape,
  wedge,
} from "../kit/flatShapes";
import { heartbeat, heartPath, twinkle, WEAR_RAINBOW, wearGloss } from "../kit/wearKit";
import { bridge, eachLens, temples } from "./glassesParts";
import { drawHalloweenGlasses } from "./halloweenGlasses";
import { paintWear, type WearPainter } from "./painters";

/**
 * Paints glasses whose moving parts are computed anew from phase on each call, with nothing
 * remembered between frames. drawLiveGlasses offers the shape to the halloween family first and
 * then looks in its own GLASSES table. Most painters here use eachLens for what sits at the eyes,
 * plus bridge and temples for the frame, while the visors are one wide bar. Some clip to the path
 * that the previous shape left on the context, so the order of those calls matters.
 */
const YELLOW = "#ffe14a";

const equalizerShades: WearPainter = (ctx, color, accent, phase) => {
  eachLens(ctx, (side) => {
    bar(ctx, -6.5, -5, 13, 10, 2.5, color);
    bar(ctx, -5.2, -3.8, 10.4, 7.6, 1.6, "#141826");
    for (let k = 0; k < 4; k++) {
      // The right lens uses indices 4 to 7, so its bars differ from those on the left. Bars grow
      // upward from y = 3.2: a height of 4 starts at -0.8 and is yellow, one above 5 is red.
      const height = 6.6 * twinkle(phase, side > 0 ? k + 4 : k);
      ctx.fillStyle = height > 5 ? "#ff4f5e" : height > 3.5 ? YELLOW : accent;
      ctx.fillRect(-4.4 + 2.5 * k, 3.2 - height, 1.8, height);
    }
  });
  bridge(ctx, 1, -1, color);
  temples(ctx, 13.5, color);
};

const heartbeatGlasses: WearPainter = (ctx, color, accent, phase) => {
  const size = 5 + 1.2 * heartbeat(phase);
  eachLens(ctx, () => {
    ctx.fillStyle = color;
    heartPath(ctx, 0, 0, size + 1.4, true);
    ctx.fill();
    // Appends an alpha of about 0.87, so accent must be a six-digit hex colour. The canvas ignores
    // a colour it cannot parse and would keep the frame's colour.
    ctx.fillStyle = `${accent}dd`;
    heartPath(ctx, 0, 0, size, true);
    ctx.fill();
    wearGloss(ctx, -2, -2.4, 1.4, 0.8, -0.5, 0.7);
  });
  bridge(ctx, 1, -1.5, color);
  temples(ctx, 13, color);
};

const codeVisor: WearPainter = (ctx, color, accent, phase) => {
  bar(ctx, -15, -5.5, 30, 11, 4, color);
  bar(ctx, -12.8, -3.6, 25.6, 7.2, 2.6, "#06120a");
  ctx.save();
  // Clips to the dark screen, whose path is still current after bar; save does not touch the path.
  // The restore below ends both the clip and the changed globalAlpha.
  ctx.clip();
  for (let column = 0; column < 9; column++) {
    // Columns fall at speeds of 1, 1.5 or 2, and 0.27 per column staggers them. At phase 0.5,
    // column 1 has a fall of 1.02, which wraps to 0.02 and puts its first drop at y = -3.82.
    const fall = phase * (1 + 0.5 * (column % 3)) + 0.27 * column;
    for (let drop = 0; drop < 4; drop++) {
      ctx.globalAlpha = 1 - 0.22 * drop;
      ctx.fillStyle = drop === 0 ? "#d6ffe0" : accent;
      const y = -4 + 9 * ((fall + 0.25 * drop) % 1);
      ctx.fillRect(-11.5 + 2.9 * column, y, 1.2, drop === 1 ? 1.6 : 1);
    }
  }
  ctx.restore();
  temples(ctx, 15, color);
};

const hypnoWheels: WearPainter = (ctx, color, accent, phase) => {
  eachLens(ctx, (side) => {
    disc(ctx, 0, 0, 6.3, color);
    disc(ctx, 0, 0, 4.9, "#ffffff");
    // The wheels turn in opposite directions. This turn and the quarter turns below add up and are
    // not undone here; eachLens has to restore the context after each lens.
    ctx.rotate(-side * TAU * phase);
    for (let blade = 0; blade < 4; blade++) {
      ctx.rotate(TAU / 4);
      fillShape(ctx, "M0 0 Q3.4 -1 4.9 1.6 V3.3 Q2 .8 0 0 Z", accent);
    }
  });
  bridge(ctx, 1, 0, color);
  temples(ctx, 13, color);
};

const radarVisor: WearPainter = (ctx, color, accent, phase) => {
  bar(ctx, -15, -5, 30, 10, 4.5, color);
  const screen = "#0b1a14";
  disc(ctx, 0, 0, 6, screen);
  for (const x of [-10, 10]) bar(ctx, x - 3.2, -2.6, 6.4, 5.2, 2, screen);
  for (const r of [2, 4]) strokeArc(ctx, 0, 0, r, r, 0, TAU, `${accent}88`, 0.6);
  const beam = TAU * phase;
  // The faint wedge covers the 0.9 radians the beam has just swept, so it trails behind.
  atAlpha(ctx, 0.45, () => wedge(ctx, 0, 0, 5.6, beam - 0.9, beam, accent));
  strokeShape(ctx, `M0 0 L${polar(5.6, beam)}`, accent, 1);
  // How far the beam has turned since it passed the blip at angle 2.2. Adding TAU avoids a
  // negative remainder: a beam at 0 gives 4.08, not lit, and one at 3 gives 0.8, lit.
  const since = (beam - 2.2 + TAU) % TAU;
  const seen = since < 1.4;
  placed(ctx, 0, 0, 2.2, () => disc(ctx, 3.4, 0, seen ? 1.1 : 0.6, seen ? "#ffffff" : accent));
  temples(ctx, 15, color);
};

const starryLenses: WearPainter = (ctx, color, accent, phase) => {
  const stars = [
    [-2, -1.8],
    [1.8, -2.6],
    [-0.5, 2],
    [2.6, 1.2],
  ];
  eachLens(ctx, (side) => {
    disc(ctx, 0, 0, 6.2, color);
    disc(ctx, 0, 0, 4.8, "#1a1036");
    stars.forEach(([x, y], k) => {
      // Sizes stay between 0.4 and 1, so no star vanishes, and 0.29 of a turn per star keeps them
      // from peaking together.
      const size = 0.4 + 0.6 * Math.abs(Math.sin(TAU * (phase + 0.29 * k + (side > 0 ? 0.5 : 0))));
      glint(ctx, x, y, 1.6 * size, 0.5 * size, k % 2 ? accent : "#ffffff");
    });
  });
  bridge(ctx, 1, 0, color);
  temples(ctx, 13, color);
};

/** Four tongues that lick up from the lower edge of a lens. */
function flameData(phase: number, scale: number, shift: number): string {
  let flames = "M-6 4";
  for (let tongue = 0; tongue < 4; tongue++) {
    const x = -5 + 3.3 * tongue;
    // At scale 1 the height runs from 4 to 6.5, which puts the tip, at 3.5 - height, between y =
    // -0.5 and -3.
    const height = scale * (4 + 2.5 * Math.abs(Math.sin(TAU * (2 * phase + 0.31 * tongue + shift))));
    flames +=
      `Q${x} ${3 - 0.5 * height} ${x + 1.2} ${3.5 - height} ` +
      `Q${x + 2.4} ${3 - 0.4 * height} ${x + 3.3} 4`;
  }
  return `${flames} Z`;
}

const fireEyes: WearPainter = (ctx, color, accent, phase) => {
  eachLens(ctx, () => {
    bar(ctx, -6.5, -4.5, 13, 9, 3.5, color);
    bar(ctx, -5.2, -3.4, 10.4, 6.8, 2.6, "#1a0b06");
    // Uses the path of the inner bar just drawn. The last tongue ends at x = 8.2, well outside the
    // lens, and would otherwise show on the frame.
    ctx.clip();
    fillShape(ctx, flameData(phase, 1, 0), accent);
    // The smaller flame is shifted by 0.2 of a turn, so it flickers out of step with the one
    // behind it.
    fillShape(ctx, flameData(phase, 0.62, 0.2), YELLOW);
  });
  bridge(ctx, 1, -1, color);
  temples(ctx, 13.5, color);
};

const googlyEyes: WearPainter = (ctx, color, _accent, phase) => {
  // Frame parts come first here, so that the large eyes cover their ends.
  bridge(ctx, 0.5, 0, color);
  temples(ctx, 13.5, color);
  eachLens(ctx, (side) => {
    const r = side > 0 ? 6.2 : 5.6;
    // Whole turns, or the pupil would jump at the end of the loop.
    const angle = TAU * (side > 0 ? 0.3 - 2 * phase : phase);
    disc(ctx, 0, 0, r + 1.4, color);
    disc(ctx, 0, 0, r, "#ffffff");
    disc(ctx, 0.42 * r * Math.cos(angle), 0.42 * r * Math.sin(angle) + 1, 0.45 * r, "#1c1730");
    wearGloss(ctx, -0.4 * r, -0.45 * r, 0.25 * r, 0.15 * r, -0.4, 0.9);
  });
};

const rainbowWave: WearPainter = (ctx, color, _accent, phase) => {
  const offset = 6 * phase;
  const first = Math.floor(offset);
  eachLens(ctx, () => {
    fillShape(ctx, "M-6.5 -4 H6.5 Q6.5 5 0 5 Q-6.5 5 -6.5 -4 Z", color);
    clipped(ctx, "M-5.2 -3 H5.2 Q5.2 3.8 0 3.8 Q-5.2 3.8 -5.2 -3 Z", () => {
      // Six stripes fill the lens at any offset. At phase 0.25 the offset is 1.5: k runs from 1 to
      // 6, the top stripe starts at y = -3.7, and k = 6 takes colour 0 again. At phase 1 the
      // picture equals that at 0.
      for (let k = first; k < first + 6; k++) {
        ctx.fillStyle = WEAR_RAINBOW[k % 6];
        // A stripe is 0.1 higher than the step of 1.4, so neighbours overlap and no gap shows.
        ctx.fillRect(-6, -3 + 1.4 * (k - offset), 12, 1.5);
      }
    });
  });
  bridge(ctx, 1, -2, color);
  temples(ctx, 13.5, color);
};

const redScanner: WearPainter = (ctx, color, accent, phase) => {
  bar(ctx, -15.5, -4.5, 31, 9, 4, color);
  bar(ctx, -13.5, -2.6, 27, 5.2, 2.4, "#12141f");
  const x = 10 * Math.sin(TAU * phase);
  // The cosine is the direction and relative speed of x. At phase 0 the ghosts lie 1.6 to 6.4 to
  // the left of a light moving right; at the turning points it is about 0 and they gather under
  // the light.
  const speed = Math.cos(TAU * phase);
  // Counts down so that the faintest ghost is at the bottom and the full light on top.
  for (let n = 4; n >= 0; n--) {
    atAlpha(ctx, 1 - 0.2 * n, () => bar(ctx, x - 1.6 * n * speed - 2, -2, 4, 4, 1.4, accent));
  }
  bar(ctx, x - 1, -1, 2, 2, 0.8, "#ffd6dc");
  temples(ctx, 15.5, color);
};

const GLASSES: ReadonlyMap<string, WearPainter> = new Map([
  ["eqshades", equalizerShades],
  ["heartbeat", heartbeatGlasses],
  ["codevisor", codeVisor],
  ["hypnowheel", hypnoWheels],
  ["radarvisor", radarVisor],
  ["starlens", starryLenses],
  ["fireeyes", fireEyes],
  ["googly", googlyEyes],
  ["rainbowwave", rainbowWave],
  ["scanner", redScanner],
]);

/** True when this family knows the shape and has drawn it. */
export function drawLiveGlasses(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
  phase: number,
): boolean {
  // The second table is tried only when the first call returns false, so a name present in both
  // would get the halloween glasses.
  return (
    drawHalloweenGlasses(ctx, shape, color, accent, phase) ||
    paintWear(GLASSES, ctx, shape, color, accent, phase)
  );
}
