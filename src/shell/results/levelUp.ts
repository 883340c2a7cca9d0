import { useEffect, useState } from "react";
import { readText, writeText } from "../../core/storage";
import { levelUpCoinsBetween } from "../../data/player/progress";
import { deviceOwner, loadSave, SAVE_EVENT } from "../../data/player/save";

/** Holds the highest level that a card has shown to a guest; each account has a key of its own. */
const KEY = "qm.seenLevel";

interface LevelUp {
  level: number;
  /** Coins for all levels gained since the last card. */
  bonus: number;
}

const storedLevel = (key: string): number => Number(readText(key)) || 0;

function readSeen(): { key: string; seen: number } {
  const owner = deviceOwner();
  const key = owner ? `${KEY}.${owner}` : KEY;
  if (owner && readText(key) !== null) return { key, seen: storedLevel(key) };
  // An account that a guest has made goes on from the guest's level. Where that is above the player's own, the guest
  // was somebody else.
  return { key, seen: Math.min(storedLevel(KEY), loadSave().level) };
}

/** The level that the player has reached since the last card, also when the server grants it while this one is up. */
export function useLevelUpNotice(): LevelUp | null {
  const [{ key, seen }] = useState(readSeen);
  const [notice, setNotice] = useState<LevelUp | null>(null);
  useEffect(() => {
    function check(): void {
      const { level } = loadSave();
      const highest = Math.max(level, seen);
      if (highest !== storedLevel(key)) writeText(key, String(highest));
      // The first card on a device only takes note.
      if (seen > 0) setNotice(level > seen ? { level, bonus: levelUpCoinsBetween(seen, level) } : null);
    }
    check();
    window.addEventListener(SAVE_EVENT, check);
    return () => window.removeEventListener(SAVE_EVENT, check);
  }, [key, seen]);
  return notice;
}
