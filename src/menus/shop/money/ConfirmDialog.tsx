import { type ReactNode, useId, useState } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import type { TextKey } from "../../../i18n/translate";
import { Button } from "../../../shell/kit/Button";
import { Message } from "../../../shell/kit/Card";
import { Modal } from "../../../shell/kit/Modal";
import styles from "./ConfirmDialog.module.css";
import type { Outcome } from "./wallet";

interface SummaryRow {
  label: string;
  value: ReactNode;
  /** A balance that does not suffice. */
  short?: boolean;
}

interface ConfirmDialogProps {
  title: string;
  picture: ReactNode;
  summary: SummaryRow[];
  /** The button's text, and the same while it works. */
  confirmKey?: TextKey;
  busyKey?: TextKey;
  disabled: boolean;
  /** Why the last try came to nothing. */
  outcome?: Outcome | null;
  onConfirm(): Promise<void>;
  onCancel(): void;
}

/** Asks before money is spent, and cannot be left while it is. */
export function ConfirmDialog({
  title,
  picture,
  summary,
  confirmKey = "shop.buy.confirm",
  busyKey = "shop.buy.busy",
  disabled,
  outcome,
  onConfirm,
  onCancel,
}: ConfirmDialogProps): ReactNode {
  const { t } = useI18n();
  const id = useId();
  /** The figures that were agreed to stand while the call runs, although the balances move before it ends. */
  const [agreed, setAgreed] = useState<SummaryRow[] | null>(null);
  const busy = agreed !== null;

  async function confirm(): Promise<void> {
    setAgreed(summary);
    await onConfirm();
    setAgreed(null);
  }

  return (
    <Modal
      role="alertdialog"
      labelledBy={id}
      describedBy={`${id}-summary`}
      onClose={() => busy || onCancel()}
    >
      <div className={styles.dialog}>
        <h2 id={id}>{title}</h2>
        <div className={styles.picture}>{picture}</div>
        <dl id={`${id}-summary`} className={styles.summary}>
          {(agreed ?? summary).map(({ label, value, short }, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows have a fixed order, and two may share a label
            <div key={row} className={short ? styles.short : undefined}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
        <div className={styles.actions}>
          <Message>{outcome?.text}</Message>
          <Button kind="plain" size="small" busy={busy} onClick={onCancel}>
            {t("shop.cancel")}
          </Button>
          <Button kind="go" busy={busy} disabled={disabled && !busy} onClick={confirm}>
            {t(busy ? busyKey : confirmKey)}
          </Button>
        </div>
      </div>
    </Modal>
  );
}
