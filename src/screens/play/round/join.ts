/** From a round's address to its match, connected to the other players. */
import { isBoxRushMode } from "../../../core/worldFields";
import { accountStore } from "../../../data/player/account";
import { loadSave } from "../../../data/player/save";
import type { ProfileRow } from "../../../data/types";
import { getRoomById } from "../../../online/rooms/api";
import { loadMatchPlan, type MatchPlan, onlineMapById, roundSearch } from "../../../online/rooms/plan";
import { OnlineMatchSession } from "../../../online/rooms/session";
import { teamById } from "../../../online/rooms/teams";
import { syncServerClock } from "../../../online/serverClock";
import { netLook } from "../../../online/wire";
import { isStrayAccount } from "../../../shell/gate/session";
import type { PlaySearch } from "../../../shell/routeSearch";
import type { MatchState } from "../../../sim/types";
import { buildMatch } from "../build";
import type { Play } from "../state";
import type { RoundAddress } from "./address";
import { readLives } from "./lives";
import { hasBegun, roundPlay } from "./roundPlay";
import { settleMissedRound } from "./settleRound";

/**
 * Fails when the room is gone or the channel can't be joined. When the room has gone on it names the round that is
 * played there now. The signal leaves the round.
 */
export async function joinRound(
  address: RoundAddress,
  signal: AbortSignal,
): Promise<Play | { goTo: PlaySearch }> {
  const { roomId, matchId } = address;
  const profile = await whenProfile(signal);
  const [plan] = await Promise.all([loadMatchPlan({ data: { roomId } }), syncServerClock()]);
  signal.throwIfAborted();
  if (plan.roundStartAt === null) throw new Error("The room has not begun");
  if (plan.matchId !== matchId) return leaveForLatest(address, plan);

  const match = buildRound(address, plan, profile);
  const player = match.entities[0];
  const session = new OnlineMatchSession(
    match,
    { uid: player.uid, name: player.name, look: netLook(player) },
    matchId,
    plan.isHost,
    plan.npcs,
    { ...plan, late: hasBegun(plan.roundStartAt), lives: readLives(matchId) },
    plan.myTeam && plan,
    isBoxRushMode(plan.gameMode),
  );
  signal.addEventListener("abort", () => void session.leave());
  await session.connect();
  return roundPlay(session, { ...address, host: plan.isHost }, plan.gameMode, plan.roundStartAt);
}

/** Whoever was away while the round ended is still paid for it. */
async function leaveForLatest(address: RoundAddress, plan: MatchPlan): Promise<{ goTo: PlaySearch }> {
  void settleMissedRound(address, plan);
  const room = await getRoomById(address.roomId);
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

/** The player alone on the round's map: the session brings everybody else, and the boxes. */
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
