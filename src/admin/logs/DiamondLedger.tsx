/*
 * Shows the selected player's diamond entries in the order the desk holds them, each with its
 * signed amount, the balance after it and its time. The entries and the flag for further pages are
 * both read from the desk store, so the panel is drawn again when `loadLedgerPage` changes them.
 */
import type { ReactNode } from "react";
import { useStore } from "../../core/store";
import type { Desk } from "../desk/desk";
import { loadLedgerPage } from "../desk/loading";
import { localTime } from "../kit/localTime";
import { Diamond, Note, Panel, Row, Rows } from "../kit/Panel";
import styles from "./DiamondLedger.module.css";
import { LoadMore } from "./LoadMore";

/** Every diamond that the selected player got or spent. */
export function DiamondLedger({ desk }: { desk: Desk }): ReactNode {
  const { selected, ledgerMore } = useStore(desk);
  // Without a player there is no panel at all, and the code below can rely on `selected`.
  if (!selected) return null;
  // An amount of -20 is printed as it is, 20 becomes "+20", and 0 counts as got.
  return (
    <Panel title={`DIAMOND LEDGER · ${selected.profile.username}`} icon="diamond">
      <Rows empty="No Diamond movements yet.">
        {selected.ledger.map(({ id, entry_type, amount, balance_after, note, created_at }) => (
          <Row key={id} end={<Note>{localTime(created_at)}</Note>}>
            <b>{entry_type.replaceAll("_", " ").toUpperCase()}</b>{" "}
            <b className={amount < 0 ? styles.spent : styles.got}>{amount < 0 ? amount : `+${amount}`}</b>{" "}
            <Diamond /> → {balance_after}
            {note && ` · ${note}`}
          </Row>
        ))}
      </Rows>
      {ledgerMore && <LoadMore desk={desk} load={() => loadLedgerPage(desk)} />}
    </Panel>
  );
}
