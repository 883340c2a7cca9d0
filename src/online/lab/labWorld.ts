/** An open world in the link lab. */
import { IO_CONFIG } from "../../core/tuning";
import { createMatch } from "../../sim/match";
import { HEROES, heroesMode } from "../worlds/heroes";
import { IoWorldSession } from "../worlds/session";
import type { LabClient, LinkLab } from "./linkLab";

export type WorldLab = LinkLab<IoWorldSession>;
export type WorldClient = LabClient<IoWorldSession>;
export type WorldKind = "classic" | "all or nothing" | "heroes";

export const gridSizeOf = (kind: WorldKind): number =>
  kind === "heroes" ? HEROES.gridSize : IO_CONFIG.gridSize;

/** One more player enters, and plays on after every fall. */
export function enterWorld(lab: WorldLab, kind: WorldKind): WorldClient {
  const heroes = kind === "heroes";
  const client = lab.add((me) => {
    const game = createMatch({
      color: me.look,
      io: me,
      worldId: heroes ? HEROES.worldId : "summer",
      untimed: true,
      botIQ: 0.6,
    });
    game.allOrNothing = kind === "all or nothing";
    game.classicWin = kind === "classic";
    return new IoWorldSession(game, me, "world", heroes ? heroesMode(() => lab.clock.now / 1000) : null);
  });
  client.onFrame = () => {
    const { player, game } = client.session;
    const isDue = game.time - player.eliminatedAt >= HEROES.playerRespawnSeconds;
    if (!player.alive && isDue) client.session.enterNewLife();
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
