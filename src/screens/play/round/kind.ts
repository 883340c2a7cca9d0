import { importAgain } from "../../../core/importAgain";
import { accountStore } from "../../../data/player/account";
import { closeRoom, leaveRoom } from "../../../online/rooms/api";
import { onlineMapById } from "../../../online/rooms/plan";
import type { PlayKind } from "../state";
import type { RoundAddress } from "./address";

/** One round of an online room. */
export function roomRound(address: RoundAddress): PlayKind {
  const { worldId } = onlineMapById(address.world);
  return {
    worldId,
    home: "/online",
    quitTo: "/",
    fleeting: true,
    waiting: "play.joining",
    loadingLine: (t) => `${t(`world.${worldId}.name`)} · ${t("loading.round", { n: address.round })}`,
    // Who plays alone never loads the line to the others.
    begin: async (signal) => (await importAgain(() => import("./join"))).joinRound(address, signal),
    giveUp: () => freeSeat(address),
  };
}

/** Else the next rounds would wait for a ghost, or for a host who starts none. */
function freeSeat({ roomId, host }: RoundAddress): void {
  const { user } = accountStore.get();
  if (user) void (host ? closeRoom(roomId) : leaveRoom(roomId, user.id));
}
