/*
 * Shows the credit, the version and a few links in a modal. The links open through openGatedLink,
 * and changing the age asks for the parental gate first. The version in the phone app comes from a
 * call that ends after the first render, so the line starts with the build id alone and grows when
 * the reply is there.
 */
import { type ReactNode, useEffect, useId, useState } from "react";
import { appInfo } from "../../../core/phone";
import { useI18n } from "../../../i18n/I18nProvider";
import { DEVELOPER_NAME } from "../../../i18n/texts/en/uiApp";
import { clearAgeGate } from "../../../shell/family/ageGate";
import { openGatedLink, requestParentalGate } from "../../../shell/family/parentalGate";
import { Button, IconButton } from "../../../shell/kit/Button";
import { Divider } from "../../../shell/kit/Card";
import { GoldTitle } from "../../../shell/kit/GoldTitle";
import { LtrText } from "../../../shell/kit/LtrText";
import { Modal } from "../../../shell/kit/Modal";
import styles from "./AboutDialog.module.css";

/**
 * An address that is not set for the build leaves its button out. The const assertion keeps the
 * labels as literal keys, which t can check.
 */
const LINKS = [
  { label: "legal.homePage", url: import.meta.env.VITE_HOME_PAGE_URL },
  { label: "legal.privacy", url: import.meta.env.VITE_PRIVACY_URL },
] as const;

/** "1.4 (27) · " in the phone app, nothing on the web. */
function useAppVersion(): string {
  // Ends in its own separator, so the build id can follow directly, and an empty version leaves no
  // stray dot.
  const [version, setVersion] = useState("");
  useEffect(() => {
    appInfo().then(
      (info) => info && setVersion(`${info.version} (${info.build}) · `),
      () => {}, // the build's own id is shown all the same
    );
  }, []);
  return version;
}

/** Keeps the developer's name in one piece and in its own order, in every language. */
function Credit({ text }: { text: string }): ReactNode {
  // The translation is cut around the name: found at 8 and 5 long, it gives the text up to 8, the
  // name, and the text from 13. A translation without the name is shown whole.
  const at = text.indexOf(DEVELOPER_NAME);
  if (at < 0) return <p>{text}</p>;
  return (
    <p>
      {text.slice(0, at)}
      <strong className={styles.developer}>
        <LtrText>{DEVELOPER_NAME}</LtrText>
      </strong>
      {text.slice(at + DEVELOPER_NAME.length)}
    </p>
  );
}

export function AboutDialog({ onClose }: { onClose(): void }): ReactNode {
  const { t } = useI18n();
  const titleId = useId();
  const version = useAppVersion();

  async function changeAge(): Promise<void> {
    // Without a pass through the gate nothing changes: the dialog stays open and the age is kept.
    // After it the dialog closes first, and then the age is cleared.
    if (!(await requestParentalGate("settings"))) return;
    onClose();
    clearAgeGate();
  }

  return (
    <Modal labelledBy={titleId} onClose={onClose}>
      <div className={styles.about}>
        <IconButton
          icon="close"
          size="small"
          label={t("about.close")}
          className={styles.close}
          onClick={onClose}
        />
        <p className={styles.kicker}>Quillmoor</p>
        <GoldTitle as="h2" id={titleId} text={t("about.title")} />
        <Divider />
        <Credit text={t("about.body")} />
        <Button onClick={onClose}>{t("common.close")}</Button>
        <div className={styles.links}>
          {LINKS.map(
            ({ label, url }) =>
              url && (
                <Button key={label} kind="link" size="small" onClick={() => openGatedLink(url)}>
                  {t(label)}
                </Button>
              ),
          )}
          <Button kind="link" size="small" onClick={changeAge}>
            {t("legal.changeAge")}
          </Button>
        </div>
        <p dir="ltr" className={styles.version}>{`v${version}${import.meta.env.VITE_BUILD_ID}`}</p>
      </div>
    </Modal>
  );
}
