import { POWER_UPS, type PowerUpKind } from "../../core/tuning";

export const MAX_UPGRADE_LEVEL = 5;

/** The kinds that last, and the dash. */
export const UPGRADABLE_POWERUPS: readonly PowerUpKind[] = (Object.keys(POWER_UPS) as PowerUpKind[]).filter(
  (kind) => kind === "DASH" || POWER_UPS[kind].duration > 0,
);

/** Levels 1 to 5 by kind; a missing kind has level 0. */
export type UpgradeLevels = Partial<Record<PowerUpKind, number>>;

let currentLevels: UpgradeLevels = {};

/** Reads the levels of a profile row, or anything else. */
export function sanitizeUpgradeLevels(value: unknown): UpgradeLevels {
  const levels: UpgradeLevels = {};
  if (typeof value !== "object" || value === null) return levels;
  const stored = value as Partial<Record<PowerUpKind, unknown>>;
  for (const kind of UPGRADABLE_POWERUPS) {
    const level = Number(stored[kind]);
    if (Number.isFinite(level) && level > 0) levels[kind] = Math.min(MAX_UPGRADE_LEVEL, Math.floor(level));
  }
  return levels;
}

/** Sets the levels of the player on this device. */
export function setUpgradeLevels(levels: UpgradeLevels): void {
  currentLevels = { ...levels };
}

export function upgradeCurrency(kind: PowerUpKind): "coins" | "diamonds" {
  return kind === "DASH" ? "diamonds" : "coins";
}

/** What buying that level costs. The server charges by `upgrade_my_powerup` and `upgrade_my_dash`. */
export function upgradePrice(kind: PowerUpKind, level: number): number {
  return kind === "DASH" ? 20 * level : 500 * level + 2000;
}

/** Seconds that a level adds. */
export function upgradeBonus(level: number, kind: PowerUpKind): number {
  const clamped = Math.min(MAX_UPGRADE_LEVEL, Math.max(0, level));
  return clamped * (kind === "DASH" ? 0.2 : 0.5);
}

/** Seconds that this player's upgrades add to a power-up. */
export function currentUpgradeBonus(kind: PowerUpKind): number {
  return Object.hasOwn(currentLevels, kind) ? upgradeBonus(currentLevels[kind] ?? 0, kind) : 0;
}

/** Seconds that this player's upgrades add to a dash. */
export function currentDashBonus(): number {
  return currentUpgradeBonus("DASH");
}
