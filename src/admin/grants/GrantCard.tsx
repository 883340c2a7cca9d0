/*
 * Turns one amount and one mode into a grant of any of four balances. The fields live in the desk
 * store, not in the component: an edit goes through `update`, and `useStore` brings the new state
 * back. The amount is stored as typed text and becomes a number only here. A click passes that
 * number and the mode to `grantAction`, while the reason is only written to the desk.
 */
import type { ReactNode } from "react";
import { formatCount } from "../../core/numbers";
import { useStore } from "../../core/store";
import { Button } from "../../shell/kit/Button";
import { Field } from "../../shell/kit/Field";
import { grantAction } from "../desk/changes";
import { type Desk, isBusy, update } from "../desk/desk";
import { Choice } from "../kit/Choice";
import { Controls, Note, Panel } from "../kit/Panel";
import { STAFF_LIMITS } from "../roles";

const MODES = [
  { id: "add", name: "ADD / REMOVE" },
  { id: "set", name: "SET BALANCE" },
] as const;

/**
 * `kind` names the balance for `grantAction`, and `look` is the button's own `kind`.
 */
const BALANCES = [
  { kind: "diamonds", label: "GRANT DIAMONDS", look: "sky" },
  { kind: "coins", label: "GRANT CREDITS", look: "gold" },
  { kind: "xp", label: "GRANT XP", look: "purple" },
  { kind: "stars", label: "GRANT ⭐ STARS", look: "pink" },
] as const;

/** Adds to a balance of the selected player, or sets it. */
export function GrantCard({ desk }: { desk: Desk }): ReactNode {
  const state = useStore(desk);
  const { level, mode, reason } = state;
  // "12" gives 12 and enables the buttons, "1.5" fails the check below, and text that is no number
  // gives NaN and fails too. "-50" passes, which is how ADD / REMOVE takes away.
  const amount = Number(state.amount);
  // An empty field reads as 0, and a balance set to that is gone.
  const hasAmount = state.amount !== "" && Number.isSafeInteger(amount);
  // Read for the note at the bottom only; the buttons don't depend on these limits. Stars have
  // none to show.
  const { diamonds, coins, xp } = STAFF_LIMITS[level];
  return (
    <Panel title="GRANT" icon="gift">
      <Controls>
        <Field
          label="AMOUNT"
          type="number"
          value={state.amount}
          onChange={({ target }) => update(desk, { amount: target.value })}
        />
        <Choice label="MODE" value={mode} options={MODES} onPick={(id) => update(desk, { mode: id })} />
        <Field
          label="reason (optional)"
          labelInside
          value={reason}
          onChange={({ target }) => update(desk, { reason: target.value })}
        />
      </Controls>
      <Controls>
        {BALANCES.map(({ kind, label, look }) => (
          <Button
            key={kind}
            kind={look}
            size="small"
            disabled={!hasAmount}
            busy={isBusy(state)}
            onClick={() => grantAction(desk, kind, { amount, mode })}
          >
            {label}
          </Button>
        ))}
      </Controls>
      <Note>
        Your limit per action: {formatCount(diamonds)} Diamonds · {formatCount(coins)} coins ·{" "}
        {formatCount(xp)} XP
        {level !== "owner" && " · you can't change other staff at your level or above"}
      </Note>
    </Panel>
  );
}
