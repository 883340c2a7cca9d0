/*
 * Shows grown-ups the form for signing in or up and leaves it once an account is signed in. The
 * chosen mode is state of the page and goes down to both columns: the welcome side only reads it
 * to pick its title, while the card can also change it. On mounting, the welcome side stores an
 * invite code found in the address and then shows a note if one is pending. Of the three
 * characters drawn there, the middle one takes its look from the local save.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useEffect, useState } from "react";
import { saveLook } from "../../data/catalogue/look";
import { loadSave } from "../../data/player/save";
import { useAuth } from "../../data/player/useAuth";
import { useI18n } from "../../i18n/I18nProvider";
import { BeachBackdrop } from "../beach/BeachBackdrop";
import { Button } from "../kit/Button";
import { Chip, Message } from "../kit/Card";
import { GoldTitle } from "../kit/GoldTitle";
import { LanguagePicker } from "../kit/LanguagePicker";
import { Logo } from "../kit/Logo";
import { CharacterPreview } from "../portraits/CharacterPreview";
import { capturePendingInvite, readPendingInvite } from "./pendingInvite";
import { SignInCard, type SignInMode } from "./SignInCard";
import styles from "./SignInPage.module.css";
import { useLeaveSignedIn } from "./useLeaveSignedIn";

const PERKS = ["authui.perkOnline", "authui.perkPrizes", "authui.perkSaved"] as const;

/** Sign-in and sign-up for grown-ups. */
export function SignInPage(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const { user, loading } = useAuth();
  const [mode, setMode] = useState<SignInMode>("in");
  // Holds back until `loading` has ended, so the page moves on only for a settled account. A
  // player who arrives here already signed in is sent on as well.
  useLeaveSignedIn(!loading && user !== null);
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
        <Welcome mode={mode} />
        <SignInCard mode={mode} onMode={setMode} />
      </main>
    </div>
  );
}

function Welcome({ mode }: { mode: SignInMode }): ReactNode {
  const { t } = useI18n();
  const [invited, setInvited] = useState(false);

  useEffect(() => {
    // Captures before reading, so that an invite in the current address counts at once. An address
    // without a valid code writes nothing, so a code kept from an earlier visit still brings up
    // the note.
    capturePendingInvite();
    setInvited(readPendingInvite() !== null);
  }, []);

  return (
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
