/**
 * A life in an open world, as the server stores it under an id that the client chose. The server remembers
 * the last ten of an account, so each of these calls may arrive late, or twice.
 */
import { soon } from "../../core/patience";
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

/** `age`: seconds since the life began. The call ends the account's life before it. */
export const startIoSession = (id: string, age: number) =>
  callRpc("io_start_session", { p_session_id: id, p_age: age }, soon());

/** Returns what the server has paid for the life. */
export function settleIoSession(id: string, life: LifeReport): Promise<Amounts> {
  const params = {
    p_session_id: id,
    p_active_seconds: life.active,
    p_territory_peak: life.peak,
    p_kos: Math.round(life.kos),
    p_boxes: Math.round(life.boxes),
    p_eliminated: life.eliminated,
  };
  return callRpc("io_settle_session", params, soon());
}
