// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { animateLiveCanvases, type LiveGpu, type QuadRecorder, registerLiveCanvas } from "./liveCanvases";
import { drawPortrait, type Portrait, portraitEntity } from "./portraitFit";

vi.mock("./portraitFit", async (original) => ({ ...(await original()), drawPortrait: vi.fn() }));

function liveCanvas(species: string): HTMLCanvasElement {
  const look = { species, base: "#ff5ea8", light: "#ffa6d1", hat: "", shirt: "", glasses: "" };
  const entity = portraitEntity(look, "HAPPY");
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 100;
  // The species doubles as the key, so every differently named canvas counts as a new look and
  // needs a warm-up of its own.
  registerLiveCanvas(canvas, { entity, size: 100, scale: 1, center: true, key: species } satisfies Portrait);
  return canvas;
}

function fakeGpu() {
  const recorder = {
    quads: [] as unknown[],
    unsupported: false,
    recycle() {},
    reset() {
      // A new array each time, so that after a frame the list holds that frame's quads alone.
      recorder.quads = [];
    },
    setTransform() {},
  };
  return {
    canvas: document.createElement("canvas"),
    recorder: recorder as unknown as QuadRecorder,
    draw: vi.fn((_side: number) => true),
    dispose: vi.fn(),
  } satisfies LiveGpu;
}

const copy = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  // All canvases share this one context, so the spy sees every copy in order.
  const context = { clearRect() {}, drawImage: copy } as unknown as RenderingContext;
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(context);
  vi.mocked(drawPortrait).mockImplementation((ctx, { entity }) => {
    const recorder = ctx as QuadRecorder;
    // The quad is placed before the failure, which lets the test show that a failed portrait's
    // quads are cut off again.
    recorder.quads.push(entity.species);
    recorder.unsupported = entity.species === "painted";
    if (entity.species === "broken") throw new Error("no such operation");
  });
});

afterEach(() => vi.useRealTimers());

test("sixteen portraits move, each copied from its own cell; what cannot be replayed stays still", () => {
  // Registered first, these two are tried before the others in every frame, yet must not use up a
  // cell.
  const still = [liveCanvas("painted"), liveCanvas("broken")];
  const canvases = Array.from({ length: 20 }, (_, index) => liveCanvas(`look ${index}`));
  const moving = () => canvases.map((canvas) => canvas.dataset.drawn === "1");
  const gpu = fakeGpu();
  const stop = animateLiveCanvases(gpu);

  // One new look a frame.
  vi.advanceTimersByTime(2000);
  expect(moving()).toEqual(canvases.map((_, index) => index < 16));
  expect(still.map((canvas) => canvas.dataset.drawn)).toEqual([undefined, undefined]);
  // One quad for each placed portrait; leftovers of the two that failed would make it more.
  expect(gpu.recorder.quads).toHaveLength(16);
  // Four columns of 100 pixel cells make a side of 400.
  expect(gpu.draw).toHaveBeenLastCalledWith(400);
  // The sixteenth portrait has slot 15: column 15 % 4 = 3 and row floor(15 / 4) = 3, so its corner
  // is at 300, 300.
  expect(copy.mock.lastCall).toEqual([gpu.canvas, 300, 300, 100, 100, 0, 0, 100, 100]);

  const question = document.createElement("div");
  question.setAttribute("role", "alertdialog");
  document.body.append(question);
  // Alerts are looked for only every 500 ms, so drawing may go on for a while; after 600 ms the
  // dialog must have been noticed.
  vi.advanceTimersByTime(600);
  gpu.draw.mockClear();
  vi.advanceTimersByTime(300);
  expect(gpu.draw).not.toHaveBeenCalled();

  stop();
  expect(moving()).not.toContain(true);
  expect(gpu.dispose).toHaveBeenCalled();
});
