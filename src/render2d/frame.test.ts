/*
 * Runs drawMatch2D on a context that paints nothing and checks two promises: a throwing prop
 * painter leaves the rest of the frame intact, and the camera follows a remote player's shown
 * position. Props are recorded by a mocked painter, while terrain, cloud shadows and vignette are
 * replaced by empty functions.
 */
import { expect, test, vi } from "vitest";
import type { Ctx } from "../scenery/types";
import { createEntity } from "../sim/entity";
import { emptyMatch } from "../sim/state";
import type { DecoItem } from "../sim/types";
import { generateWorld } from "../sim/world/generate";
import { drawMatch2D } from "./frame";

const drawn: string[] = [];

// Vitest hoists this call above the imports. That works with `drawn` because the factory's
// functions touch it when a prop is drawn, long after it is set.
vi.mock("../scenery/drawProp", () => ({
  setPropOccluders() {},
  drawProp(ctx: Ctx, item: DecoItem) {
    if (item.type === "broken") {
      // Leaves the alpha changed on purpose: the next prop is recorded with 1 only if the frame
      // restores it after the throw.
      ctx.globalAlpha = 0.5;
      throw new Error("no paint");
    }
    drawn.push(`${item.type} ${ctx.globalAlpha}`);
  },
}));
vi.mock("./ground/surface", () => ({ drawTerrain() {} }));
vi.mock("./air/atmosphere", () => ({ drawCloudShadows() {}, drawVignette() {} }));

/** Takes every call and does nothing. */
function deadContext(): Ctx {
  const matrix = { a: 1, b: 0, c: 0, d: 1, e: 0, f: 0 };
  const gradient = { addColorStop() {} };
  const known: Record<string | symbol, unknown> = {
    globalAlpha: 1,
    getTransform: () => matrix,
    createLinearGradient: () => gradient,
    createRadialGradient: () => gradient,
  };
  // Unknown properties read as a function that does nothing. Writes have no trap and land in
  // `known`, so `globalAlpha` reads back what was last set.
  return new Proxy(known, { get: (target, key) => target[key] ?? (() => {}) }) as unknown as Ctx;
}

test("a prop whose painter throws costs neither the frame nor the props after it", () => {
  const world = generateWorld(7, 1);
  const { x, y } = world.spawns[0];
  const prop = (type: string, dy: number): DecoItem => ({ x, y: y + dy, type, s: 1, p: 0, hue: 0 });
  const state = emptyMatch({
    ...world,
    deco: [prop("far", 90), prop("low", 3), prop("broken", 2), prop("high", 1)],
  });
  const look = { name: "", base: "#ff5ea8", light: "#ffa6d1", hat: "", species: "kid" };
  state.entities.push(createEntity({ id: 0, home: { x, y }, look, isPlayer: true }));
  const report = vi.spyOn(console, "error").mockImplementation(() => {});

  const ctx = deadContext();
  for (let frame = 0; frame < 2; frame++) drawMatch2D(ctx, state, { w: 390, h: 700, dpr: 2 });

  expect(drawn).toEqual(["high 1", "low 1", "high 1", "low 1"]);
  // Two frames fail but one report is made, since the frame remembers which kinds of art have
  // failed.
  expect(report).toHaveBeenCalledTimes(1);
});

test("the view follows a peer's player where it is drawn, not from cell to cell", () => {
  const state = emptyMatch(generateWorld(7, 1));
  const home = state.world.spawns[0];
  const look = { name: "", base: "#ff5ea8", light: "#ffa6d1", hat: "", species: "kid" };
  const peer = createEntity({ id: 1, home, look, remote: true });
  Object.assign(peer, { shownX: home.x + 0.3, shownY: home.y + 0.8 });
  state.entities.push(createEntity({ id: 0, home, look, isPlayer: true }), peer);
  state.spectateId = 1;

  const ctx = deadContext();
  const moves: number[][] = [];
  // Replaces the silent default with a recorder, as the assignment lands in the proxy's target.
  ctx.translate = (x, y) => void moves.push([x, y]);
  drawMatch2D(ctx, state, { w: 390, h: 700, dpr: 2 });
  // The first move goes to the middle of the view, the second brings the followed point there, at
  // 20 world pixels per cell. Following the cell would lose the offsets 0.3 and 0.8.
  expect(moves[1]).toEqual([-20 * peer.shownX, -20 * peer.shownY]);
});
