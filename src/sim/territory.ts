/** Who owns which land. Nothing else writes `owner`, so counts and `landVersion` always follow it. */
import { GRID, IO_CONFIG, MOVEMENT } from "../core/tuning";
import { clearTrail } from "./trail";
import type { MatchEntity, MatchState } from "./types";

/** Gives a cell to an entity, or frees it with -1. */
export function setOwner(state: MatchState, cell: number, id: number): void {
  const { owner, entities } = state;
  const before = owner[cell];
  if (before === id) return;
  owner[cell] = id;
  state.landVersion++;
  // A victim's count is already 0 while a takeover carries its land away.
  if (before >= 0 && entities[before].cells > 0) entities[before].cells--;
  if (id >= 0) entities[id].cells++;
}

/** As `setOwner`, for a cell that the entity has captured; `at` is by `ruleClock`. */
export function captureCell(state: MatchState, cell: number, id: number, at: number): void {
  setOwner(state, cell, id);
  state.capturedAt[cell] = at;
}

export function emptyGrid(): Int8Array {
  return new Int8Array(GRID.w * GRID.h).fill(-1);
}

/** A new board: nobody owns or trails anything. Renderers drop their caches when the arrays change. */
export function clearBoard(state: MatchState): void {
  for (const entity of state.entities) {
    clearTrail(state, entity);
    entity.cells = 0;
  }
  state.aonSweeps.length = 0;
  state.owner = emptyGrid();
  state.trailOwner = emptyGrid();
  state.landVersion++;
}

/** Gives an entity the free land around its home. */
export function paintStartDisc(state: MatchState, entity: MatchEntity): void {
  const { home, id } = entity;
  const r = MOVEMENT.startRadius;
  for (let y = Math.max(0, home.y - r); y <= Math.min(GRID.h - 1, home.y + r); y++) {
    for (let x = Math.max(0, home.x - r); x <= Math.min(GRID.w - 1, home.x + r); x++) {
      const cell = y * GRID.w + x;
      const inside = (x - home.x) ** 2 + (y - home.y) ** 2 <= r * r;
      if (inside && state.world.land[cell] === 1 && state.owner[cell] < 0) setOwner(state, cell, id);
    }
  }
}

// ---------------------------------------------------------------- scores

/** Cells an entity holds; a remote one's owner knows best. */
export function heldCells(entity: MatchEntity): number {
  return entity.remote && !entity.departed ? (entity.reportedCells ?? entity.cells) : entity.cells;
}

export function territoryPercent(state: MatchState, entity: MatchEntity): number {
  return (heldCells(entity) / state.landCells) * 100;
}

/** Departed entities count for their team only while they keep their land. */
function countsForTeam(state: MatchState, entity: MatchEntity): boolean {
  return !entity.departed || state.keepTerritory;
}

/** The entity's team's share of the land, or its own when it plays alone. */
export function teamPercent(state: MatchState, entity: MatchEntity): number {
  if (!entity.team) return territoryPercent(state, entity);
  let cells = 0;
  for (const mate of state.entities) {
    if (mate.team === entity.team && countsForTeam(state, mate)) cells += mate.cells;
  }
  return (cells / state.landCells) * 100;
}

interface TeamStanding {
  team: string;
  cells: number;
  /** Percent of the land. */
  percent: number;
}

const TEAM_ORDER = ["blue", "red", "green"];

/** Teams with equal land stand in this order; the others follow as they appear. */
function teamRank(team: string): number {
  const rank = TEAM_ORDER.indexOf(team);
  return rank < 0 ? TEAM_ORDER.length : rank;
}

/** The teams by the land they hold on the grid, most first. */
export function teamStandings(state: MatchState): TeamStanding[] {
  const standings = new Map<string, TeamStanding>();
  for (const entity of state.entities) {
    if (entity.team && countsForTeam(state, entity) && !standings.has(entity.team)) {
      standings.set(entity.team, { team: entity.team, cells: 0, percent: 0 });
    }
  }
  if (standings.size === 0) return [];

  const cells = new Int32Array(256);
  for (const id of state.owner) cells[id & 255]++;
  for (const entity of state.entities) {
    const standing = entity.team && countsForTeam(state, entity) && standings.get(entity.team);
    if (standing) standing.cells += cells[entity.id];
  }
  for (const standing of standings.values()) standing.percent = (standing.cells / state.landCells) * 100;
  return [...standings.values()].sort((a, b) => b.cells - a.cells || teamRank(a.team) - teamRank(b.team));
}

/** Score of the open worlds' board. */
export function ioScore(state: MatchState, entity: MatchEntity): number {
  const { territory, ko, box } = IO_CONFIG.score;
  return territoryPercent(state, entity) * territory + entity.kos * ko + entity.boxes * box;
}
