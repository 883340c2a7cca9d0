import { type RefObject, useRef } from "react";
import { useFlash } from "./useFlash";

interface Copying<Shown> {
  /** For the element that shows the text. */
  ref: RefObject<Shown | null>;
  /** It went to the clipboard less than `ms` ago. */
  copied: boolean;
  copy(): Promise<void>;
}

/** Copies a text that stands on the screen. */
export function useCopying<Shown extends Element>(text: string, ms: number): Copying<Shown> {
  const ref = useRef<Shown>(null);
  const [copied, flash] = useFlash(ms);
  async function copy(): Promise<void> {
    if (!text) return;
    try {
      await navigator.clipboard.writeText(text);
      flash();
    } catch {
      // Pages opened over plain http have no clipboard: the text is marked, for the player to copy.
      if (ref.current) getSelection()?.selectAllChildren(ref.current);
    }
  }
  return { ref, copied, copy };
}
