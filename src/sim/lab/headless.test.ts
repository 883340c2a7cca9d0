/*
 * Plays every headless match with its default seed, then applies the end check filed under the
 * match's name and looks for faults in the board and lists. A match that runs out of patience is
 * returned unfinished, so these checks also have to notice a missing end.
 */
import { describe, expect, test } from "vitest";
import { territoryPercent } from "../territory";
import type { MatchState } from "../types";
import { findFaults, HEADLESS_MATCHES, playMatch } from "./headless";

/** What a match of each name has to show at its end. */
const ENDS: Record<string, (state: MatchState) => void> = {
  "last one standing"({ aliveCount, winnerId, entities }) {
    expect(aliveCount).toBe(1);
    // Without a winner the index is -1, which finds no entity, so reading from it throws and fails
    // the test.
    expect(entities[winnerId ?? -1].alive).toBe(true);
  },
  "on time"({ timeLeft, winnerId, entities }) {
    expect(timeLeft).toBe(0);
    expect(entities[winnerId ?? -1].cells).toBe(Math.max(...entities.map(({ cells }) => cells)));
  },
  "on time in teams"({ timeLeft, winnerId }) {
    // `expect.any(Number)` turns down a null winner.
    expect([timeLeft, winnerId]).toEqual([0, expect.any(Number)]);
  },
  "campaign with newcomers"({ entities, npcWave }) {
    expect(npcWave?.added).toBeGreaterThan(2);
    expect(entities.length).toBeGreaterThan(6);
  },
  "box rush"({ entities }) {
    expect(entities.reduce((sum, { boxes }) => sum + boxes, 0)).toBeGreaterThan(40);
  },
  "two stages of a boss rush"({ entities }) {
    expect(entities.every(({ cells }) => cells >= 12)).toBe(true);
  },
  "all or nothing"(state) {
    const winner = state.entities.find(({ uid }) => uid === state.aon.winner?.uid);
    // A missing winner leaves undefined here, which the matcher rejects.
    expect(winner && territoryPercent(state, winner)).toBeGreaterThanOrEqual(90);
  },
  classic(state) {
    expect(territoryPercent(state, state.entities[0])).toBeGreaterThanOrEqual(85);
  },
};

/** Milliseconds; a match takes about one second, but much longer on a busy machine. */
const TIMEOUT = 60_000;

describe("bots play to the end", () => {
  // Every match name needs an entry in `ENDS`, or the call below throws.
  test.each(HEADLESS_MATCHES.map((match) => [match.name, match] as const))(
    "%s",
    (name, match) => {
      const state = playMatch(match);
      ENDS[name](state);
      // Comparing with an empty list makes a failure print the fault texts.
      expect(findFaults(state)).toEqual([]);
    },
    TIMEOUT,
  );
});
