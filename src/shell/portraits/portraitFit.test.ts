// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { PREVIEW_CACHE_VERSION } from "../../core/imageCache";

// Nothing is really drawn; the measured pixels come from the context that figure() supplies.
vi.mock("../../art/characters/drawCharacter", () => ({ drawCharacter: vi.fn() }));

const SIZE = 100;
const LOOK = { species: "kid", base: "#ff5ea8", light: "#ffa6d1", hat: "", shirt: "", glasses: "" };

/** Each test starts like the app, with nothing in memory. */
async function measured(key: string, centred = false) {
  // Imported here and not at the top, so that each call after a module reset gets a copy that has
  // yet to read the stored fits.
  const { fitCharacter, portraitEntity } = await import("./portraitFit");
  return fitCharacter(portraitEntity(LOOK, "HAPPY"), SIZE, 1, key, centred);
}

/** Every drawing covers this much, in pixels from the ground point. */
function figure(up: number, down: number, left: number, right: number): void {
  const context = {
    canvas: document.createElement("canvas"),
    ...{ resetTransform() {}, clearRect() {}, translate() {}, scale() {} },
    getImageData(_x: number, _y: number, side: number) {
      const data = new Uint8ClampedArray(side * side * 4);
      // For a box of 100 the measuring canvas is 300 wide, with the ground point at x = 150 and y
      // = (1 + 0.78) * 100 = 178. Only alpha is set, as the measurement reads nothing else.
      for (let y = 178 - up; y < 178 + down; y++) {
        for (let x = 150 - left; x < 150 + right; x++) data[(y * side + x) * 4 + 3] = 255;
      }
      return { data };
    },
  };
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(context as unknown as RenderingContext);
}

beforeEach(() => {
  vi.resetModules();
  localStorage.clear();
});

// With a margin of 4, the hat needs (82 + 4) / 100 = 0.86. A height of 172 stops at 0.9 and
// shrinks by (90 - 4) / 172 = 0.5; the tail by (50 - 4) / 92 = 0.5.
test.each([
  ["small", [50, 6, 20, 20], { k: 1, ay: 0.78 }],
  ["with a tall hat", [82, 6, 20, 20], { k: 1, ay: 0.86 }],
  ["taller than the box", [172, 6, 20, 20], { k: 0.5, ay: 0.9 }],
  ["with a long tail", [50, 6, 92, 20], { k: 0.5, ay: 0.78 }],
])("a figure %s stands whole in its box", async (_name, [up, down, left, right], expected) => {
  figure(up, down, left, right);
  const { k, ay } = await measured("look");
  expect(k).toBeCloseTo(expected.k);
  expect(ay).toBeCloseTo(expected.ay);
});

test("a centred figure fills the box down to its margin", async () => {
  figure(174, 10, 20, 20);
  // The height of 184 must go into 100 - 2 * 4 = 92, so k is 0.5; the ground is at (100 - 4 - 10 *
  // 0.5) / 100 = 0.91.
  expect(await measured("look", true)).toEqual({ k: 0.5, ax: 0.5, ay: 0.91 });
});

test("fits are kept for this release's art only", async () => {
  figure(50, 6, 20, 20);
  // The stored fit differs from what measuring gives, 1 and 0.78, so the result tells which was
  // used. The null entry must be measured anew.
  const fits = { look: { k: 0.7, ay: 0.8 }, damaged: null };
  localStorage.setItem("qm.fit", JSON.stringify({ build: PREVIEW_CACHE_VERSION, fits }));
  expect(await measured("look")).toEqual(fits.look);
  expect(await measured("damaged")).toEqual({ k: 1, ay: 0.78 });
  // Stored fits are read once per module copy, so the changed build would go unnoticed without
  // this.
  vi.resetModules();
  localStorage.setItem("qm.fit", JSON.stringify({ build: "older", fits }));
  expect(await measured("look")).toEqual({ k: 1, ay: 0.78 });
});
