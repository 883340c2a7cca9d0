/*
 * Signs players in or up with an e-mail address, or through Google. The parent owns the mode,
 * while `SignInCard` owns the typed text, the busy flag and the notice. Both ways go through its
 * `send`, which shows either the notice that a request returns or an explanation of its error.
 * `SignInForm` draws the fields and reports changes and submits upwards.
 */
import { type FormEvent, type ReactNode, useId, useState } from "react";
import { MAX_NAME_LENGTH, validatePlayerName } from "../../data/names/names";
import { MIN_PASSWORD_LENGTH } from "../../data/names/passwords";
import { useI18n } from "../../i18n/I18nProvider";
import type { Translator } from "../../i18n/translate";
import { Button } from "../kit/Button";
import { Card, Message } from "../kit/Card";
import { Field } from "../kit/Field";
import { Tabs } from "../kit/Tabs";
import { authErrorKey } from "./authErrors";
import { emailSignIn, emailSignUp } from "./emailAccounts";
import { googleSignInMessage, signInWithGoogle } from "./googleSignIn";
import styles from "./SignInCard.module.css";

/** Signing in, or signing up. */
export type SignInMode = "in" | "up";

/**
 * "bad" is for a refusal or an error, "info" for a next step that the player has to take.
 */
interface Notice {
  tone: "bad" | "info";
  text: string;
}

const NOTHING_TYPED = { name: "", email: "", password: "" };

type Typed = typeof NOTHING_TYPED;

/** Sends what was typed. Returns what the player has to read then; after a sign-in the page leaves by itself. */
async function submitTyped(
  mode: SignInMode,
  { name, email, password }: Typed,
  t: Translator,
): Promise<Notice | null> {
  // The typed name plays no part in signing in. A failure is thrown, and `send` puts it into
  // words.
  if (mode === "in") {
    await emailSignIn(email, password);
    return null;
  }
  // An empty name falls back to the part of the address before the "@", so "ann" for an address
  // that starts with "ann@". If that is empty too, "Islander" is used. The fallbacks must pass the
  // same check as a typed name.
  const checked = validatePlayerName(name || email.split("@")[0] || "Islander");
  // Returned and not thrown, because the reason is already a text for the player and needs no
  // `explain`. No account is requested in this case.
  if (!checked.ok) return { tone: "bad", text: checked.reason };
  const isSignedIn = await emailSignUp(email, password, checked.value);
  // False means that the account was requested but nobody is signed in yet, so the player is sent
  // to the mailbox.
  return isSignedIn ? null : { tone: "info", text: t("auth.checkEmail") };
}

interface SignInCardProps {
  mode: SignInMode;
  onMode(mode: SignInMode): void;
}

/** The ways to sign in, and those to sign up. */
export function SignInCard({ mode, onMode }: SignInCardProps): ReactNode {
  const { lang, t } = useI18n();
  const panelId = useId();
  // Shared by both modes, so an address typed for signing in is still there after a switch to
  // signing up.
  const [typed, setTyped] = useState(NOTHING_TYPED);
  const [busy, setBusy] = useState(false);
  const [notice, setNotice] = useState<Notice | null>(null);

  // Takes a function and not a promise, so that the request starts only after the old notice is
  // gone and inside the `try`. Each caller brings its own `explain`, because the two ways fail
  // with different errors.
  async function send(
    request: () => Promise<Notice | null>,
    explain: (error: unknown) => string,
  ): Promise<void> {
    setBusy(true);
    setNotice(null);
    try {
      setNotice(await request());
    } catch (error) {
      setNotice({ tone: "bad", text: explain(error) });
    }
    // Reached after a failure as well, since the `catch` swallows the error. Without that the card
    // would stay busy.
    setBusy(false);
  }

  const submit = (): Promise<void> =>
    send(
      () => submitTyped(mode, typed, t),
      (error) => t(authErrorKey(error), { n: MIN_PASSWORD_LENGTH }),
    );

  const askGoogle = (): Promise<void> =>
    send(
      () => signInWithGoogle().then(() => null),
      (error) => googleSignInMessage(error, lang),
    );

  // A notice about signing in would make no sense above the other form. The typed text stays.
  function switchMode(next: SignInMode): void {
    onMode(next);
    setNotice(null);
  }

  return (
    <Card className={styles.card}>
      <Tabs
        label={t("auth.signIn")}
        panelId={panelId}
        value={mode}
        onPick={switchMode}
        options={[
          { id: "in", label: t("authui.tabIn") },
          { id: "up", label: t("authui.tabUp") },
        ]}
      />
      <div role="tabpanel" id={panelId} className={styles.panel}>
        <Button kind="plain" wide busy={busy} onClick={askGoogle}>
          <b aria-hidden className={styles.google}>
            G
          </b>
          {t("auth.google")}
        </Button>
        <p className={styles.or}>{t("auth.or")}</p>
        <SignInForm
          {...{ mode, typed, busy }}
          onType={(change) => setTyped((now) => ({ ...now, ...change }))}
          onSubmit={submit}
        />
        <Message isAnswer tone={notice?.tone}>
          {notice?.text}
        </Message>
      </div>
    </Card>
  );
}

interface SignInFormProps {
  mode: SignInMode;
  typed: Typed;
  busy: boolean;
  onType(change: Partial<Typed>): void;
  onSubmit(): void;
}

/**
 * The same form stays mounted when the mode changes; only the name field comes and goes. A
 * password that was made readable therefore stays readable after a switch.
 */
function SignInForm({ mode, typed, busy, onType, onSubmit }: SignInFormProps): ReactNode {
  const { t } = useI18n();
  const [shown, setShown] = useState(false);

  function submit(event: FormEvent): void {
    // Keeps the browser from loading the page anew, which would lose the typed text.
    event.preventDefault();
    onSubmit();
  }

  // An empty field follows the page's direction, while a typed address or password runs from left
  // to right, also in a language written the other way. The `autoComplete` of the password depends
  // on the mode, so that a password manager offers the stored one for signing in and a new one for
  // signing up.
  return (
    <form className={styles.panel} onSubmit={submit}>
      {mode === "up" && (
        <Field
          label={t("auth.playerName")}
          labelInside
          before="👤"
          maxLength={MAX_NAME_LENGTH}
          autoComplete="nickname"
          value={typed.name}
          onChange={(event) => onType({ name: event.target.value })}
        />
      )}
      <Field
        label={t("auth.email")}
        labelInside
        before="✉️"
        type="email"
        required
        autoComplete="email"
        dir={typed.email ? "ltr" : undefined}
        value={typed.email}
        onChange={(event) => onType({ email: event.target.value })}
      />
      <Field
        label={t("auth.password")}
        labelInside
        before="🔒"
        type={shown ? "text" : "password"}
        required
        minLength={MIN_PASSWORD_LENGTH}
        autoComplete={mode === "in" ? "current-password" : "new-password"}
        dir={typed.password ? "ltr" : undefined}
        value={typed.password}
        onChange={(event) => onType({ password: event.target.value })}
        after={
          <button
            type="button"
            aria-label={t(shown ? "authui.hide" : "authui.show")}
            className={styles.eye}
            onClick={() => setShown(!shown)}
          >
            {shown ? "🙈" : "👁"}
          </button>
        }
      />
      <Button type="submit" kind="go" size="large" wide busy={busy}>
        {t(busy ? "auth.wait" : mode === "in" ? "auth.signIn" : "auth.signUp")}
      </Button>
    </form>
  );
}
