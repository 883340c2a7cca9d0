/*
 * Puts together a new set from the pieces of one collection, and lists the existing sets with a
 * button to remove those that aren't built in. The collection and its three picks sit in one state
 * object, so changing the collection replaces them together and no piece of the former one is
 * left. Saving and removing both run through `shop.runSaleAction`, and the list is read from
 * `shop.sets`.
 */
import { type ReactNode, useState } from "react";
import { HatIcon } from "../../menus/shop/HatIcon";
import type { ShopSet } from "../../menus/shop/sales/salesStore";
import { Button } from "../../shell/kit/Button";
import { Choice } from "../kit/Choice";
import { Controls, Note, Panel, Row, Rows } from "../kit/Panel";
import styles from "./ShopSalesTab.module.css";
import { adminDeleteSet, adminSaveSet } from "./saleCalls";
import { SET_CATEGORIES, saleCollections, setLabel } from "./saleFacts";
import type { StaffSales } from "./useStaffSales";

/**
 * Worked out once, when the module loads. `firstPicks` needs at least one collection, with at
 * least one item in each of the three lists.
 */
const COLLECTIONS = saleCollections();

/** A collection with the first of its hats, glasses and shirts picked. */
function firstPicks(id: string) {
  // An unknown id falls back to the first collection.
  const collection = COLLECTIONS.find((each) => each.id === id) ?? COLLECTIONS[0];
  const { hats, glasses, shirts } = collection;
  // The keys are the category names, so that the editor can use one `category` for both
  // `picks[category]` and `collection[category]`.
  return { collection, hats: hats[0].id, glasses: glasses[0].id, shirts: shirts[0].id };
}

function SetRow({ shop, set }: { shop: StaffSales; set: ShopSet }): ReactNode {
  // False for a built-in set, whose row then has nothing at its end.
  const removeButton = !set.builtin && (
    <Button
      kind="danger"
      size="small"
      busy={shop.busy}
      onClick={() => shop.runSaleAction(() => adminDeleteSet(set.id), "Set removed")}
    >
      REMOVE
    </Button>
  );
  return (
    <Row end={removeButton}>
      <div className={styles.beside}>
        <HatIcon id={set.hat} size={26} />
        {setLabel(set)}
      </div>
    </Row>
  );
}

export function SetEditor({ shop }: { shop: StaffSales }): ReactNode {
  // Given as a function, so the lookup runs for the first render only.
  const [picks, setPicks] = useState(() => firstPicks("cool"));
  const { collection, hats, glasses, shirts } = picks;
  // The picks have plural keys and the call takes singular ones, so `hats` becomes `hat` and
  // `shirts` becomes `shirt`.
  const save = (): Promise<unknown> =>
    adminSaveSet({ collection: collection.id, hat: hats, glasses, shirt: shirts });
  // Picking one piece copies the rest of `picks`, so the collection and the other two pieces stay.
  return (
    <Panel title="SETS" icon="cards">
      <Note>
        A set is a hat, glasses and a shirt of ONE collection. The world sets are built in; make more from a
        collection with many items (Cool, Live, Halloween).
      </Note>
      <Controls>
        <Choice
          label="COLLECTION"
          value={collection.id}
          options={COLLECTIONS.map(({ id }) => ({ id, name: id.toUpperCase() }))}
          onPick={(id) => setPicks(firstPicks(id))}
        />
        {SET_CATEGORIES.map((category) => (
          <Choice
            key={category}
            label={category.toUpperCase()}
            value={picks[category]}
            options={collection[category]}
            onPick={(id) => setPicks({ ...picks, [category]: id })}
          />
        ))}
      </Controls>
      <Button kind="go" size="small" busy={shop.busy} onClick={() => shop.runSaleAction(save, "Set saved")}>
        SAVE SET
      </Button>
      <Rows>
        {shop.sets.map((set) => (
          <SetRow key={set.id} shop={shop} set={set} />
        ))}
      </Rows>
    </Panel>
  );
}
