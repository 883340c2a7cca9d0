/*
 * Checks the pickup rules on small square boards, from placing and timing to touching, claiming
 * and pulling. Most tests put entities and pickups at exact spots, run a step and read the changed
 * match state. Where a result hangs on chance, Math.random is pinned so that it can be worked out
 * by hand; elsewhere the expectations hold for whatever is drawn.
 */
import { afterEach, expect, test, vi } from "vitest";
import { enterCell } from "./cellEntry";
import { standAt, testBoard } from "./lab/testBoard";
import {
  applyPowerUp,
  countBoxes,
  ioBoxTarget,
  pullCoins,
  rollPowerUp,
  spawnPickup,
  stepBoxTimer,
  syncHuntBoxes,
  touchPickups,
} from "./pickups";
import type { NetHooks, Pickup } from "./types";

// A pinned Math.random would otherwise leak into the next test.
afterEach(() => vi.restoreAllMocks());

const field = (size: number) =>
  testBoard(
    Array.from({ length: size }, () => ".".repeat(size)),
    2,
  );

/**
 * Returns the very object it adds, so a test can read `taken` or `x` after a step has changed it.
 */
function put(pickups: Pickup[], pickup: Partial<Pickup>): Pickup {
  const added: Pickup = { x: 10, y: 10, kind: "COIN", taken: false, p: 0, ...pickup };
  pickups.push(added);
  return added;
}

test("every sixth coin is big; a taken coin is replaced and pays the player only", () => {
  const state = field(30);
  for (let i = 0; i < 12; i++) spawnPickup(state, "COIN");
  expect(state.pickups.flatMap((coin, i) => (coin.big ? [i + 1] : []))).toEqual([6, 12]);

  const [player, bot] = state.entities;
  state.pickups = [];
  standAt(bot, 2, 2);
  standAt(player, 20, 20);
  put(state.pickups, { x: 2.5, y: 2.5 });
  // Puts the replacement coin on cell floor(0.99 * 30) = 29 both ways.
  vi.spyOn(Math, "random").mockReturnValue(0.99);
  touchPickups(state);
  expect(state.coins).toBe(0);
  expect(state.pickups).toMatchObject([{ taken: true }, { taken: false, x: 29.5, y: 29.5 }]);

  player.boosts.LUCKY = 1;
  // 1.2 cells from the centre of the player's cell: too far for arrival, which needs less than 1
  // on each axis, but within the 1.25 of a big coin. It is worth 6 + floor(0.99 * 5) = 10, which
  // LUCKY raises to 15.
  put(state.pickups, { x: 21.7, y: 20.5, big: true });
  enterCell(state, player);
  expect(state.coins).toBe(0);
  touchPickups(state);
  expect(state).toMatchObject({ coins: 15, xp: 3, coinsCollected: 1, coinIcons: 2 });
});

test("a box gives its power-up anew, and holds back the next box", () => {
  const state = field(30);
  const player = state.entities[0];
  standAt(player, 10, 10);
  player.boosts.SPEED = 3;
  put(state.pickups, { x: 10.5, y: 10.5, kind: "BOX" });
  // Draws the first kind, SPEED, and the shortest delay, 3. The boost ends at 8, not 11, because a
  // new one replaces the time left.
  vi.spyOn(Math, "random").mockReturnValue(0);
  touchPickups(state);
  expect(player).toMatchObject({ boxes: 1, boosts: { SPEED: 8 } });
  expect(state).toMatchObject({ boxesOpened: 1, powerUpsUsed: 1, boxTimer: 3, reveal: { kind: "SPEED" } });
  expect(state.splashes[0].text).toBe("\u26a1 Speed!");

  state.boxesEnabled = true;
  stepBoxTimer(state, 2.9);
  expect(countBoxes(state)).toBe(0);
  // Pinned at 0, every try would pick the corner cell.
  vi.restoreAllMocks();
  stepBoxTimer(state, 0.2);
  expect(countBoxes(state)).toBe(1);
  expect(state.boxTimer).toBeGreaterThanOrEqual(3);
});

test("no draw gives a dash", () => {
  const random = vi.spyOn(Math, "random");
  // Each draw hits the middle of one of 81 equal slices, clear of rounding at the borders. With
  // weights totalling 81, a kind's count equals its weight.
  const drawn = Array.from({ length: 81 }, (_, i) => {
    random.mockReturnValue((i + 0.5) / 81);
    return rollPowerUp();
  });
  const count = (kind: string) => drawn.filter((each) => each === kind).length;
  expect(["SPEED", "SHIELD", "DASH", "MAGNET", "FREEZE", "TERRITORY", "LUCKY"].map(count)).toEqual([
    26, 18, 0, 18, 8, 7, 4,
  ]);
});

test("offline boxes keep away from the spawn points, online ones get ids of their own", () => {
  const state = field(30);
  for (let i = 0; i < 60; i++) spawnPickup(state, "BOX");
  const near = state.pickups.filter((box) => Math.hypot(box.x - 15.5, box.y - 15.5) < 8);
  expect(near).toEqual([]);

  const announced: string[] = [];
  state.io = { onBoxSpawn: (box) => announced.push(box.nid!) } as Partial<NetHooks> as NetHooks;
  state.ioUid = "u:me";
  // Occupies the first id the counter would give, so numbering has to skip to 2.
  put(state.pickups, { kind: "BOX", nid: "u:me#1" });
  spawnPickup(state, "BOX");
  spawnPickup(state, "BOX");
  expect(announced).toEqual(["u:me#2", "u:me#3"]);
});

test("online maps hold boxes by their size", () => {
  // The size comes from the shared GRID, so each board is measured before the next is built.
  expect([120, 180, 200].map((size) => ioBoxTarget(field(size)))).toEqual([5, 12, 15]);
});

test("only a hunt gives hunt boxes", () => {
  const state = field(30);
  const [player, bot] = state.entities;
  const box = put(state.pickups, { x: 5.5, y: 5.5, kind: "HUNT", nid: "h1" });
  standAt(player, 20, 20);
  standAt(bot, 5, 5);
  // Without a hunt the claim is refused: the box is marked taken, then released before any flyer
  // is added.
  touchPickups(state);
  expect(box.taken).toBe(false);
  expect(state.flyers).toEqual([]);
  state.boxHunt = { onClaim: vi.fn() };
  touchPickups(state);
  expect(box.taken).toBe(true);
  expect(state.boxHunt.onClaim).toHaveBeenCalledExactlyOnceWith(box, bot);
});

test("hunt boxes follow the server's list, but not while they are being claimed", () => {
  const state = field(30);
  const mission = put(state.pickups, { kind: "HUNT", mission: true });
  const [gone, back, claimed] = ["gone", "back", "claimed"].map((nid) =>
    put(state.pickups, { kind: "HUNT", nid, taken: nid !== "gone" }),
  );
  const list = ["back", "claimed", "new"].map((id) => ({ id, x: 4, y: 5 }));
  // The second round must change nothing: "new" is then known by its id and isn't added again.
  for (let news = 0; news < 2; news++) syncHuntBoxes(state, list, new Set(["claimed"]));
  expect([mission, gone, back, claimed].map(({ taken }) => taken)).toEqual([false, true, false, true]);
  expect(state.pickups.slice(4)).toMatchObject([{ nid: "new", kind: "HUNT", x: 4.5, y: 5.5, taken: false }]);
});

test("a magnet pulls coins in and takes the near ones", () => {
  const state = field(30);
  const player = state.entities[0];
  standAt(player, 10, 10);
  applyPowerUp(state, player, "MAGNET");
  // Reach counts from the corner (10, 10), so this coin is 0.9 away and taken at once.
  const near = put(state.pickups, { x: 10, y: 10.9 });
  // About 6.52 away: the pull covers 1.2 / 6.52 of the way to the centre, moving x from 16.5 to
  // about 15.4.
  const far = put(state.pickups, { x: 16.5, y: 10.5 });
  const out = put(state.pickups, { x: 18.5, y: 10.5 });
  pullCoins(state, player, 0.1);
  expect(near.taken).toBe(true);
  expect(far.x).toBeLessThan(15.5);
  expect(out.x).toBe(18.5);
});
