/*
 * Lists the staff and the registered players, and lets the viewer give or take roles on the
 * players' rows. Lists, viewer's level and busy state come from the desk's store, which the panel
 * and its rows read through `useStore`. A click passes the desk on to `changeRole` or
 * `loadMorePlayers`, and the components keep no state of their own.
 */
import type { ReactNode } from "react";
import { useStore } from "../../core/store";
import type { StaffRole } from "../../shell/accounts/staffRole";
import { Button } from "../../shell/kit/Button";
import type { PlayerListEntry, RoleChangeRequest } from "../calls";
import { changeRole } from "../desk/changes";
import { type Desk, isBusy } from "../desk/desk";
import { loadMorePlayers } from "../desk/loading";
import { Note, Panel, Row, Rows, Tag } from "../kit/Panel";
import { ROLE_LABELS } from "../roles";

/**
 * Indexed by any `StaffRole`, so a new role needs a tone here before this compiles.
 */
const ROLE_TONES = { owner: "gold", super_admin: "purple", admin: "purple", player: "plain" } as const;

function NameAndRole({ username, role }: { username: string; role: StaffRole }): ReactNode {
  return (
    <>
      <b>{username}</b> <Tag tone={ROLE_TONES[role]}>{ROLE_LABELS[role]}</Tag>
    </>
  );
}

function StaffRow({ desk, player }: { desk: Desk; player: PlayerListEntry }): ReactNode {
  const state = useStore(desk);

  // One button both ways: for an admin, the "admin" button is a danger button that removes the
  // role, while the "super_admin" button offers to assign it.
  function roleButton(role: RoleChangeRequest["role"]): ReactNode {
    const held = player.role === role;
    return (
      <Button
        kind={held ? "danger" : "plain"}
        size="small"
        busy={isBusy(state)}
        onClick={() => changeRole(desk, player.id, role, held ? "remove" : "assign")}
      >
        {`${held ? "REMOVE" : "MAKE"} ${ROLE_LABELS[role]}`}
      </Button>
    );
  }

  const buttons = (
    <>
      {state.level === "owner" && roleButton("super_admin")}
      {roleButton("admin")}
    </>
  );
  // The owner's row gets a tag in place of the buttons, whoever is looking.
  return (
    <Row end={player.role === "owner" ? <Tag tone="green">PROTECTED</Tag> : buttons}>
      <NameAndRole {...player} />
    </Row>
  );
}

/** Who is staff, and the buttons that give and take roles. */
export function StaffManagement({ desk }: { desk: Desk }): ReactNode {
  const state = useStore(desk);
  // `busy` only picks the "…" label; the button itself is held by `isBusy(state)`. A `total` of 0
  // leaves the heading without a count.
  const { level, staff, players, total, playersComplete, busy } = state;
  return (
    <Panel title="ADMIN MANAGEMENT" icon="shield">
      <Note>
        {level === "owner"
          ? "Owner: manage super admins and admins. The owner role is permanently protected."
          : "Super admin: you may manage regular admins only."}
      </Note>
      <h3>CURRENT STAFF</h3>
      <Rows empty="No staff accounts listed.">
        {staff.map((member) => (
          <Row key={member.userId}>
            <NameAndRole {...member} />
          </Row>
        ))}
      </Rows>
      <h3>REGISTERED PLAYERS {total > 0 && `${players.length} of ${total}`}</h3>
      <Rows empty="No players found.">
        {players.map((player) => (
          <StaffRow key={player.id} desk={desk} player={player} />
        ))}
      </Rows>
      {!playersComplete && players.length > 0 && (
        <Button kind="plain" size="small" busy={isBusy(state)} onClick={() => loadMorePlayers(desk)}>
          {busy ? "…" : "Load more players"}
        </Button>
      )}
    </Panel>
  );
}
