/** One client of a world, the shepherd, places its boxes and drives its computer players. */
import type { ColorPair } from "../../core/color";
import { IO_CONFIG, MOVEMENT } from "../../core/tuning";
import { addNpc, adoptEntity, departEntity, releaseEntity } from "../../sim/peers/remote";
import { respawnAway } from "../../sim/spawn/spawn";
import { spawnPointFor } from "../../sim/spawn/spawnFacade";
import { giveStartLand } from "../../sim/spawn/startLand";
import type { MatchEntity, MatchState } from "../../sim/types";
import {
  freeNpcColors,
  IO_NPC_NAMES,
  IO_NPC_SPECIES,
  isNpc,
  NPC_PERSONALITIES,
  NPC_SPEED,
  nth,
} from "../npcs";
import { isDriven } from "../session/reports";

/** Match seconds between two changes of the number of computer players. */
const FILL_SECONDS = 2;

/** How many computer players there should be, and how well they play. */
interface NpcPlan {
  count: number;
  /** `iq` and `mistake` of each entity. */
  iq: number;
  mistake: number;
  /** Factor on the speed of people. */
  speedScale: number;
}

/** The computer players of a team mode. */
export interface NpcTeam extends ColorPair {
  team: string;
  /** Null while none are wanted. */
  plan(): NpcPlan | null;
  /** Seconds. */
  respawnDelay: number;
}

/** What a client needs to run the world's computer players while it is the shepherd. */
export interface Flock {
  game: MatchState;
  /** Team of the computer players; null where they only fill up a world with few people. */
  team: NpcTeam | null;
  /** Number of the next computer player. */
  counter: number;
  /** Match time at which their number was last adjusted. */
  lastFill: number;
  tellJoin(npc: MatchEntity): void;
  tellLeave(npc: MatchEntity): void;
}

const isOwnNpc = (entity: MatchEntity): boolean => isDriven(entity) && !entity.isPlayer;

/** Takes over all computer players where they stand, the fallen too. */
export function adoptOrphanNpcs(flock: Flock): void {
  for (const entity of flock.game.entities) {
    if (!entity.remote || entity.departed || !isNpc(entity.uid)) continue;
    adoptEntity(entity, nth(NPC_PERSONALITIES, flock.counter++), NPC_SPEED);
  }
}

/** Leaves all computer players to the next shepherd, whichever client created them. */
export function handBackNpcs({ game }: Flock): void {
  for (const npc of game.entities) if (isOwnNpc(npc)) releaseEntity(game, npc);
}

/** The shepherd's work in a frame. It adds, revives or removes one at a time, which spreads the messages. */
export function tendFlock(flock: Flock, playersOnline: number): void {
  const { game, team } = flock;
  const plan = team?.plan() ?? null;
  if (team && !plan) return;
  const wanted = plan?.count ?? npcWant(playersOnline);
  respawnNpcs(flock, wanted);
  if (game.time - flock.lastFill < FILL_SECONDS) return;
  flock.lastFill = game.time;
  fillNpcs(flock, wanted, plan);
}

function npcWant(playersOnline: number): number {
  return Math.max(0, Math.min(IO_CONFIG.maxNpcs, IO_CONFIG.populationTarget - playersOnline));
}

/** Brings one back that has fallen, unless as many as `limit` live: people may have taken its place. */
function respawnNpcs(flock: Flock, limit: number): void {
  const { entities, time } = flock.game;
  const delay = flock.team?.respawnDelay ?? IO_CONFIG.npcRespawnDelay;
  let due: MatchEntity | null = null;
  let alive = 0;
  for (const npc of entities) {
    if (!isOwnNpc(npc)) continue;
    if (npc.alive) alive++;
    else if (time - npc.eliminatedAt >= delay) due ??= npc;
  }
  if (due && alive < limit) respawnNpc(flock, due);
}

/** Gives all a new place, for a new round. */
export function respawnFlock(flock: Flock): void {
  for (const npc of flock.game.entities) if (isOwnNpc(npc)) respawnNpc(flock, npc);
}

function respawnNpc(flock: Flock, npc: MatchEntity): void {
  respawnAway(flock.game, npc);
  flock.tellLeave(npc);
  flock.tellJoin(npc);
}

function fillNpcs(flock: Flock, wanted: number, plan: NpcPlan | null): void {
  const { entities } = flock.game;
  // An army's fallen count too, since all of them come back.
  const members = entities.filter((npc) => isNpc(npc.uid) && (plan ? !npc.departed : npc.alive));
  if (members.length < wanted) addNewNpc(flock);
  if (members.length > wanted) dismissNpc(flock, members.filter(isOwnNpc));
  if (plan) for (const npc of entities) if (isOwnNpc(npc)) retune(npc, plan);
}

/** Removes a fallen one, or else the one with the least land. */
function dismissNpc(flock: Flock, npcs: MatchEntity[]): void {
  npcs.sort((a, b) => Number(a.alive) - Number(b.alive) || a.cells - b.cells || a.kos - b.kos);
  if (npcs.length === 0) return;
  flock.tellLeave(npcs[0]);
  departEntity(flock.game, npcs[0]);
}

function retune(npc: MatchEntity, { iq, mistake, speedScale }: NpcPlan): void {
  npc.iq = iq;
  npc.mistake = mistake;
  npc.speed = MOVEMENT.speed * speedScale;
}

function addNewNpc(flock: Flock): void {
  const { game, team } = flock;
  const uidOf = (n: number) => `npc:${game.ioUid}:${n}`;
  // A returning player may find computer players of an earlier visit, with ids of the same form.
  while (game.entities.some((entity) => entity.uid === uidOf(flock.counter))) flock.counter++;
  const n = flock.counter++;
  const { base, light } = team ?? freeNpcColors(game);
  const look = {
    name: nth(IO_NPC_NAMES, n),
    base,
    light,
    hat: "",
    species: nth(IO_NPC_SPECIES, n),
    team: team?.team,
  };
  const home = spawnPointFor(game, Math.random, team?.team);
  const npc = addNpc(game, uidOf(n), look, home, nth(NPC_PERSONALITIES, n), NPC_SPEED);
  giveStartLand(game, npc, home);
  flock.tellJoin(npc);
}
