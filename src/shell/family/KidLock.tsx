import { useNavigate, useParams } from "@tanstack/react-router";
import { type ReactNode, useId } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../icons/Icon";
import { Button } from "../kit/Button";
import { Divider } from "../kit/Card";
import { FamilyScreen } from "../kit/FamilyScreen";
import { Modal } from "../kit/Modal";
import styles from "./KidLock.module.css";

/** Why the door is closed. */
export type KidLockBody = "kid.lockBody" | "kid.topBody";

interface KidLockCardProps {
  titleId: string;
  /** Without it the card is a whole page, and its way out leads to the menu. */
  onClose?(): void;
  body?: KidLockBody;
}

/** Tells a child that online play needs an account, and how to get one. */
function KidLockCard({ titleId, onClose, body = "kid.lockBody" }: KidLockCardProps): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const { code: room } = useParams({ strict: false });
  const signIn = (tab: "create" | "login"): void => {
    onClose?.();
    void navigate({ to: "/auth", search: { tab, room } });
  };
  const leaveFor = (to: "/" | "/play"): void => {
    onClose?.();
    void navigate({ to });
  };
  return (
    <div className={styles.card}>
      <Icon name="shield" className={styles.shield} />
      <h2 id={titleId}>{t("kid.lockTitle")}</h2>
      <Divider />
      <p>{t(body)}</p>
      <Button kind="go" size="large" wide onClick={() => signIn("create")}>
        {t("kid.createAccount")}
      </Button>
      <Button kind="link" onClick={() => signIn("login")}>
        {t("kid.haveAccount")}
      </Button>
      <div className={styles.row}>
        <Button kind="plain" onClick={onClose ?? (() => leaveFor("/"))}>
          {t(onClose ? "kid.ok" : "kid.backToMenu")}
        </Button>
        <Button kind="sky" onClick={() => leaveFor("/play")}>
          {t("kid.playOffline")}
        </Button>
      </div>
    </div>
  );
}

/** In place of a page that a child can't enter yet. */
export function KidLockScreen(): ReactNode {
  const titleId = useId();
  return (
    <FamilyScreen logo={false}>
      <div role="dialog" aria-labelledby={titleId}>
        <KidLockCard titleId={titleId} />
      </div>
    </FamilyScreen>
  );
}

/** Over the menu, when a child presses something that needs an account. */
export function KidLockModal({ onClose, body }: { onClose(): void; body: KidLockBody }): ReactNode {
  const titleId = useId();
  return (
    <Modal onClose={onClose} labelledBy={titleId}>
      <KidLockCard titleId={titleId} onClose={onClose} body={body} />
    </Modal>
  );
}
