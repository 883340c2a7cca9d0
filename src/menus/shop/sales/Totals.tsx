import type { ReactNode } from "react";
import { Amount } from "../money/Amount";
import type { SaleTotal } from "./deals";
import styles from "./SalesTab.module.css";

/** The old and the new price in each currency that is due. */
export function Totals({ totals }: { totals: SaleTotal[] }): ReactNode {
  return (
    <span dir="ltr" className={styles.totals}>
      {totals.map(({ currency, base, price }) => (
        <Amount key={currency} currency={currency} base={base} value={price} />
      ))}
    </span>
  );
}
