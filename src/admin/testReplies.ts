/** What the server tells staff of a small club, for tests and pictures. */
import type { AuditEntry, DiamondLedgerEntry, PlayerDetail, PlayerListEntry } from "./calls";

/**
 * Id and username are the same here, which `testDetail` relies on to match players with log
 * entries. A digit in the name makes a kid's account, so only BraveOtter4821 is one.
 */
export const TEST_PLAYERS = (
  [
    ["Amelia", "player", 14, 12_480, 135],
    ["Bo", "admin", 31, 88_200, 2_400],
    ["BraveOtter4821", "player", 3, 640, 10],
    ["Captain Marigold", "super_admin", 52, 1_250_000, 18_300],
    ["Ines", "owner", 9, 3_100, 60],
    ["Kofi", "player", 22, 20_950, 0],
  ] as const
).map(
  ([username, role, level, coins, diamonds]): PlayerListEntry => ({
    ...{ id: username, username, role, level, coins, diamonds },
    is_kid: /\d/.test(username),
  }),
);

/**
 * A higher id means a later day: 4 gives 14 May. Ids above 21 would run past the end of the month.
 */
const at = (id: number) => ({ id, created_at: `2026-05-${10 + id}T09:41:07.123456+00:00` });

/**
 * `more` is spread last, so it replaces any default, even with null, as the sale does with its
 * target.
 */
function action(id: number, action_type: string, more: Partial<AuditEntry>): AuditEntry {
  const nothing = { amount: null, item_id: null, previous_value: null, new_value: null, reason: null };
  return {
    ...at(id),
    ...nothing,
    action_type,
    admin_email: "ines@example.org",
    target_username: "Amelia",
    ...more,
  };
}

/**
 * Newest first. Amelia's new value of 135 agrees with her diamonds in `TEST_PLAYERS` and with the
 * top of `LEDGER`.
 */
export const TEST_AUDIT = [
  action(4, "grant diamonds", {
    amount: 100,
    previous_value: "35",
    new_value: "135",
    reason: "lost purchase",
  }),
  action(3, "create sale", { amount: 30, item_id: "set-pirate", target_username: null }),
  action(2, "unlock campaign", { item_id: "s2", previous_value: "locked", new_value: "unlocked" }),
  action(1, "assign role", {
    item_id: "admin",
    previous_value: "player",
    new_value: "admin",
    target_username: "Bo",
  }),
];

/**
 * Newest first, and the balances follow on: 110 - 75 = 35, then 35 + 100 = 135.
 */
const LEDGER: DiamondLedgerEntry[] = [
  { ...at(4), entry_type: "staff", amount: 100, balance_after: 135, note: "lost purchase" },
  { ...at(2), entry_type: "purchase", amount: -75, balance_after: 35, note: "pirate-sailor" },
  { ...at(1), entry_type: "daily_gift", amount: 10, balance_after: 110, note: null },
];

/**
 * The ledger is the same for every id. An unknown id adds no name, role or coins to the profile,
 * since spreading undefined adds nothing.
 */
export function testDetail(id: string): PlayerDetail {
  const profile = {
    ...TEST_PLAYERS.find((player) => player.id === id),
    ...{ xp: 820, matches: 212, wins: 47, campaign_stars: { s1: 3, admin_bonus: 40 } },
    ...{ equipped_shirt: "pirate-sailor", equipped_glasses: "none" },
    ...{ owned_hats: ["cap", "beanie"], owned_shirts: ["none", "pirate-sailor"], owned_glasses: ["none"] },
    ...{ unlocked_worlds: ["pirate"], campaign_unlocks: ["s2"] },
  } as unknown as PlayerDetail["profile"];
  // Amelia gets entries 4 and 2, Bo gets entry 1, and the sale, with a null target, goes to
  // nobody.
  const actions = TEST_AUDIT.filter(({ target_username }) => target_username === id);
  return { profile, email: `${id.toLowerCase()}@example.org`, ledger: LEDGER, actions };
}
