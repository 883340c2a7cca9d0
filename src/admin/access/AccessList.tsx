/*
 * Lists all worlds or all campaign levels with a checkbox each, and sends the ticked ids to the
 * desk to be unlocked or locked. Ticks and search text are local state, while the selected player
 * and their grants are read from the desk. A row's tag therefore follows the player's profile, not
 * the checkbox.
 */
import { type ReactNode, useState } from "react";
import { useStore } from "../../core/store";
import { Button } from "../../shell/kit/Button";
import { Field } from "../../shell/kit/Field";
import { changeAccess } from "../desk/changes";
import { type Desk, isBusy } from "../desk/desk";
import { Controls, Panel, Rows, Tag } from "../kit/Panel";
import styles from "./AccessList.module.css";
import { type AccessKind, accessRows, findRows } from "./accessRows";

/**
 * What differs between the two kinds: grant is the name handed to changeAccess, column the profile
 * field that holds the ids already granted. The literal types of as const let column index the
 * profile.
 */
const LISTS = {
  io: { title: "IO MAP ACCESS", icon: "globe", grant: "world", column: "unlocked_worlds" },
  campaign: { title: "CAMPAIGN LEVEL ACCESS", icon: "map", grant: "campaign", column: "campaign_unlocks" },
} as const;

/** Opens worlds or levels to the selected player ahead of their progress, or takes that back. */
export function AccessList({ desk, kind }: { desk: Desk; kind: AccessKind }): ReactNode {
  const state = useStore(desk);
  // Ids, kept apart from the search: tick one row, search for another and tick that, and both are
  // sent even though the first is out of sight.
  const [ticked, setTicked] = useState<readonly string[]>([]);
  const [search, setSearch] = useState("");
  const { title, icon, grant, column } = LISTS[kind];
  const rows = accessRows(kind);
  // With no player selected the list is empty, so every row reads PROGRESSION ONLY.
  const granted = state.selected?.profile[column] ?? [];
  // Shared by both buttons, so unlocking and locking are held back together: while the desk is
  // busy, without a player, or with nothing ticked.
  const button = {
    size: "small",
    busy: isBusy(state),
    disabled: !state.selected || ticked.length === 0,
  } as const;

  function toggle(id: string): void {
    // Builds a new array, as React compares by identity. With a and b ticked, toggling a leaves b,
    // and toggling c then gives b, c.
    setTicked(ticked.includes(id) ? ticked.filter((other) => other !== id) : [...ticked, id]);
  }

  // The tag in the header counts all rows of this kind, whatever the search leaves in the list
  // below.
  return (
    <Panel
      title={title}
      icon={icon}
      end={
        <>
          <Tag tone="sky">{rows.length} REGISTERED</Tag>
          <Field
            label="Search content…"
            labelInside
            className={styles.search}
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        </>
      }
    >
      <Rows empty="No matching content." className={styles.list}>
        {findRows(rows, search).map(({ id, name, worldName, requirement }) => (
          <li key={id}>
            <label className={styles.row}>
              <input
                type="checkbox"
                aria-label={name}
                checked={ticked.includes(id)}
                onChange={() => toggle(id)}
              />
              <span className={styles.about}>
                <b>{name}</b>
                <small>{`${kind} · ${worldName} · ${requirement}`.toUpperCase()}</small>
              </span>
              <span className={styles.status}>
                <code>{id}</code>
                {granted.includes(id) ? (
                  <Tag tone="green">UNLOCKED · ADMIN</Tag>
                ) : (
                  <Tag>PROGRESSION ONLY</Tag>
                )}
              </span>
            </label>
          </li>
        ))}
      </Rows>
      <Controls>
        <Button kind="go" {...button} onClick={() => changeAccess(desk, grant, ticked, "unlock")}>
          UNLOCK SELECTED
        </Button>
        <Button kind="danger" {...button} onClick={() => changeAccess(desk, grant, ticked, "lock")}>
          LOCK SELECTED
        </Button>
      </Controls>
    </Panel>
  );
}
