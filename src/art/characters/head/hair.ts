/** Hair in the frame of the head, whose centre is the origin. */
import {
  type CharacterView,
  ellipsePath,
  fillInked,
  highlightTone,
  INK,
  inkFor,
  mixColor,
  type Painter,
  type Point,
  polylinePath,
  quadCurvePath,
  shadedFill,
  shadowTone,
  smoothClosedPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { UNICORN_HAIR } from "../palette";
import { SIDES, shadedEllipse, shadedShape } from "../shapes";
import type { CharacterPalette, SpeciesRig } from "../types";
import { FULL_TURN_SIN, resampleTurned, turnWarpMap, warpSourceAt } from "./headWarp";

export function hairstyleOf({ id, sp }: SpeciesRig): string {
  switch (id) {
    case "kid":
    case "surfer":
    case "diver":
      return id;
    case "fairy":
      return "bun";
    case "mushroom":
      return "none";
  }
  return sp.hairstyle;
}

interface HairFrame {
  ctx: CanvasRenderingContext2D;
  rig: SpeciesRig;
  pal: CharacterPalette;
  /** Half width and half height of the head. */
  rx: number;
  ry: number;
  view: CharacterView;
  /** How far the head has turned: 0 toward the viewer, 1 sideways. */
  turned: number;
}

type HairPainter = (hair: HairFrame) => void;

/** Hair lies round the head: it turns like a head that is wider by so many units on each side. */
const HAIR_ROOM = 2.4;

// ---------------------------------------------------------------- strands and caps

/** Strands and two glints, clipped to the hair. */
function drawStrands(ctx: CanvasRenderingContext2D, rx: number, ry: number, hair: string): void {
  const strands = new Path2D();
  for (const at of [-0.55, -0.1, 0.35, 0.75]) {
    const x = at * rx;
    strands.addPath(quadCurvePath(0.4 * x, -ry - 1.5, 0.95 * x, -0.8 * ry, 1.05 * x + 0.8, -0.38 * ry));
  }
  strokeRound(ctx, strands, withAlpha(shadowTone(hair, 1.8), 0.75), 0.9);
  const glint = withAlpha(highlightTone(hair, 1.3), 0.75);
  for (const [from, to, width] of [
    [1.18, 1.42, 1.6],
    [1.5, 1.58, 1.1],
  ]) {
    const arc = new Path2D();
    arc.ellipse(-1.5, -0.28 * ry, 0.72 * rx, 0.62 * ry, -0.1, from * Math.PI, to * Math.PI);
    strokeRound(ctx, arc, glint, width);
  }
}

/** `bottom` is the lowest point of the fringe. */
function fillHair({ ctx, rx, ry, pal, view, turned }: HairFrame, outline: Path2D, bottom = 3): void {
  const nape = 0.68 * ry;
  const lowest = view === "back" ? nape : bottom + (nape - bottom) * turned;
  shadedFill(ctx, outline, {
    box: { x: -rx - 3, y: -ry - 9, w: 2 * rx + 6, h: lowest + ry + 9 },
    fill: pal.hair,
    inside: (clipped) => drawStrands(clipped, rx, ry, pal.hair),
  });
}

function lineThrough(path: Path2D, points: readonly Point[]): void {
  for (const [x, y] of points) path.lineTo(x, y);
}

/** Points on a quadratic curve, without its start. */
function curvePoints([x0, y0]: Point, [cx, cy]: Point, [x1, y1]: Point): Point[] {
  return [0.25, 0.5, 0.75, 1].map((t) => {
    const u = 1 - t;
    return [u * u * x0 + 2 * u * t * cx + t * t * x1, u * u * y0 + 2 * u * t * cy + t * t * y1];
  });
}

/** The fringe in profile, in half widths and half heights of the head. */
const TEMPLE: readonly Point[] = [
  [1, -0.3],
  [0.7, -0.22],
  [0.55, -0.46],
  [0.38, -0.24],
  [0.28, -0.42],
  [0.1, -0.22],
];

/** The same for the hair behind the ear: down from the temple and round the nape. */
const NAPE: readonly Point[] = [
  [0.1, -1],
  [0.1, -0.22],
  ...curvePoints([0.1, -0.22], [-0.15, -0.05], [-0.3, 0.25]),
  ...curvePoints([-0.3, 0.25], [-0.45, 0.5], [-0.75, 0.68]),
  ...curvePoints([-0.75, 0.68], [-1, 0.5], [-1.08, 0.1]),
];

/** The height at x of a line that runs toward -x; level beyond its ends. */
function heightAt(line: readonly Point[], x: number): number {
  const next = line.findIndex((point) => point[0] <= x);
  if (next < 0) return line[line.length - 1][1];
  const [x1, y1] = line[next];
  if (next === 0 || x === x1) return y1;
  const [x0, y0] = line[next - 1];
  return y1 + ((x - x1) / (x0 - x1)) * (y0 - y1);
}

/**
 * The lower edge of turned hair. The fringe slides with the face until it is the one of the profile, and the
 * hair behind the ear comes in from the far edge.
 */
function turnedFringe({ rx, ry, turned }: HairFrame, fringe: readonly Point[]): Point[] {
  const map = turnWarpMap(rx + HAIR_ROOM, turned * FULL_TURN_SIN, "skin");
  const ahead = 1.7 * (1 - turned);
  const edge: Point[] = [];
  for (let x = rx + 0.9; x > -1.08 * rx; x -= 0.25) {
    const slid = heightAt(fringe, warpSourceAt(map, x) ?? x);
    const front = slid + (ry * heightAt(TEMPLE, x / rx) - slid) * turned * turned;
    const behind = ry * Math.min(heightAt(NAPE, x / rx), heightAt(NAPE, x / rx + ahead));
    edge.push([x, Math.max(front, behind)]);
  }
  return edge;
}

/** Closes hair that starts at the left temple and has come over the crown to the right one. */
function closeHair(hair: HairFrame, path: Path2D, fringe: readonly Point[]): Path2D {
  const { rx, ry, view, turned } = hair;
  if (view === "back") {
    // A scalloped nape.
    path.lineTo(rx + 0.9, 0.35 * ry);
    path.quadraticCurveTo(0.75 * rx, 0.68 * ry, 0.4 * rx, 0.6 * ry);
    path.quadraticCurveTo(0, 0.42 * ry, -0.4 * rx, 0.6 * ry);
    path.quadraticCurveTo(-0.75 * rx, 0.68 * ry, -rx - 0.9, 0.35 * ry);
  } else lineThrough(path, turned > 0 ? turnedFringe(hair, fringe) : fringe);
  path.closePath();
  return path;
}

/** Over the crown from temple to temple, then back along the fringe, which begins at +x. */
function hairCapPath(hair: HairFrame, fringe: readonly Point[], lift = 1.6, rx = hair.rx): Path2D {
  const { ry } = hair;
  const path = new Path2D();
  path.moveTo(-rx - 0.9, -1);
  path.bezierCurveTo(-rx - 1.6, -0.95 * ry, -0.5 * rx, -ry - lift - 0.4, 0, -ry - lift);
  path.bezierCurveTo(0.5 * rx, -ry - lift - 0.4, rx + 1.6, -0.95 * ry, rx + 0.9, -1);
  return closeHair(hair, path, fringe);
}

/** Paints what is tied round the head and turns with it. */
function aroundHead({ ctx, rx, ry, turned }: HairFrame, paint: Painter): void {
  // All of it lies at nearly the same height, and turns alike.
  if (turned > 0) resampleTurned(ctx, rx + HAIR_ROOM, 3 * ry, turned * FULL_TURN_SIN, paint);
  else paint(ctx);
}

/** A lock that stands up from the crown. */
function drawCowlick({ ctx, ry, pal }: HairFrame): void {
  const lock = quadCurvePath(0, -ry - 2, 1.2, -ry - 8, 5.2, -ry - 5.4);
  strokeRound(ctx, lock, inkFor(pal.hair), 3.2);
  strokeRound(ctx, lock, pal.hair, 1.8);
}

function drawTie(
  { ctx, pal }: HairFrame,
  x: number,
  y: number,
  rx: number,
  ry: number,
  width = 1.1,
  turn = 0,
): void {
  fillInked(ctx, ellipsePath(x, y, rx, ry, turn), pal.trim, width);
}

// ---------------------------------------------------------------- over the crown

const drawDiverHair: HairPainter = (hair) => {
  const { rx } = hair;
  const fringe: Point[] = [
    [rx - 0.2, -3],
    [4, -7.4],
    [0, -8.2],
    [-4, -7.6],
    [-rx + 0.2, -3],
  ];
  fillHair(hair, hairCapPath(hair, fringe));
  const rubber = "#2b2440";
  const strap: Point[] = [
    [-rx - 0.8, -4.4],
    [rx + 0.8, -4.4],
  ];
  aroundHead(hair, (surface) => {
    strokeRound(surface, polylinePath(strap), rubber, 2.2);
    for (const side of hair.view === "back" ? [] : SIDES) {
      shadedEllipse(surface, 4.4 * side, -6.4, 3.6, 3, { fill: "#7fe3ff", ink: rubber, line: 1.4, gloss: 1 });
    }
  });
};

const drawSweptHair: HairPainter = (hair) => {
  const { rx, ry } = hair;
  const quiff = new Path2D();
  quiff.moveTo(-rx - 0.9, -1);
  quiff.bezierCurveTo(-rx - 1.8, -0.95 * ry, -0.55 * rx, -ry - 3.4, -0.05 * rx, -ry - 3.2);
  quiff.bezierCurveTo(0.35 * rx, -ry - 3.1, 0.4 * rx, -ry - 1.2, 0.62 * rx, -ry - 1.9);
  quiff.bezierCurveTo(rx + 1.4, -ry - 2.4, rx + 2, -0.7 * ry, rx + 0.9, -1);
  const fringe: Point[] = [
    [rx - 0.4, -2],
    [rx - 2.2, -5.8],
    [0.25 * rx, -7.6],
    [-0.35 * rx, -5.4],
    [-rx + 1.6, -3],
    [-rx + 0.2, -0.6],
  ];
  fillHair(hair, closeHair(hair, quiff, fringe));
};

const drawMessyHair: HairPainter = (hair) => {
  const { rx, ry } = hair;
  const spikes: Point[] = [
    [-rx - 1.3, 2],
    [-rx - 3, -0.6 * ry],
    [-0.6 * rx, -ry - 2],
    [-0.5 * rx, -ry - 7],
    [-0.15 * rx, -ry - 2.5],
    [0.12 * rx, -ry - 8.5],
    [0.4 * rx, -ry - 2.5],
    [0.75 * rx, -ry - 6],
    [0.85 * rx, -0.75 * ry],
    [rx + 3.5, -0.5 * ry],
    [rx + 1.3, 2],
  ];
  const fringe: Point[] = [
    [rx - 0.5, -2.5],
    [rx - 3.8, -6.8],
    [2.5, -4.4],
    [0, -7.6],
    [-3.5, -4.2],
    [-6.5, -7],
    [-rx + 2.5, -3.2],
  ];
  fillHair(hair, closeHair(hair, polylinePath(spikes), fringe));
};

const drawWindsweptHair: HairPainter = (hair) => {
  const { rx, ry } = hair;
  const blown = polylinePath([
    [-rx - 1.3, 2],
    [-rx - 5, -0.3 * ry],
    [-rx - 1, -0.62 * ry],
    [-rx - 6, -ry - 3],
    [-0.2 * rx, -ry - 2.2],
  ]);
  blown.bezierCurveTo(0.5 * rx, -ry - 2.8, rx + 2.2, -0.9 * ry, rx + 1.3, 2);
  const fringe: Point[] = [
    [rx - 0.5, -1.5],
    [rx - 4, -4],
    [3, -7.4],
    [-1.5, -4],
    [-4, -7],
    [-rx + 1.5, -3],
  ];
  fillHair(hair, closeHair(hair, blown, fringe));
};

/** A braid that hangs down beside the face. */
const drawBraid: HairPainter = (hair) => {
  const { ctx, rx, pal } = hair;
  for (let k = 0; k < 4; k++) {
    const width = 3.2 - 0.25 * k;
    shadedEllipse(ctx, rx - 1 + 0.8 * k, 2 + 4.4 * k, width, 2.8, { fill: pal.hair, line: 1.3 });
  }
  drawTie(hair, rx + 2, 18.6, 1.6, 1.3, 1);
};

const drawBraidedHair: HairPainter = (hair) => {
  const { rx, view, turned } = hair;
  const fringe: Point[] = [
    [rx - 0.2, -1.5],
    [rx - 4, -6.8],
    [0, -5.4],
    [-rx + 3, -6],
    [-rx + 0.2, -1],
  ];
  fillHair(hair, hairCapPath(hair, fringe));
  // It is part of the hair behind the head too, and all that shows of it once the head has turned.
  if (view === "front" && turned < 0.3) drawBraid(hair);
};

/** Curls round the head: degrees from the middle of the face, height in half heights of the head, radius. */
const CURLS: readonly [angle: number, y: number, r: number][] = [
  [180, -0.5, 4.4],
  [-135, -0.5, 4.4],
  [135, -0.5, 4.4],
  [-158, 0.05, 4.4],
  [158, 0.05, 4.4],
  [-112, 0.05, 4.4],
  [112, 0.05, 4.4],
  [-85, -0.45, 4.4],
  [85, -0.45, 4.4],
  [-15, -0.55, 3.4],
  [15, -0.55, 3.4],
];

const drawCurlyHair: HairPainter = (hair) => {
  const { ctx, rig, rx, ry, pal, view, turned } = hair;
  const fringe: Point[] = [
    [rx - 0.2, -1],
    [rx - 4, -5],
    [0, -4],
    [-rx + 4, -5],
    [-rx + 0.2, -1],
  ];
  const curl = (x: number, y: number, r: number): void =>
    shadedEllipse(ctx, x, y, r, 0.92 * r, { fill: pal.hair, line: 1.3 });
  const yaw =
    view === "back" ? 180 : view === "side" ? 90 : (Math.asin(turned * FULL_TURN_SIN) * 180) / Math.PI;
  fillHair(hair, hairCapPath(hair, fringe, 2.8));
  curl(-0.5 * rx, -ry - 0.5, 4.8);
  curl(0, -ry - 2.4, 5);
  curl(0.5 * rx, -ry - 0.5, 4.8);
  for (const [angle, y, r] of CURLS) {
    const place = ((angle + yaw) * Math.PI) / 180;
    if (Math.cos(place) > -0.2) curl((rx - 1) * Math.sin(place), y * ry, r);
  }
  if (rig.id !== "marrowind") return;
  const middle = (view === "back" ? -0.1 : -0.55) * ry;
  const headband: Point[] = [
    [-rx - 1, -2.8],
    [0, middle],
    [rx + 1, -2.8],
    [rx + 1, -0.4],
    [0, middle + 0.25 * ry],
    [-rx - 1, -0.4],
  ];
  aroundHead(hair, (surface) => shadedShape(surface, headband, 0.6, { fill: "#e0474f", line: 1.3 }));
};

const drawBun: HairPainter = (hair) => {
  const { ctx, rx, ry, pal } = hair;
  shadedEllipse(ctx, 0, -ry - 3.5, 5.5, 5, { fill: pal.hair, line: 1.5 });
  const fringe: Point[] = [
    [rx - 0.2, -1],
    [rx - 3.4, -5.8],
    [2, -4],
    [-2.5, -6.2],
    [-rx + 3.4, -4.4],
    [-rx + 0.2, -1],
  ];
  fillHair(hair, hairCapPath(hair, fringe));
  for (let k = 0; k < 5; k++) {
    const angle = (k / 5) * 2 * Math.PI;
    const petal = ellipsePath(5 + 2 * Math.cos(angle), -ry - 1 + 2 * Math.sin(angle), 1.6, 1.6);
    fillInked(ctx, petal, "#ff8fc6", 0.8);
  }
  fillInked(ctx, ellipsePath(5, -ry - 1, 1.2, 1.2), "#ffe066", 0.7);
};

const FRONT_HAIR: ReadonlyMap<string, HairPainter> = new Map<string, HairPainter>([
  [
    "kid",
    (hair) => {
      const { rx } = hair;
      const fringe: Point[] = [
        [rx - 0.5, -2.5],
        [rx - 3.4, -6.4],
        [rx - 5.2, -3.4],
        [3.2, -7.6],
        [1.2, -4.2],
        [-1.8, -7.8],
        [-4.2, -4.4],
        [-6.8, -7],
        [-rx + 3, -3.8],
        [-rx + 0.4, -1],
      ];
      fillHair(hair, hairCapPath(hair, fringe));
      drawCowlick(hair);
    },
  ],
  [
    "surfer",
    (hair) => {
      const { rx } = hair;
      const fringe: Point[] = [
        [rx + 1.5, 6],
        [rx - 1.6, 1.5],
        [rx - 3, -3.5],
        [2, -4],
        [-4, -6.8],
        [-8, -3],
        [-rx + 1, 1],
        [-rx - 0.5, 6],
      ];
      fillHair(hair, hairCapPath(hair, fringe, 3, rx + 0.6), 6);
    },
  ],
  ["diver", drawDiverHair],
  [
    "long",
    (hair) => {
      const { rx, ry } = hair;
      const fringe: Point[] = [
        [rx + 1.8, 0.9 * ry],
        [rx - 1.2, 0.5 * ry],
        [rx - 2.8, -2],
        [rx - 6, -5],
        [1, -6.6],
        [-5, -4.6],
        [-rx + 3, -3],
        [-rx + 1.2, 0.5 * ry],
        [-rx - 1.8, 0.9 * ry],
      ];
      fillHair(hair, hairCapPath(hair, fringe), 0.9 * ry);
    },
  ],
  [
    "pigtails",
    (hair) => {
      const { rx } = hair;
      const fringe: Point[] = [
        [rx - 0.5, -1.5],
        [rx - 3.5, -5],
        [3, -6.6],
        [0, -4],
        [-3, -6.8],
        [-rx + 3.5, -5],
        [-rx + 0.5, -1.5],
      ];
      fillHair(hair, hairCapPath(hair, fringe));
    },
  ],
  ["swept", drawSweptHair],
  [
    "ponytail",
    (hair) => {
      const { rx } = hair;
      const fringe: Point[] = [
        [rx - 0.4, -2],
        [rx - 4, -6],
        [2, -4.6],
        [-3.5, -7],
        [-rx + 3, -4.2],
        [-rx + 0.4, -1.2],
      ];
      fillHair(hair, hairCapPath(hair, fringe));
    },
  ],
  ["messy", drawMessyHair],
  ["windswept", drawWindsweptHair],
  ["braided", drawBraidedHair],
  ["curly", drawCurlyHair],
  ["bun", drawBun],
]);

/** The hair over the crown: with its fringe, in profile, or down to the nape. */
export function drawFrontHair(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  view: CharacterView = "front",
  turned = view === "side" ? 1 : 0,
): void {
  if (!rig.skin) return;
  FRONT_HAIR.get(hairstyleOf(rig))?.({ ctx, rig, pal, rx: rig.headRx, ry: rig.headRy, view, turned });
}

// ---------------------------------------------------------------- behind the head

/** Hanging hair lies in the head's shadow; `shade` is how deep. */
function drawLock({ ctx, pal }: HairFrame, points: readonly Point[], tension: number, shade = 0): void {
  shadedShape(ctx, points, tension, { fill: shade ? shadowTone(pal.hair, shade) : pal.hair, line: 1.5 });
}

/** Hair that covers the whole back of the head, and is all that shows of it from behind. */
function drawMass(
  { ctx, rx, ry, pal }: HairFrame,
  points: readonly Point[],
  shade: number,
  hem: number,
): void {
  const fill = shadowTone(pal.hair, shade);
  shadedShape(ctx, points, 1, {
    fill,
    line: 1.6,
    inside(clipped) {
      drawStrands(clipped, rx, ry, fill);
      const strands = new Path2D();
      for (const at of [-0.8, -0.35, 0.15, 0.6, 0.95]) {
        const x = at * rx;
        strands.addPath(quadCurvePath(x, -0.1 * ry, 1.15 * x, 0.5 * hem, 1.1 * x, hem));
      }
      strokeRound(clipped, strands, withAlpha(shadowTone(fill, 1.8), 0.6), 0.9);
    },
  });
}

const BACK_HAIR: ReadonlyMap<string, HairPainter> = new Map<string, HairPainter>([
  [
    "long",
    (hair) => {
      const { rx, ry } = hair;
      const curtain: Point[] = [
        [0, -ry - 2],
        [rx + 3, -0.4 * ry],
        [rx + 4.5, 0.8 * ry],
        [rx + 3, ry + 9],
        [0, ry + 7],
        [-rx - 3, ry + 9],
        [-rx - 4.5, 0.8 * ry],
        [-rx - 3, -0.4 * ry],
      ];
      drawMass(hair, curtain, 0.7, ry + 4);
    },
  ],
  [
    "pigtails",
    (hair) => {
      const { rx } = hair;
      for (const side of SIDES) {
        const tail: Point[] = [
          [side * (rx - 1), -3],
          [side * (rx + 6), -6],
          [side * (rx + 9.5), 2],
          [side * (rx + 6), 10],
          [side * (rx + 1), 4],
        ];
        drawLock(hair, tail, 1);
        drawTie(hair, side * (rx + 0.8), -1.8, 1.8, 2.6);
      }
    },
  ],
  [
    "ponytail",
    (hair) => {
      const { rx, ry } = hair;
      const tail: Point[] = [
        [-0.5 * rx, -0.8 * ry],
        [-rx - 6, -0.7 * ry],
        [-rx - 11, 0.2 * ry],
        [-rx - 8, ry + 5],
        [-rx - 3, 0.4 * ry],
        [-0.6 * rx, -0.3 * ry],
      ];
      drawLock(hair, tail, 1);
      drawTie(hair, -rx - 1.6, -0.7 * ry, 2.2, 2.8, 1.1, 0.5);
    },
  ],
  [
    "windswept",
    (hair) => {
      const { rx, ry } = hair;
      const lock: Point[] = [
        [-0.2 * rx, -ry - 1],
        [-rx - 10, -0.9 * ry],
        [-rx - 6, -0.45 * ry],
        [-rx - 13, -0.2 * ry],
        [-rx - 2, 0.1 * ry],
      ];
      drawLock(hair, lock, 0.7, 0.5);
    },
  ],
  [
    "braided",
    (hair) => {
      const { rx, ry } = hair;
      const mass: Point[] = [
        [0, -ry - 2],
        [rx + 2.5, -0.4 * ry],
        [rx + 3.5, 0.5 * ry],
        [0, 0.2 * ry],
        [-rx - 3.5, 0.5 * ry],
        [-rx - 2.5, -0.4 * ry],
      ];
      drawMass(hair, mass, 0.6, 0.1 * ry);
      drawBraid(hair);
    },
  ],
  [
    "curly",
    ({ ctx, rx, pal }) => {
      const fill = shadowTone(pal.hair, 0.6);
      for (const side of SIDES) {
        shadedEllipse(ctx, side * (rx + 1), 2, 4.5, 4.5, { fill, line: 1.4 });
        shadedEllipse(ctx, side * (rx - 1), 7, 3.8, 3.8, { fill, line: 1.4 });
      }
    },
  ],
]);

/** A crown of spines round the upper half of the head, and rows of them that show from behind. */
const drawSpines: HairPainter = ({ ctx, rx, ry, pal }) => {
  const points = Array.from({ length: 14 }, (_, k): Point => {
    const angle = Math.PI * (0.92 + (1.16 * k) / 13);
    const out = k % 2 === 0 ? [rx + 9, ry + 8] : [rx + 2, ry + 2];
    return [Math.cos(angle) * out[0], Math.sin(angle) * out[1] + 2];
  });
  for (const [x, y] of [
    [0.9, 0.6],
    [0.62, 0.74],
    [0.46, 0.56],
    [0.2, 0.84],
    [0, 0.64],
    [-0.2, 0.84],
    [-0.46, 0.56],
    [-0.62, 0.74],
    [-0.9, 0.6],
  ]) {
    points.push([x * rx, y * ry]);
  }
  const fill = mixColor(pal.base, INK, 0.45);
  shadedFill(ctx, polylinePath(points, true), {
    box: { x: -rx - 9, y: -ry - 6, w: 2 * rx + 18, h: 2 * ry + 6 },
    fill,
    line: 1.5,
    inside(clipped) {
      const spines = new Path2D();
      for (let row = 0; row < 4; row++) {
        for (let x = -12 + 3 * (row % 2); x <= 12; x += 6) {
          const y = -11 + 5.5 * row;
          spines.moveTo(x - 1.8, y);
          spines.lineTo(x, y + 3.4);
          spines.lineTo(x + 1.8, y);
        }
      }
      strokeRound(clipped, spines, withAlpha(inkFor(fill), 0.7), 1);
    },
  });
};

const drawMane: HairPainter = ({ ctx, rx, ry }) => {
  const strands = UNICORN_HAIR.map((_, k): Point[] => [
    [-2 + 1.5 * k, -ry - 1],
    [-rx - 3 - k, -0.5 * ry + 3 * k],
    [-rx - 5 - 0.5 * k, 0.5 * ry + 3 * k],
    [-rx - 1 - k, 0.2 * ry + 2 * k],
  ]);
  // One outline round all of them: between the strands it would leave no room for their colours.
  for (const [k, color] of UNICORN_HAIR.entries()) {
    strokeRound(ctx, smoothClosedPath(strands[k], 0.8), inkFor(color), 2.4);
  }
  for (const [k, fill] of UNICORN_HAIR.entries()) shadedShape(ctx, strands[k], 0.8, { fill, line: 0 });
};

/** What hangs behind the head; also the hedgehog's spines and the unicorn's mane. */
export function drawBackHair(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const hair: HairFrame = { ctx, rig, pal, rx: rig.headRx, ry: rig.headRy, view: "front", turned: 0 };
  if (rig.skin) BACK_HAIR.get(hairstyleOf(rig))?.(hair);
  else if (rig.id === "hedgehog") drawSpines(hair);
  else if (rig.id === "unicorn") drawMane(hair);
}
