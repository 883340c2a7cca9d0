/*
 * Lists the upgradable power-ups with their level, bonus and next price, and buys one level at a
 * time. The wallet row decides what appears: a notice while it is missing, a locked notice below
 * the required stars, and otherwise the balances and rows. A row asks for its next level through
 * `upgrade`, which leaves the result in the outcome line. Levels and balances are taken from the
 * wallet and not kept here, so they change when the wallet does.
 */
import { type CSSProperties, type ReactNode, useEffect, useState } from "react";
import { useStore } from "../../../core/store";
import { POWER_UPS, type PowerUpKind } from "../../../core/tuning";
import {
  MAX_UPGRADE_LEVEL,
  sanitizeUpgradeLevels,
  UPGRADABLE_POWERUPS,
  upgradeBonus,
  upgradeCurrency,
  upgradePrice,
} from "../../../data/player/powerups";
import { countStars } from "../../../data/player/progress";
import { useI18n } from "../../../i18n/I18nProvider";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Chip } from "../../../shell/kit/Card";
import { LtrText } from "../../../shell/kit/LtrText";
import { PanelNotice } from "../../PanelNotice";
import { Amount } from "./Amount";
import { OutcomeLine } from "./OutcomeLine";
import styles from "./PowerUpsTab.module.css";
import { POWERUPS_UNLOCK_STARS, upgradePowerUp, upgrading } from "./upgrades";
import { type Outcome, readWallet, useWallet } from "./wallet";

/**
 * Starts at 1 because a pip is lit when its number is at most the level: level 2 lights pips 1 and
 * 2, level 0 none.
 */
const LEVELS = Array.from({ length: MAX_UPGRADE_LEVEL }, (_, index) => index + 1);

export function PowerUpsTab({ uid }: { uid: string }): ReactNode {
  const { t } = useI18n();
  const wallet = useWallet(uid);
  const [loading, setLoading] = useState(true);
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  useEffect(() => {
    // The answer itself is ignored. Once the reading has ended, a wallet that is still missing is
    // what marks the failure.
    void readWallet().then(() => setLoading(false));
  }, []);

  async function upgrade(kind: PowerUpKind, level: number): Promise<void> {
    setOutcome(null);
    const result = await upgradePowerUp(uid, kind, level);
    // A result without text leaves the line empty, as it was cleared before the call.
    if (result.text) setOutcome(result);
  }

  // A wallet that is already held is shown at once, even while the new reading runs. The early
  // returns come after the hooks, whose order must be the same in every render.
  if (!wallet) {
    return (
      <PanelNotice icon="bolt" state={loading ? "loading" : "failed"}>
        {t(loading ? "powerups.loading" : "shop.walletError")}
      </PanelNotice>
    );
  }
  const stars = countStars(wallet.campaign_stars);
  // Exactly the required number of stars is enough to unlock.
  if (stars < POWERUPS_UNLOCK_STARS) return <Locked stars={stars} />;

  // The stored levels are sanitized before use, and a kind without an entry counts as level 0 in
  // its row.
  const levels = sanitizeUpgradeLevels(wallet.powerup_levels);
  return (
    <>
      <div className={styles.chips}>
        <Chip>
          <Amount currency="coins" value={wallet.coins} />
        </Chip>
        <Chip>
          <Amount currency="diamonds" value={wallet.diamonds} />
        </Chip>
        <Chip icon="star">{stars}</Chip>
      </div>
      <OutcomeLine outcome={outcome} />
      <ul className={styles.rows}>
        {UPGRADABLE_POWERUPS.map((kind) => (
          <Row
            key={kind}
            kind={kind}
            level={levels[kind] ?? 0}
            balance={wallet[upgradeCurrency(kind)]}
            onUpgrade={upgrade}
          />
        ))}
      </ul>
    </>
  );
}

function Locked({ stars }: { stars: number }): ReactNode {
  const { t } = useI18n();
  const n = POWERUPS_UNLOCK_STARS;
  return (
    <PanelNotice
      icon="lock"
      title={t("powerups.lockedTitle", { n })}
      below={
        <Chip icon="star">
          <LtrText>
            {stars} / {n}
          </LtrText>
        </Chip>
      }
    >
      {t("powerups.lockedBody", { n })}
    </PanelNotice>
  );
}

interface RowProps {
  kind: PowerUpKind;
  level: number;
  /**
   * In the currency of this kind's upgrade, which need not be the same for each row.
   */
  balance: number;
  /**
   * `level` is the level to reach, one above the row's own.
   */
  onUpgrade(kind: PowerUpKind, level: number): void;
}

function Row({ kind, level, balance, onUpgrade }: RowProps): ReactNode {
  const { t } = useI18n();
  // Comes from a shared store and not from the row's state, so a running upgrade still shows as
  // busy after the tab is left and opened again. Other kinds stay usable meanwhile.
  const busy = useStore(upgrading).includes(kind);
  const { color, icon } = POWER_UPS[kind];
  const label = t(`powerup.${kind}.label`);
  const maxed = level >= MAX_UPGRADE_LEVEL;
  // Worked out at the top level too, but used only by the button, which is then replaced by the
  // MAX chip.
  const price = upgradePrice(kind, level + 1);
  // Takes the level as an argument so that the current and the next bonus are written alike, with
  // one decimal: 2 becomes "2.0".
  const bonus = (at: number): string => t("powerups.seconds", { n: upgradeBonus(at, kind).toFixed(1) });
  return (
    <li className={styles.row} style={{ "--tint": color } as CSSProperties}>
      <span aria-hidden className={styles.icon}>
        {icon}
      </span>
      <div className={styles.facts}>
        <h3>{label}</h3>
        <p className={styles.level}>
          <span aria-hidden className={styles.pips}>
            {LEVELS.map((pip) => (
              <i key={pip} data-lit={pip <= level} />
            ))}
          </span>
          {t("powerups.level", { n: level, max: MAX_UPGRADE_LEVEL })}
        </p>
        <p className={styles.bonus}>
          <bdi>{bonus(level)}</bdi>
          {!maxed && (
            <b>
              <Icon name="next" className={styles.arrow} />
              <bdi>{bonus(level + 1)}</bdi>
            </b>
          )}
        </p>
        {kind === "DASH" && <p>{t("powerups.dashHint")}</p>}
      </div>
      {maxed ? (
        <Chip tone="gold" icon="crown">
          MAX
        </Chip>
      ) : (
        <Button
          kind="go"
          size="small"
          busy={busy}
          disabled={balance < price && !busy}
          aria-label={`${t("powerups.upgrade")} ${label}`}
          onClick={() => onUpgrade(kind, level + 1)}
        >
          {busy ? "…" : <Amount currency={upgradeCurrency(kind)} value={price} />}
        </Button>
      )}
    </li>
  );
}
