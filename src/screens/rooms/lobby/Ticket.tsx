/*
 * Shows the room's code with a button that copies it, and marks a private room with a lock.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import type { Room } from "../../../online/rooms/api";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { useCopying } from "../../../shell/kit/useCopying";
import styles from "./Ticket.module.css";

/**
 * How long the button shows the tick after a copy.
 */
const COPIED_MS = 1600;

/** What friends need to come in: the room's code, and for the host of a private room its PIN. */
export function Ticket({ room, pin }: { room: Room; pin: string | null }): ReactNode {
  const { t } = useI18n();
  // The ref ties the heading with the code to the copying hook.
  const { ref, copied, copy } = useCopying<HTMLHeadingElement>(room.code, COPIED_MS);
  // Everybody sees the lock of a private room, but the PIN follows it only if the caller passes
  // one. It is isolated so that its digits keep their order inside a right-to-left sentence.
  return (
    <div className={styles.ticket}>
      <div className={styles.text}>
        <small>{t("room.code")}</small>
        <h1 ref={ref} dir="ltr">
          {room.code}
        </h1>
        {!room.is_public && (
          <p>
            <Icon name="lock" title={t("om.private")} />
            {pin && t("om.pinNow", { pin: isolateLtr(pin) })}
          </p>
        )}
      </div>
      <Button
        kind="plain"
        size="small"
        aria-label={t("om.copy")}
        title={t(copied ? "om.copied" : "om.copy")}
        onClick={copy}
      >
        {copied ? "✓" : "📋"}
      </Button>
    </div>
  );
}
