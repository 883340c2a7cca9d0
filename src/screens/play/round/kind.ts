import { importAgain } from "../../../core/importAgain";
import { worldName } from "../../../data/campaign/campaign";
import { accountStore } from "../../../data/player/account";
import { closeRoom, leaveRoom } from "../../../online/rooms/api";
import { onlineMapById } from "../../../online/rooms/plan";
import type { PlayKind } from "../state";
import type { RoundAddress } from "./address";

/** One round of an online room. */
export function roomRound(address: RoundAddress): PlayKind {
  const { worldId } = onlineMapById(address.world);
  let isElsewhere = false;
  return {
    worldId,
    home: "/online",
    fleeting: true,
    waiting: "play.joining",
    loadingLine: (t) => `${worldName(worldId, t)} · ${t("loading.round", { n: address.round })}`,
    // Loaded on demand, since games against bots don't need the online code.
    async begin(signal) {
      const { joinRound } = await importAgain(() => import("./join"));
      return joinRound(address, signal, () => {
        isElsewhere = true;
      });
    },
    // A player who continues on another page needs the seat there.
    giveUp: () => isElsewhere || freeSeat(address),
  };
}

/** Otherwise the next rounds would wait for a player who has left, or for a host who starts none. */
function freeSeat({ roomId, host }: RoundAddress): void {
  const { user } = accountStore.get();
  if (user) void (host ? closeRoom(roomId) : leaveRoom(roomId, user.id));
}
