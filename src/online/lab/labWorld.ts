/** An open world in the link lab. */
import { IO_CONFIG } from "../../core/tuning";
import { entityByUid } from "../../sim/entity";
import { createMatch } from "../../sim/match";
import { HEROES, heroesMode } from "../worlds/heroes";
import { type IoSessionMode, IoWorldSession } from "../worlds/session";
import type { LabClient, LinkLab } from "./linkLab";

export type WorldLab = LinkLab<IoWorldSession>;
export type WorldClient = LabClient<IoWorldSession>;
export type WorldKind = "classic" | "all or nothing" | "heroes" | "boss rush";

export const gridSizeOf = (kind: WorldKind): number =>
  kind === "heroes" ? HEROES.gridSize : IO_CONFIG.gridSize;

/** All players on one team and no computer players, as in a boss rush. */
const ONE_TEAM: IoSessionMode = {
  team: "blue",
  npc: { ...HEROES.teams.blue, team: "blue", plan: () => null, respawnDelay: 10 },
};

/** A new player enters, or with `uid` one whose page was reloaded. It starts a new life after every fall. */
export function enterWorld(lab: WorldLab, kind: WorldKind, uid?: string): WorldClient {
  const modes = { heroes: heroesMode(() => lab.clock.now / 1000), "boss rush": ONE_TEAM };
  const client = lab.add((newcomer) => {
    const me = { ...newcomer, uid: uid ?? newcomer.uid };
    const game = createMatch({
      color: me.look,
      io: me,
      worldId: kind === "heroes" ? HEROES.worldId : "summer",
      untimed: true,
      botIQ: 0.6,
    });
    game.allOrNothing = kind === "all or nothing";
    game.classicWin = kind === "classic";
    return new IoWorldSession(game, me, "world", kind in modes ? modes[kind as keyof typeof modes] : null);
  });
  client.uid = client.session.me.uid;
  client.onFrame = () => {
    const { player, game } = client.session;
    beginDueRound(client);
    const isDue = game.time - player.eliminatedAt >= HEROES.playerRespawnSeconds;
    if (!player.alive && isDue) client.session.enterNewLife();
  };
  return client;
}

/** So many players enter one after the other, the shepherd first. */
export async function fillWorld(lab: WorldLab, kind: WorldKind, players: number): Promise<WorldClient[]> {
  for (let i = 0; i < players; i++) {
    const { uid } = enterWorld(lab, kind);
    do await lab.rest(1);
    while (lab.clients.some(({ game }) => !entityByUid(game, uid)));
  }
  return lab.clients;
}

/** The player reloads the page: whatever it knew is lost. */
export function reloadPage(lab: WorldLab, kind: WorldKind, client: WorldClient): WorldClient {
  client.link.close();
  void client.session.leave();
  return enterWorld(lab, kind, client.uid);
}

/** Hides the page for a while. About once a second it still checks whether the next round has begun. */
export function hidePage(client: WorldClient, seconds: number): void {
  const hide = (hidden: boolean) => {
    client.hidden = hidden;
    client.session.onPageHidden(hidden);
  };
  const beat = () => {
    if (!client.hidden) return;
    beginDueRound(client);
    setTimeout(beat, 1000);
  };
  hide(true);
  beat();
  setTimeout(() => hide(false), seconds * 1000);
}

function beginDueRound({ session }: WorldClient): void {
  if (session.status !== "playing" || !session.isRoundOver) return;
  session.aonRestart();
  session.enterNewLife();
}
