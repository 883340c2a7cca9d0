/*
 * Plays stage 10 of the boss rush in a headless match and measures what its monsters cost a 2D
 * frame. Each simulated moment is drawn without and then with them, and canvases created meanwhile
 * are collected to find sprites that were baked late. Figures count only from second 10, when
 * warming should be over. The three rows share a single run, which the first of them to be asked
 * starts.
 */
import "./all";
import type { BenchRow } from "../../core/bench";
import { viewScale } from "../../core/tuning";
import { drawMatch2D } from "../../render2d/frame";
import { steerPlayer, withSeed } from "../../sim/lab/headless";
import { stepMatch } from "../../sim/match";
import { addMonsters, arenaMatch } from "../monsters/testArena";
import { warmMonsters } from "./monsterArt";
import { MONSTER_SPRITE_BOX } from "./monsterSprites";

const VIEW = { w: 390, h: 844, dpr: 1 };
const STEP = 1 / 20;
const SECONDS = 25;
const WARM_SECONDS = 10;

/**
 * Knows a sprite by the proportions of its box, 92 to 102, multiplied crosswise to avoid rounding:
 * 138 by 153 at a resolution of 1.5. A canvas emptied to 0 by 0 would match too, hence the first
 * test.
 */
const isSprite = ({ width, height }: HTMLCanvasElement): boolean =>
  width > 0 && width * MONSTER_SPRITE_BOX.h === height * MONSTER_SPRITE_BOX.w;

/** Draws each moment of stage 10 with its monsters and without. They can't fell the player, so they crowd it. */
function playStage() {
  const game = arenaMatch();
  const sync = addMonsters(game, 10);
  game.onPlayerDown = () => {};
  const canvas = Object.assign(document.createElement("canvas"), { width: VIEW.w, height: VIEW.h });
  const ctx = canvas.getContext("2d", { willReadFrequently: true })!;

  const late: HTMLCanvasElement[] = [];
  const create = document.createElement;
  document.createElement = (name: string) => {
    const element = create.call(document, name);
    // A new canvas doesn't have its final size yet, so all are kept here and `isSprite` sorts them
    // out after the run.
    if (element instanceof HTMLCanvasElement && game.time >= WARM_SECONDS) late.push(element);
    return element;
  };
  const frameTime = (withMonsters: boolean) => {
    game.creatures = withMonsters ? sync.monsters : null;
    game.projectiles = withMonsters ? sync.projectiles : null;
    const start = performance.now();
    drawMatch2D(ctx, game, VIEW);
    if (withMonsters) warmMonsters(sync.monsters, viewScale(VIEW.w), game.creatureShot);
    // Drawing is put off until someone looks.
    ctx.getImageData(0, 0, 1, 1);
    return performance.now() - start;
  };

  const frames: { bare: number; full: number }[] = [];
  while (game.time < SECONDS) {
    steerPlayer(game, STEP);
    stepMatch(game, STEP);
    sync.tick(STEP);
    // The first frame of a moment paints the ground that has come into view.
    frameTime(false);
    // Both are timed on the same moment, so the difference is down to the monsters, their shots
    // and the warming.
    const frame = { bare: frameTime(false), full: frameTime(true) };
    if (game.time >= WARM_SECONDS) frames.push(frame);
  }
  // The replacement serves the whole document, so it has to go once the run is over.
  document.createElement = create;
  // `ratio` is the median, which a few slow frames can't move; `stall` is the single worst frame.
  return {
    ratio: frames.map(({ bare, full }) => full / bare).sort((a, b) => a - b)[frames.length >> 1],
    late: late.filter(isSprite).length,
    stall: Math.max(...frames.map(({ bare, full }) => full - bare)),
  };
}

let played: ReturnType<typeof playStage> | undefined;

const row = (
  name: string,
  figure: keyof NonNullable<typeof played>,
  unit: string,
  limit?: number,
): BenchRow => ({
  name: `monsters: ${name}`,
  unit,
  limit,
  // The seed makes the match repeatable, and `??=` keeps its result for the other rows.
  run: () => (played ??= withSeed(1, playStage))[figure],
});

export default [
  row("frame of stage 10 against the bare arena", "ratio", "×", 1.3),
  row("sprites baked after second 10", "late", "sprites"),
  // A quarter of the 50 ms that a CPU slowed four times may take.
  row("most that they add to a frame after second 10", "stall", "ms", 12.5),
] satisfies BenchRow[];
