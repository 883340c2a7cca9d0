/*
 * Shows a strip with a sign-in button that leads to the login tab, and nothing at all to a
 * signed-in player. Whether an account is linked changes the role, the style and the sign, while
 * the texts stay the same.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isAccountLinked } from "../menuSave";
import styles from "./SignedOutBanner.module.css";

/** Asks a player to sign in: calmly a guest, with a warning somebody whose account has played on this device. */
export function SignedOutBanner({ signedIn, loading }: { signedIn: boolean; loading: boolean }): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  // While loading, signedIn may not be settled yet, so waiting keeps the banner from flashing up
  // for a signed-in player.
  if (loading || signedIn) return null;
  const warns = isAccountLinked();
  return (
    <div role={warns ? "alert" : "note"} className={`${styles.banner} ${warns ? styles.warning : ""}`}>
      <span aria-hidden className={styles.sign}>
        {warns ? "⚠\uFE0F" : "👤"}
      </span>
      <p className={styles.texts}>
        <strong>{t("signedOut.title")}</strong>
        <small>{t("signedOut.sub")}</small>
      </p>
      <button
        type="button"
        className={styles.signIn}
        onClick={() => navigate({ to: "/auth", search: { tab: "login" } })}
      >
        {t("signedOut.signIn")}
      </button>
    </div>
  );
}
