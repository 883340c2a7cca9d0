/** Prints of the classic tees: flat colours without rims or gloss. */
import { oval } from "../kit/artKit";
import {
  bar,
  disc,
  fillShape,
  glint,
  mirrored,
  peak,
  placed,
  polar,
  star,
  strokeArc,
  strokeShape,
} from "../kit/flatShapes";
import { sameColor, shadeColor, WEAR_RAINBOW } from "../kit/wearKit";
import { drawJackOLantern } from "./figures";
import { paintWear, type WearPainter } from "./painters";

const DARK = "#1c1f2e";
const PUPIL = "#1c1730";
const YELLOW = "#ffe14a";

/**
 * The fabric shows through between the patches, and the tints come from both colours: the pale one
 * is the fabric lightened, the deep one the accent darkened. The star goes on last, over the
 * patches.
 */
const camouflage: WearPainter = (ctx, color, accent) => {
  const pale = shadeColor(color, 0.35);
  const deep = shadeColor(accent, -0.3);
  oval(ctx, -6, -11, 4, 2.5, accent, 0.4);
  oval(ctx, 5, -9, 4.5, 2.6, pale, 0.4);
  oval(ctx, -3, -4, 4.6, 2.4, pale, 0.4);
  oval(ctx, 6, -2.5, 3.6, 2, accent, 0.4);
  oval(ctx, -8, -2, 2.6, 1.8, deep, 0.4);
  oval(ctx, 1, -13, 3, 1.6, deep, 0.4);
  star(ctx, 0, -7.5, 3, 1.3, YELLOW);
};

/**
 * Each layer is one closed band of four tongues standing on y 0. The tallest comes first, since
 * each later one is lower and narrower and has to lie on top to be seen.
 */
const flames: WearPainter = (ctx, _color, accent) => {
  for (const [height, inset, fill] of [
    [14, 0, accent],
    [9, 2.5, "#ffd23a"],
    [4.5, 5, "#fff3b0"],
  ] as const) {
    // The inset is taken off both ends before the rest is shared by four tongues: 5 units each at
    // inset 0, 3.75 at 2.5, 2.5 at 5.
    const width = (20 - 2 * inset) / 4;
    let band = `M${inset - 10} 0`;
    for (let tongue = 0; tongue < 4; tongue++) {
      const left = inset - 10 + tongue * width;
      const right = left + width;
      // Odd tongues reach only 0.8 of the height, so the outer layer peaks at -14, -11.2, -14 and
      // -11.2.
      const top = tongue % 2 ? -0.8 * height : -height;
      // Two curves make a tongue, up to the tip and back to the baseline, where the next one
      // starts. The tip leans 1 unit right of the middle: the first outer tongue runs from -10 to
      // -5 with its tip at -6.5.
      band +=
        `Q${left} ${-0.6 * height} ${(left + right) / 2 + 1} ${top} ` +
        `Q${right - 1} ${-0.45 * height} ${right} 0`;
    }
    fillShape(ctx, `${band} Z`, fill);
  }
};

const tieDye: WearPainter = (ctx) => {
  // Counts down so that the largest disc, radius 10, is painted first and the smallest, radius 2,
  // last; the other way round, only the largest would show. The palette needs at least six
  // colours.
  for (let k = 5; k >= 0; k--) disc(ctx, 0, -7, 2 + 1.6 * k, WEAR_RAINBOW[k]);
  let spiral = "M0 -7";
  // The radius grows with the angle over nearly two turns. The last step, at 12.4 radians, gives
  // 9.92, just inside the outer disc.
  for (let angle = 0.2; angle < 4 * Math.PI; angle += 0.2) spiral += `L${polar(0.8 * angle, angle, 0, -7)}`;
  strokeShape(ctx, spiral, "rgba(255,255,255,0.5)", 1);
};

const rocket: WearPainter = (ctx, _color, accent) => {
  for (const [x, y, size] of [
    [-8, -12, 1.2],
    [7, -13, 0.9],
    [8, -4, 1.1],
  ]) {
    glint(ctx, x, y, 1.6 * size, 0.6 * size);
  }
  // The rocket is drawn upright round its own middle and tilted as a whole. Flame and fins come
  // before the body, which covers their inner edges.
  placed(ctx, 0, -7, 0.6, () => {
    fillShape(ctx, "M-2 5 Q0 11 2 5 Z", "#ffd23a");
    mirrored(ctx, () => fillShape(ctx, "M2.4 3 L5 6 L2.4 5.5 Z", accent));
    fillShape(ctx, "M0 -8 Q3.4 -3 2.6 5 H-2.6 Q-3.4 -3 0 -8 Z", "#e9eef7");
    fillShape(ctx, "M0 -8 Q2.2 -5.5 2.6 -3.5 H-2.6 Q-2.2 -5.5 0 -8 Z", accent);
    disc(ctx, 0, -0.5, 1.4, "#3fb4ff");
  });
};

const dinosaur: WearPainter = (ctx, color, accent) => {
  fillShape(ctx, "M-8 -1 L-7 -9 Q-5 -14 2 -13 Q9 -13 9 -8 V-5 H1 L0 -1 Z", accent);
  // On white, spikes of the fabric's shade and white teeth would be lost.
  const white = sameColor(color, "#ffffff");
  const spikes = white ? "#3fae5a" : shadeColor(color, -0.3);
  fillShape(ctx, "M-6.5 -12.8 L-5 -15.5 L-3.5 -12.8 Z M-3.5 -12.8 L-2 -15.5 L-.5 -12.8 Z", spikes);
  disc(ctx, 3, -10, 1.2, PUPIL);
  // The teeth hang from y -5, the lower edge of the jaw, so they have to move with it.
  fillShape(
    ctx,
    "M2 -5 L3 -3.4 L4 -5 Z M4.5 -5 L5.5 -3.4 L6.5 -5 Z M7 -5 L8 -3.4 L9 -5 Z",
    white ? "#c3cede" : "#ffffff",
  );
};

const gamepad: WearPainter = (ctx, _color, accent) => {
  const pad = "M-9 -9 Q0 -12 9 -9 Q12 -2 9 -1 Q6 0 4 -4 H-4 Q-6 0 -9 -1 Q-12 -2 -9 -9 Z";
  fillShape(ctx, pad, accent);
  ctx.fillStyle = DARK;
  // This bar and the next cross at (-6.5, -5.9), the middle of both; moving one alone would make
  // the cross lopsided.
  ctx.fillRect(-7.3, -8.2, 1.6, 4.6);
  ctx.fillRect(-8.8, -6.7, 4.6, 1.6);
  disc(ctx, 5.5, -8.4, 0.95, "#ff4f5e");
  disc(ctx, 7.6, -6.6, 0.95, "#4fd17a");
  disc(ctx, 5.5, -4.8, 0.95, "#3fb4ff");
  disc(ctx, 3.4, -6.6, 0.95, YELLOW);
};

const racingFlag: WearPainter = (ctx, _color, accent) => {
  placed(ctx, -1, -8, -0.12, () => {
    ctx.fillStyle = "#8a90a6";
    ctx.fillRect(-8, -6, 1.2, 13);
    for (let row = 0; row < 4; row++) {
      for (let column = 0; column < 6; column++) {
        ctx.fillStyle = (row + column) % 2 ? accent : "#ffffff";
        // The squares start at -6.8, the right edge of the pole. The wave depends on the column
        // alone, so a column shifts as a whole and the flag ripples without gaps between its rows.
        ctx.fillRect(-6.8 + 2.4 * column, -6 + 2.4 * row + 0.9 * Math.sin(0.9 * column), 2.4, 2.4);
      }
    }
  });
};

const galaxyCat: WearPainter = (ctx, _color, accent) => {
  for (const [x, y] of [
    [-8, -13],
    [7, -12],
    [-7, -3],
    [8, -2],
    [0, -14],
  ]) {
    glint(ctx, x, y, 1.2, 0.45);
  }
  const head = "M-6 -11 L-5 -14.5 L-2.5 -11.5 H2.5 L5 -14.5 L6 -11 Q7.5 -3 0 -2 Q-7.5 -3 -6 -11 Z";
  fillShape(ctx, head, "#1a1036");
  for (const x of [-2.6, 2.6]) glint(ctx, x, -8, 1.8, 0.8, accent);
  fillShape(ctx, "M-.8 -5.6 H.8 L0 -4.6 Z", "#ff7ad1");
};

const ringmasterCoat: WearPainter = (ctx, color, accent) => {
  fillShape(ctx, "M-3 -14 H3 L0 -3 Z", "#ffffff");
  // Only the right half is described: lapel, half of the bow tie, and a column of buttons. The
  // bow's halves meet in a point at x 0.
  mirrored(ctx, () => {
    fillShape(ctx, "M3 -14 H7 L1.5 -5 Z", shadeColor(color, -0.3));
    fillShape(ctx, "M0 -12.5 L3.5 -14.5 V-10.5 Z", accent);
    for (const y of [-8, -4.5, -1]) disc(ctx, 5, y, 1.1, accent);
  });
};

const goldCollar: WearPainter = (ctx, color, accent) => {
  const rings = [accent, "#2a5bd7", accent, "#36b39a"];
  // Painted from the outside in, at sizes 12.6, 10.4, 8.2 and 6, so that each smaller piece leaves
  // a band of the one before. The fabric's colour at size 5 then opens the neck.
  for (let n = 3; n >= 0; n--) peak(ctx, 0, -14, 6 + 2.2 * n, 6 + 2.2 * n, rings[n]);
  peak(ctx, 0, -14, 5, 5, color);
  for (let k = 0; k <= 6; k++) {
    // Seven beads fan out below the neck from 0.1 to about 0.9 of a half turn, with the fourth
    // almost straight down. Their distance of 13.6 puts them just beyond the largest band.
    const turn = Math.PI * (0.1 + 0.133 * k);
    placed(ctx, 0, -14, turn, () => oval(ctx, 13.6, 0, 1, 1.6, accent));
  }
};

const monsterFur: WearPainter = (ctx, color, accent) => {
  let fringe = "";
  for (let x = -9; x <= 9; x += 3) fringe += `M${x - 1.5} 0 L${x} -3 L${x + 1.5} 0 Z`;
  fillShape(ctx, fringe, shadeColor(color, -0.3));
  for (const [x, r] of [
    [-3.6, 2.8],
    [3.6, 3.3],
  ]) {
    // Iris and pupil scale with the eye, so the uneven pair keeps its proportions. Both are
    // shifted right, the pupil a little further, which turns the gaze aside.
    disc(ctx, x, -10, r, "#ffffff");
    disc(ctx, x + 0.6, -9.6, r / 2, accent);
    disc(ctx, x + 0.8, -9.5, r / 4, PUPIL);
  }
  fillShape(ctx, "M-5 -5.5 Q0 -1 5 -5.5 Z", PUPIL);
  mirrored(ctx, () => fillShape(ctx, "M1.4 -5.3 L2.5 -3.3 L3.6 -5.3 Z", "#ffffff"));
};

const hibiscus: WearPainter = (ctx, _color, accent) => {
  const leaf = "#3aa65a";
  oval(ctx, -7, -4, 1.8, 3.6, leaf, -0.6);
  oval(ctx, 6, -12, 1.8, 3.6, leaf, 0.8);
  oval(ctx, 8, -3, 1.8, 3.6, leaf, 2.2);
  for (const [x, y, size] of [
    [-4, -10, 3.4],
    [4, -5, 2.8],
  ]) {
    for (let k = 0; k < 5; k++) {
      // Five petals stand 72 degrees apart, the first pointing up because of the quarter turn
      // taken off. Each reaches from 0.07 to 1.17 of the size, and the disc painted afterwards
      // hides the inner ends.
      placed(ctx, x, y, (2 * Math.PI * k) / 5 - Math.PI / 2, () =>
        oval(ctx, 0.62 * size, 0, 0.55 * size, 0.4 * size, accent),
      );
    }
    disc(ctx, x, y, 0.28 * size, shadeColor(accent, -0.35));
  }
};

const dragonScale: WearPainter = (ctx, color, accent) => {
  const scale = shadeColor(color, -0.3);
  for (let row = 0; row < 4; row++) {
    for (let column = -2; column <= 2; column++) {
      // Odd rows move by 2.1, half the spacing of 4.2, so that scales sit between those of the row
      // above.
      peak(ctx, 4.2 * column + (row % 2 ? 2.1 : 0), -13 + 3.6 * row, 2.2, 2.2, scale);
    }
  }
  fillShape(ctx, "M0 -12 Q4.5 -7 2.6 -3 Q0 -1.5 -2.6 -3 Q-4.5 -7 0 -12 Z", accent);
  fillShape(ctx, "M0 -8 Q2 -5.5 1 -3.5 Q0 -3 -1 -3.5 Q-2 -5.5 0 -8 Z", shadeColor(accent, 0.55));
};

const sailor: WearPainter = (ctx, _color, accent) => {
  ctx.fillStyle = accent;
  for (const y of [-13, -9.4, -5.8, -2.2]) ctx.fillRect(-10, y, 20, 1.6);
  // The ring is made of two half circles because an arc that ends where it starts draws nothing.
  const anchor =
    "M0 -11 V-3 M-3 -8.5 H3 M-4 -5 Q0 -1 4 -5 M1.6 -12.4 A1.6 1.6 0 1 1 -1.6 -12.4 A1.6 1.6 0 1 1 1.6 -12.4";
  strokeShape(ctx, anchor, "#e0404f", 1.6);
};

const turntable: WearPainter = (ctx, _color, accent, phase) => {
  // A phase growing by 1 is one full turn. The plain grooves look alike at any angle; the label's
  // mark and the streak of light show the spin.
  placed(ctx, -1, -7, 2 * Math.PI * phase, () => {
    disc(ctx, 0, 0, 6.3, DARK);
    for (const r of [3.4, 4.4, 5.4]) strokeArc(ctx, 0, 0, r, r, 0, 2 * Math.PI, "#3a4058", 0.6);
    disc(ctx, 0, 0, 2.2, accent);
    bar(ctx, -0.4, -2.2, 0.8, 1.4, 0, "#ffffff");
    strokeArc(ctx, 0, 0, 4.6, 4.6, -0.6, 0.2, "rgba(255,255,255,0.45)", 0.8);
  });
  // Drawn outside the turned block, so the arm stays still while the record spins. Its tip at (3,
  // -4) is 5 units from the record's centre: on the grooves, between the label's 2.2 and the rim's
  // 6.3.
  strokeShape(ctx, "M8 -13 L6 -6 L3 -4", "#c9d2e0", 1.1);
  disc(ctx, 8, -13, 1.2, "#c9d2e0");
};

const pumpkin: WearPainter = (ctx, _color, accent, phase) => {
  drawJackOLantern(ctx, 0, -7, 7.5, 5.8, accent, YELLOW, phase);
  strokeShape(ctx, "M0 -12.4 Q.6 -14.6 2.4 -14.8", "#3d7a2e", 1.6);
};

const TEES: ReadonlyMap<string, WearPainter> = new Map([
  ["classic-camo", camouflage],
  ["classic-flames", flames],
  ["classic-tiedye", tieDye],
  ["classic-rocket", rocket],
  ["classic-dino", dinosaur],
  ["classic-gamepad", gamepad],
  ["classic-racingflag", racingFlag],
  ["classic-galaxycat", galaxyCat],
  ["classic-ringcoat", ringmasterCoat],
  ["classic-goldcollar", goldCollar],
  ["classic-monsterfur", monsterFur],
  ["classic-hibiscus", hibiscus],
  ["classic-dragonscale", dragonScale],
  ["classic-sailor", sailor],
  ["classic-turntable", turntable],
  ["classic-pumpkintee", pumpkin],
]);

/** True when this family knows the shape and has drawn it. `color` is the fabric's. */
export function drawClassicTee(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
  phase: number,
): boolean {
  // The phase goes to whichever painter is chosen, but only the turntable and the pumpkin take it;
  // the other prints are still.
  return paintWear(TEES, ctx, shape, color, accent, phase);
}
