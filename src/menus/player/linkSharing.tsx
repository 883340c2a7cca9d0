import { type ReactNode, useEffect, useRef, useState } from "react";
import styles from "./linkSharing.module.css";

const COPIED_MS = 2000;

interface LinkSharing {
  /** The link in writing; it must be on screen. */
  written: ReactNode;
  /** It went to the clipboard a moment ago. */
  copied: boolean;
  copy(): Promise<void>;
  /** Opens the device's share sheet, and copies where that leads nowhere. */
  share(): Promise<void>;
}

export const hasShareSheet = (): boolean => "share" in navigator;

/** The ways to pass a link on; `text` goes with it into the share sheet. */
export function useLinkSharing(link: string, text: string): LinkSharing {
  const element = useRef<HTMLParagraphElement>(null);
  const [copiedAt, setCopiedAt] = useState(0);

  useEffect(() => {
    if (!copiedAt) return;
    const timer = setTimeout(() => setCopiedAt(0), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copiedAt]);

  async function copy(): Promise<void> {
    if (!link) return;
    try {
      await navigator.clipboard.writeText(link);
      setCopiedAt(Date.now());
    } catch {
      // Pages opened over plain http have no clipboard: the player copies by hand.
      if (element.current) getSelection()?.selectAllChildren(element.current);
    }
  }

  async function share(): Promise<void> {
    if (!link || !hasShareSheet()) return copy();
    await navigator.share({ title: "Quillmoor", text, url: link }).catch(copy);
  }

  const written = (
    <p ref={element} dir="ltr" className={styles.link}>
      {link}
    </p>
  );
  return { written, copied: copiedAt > 0, copy, share };
}
