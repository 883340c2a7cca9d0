import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "./Button";
import { GoldTitle } from "./GoldTitle";
import styles from "./Page.module.css";

interface PageProps {
  title: string;
  /** The title is pink instead of gold. */
  pink?: boolean;
  /** The page that the header's button leads to; its label is "Menu" unless given. */
  backTo?: "/" | "/io" | "/online";
  backLabel?: string;
  backIcon?: "back" | "close";
  /** Runs instead of the way back. */
  onBack?(): void;
  /** At the far end of the header. */
  end?: ReactNode;
  /** Behind everything: `BeachBackdrop`, a scene of the page's own; a plain sky without it. */
  backdrop?: ReactNode;
  /** Styles of the scrolling part. */
  className?: string;
  children: ReactNode;
}

/** A page with a header that stays and a body that scrolls. */
export function Page({
  title,
  pink = false,
  backTo = "/",
  backLabel,
  backIcon = "back",
  onBack,
  end,
  backdrop,
  className = "",
  children,
}: PageProps): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  return (
    <div className={`${styles.page} ${backdrop ? "" : styles.plain}`}>
      {backdrop}
      <header className={styles.header}>
        <Button
          kind="plain"
          size="small"
          icon={backIcon}
          onClick={onBack ?? (() => navigate({ to: backTo }))}
        >
          {backLabel ?? t("common.menu")}
        </Button>
        <GoldTitle as="h1" text={title} className={`${styles.title} ${pink ? "qm-gold-title--pink" : ""}`} />
        <div className={styles.end}>{end}</div>
      </header>
      <main className={`${styles.body} ${className}`}>{children}</main>
    </div>
  );
}
