/*
 * Runs the effect painters without a browser and checks that what they draw can go to the GPU. A
 * stubbed document hands out blank canvases, and record aims a real camera, lets a painter draw
 * into an OpRecorder and returns the recording. The tests share one match: the first replaces its
 * world and the second its splashes, so a new test should set what it relies on.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { GRID } from "../../core/tuning";
import { type AtlasPage, packSprite } from "../../scenery/atlas";
import { recorder } from "../../scenery/testRecorder";
import type { Ctx } from "../../scenery/types";
import { createMatch } from "../../sim/match";
import { WORLD_THEMES } from "../../sim/world/themes";
import { FollowCamera } from "../camera";
import { OpRecorder } from "../characters/OpRecorder";
import { ShelfAtlas } from "../characters/ShelfAtlas";
import type { Stage } from "../stage";
import { drawAmbientBands, drawSplashes, type FxPainter } from "./painters";

/** Paints nothing; a letter is 20 pixels wide. */
function blankCanvas(): object {
  const canvas = { width: 0, height: 0, getContext: () => ctx };
  const own: Record<string, unknown> = {
    canvas,
    measureText: (text: string) => ({ width: 20 * text.length }),
  };
  // Reads find the canvas's own members first and the recorder's otherwise. Writes go to the
  // recorder's context.
  const ctx = new Proxy(recorder().ctx, { get: (rest, key: keyof Ctx) => own[key] ?? rest[key] });
  return canvas;
}

beforeEach(() => {
  vi.stubGlobal("document", { createElement: blankCanvas, documentElement: {} });
});
afterEach(() => {
  vi.unstubAllGlobals();
});

const state = createMatch({ color: { base: "#ff5ea8", light: "#ffa6d1" }, worldId: "summer" });
const middle = { x: GRID.w / 2, y: GRID.h / 2 };

function record(paint: FxPainter, at = middle): OpRecorder {
  const viewport = { w: 1200, h: 800, dpr: 2 };
  const camera = new FollowCamera();
  camera.follow(at, state, viewport, 0, 0);
  // Holds just what the painters tested here read. One that needs more of the stage would find it
  // undefined.
  const stage = { viewport, camTarget: camera.target, toScreen: camera.toScreen } as Stage;
  const recording = new OpRecorder();
  paint(recording as unknown as Ctx, stage, state, 2);
  return recording;
}

test("the air of every world can be repeated by the GPU", () => {
  for (const theme of Object.values(WORLD_THEMES)) {
    state.world = { ...state.world, id: theme.id, theme };
    // The three views are judged together, so a world with particles passes even if one view
    // happens to show none.
    const views = [0.2, 0.5, 0.8].map((way) =>
      record(drawAmbientBands, { x: way * GRID.w, y: way * GRID.h }),
    );
    expect(views.filter(({ unsupported }) => unsupported).length, theme.id).toBe(0);
    expect(views.flatMap(({ quads }) => quads).length > 0, theme.id).toBe(theme.particles.length > 0);
  }
});

test("a text of any length fits the narrowest atlas, and one out of view is not painted", () => {
  // 500 letters measure 10000 pixels, which are squeezed to 1920. With the largest font, 68 pixels
  // at this ratio, the margins add 24, and 1944 still fits 2048. The copy 50 cells aside must be
  // skipped.
  const splash = { ...middle, text: "W".repeat(500), color: "#ffd84a", life: 1 };
  state.splashes = [splash, { ...splash, x: middle.x + 50 }];
  const { quads } = record(drawSplashes);
  expect(quads).toHaveLength(1);
  expect(new ShelfAtlas(2048, 2048).find(quads[0].img)).not.toBeNull();
});

test("a page of small sprites that gets another one goes to the GPU again", () => {
  const pages: AtlasPage[] = [];
  const atlas = new ShelfAtlas(2048, 2048);
  const pack = () => packSprite(pages, blankCanvas() as HTMLCanvasElement, 0, 0, 10, 10).canvas;
  // The page exists only once the first sprite is packed, so the order in this list matters. Both
  // entries are the same canvas, which must be queued once.
  for (const page of [pack(), pages[0].canvas]) atlas.find(page);
  expect(atlas.pending).toHaveLength(1);
  atlas.find(pack());
  expect(atlas.pending).toHaveLength(2);
});
