/*
 * Shows the building blocks of characters apart from the animated whole: fills, head warps, single
 * body parts, faces, mouths, and a figure assembled without motion. Most part pages come from
 * `partPage`, which runs one painter over a list of species and fits a cell to what was painted.
 * The painters get the rig and palette that `dressed` derives from the catalogue colours, so they
 * need no entity or motion state. Pages that compare variations of one species build their cells
 * directly, with fixed boxes.
 */
import { type SheetCell, type SheetPage, sheet } from "../../../core/sheet";
import { SPECIES } from "../../../data/catalogue/species";
import {
  type Box,
  ellipsePath,
  limbPath,
  type Painter,
  roundBoxPath,
  type ShadedFillOptions,
  shadedFill,
  smoothClosedPath,
  starPath,
} from "../../kit/artKit";
import { drawnBounds } from "../../kit/bakeCache";
import { drawArm, drawLeg } from "../body/legsArms";
import { drawBackPiece, drawTail, drawWing, hasBackPiece, tailAnchor } from "../body/tails";
import { drawTorso } from "../body/torso";
import { drawEar, earAnchor } from "../head/ears";
import { drawFace } from "../head/faces";
import { drawBackHair, drawFrontHair, hairstyleOf } from "../head/hair";
import { drawHead, headOutlinePath } from "../head/heads";
import { frontTurnWarp, paintWarped, resampleTurned } from "../head/headWarp";
import { drawMouth, MOUTH_SHAPES } from "../head/mouths";
import { derivePalette, headSkinColor } from "../palette";
import { speciesRig } from "../speciesRig";
import { type CharacterPalette, FACE_MOODS, type PartPainter, type SpeciesRig } from "../types";
import { boxCell, GRASS, speciesColors } from "./sheetKit";

/**
 * The area in which parts are measured. It reaches down to y = 155 because the hair page stacks
 * three views, the last with its origin at y = 96.
 */
const ROOM: Box = { x: -60, y: -75, w: 120, h: 230 };

function dressed(species: string): [SpeciesRig, CharacterPalette] {
  const rig = speciesRig(species);
  const { base, light } = speciesColors(species);
  // The null stands for no shirt; the shirts page derives a second palette with one.
  return [rig, derivePalette(rig, base, light, null)];
}

/** One painter for many species, each cell as large as what is drawn. */
function partPage(
  name: string,
  species: readonly string[],
  paint: PartPainter,
  wanted: (rig: SpeciesRig) => boolean = () => true,
): SheetPage {
  return {
    name,
    background: GRASS,
    cells: () =>
      species.flatMap((id) => {
        const [rig, pal] = dressed(id);
        // An empty list vanishes in `flatMap`, so a species without the part leaves no gap on the
        // page.
        if (!wanted(rig)) return [];
        const draw: Painter = (ctx) => paint(ctx, rig, pal);
        // The painter runs here to be measured and again when the cell is drawn, so it must give
        // the same picture both times. If nothing is found, a box of 20 by 20 units keeps the cell
        // from having no size.
        const box = drawnBounds(ROOM, draw, 2) ?? { x: -10, y: -10, w: 20, h: 20 };
        return boxCell(id, box, 4, draw);
      }),
  };
}

const ALL = [...SPECIES.keys()];

const FILLS: [label: string, options: Partial<ShadedFillOptions>][] = [
  ["plain", {}],
  ["gloss", { gloss: 0.9 }],
  ["metal", { metal: true, gloss: 0.6 }],
  ["no rim", { rim: false }],
  ["no shade, no light", { shadow: null, light: null }],
  ["small shade", { shadowSize: 0.5 }],
  ["thin line", { line: 1 }],
];

/**
 * The boxes are written by hand and must match the outlines, as `shadedFill` receives both. The
 * limb, for example, spans y from -10 - 4 = -14 to 10 + 3 = 13. Paths are made by functions, so
 * each drawing gets a fresh one.
 */
const SHAPES: [path: () => Path2D, box: Box][] = [
  [() => ellipsePath(0, 0, 14, 13), { x: -14, y: -13, w: 28, h: 26 }],
  [() => roundBoxPath(-12, -10, 24, 20, 5), { x: -12, y: -10, w: 24, h: 20 }],
  [() => limbPath(0, -10, 4, 2, 10, 3), { x: -4, y: -14, w: 9, h: 27 }],
  [() => starPath(0, 0, 14, 6), { x: -14, y: -14, w: 28, h: 28 }],
];

function fillCells(): SheetCell[] {
  const cells = ["#ff5ea8", "#20222c", "#fff4d6"].flatMap((fill) =>
    FILLS.map(([label, options]) =>
      boxCell(`${label} ${fill}`, { x: -18, y: -18, w: 142, h: 36 }, 3, (ctx) => {
        for (const [path, box] of SHAPES) {
          shadedFill(ctx, path(), { box, fill, ...options });
          // The shifts add up to origins at 0, 35, 70 and 105. The star ends at 119, inside the
          // cell, whose right edge is at 124.
          ctx.translate(35, 0);
        }
      }),
    ),
  );
  cells.push(
    boxCell("union", { x: -20, y: -16, w: 40, h: 32 }, 6, (ctx) => {
      const path = new Path2D();
      for (const x of [-8, 0, 8]) path.addPath(ellipsePath(x, x === 0 ? -3 : 0, 8, 8));
      // The box encloses the three circles together: x from -8 - 8 to 8 + 8, and y from -3 - 8 =
      // -11, the top of the raised middle one, to 8.
      shadedFill(ctx, path, { box: { x: -16, y: -11, w: 32, h: 19 }, fill: "#5b7bff", union: true });
    }),
  );
  return cells;
}

/** A ruled face shows where each step of a head turn moves its features. */
function warpCells(): SheetCell[] {
  const rig = speciesRig("kid");
  const { headRx: rx, headRy: ry } = rig;
  // The last steps lie closer together than the first ones.
  return [0, 2, 4, 6, 8, 10, 11, 12].map((step) =>
    boxCell(`step ${step}`, { x: -20, y: -20, w: 40, h: 40 }, 6, (ctx) => {
      shadedFill(ctx, ellipsePath(0, 0, rx, ry), {
        box: { x: -rx, y: -ry, w: 2 * rx, h: 2 * ry },
        fill: "#f7cfa6",
      });
      // One result drives both methods below: `ball` moves the painted features, and `f` the
      // resampled fringe.
      const turn = frontTurnWarp(rig, step);
      paintWarped(ctx, turn.ball, () => {
        ctx.fillStyle = "#241a4f";
        for (const x of [-rig.eyeGap, rig.eyeGap]) ctx.fill(ellipsePath(x, rig.eyeY, 3, 4));
        ctx.fillRect(-3, 8, 6, 1);
      });
      resampleTurned(ctx, rx, ry + 2, turn.f, (hair) => {
        const fringe = smoothClosedPath(
          [
            [-rx, -1],
            [0, -1.3 * ry],
            [rx, -1],
            [4, -8],
            [0, -4],
            [-4, -8],
          ],
          0.5,
        );
        // The clip must end with this drawing, or it would also cut whatever is painted on that
        // surface later.
        hair.save();
        hair.clip(fringe);
        for (let x = -16; x < 16; x += 4) {
          // Stripes alternate every 4 units. This holds left of the middle too: -16 % 8 is -0,
          // which equals 0, while -12 % 8 is -4.
          hair.fillStyle = x % 8 === 0 ? "#a0522d" : "#5b2d14";
          hair.fillRect(x, -20, 4, 20);
        }
        hair.restore();
      });
    }),
  );
}

/** All parts put together without motion: joints, overlaps and proportions. */
const drawStanding: PartPainter = (ctx, rig, pal) => {
  // Puts the origin of a part at its joint. The mirroring comes after the shift, so the part flips
  // about the joint and the joint stays where it is.
  const place = (x: number, y: number, paint: PartPainter, mirror = false): void => {
    ctx.save();
    ctx.translate(x, y);
    if (mirror) ctx.scale(-1, 1);
    paint(ctx, rig, pal);
    ctx.restore();
  };
  const armY = rig.shoulderY + rig.armW / 2;
  const armX = rig.shoulderW / 2 + 0.2;
  // From here on the order of calls is the order of depth: wings, back piece, tail and back hair
  // lie behind the body, and the arm at `armX` comes last, in front of torso and head.
  if (rig.wings !== "none") {
    place(2.5, rig.shoulderY + 3, drawWing);
    place(-2.5, rig.shoulderY + 3, drawWing, true);
  }
  if (hasBackPiece(rig)) place(0, 0, drawBackPiece);
  place(...tailAnchor(rig), drawTail);
  place(rig.headX, rig.headCY, drawBackHair);
  // Claws are drawn once, by the last call of this function, and not on this side.
  if (rig.arm !== "claw") place(-armX, armY, drawArm);
  place(-rig.legX, rig.hipY, drawLeg);
  place(rig.legX, rig.hipY, drawLeg);
  place(0, 0, (surface) => drawTorso(surface, rig, pal, null, () => {}));
  const ear = earAnchor(rig);
  const drawEars = (): void => {
    // Without an anchor the list is empty, so the assertions on `ear` below are not reached with
    // null.
    for (const side of ear ? [-1, 1] : []) {
      ctx.save();
      ctx.translate(rig.headX, rig.headCY);
      // Mirroring before the shift and the rotation reflects both: an anchor at x = 8 lands at -8
      // for side -1, with the opposite tilt.
      ctx.scale(side, 1);
      ctx.translate(ear!.x, ear!.y);
      ctx.rotate(ear!.rot);
      drawEar(ctx, rig, pal);
      ctx.restore();
    }
  };
  // Ears precede the head, so that it covers their inner ends.
  drawEars();
  place(rig.headX, rig.headCY, (surface) => {
    drawHead(surface, rig, pal);
    drawFace(surface, rig, pal, "HAPPY", 0, 0);
  });
  place(armX, armY, drawArm);
};

/**
 * A fixed box for the turned heads, so that the steps of a turn can be compared in place.
 */
const HEAD_ROOM: Box = { x: -40, y: -44, w: 80, h: 70 };

export default sheet({
  title: "Parts of characters",
  pages: () => [
    { name: "fills", background: GRASS, cells: fillCells },
    { name: "warp", background: GRASS, cells: warpCells },
    partPage("legs", ALL, drawLeg, (rig) => rig.leg !== "none"),
    partPage("arms", ALL, drawArm, (rig) => rig.arm !== "none"),
    ...[false, true].map((back) =>
      partPage(
        back ? "torsos-back" : "torsos",
        ALL,
        (ctx, rig, pal) => drawTorso(ctx, rig, pal, null, () => {}, back),
        (rig) => rig.torso !== "none" && rig.torso !== "blob",
      ),
    ),
    partPage(
      "shirts",
      ["kid", "titanbloom", "fox", "penguin", "bot", "greenalien", "crab", "fairy"],
      (ctx, rig, { base, light }) => {
        const shirt = { shape: "", color: "#3a7bd5", accent: "#ffd84a" };
        // The palette is derived again because the one passed in was made without a shirt. The
        // callback paints a plain square centred on (0, -3) in place of a print.
        drawTorso(ctx, rig, derivePalette(rig, base, light, shirt), shirt, (slot) => {
          slot.fillStyle = shirt.accent;
          // The middle of a print.
          slot.fillRect(-6.6, -9.6, 13.2, 13.2);
        });
      },
    ),
    partPage("tails", ALL, drawTail, (rig) => rig.tail !== "none" && rig.tail !== "peacock"),
    partPage("backs", ALL, drawBackPiece, hasBackPiece),
    partPage("wings", ALL, drawWing, (rig) => rig.wings !== "none"),
    partPage("ears", ALL, drawEar, (rig) => earAnchor(rig) !== null),
    partPage(
      "hair",
      ALL,
      (ctx, rig, pal) => {
        for (const view of ["front", "side", "back"] as const) {
          // Back hair goes under the head from the front and side, but over it from behind. The
          // bare outline in skin colour stands in for the full head, so that gaps in the hair
          // show.
          if (view !== "back") drawBackHair(ctx, rig, pal);
          ctx.fillStyle = headSkinColor(rig, pal);
          ctx.fill(headOutlinePath(rig));
          drawFrontHair(ctx, rig, pal, view);
          if (view === "back") drawBackHair(ctx, rig, pal);
          // Moves the origin down for the next view: front at 0, side at 48, back at 96.
          ctx.translate(0, 48);
        }
      },
      (rig) => hairstyleOf(rig) !== "none" || rig.id === "hedgehog" || rig.id === "unicorn",
    ),
    ...(["front", "side", "back"] as const).map((view) =>
      partPage(`heads-${view}`, ALL, (ctx, rig, pal) => drawHead(ctx, rig, pal, view)),
    ),
    {
      name: "heads-turned",
      background: GRASS,
      cells: () =>
        ["kid", "fox", "frog", "bot", "toucan", "umbraward"].flatMap((id) => {
          const [rig, pal] = dressed(id);
          return [0, 4, 8, 12].map((step) =>
            boxCell(`${id} ${step}`, HEAD_ROOM, 4, (ctx) =>
              drawHead(ctx, rig, pal, "front", frontTurnWarp(rig, step)),
            ),
          );
        }),
    },
    {
      name: "faces",
      background: GRASS,
      cells: () =>
        ["kid", "surfer", "fox", "shark", "frog", "bot", "greenalien", "glowalien", "threeeye"].flatMap(
          (id) => {
            const [rig, pal] = dressed(id);
            // The tuple is passed on as the last arguments of `drawFace`: the mood, how far the
            // eyes are closed (0 to 2), a direction, and an optional flag that the side views set.
            const cell = (label: string, ...how: [string, 0 | 1 | 2, -1 | 0 | 1, boolean?]): SheetCell =>
              boxCell(`${id} ${label}`, { x: -24, y: -24, w: 48, h: 44 }, 3, (ctx) => {
                ctx.fillStyle = headSkinColor(rig, pal);
                // A plain ellipse of the head's radii replaces the real head, which keeps ears,
                // hair and outline out of the comparison.
                ctx.fill(ellipsePath(0, 0, rig.headRx, rig.headRy));
                drawFace(ctx, rig, pal, ...how);
              });
            return [
              ...FACE_MOODS.map((mood) => cell(mood, mood, 0, 0)),
              cell("half closed", "HAPPY", 1, 0),
              cell("closed", "HAPPY", 2, 0),
              cell("side", "HAPPY", 0, 1, true),
              cell("angry side", "ANGRY", 0, 1, true),
            ];
          },
        ),
    },
    {
      name: "mouths",
      background: GRASS,
      cells: () =>
        ["kid", "fox", "frog", "shark", "bot"].flatMap((id) => {
          const [rig, pal] = dressed(id);
          return MOUTH_SHAPES.map((shape) =>
            boxCell(`${id} ${shape}`, { x: -12, y: -8, w: 24, h: 16 }, 6, (ctx) => {
              // A mouth of the kind "led" is shown on the screen colour instead of skin. The
              // ellipse leaves a margin of 1 unit on every side of the box.
              ctx.fillStyle = rig.mouth === "led" ? pal.screen : headSkinColor(rig, pal);
              ctx.fill(ellipsePath(0, 0, 11, 7));
              drawMouth(ctx, rig, pal, shape, 0, 0);
            }),
          );
        }),
    },
    partPage("standing", ALL, drawStanding),
  ],
});
