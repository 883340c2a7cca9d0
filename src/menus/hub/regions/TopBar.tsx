/*
 * Lays out the lobby's header: the player with level and XP, the daily buttons, the wallet and the
 * language picker. It holds no state of its own; the figures come from the save and the diamonds
 * prop, and presses on the player, the daily buttons, the sale and the plus go out through `open`
 * with the name of a panel.
 */
import type { ReactNode } from "react";
import { xpForLevel } from "../../../core/tuning";
import { useI18n } from "../../../i18n/I18nProvider";
import { Icon, stripLeadingEmoji } from "../../../shell/icons/Icon";
import { LanguagePicker } from "../../../shell/kit/LanguagePicker";
import { LtrText } from "../../../shell/kit/LtrText";
import { GiftButton, MissionsButton, PassButton } from "../../daily/DailyButtons";
import { SaleButton } from "../../shop/SaleButton";
import { compactNumber } from "../labels";
import type { PanelProps } from "../panelTypes";
import styles from "./TopBar.module.css";

interface TopBarProps extends Pick<PanelProps, "save" | "uid" | "open"> {
  /**
   * Comes beside the save, unlike the coins, which are read from it.
   */
  diamonds: number;
  className: string;
}

/** Who plays, what waits for them today, and what they can spend. */
export function TopBar({ save, uid, open, diamonds, className }: TopBarProps): ReactNode {
  const { t } = useI18n();
  const { username, level, xp, coins } = save;
  // The bar's width is the share of this need: 30 XP of 120 fill 25%. It is capped at 100%, so XP
  // beyond the need cannot push the bar out of its frame.
  const xpNeed = xpForLevel(level);
  // The bare level and the XP figures are hidden from screen readers, which get the level in words
  // from the visually hidden text instead. The wallet shows shortened numbers, but its labels
  // carry the full ones. The plus button stands outside the diamonds' role="img", because the
  // children of an image are not exposed as controls.
  return (
    <header className={`${styles.bar} ${className}`}>
      <button type="button" className={styles.player} onClick={() => open("profile")}>
        <span aria-hidden className={styles.level}>
          {level}
        </span>
        <span className={styles.who}>
          <span dir="auto" className={styles.name}>
            {username}
          </span>
          <span className={styles.xpBar}>
            <span style={{ width: `${Math.min(100, (xp * 100) / xpNeed)}%` }} />
          </span>
          <span aria-hidden dir="ltr" className={styles.xpText}>{`${xp}/${xpNeed} XP`}</span>
        </span>
        <span className="visually-hidden">
          {` · ${t("menu.level", { n: level })} · ${stripLeadingEmoji(t("menu.profile"))}`}
        </span>
      </button>

      <div className={styles.daily}>
        <GiftButton uid={uid} onOpen={() => open("gift")} />
        <PassButton uid={uid} onOpen={() => open("pass")} />
        <MissionsButton uid={uid} onOpen={() => open("missions")} />
      </div>

      <div className={styles.wallet}>
        <SaleButton onOpen={() => open("shop", { openSales: true })} />
        <span role="img" aria-label={t("common.coinsAria", { n: coins })} className={styles.chip}>
          <Icon name="coin" className={styles.currency} />
          <LtrText>{compactNumber(coins)}</LtrText>
        </span>
        <span className={styles.chip}>
          <span role="img" aria-label={t("diamonds.chipAria", { n: diamonds })} className={styles.balance}>
            <Icon name="diamond" className={styles.currency} />
            <LtrText>{compactNumber(diamonds)}</LtrText>
          </span>
          <button
            type="button"
            aria-label={t("diamonds.getMore")}
            className={styles.more}
            onClick={() => open("shop")}
          >
            +
          </button>
        </span>
      </div>

      <div className={styles.language}>
        <LanguagePicker globeOnly />
      </div>
    </header>
  );
}
