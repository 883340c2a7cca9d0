/*
 * Turns the time left until a sale's end into a short translated text, and draws it again on a
 * 30-second ticker.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import type { Translator } from "../../../i18n/translate";
import { useTicker } from "../../../shell/kit/useVisibleInterval";
import type { ShopSale, ShopSalesView } from "./salesStore";

function endsIn(ms: number, t: Translator): string {
  // The last minute, and a time already past, both show as 1 minute.
  const minutes = Math.max(1, Math.floor(ms / 60_000));
  // 90,000,000 ms are 1500 minutes, which gives 1 day, 1 hour and 0 minutes; the largest unit
  // above zero picks the text.
  const left = { d: Math.floor(minutes / 1440), h: Math.floor(minutes / 60) % 24, m: minutes % 60 };
  if (left.d > 0) return t("sales.endsDays", left);
  return t(left.h > 0 ? "sales.endsHours" : "sales.endsMinutes", left);
}

/** How long a sale still runs, by the server's clock. */
export function SaleCountdown({ sale, sales }: { sale: ShopSale; sales: ShopSalesView }): ReactNode {
  const { t } = useI18n();
  useTicker(30_000);
  return `⏰ ${endsIn(Date.parse(sale.ends_at) - sales.serverNow(), t)}`;
}
