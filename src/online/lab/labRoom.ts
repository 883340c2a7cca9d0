/** A room's round in the link lab. */
import { BOX_RUSH, GRID } from "../../core/tuning";
import { createMatch } from "../../sim/match";
import { decodeRuns } from "../../sim/peers/codec";
import type { MatchMessage } from "../rooms/protocol";
import { type Lives, OnlineMatchSession } from "../rooms/session";
import { type GameMode, isBoxRushMode, isTeamMode, TEAMS } from "../rooms/teams";
import type { LabClient, LinkLab } from "./linkLab";

export type RoomLab = LinkLab<OnlineMatchSession>;

export interface LabRound {
  mode: GameMode;
  humans: number;
  npcs: number;
  seed?: number;
}

/**
 * Seats the next player as the play page does; the first is the host. A taken seat gets a second page. `lives` are
 * those that a page had stored before it was loaded anew.
 */
export function seatPlayer(
  lab: RoomLab,
  { mode, humans, npcs, seed = 1 }: LabRound,
  slot = lab.clients.length,
  lives?: Lives,
): LabClient<OnlineMatchSession> {
  const uid = lab.clients[slot]?.uid;
  const teamOf = (seat: number) => (isTeamMode(mode) ? TEAMS[seat % 2].id : undefined);
  const boxRush = isBoxRushMode(mode);
  const client = lab.add((newcomer) => {
    const me = { ...newcomer, uid: uid ?? newcomer.uid };
    const seating = { playerSlot: slot, spawnSlots: humans + npcs, spawnSeed: seed };
    const game = createMatch({
      ...seating,
      color: me.look,
      io: me,
      seed,
      worldId: "summer",
      untimed: true,
      botIQ: 0.6,
    });
    game.entities[0].team = me.look.team = teamOf(slot);
    game.entities[0].personality = slot % 2 === 0 ? "AGGRESSIVE" : "RISKY";
    const npcTeams = Array.from({ length: npcs }, (_, i) => teamOf(humans + i) ?? "");
    return new OnlineMatchSession(
      game,
      me,
      "round",
      slot === 0,
      npcs,
      { slot, humans, lives },
      { npcTeams },
      boxRush,
    );
  });
  client.uid = client.session.me.uid;
  client.onFrame = () => {
    const { game, session } = client;
    if (boxRush && game.time - session.player.eliminatedAt >= BOX_RUSH.respawnSeconds) session.respawnSelf();
  };
  return client;
}

/** Seats everybody within a second, and lets the count-in pass. */
export async function startRound(lab: RoomLab, round: LabRound): Promise<LabClient<OnlineMatchSession>[]> {
  for (let i = 0; i < round.humans; i++) {
    seatPlayer(lab, round);
    await lab.rest(Math.random() / round.humans);
  }
  await lab.rest(3);
  return lab.clients;
}

export function sentMessages(lab: RoomLab): (MatchMessage & { sentAt: number; from: string })[] {
  return lab.relay.log.map(({ at, from, text }) => ({ ...JSON.parse(text), sentAt: at, from }));
}

/** How far from home, in cells, start land can lie. */
const START_REACH = 12;

/** Cells on which copies may differ: claimed by two clients at almost the same time, or near a respawn. */
export function excusedCells(lab: RoomLab): { crossed: Set<number>; nearRespawn(cell: number): boolean } {
  const longestWay = lab.relay.delay + lab.relay.jitter;
  const crossed = new Set<number>();
  const lastClaim = new Map<number, { sentAt: number; from: string }>();
  const homes: { x: number; y: number }[] = [];
  const joined = new Set<string>();
  for (const message of sentMessages(lab)) {
    if (message.t === "join" && joined.has(message.uid)) homes.push(message.home);
    if (message.t === "join") joined.add(message.uid);
    if (message.t !== "cap") continue;
    for (const cell of decodeRuns(message.runs)) {
      const last = lastClaim.get(cell);
      if (last && last.from !== message.from && message.sentAt - last.sentAt <= longestWay) crossed.add(cell);
      lastClaim.set(cell, message);
    }
  }
  const nearRespawn = (cell: number) =>
    homes.some(({ x, y }) => Math.hypot(x - (cell % GRID.w), y - Math.floor(cell / GRID.w)) <= START_REACH);
  return { crossed, nearRespawn };
}
