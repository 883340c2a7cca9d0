/*
 * Plays whole online rounds in the lab while players lose their line, hide the page, reload it or
 * leave, and expects playRounds to return an empty list. The named cases script one round each,
 * with times for the falls and the troubles. The seeded cases leave the whole plan to choosePlan
 * and put its description into the failure message. Both kinds go through the same playRounds
 * call, so a situation found by a seed can be written down as a named case.
 */
import { expect, test } from "vitest";
import { labSeeds } from "../../../online/lab/linkLab";
import { CALL, choosePlan, describePlan, GUEST, HOST, type RoundsPlan, type Trouble } from "./lab/plan";
import { playRounds } from "./lab/roundsLab";

/**
 * As a time in falls, it stands for a fall that isn't scheduled.
 */
const NEVER = Infinity;

/**
 * In a deathmatch, falls holds one time per seat: the host's, then the guests', then the computer
 * players'. Its length is therefore humans + npcs, such as four times for 1 and 3. The box rush
 * cases leave it empty. Without humans and npcs, a case is played by two people alone.
 */
interface Case extends Pick<RoundsPlan, "mode" | "falls">, Partial<Pick<RoundsPlan, "humans" | "npcs">> {
  troubles: Omit<Trouble, "round">[];
}

/**
 * Counts from GO: after(12, GUEST, "hidden", 35) hides the guest from second 12 to second 47.
 * Without the last argument the trouble has no end, which suits "gone". For "clock set" that
 * argument is the shift of the clock instead, 3600 for ahead and -3600 for back.
 */
const after = (
  seconds: number,
  seat: number,
  kind: Trouble["kind"],
  lasts = Infinity,
): Omit<Trouble, "round"> => ({ after: "GO", at: seconds, seat, kind, seconds: lasts });
/**
 * Takes the same arguments, but counts from the result card. The spread has to come first, or its
 * "GO" would replace "card".
 */
const onCard = (...facts: Parameters<typeof after>): Omit<Trouble, "round"> => ({
  ...after(...facts),
  after: "card",
});

/**
 * The keys are the names of the tests. Falls and troubles are timed against each other: the host
 * who misses the end has no socket from second 14 to 18, around the fall at 15, and the tab closed
 * at 9.2 follows two falls at 9. Moving one time without the other loses the situation that the
 * name promises. The cases about the end of a box rush depend on the length of its round in the
 * same way.
 */
const CASES: Record<string, Case> = {
  "nobody looks away": { mode: "deathmatch", falls: [NEVER, 9], troubles: [] },
  "a fallen spectator is hidden until the next round has begun": {
    mode: "deathmatch",
    falls: [NEVER, 9, 20],
    humans: 3,
    troubles: [after(12, GUEST, "hidden", 35)],
  },
  "the socket of a duel's guest closes": {
    mode: "deathmatch",
    falls: [NEVER, NEVER],
    troubles: [after(10, GUEST, "socket lost", 4)],
  },
  "a guest loads late": {
    mode: "deathmatch",
    falls: [NEVER, NEVER],
    troubles: [after(CALL, GUEST, "late", 24)],
  },
  "a guest misses the end of a box rush": {
    mode: "box_rush",
    falls: [],
    troubles: [after(3, GUEST, "cut off", 35)],
  },
  "the last rival is hidden": {
    mode: "deathmatch",
    falls: [NEVER, NEVER],
    troubles: [after(8, GUEST, "hidden", 60)],
  },
  "a guest is away while the only rival never comes": {
    mode: "deathmatch",
    falls: [NEVER, NEVER],
    troubles: [after(CALL, HOST, "gone"), after(3, GUEST, "asleep", 10)],
  },
  "the host misses the end": {
    mode: "deathmatch",
    falls: [NEVER, 15],
    troubles: [after(14, HOST, "socket lost", 4)],
  },
  "a fallen guest loads the page anew": {
    mode: "deathmatch",
    falls: [NEVER, 8, 25],
    humans: 3,
    troubles: [after(12, GUEST, "reloaded", 2)],
  },
  "the host loads the page anew on the card": {
    mode: "deathmatch",
    falls: [8, NEVER],
    troubles: [onCard(2, HOST, "reloaded", 2)],
  },
  "a guest loads the page anew on the card": {
    mode: "deathmatch",
    falls: [NEVER, 8],
    troubles: [onCard(4, GUEST, "reloaded", 3)],
  },
  "a guest has no line when the next round begins": {
    mode: "deathmatch",
    falls: [NEVER, 8],
    troubles: [onCard(8, GUEST, "cut off", 40)],
  },
  "the host of a box rush loads the page anew": {
    mode: "box_rush",
    falls: [],
    humans: 3,
    npcs: 4,
    troubles: [after(15, HOST, "reloaded", 2)],
  },
  "nobody sees the end of a box rush, and the host loads the card anew": {
    mode: "box_rush",
    falls: [],
    troubles: [
      after(25, HOST, "cut off", 10),
      after(25, GUEST, "cut off", 10),
      onCard(1, GUEST, "gone"),
      onCard(3, HOST, "reloaded", 2),
    ],
  },
  "the only person in a box rush has no line as its time runs out": {
    mode: "box_rush",
    falls: [],
    humans: 1,
    npcs: 3,
    troubles: [after(28, HOST, "cut off", 4)],
  },
  "the same person loads the page anew before the end is reported": {
    mode: "box_rush",
    falls: [],
    humans: 1,
    npcs: 3,
    troubles: [after(28, HOST, "cut off", 9), after(36, HOST, "reloaded", 3)],
  },
  "the only person in a box rush loads the page anew as its time runs out": {
    mode: "box_rush",
    falls: [],
    humans: 1,
    npcs: 3,
    troubles: [after(29, HOST, "reloaded", 2.5)],
  },
  "the same person is back just before, and has no line then": {
    mode: "box_rush",
    falls: [],
    humans: 1,
    npcs: 3,
    troubles: [after(25, HOST, "reloaded", 1.5), after(28, HOST, "cut off", 8)],
  },
  "the host, who places the boxes, falls and falls asleep": {
    mode: "deathmatch",
    falls: [5, NEVER, 35],
    humans: 3,
    troubles: [after(10, HOST, "asleep", 20)],
  },
  "a fallen guest closes the tab": {
    mode: "deathmatch",
    falls: [NEVER, 8, 25],
    humans: 3,
    troubles: [after(12, GUEST, "gone")],
  },
  "the last two fall at once, and one of them closes the tab": {
    mode: "deathmatch",
    falls: [9, 9],
    troubles: [after(9.2, GUEST, "gone")],
  },
  "a guest closes the tab early, and the others play on to the end": {
    mode: "deathmatch",
    falls: [NEVER, NEVER, 20],
    humans: 3,
    troubles: [after(8, GUEST, "gone")],
  },
  "the last two fall at once, long after a guest has closed the tab": {
    mode: "deathmatch",
    falls: [20, NEVER, 20],
    humans: 3,
    troubles: [after(8, GUEST, "gone")],
  },
  "the only person in a battle falls, and loads the page anew while watching": {
    mode: "deathmatch",
    falls: [20, 12, 30, NEVER],
    humans: 1,
    npcs: 3,
    troubles: [after(25, HOST, "reloaded", 2)],
  },
  "the host has no line on the card": {
    mode: "deathmatch",
    falls: [NEVER, 8],
    troubles: [onCard(1, HOST, "cut off", 40)],
  },
  "a guest's socket is broken while the host is away": {
    mode: "deathmatch",
    falls: [NEVER, 8],
    troubles: [onCard(1, HOST, "cut off", 40), onCard(2, GUEST, "socket lost", 45)],
  },
  "the clock of a guest is set ahead in a box rush": {
    mode: "box_rush",
    falls: [],
    troubles: [after(10, GUEST, "clock set", 3600)],
  },
  "the clock of a host who was away is set back": {
    mode: "deathmatch",
    falls: [NEVER, 25],
    troubles: [after(5, HOST, "hidden", 4), after(15, HOST, "clock set", -3600)],
  },
  "the host closes the tab": {
    mode: "deathmatch",
    falls: [NEVER, 8],
    troubles: [onCard(2, HOST, "gone")],
  },
};

test.each(Object.entries(CASES))("%s", async (_name, { troubles, ...plan }) => {
  // The cases leave the round out because there is just one; each trouble is put into it here.
  const first = troubles.map((trouble) => ({ ...trouble, round: 1 }));
  // The defaults stand before the spread, so that a case with humans: 1 and npcs: 3 replaces 2 and
  // 0.
  expect(await playRounds({ seed: 1, humans: 2, npcs: 0, rounds: 1, ...plan, troubles: first })).toEqual([]);
});

test.each(labSeeds(1, 2, 3, 4, 5, 6, 7, 8))(
  "whoever looks away, seed %i",
  async (seed) => {
    const plan = choosePlan(seed);
    // The seed in the test's name doesn't tell what happened in the round, so the plan is given as
    // the assertion's message.
    expect(await playRounds(plan), describePlan(plan)).toEqual([]);
  },
  // A range of seeds may share the machine.
  600_000,
);
