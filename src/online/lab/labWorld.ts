/** An open world in the link lab. */
import { IO_CONFIG } from "../../core/tuning";
import { createMatch } from "../../sim/match";
import { TEAMS } from "../rooms/teams";
import { type IoSessionMode, IoWorldSession } from "../worlds/session";
import type { LabClient, LinkLab } from "./linkLab";

export type WorldLab = LinkLab<IoWorldSession>;
export type WorldClient = LabClient<IoWorldSession>;
export type WorldKind = "classic" | "all or nothing" | "heroes";

/** Seconds that a pilot stays down. */
const RESPAWN = 3;

export const gridSizeOf = (kind: WorldKind): number => (kind === "heroes" ? 200 : IO_CONFIG.gridSize);

/** Everybody against a red army that grows by one every 29 s. */
function heroesMode(lab: WorldLab): IoSessionMode {
  const [blue, { id, base, light }] = TEAMS;
  const plan = () => ({
    count: 4 + Math.floor(lab.clock.now / 29_000),
    iq: 0.6,
    mistake: 0.12,
    speedScale: 0.95,
  });
  return { team: blue.id, npc: { team: id, base, light, plan, respawnDelay: 10 } };
}

/** One more player enters, and plays on after every fall. */
export function enterWorld(lab: WorldLab, kind: WorldKind): WorldClient {
  const heroes = kind === "heroes";
  const client = lab.add((me) => {
    const game = createMatch({
      color: me.look,
      io: me,
      worldId: heroes ? "heroes" : "summer",
      untimed: true,
      botIQ: 0.6,
    });
    game.allOrNothing = kind === "all or nothing";
    game.classicWin = kind === "classic";
    return new IoWorldSession(game, me, "world", heroes ? heroesMode(lab) : null);
  });
  client.onFrame = () => {
    const { player, game } = client.session;
    if (!player.alive && game.time - player.eliminatedAt >= RESPAWN) client.session.enterNewLife();
  };
  return client;
}

/** So many players enter one after the other, the shepherd first. */
export async function fillWorld(lab: WorldLab, kind: WorldKind, players: number): Promise<WorldClient[]> {
  for (let i = 0; i < players; i++) {
    enterWorld(lab, kind);
    await lab.rest(1);
  }
  return lab.clients;
}
