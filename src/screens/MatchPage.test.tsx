// @vitest-environment jsdom
import { createRef, type ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { beforeEach, expect, test, vi } from "vitest";
import { type MatchRenderer, useMatchRenderer } from "../shell/matchRenderer";
import { setGraphicsMode } from "../shell/settings/graphics";
import { createMatch } from "../sim/match";
import { respawnAway } from "../sim/spawn/spawn";
import type { MatchState } from "../sim/types";
import { MatchPage } from "./MatchPage";

/**
 * `vi.mock` factories run before the module's own constants exist, so the objects they share with
 * the tests must be hoisted too.
 */
const gpu = vi.hoisted(() => ({ hasFailed: false, wasLost: true, render: vi.fn(), dispose() {} }));
const drawMatch2D = vi.hoisted(() => vi.fn());
vi.mock("../shell/gpuRenderer", () => ({
  loadChosenRenderer3D: async () =>
    function Renderer3D(canvas: HTMLCanvasElement) {
      // A constructor that returns an object hands out that object, so each renderer is the shared
      // `gpu` and a test can make it fail through `hasFailed`.
      return Object.assign(gpu, { canvas, governor: { useRate() {}, setHeat() {} } });
    },
}));
vi.mock("../render2d/frame", () => ({ drawMatch2D }));
vi.mock("../render2d/warmUp", () => ({ warmMatch: () => true }));

const canvas = createRef<HTMLCanvasElement>();
/**
 * Set anew by each render of `Page`, so the tests read the hook's latest result.
 */
let renderer: MatchRenderer;

function Page(): ReactNode {
  renderer = useMatchRenderer();
  return <MatchPage {...{ canvas, renderer }}>{null}</MatchPage>;
}

const ctx = { setTransform() {} } as unknown as CanvasRenderingContext2D;
// Frames that come so soon are too many for the 2D view: it leaves out all but the first.
const drawFrame = (match: MatchState) => renderer.drawFrame(ctx, match, { w: 9, h: 9, dpr: 1 }, 0.001);
const newMatch = (time = 0) =>
  Object.assign(createMatch({ color: { base: "#ff0000", light: "#ffaaaa" } }), { time });

/** Draws the frames of a match's start until the GPU has taken over. */
async function beginIn3d(match: MatchState): Promise<void> {
  // The 3D renderer loads asynchronously, so each retry draws another frame until one reaches the
  // GPU with this match.
  await vi.waitFor(() => {
    drawFrame(match);
    expect(gpu.render).toHaveBeenLastCalledWith(match, expect.anything(), expect.anything());
  });
  expect(canvas.current?.hidden).toBe(true);
}

// Vitest calls the returned function after each test, which unmounts the page.
beforeEach(() => {
  vi.clearAllMocks();
  gpu.hasFailed = false;
  setGraphicsMode("3d");
  const root = createRoot(document.createElement("div"));
  // Renders at once, so that `renderer` and the canvas ref are set before the test's first frame.
  flushSync(() => root.render(<Page />));
  return () => root.unmount();
});

test("the frame that notices a lost GPU shows the match in 2D", async () => {
  vi.spyOn(console, "warn").mockReturnValue();
  drawFrame(newMatch(5));
  expect(drawMatch2D).toHaveBeenCalledTimes(1);

  const match = newMatch();
  await beginIn3d(match);
  // Makes the next frame find the GPU lost, and that same frame must already be drawn in 2D.
  gpu.hasFailed = true;
  drawFrame(match);
  expect(canvas.current?.hidden).toBe(false);
  expect(drawMatch2D).toHaveBeenCalledTimes(2);
});

test("a choice of 2D holds from the next match or life on, one of 3D from the next match", async () => {
  const match = newMatch();
  await beginIn3d(match);
  // Puts the match past its start, where the new choice alone must not change the view; only the
  // respawn below lets 2D take over.
  match.time = 5;
  setGraphicsMode("2d");
  drawFrame(match);
  expect(canvas.current?.hidden).toBe(true);
  respawnAway(match, match.entities[0]);
  drawFrame(match);
  expect(canvas.current?.hidden).toBe(false);
  expect(drawMatch2D).toHaveBeenCalledOnce();

  setGraphicsMode("3d");
  // A new life is enough to go to 2D but not back to 3D, which `beginIn3d` reaches with a new
  // match.
  respawnAway(match, match.entities[0]);
  drawFrame(match);
  await beginIn3d(newMatch());

  setGraphicsMode("2d");
  drawFrame(newMatch());
  expect(canvas.current?.hidden).toBe(false);
  // The code arrives all the same.
  await new Promise((done) => setTimeout(done));
  // Loading that ends after the player chose 2D must not bring 3D back.
  drawFrame(newMatch());
  expect(renderer.use3d).toBe(false);
});
