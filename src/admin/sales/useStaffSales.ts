import { useCallback, useEffect, useState } from "react";
import { refreshShopSales, type ShopSalesState } from "../../menus/shop/sales/salesStore";
import { messageOf } from "../calls";
import { adminListSales } from "./saleCalls";

export interface StaffSales extends ShopSalesState {
  busy: boolean;
  error: string;
  success: string;
  /** Makes a change, then reads the list again, here and for this device's shop. */
  runSaleAction(call: () => Promise<unknown>, success: string): Promise<void>;
}

export function useStaffSales(): StaffSales {
  const [list, setList] = useState<ShopSalesState>({ now: "", sets: [], sales: [] });
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState("");
  const [success, setSuccess] = useState("");

  const load = useCallback(
    () =>
      adminListSales().then(setList, (failure) => setError(messageOf(failure, "Could not load the sales"))),
    [],
  );
  useEffect(() => void load(), [load]);

  async function runSaleAction(call: () => Promise<unknown>, done: string): Promise<void> {
    setBusy(true);
    setError("");
    setSuccess("");
    try {
      await call();
      setSuccess(done);
      await load();
      void refreshShopSales();
    } catch (failure) {
      setError(messageOf(failure, "Failed"));
    }
    setBusy(false);
  }

  return { ...list, busy, error, success, runSaleAction };
}
