/** What lies over the ground for a while: pickups, capture waves, effects; and the minimap. */
import { type SheetCell, sheet } from "../../core/sheet";
import { GRID, setGridSize } from "../../core/tuning";
import { startPaintWave } from "../../sim/effects";
import { createEntity } from "../../sim/entity";
import { createMatch } from "../../sim/match";
import { emptyMatch } from "../../sim/state";
import { setOwner } from "../../sim/territory";
import type { MatchState, ParticleShape, PickupKind } from "../../sim/types";
import { generateWorld } from "../../sim/world/generate";
import { WORLD_THEMES } from "../../sim/world/themes";
import { drawMatch2D } from "../frame";
import { drawMinimap } from "../minimap";
import { drawFx, drawMarkers, drawTwinRing } from "./effects";
import { drawPickup } from "./pickups";

const LOOK = { name: "Nia", base: "#ff5ea8", light: "#ffa6d1", hat: "", species: "kid" };
/**
 * In cells, and wide enough that no effect of these samples is left out by the box test.
 */
const EVERYWHERE = { x0: -99, x1: 99, y0: -99, y1: 99 };

// ---------------------------------------------------------------- pickups

function pickupCell(kind: PickupKind, clock: number, worldId = "summer", big?: true): SheetCell {
  const { accent, glow } = WORLD_THEMES[worldId].palette;
  return {
    label: `${big ? "big " : ""}${kind.toLowerCase()} ${worldId} ${clock}s`,
    w: 84,
    h: 84,
    draw(ctx, w, h) {
      // The middle of the cell and 3 pixels below it, turned from pixels into cells.
      const place = { x: w / 2 / GRID.cell, y: (h / 2 + 3) / GRID.cell };
      drawPickup(ctx, { ...place, kind, p: 1, big }, clock, accent, glow, ctx.getTransform().a);
    },
  };
}

// ---------------------------------------------------------------- capture waves

/** A player with a round home who has just taken the land around it, so many seconds ago. */
function waveCell(worldId: string, seconds: number): SheetCell {
  return {
    label: `${worldId}, ${seconds} s after a capture`,
    w: 393,
    h: 393,
    bleed: true,
    draw(ctx, w, h) {
      // The grid size is global and must be set first: the cell indexes below count with `GRID.w`.
      setGridSize(120);
      const world = generateWorld(7, 1, 7, worldId);
      // Without its props, nothing stands in front of the wave.
      const state = emptyMatch({ ...world, deco: [] });
      const [home] = world.spawns;
      const player = createEntity({ id: 0, home, look: LOOK, isPlayer: true });
      state.entities.push(player);
      const taken: number[] = [];
      for (let y = home.y - 7; y <= home.y + 7; y++) {
        for (let x = home.x - 8; x <= home.x + 9; x++) {
          const cell = y * GRID.w + x;
          // Keeps land within an ellipse around the home that reaches 8 cells sideways (64) but
          // only 6 up and down (50.4), since 7 would give 68.6.
          if (world.land[cell] !== 1 || (x - home.x) ** 2 + 1.4 * (y - home.y) ** 2 > 68) continue;
          setOwner(state, cell, 0);
          // All of the ellipse is owned, but only what lies outside a circle centred 3 cells left
          // of the home counts as just taken. The home itself gives 9 and is old land; two cells
          // to its right gives 25 and is new.
          if ((x - home.x + 3) ** 2 + (y - home.y) ** 2 > 20) taken.push(cell);
        }
      }
      startPaintWave(state, player, taken);
      // Read before the reset, which would make it 1. The match then gets the plain canvas and the
      // pixel ratio separately.
      const dpr = ctx.getTransform().a;
      ctx.resetTransform();
      // One frame at the moment of the capture, then a second over it after the effects' clock has
      // moved on by `seconds`.
      drawMatch2D(ctx, state, { w, h, dpr });
      state.fxTime += seconds;
      drawMatch2D(ctx, state, { w, h, dpr });
    },
  };
}

// ---------------------------------------------------------------- effects

function effectCell(label: string, fill: (state: MatchState) => void, rings = 0): SheetCell {
  // `fill` puts the effects to be shown into an otherwise empty match. With `rings` at 0 the twin
  // ring draws nothing, so one recipe serves all samples.
  return {
    label,
    w: 130,
    h: 90,
    draw(ctx, w, h) {
      const state = emptyMatch(generateWorld(7, 1));
      fill(state);
      // Moves the origin to the middle, so that effects at cell 0, 0 appear there.
      ctx.translate(w / 2, h / 2);
      const entity = createEntity({ id: 0, home: { x: 0, y: 0 }, look: LOOK });
      entity.marker = rings;
      drawTwinRing(ctx, entity, { x: 0, y: 0 }, 10);
      drawMarkers(ctx, state, EVERYWHERE);
      drawFx(ctx, state, EVERYWHERE);
    },
  };
}

function particlesCell(shape: ParticleShape): SheetCell {
  return effectCell(`particles: ${shape}`, (state) => {
    for (let i = 0; i < 10; i++) {
      // Two rows of five around the origin: number 7 stands at x 0, y 0.5.
      const place = { x: (i % 5) - 2, y: Math.floor(i / 5) - 0.5, vx: 0, vy: 0 };
      const color = ["#ffd34c", "#ff5ea8", "#ffffff"][i % 3];
      // Life runs from 1 down to 0.25 and sizes go from 2 to 5, so one cell shows fading and
      // growth together.
      state.particles.push({ ...place, life: 1 - i / 12, max: 1, color, size: 2 + (i % 4), shape });
    }
  });
}

const effectCells = (): SheetCell[] => [
  ...[1, 2, 3].map((marker) => effectCell(`ring ${marker}`, () => {}, marker)),
  ...[4, 0.6].map((life) =>
    effectCell(`fallen, ${life} s left`, ({ markers }) => {
      // A life of 4 is still at the full 0.9 opacity, while 0.6 is halfway through the fade.
      markers.push({ x: 0, y: 0, color: "#5b7bff", life, name: "Momo" });
    }),
  ),
  ...(["dot", "pixel", "star", "spark"] as const).map(particlesCell),
  ...[0.8, 0.3].map((life) =>
    effectCell(`ring, ${life} s left`, ({ bursts }) => {
      // The life is also the opacity, and a reach of 5 gives a ring 1.75 cells in radius.
      bursts.push({ x: 0, y: 0, color: "#ff5ea8", life, r: 5 });
    }),
  ),
  effectCell("floating text", ({ splashes }) => {
    // Has an amount followed by a word, so it passes through the handling of amounts in
    // `splashText`.
    splashes.push({ x: 0, y: 0, text: "+120 MAW", color: "#ff8b3d", life: 1 });
  }),
];

// ---------------------------------------------------------------- minimaps

function minimapCell(worldId: string): SheetCell {
  return {
    label: worldId,
    w: 96,
    h: 96,
    bleed: true,
    draw(ctx, w, h) {
      setGridSize(120);
      const color = { base: LOOK.base, light: LOOK.light };
      const state = createMatch({ color, worldId, spawnSeed: 7, bots: 7, difficulty: "NORMAL" });
      // Set by hand, because the match is drawn right after its making, without a step of play.
      state.entities[1].aonLeader = true;
      // Painted at 96 pixels on a canvas of its own, then copied without smoothing, so that the
      // page's enlargement shows its pixels with hard edges.
      const small = document.createElement("canvas");
      small.width = small.height = w;
      drawMinimap(small.getContext("2d")!, state, w);
      ctx.imageSmoothingEnabled = false;
      ctx.drawImage(small, 0, 0, w, h);
    },
  };
}

export default sheet({
  title: "Overlays",
  pages: () => [
    {
      name: "pickups",
      scale: 3,
      background: WORLD_THEMES.summer.palette.ground,
      // The clocks pick different moments of the same pickup. The last row keeps the moment and
      // changes the world, whose palette gives the colours.
      cells: () => [
        ...[10, 10.5, 10.7].map((clock) => pickupCell("COIN", clock)),
        ...[10, 10.5, 10.7].map((clock) => pickupCell("COIN", clock, "summer", true)),
        ...[10, 10.5].map((clock) => pickupCell("HUNT", clock)),
        ...[10, 10.5, 11].map((clock) => pickupCell("BOX", clock)),
        ...["volcano", "cloud", "space", "cemetery"].map((worldId) => pickupCell("BOX", 10, worldId)),
      ],
    },
    {
      name: "waves",
      // Several moments of one capture on the same seed, so that the cells differ only in how far
      // the wave has come.
      cells: () => [
        ...[0.1, 0.3, 0.5, 0.8].map((seconds) => waveCell("summer", seconds)),
        ...[0.2, 0.5].map((seconds) => waveCell("volcano", seconds)),
      ],
    },
    { name: "effects", scale: 2, background: "#8cc06e", cells: effectCells },
    { name: "minimaps", scale: 2, cells: () => Object.keys(WORLD_THEMES).map(minimapCell) },
  ],
});
