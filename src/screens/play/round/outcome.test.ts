/*
 * Checks the order of places, and who has won, for hand-made rounds in battles and box modes.
 * Small lists of players become a match through testRound, outcomeOf has the rules turn it into a
 * result and then into one player's outcome, and the tests compare the row ids as a joined string.
 * The later tests add what makes clients differ: players who left, players who went missing, times
 * of falls, and results told by others.
 */
import { expect, test } from "vitest";
import { type GameMode, isTeamMode } from "../../../online/rooms/teams";
import type { MatchState } from "../../../sim/types";
import { battlePlaces } from "./battle";
import type { RoundOutcome } from "./outcome";
import { type TestPlayer, testRound, testRules } from "./testRound";

/** On a client whose line is broken: to it the `missing` have vanished. Falls have a time only in battles. */
function outcomeOf(
  match: MatchState,
  mode: GameMode,
  missing = new Map<string, number>(),
  falls?: Map<string, number>,
): RoundOutcome {
  // Holds just the fields that these tests supply, hence the cast. The line counts as broken with
  // no return in sight.
  const session = { missing, attendance: { isAway: true, backFor: Infinity } } as never;
  const { ownResult, outcome } = testRules(match, mode, { session });
  // With falls the places come straight from battlePlaces, which takes the times; otherwise the
  // rules work out the result themselves.
  return outcome(falls ? battlePlaces(match, isTeamMode(mode), missing, falls) : ownResult());
}

const fallen = { alive: false };

/**
 * Places are row ids from first to last, team ids in team modes. Winners are uids in the order of
 * the players listed, not of their places, and an empty text means that nobody won. In the last
 * case red has 1 + 2 = 3 boxes, level with green's 3, and still comes first.
 */
const CASES: [name: string, mode: GameMode, players: TestPlayer[], places: string, winners: string][] = [
  [
    "the survivor is ahead of more land, and equal land goes by uid",
    "deathmatch",
    [
      { uid: "c", cells: 50, ...fallen },
      { uid: "b", cells: 50, ...fallen },
      { uid: "z", cells: 5 },
    ],
    "z b c",
    "z",
  ],
  [
    "the last two fall together",
    "deathmatch",
    [
      { uid: "a", cells: 5, ...fallen },
      { uid: "b", cells: 50, ...fallen },
    ],
    "b a",
    "",
  ],
  [
    "equal boxes have one winner, fallen or not",
    "box_rush",
    [
      { uid: "b", cells: 50, boxes: 4 },
      { uid: "a", cells: 5, boxes: 4, ...fallen },
      { uid: "c", cells: 9, boxes: 1 },
    ],
    "a b c",
    "a",
  ],
  [
    "the team that stands wins with its fallen, whoever has more land",
    "team_deathmatch",
    [
      { uid: "a", cells: 90, team: "blue", ...fallen },
      { uid: "b", cells: 5, team: "red" },
      { uid: "c", cells: 5, team: "red", ...fallen },
    ],
    "red blue",
    "b c",
  ],
  [
    "teams with equal boxes stand in their fixed order",
    "team_box_rush",
    [
      { uid: "a", cells: 9, team: "green", boxes: 3 },
      { uid: "b", cells: 9, team: "red", boxes: 1 },
      { uid: "c", cells: 9, team: "red", boxes: 2 },
    ],
    "red green",
    "b c",
  ],
];

test.each(CASES)("on every screen alike: %s", (_name, mode, players, places, winners) => {
  // Plays the same round once from every seat, as each client computes the places for itself and
  // all must agree.
  const outcomes = players.map((_, seat) => outcomeOf(testRound(players, seat), mode));
  outcomes.forEach(({ rows, position }, seat) => {
    expect(rows.map(({ id }) => id).join(" ")).toBe(places);
    // The outcome's position counts from 1, and must point at the seat's own row or that of its
    // team.
    expect(rows[position - 1].id).toBe(players[seat].team ?? players[seat].uid);
  });
  expect(players.flatMap(({ uid }, seat) => (outcomes[seat].won ? [uid] : [])).join(" ")).toBe(winners);
});

test("who left a battle comes last, and who came back counts once", () => {
  const gone = { cells: 0, alive: false, departed: true };
  // The second "c" is what an earlier stay left behind. Four entities thus make three players, and
  // "c" is placed by the one that has not departed.
  const match = testRound([
    { uid: "a", cells: 9 },
    { uid: "c", cells: 9, ...fallen },
    { uid: "c", ...gone },
    { uid: "b", ...gone },
  ]);
  const { rows, totalPlayers } = outcomeOf(match, "deathmatch");
  expect([rows.map(({ id }) => id), totalPlayers]).toEqual([["a", "c", "b"], 3]);
});

test("among equals in land whoever fell later stands higher, alone and in teams, and who left comes last", () => {
  const falls = new Map([
    ["a", 10],
    ["b", 40],
    ["c", 25],
  ]);
  const placesOf = (mode: GameMode, players: TestPlayer[]): string =>
    outcomeOf(testRound(players), mode, new Map(), falls)
      .rows.map(({ id }) => id)
      .join(" ");
  const [a, b, c] = ["a", "b", "c"].map((uid) => ({ uid, cells: 0, ...fallen }));
  const gone = { uid: "0", cells: 0, ...fallen, departed: true };
  // Land goes before time: "c" fell at 25 but has 3 cells, so it beats "b", who fell at 40 with
  // none. "z" stands and leads without land. The uid "0" would sort first, so its last place comes
  // from having left.
  expect(placesOf("deathmatch", [gone, a, b, { ...c, cells: 3 }, { uid: "z", cells: 0 }])).toBe("z c b a 0");
  const teams = [a, b, c].map((player, index) => ({ ...player, team: ["blue", "red", "green"][index] }));
  expect(placesOf("team_deathmatch", teams)).toBe("red green blue");
});

test("where only the missing are left, the one who was heard longest is first", () => {
  const lost = { cells: 0, alive: false, departed: true };
  const players = [
    { uid: "a", cells: 90, ...fallen },
    { uid: "b", ...lost },
    { uid: "c", ...lost },
    { uid: "d", ...lost },
  ];
  // "d" has departed too but is not listed here, so it counts as a player who left and comes last.
  const missing = new Map([
    ["b", 5000],
    ["c", 7000],
  ]);
  const { rows, position, won } = outcomeOf(testRound(players), "deathmatch", missing);
  // "c", heard until 7000, is taken for the survivor and is the only one not eliminated. Even the
  // 90 cells of "a" do not lift a fallen player above "b", heard until 5000.
  expect(rows.map(({ id, eliminated }) => `${id} ${eliminated}`)).toEqual([
    "c false",
    "b true",
    "a true",
    "d true",
  ]);
  expect([position, won]).toEqual([3, false]);
});

// The last fall is at 30. Vanished at 20, "c" was gone before it and ends behind "d", who vanished
// at 25, and the first row is eliminated. Vanished at 31, "c" outlasted everybody and leads as the
// one still standing.
test.each([
  ["long before the last two fell each other", 20, "a b d c", true],
  ["after the last fall", 31, "c a b d", false],
])("who vanished %s, in a battle that nobody survived", (_name, vanishedAt, places, isWonByNobody) => {
  const lost = { cells: 0, alive: false, departed: true };
  const players = [
    { uid: "a", cells: 0, ...fallen },
    { uid: "b", cells: 0, ...fallen },
    { uid: "c", ...lost },
    { uid: "d", ...lost },
  ];
  const missing = new Map([
    ["d", 25],
    ["c", vanishedAt],
  ]);
  const falls = new Map([
    ["b", 10],
    ["a", 30],
  ]);
  const { rows } = outcomeOf(testRound(players), "deathmatch", missing, falls);
  expect([rows.map(({ id }) => id).join(" "), rows[0].eliminated]).toEqual([places, isWonByNobody]);
});

test.each<[GameMode, string]>([
  ["box_rush", "b a"],
  ["team_box_rush", "red blue"],
])("the boxes of the missing count in a %s, and nobody who left is in the result", (mode, places) => {
  const lost = { cells: 0, alive: false, departed: true };
  const match = testRound([
    { uid: "a", cells: 9, boxes: 2, team: "blue" },
    { uid: "b", boxes: 3, team: "red", ...lost },
    { uid: "c", boxes: 9, team: "green", ...lost },
  ]);
  // Only "b" is missing, so its 3 boxes beat the 2 of "a". The 9 boxes of "c" would win, but "c"
  // left, and neither it nor team green gets a row.
  const { rows } = outcomeOf(match, mode, new Map([["b", 5000]]));
  expect(rows.map(({ id }) => id).join(" ")).toBe(places);
});

test("a result that others told holds for a player who saw something else, or nothing", () => {
  const match = testRound([
    { uid: "u:me", cells: 90 },
    { uid: "u:ben", cells: 0, alive: false },
  ]);
  const { ownResult, outcome } = testRules(match, "deathmatch");
  // Reversing puts the fallen "u:ben" first, against what this client saw. The told order must
  // stand, and the player drops to place 2.
  const told = [...ownResult()!].reverse();
  expect(outcome(told)).toMatchObject({ position: 2, won: false, totalPlayers: 2 });
  // A player whom the result lacks is placed right after its last row, here 1 + 1 = 2.
  expect(outcome(told.slice(0, 1))).toMatchObject({ position: 2, won: false });
  // Without a result there are no rows to count from, and the place is 16.
  expect(outcome(null)).toMatchObject({ rows: [], position: 16, won: false });
  // The result of two who have never met this player, on a page that has met neither.
  const late = testRules(testRound([{ uid: "late", cells: 5 }]), "deathmatch");
  // Two rows that do not name this player give place 3, and the total rises to 3 with it, though
  // the page knows of one player only.
  expect(late.outcome(told)).toMatchObject({ position: 3, totalPlayers: 3 });
});
