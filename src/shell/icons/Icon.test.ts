/*
 * Pins what is cut from a label: emoji that lead it, never those that stand further inside.
 */
import { expect, test } from "vitest";
import { stripLeadingEmoji } from "./Icon";

test.each([
  ["🏆 Top players", "Top players"],
  ["🏴‍☠️  ⚔️ 3 presets ", "3 presets"],
  ["Gems 💎 and coins 🪙", "Gems 💎 and coins 🪙"],
  [" 🎉✨ ", ""],
])("%j without its leading emoji is %j", (label, rest) => {
  expect(stripLeadingEmoji(label)).toBe(rest);
});
