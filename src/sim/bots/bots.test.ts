/*
 * Puts bots on small drawn boards and checks how they choose goals, search for a way home, try
 * headings in dry runs and turn on the grid. Trails, owners and positions are set by hand, so that
 * the distances fall just inside or just outside a limit. Some tests only ask for a decision;
 * others move the bot and compare where it really ends. Cells are numbered row by row, y times the
 * width plus x.
 */
import { expect, test, vi } from "vitest";
import { seededRandom } from "../../core/random";
import { LEFT, RIGHT } from "../entity";
import { standAt, testBoard } from "../lab/testBoard";
import { moveFree, moveOnGrid } from "../movement";
import { steerFree } from "../steering";
import { setOwner } from "../territory";
import { layTrailCell } from "../trail";
import type { MatchEntity, MatchState, Personality } from "../types";
import { canReachHome, nearestHomeCell, probeFreeRay, trailThreatened } from "./botSearch";
import { chooseBotGoal, gridWallTurn, planBotSteer } from "./bots";

const SIZE = 80;

/** An open field with the given number of entities; bot 1 has its home in the middle. */
function openField(players = 2): { state: MatchState; bot: MatchEntity } {
  // Wander targets and slips are drawn at random; a fixed seed makes each run choose the same.
  vi.spyOn(Math, "random").mockImplementation(seededRandom(5));
  const state = testBoard(Array(SIZE).fill(".".repeat(SIZE)), players);
  const bot = state.entities[1];
  bot.home = { x: 40, y: 40 };
  standAt(bot, 40, 40);
  setOwner(state, 40 * SIZE + 40, 1);
  return { state, bot };
}

/** Lays a straight trail to the right, which ends where the entity stands then. */
function trailRight(state: MatchState, entity: MatchEntity, x: number, y: number, cells: number): void {
  for (let i = 0; i < cells; i++) layTrailCell(state, entity, y * SIZE + x + i);
  standAt(entity, x + cells - 1, y);
}

// Each number is the longest trail still allowed. Patience is 16, or 30 for RISKY, with 18 more
// for EXPLORER, and the default cleverness adds 8 to each: 24, 42 and 38. Only a trail longer than
// that sends the bot home.
test.each<[Personality, number]>([
  ["DEFENSIVE", 24],
  ["EXPLORER", 42],
  ["RISKY", 38],
])("a bot of kind %s turns home after %i cells of trail", (personality, cells) => {
  const { state, bot } = openField();
  bot.personality = personality;
  trailRight(state, bot, 20, 30, cells);
  expect(chooseBotGoal(state, bot).target).not.toEqual(bot.home);
  trailRight(state, bot, 20 + cells, 30, 1);
  expect(chooseBotGoal(state, bot).target).toEqual(bot.home);
});

// A bot hunts within 9 + 7 * iq cells. With iq 0.75 that is 14.25, so 14 is near enough, and iq
// above 0.7 lets even a DEFENSIVE bot hunt. The default iq puts the limit between 11 and 12.
// Gentle bots spare the player.
test.each<[Personality, number | undefined, number, boolean, boolean]>([
  ["AGGRESSIVE", undefined, 11, false, true],
  ["AGGRESSIVE", undefined, 12, false, false],
  ["RISKY", undefined, 11, true, false],
  ["DEFENSIVE", undefined, 5, false, false],
  ["DEFENSIVE", 0.75, 14, false, true],
])("%s with iq %s, a trail's owner %i cells off, gentle %s: chases %s", (kind, iq, away, gentle, chases) => {
  const { state, bot } = openField();
  Object.assign(bot, { personality: kind, iq });
  state.gentleBots = gentle;
  const player = state.entities[0];
  // Three cells are one too few to be worth cutting, so the first choice must leave the mood
  // alone. The fourth cell, laid below, makes the player prey.
  trailRight(state, player, 40 + away - 3, 40, 3);
  chooseBotGoal(state, bot);
  expect(bot.mood).toBe("HAPPY");
  trailRight(state, player, 40 + away - 3, 41, 1);
  standAt(player, 40 + away, 40);
  const { target } = chooseBotGoal(state, bot);
  expect(bot.mood).toBe(chases ? "ANGRY" : "HAPPY");
  if (chases) expect(target).toEqual({ x: 40 + away, y: 40 });
});

test("collectors walk farther for a box, and everybody hunts in a box rush", () => {
  const { state, bot } = openField();
  const pickup = { taken: false, p: 0, y: 40.5 };
  state.pickups = [
    { ...pickup, kind: "COIN", x: 47.5 },
    { ...pickup, kind: "BOX", x: 30.5 },
    { ...pickup, kind: "HUNT", x: 70.5 },
    { ...pickup, kind: "BOX", x: 41.5, taken: true },
  ];
  // The open box is 10 cells away but counts as 6, less than the coin's 7. The box next to the bot
  // is taken and doesn't count.
  bot.personality = "COLLECTOR";
  expect(chooseBotGoal(state, bot).target).toEqual({ x: 30, y: 40 });
  state.boxHunt = { onClaim() {} };
  expect(chooseBotGoal(state, bot).target).toEqual({ x: 70, y: 40 });
});

test("a smart bot runs for the nearest own land before a rival reaches its trail", () => {
  const { state, bot } = openField();
  state.smartNpc = true;
  // The bot now stands at (52, 40), two steps from the own cell set next. A rival is a threat when
  // it needs fewer than 2 + 2 steps to the trail: from (45, 44) it needs 4, from (45, 43) only 3.
  trailRight(state, bot, 41, 40, 12);
  setOwner(state, 38 * SIZE + 52, 1);
  standAt(state.entities[0], 45, 44);
  expect(trailThreatened(state, bot)).toBe(false);
  standAt(state.entities[0], 45, 43);
  expect(trailThreatened(state, bot)).toBe(true);
  expect(nearestHomeCell(state, bot)).toEqual({ x: 52, y: 38 });
  expect(chooseBotGoal(state, bot).target).toEqual({ x: 52, y: 38 });
});

test("the way home leads around the own trail, the cells of a run, and no farther than the limit", () => {
  // From (4, 0) the one way home goes down between the two trails and left through (3, 3), which
  // is cell 24. Blocking that cell closes it, but a -1 before it ends the list, so 24 isn't read.
  // Five cells are too few to get through. The last start is own land and needs no search.
  const state = testBoard(["0..a...", "0..a.a.", "0..a.a.", "0....a.", "~~~~~~~"]);
  const bot = state.entities[0];
  expect(canReachHome(state, bot, 4, 0, [])).toBe(true);
  expect(canReachHome(state, bot, 4, 0, [], 5)).toBe(false);
  expect(canReachHome(state, bot, 4, 0, [-1, 24])).toBe(true);
  expect(canReachHome(state, bot, 4, 0, [24])).toBe(false);
  expect(canReachHome(state, bot, 0, 0, [1])).toBe(true);
});

test("a dry run ends where the bot would end, and changes nothing", () => {
  const { state, bot } = openField();
  steerFree(bot, { x: 1, y: 0 });
  const before = structuredClone(bot);
  const probe = probeFreeRay(state, bot, 2, 1);
  expect(bot).toEqual(before);
  steerFree(bot, { x: Math.cos(2), y: Math.sin(2) });
  // Thirty steps of 1/30 s make the same second, in the same step length as the dry run; other
  // steps would bend the turn differently.
  for (let i = 0; i < 30; i++) moveFree(state, bot, 1 / 30);
  expect(probe.x).toBeCloseTo(bot.px);
  expect(probe.y).toBeCloseTo(bot.py);
  expect(probe).toMatchObject({ cx: bot.cx, cy: bot.cy, hit: false, blocked: false });
  expect([...probe.extra.slice(0, probe.extra.indexOf(-1))].every((cell) => bot.trailSet.has(cell))).toBe(
    true,
  );

  layTrailCell(state, bot, (bot.cy + 3) * SIZE + bot.cx);
  // The newest trail cell never counts as a hit, since the bot has just left it. This far one
  // takes its place, so that the cell three rows down counts.
  layTrailCell(state, bot, 0);
  expect(probeFreeRay(state, bot, Math.PI / 2, 1).hit).toBe(true);
  expect(probeFreeRay(state, bot, bot.heading, 1.6).blocked).toBe(false);
});

test("a bot doesn't enter a blind alley of its own trail, even if its home lies behind it", () => {
  const { state, bot } = openField();
  // Builds an alley one cell high along row 40, open at the left and closed at x = 36. Home lies
  // beyond at x = 40.
  trailRight(state, bot, 20, 41, 17);
  layTrailCell(state, bot, 40 * SIZE + 36);
  trailRight(state, bot, 20, 39, 17);
  standAt(bot, 18, 40);
  bot.personality = "DEFENSIVE";
  steerFree(bot, { x: 1, y: 0 });
  expect(chooseBotGoal(state, bot).target).toEqual(bot.home);
  // One second ahead, the alley looks free. The bot can only be turned away by the check for a way
  // home, in which the cells of the run itself block the way back.
  expect(probeFreeRay(state, bot, 0, 1)).toMatchObject({ hit: false, blocked: false });
  planBotSteer(state, bot);
  expect(Math.abs(bot.steerTo ?? 0)).toBeGreaterThan(0.3);
});

test("a bot held in a cove by its own trail finds the way out", () => {
  const board = [
    "~~~~~~~~~~~~~~~~~~~~",
    "~~~~~~............~~",
    "~~~~~.............~~",
    "~~~~..............~~",
    "~~~~.......a......~~",
    "~~~~~......a....00~~",
    "~~~~~~.aaaaa....00~~",
    "~~~~~~.a~~~~~~~~~~~~",
    "~~~~~~~~~~~~~~~~~~~~",
  ];
  vi.spyOn(Math, "random").mockImplementation(seededRandom(1));
  const state = testBoard(board);
  const bot = state.entities[0];
  bot.isPlayer = false;
  // The sea lies below and to the right, and the bot's own trail above. The only way out is the
  // column to the left.
  standAt(bot, 7, 7);
  steerFree(bot, { x: 0, y: 1 });
  // Ten seconds at most, with a plan every tenth of a second. An empty trail means that the bot
  // got home.
  for (let step = 0; step < 600 && bot.trail.length > 0; step++) {
    if (step % 6 === 0) planBotSteer(state, bot);
    moveFree(state, bot, 1 / 60);
  }
  expect(bot).toMatchObject({ alive: true, trail: [] });
  // The board starts with 4 own cells, so more than 20 show that the loop was captured.
  expect(bot.cells).toBeGreaterThan(20);
});

test("on the grid a bot turns from the sea to the side that leads home, and waits where none is open", () => {
  const state = testBoard(["~~~~~~", "......", "0a~~~~", "..~~~~", "~~.~~~"], 1);
  const bot = state.entities[0];
  bot.isPlayer = false;
  standAt(bot, 1, 3);
  bot.dir = RIGHT;
  // Above is the bot's trail, to the right and below is sea. The cell to the left is open but lies
  // behind the bot, and turning back isn't offered.
  expect(gridWallTurn(state, bot)).toBe(null);
  bot.dir = LEFT;
  // A single cell of land with sea all round: half a second of moving must leave place and
  // direction as they were.
  standAt(bot, 2, 4);
  moveOnGrid(state, bot, 0.5);
  expect(bot).toMatchObject({ cx: 2, cy: 4, t: 0, dir: LEFT });
});
