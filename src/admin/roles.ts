/*
 * Holds what the console knows of each role: its label, its displayed limits, whether it manages,
 * and its tabs. The records are keyed by `StaffRole`, so a new role doesn't compile until it has
 * an entry in both.
 */
import type { StaffRole } from "../shell/accounts/staffRole";

export const ROLE_LABELS: Record<StaffRole, string> = {
  owner: "OWNER / PRIMARY SUPER ADMIN",
  super_admin: "SUPER ADMIN",
  admin: "ADMIN",
  player: "PLAYER",
};

/** The largest amounts of one grant, for show: the server holds its own. */
export const STAFF_LIMITS: Record<StaffRole, { diamonds: number; coins: number; xp: number }> = {
  owner: { diamonds: 100_000, coins: 100_000, xp: 100_000 },
  super_admin: { diamonds: 10_000, coins: 100_000, xp: 100_000 },
  admin: { diamonds: 1_000, coins: 20_000, xp: 20_000 },
  player: { diamonds: 0, coins: 0, xp: 0 },
};

/** Runs sales and gives roles. */
export const isManager = (role: StaffRole): boolean => role === "owner" || role === "super_admin";

/**
 * Tabs are returned in this order, and `StaffTab` is derived from the list, so a new tab is added
 * here.
 */
const STAFF_TABS = [
  "DASHBOARD",
  "PLAYERS",
  "REWARDS",
  "DIAMONDS",
  "COSMETICS",
  "SHOP SALES",
  "MAPS",
  "CAMPAIGN",
  "ADMIN MANAGEMENT",
  "AUDIT LOG",
  "SETTINGS",
] as const;

export type StaffTab = (typeof STAFF_TABS)[number];

/**
 * Managers get all eleven tabs, the other roles nine.
 */
export function tabsFor(role: StaffRole): StaffTab[] {
  return STAFF_TABS.filter((tab) => isManager(role) || (tab !== "SHOP SALES" && tab !== "ADMIN MANAGEMENT"));
}
