/** What stands out of the middle of a face: noses, whiskers, trunks, bills, beaks and horns. */
import {
  CREAM,
  INK,
  inkFor,
  mixColor,
  polylinePath,
  quadCurvePath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { shadedEllipse, shadedPair, shadedShape, spot, spotPair } from "../shapes";
import { bySpecies, type HeadFrame, type HeadPainter, whiskers } from "./headFrame";

const IVORY = "#fffaf0";
const PINK_NOSE = "#ff8fb1";
const BEAK_TIP = "#2b2140";

/**
 * `y` is not the middle of the nose: it reaches 0.4 of `h` above and 0.6 below. A dog's nose, 2.6
 * by 2.2, is 5.2 wide at the top, tapers to about 1 and spans eyeY + 3.72 to eyeY + 5.92 before
 * its corners are rounded.
 */
function nose(ctx: CanvasRenderingContext2D, y: number, w: number, h: number, color: string): void {
  shadedShape(
    ctx,
    [
      [-w, y - 0.4 * h],
      [w, y - 0.4 * h],
      [0.2 * w, y + 0.6 * h],
      [-0.2 * w, y + 0.6 * h],
    ],
    0.9,
    { fill: color, line: 0.9, ink: mixColor(color, INK, 0.6), shadow: null, rim: false },
  );
  spot(ctx, withAlpha(CREAM, 0.75), -0.35 * w, y - 0.2 * h, 0.32 * w, 0.18 * h, -0.3);
}

/**
 * Shared by two entries of the table below: used alone, and by the whiskered species as the first
 * step of their snout.
 */
const pinkNose: HeadPainter = ({ ctx, eyeY }) => nose(ctx, eyeY + 4.4, 1.6, 1.5, PINK_NOSE);

const hoofedNostrils: HeadPainter = ({ ctx, eyeY, headColor }) =>
  spotPair(ctx, mixColor(headColor, INK, 0.6), 3, eyeY + 4.6, 1, 0.75, 0.3);

function mouthLine(ctx: CanvasRenderingContext2D, y: number, halfWidth: number, color: string): void {
  strokeRound(
    ctx,
    polylinePath([
      [-halfWidth, y],
      [halfWidth, y],
    ]),
    color,
    0.8,
  );
}

const trunk: HeadPainter = ({ ctx, eyeY, headColor }) => {
  // The points describe the tusk on the right; the pair helper adds the one on the left.
  shadedPair(
    ctx,
    [
      [4.2, eyeY + 6],
      [6.6, eyeY + 8.6],
      [6, eyeY + 10.4],
      [4.4, eyeY + 8],
    ],
    0.6,
    { fill: IVORY, line: 1, shadow: null, rim: false },
  );
  // The trunk hangs straight from between the eyes and curls to the right at its end, so it is
  // listed point by point instead of being mirrored.
  shadedShape(
    ctx,
    [
      [-2.9, eyeY + 1],
      [2.9, eyeY + 1],
      [3.2, eyeY + 8],
      [4.4, eyeY + 12.2],
      [7.4, eyeY + 11.6],
      [8.2, eyeY + 13.8],
      [4.2, eyeY + 15.8],
      [0.6, eyeY + 13.4],
      [-2.6, eyeY + 8],
    ],
    0.7,
    {
      fill: headColor,
      line: 1.5,
      // Wrinkles go to the surface passed in, not to the outer `ctx`, so that they belong to the
      // trunk's own fill. Their ink follows the head's colour and stays visible on dark and light
      // skins.
      inside(surface) {
        const wrinkle = withAlpha(inkFor(headColor), 0.35);
        for (const y of [eyeY + 6, eyeY + 8.6, eyeY + 11]) {
          strokeRound(surface, quadCurvePath(-2.4, y, 0.4, y + 1, 3.2, y), wrinkle, 0.8);
        }
      },
    },
  );
};

const hookedBeak: HeadPainter = ({ ctx, eyeY, rig, pal }) => {
  const y = eyeY + 4.5;
  // The lower bill comes first, in a darker shade. The upper one is painted over its top edge,
  // which leaves only the part under the hook in view.
  shadedShape(
    ctx,
    [
      [-2.2, y + 1.4],
      [2.2, y + 1.4],
      [0.8, y + 3.6],
    ],
    0.8,
    { fill: mixColor(pal.beak, INK, 0.45), line: 1 },
  );
  // The lowest point, at y + 5.4, is the hook. It lies almost in the middle while the right side
  // hangs lower than the left, which gives the beak its bend.
  shadedShape(
    ctx,
    [
      [-3, y - 2.4],
      [3, y - 2.4],
      [3.4, y + 2],
      [0.4, y + 5.4],
      [-0.6, y + 2.2],
    ],
    0.8,
    { fill: rig.id === "owl" ? "#ffcf4a" : pal.beak, line: 1.3, gloss: 0.5 },
  );
};

const smallBeak: HeadPainter = ({ ctx, eyeY, pal }) => {
  const y = eyeY + 4.5;
  shadedShape(
    ctx,
    [
      [-3.4, y - 1.4],
      [3.4, y - 1.4],
      [0.4, y + 3.6],
      [-0.4, y + 3.6],
    ],
    0.7,
    { fill: pal.beak, line: 1.3, gloss: 0.5 },
  );
  // Drawn after the beak, or the fill would hide it. The ink is chosen from the beak's colour, not
  // the head's, because that is what it lies on.
  mouthLine(ctx, y + 0.4, 2.6, withAlpha(inkFor(pal.beak), 0.7));
};

/**
 * The big horn hangs on the eye line and the small one on the head's height, so a change to either
 * measure moves them apart or together. The small one is painted second and lies on top where they
 * meet.
 */
function rhinoHorns({ ctx, ry, eyeY }: HeadFrame): void {
  const fill = "#f5ecd8";
  shadedShape(
    ctx,
    [
      [-3.4, eyeY + 3.5],
      [1.5, eyeY - 9],
      [3.4, eyeY + 3.5],
    ],
    0.25,
    { fill, line: 1.4 },
  );
  shadedShape(
    ctx,
    [
      [-2, -0.25 * ry],
      [0.8, -0.25 * ry - 5],
      [2, -0.25 * ry],
    ],
    0.25,
    { fill, line: 1.2 },
  );
}

/**
 * Each entry names its species by ids separated by spaces, and `drawSnout` looks the painter up by
 * the rig's id. Painters measure from `eyeY`, since the snout has to follow the eyes rather than
 * the outline.
 */
const SNOUTS = bySpecies<HeadPainter>([
  ["dog bear", ({ ctx, eyeY, pal }) => nose(ctx, eyeY + 4.6, 2.6, 2.2, pal.nose)],
  [
    "fox magicfox otter seal redpanda raccoon squirrel hedgehog monkey sloth lion",
    ({ ctx, eyeY, pal }) => nose(ctx, eyeY + 4.6, 2, 1.8, pal.nose),
  ],
  [
    "cat spacecat tiger mouse",
    (head) => {
      pinkNose(head);
      // The back view in `drawHead` draws the same whiskers with the same opacity from a list of
      // its own; species or strength changed here must change there as well.
      whiskers(head, withAlpha(inkFor(head.headColor), 0.7));
    },
  ],
  ["bunny magicalbunny hamster", pinkNose],
  [
    "koala",
    ({ ctx, eyeY }) =>
      shadedEllipse(ctx, 0, eyeY + 4.8, 3.2, 4.2, { fill: "#3a3346", line: 1.1, gloss: 0.8, rim: false }),
  ],
  ["panda", ({ ctx, eyeY, pal }) => nose(ctx, eyeY + 4.8, 2.2, 1.8, pal.nose)],
  ["gorilla", ({ ctx, eyeY }) => spotPair(ctx, INK, 1.6, eyeY + 5, 1, 0.7)],
  [
    "duck",
    ({ ctx, eyeY, pal }) => {
      shadedShape(
        ctx,
        [
          [-6, eyeY + 4.4],
          [6, eyeY + 4.4],
          [6.8, eyeY + 7.2],
          [3, eyeY + 9.4],
          [-3, eyeY + 9.4],
          [-6.8, eyeY + 7.2],
        ],
        0.8,
        { fill: pal.beak, line: 1.3, gloss: 0.5 },
      );
      // The line is 11.2 long at the height where the bill is about 13 wide, so it stops short of
      // the outline on both sides.
      mouthLine(ctx, eyeY + 7, 5.6, withAlpha(INK, 0.45));
    },
  ],
  [
    "pig",
    ({ ctx, eyeY, pal }) => {
      // The snout is a pinker shade of the pig's own coat, and the nostrils darken that shade in
      // turn, so a recoloured pig stays in tune.
      const pink = mixColor(pal.base, "#ffb3c8", 0.45);
      shadedEllipse(ctx, 0, eyeY + 4.2, 4.7, 3.2, { fill: pink, line: 1.3, shadow: null });
      spotPair(ctx, mixColor(pink, INK, 0.55), 1.6, eyeY + 4.2, 0.9, 1.3);
    },
  ],
  ["elephant", trunk],
  [
    "hippo",
    ({ ctx, eyeY, headColor }) => {
      spotPair(ctx, mixColor(headColor, INK, 0.62), 3.4, eyeY + 4.6, 1.7, 1.25, 0.25);
      shadedPair(
        ctx,
        [
          [1.8, eyeY + 10.4],
          [4.2, eyeY + 10.4],
          [3.9, eyeY + 12.4],
          [2.1, eyeY + 12.4],
        ],
        0.5,
        { fill: IVORY, line: 0.7, shadow: null, rim: false },
      );
    },
  ],
  ["capybara unicorn dinosaur dragonling giraffe zebra", hoofedNostrils],
  [
    "rhino",
    (head) => {
      const { ctx, eyeY, headColor } = head;
      // At 4.8 from the middle the nostrils clear the big horn, whose base ends at 3.4, so the
      // horn drawn next does not cover them.
      spotPair(ctx, mixColor(headColor, INK, 0.6), 4.8, eyeY + 5.6, 1, 0.75, 0.3);
      rhinoHorns(head);
    },
  ],
  ["gecko axolotl turtle", ({ ctx, eyeY }) => spotPair(ctx, withAlpha(INK, 0.5), 1.8, eyeY + 4.5, 0.5)],
  // Its eyes sit on top of its head.
  ["frog", ({ ctx, eyeY }) => spotPair(ctx, withAlpha(INK, 0.5), 1.8, eyeY + 11, 0.5)],
  [
    "dolphin",
    ({ ctx, ry, eyeY, pal }) => {
      shadedEllipse(ctx, 0, eyeY + 5.2, 4.6, 2.4, { fill: pal.base, line: 1.2, gloss: 0.4 });
      spot(ctx, mixColor(pal.base, INK, 0.5), 0, -0.7 * ry, 1.4, 0.7);
    },
  ],
  [
    "toucan",
    ({ ctx, eyeY }) => {
      const y = eyeY + 4.5;
      // The bill reaches 19 to one side, beyond many heads' edge. `drawHead` therefore moves
      // snouts with one even stretch, as the face's map would fold the tip back onto the head.
      shadedShape(
        ctx,
        [
          [-3, y - 2.8],
          [6, y - 3.4],
          [15, y - 1],
          [19, y + 3.5],
          [15, y + 2.4],
          [4, y + 1.4],
          [-3, y + 1.2],
        ],
        0.8,
        {
          fill: "#ffb02e",
          line: 1.4,
          inside(surface) {
            surface.fillStyle = "#ff6b3d";
            // The rectangle is larger than the bill on purpose: only its upper edge at `y` shows,
            // as the border between the two colours, and the shape bounds the rest.
            surface.fillRect(-4, y, 30, 4);
            spot(surface, BEAK_TIP, 18, y + 2, 4, 3, 0.4);
          },
        },
      );
    },
  ],
  [
    "flamingo",
    ({ ctx, eyeY, pal }) => {
      const y = eyeY + 4.5;
      shadedShape(
        ctx,
        [
          [-2.6, y - 2],
          [3, y - 2.2],
          [5.4, y + 2],
          [4.4, y + 7],
          [2.6, y + 4],
          [-2.6, y + 2],
        ],
        0.8,
        {
          fill: pal.beak,
          line: 1.3,
          inside(surface) {
            surface.fillStyle = BEAK_TIP;
            // Darkens only what lies below y + 3, the bent end of the bill, which reaches down to
            // y + 7.
            surface.fillRect(0, y + 3, 8, 6);
          },
        },
      );
    },
  ],
  ["parrot owl", hookedBeak],
  ["penguin chick peacock", smallBeak],
]);

/** Painted over the head; may reach past its outline. */
export function drawSnout(head: HeadFrame): void {
  // A species without an entry has no snout, and nothing is drawn.
  SNOUTS.get(head.rig.id)?.(head);
}
