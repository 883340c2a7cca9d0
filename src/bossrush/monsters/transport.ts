/** The channel of a run's monsters, apart from that of its players. What peers send is checked here. */
import type { PresenceRecords } from "../../online/presence";
import { serverClockNow } from "../../online/serverClock";
import { Line } from "../../online/session/line";
import { isFields, isNumber, isUid } from "../../online/wire";
import { BOSS_RUSH } from "./config";

interface MonsterTransportHandlers {
  onSnapshot(text: string, sender: string | null): void;
  onTouch(id: number): void;
  onKeyframeRequest(): void;
  onPeers(): void;
}

/** Nothing is acknowledged or sent again, and nothing is sent while the channel is not up. */
export interface MonsterTransport {
  /** Fails when the channel can't be joined. */
  connect(handlers: MonsterTransportHandlers): Promise<void>;
  /** Rebuilds the channel when it is down. */
  check(): void;
  sendSnapshot(text: string): void;
  /** Asks the client in charge to stun a monster. */
  sendTouch(id: number): void;
  requestKeyframe(): void;
  /** Who is present, by uid; this client too, once the server has its record. */
  peers(): PresenceRecords;
  dispose(): Promise<void>;
}

function isMonsterId(id: unknown): id is number {
  return isNumber(id) && Number.isInteger(id) && id >= 0 && id < BOSS_RUSH.maxMonsters;
}

/** The moment of this call decides who came first: `syncServerClock` must have ended. */
export function openMonsterTransport(runId: string, uid: string): MonsterTransport {
  const joinedAt = serverClockNow();
  let peers: PresenceRecords = new Map();
  let handlers: MonsterTransportHandlers | null = null;

  const line = new Line({
    name: BOSS_RUSH.monsterChannelFor(runId),
    key: uid,
    record: () => ({ uid, joinedAt }),
    events: {
      m(payload) {
        if (!isFields(payload) || typeof payload.s !== "string") return;
        handlers?.onSnapshot(payload.s, isUid(payload.u) ? payload.u : null);
      },
      touch(payload) {
        if (isFields(payload) && isMonsterId(payload.id)) handlers?.onTouch(payload.id);
      },
      kf: () => handlers?.onKeyframeRequest(),
    },
    onPresence(records) {
      peers = records;
      handlers?.onPeers();
    },
  });

  return {
    connect(given) {
      handlers = given;
      return line.open();
    },
    // Silence says nothing about this line: whoever is in charge hears nobody.
    check: () => line.check(false),
    sendSnapshot: (text) => line.send("m", { s: text, u: uid }),
    sendTouch: (id) => line.send("touch", { id }),
    requestKeyframe: () => line.send("kf", {}),
    peers: () => peers,
    dispose() {
      handlers = null;
      return line.close();
    },
  };
}
