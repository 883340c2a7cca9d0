/*
 * Lets a child create an account under a generated name, or log in to an existing one.
 * `KidAccountForm` holds the state for both tabs and hands it to `CreateForm` and `LogInForm`,
 * which only draw it and report changes. Both requests run through `send`, which turns a failure
 * into the error text under the fields. Nothing here navigates after a success: `KidAccountPage`
 * watches the session and tells `useLeaveSignedIn` when a kid account is signed in. The tick for
 * "written down" belongs to one name and one password, so a change of either takes it back.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { type FormEvent, type ReactNode, useEffect, useId, useState } from "react";
import { generateKidUsername, isKidAccount } from "../../data/names/kidNames";
import { checkKidPassword, MIN_KID_PASSWORD_LENGTH } from "../../data/names/passwords";
import { useAuth } from "../../data/player/useAuth";
import { useI18n } from "../../i18n/I18nProvider";
import type { TextId } from "../../i18n/translate";
import { Icon } from "../icons/Icon";
import { Button } from "../kit/Button";
import { Divider, Message } from "../kit/Card";
import { FamilyScreen } from "../kit/FamilyScreen";
import { Field } from "../kit/Field";
import { LtrText } from "../kit/LtrText";
import { Tabs } from "../kit/Tabs";
import { authSearch } from "../routeSearch";
import styles from "./KidAccountPage.module.css";
import { KidAccountError, kidLogIn, kidSignUp } from "./kidAccounts";
import { PasswordField } from "./PasswordField";
import { useLeaveSignedIn } from "./useLeaveSignedIn";

type Tab = "create" | "login";

/** The number that the rule and its error text name. */
const PASSWORD_MIN = { n: MIN_KID_PASSWORD_LENGTH };

/**
 * One object serves both tabs, and its type is also that of every change passed to `onType`.
 */
const NOTHING_TYPED = {
  password: "",
  repetition: "",
  /** The player says that this name and this password stand on paper. Nobody can recover the account. */
  writtenDown: false,
  loginName: "",
  loginPassword: "",
};

/** Where children make an account without an e-mail address, or sign in with one. */
export function KidAccountPage(): ReactNode {
  const { user, loading } = useAuth();
  const { tab = "create" } = authSearch(useSearch({ strict: false }));
  // While the session is loading, `user` can't be relied on yet, so the hook gets false until
  // then.
  useLeaveSignedIn(!loading && isKidAccount(user));
  return <KidAccountForm initialTab={tab} />;
}

/**
 * Name, typed text and errors live here and not in the two forms, because switching tabs unmounts
 * one of them. A player who looks at the other tab finds the same name and text on coming back.
 */
function KidAccountForm({ initialTab }: { initialTab: Tab }): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const panelId = useId();
  const [tab, setTab] = useState(initialTab);
  // The function itself is passed, so that React calls it for the first render only. With a call
  // in its place, a name would be generated and thrown away on every render.
  const [username, setUsername] = useState(generateKidUsername);
  const [typed, setTyped] = useState(NOTHING_TYPED);
  const [shown, setShown] = useState(false);
  const [busy, setBusy] = useState(false);
  const [fault, setFault] = useState<TextId<"kacc.err."> | null>(null);

  // `useState` takes `initialTab` just once. This follows a later change of the page's search; a
  // tab picked by hand stays until then.
  useEffect(() => setTab(initialTab), [initialTab]);

  // Passwords are hidden again, so that a password shown in one tab doesn't appear readable in the
  // other.
  function openTab(next: Tab): void {
    setTab(next);
    setFault(null);
    setShown(false);
  }

  // Fields that change together must come in one call, like a password with `writtenDown: false`.
  // A second call in the same render would start from the old `typed` and undo the first.
  function type(change: Partial<typeof NOTHING_TYPED>): void {
    setTyped({ ...typed, ...change });
    setFault(null);
  }

  // `send` calls this after waiting for the server, when the `typed` it closed over may be old.
  // The update therefore starts from the current state, and text typed in the meantime is kept.
  // The passwords stay; only the tick goes.
  function rollName(): void {
    setUsername(generateKidUsername());
    setTyped((now) => ({ ...now, writtenDown: false }));
    setFault(null);
  }

  // Takes a request that is already under way and never rejects, so callers may drop its promise.
  // A failure that isn't a `KidAccountError` is shown as "server_error".
  async function send(request: Promise<void>): Promise<void> {
    setFault(null);
    setBusy(true);
    try {
      await request;
    } catch (error) {
      const code = error instanceof KidAccountError ? error.code : "server_error";
      // Trying the same name again would be refused again, so the player gets another one.
      if (code === "taken" || code === "invalid_name") rollName();
      // Must come after `rollName`, which clears the fault. A password that the server finds weak
      // gets the same text as one that is too short.
      setFault(code === "weak_password" ? "short" : code);
    }
    setBusy(false);
  }

  function create(event: FormEvent): void {
    event.preventDefault();
    const { password, repetition } = typed;
    // The password's own problem comes first, and the repetition is compared only when there is
    // none. A password that breaks the rule and also differs from its repetition thus shows the
    // rule.
    const problem = checkKidPassword(password, username) ?? (password === repetition ? null : "mismatch");
    if (problem) setFault(problem);
    else void send(kidSignUp(username, password));
  }

  // The rules for new passwords are not applied here. The request decides whether name and
  // password fit.
  function logIn(event: FormEvent): void {
    event.preventDefault();
    void send(kidLogIn(typed.loginName, typed.loginPassword));
  }

  // What both forms need. `shown` is a single switch, so the button in either password field of
  // the new account reveals or hides both.
  const form = {
    typed,
    onType: type,
    passwords: { shown, onToggle: () => setShown(!shown) },
    busy,
    message: <Message>{fault && t(`kacc.err.${fault}`, PASSWORD_MIN)}</Message>,
  };

  return (
    <FamilyScreen
      languages
      below={
        <Button kind="plain" icon="back" onClick={() => navigate({ to: "/" })}>
          {t("kacc.back")}
        </Button>
      }
    >
      <Icon name="shield" className={styles.shield} />
      <p className={styles.kicker}>{t("kacc.kicker")}</p>
      <Tabs
        label={t("kacc.kicker")}
        panelId={panelId}
        value={tab}
        onPick={openTab}
        options={[
          { id: "create", label: t("kacc.createTab") },
          { id: "login", label: t("kacc.loginTab") },
        ]}
      />
      <div role="tabpanel" id={panelId}>
        {tab === "create" ? (
          <CreateForm {...form} username={username} onReroll={rollName} onSubmit={create} />
        ) : (
          <LogInForm {...form} onSubmit={logIn} />
        )}
      </div>
    </FamilyScreen>
  );
}

interface FormProps {
  typed: typeof NOTHING_TYPED;
  /**
   * Gets only the fields that changed; the others keep their values.
   */
  onType(change: Partial<typeof NOTHING_TYPED>): void;
  /** Whether the passwords can be read, and the button for it. */
  passwords: { shown: boolean; onToggle(): void };
  busy: boolean;
  message: ReactNode;
  onSubmit(event: FormEvent): void;
}

interface CreateFormProps extends FormProps {
  username: string;
  /**
   * Asks for another name. The tick is lost with the old one.
   */
  onReroll(): void;
}

/**
 * Changing the password takes the tick back, while changing the repetition doesn't, because the
 * paper holds only the password. The submit button needs the tick and two filled fields; length
 * and equality are checked on sending. Rerolling is off while busy, so the name on the page stays
 * the one that was sent.
 */
function CreateForm({
  typed,
  onType,
  passwords,
  busy,
  message,
  onSubmit,
  username,
  onReroll,
}: CreateFormProps): ReactNode {
  const { t } = useI18n();
  const nameId = useId();
  return (
    <form className={styles.form} onSubmit={onSubmit}>
      <h2>{t("kacc.createTitle")}</h2>
      <Divider />
      <p>{t("kacc.createIntro")}</p>
      <div className={styles.name}>
        <span id={nameId}>{t("kacc.yourName")}</span>
        <output aria-labelledby={nameId} className={styles.username}>
          <LtrText>{username}</LtrText>
        </output>
        <Button data-quick kind="gold" size="small" disabled={busy} onClick={onReroll}>
          🎲 {t("kacc.reroll")}
        </Button>
        <small>{t("kacc.nameHint")}</small>
      </div>
      {/* So that browsers which keep passwords keep this one under its name. */}
      <input
        className="visually-hidden"
        autoComplete="username"
        readOnly
        value={username}
        tabIndex={-1}
        aria-hidden
      />
      <PasswordField
        {...passwords}
        label={t("kacc.password")}
        hint={t("kacc.pwRule", PASSWORD_MIN)}
        autoComplete="new-password"
        value={typed.password}
        onChange={(password) => onType({ password, writtenDown: false })}
      />
      <PasswordField
        {...passwords}
        label={t("kacc.confirm")}
        autoComplete="new-password"
        value={typed.repetition}
        onChange={(repetition) => onType({ repetition })}
      />
      <div className={styles.warning}>
        <h3>✏️ {t("kacc.warnTitle")}</h3>
        <p>{t("kacc.warnBody")}</p>
        <label className={styles.check}>
          <input
            type="checkbox"
            checked={typed.writtenDown}
            onChange={(event) => onType({ writtenDown: event.target.checked })}
          />
          {t("kacc.understand")}
        </label>
      </div>
      {message}
      <Button
        type="submit"
        kind="go"
        size="large"
        wide
        busy={busy}
        disabled={!typed.writtenDown || !typed.password || !typed.repetition}
      >
        {t(busy ? "kacc.creating" : "kacc.create")}
      </Button>
      <small>{t("kacc.safety")}</small>
    </form>
  );
}

/**
 * A name of nothing but spaces keeps the button off, but the name is passed on as typed, not
 * trimmed. Spaces in a password count as characters.
 */
function LogInForm({ typed, onType, passwords, busy, message, onSubmit }: FormProps): ReactNode {
  const { t } = useI18n();
  return (
    <form className={styles.form} onSubmit={onSubmit}>
      <h2>{t("kacc.loginTitle")}</h2>
      <Divider />
      <p>{t("kacc.loginIntro")}</p>
      <Field
        label={t("kacc.username")}
        placeholder={t("kacc.usernamePh")}
        maxLength={24}
        autoComplete="username"
        autoCapitalize="none"
        autoCorrect="off"
        spellCheck={false}
        value={typed.loginName}
        onChange={(event) => onType({ loginName: event.target.value })}
      />
      <PasswordField
        {...passwords}
        label={t("kacc.password")}
        autoComplete="current-password"
        value={typed.loginPassword}
        onChange={(loginPassword) => onType({ loginPassword })}
      />
      {message}
      <Button
        type="submit"
        kind="go"
        size="large"
        wide
        busy={busy}
        disabled={!typed.loginName.trim() || !typed.loginPassword}
      >
        {t(busy ? "kacc.signingIn" : "kacc.login")}
      </Button>
      <small>{t("kacc.noRecovery")}</small>
    </form>
  );
}
