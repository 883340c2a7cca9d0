/*
 * Buys one level of a power-up and turns the result into an Outcome for the screen. An upgrade
 * first enters its kind in a shared store, then charges the account through the wallet, and
 * success is judged by the reply or by the level in the profile row. The kind leaves the store
 * however the call ends.
 */
import { createStore } from "../../../core/store";
import type { PowerUpKind } from "../../../core/tuning";
import { sanitizeUpgradeLevels, upgradePrice } from "../../../data/player/powerups";
import { translate } from "../../../i18n/translate";
import { charge, type Outcome, readWallet, type ShopReply, walletOf } from "./wallet";

/** The server asks for as many. */
export const POWERUPS_UNLOCK_STARS = 150;

/** The kinds whose upgrade is under way; it outlives the tab, as the call does. */
export const upgrading = createStore<readonly PowerUpKind[]>([]);

const UPGRADED: Outcome = { ok: true, text: "" };

function levelOf(uid: string, kind: PowerUpKind): number {
  return sanitizeUpgradeLevels(walletOf(uid)?.powerup_levels)[kind] ?? 0;
}

function refusal(reply: ShopReply | null, price: number): Outcome {
  let text = reply?.reason || translate("powerups.failed");
  if (reply?.code === "locked") text = translate("powerups.lockedBody", { n: POWERUPS_UNLOCK_STARS });
  if (reply?.code === "insufficient_diamonds") {
    // A price of 100 with 40 diamonds left asks for 60; a reply without a balance counts as 0
    // left.
    text = translate("shop.notEnough", { n: Math.max(0, price - (reply.diamonds ?? 0)) });
  }
  return { ok: false, text };
}

async function buyLevel(uid: string, kind: PowerUpKind, level: number): Promise<Outcome> {
  const reply = await (kind === "DASH"
    ? charge(uid, "upgrade_my_dash", { p_level: level })
    : charge(uid, "upgrade_my_powerup", { p_kind: kind, p_level: level }));
  // The reply carries no power-up levels, so the row is read again for the new one; when no answer
  // comes, charge does that reading itself.
  if (reply) await readWallet();
  // A stored level that has reached the wanted one counts as success, even after a refusal or a
  // lost answer.
  return reply?.ok || levelOf(uid, kind) >= level ? UPGRADED : refusal(reply, upgradePrice(kind, level));
}

/** Buys this level of a power-up and no other, however often it is asked for. */
export async function upgradePowerUp(uid: string, kind: PowerUpKind, level: number): Promise<Outcome> {
  if (upgrading.get().includes(kind)) return { ok: false, text: "" };
  upgrading.set([...upgrading.get(), kind]);
  try {
    return await buyLevel(uid, kind, level);
  } finally {
    upgrading.set(upgrading.get().filter((other) => other !== kind));
  }
}
