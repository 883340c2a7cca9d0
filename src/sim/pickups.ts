/** Coins and boxes: where they appear, who takes them, what they give. */
import { BOXES, GRID, POWER_UPS, type PowerUpKind } from "../core/tuning";
import { currentUpgradeBonus } from "../data/player/powerups";
import { translate } from "../i18n/translate";
import { addBurst, addFlyer, addSplash } from "./effects";
import { entityPosition, hasBoost } from "./entity";
import { takeMissionBox } from "./missions";
import type { MatchEntity, MatchState, Pickup, PickupKind } from "./types";
import { isOnGrid } from "./world/land";

/** Distance in cells at which a pickup is touched; BOX serves every kind that isn't a coin. */
const PICKUP_RADII = { COIN: 1.1, COIN_BIG: 1.25, BOX: 1.3 };

/** Cells tried for a new pickup; so many of them favour the wanted terrain zone. */
const PLACE_TRIES = 120;
const ZONE_TRIES = 100;
/** Least distance of an offline box from a spawn point, in cells. */
const SPAWN_CLEARANCE = 8;
/** Each coin whose number is a multiple of this is big. */
const BIG_COIN_EVERY = 6;
/** Cells per second at which a magnet pulls. */
const MAGNET_SPEED = 12;

/** A coin's worth in coins. */
function coinValue(big: boolean, multiplier: number): number {
  const value = big ? 6 + Math.floor(Math.random() * 5) : 2 + Math.floor(Math.random() * 4);
  return Math.round(value * multiplier);
}

// ---------------------------------------------------------------- placing

/** Power-up boxes an online map should hold, by its size: 2.2 times as many as offline where it has 220 x 220 cells. */
export function ioBoxTarget(state: MatchState): number {
  return Math.round((BOXES.MAX_ACTIVE_BOXES * 2.2 * GRID.w * GRID.h * state.ioBoxBonus) / 220 ** 2);
}

/** Untaken power-up boxes. */
export function countBoxes(state: MatchState): number {
  let count = 0;
  for (const pickup of state.pickups) if (pickup.kind === "BOX" && !pickup.taken) count++;
  return count;
}

/** Whether a box may stand on the cell at this try. */
function suitsBox(state: MatchState, x: number, y: number, attempt: number): boolean {
  const { region, spawns } = state.world;
  const zone = state.ioBoxRegion;
  const stray = zone !== 0 && attempt < ZONE_TRIES && region[y * GRID.w + x] !== zone;
  if (stray && Math.random() < 0.7) return false;
  return (
    state.io !== null ||
    spawns.every((spawn) => (spawn.x - x) ** 2 + (spawn.y - y) ** 2 >= SPAWN_CLEARANCE * SPAWN_CLEARANCE)
  );
}

/** Places a coin or a power-up box, if a cell is found. */
export function spawnPickup(state: MatchState, kind: "COIN" | "BOX"): void {
  for (let attempt = 0; attempt < PLACE_TRIES; attempt++) {
    const x = Math.floor(Math.random() * GRID.w);
    const y = Math.floor(Math.random() * GRID.h);
    if (state.world.land[y * GRID.w + x] !== 1) continue;
    if (kind === "BOX" && !suitsBox(state, x, y, attempt)) continue;

    const pickup: Pickup = { x: x + 0.5, y: y + 0.5, kind, taken: false, p: Math.random() * 6.28 };
    if (kind === "COIN" && ++state.coinSerial % BIG_COIN_EVERY === 0) pickup.big = true;
    if (kind === "BOX" && state.io) pickup.nid = newBoxId(state);
    state.pickups.push(pickup);
    if (pickup.nid) state.io?.onBoxSpawn(pickup);
    return;
  }
}

/** A player who comes back to a world may find boxes of its earlier visit there. */
function newBoxId(state: MatchState): string {
  let id: string;
  do id = `${state.ioUid}#${++state.ioBoxCounter}`;
  while (state.pickups.some((pickup) => pickup.nid === id));
  return id;
}

function boxDelay(): number {
  return BOXES.MIN_RESPAWN_TIME + Math.random() * (BOXES.MAX_RESPAWN_TIME - BOXES.MIN_RESPAWN_TIME);
}

/** Replaces missing power-up boxes after a while. */
export function stepBoxTimer(state: MatchState, dt: number): void {
  if (!state.boxesEnabled) return;
  const target = state.io ? ioBoxTarget(state) : BOXES.MAX_ACTIVE_BOXES;
  if (countBoxes(state) >= target) return;
  state.boxTimer -= dt;
  if (state.boxTimer > 0) return;
  spawnPickup(state, "BOX");
  state.boxTimer = boxDelay();
}

// ---------------------------------------------------------------- touching

/** Takes the pickup for the entity. */
function take(state: MatchState, entity: MatchEntity, pickup: Pickup): void {
  pickup.taken = true;
  claimPickup(state, entity, pickup);
}

/** On arrival on a cell: takes what lies on it or beside it. */
export function takeCellPickups(state: MatchState, entity: MatchEntity): void {
  const { pickups } = state;
  const x = entity.cx + 0.5;
  const y = entity.cy + 0.5;
  // A taken coin appends a new one, which nobody takes in the same pass.
  const count = pickups.length;
  for (let i = 0; i < count; i++) {
    const pickup = pickups[i];
    if (Math.abs(pickup.x - x) < 1 && Math.abs(pickup.y - y) < 1 && !pickup.taken)
      take(state, entity, pickup);
  }
}

function touchRadius(pickup: Pickup): number {
  if (pickup.kind !== "COIN") return PICKUP_RADII.BOX;
  return pickup.big ? PICKUP_RADII.COIN_BIG : PICKUP_RADII.COIN;
}

/** Once a step: everybody played here takes what is in touch. */
export function touchPickups(state: MatchState): void {
  const { pickups } = state;
  for (const entity of state.entities) {
    if (entity.remote || !entity.alive || entity.departed) continue;
    const { x, y } = entityPosition(entity);
    const count = pickups.length;
    for (let i = 0; i < count; i++) {
      const pickup = pickups[i];
      const dx = pickup.x - x;
      const dy = pickup.y - y;
      if (pickup.taken || dx * dx + dy * dy >= touchRadius(pickup) ** 2) continue;
      take(state, entity, pickup);
    }
  }
}

/** Pulls coins toward an entity with an active magnet. */
export function pullCoins(state: MatchState, entity: MatchEntity, dt: number): void {
  const { pickups } = state;
  const { cx, cy } = entity;
  const count = pickups.length;
  for (let i = 0; i < count; i++) {
    const coin = pickups[i];
    if (coin.kind !== "COIN" || coin.taken) continue;
    // The reach counts from the cell's corner, the pull leads to its centre.
    const distance = Math.sqrt((coin.x - cx) ** 2 + (coin.y - cy) ** 2);
    if (distance >= POWER_UPS.MAGNET.strength) continue;
    if (distance < 1) {
      take(state, entity, coin);
      continue;
    }
    const share = (MAGNET_SPEED * dt) / distance;
    coin.x += (cx + 0.5 - coin.x) * share;
    coin.y += (cy + 0.5 - coin.y) * share;
  }
}

// ---------------------------------------------------------------- claiming

/** Gives a touched pickup, already marked taken, to an entity. */
export function claimPickup(state: MatchState, entity: MatchEntity, pickup: Pickup): void {
  if (pickup.mission) {
    takeMissionBox(state, entity, pickup);
    return;
  }
  if (pickup.kind === "HUNT" && !mayHunt(state, entity, pickup)) {
    pickup.taken = false;
    return;
  }
  addFlyer(state, pickup, entity);
  if (pickup.kind === "COIN") claimCoin(state, entity, pickup);
  else if (pickup.kind === "BOX") claimBox(state, entity, pickup);
  else state.boxHunt?.onClaim(pickup, entity);
}

/** Whether the entity may ask for a hunt box; who gets it is for the hunt's owner to decide. */
function mayHunt({ boxHunt }: MatchState, entity: MatchEntity, box: Pickup): boolean {
  return boxHunt !== null && !!box.nid && !entity.remote;
}

function claimCoin(state: MatchState, entity: MatchEntity, coin: Pickup): void {
  const { x, y } = coin;
  const big = coin.big === true;
  if (entity.isPlayer) {
    const value = coinValue(big, hasBoost(entity, "LUCKY") ? POWER_UPS.LUCKY.strength : 1);
    state.coins += value;
    state.xp += 3;
    state.coinsCollected++;
    state.coinIcons += big ? 2 : 1;
    addSplash(state, x, y, `+${value}`, big ? "#ffb52e" : "#ffcc3d", big ? 1.1 : 0.9);
  }
  addBurst(state, x, y, "#ffcc3d", 0.5, 0);
  spawnPickup(state, "COIN");
}

function claimBox(state: MatchState, entity: MatchEntity, box: Pickup): void {
  const { x, y, nid } = box;
  if (nid) state.io?.onBoxTaken(nid, entity);
  if (!state.boxHunt) entity.boxes++;
  const kind = rollPowerUp();
  const { color, icon } = POWER_UPS[kind];
  applyPowerUp(state, entity, kind);
  addBurst(state, x, y, color, 0.7, 0);
  addBurst(state, x, y, "#ffffff", 0.4, 2);
  if (entity.isPlayer) {
    state.boxesOpened++;
    addSplash(state, x, y, `${icon} ${translate(`powerup.${kind}.label`)}!`, color, 1.3);
  }
  state.boxTimer = Math.max(state.boxTimer, boxDelay());
}

const KINDS = Object.keys(POWER_UPS) as PowerUpKind[];

/** Draws a kind by weight. */
export function rollPowerUp(): PowerUpKind {
  let total = 0;
  for (const kind of KINDS) total += POWER_UPS[kind].spawnWeight;
  let rest = Math.random() * total;
  for (const kind of KINDS) {
    const { spawnWeight } = POWER_UPS[kind];
    rest -= spawnWeight;
    if (spawnWeight > 0 && rest <= 0) return kind;
  }
  return "SPEED";
}

/** Starts a power-up; a second one of a kind restarts its time. */
export function applyPowerUp(state: MatchState, entity: MatchEntity, kind: PowerUpKind): void {
  const bonus = entity.isPlayer ? currentUpgradeBonus(kind) : 0;
  entity.boosts[kind] = POWER_UPS[kind].duration + bonus;
  if (!entity.isPlayer) return;
  state.powerUpsUsed++;
  state.reveal = { kind, life: BOXES.REVEAL_SECONDS };
}

// ---------------------------------------------------------------- boxes of online maps

export function addRemoteBox(
  state: MatchState,
  nid: string,
  x: number,
  y: number,
  kind: PickupKind = "BOX",
): void {
  if (!isOnGrid(x, y) || state.pickups.some((pickup) => pickup.nid === nid)) return;
  state.pickups.push({ x, y, kind, taken: false, p: Math.random() * 6.28, nid });
}

export function takeRemoteBox(state: MatchState, nid: string): void {
  const box = state.pickups.find((pickup) => pickup.nid === nid && !pickup.taken);
  if (!box) return;
  box.taken = true;
  addBurst(state, box.x, box.y, "#ffffff", 0.4, 1);
}

/** This client becomes, or stops being, the shepherd, which places the map's power-up boxes. */
export function setShepherd(state: MatchState, on: boolean): void {
  if (state.ioShepherd === on) return;
  state.ioShepherd = on;
  state.boxesEnabled = on;
  if (!on) return;
  for (let missing = ioBoxTarget(state) - countBoxes(state); missing > 0; missing--)
    spawnPickup(state, "BOX");
}

/** Makes the hunt boxes those of the server's list; listed ones that are being claimed stay as they are. */
export function syncHuntBoxes(
  state: MatchState,
  boxes: readonly { id: string; x: number; y: number }[],
  claiming: ReadonlySet<string>,
): void {
  const listed = new Set(boxes.map(({ id }) => id));
  const known = new Map<string, Pickup>();
  for (const pickup of state.pickups) {
    if (pickup.kind !== "HUNT" || !pickup.nid) continue;
    known.set(pickup.nid, pickup);
    if (!listed.has(pickup.nid)) pickup.taken = true;
  }
  for (const { id, x, y } of boxes) {
    if (claiming.has(id)) continue;
    const box = known.get(id);
    if (box) box.taken = false;
    else addRemoteBox(state, id, x + 0.5, y + 0.5, "HUNT");
  }
}
