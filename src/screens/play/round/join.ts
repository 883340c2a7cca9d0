/** From a round's address to its match, connected to the other players. */
import { accountStore } from "../../../data/player/account";
import { loadSave } from "../../../data/player/save";
import type { ProfileRow } from "../../../data/types";
import { getRoomById } from "../../../online/rooms/api";
import { loadMatchPlan, type MatchPlan, onlineMapById, roundSearch } from "../../../online/rooms/plan";
import { OnlineMatchSession } from "../../../online/rooms/session";
import { isBoxRushMode, teamById } from "../../../online/rooms/teams";
import { syncServerClock } from "../../../online/serverClock";
import { netLook } from "../../../online/wire";
import { isStrayAccount } from "../../../shell/gate/session";
import { pageHidden } from "../../../shell/pageHidden";
import type { PlaySearch } from "../../../shell/routeSearch";
import type { MatchState } from "../../../sim/types";
import { buildMatch } from "../build";
import type { NoPlay, Play } from "../state";
import type { RoundAddress } from "./address";
import { keepRoundCoins } from "./coins";
import { comesFromRoom, endAlone, findRound, holdRound, type KeptRound, keepRound, newRound } from "./memory";
import { settleOpenRound } from "./openRounds";
import { hasBegun, roundPlay } from "./roundPlay";

/**
 * Joins a round, until the signal. Throws when the channel can't be joined. There is no match for a player
 * without a seat, in a room that plays a later round by now, or for a player who continues on another page:
 * `onElsewhere` is called then, also if that happens later.
 */
export async function joinRound(
  address: RoundAddress,
  signal: AbortSignal,
  onElsewhere: () => void,
): Promise<Play | NoPlay> {
  const { roomId, matchId } = address;
  const profile = await whenProfile(signal);
  const [plan] = await Promise.all([loadMatchPlan({ data: { roomId } }), syncServerClock()]);
  signal.throwIfAborted();
  if (!plan) return { closed: (await isJustClosed(address, profile.id)) ? "room.hostClosed" : "play.noSeat" };
  if (plan.roundStartAt === null) throw new Error("The room has not begun");

  const kept = findRound(matchId, profile.id) ?? roundOf(address, plan, profile.id);
  keepRound(kept);
  if (plan.matchId !== matchId) return leaveForLatest(kept, plan);
  holdRound(kept, false);
  // After a reload the player is still on the first team, whatever the room's rows say by now.
  plan.myTeam = teamById(kept.side)?.id ?? plan.myTeam;

  const match = buildRound(address, plan, profile);
  const player = match.entities[0];
  const session = new OnlineMatchSession(
    match,
    { uid: player.uid, name: player.name, look: netLook(player) },
    matchId,
    plan.isHost,
    plan.npcs,
    { ...plan, late: hasBegun(plan.roundStartAt), lives: kept.lives },
    plan.myTeam && plan,
    isBoxRushMode(plan.gameMode),
  );
  const keepCoins = (): void => void keepRoundCoins(match, kept);
  const unfollow = pageHidden.subscribe((hidden) => hidden && keepCoins());
  signal.addEventListener("abort", () => {
    unfollow();
    keepCoins();
    void session.leave();
  });
  const superseded = new Promise<NoPlay>((tell) => {
    session.onStatus = (status) => {
      if (status !== "elsewhere") return;
      onElsewhere();
      tell({ closed: "play.elsewhere" });
    };
  });
  // A page that has given way knows less of the round than the one that plays it.
  const end = (isReload: boolean): void => {
    if (session.status !== "elsewhere") endAlone(kept, isReload);
  };
  signal.addEventListener("abort", () => end(false));
  window.addEventListener("pagehide", () => end(true), { signal });
  await session.connect();
  if (session.status === "elsewhere") return superseded;
  const host = plan.isHost;
  const play = roundPlay(session, { ...address, host }, kept, plan.gameMode, plan.roundStartAt);
  return { ...play, superseded };
}

/** Whether the host has left while the page went on to this round, or was loaded anew in it. */
async function isJustClosed({ roomId, host }: RoundAddress, userId: string): Promise<boolean> {
  if (host || !comesFromRoom(roomId, userId)) return false;
  return (await getRoomById(roomId)) === null;
}

const roundOf = ({ matchId, roomId, round }: RoundAddress, plan: MatchPlan, userId: string): KeptRound =>
  newRound({
    ...{ matchId, roomId, round, userId },
    side: plan.myTeam ?? `u:${userId}`,
    alone: plan.humans === 1,
  });

/** Leads to the room's current round. The player was away when the old one ended, but is still paid. */
async function leaveForLatest(former: KeptRound, plan: MatchPlan): Promise<{ goTo: PlaySearch }> {
  void settleOpenRound(former);
  const room = await getRoomById(former.roomId);
  if (!room) throw new Error("The room is gone");
  return { goTo: roundSearch(room, plan.isHost) };
}

/** The profile, as soon as there is one. A newer row changes nothing in a round. */
function whenProfile(signal: AbortSignal): Promise<ProfileRow> {
  return new Promise((resolve) => {
    const look = (): void => {
      const { user, profile } = accountStore.get();
      if (!profile || isStrayAccount(user)) return;
      stop();
      resolve(profile);
    };
    const stop = accountStore.subscribe(look);
    signal.addEventListener("abort", stop);
    look();
  });
}

/** A match with only the player on the round's map. The session adds everybody else, and the boxes. */
function buildRound({ world, seed }: RoundAddress, plan: MatchPlan, profile: ProfileRow): MatchState {
  const map = onlineMapById(world);
  const team = teamById(plan.myTeam);
  const match = buildMatch(loadSave(), {
    ...(team && { color: team }),
    name: profile.username,
    worldId: map.worldId,
    seed: seed ?? map.seed,
    spawnSeed: plan.spawnSeed,
    spawnSlots: plan.slots,
    playerSlot: plan.slot,
    io: { uid: `u:${profile.id}` },
    untimed: true,
  });
  if (team) match.entities[0].team = team.id;
  return match;
}
