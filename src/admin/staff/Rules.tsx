/*
 * Shows a fixed list of sentences that tell staff how roles, limits and the audit log work.
 * Nothing here enforces them: they are plain text, so a change to a limit or a role elsewhere must
 * be copied here by hand.
 */
import type { ReactNode } from "react";
import { Panel, Row, Rows } from "../kit/Panel";

/**
 * Each sentence is also its row's React key, so no two may be the same.
 */
const RULES = [
  "Roles: owner → super admin → admin → player, checked by the database on every action.",
  "Access is your signed-in account's staff role — there is no separate console password.",
  "The owner role can never be removed or changed from this console.",
  "Owner manages super admins and admins; super admins manage admins only; admins manage no roles.",
  "Limits per action — owner: 100,000 of anything · super admin: 10,000 Diamonds, 100,000 coins / XP · admin: 1,000 Diamonds, 20,000 coins / XP. Every grant, including one you make to your own account, is capped, rate limited and written to the audit log. Staff other than the owner still can't change an account at their own level or above.",
  "Every change is written to the audit log in the same transaction, with the previous and new value.",
];

export function Rules(): ReactNode {
  return (
    <Panel title="SETTINGS" icon="gear">
      <Rows>
        {RULES.map((rule) => (
          <Row key={rule}>{rule}</Row>
        ))}
      </Rows>
    </Panel>
  );
}
