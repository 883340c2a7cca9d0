/*
 * Fills the general confirmation dialog for one shop item, with the look as its picture and the
 * price, the balance and what remains as its summary. The outcome and both callbacks pass through
 * unchanged, so the caller does the buying.
 */
import type { ReactNode } from "react";
import type { CharacterLook } from "../../../data/types";
import { useI18n } from "../../../i18n/I18nProvider";
import { CharacterPreview } from "../../../shell/portraits/CharacterPreview";
import type { ShopItem } from "../shopItem";
import { Amount } from "./Amount";
import { ConfirmDialog } from "./ConfirmDialog";
import type { Outcome } from "./wallet";

interface PurchaseDialogProps {
  item: ShopItem;
  look: CharacterLook;
  /** In the item's currency; null until it is read. */
  balance: number | null;
  outcome: Outcome | null;
  onConfirm(): Promise<void>;
  onCancel(): void;
}

export function PurchaseDialog({ item, look, balance, ...rest }: PurchaseDialogProps): ReactNode {
  const { t } = useI18n();
  // An owned item costs nothing here: with a balance of 300 and a price of 120, 180 remain, but
  // 300 if it is owned.
  const price = item.owned ? 0 : item.price;
  // Null is passed on so that an unread balance shows as a dash and not as 0.
  const amount = (value: number | null): ReactNode => <Amount currency={item.currency} value={value} />;
  return (
    <ConfirmDialog
      title={t("shop.buy.title", { name: item.name.toUpperCase() })}
      picture={<CharacterPreview {...look} size={180} scale={2} />}
      summary={[
        { label: t("shop.price"), value: amount(price) },
        { label: t("shop.balance"), value: amount(balance) },
        { label: t("shop.after"), value: amount(balance === null ? null : Math.max(0, balance - price)) },
      ]}
      disabled={balance === null}
      {...rest}
    />
  );
}
