/*
 * Shows the credit, and a button to the console once the account's role has come back as something
 * other than "player". Until then, and for a guest, only the credit is there.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useEffect, useState } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { getMyAdminLevel } from "../../../shell/accounts/staffRole";
import { Icon } from "../../../shell/icons/Icon";
import styles from "./Footer.module.css";

function useIsStaff(uid: string | null): boolean {
  // Keeps the account's id and not a plain yes, so the button goes at once when the account
  // changes, before the new role is known.
  const [staffId, setStaffId] = useState<string | null>(null);
  useEffect(() => {
    if (!uid) return;
    let current = true;
    // A failed call counts as "player" and hides the button.
    getMyAdminLevel()
      .catch(() => "player")
      .then((role) => current && setStaffId(role === "player" ? null : uid));
    // Drops a reply that belongs to the account before.
    return () => {
      current = false;
    };
  }, [uid]);
  return uid !== null && staffId === uid;
}

/** The credit, and for the staff the way to their console. */
export function Footer({ uid, className }: { uid: string | null; className: string }): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const isStaff = useIsStaff(uid);
  return (
    <footer className={`${styles.footer} ${className}`}>
      <p role="note" aria-label={t("menu.developerCredit")} className={styles.credit}>
        {t("menu.credit")}
      </p>
      {isStaff && (
        <button type="button" className={styles.staff} onClick={() => navigate({ to: "/admin" })}>
          <Icon name="gear" className={styles.gear} />
          {t("menu.management")}
        </button>
      )}
    </footer>
  );
}
