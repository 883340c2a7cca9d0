import { useEffect, useEffectEvent } from "react";
import { readText, writeText } from "../../core/storage";
import { useGiftWaiting } from "./dailyRewards";

/**
 * Calls `open` when the account's gift waits, once a day on this device. The day counts as shown also where the
 * caller leaves another panel or a dialog open instead.
 */
export function useGiftOpening(uid: string | null, open: () => void): void {
  const waiting = useGiftWaiting(uid);
  const show = useEffectEvent(open);
  useEffect(() => {
    if (!waiting) return;
    const key = `quillmoor.giftShown.${uid}`;
    const today = new Date().toISOString().slice(0, 10);
    if (readText(key) === today) return;
    writeText(key, today);
    show();
  }, [uid, waiting]);
}
