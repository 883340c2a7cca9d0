import { useNavigate } from "@tanstack/react-router";
import { type FormEvent, type ReactNode, useEffect, useId, useRef, useState } from "react";
import { backend } from "../../core/backend";
import { isPhone } from "../../core/phone";
import { saveLook } from "../../data/catalogue/look";
import { validatePlayerName } from "../../data/names/names";
import { loadSave } from "../../data/player/save";
import { useAuth } from "../../data/player/useAuth";
import { useI18n } from "../../i18n/I18nProvider";
import { BeachBackdrop } from "../beach/BeachBackdrop";
import { Button } from "../kit/Button";
import { Card, Chip, Message } from "../kit/Card";
import { Field } from "../kit/Field";
import { GoldTitle } from "../kit/GoldTitle";
import { LanguagePicker } from "../kit/LanguagePicker";
import { Logo } from "../kit/Logo";
import { Tabs } from "../kit/Tabs";
import { CharacterPreview } from "../portraits/CharacterPreview";
import { authErrorKey, MIN_PASSWORD_LENGTH } from "./authErrors";
import { googleSignInMessage, signInWithGoogle } from "./googleSignIn";
import { capturePendingInvite, readPendingInvite } from "./pendingInvite";
import styles from "./SignInPage.module.css";
import { useLeaveForMenu } from "./useLeaveForMenu";

interface Notice {
  tone: "bad" | "info";
  text: string;
}

const PERKS = ["authui.perkOnline", "authui.perkPrizes", "authui.perkSaved"];

/** Where the link in a confirmation mail leads: no mail program can open the phone app's own address. */
export function confirmationAddress(): string {
  return (isPhone() && import.meta.env.VITE_PUBLIC_SITE) || window.location.origin;
}

/** Sign-in and sign-up for grown-ups. */
export function SignInPage(): ReactNode {
  const { lang, t } = useI18n();
  const navigate = useNavigate();
  const panelId = useId();
  const { user, loading } = useAuth();
  const [mode, setMode] = useState<"in" | "up">("in");
  const [email, setEmail] = useState("");
  const [password, setPassword] = useState("");
  const [name, setName] = useState("");
  const [shown, setShown] = useState(false);
  const [busy, setBusy] = useState(false);
  const [notice, setNotice] = useState<Notice | null>(null);
  const [invited, setInvited] = useState(false);
  const noticeBox = useRef<HTMLDivElement>(null);
  useLeaveForMenu(!loading && user !== null);

  useEffect(() => {
    capturePendingInvite();
    setInvited(readPendingInvite() !== null);
  }, []);

  // On small phones it stands below the edge.
  useEffect(() => {
    if (notice) noticeBox.current?.scrollIntoView({ block: "nearest" });
  }, [notice]);

  async function signIn(): Promise<void> {
    const { error } = await backend().auth.signInWithPassword({ email, password });
    if (error) throw error;
  }

  async function signUp(): Promise<void> {
    const checked = validatePlayerName(name || email.split("@")[0] || "Islander");
    if (!checked.ok) {
      setNotice({ tone: "bad", text: checked.reason });
      return;
    }
    const { data, error } = await backend().auth.signUp({
      email,
      password,
      options: { emailRedirectTo: confirmationAddress(), data: { username: checked.value } },
    });
    if (error) throw error;
    // With a session the page leaves by itself.
    if (!data.session) setNotice({ tone: "info", text: t("auth.checkEmail") });
  }

  async function send(request: () => Promise<unknown>, explain: (error: unknown) => string): Promise<void> {
    setBusy(true);
    setNotice(null);
    try {
      await request();
    } catch (error) {
      setNotice({ tone: "bad", text: explain(error) });
    }
    setBusy(false);
  }

  function submit(event: FormEvent): void {
    event.preventDefault();
    void send(mode === "in" ? signIn : signUp, (error) => t(authErrorKey(error), { n: MIN_PASSWORD_LENGTH }));
  }

  function switchMode(next: "in" | "up"): void {
    setMode(next);
    setNotice(null);
  }

  return (
    <div className={styles.page}>
      <BeachBackdrop />
      <header className={styles.header}>
        <Button kind="plain" size="small" icon="back" onClick={() => navigate({ to: "/" })}>
          {t("common.menu")}
        </Button>
        <LanguagePicker />
      </header>
      <main className={styles.columns}>
        <div className={styles.welcome}>
          <Logo className={styles.logo} />
          <Friends />
          <GoldTitle as="h2" text={t(mode === "in" ? "auth.welcomeBack" : "auth.createTitle")} />
          <p className={styles.subtitle}>{t("auth.subtitle")}</p>
          <ul className={styles.perks}>
            {PERKS.map((perk) => (
              <Chip as="li" key={perk}>
                {t(perk)}
              </Chip>
            ))}
          </ul>
          {invited && <Message tone="good">{t("auth.invited")}</Message>}
        </div>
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
            <Button
              kind="plain"
              wide
              busy={busy}
              onClick={() => send(signInWithGoogle, (error) => googleSignInMessage(error, lang))}
            >
              <b aria-hidden className={styles.google}>
                G
              </b>
              {t("auth.google")}
            </Button>
            <p className={styles.or}>{t("auth.or")}</p>
            <form className={styles.panel} onSubmit={submit}>
              {mode === "up" && (
                <Field
                  label={t("auth.playerName")}
                  labelInside
                  before="👤"
                  maxLength={16}
                  autoComplete="nickname"
                  value={name}
                  onChange={(event) => setName(event.target.value)}
                />
              )}
              <Field
                label={t("auth.email")}
                labelInside
                before="✉️"
                type="email"
                required
                autoComplete="email"
                dir={email ? "ltr" : undefined}
                value={email}
                onChange={(event) => setEmail(event.target.value)}
              />
              <Field
                label={t("auth.password")}
                labelInside
                before="🔒"
                type={shown ? "text" : "password"}
                required
                minLength={MIN_PASSWORD_LENGTH}
                autoComplete={mode === "in" ? "current-password" : "new-password"}
                dir={password ? "ltr" : undefined}
                value={password}
                onChange={(event) => setPassword(event.target.value)}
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
            <div ref={noticeBox}>
              <Message tone={notice?.tone}>{notice?.text}</Message>
            </div>
          </div>
        </Card>
      </main>
    </div>
  );
}

/** The player's own character between two friends. */
function Friends(): ReactNode {
  const [{ species, base, light }] = useState(() => saveLook(loadSave()));
  return (
    <div aria-hidden className={styles.friends}>
      <CharacterPreview base="#36c95f" light="#b4f0c4" size={86} scale={0.9} animate={false} />
      <CharacterPreview species={species} base={base} light={light} size={112} scale={1.18} animate={false} />
      <CharacterPreview base="#3fa0ff" light="#a5d5ff" size={86} scale={0.9} animate={false} />
    </div>
  );
}
