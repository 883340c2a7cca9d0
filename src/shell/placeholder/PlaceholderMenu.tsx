import { Link } from "@tanstack/react-router";
import { type ReactNode, useState } from "react";
import { isKidAccount } from "../../data/kidNames";
import { useI18n } from "../../i18n/I18nProvider";
import { signOutAccount } from "../accounts/googleSignIn";
import { clearAgeGate, useIsNotAdult } from "../family/ageGate";
import { KidLockModal } from "../family/KidLock";
import { requestParentalGate } from "../family/parentalGate";
import { useSession } from "../gate/session";
import { BeachBackdrop } from "../kit/BeachBackdrop";
import { Button } from "../kit/Button";
import { Card } from "../kit/Card";
import { stripLeadingEmoji } from "../kit/Icon";
import { LanguagePicker } from "../kit/LanguagePicker";
import { Logo } from "../kit/Logo";
import { Modal } from "../kit/Modal";
import { SettingsPanel } from "../settings/SettingsPanel";
import styles from "./PlaceholderMenu.module.css";

const PAGES = [
  "/campaign",
  "/play",
  "/online",
  "/io",
  "/io/classic",
  "/aon-campaign",
  "/heroes-lobby",
  "/heroes",
  "/boss-rush",
  "/tutorial",
  "/admin",
] as const;

/** Leads to every page until the main menu stands. */
function PlaceholderMenu(): ReactNode {
  const { t } = useI18n();
  const { user } = useSession();
  const childMode = useIsNotAdult();
  const [open, setOpen] = useState<"settings" | "top" | null>(null);
  const close = (): void => setOpen(null);

  async function changeAge(): Promise<void> {
    if (await requestParentalGate("settings")) clearAgeGate();
  }

  return (
    <div className={styles.menu}>
      <BeachBackdrop />
      <div className={styles.top}>
        <LanguagePicker />
      </div>
      <Logo animated />
      <Card className={styles.card}>
        <nav className={styles.pages}>
          {PAGES.map((path) => (
            <Link key={path} to={path}>
              {path}
            </Link>
          ))}
        </nav>
        <Button icon="settings" onClick={() => setOpen("settings")}>
          {t("settings.menu")}
        </Button>
        {user ? (
          <Button kind="plain" onClick={signOutAccount}>
            {t("online.signOut")}
          </Button>
        ) : (
          <Link to="/auth">{t("auth.signIn")}</Link>
        )}
        {childMode && !isKidAccount(user) && (
          <Button kind="gold" icon="trophy" onClick={() => setOpen("top")}>
            {stripLeadingEmoji(t("menu.topplayers"))}
          </Button>
        )}
        <Button kind="link" onClick={changeAge}>
          {t("legal.changeAge")}
        </Button>
      </Card>
      {open === "settings" && (
        <Modal layer="panel" size="wide" icon="settings" title={t("settings.title")} onClose={close}>
          <SettingsPanel signedIn={user !== null} />
        </Modal>
      )}
      {open === "top" && <KidLockModal body="kid.topBody" onClose={close} />}
    </div>
  );
}

export { PlaceholderMenu as component };
