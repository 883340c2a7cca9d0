/** Buying a mate back at the post. */
import { refreshProfile } from "../../data/player/account";
import { pushToast } from "../../data/toasts";
import { isolateLtr, type TextKey, type TextValues, translate } from "../../i18n/translate";
import { reviveBossRushPlayer, reviveCost } from "../../shell/bossRushCalls";
import { BOSS_RUSH } from "../monsters/config";
import { refreshRun } from "./follow";
import { memberName, memberOf, type Run } from "./state";

/**
 * True up to and including postGraceSeconds after run.atPostAt, so a step off the post does not
 * end it at once.
 */
export function isAtPost(run: Run): boolean {
  return Date.now() - run.atPostAt <= BOSS_RUSH.postGraceSeconds * 1000;
}

function tell(key: TextKey, icon: string, values?: TextValues): void {
  pushToast({ text: translate(key, values), icon, priority: "medium", key: "revive" });
}

/** One at a time. A notice tells how it went. */
export async function reviveMate(run: Run, targetUserId: string): Promise<void> {
  // A second call while one is under way returns without a notice, whichever mate it is for.
  if (run.reviving) return;
  run.reviving = targetUserId;
  const mate = memberOf(run, targetUserId);
  const name = isolateLtr(mate ? memberName(run, mate) : "");
  const cost = mate ? reviveCost(mate.revives) : 0;
  const call = { data: { runId: run.summary.id, targetUserId, price: cost } };
  // A rejected call becomes null, which keeps a lost answer apart from a refusal that carries a
  // reason.
  const answer = await reviveBossRushPlayer(call).catch(() => null);
  const refreshed = refreshRun(run).catch(() => {});
  // Without an answer, the fresh member list must decide: a revive count that went from 0 to 1
  // means success.
  if (!answer) await refreshed;
  // An answer may be lost when the revive is not.
  const isUp = mate && (memberOf(run, targetUserId)?.revives ?? 0) > mate.revives;
  const { ok, reason } = answer ?? { ok: isUp };
  if (ok) {
    tell("br.revive.done", "💚", { name });
    void refreshProfile();
  } else if (reason === "insufficient_coins") tell("br.revive.tooPoorFor", "🪙", { name, cost });
  else if (reason !== "not_downed") tell("br.revive.failed", "⚠️");
  // The lock is held until the list is refreshed, so the next price is reckoned from the new
  // count.
  await refreshed;
  run.reviving = null;
}
