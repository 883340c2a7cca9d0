/*
 * Draws a menu from which the player reaches the modes, the settings, the sign-in page and the age
 * question. Plain buttons navigate straight to an address, while the two dialogs share one piece
 * of state that says which of them is open. Session and age decide which buttons appear, and a
 * change of age has to pass the parental gate first.
 */
import { Link, useNavigate } from "@tanstack/react-router";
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
import { Card, Divider } from "../kit/Card";
import { type IconName, stripLeadingEmoji } from "../kit/Icon";
import { LanguagePicker } from "../kit/LanguagePicker";
import { Logo } from "../kit/Logo";
import { Modal } from "../kit/Modal";
import { SettingsPanel } from "../settings/SettingsPanel";
import styles from "./PlaceholderMenu.module.css";

interface Mode {
  /**
   * The addresses are spelt out as literals, so a mistyped one in the list below fails to compile.
   * A mode at a new address needs its entry here too.
   */
  to: "/campaign" | "/online" | "/io" | "/aon-campaign" | "/heroes-lobby" | "/boss-rush" | "/tutorial";
  icon: IconName;
  /** Key of its name, or the name itself. */
  name: string;
}

/**
 * The buttons appear in this order. `to` also serves as the React key, so no address may occur
 * twice. Every name goes through `t`, even "DAZIDA DE", which is a name and no key.
 */
const MODES: Mode[] = [
  { to: "/campaign", icon: "map", name: "menu.campaign" },
  { to: "/online", icon: "globe", name: "menu.online" },
  { to: "/io", icon: "users", name: "modes.classicTitle" },
  { to: "/aon-campaign", icon: "crown", name: "modes.aonTitle" },
  { to: "/heroes-lobby", icon: "shield", name: "DAZIDA DE" },
  { to: "/boss-rush", icon: "skull", name: "br.title" },
  { to: "/tutorial", icon: "book", name: "menu.tutorial" },
];

/** Leads to every mode until the main menu stands. */
function PlaceholderMenu(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const { user } = useSession();
  // Decides, together with the account, on the button for top players: it shows for a player who
  // is not an adult and whose account is no kid account. It opens the kid lock, not a list.
  const childMode = useIsNotAdult();
  // One value for both dialogs, so they can't be open together; null means neither.
  const [open, setOpen] = useState<"settings" | "top" | null>(null);
  const close = (): void => setOpen(null);

  async function changeAge(): Promise<void> {
    // The age answer is cleared only after the gate resolves to a truthy result. If it is
    // declined, everything stays as it was.
    if (await requestParentalGate("settings")) clearAgeGate();
  }

  // The settings panel is mounted only while its dialog is open, so state kept inside it starts
  // afresh each time.
  return (
    <div className={styles.menu}>
      <BeachBackdrop />
      <div className={styles.top}>
        <LanguagePicker />
      </div>
      <Logo animated />
      <p className={styles.tagline}>{t("menu.tagline")}</p>
      <Card className={styles.card}>
        <Button kind="go" size="large" wide icon="play" onClick={() => navigate({ to: "/play" })}>
          {t("menu.play")}
        </Button>
        <nav className={styles.modes}>
          {MODES.map(({ to, icon, name }) => (
            <Button key={to} size="small" icon={icon} onClick={() => navigate({ to })}>
              {stripLeadingEmoji(t(name))}
            </Button>
          ))}
          {childMode && !isKidAccount(user) && (
            <Button kind="gold" size="small" icon="trophy" onClick={() => setOpen("top")}>
              {stripLeadingEmoji(t("menu.topplayers"))}
            </Button>
          )}
        </nav>
        <Divider />
        <div className={styles.row}>
          <Button kind="plain" size="small" icon="settings" onClick={() => setOpen("settings")}>
            {t("settings.menu")}
          </Button>
          {user ? (
            <Button kind="plain" size="small" onClick={signOutAccount}>
              {t("online.signOut")}
            </Button>
          ) : (
            <Link to="/auth">{t("auth.signIn")}</Link>
          )}
          <Button kind="link" onClick={changeAge}>
            {t("legal.changeAge")}
          </Button>
        </div>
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
