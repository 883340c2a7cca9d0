/*
 * Draws pickups with no real canvas. A stubbed document supplies the context that sprites and
 * labels are painted on and logs filled text, while a recorder takes the finished images. The
 * module's sprite and label caches outlive a single test, so one test can find what another has
 * left.
 */
import { expect, test, vi } from "vitest";
import type { SpriteContext } from "../../art/kit/bakeCache";
import { createEntity } from "../../sim/entity";
import { emptyMatch } from "../../sim/state";
import type { PickupKind } from "../../sim/types";
import { generateWorld } from "../../sim/world/generate";

const { fonts, texts } = vi.hoisted(() => {
  const texts: string[] = [];
  const known: Record<string | symbol, unknown> = {
    createLinearGradient: () => ({ addColorStop() {} }),
    createRadialGradient: () => ({ addColorStop() {} }),
    fillText: (text: string) => texts.push(text),
  };
  // Members not listed read as functions that do nothing, and values set by a painter land in
  // `known`.
  const context = new Proxy(known, { get: (target, key) => target[key] ?? (() => {}) });
  const fonts = new EventTarget();
  vi.stubGlobal("document", { fonts, createElement: () => ({ getContext: () => context }) });
  return { fonts, texts };
});

/**
 * The module hooks its font listener to `document.fonts` while it loads, so the stub has to come
 * first.
 */
const { drawPickup, flyerPose } = await import("./pickups");

/** Knows nothing but what a recording of sprites does. */
function recorder(): SpriteContext & { images: number } {
  return {
    images: 0,
    globalAlpha: 1,
    save() {},
    restore() {},
    translate() {},
    rotate() {},
    scale() {},
    getTransform: () => ({ a: 1, b: 0 }),
    drawImage() {
      this.images++;
    },
  };
}

test.each<[PickupKind, true?]>([["COIN"], ["COIN", true], ["HUNT"], ["BOX"]])(
  "%s (big: %s) without its shadow is made of sprites alone",
  (kind, big) => {
    const ctx = recorder();
    for (let clock = 0; clock < 3; clock += 0.1) {
      drawPickup(ctx, { x: 1, y: 1, kind, p: 0, big }, clock, "#ff0000", "#ffffff", 2, false);
    }
    // The recorder has no path or fill methods, so drawing past the sprites throws. A plain coin
    // makes at least two images a frame, about 60 in all.
    expect(ctx.images).toBeGreaterThan(30);
  },
);

test("the big coin's label is laid out once, and once more when a font has arrived", () => {
  const draw = () => {
    texts.length = 0;
    for (let clock = 0; clock < 3; clock += 0.1) {
      drawPickup(recorder(), { x: 1, y: 1, kind: "COIN", p: 0, big: true }, clock, "", "", 1, false);
    }
    return texts.length;
  };
  // Clears a label that the sprite test may have left; otherwise the first count would be 0.
  fonts.dispatchEvent(new Event("loadingdone"));
  expect([draw(), draw()]).toEqual([1, 0]);
  fonts.dispatchEvent(new Event("loadingdone"));
  expect(draw()).toBe(1);
});

test("a taken pickup flies to its taker, or fades above its place when nobody is there", () => {
  const state = emptyMatch(generateWorld(7, 1));
  const look = { name: "", base: "#ff5ea8", light: "#ffa6d1", hat: "", species: "kid" };
  state.entities.push(createEntity({ id: 0, home: { x: 30, y: 40 }, look }));
  const flyer = { x: 20, y: 20, kind: "COIN", p: 0, t: 1 } as const;
  const there = flyerPose(state, { ...flyer, to: 0 });
  expect(there.x).toBeCloseTo(30.5, 0);
  expect(there.y).toBeCloseTo(40, 0);
  // No entity has id 9, so the flyer is its own target: y = 20 - 0.55, scale = 1 - 0.65, alpha = 0
  // / 0.2.
  expect(flyerPose(state, { ...flyer, to: 9 })).toEqual({ x: 20, y: 19.45, scale: 0.35, alpha: 0 });
});
