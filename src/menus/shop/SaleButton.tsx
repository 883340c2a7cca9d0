/*
 * Shows a countdown button for the featured sale and renders nothing when there is none or its
 * time is up.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { useTicker } from "../../shell/kit/useVisibleInterval";
import { formatHms } from "../daily/countdown";
import { SALE_ICON_ART } from "../hub/art/topArt";
import { TopButton } from "../hub/TopButton";
import { useShopSales } from "./sales/salesStore";

/** Calls from the menu's top bar for as long as the deal of the day runs. */
export function SaleButton({ onOpen }: { onOpen(): void }): ReactNode {
  const { t } = useI18n();
  const { featured, serverNow } = useShopSales();
  // The tick renders the button again each second; null is passed when there is nothing to count.
  useTicker(featured ? 1000 : null);
  // Measured on the server's clock and rounded down: 90.5 seconds left show as 90, and the last
  // half second already hides the button.
  const seconds = featured ? Math.floor((Date.parse(featured.ends_at) - serverNow()) / 1000) : 0;
  if (!featured || seconds <= 0) return null;
  return (
    <TopButton
      icon={SALE_ICON_ART}
      label={t("sale.open", { n: featured.pct })}
      badge={`-${featured.pct}%`}
      caption={formatHms(seconds)}
      onClick={onOpen}
    />
  );
}
