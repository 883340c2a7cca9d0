import * as Dialog from "@radix-ui/react-dialog";
import { type ReactNode, useRef, useState } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon, type IconName } from "../icons/Icon";
import { IconButton } from "./Button";
import { GoldTitle } from "./GoldTitle";
import styles from "./Modal.module.css";

interface ModalProps {
  /** The player wants to leave: Escape, the phone's back button, the close button, a press beside the card. */
  onClose(): void;
  /** Heads the card, with a close button. A card with a heading of its own names it in `labelledBy`. */
  title?: string;
  icon?: IconName;
  /** Names the close button, where "Close" is not the word. */
  closeLabel?: string;
  labelledBy?: string;
  describedBy?: string;
  /** "alertdialog" asks something that the game waits for. */
  role?: "dialog" | "alertdialog";
  /** Which dialogs it covers: "panel" lies lowest, "popup" highest. */
  layer?: "panel" | "dialog" | "gate" | "confirm" | "popup";
  /** Panels are wide and rest on the lower edge of a phone. */
  size?: "narrow" | "wide";
  /** False where a stray press beside the card must not lose the player's place. */
  closeOutside?: boolean;
  /** For a card that shows one thing after another: each begins afresh, at its top. */
  contentKey?: string;
  children: ReactNode;
}

/** Some phones report a tap only on what listens for it. */
function hearTaps(dim: HTMLElement | null): void {
  if (dim) dim.onclick = () => {};
}

/**
 * A card over the whole page, open as long as it is mounted. It holds the focus and hands it back afterwards.
 * Every modal is built on it, so that one press of Escape or back closes one layer. The focus begins on the element
 * with `data-autofocus`, else on the first control. `autoFocus` fails there: a dialog beneath takes the focus back.
 */
export function Modal({
  onClose,
  title,
  icon,
  closeLabel,
  labelledBy,
  describedBy,
  role = "dialog",
  layer = "dialog",
  size = "narrow",
  closeOutside = true,
  contentKey,
  children,
}: ModalProps): ReactNode {
  const { t } = useI18n();
  const [opener] = useState(() => document.activeElement);
  const focused = useRef<Element>(null);
  return (
    <Dialog.Root open onOpenChange={(open) => !open && onClose()}>
      <Dialog.Portal>
        {/* Not the library's overlay: it locks a page that never scrolls, and has the whole of it styled anew for that. */}
        <div
          className={`${styles.dim} ${styles[size]}`}
          style={{ zIndex: `var(--z-${layer})` }}
          ref={hearTaps}
        >
          <Dialog.Content
            className={styles.card}
            role={role}
            aria-modal
            {...(labelledBy && { "aria-labelledby": labelledBy })}
            aria-describedby={describedBy}
            onPointerDownOutside={(event) => !closeOutside && event.preventDefault()}
            onFocus={({ target }) => (focused.current = target)}
            onOpenAutoFocus={(event) => {
              const first = (event.target as Element).querySelector<HTMLElement>("[data-autofocus=true]");
              if (!first) return;
              event.preventDefault();
              first.focus();
            }}
            // The library leads the focus back to where it was, which fails on a button that is disabled by now.
            onFocusOutside={() =>
              focused.current?.matches(":disabled") &&
              focused.current.closest<HTMLElement>("[aria-modal]")?.focus()
            }
            onCloseAutoFocus={(event) => {
              event.preventDefault();
              const closed = !(event.target as Element).isConnected;
              if (closed && opener instanceof HTMLElement) opener.focus();
            }}
          >
            {title && (
              <header className={styles.head}>
                {icon && <Icon name={icon} className={styles.icon} />}
                <Dialog.Title asChild>
                  <GoldTitle as="h2" text={title} className={styles.title} />
                </Dialog.Title>
                <IconButton
                  icon="close"
                  label={closeLabel ?? t("common.close")}
                  size="small"
                  onClick={onClose}
                />
              </header>
            )}
            {/* Under a head the body may hold no button, and the arrow keys scroll only what has the focus. */}
            <div key={contentKey} tabIndex={title ? 0 : undefined} className={styles.body}>
              {children}
            </div>
          </Dialog.Content>
        </div>
      </Dialog.Portal>
    </Dialog.Root>
  );
}
