/**
 * The account's money. It stands in one place, the profile row of the account store: whatever the server answers is
 * joined into that row, and every balance on the screen and the menu's save follow it.
 */
import { soon, waitAtMost } from "../../../core/patience";
import { callRpc } from "../../../core/rpc";
import { useStore } from "../../../core/store";
import { accountStore, refreshProfile, setProfile } from "../../../data/player/account";
import { union } from "../../../data/player/cloudSync";
import type { ProfileRow } from "../../../data/types";

/** What the shop's procedures answer, also when they refuse. Each sends some of the fields. */
export interface ShopReply {
  ok: boolean;
  reason?: string | null;
  code?: string;
  coins?: number;
  /** Two names for the diamonds left. */
  diamonds?: number;
  new_balance?: number;
  already_owned?: boolean;
  owned_characters?: string[];
  owned_hats?: string[];
  owned_shirts?: string[];
  owned_glasses?: string[];
}

/** How an action ended, and the line that says so; the text may be empty. */
export interface Outcome {
  ok: boolean;
  text: string;
}

/**
 * How long a charge without an answer waits for the row. On a dead line the reading is repeated several times, and the
 * player should hear of the failure before the last one.
 */
const SECOND_LOOK_MS = 2500;

const OWNED_LISTS = ["owned_characters", "owned_hats", "owned_shirts", "owned_glasses"] as const;

/** Null until the row has been read, and once another account plays. */
export function walletOf(uid: string | null): ProfileRow | null {
  const { profile } = accountStore.get();
  return profile?.id === uid ? profile : null;
}

export function useWallet(uid: string | null): ProfileRow | null {
  useStore(accountStore);
  return walletOf(uid);
}

/** Reads the row again, and writes nothing. False when it could not be read. */
export async function readWallet(): Promise<boolean> {
  const before = accountStore.get().profile;
  await refreshProfile();
  return accountStore.get().profile !== before;
}

function joinReply(row: ProfileRow, reply: ShopReply): ProfileRow {
  const joined = {
    ...row,
    coins: reply.coins ?? row.coins,
    diamonds: reply.diamonds ?? reply.new_balance ?? row.diamonds,
  };
  for (const list of OWNED_LISTS) joined[list] = union(row[list], reply[list]);
  return joined;
}

/**
 * Runs a procedure that moves money. Null when no answer came: the money may have moved all the same, so the row is
 * read again for the caller to look at. Null also when the account has left meanwhile.
 */
export async function charge(
  uid: string,
  procedure: string,
  params: Record<string, unknown>,
): Promise<ShopReply | null> {
  const before = walletOf(uid);
  const reply = await callRpc<ShopReply | null>(procedure, params, soon()).catch(() => null);
  if (accountStore.get().user?.id !== uid) return null;
  if (typeof reply?.ok !== "boolean") {
    await waitAtMost(SECOND_LOOK_MS, readWallet());
    return null;
  }
  const isOvertaken = walletOf(uid) !== before;
  setProfile((row) => row && joinReply(row, reply));
  if (isOvertaken) void refreshProfile(); // the row that came meanwhile may be newer
  return reply;
}
