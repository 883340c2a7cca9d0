/** Every page of the lab loads the game anew, except for what it may share with the others. */
import { vi } from "vitest";
import * as phone from "../../core/phone";
import * as generate from "../../sim/world/generate";
import * as land from "../../sim/world/land";
import * as shore from "../../sim/world/shore";

const worlds = new Map<string, ReturnType<typeof generate.generateWorld>>();

/** Nobody changes a world, and to build one takes longer than to play on it for ten seconds. */
function knownWorld(
  ...facts: Parameters<typeof generate.generateWorld>
): ReturnType<typeof generate.generateWorld> {
  const key = facts.join(" ");
  const world = worlds.get(key) ?? generate.generateWorld(...facts);
  worlds.set(key, world);
  return world;
}

export function shareModules(): void {
  // Its plugins can be registered only once.
  vi.doMock("../../core/phone", () => phone);
  vi.doMock("../../sim/world/land", () => land);
  vi.doMock("../../sim/world/shore", () => shore);
  vi.doMock("../../sim/world/generate", () => ({ ...generate, generateWorld: knownWorld }));
}
