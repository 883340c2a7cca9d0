/*
 * Checks how stored upgrade levels are cleaned, and how the levels set for this device turn into
 * extra seconds and prices.
 */
import { expect, test } from "vitest";
import type { PowerUpKind } from "../../core/tuning";
import {
  currentDashBonus,
  currentUpgradeBonus,
  sanitizeUpgradeLevels,
  setUpgradeLevels,
  UPGRADABLE_POWERUPS,
  upgradePrice,
} from "./powerups";

test("stored levels are read with care", () => {
  // 3.7 is rounded down, "2" is read as a number and 9 stops at the maximum of 5. Levels of zero
  // or less and unreadable ones are left out.
  expect(sanitizeUpgradeLevels({ SPEED: 3.7, DASH: "2", FREEZE: 9, LUCKY: -1, MAGNET: "x", FOO: 4 })).toEqual(
    {
      SPEED: 3,
      DASH: 2,
      FREEZE: 5,
    },
  );
  for (const value of [null, undefined, 4, "SPEED"]) expect(sanitizeUpgradeLevels(value)).toEqual({});
});

test("upgrades lengthen what the player uses", () => {
  expect(UPGRADABLE_POWERUPS.join(" ")).toBe("SPEED SHIELD DASH MAGNET FREEZE TERRITORY LUCKY");
  setUpgradeLevels({ SHIELD: 4, DASH: 5 });
  expect([currentUpgradeBonus("SHIELD"), currentDashBonus(), currentUpgradeBonus("SPEED")]).toEqual([
    2, 1, 0,
  ]);
  // An inherited name must not count as a level, hence `Object.hasOwn`.
  expect(currentUpgradeBonus("constructor" as PowerUpKind)).toBe(0);
  setUpgradeLevels({});
  expect(currentDashBonus()).toBe(0);
  expect([upgradePrice("DASH", 3), upgradePrice("MAGNET", 1)]).toEqual([60, 2500]);
});
