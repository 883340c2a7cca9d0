// @vitest-environment jsdom
import { createRef, type ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { expect, test, vi } from "vitest";
import { type MatchRenderer, useMatchRenderer } from "../shell/matchRenderer";
import type { MatchState } from "../sim/types";
import { MatchPage } from "./MatchPage";

const gpu = vi.hoisted(() => ({ hasFailed: false, wasLost: true, render: vi.fn(), dispose() {} }));
const drawMatch2D = vi.hoisted(() => vi.fn());
vi.mock("../shell/gpuRenderer", () => ({
  loadChosenRenderer3D: async () =>
    function Renderer3D(canvas: HTMLCanvasElement) {
      return Object.assign(gpu, { canvas, governor: { useRate() {}, setHeat() {} } });
    },
}));
vi.mock("../render2d/frame", () => ({ drawMatch2D }));
vi.mock("../render2d/warmUp", () => ({ warmMatch: () => true }));

const canvas = createRef<HTMLCanvasElement>();
let renderer: MatchRenderer;

function Page(): ReactNode {
  renderer = useMatchRenderer();
  return <MatchPage {...{ canvas, renderer }}>{null}</MatchPage>;
}

test("the frame that notices a lost GPU shows the match in 2D", async () => {
  vi.spyOn(console, "warn").mockReturnValue();
  const root = createRoot(document.createElement("div"));
  flushSync(() => root.render(<Page />));
  const ctx = { setTransform() {} } as unknown as CanvasRenderingContext2D;
  // Frames that come so soon are too many for the 2D view: it leaves out all but the first.
  const drawFrame = (match: object) =>
    renderer.drawFrame(ctx, match as MatchState, { w: 9, h: 9, dpr: 1 }, 0.001);
  drawFrame({ time: 5 });
  expect(drawMatch2D).toHaveBeenCalledTimes(1);

  const match = { time: 0 };
  await vi.waitFor(() => {
    drawFrame(match);
    expect(gpu.render).toHaveBeenCalled();
  });
  expect(canvas.current?.hidden).toBe(true);

  gpu.hasFailed = true;
  drawFrame(match);
  expect(canvas.current?.hidden).toBe(false);
  expect(drawMatch2D).toHaveBeenCalledTimes(2);
  root.unmount();
});
