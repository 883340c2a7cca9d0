import { type ReactNode, useId, useState } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { isPin } from "../../online/rooms/roomPin";
import { Icon } from "../../shell/icons/Icon";
import { Button } from "../../shell/kit/Button";
import { Message } from "../../shell/kit/Card";
import { Modal } from "../../shell/kit/Modal";
import { CodeField } from "./CodeField";
import styles from "./PinSheet.module.css";
import { type Problem, problemText } from "./problems";

interface PinSheetProps {
  title: string;
  /** Above the field, and under it. */
  hint?: string;
  note: string;
  /** Shown while one to three digits are entered. */
  unfinished?: string;
  cancelLabel: string;
  submitLabel: string;
  /** Why the last PIN was not taken. */
  problem: Problem | null;
  /** `clear` empties the field for another try. */
  onSubmit(pin: string, clear: () => void): Promise<void>;
  onClose(): void;
}

/** Asks for the four digits of a room: the host chooses them, a guest must know them. */
export function PinSheet({
  title,
  hint,
  note,
  unfinished,
  cancelLabel,
  submitLabel,
  problem,
  onSubmit,
  onClose,
}: PinSheetProps): ReactNode {
  const { t } = useI18n();
  const titleId = useId();
  const [pin, setPin] = useState("");
  const [busy, setBusy] = useState(false);

  async function submit(): Promise<void> {
    if (busy) return;
    setBusy(true);
    await onSubmit(pin, () => setPin(""));
    setBusy(false);
  }

  return (
    <Modal labelledBy={titleId} layer="panel" onClose={() => !busy && onClose()}>
      <h2 id={titleId} className={styles.title}>
        <Icon name="lock" className={styles.lock} />
        {title}
      </h2>
      {hint && <p>{hint}</p>}
      <CodeField big autoFocus value={pin} label={t("rooms.pinLabel")} onChange={setPin} onEnter={submit} />
      <p className={styles.note}>{note}</p>
      <Message>{problem && problemText(problem, t)}</Message>
      {unfinished && (
        <p className={styles.unfinished} data-shown={!problem && pin !== "" && !isPin(pin)}>
          {unfinished}
        </p>
      )}
      <div className={styles.buttons}>
        <Button kind="plain" busy={busy} onClick={onClose}>
          {cancelLabel}
        </Button>
        <Button kind="go" busy={busy} disabled={!isPin(pin)} onClick={submit}>
          {submitLabel}
        </Button>
      </div>
    </Modal>
  );
}
