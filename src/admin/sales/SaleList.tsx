/*
 * Lists the shop's sales with their state, and offers to end those that aren't over. The state
 * isn't read from the sale but worked out for each row from the sale and `shop.now`. It then picks
 * the tag's tone, whether there is a button, and the button's word. Ending goes through
 * `shop.runSaleAction`, which gets a function to call rather than a running request.
 */
import type { ReactNode } from "react";
import type { ShopSale } from "../../menus/shop/sales/salesStore";
import { Button } from "../../shell/kit/Button";
import { localTime } from "../kit/localTime";
import { Note, Panel, Row, Rows, Tag } from "../kit/Panel";
import { adminEndSale } from "./saleCalls";
import { saleLabel, saleStatus } from "./saleFacts";
import type { StaffSales } from "./useStaffSales";

/**
 * Needs a tone for each state that `saleStatus` can give; `as const` keeps them as the literals
 * that `Tag` accepts.
 */
const STATUS_TONES = { RUNNING: "green", COMING: "sky", ENDED: "plain" } as const;

function SaleRow({ shop, sale }: { shop: StaffSales; sale: ShopSale }): ReactNode {
  // Every row uses the same `shop.now`, so all are judged at one moment.
  const status = saleStatus(sale, shop.now);
  // False for an ended sale, and `Row` then leaves its end out. CANCEL and END NOW make the same
  // call; only the wording differs.
  const endButton = status !== "ENDED" && (
    <Button
      kind="danger"
      size="small"
      busy={shop.busy}
      onClick={() => shop.runSaleAction(() => adminEndSale(sale.id), "Sale ended")}
    >
      {status === "COMING" ? "CANCEL" : "END NOW"}
    </Button>
  );
  return (
    <Row end={endButton}>
      <Tag tone={STATUS_TONES[status]}>{status}</Tag> <b>{saleLabel(sale, shop.sets)}</b> · {sale.pct}%
      {sale.featured && " · ★"}
      <Note>
        {localTime(sale.starts_at)} → {localTime(sale.ends_at)}
      </Note>
    </Row>
  );
}

export function SaleList({ shop }: { shop: StaffSales }): ReactNode {
  return (
    <Panel title="SALES" icon="clock">
      <Rows empty="No sales yet.">
        {shop.sales.map((sale) => (
          <SaleRow key={sale.id} shop={shop} sale={sale} />
        ))}
      </Rows>
    </Panel>
  );
}
