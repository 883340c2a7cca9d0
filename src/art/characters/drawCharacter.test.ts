/*
 * Runs the real character drawing without a browser and checks what reaches the target context.
 * Fake canvases and paths accept the painters' calls while sprites are baked, and a separate
 * recorder stands in for the target, counting placed images and open saves. The fakes are
 * installed once before the tests and removed after them, so sprites baked by one test can be
 * reused by the next. One module-wide flag switches painting to failure.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { GLASSES } from "../../data/catalogue/glasses";
import { HATS } from "../../data/catalogue/hats";
import { SHIRTS } from "../../data/catalogue/shirts";
import { SPECIES } from "../../data/catalogue/species";
import type { SpriteContext } from "../kit/bakeCache";
import { drawCharacter } from "./drawCharacter";
import { facing, sheetEntity } from "./gallery/sheetKit";
import type { DrawableEntity } from "./types";

/** Set by a test to make every painter fail. */
let brokenPaint = false;

/** A surface that takes every drawing call, for the painters inside bakes. */
function paintSurface(canvas: { width: number; height: number }): object {
  // Only calls whose result is used need an entry here; other names fall through to a function
  // that returns nothing.
  const own: Record<string, unknown> = {
    canvas,
    getTransform: () => ({ a: 1, b: 0, c: 0, d: 1, e: 0, f: 0 }),
    // Reports each pixel as opaque white, so code that reads pixels back finds a fully painted
    // area.
    getImageData: (_x: number, _y: number, w: number, h: number) => ({
      data: new Uint8ClampedArray(4 * w * h).fill(255),
    }),
    measureText: () => ({ width: 10 }),
    createLinearGradient: () => ({ addColorStop() {} }),
    createRadialGradient: () => ({ addColorStop() {} }),
    createConicGradient: () => ({ addColorStop() {} }),
    // The flag is read at call time, so setting it also affects surfaces that already exist.
    fill() {
      if (brokenPaint) throw new Error("broken paint");
    },
  };
  // There is no trap for writing, so assigned properties such as fillStyle land in the target and
  // can be read back.
  return new Proxy(own, { get: (target, name) => (name in target ? target[name as string] : () => {}) });
}

/** Offers what the recorder of the 3D renderer offers, and nothing else. */
class Recorder implements SpriteContext {
  globalAlpha = 1;
  /**
   * Saves minus restores; 0 after a drawing means that they were balanced.
   */
  depth = 0;
  images = 0;
  save(): void {
    this.depth++;
  }
  restore(): void {
    this.depth--;
  }
  translate(): void {}
  rotate(): void {}
  scale(): void {}
  getTransform(): { a: number; b: number } {
    return { a: 2, b: 0 };
  }
  drawImage(_image: HTMLCanvasElement, ...box: number[]): void {
    // A real canvas silently skips an image with a NaN or infinite position, so the mistake would
    // otherwise only show as a missing part.
    expect(box.every(Number.isFinite)).toBe(true);
    this.images++;
  }
}

function draw(entity: DrawableEntity, time = 1): Recorder {
  const recorder = new Recorder();
  drawCharacter(recorder, entity, { x: 3, y: 4 }, time);
  return recorder;
}

beforeAll(() => {
  const createElement = () => {
    // The surface is declared a line later, which works because getContext runs only after both
    // exist.
    const canvas = { width: 0, height: 0, getContext: (): object => surface };
    const surface = paintSurface(canvas);
    return canvas;
  };
  vi.stubGlobal("document", { createElement, fonts: { check: () => true } });
  vi.stubGlobal(
    "Path2D",
    class {
      constructor() {
        // biome-ignore lint/correctness/noConstructorReturn: takes every path call
        return new Proxy(this, { get: () => () => {} });
      }
    },
  );
});
afterAll(() => {
  vi.unstubAllGlobals();
});

test("every species is drawn from all sides by placing sprites only", () => {
  let i = 0;
  for (const species of SPECIES.keys()) {
    // The index is raised in the first entry and reused by the other two, so the order of these
    // lines matters.
    const worn = {
      hat: HATS[++i % HATS.length].id,
      shirt: SHIRTS[i % SHIRTS.length].id,
      glasses: GLASSES[i % GLASSES.length].id,
    };
    for (const yaw of [0, 90, 180]) {
      const { images, depth, globalAlpha } = draw(sheetEntity(species, { ...worn, ...facing(yaw) }));
      // The species is part of the comparison so that a failure names it.
      expect([species, images > 1, depth, globalAlpha]).toEqual([species, true, 0, 1]);
    }
  }
});

test("a broken look from a peer still shows a body", () => {
  // Several of these names exist on every plain object, so a careless lookup would find an
  // inherited member instead of nothing.
  const look = {
    base: "red",
    light: "#12",
    hat: "__proto__:url(x)",
    shirt: "constructor",
    glasses: ":::",
    mood: "toString",
  };
  expect(draw(sheetEntity("constructor", look)).images).toBeGreaterThan(1);
});

test("a failing painter leaves the context as it was", () => {
  const recorder = new Recorder();
  brokenPaint = true;
  // Painters run only during a bake, so this look needs a colour that no earlier test has drawn.
  const entity = sheetEntity("kid", { base: "#010203" });
  expect(() => drawCharacter(recorder, entity, { x: 0, y: 0 }, 1)).toThrow("broken paint");
  brokenPaint = false;
  expect(recorder).toMatchObject({ depth: 0, globalAlpha: 1 });
  // The same look again, to show that the failed bake left nothing unusable behind.
  expect(draw(entity).images).toBeGreaterThan(1);
});

test("an eliminated character fades as one picture and is gone after 1.2 seconds", () => {
  expect(draw(sheetEntity("kid", { alive: false, deathT: 0.6 })).images).toBe(1);
  // The limit itself already counts as gone.
  expect(draw(sheetEntity("kid", { alive: false, deathT: 1.2 })).images).toBe(0);
});

test("the returned box holds the name and, above it, the leader's crown", () => {
  const boxOf = (worn: Partial<DrawableEntity>) =>
    drawCharacter(new Recorder(), sheetEntity("kid", worn), { x: 3, y: 4 }, 1);
  expect(boxOf({ aonLeader: true })).toBeNull();
  const name = boxOf({ name: "Robin" })!;
  // The box is centred on the entity: 52 plus half of 16 is 60, which is 3 cells of 20 units.
  expect(name).toMatchObject({ x: 52, w: 16, h: 20 });
  const crowned = boxOf({ name: "Robin", aonLeader: true })!;
  expect(crowned).toMatchObject({ x: 47, w: 26 });
  expect(crowned.h).toBeCloseTo(44.8);
  // Equal bottom edges mean that the crown's extra 24.8 units all lie above the name.
  expect(crowned.y + crowned.h).toBeCloseTo(name.y + name.h);
  expect(boxOf({ name: "Robin", aonLeader: true, alive: false })).toEqual(name);
});
