/** Small boards for tests, written and read as text. */
import { setGridSize } from "../../core/tuning";
import { createEntity } from "../entity";
import { emptyMatch } from "../state";
import { setOwner } from "../territory";
import { layTrailCell } from "../trail";
import type { MatchEntity, MatchState, WorldTheme } from "../types";

const COLORS = ["#ff0000", "#00ff00", "#0000ff", "#ffff00", "#ff00ff", "#00ffff", "#ffffff", "#000000"];

/**
 * A match on the drawn board: "~" water, "." free land, a digit land of that entity, a letter free land with a trail
 * cell of that entity ("a" is entity 0), in reading order. Entity 0 is the local player, the others are bots; all
 * stand on their first land and nobody is protected. Sets the grid to the board's size.
 */
export function testBoard(rows: readonly string[], players = 1): MatchState {
  const w = rows[0].length;
  const h = rows.length;
  setGridSize(w, h);
  const signs = rows.join("");
  const empty = () => new Uint8Array(w * h);
  const state = emptyMatch({
    id: "island",
    theme: { id: "island" } as WorldTheme,
    land: Uint8Array.from(signs, (sign) => (sign === "~" ? 0 : 1)),
    sand: empty(),
    shore: empty(),
    region: empty(),
    connectivity: { patches: 1, removed: 0, carved: 0, mainRatio: 1 },
    deco: [],
    spawns: [{ x: w >> 1, y: h >> 1 }],
    spawnReport: { minDistance: 0, achieved: 0, attempts: 1, spaceRatio: 1 },
  });

  const marks = [...signs].map((sign) => {
    if (/\d/.test(sign)) return { id: Number(sign), trail: false };
    return /[a-j]/.test(sign) ? { id: sign.charCodeAt(0) - 97, trail: true } : null;
  });
  const count = Math.max(players, ...marks.map((mark) => (mark ? mark.id + 1 : 0)));
  for (let id = 0; id < count; id++) {
    const first = Math.max(0, signs.indexOf(String(id)));
    const home = { x: first % w, y: Math.floor(first / w) };
    const base = COLORS[id % COLORS.length];
    const look = { name: `P${id}`, base, light: base, hat: "", species: "kid" };
    state.entities.push(createEntity({ id, home, look, isPlayer: id === 0 }));
  }
  state.aliveCount = count;
  marks.forEach((mark, cell) => {
    if (mark?.trail) layTrailCell(state, state.entities[mark.id], cell);
    else if (mark) setOwner(state, cell, mark.id);
  });
  return state;
}

/** The board as text, in the same signs. */
export function boardText(state: MatchState, w: number): string[] {
  const signs = Array.from(state.owner, (owner, cell) => {
    if (state.world.land[cell] === 0) return "~";
    if (owner >= 0) return String(owner);
    const trail = state.trailOwner[cell];
    return trail >= 0 ? String.fromCharCode(97 + trail) : ".";
  });
  return Array.from({ length: signs.length / w }, (_, y) => signs.slice(y * w, (y + 1) * w).join(""));
}

/** Puts an entity onto a cell. */
export function standAt(entity: MatchEntity, x: number, y: number): void {
  entity.cx = x;
  entity.cy = y;
  entity.t = 0;
  entity.px = x + 0.5;
  entity.py = y + 0.5;
}
