/** A life in an open world, as the server keeps it. An account has one at a time: opening one ends the last unpaid. */
import { callRpc } from "../../core/rpc";
import type { Amounts } from "../../data/types";

export interface LifeReport {
  /** Seconds alive. */
  active: number;
  /** The most land, in percent. */
  peak: number;
  kos: number;
  boxes: number;
  eliminated: boolean;
}

export const startIoSession = () => callRpc<{ sessionId: string }>("io_start_session");

/** Answers what the server has paid. */
export function settleIoSession(id: string, life: LifeReport): Promise<Amounts> {
  return callRpc("io_settle_session", {
    p_session_id: id,
    p_active_seconds: life.active,
    p_territory_peak: life.peak,
    p_kos: Math.round(life.kos),
    p_boxes: Math.round(life.boxes),
    p_eliminated: life.eliminated,
  });
}
