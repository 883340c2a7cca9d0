/*
 * Lets a player see which account is signed in, leave it or delete it, and lets somebody without
 * one sign in with Google. Signing out runs through one hook, shared by the section and the delete
 * dialog, whose result tells whether the app restarts. The section merely reports the wish to
 * delete through onDelete; the dialog does the work, so its parent has to render it outside the
 * section. Question is the common frame of both confirmations.
 */
import type { User } from "@supabase/supabase-js";
import { type ReactNode, useId, useState } from "react";
import { isKidAccount } from "../../data/names/kidNames";
import { useI18n } from "../../i18n/I18nProvider";
import { googleSignInMessage, signInWithGoogle } from "../../shell/accounts/googleSignIn";
import { openGatedLink } from "../../shell/family/parentalGate";
import { Button } from "../../shell/kit/Button";
import { Message, Section } from "../../shell/kit/Card";
import { Modal } from "../../shell/kit/Modal";
import styles from "./AccountSection.module.css";
import { deleteMyAccount, signOutAndRestart } from "./accountExit";

interface AccountSectionProps {
  user: User;
  profileName?: string;
  /**
   * Called on the press itself, before anything is deleted; the parent is expected to show the
   * dialog.
   */
  onDelete(): void;
}

/** The account's last news go to the server first, which may take its time. */
function useSignOut(): [leaving: boolean, signOut: () => Promise<boolean>] {
  const [leaving, setLeaving] = useState(false);
  async function signOut(): Promise<boolean> {
    setLeaving(true);
    const restarts = await signOutAndRestart();
    // Stays true when a restart follows, so the buttons remain busy until the page goes. A false
    // result frees them for another try.
    setLeaving(restarts);
    return restarts;
  }
  return [leaving, signOut];
}

/** Who is signed in, and the two ways out: signing out and deleting the account. */
export function AccountSection({ user, profileName, onDelete }: AccountSectionProps): ReactNode {
  const { t } = useI18n();
  const [asking, setAsking] = useState(false);
  const [leaving, signOut] = useSignOut();
  // The section's button and the one in the question share this label and the busy state, as both
  // run the same sign-out.
  const signOutLabel = t(leaving ? "common.loading" : "account.signOut");
  const kid = isKidAccount(user);
  // A profile name wins. Without one, a kid's account shows an empty name instead of its email
  // address, and others show the email or, if there is none, nothing.
  const name = profileName ?? (kid ? "" : (user.email ?? ""));
  // Set at build time; when it is missing or empty, the link to the page is left out.
  const requestPage = import.meta.env.VITE_ACCOUNT_DELETION_URL;
  const cancel = (): void => setAsking(false);
  // A kid's sign-out asks first, while other accounts leave at once. The question cannot be closed
  // while the sign-out runs, and it stays open if no restart follows.
  return (
    <Section title={t("account.title")} icon="shield">
      <div className={styles.who}>
        <p>{t("account.signedInAs", { name })}</p>
        {kid && <p className={styles.kind}>{t("kacc.accountKind")}</p>}
      </div>
      <div className={styles.buttons}>
        <Button kind="plain" size="small" busy={leaving} onClick={kid ? () => setAsking(true) : signOut}>
          {signOutLabel}
        </Button>
        <Button kind="danger" size="small" busy={leaving} onClick={onDelete}>
          {t("account.delete")}
        </Button>
      </div>
      {requestPage && (
        <Button kind="link" onClick={() => openGatedLink(requestPage)}>
          {t("account.web")}
        </Button>
      )}
      {asking && (
        <Question
          title={t("kacc.signOutTitle")}
          text={t("kacc.signOutBody", { name })}
          onClose={() => leaving || cancel()}
        >
          <Button kind="plain" disabled={leaving} onClick={cancel}>
            {t("gate.cancel")}
          </Button>
          <Button kind="danger" busy={leaving} onClick={signOut}>
            {signOutLabel}
          </Button>
        </Question>
      )}
    </Section>
  );
}

/** Stands beside the account's section, which goes with the account. */
export function DeleteDialog({ onClose }: { onClose(): void }): ReactNode {
  const { t } = useI18n();
  // Goes from asking to deleting, then to deleted or failed. From failed, the same button leads
  // back to deleting; deleted is final.
  const [step, setStep] = useState<"asking" | "deleting" | "failed" | "deleted">("asking");
  const [leaving, signOut] = useSignOut();
  const deleting = step === "deleting";
  const deleted = step === "deleted";

  async function remove(): Promise<void> {
    // The error message hangs on the failed step, so this also clears it before a new try.
    setStep("deleting");
    try {
      await deleteMyAccount();
      setStep("deleted");
    } catch (error) {
      console.error("[account] delete failed", error);
      setStep("failed");
    }
  }

  async function leave(): Promise<void> {
    // A restart takes the dialog away with the page, so it is closed by hand only when none comes.
    if (!(await signOut())) onClose();
  }

  // Closing is refused while the deletion runs and after it succeeds: from then on the one way out
  // is the button that signs out, so the player is not left in a session whose account is gone.
  return (
    <Question
      title={t(deleted ? "account.deleted" : "account.deleteTitle")}
      text={deleted ? undefined : t("account.deleteBody")}
      error={step === "failed" ? t("account.deleteFailed") : undefined}
      onClose={() => !deleting && !deleted && onClose()}
    >
      {!deleted && (
        <Button kind="plain" disabled={deleting} onClick={onClose}>
          {t("gate.cancel")}
        </Button>
      )}
      {/* One button for both, so that it keeps the focus. */}
      <Button kind={deleted ? "go" : "danger"} busy={deleting || leaving} onClick={deleted ? leave : remove}>
        {t(deleted ? "kid.ok" : deleting ? "account.deleting" : "account.deleteConfirm")}
      </Button>
    </Question>
  );
}

interface QuestionProps {
  title: string;
  text?: string;
  error?: string;
  onClose(): void;
  /** The buttons. */
  children: ReactNode;
}

function Question({ title, text, error, onClose, children }: QuestionProps): ReactNode {
  // The heading and the text take their ids from this one, so two questions on a page cannot mix
  // up their labels. Without a text, no description is announced.
  const id = useId();
  return (
    <Modal role="alertdialog" labelledBy={id} describedBy={text && `${id}-text`} onClose={onClose}>
      <h2 id={id}>{title}</h2>
      {text && <p id={`${id}-text`}>{text}</p>}
      {error && <Message>{error}</Message>}
      <div className={styles.buttons}>{children}</div>
    </Modal>
  );
}

/** What a grown-up without an account sees instead. */
export function SignInSection({ onSignedIn }: { onSignedIn(): void }): ReactNode {
  const { t, lang } = useI18n();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState("");

  async function signIn(): Promise<void> {
    setError("");
    setBusy(true);
    try {
      // Any other result leaves the section as it was, without a message; only a thrown failure
      // becomes an error.
      if ((await signInWithGoogle()) === "signed-in") onSignedIn();
    } catch (failure) {
      setError(googleSignInMessage(failure, lang));
    }
    // Reached after success and failure alike, since the catch does not rethrow.
    setBusy(false);
  }

  return (
    <Section title={t("account.title")} icon="shield">
      <p>{t("account.signInHint")}</p>
      <Button busy={busy} onClick={signIn}>
        {t("auth.google")}
      </Button>
      {error && <Message isAnswer>{error}</Message>}
    </Section>
  );
}
