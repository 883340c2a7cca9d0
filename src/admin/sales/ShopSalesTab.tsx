/*
 * Shows the sale form, the sales and the set editor under a shared line of messages.
 * `useStaffSales` is called once here and its result passed to all three, so they work on the same
 * sales, sets, busy flag and messages.
 */
import type { ReactNode } from "react";
import { Message } from "../../shell/kit/Card";
import type { Desk } from "../desk/desk";
import { NewSaleForm } from "./NewSaleForm";
import { SaleList } from "./SaleList";
import { SetEditor } from "./SetEditor";
import styles from "./ShopSalesTab.module.css";
import { useStaffSales } from "./useStaffSales";

export function ShopSalesTab({ desk }: { desk: Desk }): ReactNode {
  const shop = useStaffSales(desk);
  return (
    <div>
      <div className={styles.messages}>
        <Message>{shop.error}</Message>
        <Message tone="good">{shop.success}</Message>
      </div>
      <div className={styles.panels}>
        <NewSaleForm shop={shop} />
        <SaleList shop={shop} />
        <SetEditor shop={shop} />
      </div>
    </div>
  );
}
