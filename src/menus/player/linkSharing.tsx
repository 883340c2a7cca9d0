import type { ReactNode } from "react";
import { useCopying } from "../../shell/kit/useCopying";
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
  const { ref, copied, copy } = useCopying<HTMLParagraphElement>(link, COPIED_MS);

  async function share(): Promise<void> {
    if (!link || !hasShareSheet()) return copy();
    await navigator.share({ title: "Quillmoor", text, url: link }).catch(copy);
  }

  const written = (
    <p ref={ref} dir="ltr" className={styles.link}>
      {link}
    </p>
  );
  return { written, copied, copy, share };
}
