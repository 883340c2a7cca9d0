/*
 * Offers the address of the game for passing on, through the device's share sheet or the
 * clipboard. The sharing itself is left to useLinkSharing, whose written link must be rendered for
 * copying to work.
 */
import { type ReactNode, useId } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../../shell/icons/Icon";
import { Button } from "../../shell/kit/Button";
import { Divider } from "../../shell/kit/Card";
import { Modal } from "../../shell/kit/Modal";
import type { ShareDialogProps } from "../hub/panelTypes";
import { hasShareSheet, useLinkSharing } from "./linkSharing";
import styles from "./ShareAppDialog.module.css";

/** In place of invites for children: a plain link to the game, with no code and no reward. */
export function ShareAppDialog({ onClose }: ShareDialogProps): ReactNode {
  const { t } = useI18n();
  // Ties the heading to the dialog as its accessible name, since the title is drawn here and not
  // by Modal.
  const titleId = useId();
  // Without a configured site the origin of the open page is used.
  const link = import.meta.env.VITE_PUBLIC_SITE || window.location.origin;
  // One button is enough, because share itself copies where there is no share sheet. The button's
  // label asks hasShareSheet too, so it names what a press will do.
  const { written, copied, share } = useLinkSharing(link, t("share.text"));
  return (
    <Modal labelledBy={titleId} onClose={onClose}>
      <header className={styles.head}>
        <Icon name="gift" className={styles.icon} />
        <div>
          <p className={styles.kicker}>{t("share.kicker")}</p>
          <h2 id={titleId}>{t("share.title")}</h2>
        </div>
      </header>
      <Divider />
      <p>{t("share.body")}</p>
      {written}
      <div className={styles.buttons}>
        <Button kind="plain" onClick={onClose}>
          {t("common.close")}
        </Button>
        <Button kind="go" aria-live="polite" onClick={share}>
          {t(copied ? "share.copied" : hasShareSheet() ? "share.share" : "share.copy")}
        </Button>
      </div>
    </Modal>
  );
}
