/*
 * Searches for players and lists those found as buttons that select one. The typed text stays
 * local until the form is submitted, and `searchPlayers` then gets it together with the desk.
 * Results, selection and busy state all come back through the desk store. A click hands the id to
 * `selectPlayer`, and the row whose id equals `selectedId` is marked as pressed.
 */
import { type FormEvent, type ReactNode, useState } from "react";
import { formatCount } from "../../core/numbers";
import { useStore } from "../../core/store";
import { Button } from "../../shell/kit/Button";
import { Card } from "../../shell/kit/Card";
import { Field } from "../../shell/kit/Field";
import { type Desk, isBusy } from "../desk/desk";
import { searchPlayers, selectPlayer } from "../desk/loading";
import { Diamond, Rows, Tag } from "../kit/Panel";
import { ROLE_LABELS } from "../roles";
import styles from "./PlayerList.module.css";

/** The search, and whom it found. */
export function PlayerList({ desk }: { desk: Desk }): ReactNode {
  const state = useStore(desk);
  // Kept out of the desk, so typing alone changes nothing in the list.
  const [text, setText] = useState("");

  function search(event: FormEvent): void {
    // Without this the browser would submit the form itself and load the page anew, losing the
    // state.
    event.preventDefault();
    // `void` marks the promise as left alone on purpose: what the search finds is read from the
    // store, not from the return value.
    void searchPlayers(desk, text);
  }

  // An empty list says "…" while the desk is busy, so a running search doesn't look like one that
  // found nobody. In the rows an owner gets a gold tag, a plain player none, and the roles between
  // a purple one worded by `ROLE_LABELS`.
  return (
    <Card as="section" aria-label="Players" className={styles.side}>
      <form className={styles.search} onSubmit={search}>
        <Field
          label="username or email"
          labelInside
          autoCapitalize="none"
          spellCheck={false}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        <Button type="submit" size="small" busy={isBusy(state)}>
          SEARCH
        </Button>
      </form>
      <Rows empty={state.busy ? "…" : "No players found."} className={styles.list}>
        {state.players.map(({ id, username, role, is_kid, level, coins, diamonds }) => (
          <li key={id}>
            <button
              type="button"
              aria-pressed={id === state.selectedId}
              className={styles.player}
              onClick={() => selectPlayer(desk, id)}
            >
              <span>
                <b>{username}</b> {role === "owner" && <Tag tone="gold">OWNER</Tag>}
                {role !== "owner" && role !== "player" && <Tag tone="purple">{ROLE_LABELS[role]}</Tag>}
                {is_kid && <Tag tone="green">KID</Tag>}
              </span>
              <small>
                L{level} · 🪙 {formatCount(coins)} · <Diamond /> {formatCount(diamonds)}
              </small>
            </button>
          </li>
        ))}
      </Rows>
    </Card>
  );
}
