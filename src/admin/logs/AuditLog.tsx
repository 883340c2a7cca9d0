/*
 * Lists administrative entries from one of two places in the desk store: the general log, or the
 * actions held with the selected player. `AuditLog` picks the source and `AuditRow` words one
 * entry, leaving out the parts that are null or empty. Only the general log can be continued with
 * the button at its end.
 */
import type { ReactNode } from "react";
import { useStore } from "../../core/store";
import type { AuditEntry } from "../calls";
import type { Desk } from "../desk/desk";
import { loadAuditPage } from "../desk/loading";
import { localTime } from "../kit/localTime";
import { Note, Panel, Row, Rows } from "../kit/Panel";
import { LoadMore } from "./LoadMore";

function AuditRow({ entry }: { entry: AuditEntry }): ReactNode {
  const { action_type, target_username, amount, item_id, previous_value, new_value, reason } = entry;
  // Sales and sets change no player, and so have no value before and after.
  const ofPlayer = new_value !== null;
  // An amount of 50 on a balance of 100 adds " (50)" and " · 100 → 150". The amount is compared
  // with null, so a 0 is still shown.
  return (
    <Row>
      <b>
        {action_type.toUpperCase()}
        {ofPlayer && ` → ${target_username ?? "player"}`}
      </b>
      {amount !== null && ` (${amount})`}
      {item_id && ` ${item_id}`}
      {ofPlayer && ` · ${previous_value} → ${new_value}`}
      <Note>
        {entry.admin_email ?? "owner"} · {localTime(entry.created_at)}
        {reason && ` · ${reason}`}
      </Note>
    </Row>
  );
}

/** Who did what: to anybody, or with `ofSelected` to the selected player, if there is one. */
export function AuditLog({ desk, ofSelected = false }: { desk: Desk; ofSelected?: boolean }): ReactNode {
  const { selected, audit, auditMore } = useStore(desk);
  // Undefined without `ofSelected` or without a selected player, and the general log then steps
  // in. A player with an empty list of actions keeps it and gets the empty text, since `??` passes
  // over null and undefined only.
  const own = ofSelected ? selected?.actions : undefined;
  return (
    <Panel title="AUDIT LOG" icon="book">
      <Rows empty="No administrative actions yet.">
        {(own ?? audit).map((entry) => (
          <AuditRow key={entry.id} entry={entry} />
        ))}
      </Rows>
      {!own && auditMore && <LoadMore desk={desk} load={() => loadAuditPage(desk, true)} />}
    </Panel>
  );
}
