/** What stands out around a head: crests, horns, manes, fins and big ears behind it, decorations over it. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  INK,
  inkFor,
  mixColor,
  type Point,
  polylinePath,
  quadCurvePath,
  roundBoxPath,
  shadedFill,
  starPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { placed } from "../../kit/flatShapes";
import { UNICORN_HAIR } from "../palette";
import { SIDES, shadedEllipse, shadedPair, shadedShape, spot } from "../shapes";
import { bySpecies, type HeadFrame, type HeadPainter } from "./headFrame";

/**
 * Paints what surrounds a head in separate layers, in units from the head's centre, with the crown
 * at -ry: parts behind the head, stands and sockets for eyes on top, the near ear, decorations
 * over the head and the heroes' masks. The exported painters take the same HeadFrame and choose by
 * species id, family or rig. Two tables, built once when the module loads, map ids to painters,
 * and an id without a row paints nothing there. Side ears are split between the layer behind and
 * the near-ear layer by one shared test. The layers keep no state between them, so the caller's
 * order decides what covers what.
 */
const GOLD = "#ffd84a";

/** A spike that stands on a base of twice `halfWidth`. */
function spike(
  ctx: CanvasRenderingContext2D,
  x: number,
  baseY: number,
  halfWidth: number,
  tipY: number,
  fill: string,
  line: number,
  tension = 0.3,
): void {
  // Canvas y grows downward, so a spike that points up needs a tipY smaller than its baseY.
  const points: Point[] = [
    [x - halfWidth, baseY],
    [x, tipY],
    [x + halfWidth, baseY],
  ];
  shadedShape(ctx, points, tension, { fill, line });
}

// ---------------------------------------------------------------- behind the head

const cheekRuffs =
  (color?: string): HeadPainter =>
  ({ ctx, rx, ry, headColor, view }) =>
    shadedPair(
      ctx,
      [
        [rx - 3, 0.05 * ry],
        [rx + 3.5, 0.3 * ry],
        [rx + 1, 0.45 * ry],
        [rx + 3.8, 0.66 * ry],
        [rx - 1, 0.82 * ry],
        [rx - 5, 0.6 * ry],
      ],
      0.5,
      { fill: color ?? headColor, line: 1.4 },
      view === "side" ? [-1] : SIDES,
    );

/** Three places on the crown that fan out. */
function crestPlaces(head: HeadFrame, paint: (place: number) => void): void {
  // The middle place sits at x = -1 with a turn of -0.2, not at zero, so the whole fan leans
  // toward -x, away from the side a head turns to. The three places are x = -3.5, -1 and 1.5 with
  // turns of -0.55, -0.2 and 0.15.
  for (const k of [-1, 0, 1]) {
    placed(head.ctx, 2.5 * k - 1, -head.ry + 2, 0.35 * k - 0.2, () => paint(k));
  }
}

const dorsalFin: HeadPainter = ({ ctx, ry, pal }) =>
  shadedShape(
    ctx,
    [
      [-5, -ry + 3],
      [-1, -ry - 9],
      [3, -ry - 10],
      [6, -ry + 2],
    ],
    0.6,
    { fill: pal.base, line: 1.5, gloss: 0.5 },
  );

function backSpikes({ ctx, rx, ry }: HeadFrame, count: number, fill: string): void {
  for (let k = 0; k < count; k++) {
    // Spreads the spikes evenly from -0.65 to 0.65 half widths; four of them stand at about -0.65,
    // -0.22, 0.22 and 0.65. The count must be at least 2, since a single spike would divide zero
    // by zero and get NaN for its place.
    const x = rx * (-0.65 + (1.3 * k) / (count - 1));
    // Base and tip both sink with the distance from the middle, so the row follows the round
    // crown. The tip sinks faster (0.25 against 0.18), which makes the outer spikes shorter.
    spike(ctx, x, -0.72 * ry + 0.18 * Math.abs(x), 3.2, -ry - 5.5 + 0.25 * Math.abs(x), fill, 1.2);
  }
}

const dragonHorns: HeadPainter = ({ ctx, rx, ry }) => {
  for (const side of SIDES) {
    const horn = new Path2D();
    horn.moveTo(side * 0.35 * rx, -0.7 * ry);
    horn.quadraticCurveTo(side * 0.6 * rx, -ry - 9, side * (rx + 2), -ry - 8);
    horn.quadraticCurveTo(side * 0.8 * rx, -ry - 3, side * 0.65 * rx, -0.55 * ry);
    horn.closePath();
    // The box needs its left edge, which is the inner end of the horn on the +x side but the outer
    // end on the other. With rx = 20 the boxes run from 7 to 22 and from -22 to -7, both 0.65 * rx
    // + 2 = 15 wide.
    const left = side > 0 ? 0.35 * rx : -rx - 2;
    const box = { x: left, y: -ry - 8, w: 0.65 * rx + 2, h: 0.45 * ry + 8 };
    shadedFill(ctx, horn, { box, fill: "#fff0c9", line: 1.3 });
  }
};

function headFeathers(
  ctx: CanvasRenderingContext2D,
  y: number,
  turns: readonly number[],
  fill: string,
): void {
  for (const turn of turns) {
    // The feather's root is at its own origin, so each turn swings it about the same point on the
    // crown and several turns make a tuft.
    placed(ctx, 0, y, turn, () =>
      shadedShape(
        ctx,
        [
          [-1.8, 0],
          [-1, -6],
          [1.6, -7.5],
          [1.8, 0],
        ],
        0.7,
        { fill, line: 1.2 },
      ),
    );
  }
}

/** Paints the ear of one side, moved by `shift` along x. */
type EarPainter = (head: HeadFrame, side: number, shift: number) => void;

/** Turned so far that the ear on the visible side lies over the head. */
function showsItsSide({ turned }: HeadFrame): boolean {
  // Both earsBehind and drawNearEar ask this, so the ear on the -x side is painted by exactly one
  // of them at any turn. At 0.4 itself it still belongs behind the head. A separate limit in
  // either place would lose the ear or paint it twice.
  return turned > 0.4;
}

/** A head turns toward +x. The ear on that side vanishes behind it, by `reach` half widths of the head. */
function earsBehind(head: HeadFrame, paint: EarPainter, reach: number): void {
  // The shift is negative because this ear is on the +x side and has to move toward the middle to
  // hide. With rx = 20, a reach of 0.75 and a full turn it is -15, which brings the outermost
  // corner of the elephant's ear from 29.5 to 14.5, inside the head's edge.
  paint(head, 1, -reach * head.rx * head.turned);
  if (!showsItsSide(head)) paint(head, -1, 0);
}

function elephantEar({ ctx, rx, ry, eyeY, pal }: HeadFrame, side: number, shift: number): void {
  // Only x is mirrored by side; the shift is added afterwards, so a positive shift moves either
  // ear toward +x. The pink spot inside has to use the same sum to stay on its ear.
  const at = (x: number, y: number): Point => [side * x + shift, y];
  shadedShape(
    ctx,
    [
      at(rx - 4, -0.55 * ry),
      at(rx + 6, -0.75 * ry),
      at(rx + 9.5, eyeY),
      at(rx + 6, 0.65 * ry),
      at(rx - 3, 0.45 * ry),
    ],
    0.85,
    {
      fill: pal.base,
      line: 1.6,
      inside: (surface) =>
        spot(surface, mixColor("#ffb0c4", pal.base, 0.35), side * (rx + 3.5) + shift, eyeY, 3.8, 0.42 * ry),
    },
  );
}

/** A ring of tufts round the face; from behind it covers the whole head. */
function lionMane({ ctx, rx, ry, pal, view }: HeadFrame): void {
  // From the side it leaves the face free.
  const middle = view === "side" ? -4.5 : 0;
  const back = view === "back";
  const mane = new Path2D();
  const locks = new Path2D();
  // Fourteen tufts of radius 5.2 sit on an ellipse a little larger than the head. Their outer
  // reach, 2.2 + 5.2 = 7.4 sideways and 2 + 5.2 = 7.2 up and down around y = 1, gives the numbers
  // of the box below; change them together.
  for (let k = 0; k < 14; k++) {
    const angle = (k / 14) * Math.PI * 2;
    const x = Math.cos(angle) * (rx + 2.2);
    const y = Math.sin(angle) * (ry + 2);
    mane.addPath(ellipsePath(middle + x, 1 + y, 5.2, 5.2));
    for (const [reach, r] of [
      [0.68, 3.8],
      [0.32, 2.4],
    ]) {
      // Each lock gets a path of its own, because an arc added straight to a path that already has
      // points is joined to the last one by a line.
      const lock = new Path2D();
      lock.arc(reach * x, 1 + reach * y, r, angle - 0.9, angle + 0.9);
      locks.addPath(lock);
    }
  }
  // The tufts leave the middle open for the face. From behind there is no face to spare, so an
  // ellipse closes the gap, and the locks are stroked on it to break up the plain surface.
  if (back) mane.addPath(ellipsePath(0, 1, rx + 2.2, ry + 2));
  const fill = mixColor(pal.base, "#9a3d0c", 0.42);
  shadedFill(ctx, mane, {
    box: { x: middle - rx - 7.4, y: -ry - 6.2, w: 2 * rx + 14.8, h: 2 * ry + 14.4 },
    fill,
    line: 1.6,
    union: true,
    inside: (clipped) => back && strokeRound(clipped, locks, withAlpha(inkFor(fill), 0.45), 1.2),
  });
}

/**
 * The rows are evaluated while the module loads, so painters held in constants must be defined
 * above the table. If an id stood in two rows, the later one would win.
 */
const BEHIND = bySpecies<HeadPainter>([
  ["tiger fox magicfox redpanda", cheekRuffs(CREAM)],
  ["cat raccoon spacecat hedgehog", cheekRuffs()],
  [
    "owl",
    ({ ctx, rx, ry, pal }) =>
      shadedPair(
        ctx,
        [
          [0.3 * rx, -0.8 * ry],
          [rx + 2, -ry - 7],
          [0.95 * rx, -0.3 * ry],
        ],
        0.6,
        { fill: mixColor(pal.base, INK, 0.2), line: 1.4 },
      ),
  ],
  [
    "parrot",
    (head) =>
      crestPlaces(head, (k) =>
        shadedEllipse(head.ctx, 0, -5.5, 2.3, 6.5, {
          fill: k === 0 ? head.pal.light : head.pal.base,
          line: 1.2,
        }),
      ),
  ],
  [
    "peacock",
    (head) =>
      crestPlaces(head, () => {
        const stalk = polylinePath([
          [0, 0],
          [0, -9],
        ]);
        // A wide ink stroke under a narrower coloured one leaves an outline of (1.8 - 0.8) / 2 =
        // 0.5 on each side. The dot comes last, to cover the stalk's end.
        strokeRound(head.ctx, stalk, inkFor(head.pal.base), 1.8);
        strokeRound(head.ctx, stalk, head.pal.base, 0.8);
        fillInked(head.ctx, ellipsePath(0, -10, 1.9, 1.9), "#1fb89e", 1);
      }),
  ],
  ["shark dolphin", dorsalFin],
  ["dinosaur", (head) => backSpikes(head, 4, mixColor(head.pal.base, head.pal.light, 0.55))],
  [
    "dragonling",
    (head) => {
      backSpikes(head, 3, head.pal.light);
      dragonHorns(head);
    },
  ],
  [
    "crab",
    ({ ctx, rx, ry, pal }) => {
      for (let k = 0; k < 5; k++) {
        const x = (-0.7 + 0.35 * k) * rx;
        const y = -0.82 * ry + 0.14 * Math.abs(x);
        spike(ctx, x, y + 2.5, 2.8, y - 5, pal.base, 1.3);
      }
    },
  ],
  [
    "lion",
    (head) => {
      // The mane belongs behind the face in the front and side views, but over the head in the
      // back view. The lion's row in TOPS has the opposite test, so it is painted once in every
      // view.
      if (head.view !== "back") lionMane(head);
    },
  ],
  ["elephant", (head) => earsBehind(head, elephantEar, 0.75)],
  [
    "giraffe",
    ({ ctx, ry, pal }) => {
      // The stalks start 2 units below the crown, and the head, painted later, hides their lower
      // ends.
      for (const side of SIDES) {
        const stalk = polylinePath([
          [side * 3.6, -ry + 2],
          [side * 4.6, -ry - 5],
        ]);
        strokeRound(ctx, stalk, INK, 3.6);
        strokeRound(ctx, stalk, mixColor(pal.base, "#7a3f12", 0.3), 2);
        shadedEllipse(ctx, side * 4.7, -ry - 6, 2.3, 2.1, {
          fill: mixColor(pal.base, "#5a2e10", 0.6),
          line: 1.2,
        });
      }
    },
  ],
  [
    "zebra",
    ({ ctx, ry, pal }) => {
      for (let k = 0; k < 4; k++) {
        const fill = k % 2 === 1 ? "#2b2140" : mixColor(pal.light, CREAM, 0.6);
        // The spikes are 4.4 wide but only 2.4 apart, so each overlaps the one before it and the
        // two colours read as one striped mane. The middle two rise 0.8 higher than the outer two.
        spike(ctx, -3.6 + 2.4 * k, -ry + 2.5, 2.2, -ry - 4.5 + 0.8 * Math.abs(k - 1.5), fill, 1.2, 0.4);
      }
    },
  ],
  ["chick", ({ ctx, ry, pal }) => headFeathers(ctx, -ry + 2, [-0.45, 0, 0.45], pal.base)],
  ["duck", ({ ctx, ry, pal }) => headFeathers(ctx, -ry + 2, [0.2], pal.base)],
  [
    "whale",
    ({ ctx, ry }) => {
      for (const [x, y, r] of [
        [0, -7, 2.6],
        [-3.4, -4.6, 1.7],
        [3.4, -4.6, 1.7],
        [0, -2.4, 1.6],
      ]) {
        shadedEllipse(ctx, x, y - ry, r, 1.15 * r, { fill: "#9fe3ff", line: 1.1, gloss: 0.6 });
      }
    },
  ],
]);

function robotEar({ ctx, rig, pal, rx, ry }: HeadFrame, side: number, shift: number): void {
  if (rig.sp.ears === "fin") {
    const at = (x: number, y: number): Point => [side * x + shift, y];
    shadedShape(
      ctx,
      [at(rx - 2, -0.6 * ry), at(rx + 7, -0.9 * ry), at(rx + 5, 0.1 * ry), at(rx - 2, 0.5 * ry)],
      0.4,
      { fill: pal.light, line: 1.4, metal: true },
    );
  } else {
    // Mirrors the centre of the box, not its left edge; subtracting half the width of 4.2
    // afterwards keeps both ears at the same distance from the head.
    const box = { x: side * (rx + 1.1) - 2.1 + shift, y: -3.5, w: 4.2, h: 7 };
    shadedFill(ctx, roundBoxPath(box.x, box.y, box.w, box.h, 1.6), {
      box,
      fill: pal.chrome,
      line: 1.2,
      metal: true,
    });
  }
}

function drawRobotHeadParts(head: HeadFrame): void {
  const { ctx, rig, pal, rx, ry } = head;
  const { id } = rig;
  // Round ears sit on top and do not move with the turn, so they are painted as a pair here and
  // drawNearEar leaves them out. Other robot ears go through earsBehind.
  if (rig.sp.ears === "round") {
    for (const side of SIDES) {
      shadedEllipse(ctx, side * (rx - 2), -ry + 1, 5.4, 5.4, { fill: "#3a3346", line: 1.4, gloss: 0.6 });
    }
  } else earsBehind(head, robotEar, 0.5);
  if (id === "rocketbot") {
    shadedShape(
      ctx,
      [
        [-7, -ry + 2],
        [0, -ry - 9],
        [7, -ry + 2],
      ],
      0.6,
      { fill: pal.light, line: 1.5, metal: true },
    );
  }
  if (id === "spacebot" || id === "jellybot") {
    // The bubble is centred above the head's middle, so it shows mostly over the crown: with ry =
    // 20 it reaches from -27.5 to 17.5. The head is painted over it afterwards.
    const bubble = ellipsePath(0, -0.25 * ry, rx + 1.5, ry + 2.5);
    fillInked(ctx, bubble, withAlpha(pal.light, id === "jellybot" ? 0.5 : 0.28), 1.4, withAlpha(CREAM, 0.95));
  }
}

function humanEar({ ctx, rx, eyeY, headColor }: HeadFrame, side: number, shift: number): void {
  const x = side * (rx - 0.2) + shift;
  shadedEllipse(ctx, x, eyeY + 1.2, 2.6, 3.3, { fill: headColor, line: 1.3 });
  spot(ctx, mixColor(headColor, "#b8503f", 0.3), x + side * 0.5, eyeY + 1.4, 1.1, 1.8);
}

function hasHumanEars({ rig }: HeadFrame): boolean {
  return rig.skin !== null && rig.head === "human";
}

/** Painted before the head. */
export function drawBehindHead(head: HeadFrame): void {
  if (hasHumanEars(head)) earsBehind(head, humanEar, 0.2);
  BEHIND.get(head.rig.id)?.(head);
  if (head.rig.family === "ROBOTS") drawRobotHeadParts(head);
}

/** The ear that a turned head shows in front of its hair; animal ears are parts of their own. */
export function drawNearEar(head: HeadFrame): void {
  if (!showsItsSide(head)) return;
  const { rig, rx, turned } = head;
  // The square makes the ear start slowly and hurry later in the turn. With rx = 20, a human ear
  // moves 0.9 * 5 = 4.5 at half a turn and 18 at a full one, from x = -19.8 to -1.8, near the
  // middle of the head.
  const slide = rx * turned * turned;
  if (hasHumanEars(head)) humanEar(head, -1, 0.9 * slide);
  else if (rig.id === "elephant") elephantEar(head, -1, 0.62 * slide);
  else if (rig.family === "ROBOTS" && rig.sp.ears !== "round") {
    robotEar(head, -1, (rig.sp.ears === "fin" ? 0.3 : 0.62) * slide);
  }
}

/** What carries the eyes of species whose eyes stand on top of the head; it moves with the face. */
export function drawEyeStands({ ctx, rig, pal, ry, eyeY, eyeGap, headColor, view }: HeadFrame): void {
  if (rig.id === "frog") {
    for (const side of SIDES) {
      shadedEllipse(ctx, side * eyeGap, eyeY + 1.5, 6.4, 5.8, { fill: headColor, line: 1.5, gloss: 0.4 });
    }
  } else if (rig.id === "crab") {
    const ink = inkFor(pal.base);
    // From behind, the eyeballs take on a little of the body colour in place of plain cream.
    const fill = view === "back" ? mixColor(CREAM, pal.base, 0.18) : CREAM;
    for (const side of SIDES) {
      const stalk = polylinePath([
        [side * 0.8 * eyeGap, -ry + 3],
        [side * eyeGap, eyeY + 2],
      ]);
      strokeRound(ctx, stalk, ink, 3.4);
      strokeRound(ctx, stalk, pal.base, 1.9);
      shadedEllipse(ctx, side * eyeGap, eyeY, 4.4, 4.8, { fill, ink, shadow: "#e2e6f5", line: 1.3 });
    }
  }
}

// ---------------------------------------------------------------- over the head

/** Covers the line of the frog's head where its eye bumps rise out of it. */
export function drawEyeSockets({ ctx, rig, eyeY, eyeGap, headColor }: HeadFrame): void {
  if (rig.id !== "frog") return;
  for (const side of SIDES) {
    // Same centre and colour as the bump in drawEyeStands, but 0.9 smaller in both radii, so the
    // bump's own outline stays visible around it. Ink, shadow and rim are off because this patch
    // must blend in; keep the two sets of numbers in step.
    shadedEllipse(ctx, side * eyeGap, eyeY + 1.5, 5.5, 4.9, {
      fill: headColor,
      ink: null,
      shadow: null,
      rim: false,
    });
  }
}

const unicornHorn: HeadPainter = ({ ctx, rx, ry }) => {
  shadedShape(
    ctx,
    [
      [-4, -ry + 1.5],
      [0, -ry - 14],
      [4, -ry + 1.5],
    ],
    0.15,
    { fill: "#ffd76a", line: 1 },
  );
  // The grooves climb the horn in steps of 3.3 and shrink with its taper, their half widths being
  // 3, 2.4, 1.8 and 1.2. Each rises by 1.8 toward +x, which makes them look like one spiral.
  for (let k = 0; k < 4; k++) {
    const half = 3 - 0.6 * k;
    const y = -ry - 3.3 * k;
    const groove = polylinePath([
      [-half, y],
      [half, y - 1.8],
    ]);
    strokeRound(ctx, groove, withAlpha("#b9791f", 0.7), 0.9);
  }
  // The forelock comes after the horn so that it covers the horn's foot.
  shadedShape(
    ctx,
    [
      [-0.6 * rx, -0.6 * ry],
      [-3, -ry - 3],
      [2, -ry - 2],
      [5, -0.65 * ry],
      [0, -0.45 * ry],
    ],
    0.9,
    {
      fill: "#ff9ccf",
      line: 1.3,
      inside(surface) {
        // Strands in the colours of the mane.
        for (const [k, color] of UNICORN_HAIR.slice(1).entries()) {
          // Skips the first hair colour and gives each remaining one a strand. The ends lie 3
          // apart and the starts 2.2, so the strands fan out downward.
          const strand = quadCurvePath(
            0.5 + 2.2 * k,
            -ry - 4,
            1.5 + 2.5 * k,
            -0.75 * ry,
            -4.5 + 3 * k,
            -0.4 * ry,
          );
          strokeRound(surface, strand, color, 1.9);
        }
      },
    },
  );
};

const mushroomCap: HeadPainter = ({ ctx, rx, ry, pal }) => {
  const brim = -0.1 * ry;
  const cap = new Path2D();
  cap.moveTo(-rx - 7, brim);
  // The curve stays well below its control points: with ry = 20 these are at -34, while the cap's
  // top is at about -26. The box can therefore start at -ry - 10 = -30.
  cap.bezierCurveTo(-rx - 6, -ry - 14, rx + 6, -ry - 14, rx + 7, brim);
  // The underside is two arches that meet in a low point at the middle, so the cap's edge rises
  // over each half of the face.
  cap.quadraticCurveTo(0.5 * rx, -0.55 * ry, 0, -0.3 * ry);
  cap.quadraticCurveTo(-0.5 * rx, -0.55 * ry, -rx - 7, brim);
  cap.closePath();
  shadedFill(ctx, cap, {
    box: { x: -rx - 7, y: -ry - 10, w: 2 * rx + 14, h: 0.9 * ry + 10 },
    fill: pal.base,
    line: 1.8,
    inside(surface) {
      spot(surface, CREAM, -0.55 * rx, -0.72 * ry, 2.8);
      spot(surface, CREAM, 0.35 * rx, -ry - 3, 3.2);
      spot(surface, CREAM, 0.95 * rx, -0.55 * ry, 2);
      spot(surface, CREAM, -0.05 * rx, -0.62 * ry, 1.6);
      spot(surface, CREAM, -rx - 2, -0.25 * ry, 1.4);
    },
  });
};

const TOPS = bySpecies<HeadPainter>([
  ["unicorn", unicornHorn],
  [
    "lion",
    (head) => {
      if (head.view === "back") lionMane(head);
    },
  ],
  [
    "starhead",
    ({ ctx, ry }) =>
      shadedFill(ctx, starPath(0, -ry - 5.5, 8, 3.8), {
        box: { x: -8, y: -ry - 13.5, w: 16, h: 16 },
        fill: GOLD,
        line: 1.5,
        gloss: 0.8,
      }),
  ],
  [
    "crystalcreature",
    ({ ctx, ry, pal }) =>
      shadedShape(
        ctx,
        [
          [-2.6, -0.9 * ry],
          [0, -ry - 12],
          [2.6, -0.9 * ry],
        ],
        0.1,
        { fill: mixColor(pal.light, CREAM, 0.4), line: 1.2, gloss: 1 },
      ),
  ],
  [
    "starling",
    ({ ctx, ry }) => {
      for (const turn of [-1.1, -0.55, 0, 0.55, 1.1]) {
        // Places each ray on a circle of radius ry - 1 and turns it by the same angle, so it
        // points straight out from the head's centre. A turn of 0 stands at the top; 1.1 lands at
        // about 0.89 across and 0.45 up, in parts of that radius.
        placed(ctx, Math.sin(turn) * (ry - 1), -Math.cos(turn) * (ry - 1), turn, () =>
          shadedShape(
            ctx,
            [
              [-3.2, 2],
              [0, -8],
              [3.2, 2],
            ],
            0.2,
            { fill: GOLD, line: 1.2, gloss: 0.6 },
          ),
        );
      }
    },
  ],
  ["mushroom", mushroomCap],
  [
    "forestspirit",
    ({ ctx, ry, pal }) => {
      for (const [turn, length] of [
        [-0.35, 9],
        [0.1, 11],
        [0.55, 8],
      ]) {
        // Each leaf turns about its stem end just inside the crown, so the three spread from one
        // point whatever their lengths.
        placed(ctx, 0, -ry + 1, turn, () =>
          shadedShape(
            ctx,
            [
              [0, 0],
              [3, -length / 2],
              [0, -length],
              [-3, -length / 2],
            ],
            0.9,
            { fill: mixColor(pal.base, "#6fd36a", 0.5), line: 1.2 },
          ),
        );
      }
    },
  ],
  [
    "pumpkinhead",
    ({ ctx, ry }) => {
      shadedShape(
        ctx,
        [
          [-1.8, -ry + 1.5],
          [-1.4, -ry - 4.5],
          [1.6, -ry - 5.5],
          [2.2, -ry + 1.5],
        ],
        0.4,
        { fill: "#5c8f2e", line: 1.3 },
      );
      // The leaf starts at x = 1.5, within the stem's width, and is painted after it, so the two
      // join without a gap.
      shadedShape(
        ctx,
        [
          [1.5, -ry - 2.5],
          [6, -ry - 6],
          [9, -ry - 3],
          [5, -ry - 1.2],
        ],
        0.6,
        { fill: "#7cc04a", line: 1.1 },
      );
    },
  ],
]);

/** Decorations over the head; they stay where they are when it turns. */
export function drawTopDecor(head: HeadFrame): void {
  TOPS.get(head.rig.id)?.(head);
}

/** Masks and bands of the heroes, which move with the face. */
export function drawMask({ ctx, rig, pal, rx, eyeY, eyeGround }: HeadFrame): void {
  if (rig.id === "latch") {
    // The mask is filled with eyeGround, the colour the lids also take, so a closed eye blends
    // into it. The dip between the two points at eyeY + 4.2 leaves room above the nose.
    shadedShape(
      ctx,
      [
        [-rx - 0.5, eyeY - 5],
        [0, eyeY - 7.5],
        [rx + 0.5, eyeY - 5],
        [rx - 1, eyeY + 3.5],
        [2.5, eyeY + 4.2],
        [0, eyeY + 2.5],
        [-2.5, eyeY + 4.2],
        [-rx + 1, eyeY + 3.5],
      ],
      0.5,
      { fill: eyeGround, line: 1.4 },
    );
    for (const side of SIDES) {
      const seam = polylinePath([
        [side * (rx - 2), eyeY - 4],
        [side * 6, eyeY + 3],
      ]);
      strokeRound(ctx, seam, pal.light, 1);
    }
  } else if (rig.id === "nightrelay") {
    shadedShape(
      ctx,
      [
        [-rx, eyeY - 2.5],
        [0, eyeY - 3.4],
        [rx, eyeY - 2.5],
        [rx - 1, eyeY + 3],
        [0, eyeY + 2],
        [-rx + 1, eyeY + 3],
      ],
      0.6,
      { fill: eyeGround, line: 1.2 },
    );
  } else if (rig.id === "slipstream") {
    // This band lies at fixed heights on the forehead and does not follow eyeY, unlike the two
    // masks above. It rises by 1.7 toward +x.
    const band = polylinePath([
      [-rx, -4.5],
      [rx, -6.2],
    ]);
    strokeRound(ctx, band, mixColor(pal.base, INK, 0.3), 2.6);
  }
}
