/*
 * Lets the player choose a display name and hands it to the rename function from the props. A
 * child gets proposals from randomDisplayName as plain text, a grown-up types into a field, and
 * both end in the same save step. That step skips an unchanged name, validates, renames and then
 * calls onDone. A refused name or a failed call leaves the form open with the reason.
 */
import { type FormEvent, type ReactNode, useState } from "react";
import { MAX_NAME_LENGTH, randomDisplayName, validatePlayerName } from "../../data/names/names";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { Message } from "../../shell/kit/Card";
import { Field } from "../../shell/kit/Field";
import type { PanelProps } from "../hub/panelTypes";
import { failureText } from "./failureText";
import styles from "./ProfilePanel.module.css";

interface NameEditorProps extends Pick<PanelProps, "childMode" | "rename"> {
  current: string;
  /**
   * Called after a successful rename, for an unchanged name and on cancelling, so the caller
   * cannot tell from it whether the name changed.
   */
  onDone(): void;
}

/** A grown-up types a new name; a child draws one with the dice. */
export function NameEditor({ current, childMode, rename, onDone }: NameEditorProps): ReactNode {
  const { t } = useI18n();
  // A child starts with a fresh proposal instead of the present name, so pressing save at once
  // already asks for a rename. The function form draws that proposal once, not at each render.
  const [name, setName] = useState(() => (childMode ? randomDisplayName() : current));
  const [error, setError] = useState("");
  const [saving, setSaving] = useState(false);

  // Both typing and the dice come through here. The error goes too, since it was about the name
  // just replaced.
  function propose(candidate: string): void {
    setName(candidate);
    setError("");
  }

  async function save(event: FormEvent): Promise<void> {
    event.preventDefault();
    // Whoever has a name keeps it, also one that could not be chosen any more.
    if (name === current) return onDone();
    const checked = validatePlayerName(name);
    // Also removes the message of an earlier failed attempt before the new call starts.
    setError(checked.ok ? "" : checked.reason);
    if (!checked.ok) return;
    setSaving(true);
    try {
      // The value that validation returned is sent, not the raw text of the state.
      await rename(checked.value);
      onDone();
    } catch (failure) {
      setError(failureText(failure, t("profile.saveFailed")));
      // Set back only on failure, so that another try is possible. After a success onDone has the
      // parent close the editor.
      setSaving(false);
    }
  }

  return (
    <form className={styles.editor} onSubmit={save}>
      {childMode ? (
        <>
          <p className={styles.small}>{t("kid.nameHint")}</p>
          <p className={styles.name} aria-live="polite">
            <bdi>{name}</bdi>
          </p>
        </>
      ) : (
        <Field
          label={t("profile.displayName")}
          value={name}
          maxLength={MAX_NAME_LENGTH}
          dir="auto"
          autoComplete="off"
          autoFocus
          onChange={(event) => propose(event.target.value)}
        />
      )}
      {error && <Message>{error}</Message>}
      <div className={styles.buttons}>
        {childMode && (
          <Button
            data-quick
            kind="purple"
            size="small"
            autoFocus
            onClick={() => propose(randomDisplayName())}
          >
            🎲 {t("kid.shuffle")}
          </Button>
        )}
        <Button type="submit" kind="go" size="small" busy={saving}>
          {t(childMode ? "kid.useName" : saving ? "profile.saving" : "profile.saveName")}
        </Button>
        <Button kind="plain" size="small" onClick={onDone}>
          {t("gate.cancel")}
        </Button>
      </div>
      {!childMode && <p className={styles.small}>{t("profile.nameRule", { max: MAX_NAME_LENGTH })}</p>}
    </form>
  );
}
