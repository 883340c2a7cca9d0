/*
 * Offers a picker and a grant button for hats, shirts and glasses, and passes the picked id with
 * its kind to `grantAction`. Each picker keeps its own choice in local state. The busy flag is
 * read once from the desk and handed to all three, so a running action shows on every button.
 */
import { type ReactNode, useState } from "react";
import { useStore } from "../../core/store";
import { CATALOGUE, type CatalogueItem } from "../../data/catalogue/items";
import { Button } from "../../shell/kit/Button";
import { grantAction } from "../desk/changes";
import { type Desk, isBusy } from "../desk/desk";
import { Choice } from "../kit/Choice";
import { Controls, Panel } from "../kit/Panel";
import styles from "./CosmeticsTab.module.css";

/**
 * `kind` goes to `grantAction` unchanged and is the React key too, so it must differ in each
 * entry. `as const` keeps the kinds as literal types.
 */
const PICKERS = [
  { kind: "hat", title: "GRANT HAT", items: CATALOGUE.hats },
  { kind: "shirt", title: "GRANT SHIRT", items: CATALOGUE.shirts },
  { kind: "glasses", title: "GRANT GLASSES", items: CATALOGUE.glasses },
] as const;

interface GrantPickerProps {
  title: string;
  items: readonly CatalogueItem[];
  busy: boolean;
  onGrant(itemId: string): void;
}

function GrantPicker({ title, items, busy, onGrant }: GrantPickerProps): ReactNode {
  // Starts on the first item, so `items` must not be empty. The initial value counts on the first
  // render only.
  const [itemId, setItemId] = useState(items[0].id);
  return (
    <div className={styles.picker}>
      <Choice label={title} value={itemId} options={items} onPick={setItemId} />
      <Button kind="go" size="small" aria-label={title} busy={busy} onClick={() => onGrant(itemId)}>
        GRANT
      </Button>
    </div>
  );
}

export function CosmeticsTab({ desk }: { desk: Desk }): ReactNode {
  const busy = isBusy(useStore(desk));
  return (
    <Panel title="COSMETICS" icon="shirt">
      <Controls>
        {PICKERS.map(({ kind, title, items }) => (
          <GrantPicker
            key={kind}
            title={title}
            items={items}
            busy={busy}
            onGrant={(itemId) => grantAction(desk, kind, { itemId })}
          />
        ))}
      </Controls>
    </Panel>
  );
}
