/*
 * Collects a sale of a whole set or of one item, previews its prices and creates it. The fields
 * are local state, while the sets, the busy flag and `runSaleAction` come from the `shop` shared
 * with the other panels. `target` decides whether the set or the item counts: `onSale` turns that
 * choice into preview rows, and `create` turns it into the request. `create` is only handed over
 * on a click, and `runSaleAction` is given the success text with it.
 */
import { type ReactNode, useState } from "react";
import { DAY_MS } from "../../core/clock";
import { findItem, itemCurrency } from "../../data/catalogue/items";
import { HatIcon } from "../../menus/shop/HatIcon";
import { salePrice } from "../../menus/shop/sales/salePrice";
import { setItems } from "../../menus/shop/sales/salesStore";
import type { WearableCategory } from "../../menus/shop/wardrobe";
import { Button } from "../../shell/kit/Button";
import { Field } from "../../shell/kit/Field";
import { Choice } from "../kit/Choice";
import { Panel, Row, Rows } from "../kit/Panel";
import styles from "./ShopSalesTab.module.css";
import { adminCreateSale } from "./saleCalls";
import { itemName, localDateTimeInput, pricedItems, SET_CATEGORIES, setLabel } from "./saleFacts";
import type { StaffSales } from "./useStaffSales";

type SaleTarget = "set" | WearableCategory;

/**
 * Sets the order of the buttons: "set" first, then the categories.
 */
const TARGETS: readonly SaleTarget[] = ["set", ...SET_CATEGORIES];
const QUICK_DAYS = [1, 3, 7];

/**
 * Reads the clock once for both ends, so they lie exactly `days` times `DAY_MS` apart before they
 * become texts for the `datetime-local` fields.
 */
function fromNow(days: number): { starts: string; ends: string } {
  const now = Date.now();
  return { starts: localDateTimeInput(now), ends: localDateTimeInput(now + days * DAY_MS) };
}

function PreviewRow({
  category,
  id,
  pct,
}: {
  category: WearableCategory;
  id: string;
  pct: number;
}): ReactNode {
  // An id that the catalogue doesn't know, such as the empty one, is previewed at a price of 0
  // instead of throwing.
  const price = findItem(category, id)?.price ?? 0;
  return (
    <Row>
      <div className={styles.beside}>
        {category === "hats" ? (
          <HatIcon id={id} size={28} />
        ) : (
          <span className={styles.emoji}>{category === "glasses" ? "🕶️" : "👕"}</span>
        )}
        <span>
          <b>{itemName(category, id)}</b> <s>{price}</s> → <b>{salePrice(price, pct)}</b>{" "}
          {itemCurrency(category, id)}
        </span>
      </div>
    </Row>
  );
}

export function NewSaleForm({ shop }: { shop: StaffSales }): ReactNode {
  const [target, setTarget] = useState<SaleTarget>("set");
  const [setId, setSetId] = useState("set-pirate");
  // Empty means that no item is picked, which disables the button for an item sale.
  const [itemId, setItemId] = useState("");
  const [pct, setPct] = useState(30);
  // Passed as a function, so the clock is read when the form first appears and not on each render.
  // The default runs for three days.
  const [times, setTimes] = useState(() => fromNow(3));
  const [featured, setFeatured] = useState(true);

  // The chosen set may have been removed; the field then shows the first.
  const set = shop.sets.find(({ id }) => id === setId) ?? shop.sets.at(0);
  // One row for an item, the pieces of the set for a set, and none if the shop has no sets. The
  // rows are keyed by category, so each category may occur once at most.
  const onSale = target !== "set" ? [{ category: target, id: itemId }] : set ? setItems(set) : [];

  function pickTarget(next: SaleTarget): void {
    setTarget(next);
    // An id from the former category would not fit the new list, so the first priced item replaces
    // it; without any, the id is empty. Going back to "set" leaves `setId` alone, and the earlier
    // set is shown again.
    if (next !== "set") setItemId(pricedItems(next).at(0)?.id ?? "");
  }

  // Sends either a set or a category with an item, never both. The id comes from `set`, not from
  // `setId`, so that the sale is made for the set on view even after the chosen one was removed.
  const create = (): Promise<unknown> =>
    adminCreateSale({
      ...(target === "set" ? { setId: set?.id ?? setId } : { category: target, itemId }),
      pct,
      // A text without a zone is read on the viewer's clock.
      startsAt: new Date(times.starts).toISOString(),
      endsAt: new Date(times.ends).toISOString(),
      featured,
    });

  // The discount moves in steps of 5 from 5 to 90, and the preview follows it at once. Editing one
  // time copies the other from `times`, whereas a quick button replaces both: pressed at noon on
  // the 1st, the one for 7 days ends on the 8th.
  return (
    <Panel title="NEW SALE" icon="ticket">
      <div className={styles.line}>
        {TARGETS.map((each) => (
          <Button
            key={each}
            kind={each === target ? "gold" : "plain"}
            size="small"
            aria-pressed={each === target}
            onClick={() => pickTarget(each)}
          >
            {each === "set" ? "SET (HAT + GLASSES + SHIRT)" : each.toUpperCase()}
          </Button>
        ))}
      </div>
      {target === "set" ? (
        <Choice
          label="SET"
          value={set?.id ?? setId}
          options={shop.sets.map((each) => ({ id: each.id, name: setLabel(each) }))}
          onPick={setSetId}
        />
      ) : (
        <Choice
          label={target.toUpperCase()}
          value={itemId}
          options={pricedItems(target).map(({ id, name, price }) => ({
            id,
            name: `${name} (${price} ${itemCurrency(target, id)})`,
          }))}
          onPick={setItemId}
        />
      )}
      <label className={styles.discount}>
        DISCOUNT: {pct}%
        <input
          type="range"
          min={5}
          max={90}
          step={5}
          value={pct}
          onChange={(event) => setPct(event.target.valueAsNumber)}
        />
      </label>
      <div className={styles.times}>
        {(["starts", "ends"] as const).map((which) => (
          <Field
            key={which}
            label={which.toUpperCase()}
            type="datetime-local"
            value={times[which]}
            onChange={(event) => setTimes({ ...times, [which]: event.target.value })}
          />
        ))}
      </div>
      <div className={styles.line}>
        {QUICK_DAYS.map((days) => (
          <Button key={days} kind="plain" size="small" onClick={() => setTimes(fromNow(days))}>
            {`NOW → ${days} ${days > 1 ? "DAYS" : "DAY"}`}
          </Button>
        ))}
      </div>
      <label className={styles.beside}>
        <input type="checkbox" checked={featured} onChange={() => setFeatured(!featured)} />
        SHOW AS "DEAL OF THE DAY" ON TOP OF THE SALES TAB
      </label>
      <Rows>
        {onSale.map((item) => (
          <PreviewRow key={item.category} {...item} pct={pct} />
        ))}
      </Rows>
      <Button
        kind="go"
        busy={shop.busy}
        disabled={target !== "set" && !itemId}
        onClick={() => shop.runSaleAction(create, "Sale saved")}
      >
        {shop.busy ? "SAVING..." : "SET SALE"}
      </Button>
    </Panel>
  );
}
