/*
 * Asks the player to confirm the purchase of a set, with a picture of the player wearing it. The
 * pieces are worked out from the save and the sales at each render, their unowned prices are
 * summed by currency, and each sum is set against the matching balance. Those same sums go to the
 * parent on confirmation.
 */
import type { ReactNode } from "react";
import type { PlayerSave } from "../../../data/types";
import { useI18n } from "../../../i18n/I18nProvider";
import { CharacterPreview } from "../../../shell/portraits/CharacterPreview";
import { Amount } from "../money/Amount";
import { ConfirmDialog } from "../money/ConfirmDialog";
import type { Outcome } from "../money/wallet";
import { type SaleTotal, saleLook, saleTotals, setPieces } from "./deals";
import { saleSetName } from "./saleSetName";
import type { ShopSalesView, ShopSet } from "./salesStore";
import { Totals } from "./Totals";

interface SetDialogProps {
  set: ShopSet;
  save: PlayerSave;
  sales: ShopSalesView;
  /** Null until they are read. */
  diamonds: number | null;
  /**
   * This and onCancel pass untouched to ConfirmDialog through the rest props.
   */
  outcome: Outcome | null;
  /** Buys for the prices that the dialog shows. */
  onConfirm(totals: SaleTotal[]): Promise<void>;
  onCancel(): void;
}

export function SetDialog({ set, save, sales, diamonds, onConfirm, ...rest }: SetDialogProps): ReactNode {
  const { t } = useI18n();
  const pieces = setPieces(save, set, sales);
  const totals = saleTotals(pieces);
  // One balance line for each currency that is due, so a set priced in coins alone shows no
  // diamonds.
  const balances = totals.map(({ currency, price }) => {
    const balance = currency === "coins" ? save.coins : diamonds;
    // A balance not yet read is not called short: 38 diamonds due against null leaves the button
    // enabled, against 20 disables it.
    return {
      label: t("shop.balance"),
      value: <Amount currency={currency} value={balance} />,
      short: balance !== null && balance < price,
    };
  });
  return (
    <ConfirmDialog
      title={t("sales.confirmTitle", { name: saleSetName(set, t) })}
      picture={<CharacterPreview {...saleLook(save, pieces)} size={170} scale={1.9} />}
      summary={[{ label: t("sales.youPay"), value: <Totals totals={totals} /> }, ...balances]}
      disabled={balances.some(({ short }) => short)}
      onConfirm={() => onConfirm(totals)}
      {...rest}
    />
  );
}
