/*
 * Shows the diamond balance and trades a fixed bundle of 100 diamonds for 5000 coins. The wallet
 * row is read on mount and again on window focus, and the balance, the button and the dialog's
 * figures all derive from it. Pressing the button opens the confirmation, which calls the
 * exchange; its outcome then appears on the card. Without a `uid` there is only a request to sign
 * in.
 */
import { type ReactNode, useEffect, useState } from "react";
import { formatCount } from "../../../core/numbers";
import { useI18n } from "../../../i18n/I18nProvider";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Chip, Message } from "../../../shell/kit/Card";
import { Amount } from "./Amount";
import { ConfirmDialog } from "./ConfirmDialog";
import styles from "./DiamondStoreCard.module.css";
import { COINS_PER_EXCHANGE_BUNDLE, EXCHANGE_BUNDLE_DIAMONDS, exchangeDiamonds } from "./exchange";
import { type Outcome, readWallet, useWallet, walletOf } from "./wallet";

/**
 * Built once and used in both the tile and the dialog. `Amount` looks up its own translation when
 * it renders, so these constants hold no fixed language.
 */
const SPENT = <Amount currency="diamonds" value={EXCHANGE_BUNDLE_DIAMONDS} />;
const GRANTED = <Amount currency="coins" value={COINS_PER_EXCHANGE_BUNDLE} />;

/** The player's diamonds, and their exchange for coins. */
export function DiamondStoreCard({ uid }: { uid: string | null }): ReactNode {
  const { t } = useI18n();
  if (uid) return <Store uid={uid} />;
  return (
    <p className={`${styles.card} ${styles.signedOut}`}>
      <Icon name="diamond" className={styles.icon} />
      {t("shop.signInDiamonds")}
    </p>
  );
}

/**
 * Kept apart from the card so that the wallet hooks run only with a real `uid`.
 */
function Store({ uid }: { uid: string }): ReactNode {
  const { t } = useI18n();
  const wallet = useWallet(uid);
  const [asking, setAsking] = useState(false);
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  /** The row that was held when a reading failed. The message stands until another row comes. */
  const [stale, setStale] = useState<typeof wallet | undefined>();

  useEffect(() => {
    const read = async (): Promise<void> => {
      // The row is taken after the failed reading, so it is the one on display at that moment. Any
      // later row is a different object and ends the match with `stale`.
      if (!(await readWallet())) setStale(walletOf(uid));
    };
    void read();
    window.addEventListener("focus", read);
    // Removes the same function that was added; otherwise each change of `uid` would leave another
    // listener reading for the old account.
    return () => window.removeEventListener("focus", read);
  }, [uid]);

  function ask(): void {
    // The former result would otherwise remain on the card behind the new question.
    setOutcome(null);
    setAsking(true);
  }

  async function exchange(): Promise<void> {
    setOutcome(await exchangeDiamonds(uid));
    // Closes after a refusal as well, since the reason is shown on the card and not in the dialog.
    setAsking(false);
  }

  const balance = wallet?.diamonds ?? null;
  const enough = balance !== null && balance >= EXCHANGE_BUNDLE_DIAMONDS;
  // 250 diamonds leave 150. Should the balance fall to 40 while the dialog is open, this gives 0
  // and not -60, and `enough` disables the confirmation.
  const after = balance === null ? null : Math.max(0, balance - EXCHANGE_BUNDLE_DIAMONDS);
  const rate = `${EXCHANGE_BUNDLE_DIAMONDS} → ${formatCount(COINS_PER_EXCHANGE_BUNDLE)}`;
  // The result of an exchange takes precedence over a failed reading. `stale` starts as undefined,
  // so a wallet that is still null does not count as failed.
  const line = outcome ?? (stale === wallet ? { ok: false, text: t("shop.walletError") } : null);
  return (
    <section className={styles.card}>
      <div className={styles.head}>
        <h3>
          <Icon name="diamond" className={styles.icon} />
          {t("shop.diamonds.store")}
        </h3>
        <Chip>
          <Amount currency="diamonds" value={balance} />
        </Chip>
      </div>
      <div className={styles.tile}>
        <span dir="ltr" className={styles.rate}>
          <span className={styles.from}>
            <Icon name="diamond" />→
          </span>
          {GRANTED}
        </span>
        <Button
          kind="gold"
          size="small"
          disabled={!enough}
          title={enough ? t("shop.exchange.hint") : t("shop.exchange.need", { n: EXCHANGE_BUNDLE_DIAMONDS })}
          aria-label={`${t("shop.exchange.title")}: ${rate}`}
          onClick={ask}
        >
          {SPENT}
        </Button>
      </div>
      <div className={styles.line}>
        <Message tone={line?.ok ? "good" : "bad"}>{line?.text}</Message>
      </div>
      {asking && (
        <ConfirmDialog
          title={t("shop.exchange.title")}
          picture={
            <p dir="ltr" className={styles.trade}>
              {SPENT}→{GRANTED}
            </p>
          }
          summary={[
            { label: t("shop.exchange.spend"), value: SPENT },
            { label: t("shop.exchange.get"), value: GRANTED },
            { label: t("shop.balance"), value: <Amount currency="diamonds" value={balance} /> },
            { label: t("shop.after"), value: <Amount currency="diamonds" value={after} /> },
          ]}
          confirmKey="shop.exchange.confirm"
          busyKey="shop.exchange.busy"
          disabled={!enough}
          onConfirm={exchange}
          onCancel={() => setAsking(false)}
        />
      )}
    </section>
  );
}
