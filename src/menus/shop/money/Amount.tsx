import type { ReactNode } from "react";
import { formatCount } from "../../../core/numbers";
import type { Currency } from "../../../data/catalogue/items";
import { useI18n } from "../../../i18n/I18nProvider";
import { Icon } from "../../../shell/icons/Icon";
import styles from "./Amount.module.css";

interface AmountProps {
  currency: Currency;
  /** Null for a balance that is not read yet. */
  value: number | null;
  /** The price without a sale; struck through where it is higher. */
  base?: number;
}

/** Coins or diamonds: a price or a balance. */
export function Amount({ currency, value, base = 0 }: AmountProps): ReactNode {
  const { t } = useI18n();
  const coins = currency === "coins";
  const n = value === null ? "—" : formatCount(value);
  return (
    <span
      role="img"
      dir="ltr"
      aria-label={t(coins ? "common.coinsAria" : "diamonds.chipAria", { n })}
      className={styles.amount}
    >
      {value !== null && base > value && <s>{formatCount(base)}</s>}
      <span>
        <Icon name={coins ? "coin" : "diamond"} className={styles.icon} />
        {n}
      </span>
    </span>
  );
}
