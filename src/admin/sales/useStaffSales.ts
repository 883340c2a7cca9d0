import { useEffect, useState } from "react";
import { useStore } from "../../core/store";
import { refreshShopSales, type ShopSalesState } from "../../menus/shop/sales/salesStore";
import { messageOf } from "../calls";
import { type Desk, isBusy, whileBusy } from "../desk/desk";
import { loadAuditPage } from "../desk/loading";
import { adminListSales } from "./saleCalls";

export interface StaffSales extends ShopSalesState {
  busy: boolean;
  error: string;
  success: string;
  /** Makes a change, then reads again all that shows it: this list, the log, and this device's shop. */
  runSaleAction(call: () => Promise<unknown>, success: string): Promise<void>;
}

export function useStaffSales(desk: Desk): StaffSales {
  const [list, setList] = useState<ShopSalesState>({ now: "", sets: [], sales: [] });
  const [error, setError] = useState("");
  const [success, setSuccess] = useState("");
  const busy = isBusy(useStore(desk));

  useEffect(() => {
    adminListSales().then(setList, (failure) => setError(messageOf(failure, "Could not load the sales")));
  }, []);

  const runSaleAction = (call: () => Promise<unknown>, done: string): Promise<void> =>
    whileBusy(desk, async () => {
      setError("");
      setSuccess("");
      try {
        await call();
        setSuccess(done);
      } catch (failure) {
        setError(messageOf(failure, "Failed"));
      }
      void refreshShopSales();
      // After a refusal too, as the list may have been out of date. A failure here goes to the notice, and so leaves
      // the words above.
      await Promise.all([adminListSales().then(setList), loadAuditPage(desk, false)]);
    });

  return { ...list, busy, error, success, runSaleAction };
}
