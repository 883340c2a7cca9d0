/** What the console changes. Each action keeps the player and the reason with which it began. */
import {
  type GrantKind,
  type GrantOptions,
  type GrantReply,
  grantToPlayer,
  type RoleChangeRequest,
  setStaffRole,
} from "../calls";
import { ROLE_LABELS } from "../roles";
import { type Desk, denialCheck, type Notice, update, whileBusy } from "./desk";
import { loadAuditPage, loadCard, loadPlayerPage, loadStaffList } from "./loading";

interface Target {
  id: string;
  username: string;
  grant(kind: GrantKind, options: GrantOptions): Promise<GrantReply>;
}

const typedReason = (desk: Desk): string | undefined => desk.get().reason.trim() || undefined;

/**
 * Any answer can close the console through `denialCheck`, so actions ask this again after they
 * have waited.
 */
const isOpen = (desk: Desk): boolean => desk.get().access === "open";

/**
 * Replaces the whole notice. It has to come before a reload, whose failure is then added below.
 */
function say(desk: Desk, tone: Notice["tone"], ...lines: string[]): void {
  update(desk, { notice: { tone, lines } });
}

async function reloadLists(desk: Desk): Promise<void> {
  if (!isOpen(desk)) return;
  // Asks for the query that the list answers, from its start: further pages loaded before are
  // dropped. A failure here goes to `listError`, while one of the audit log is thrown to
  // `whileBusy`.
  await loadPlayerPage(desk, desk.get().query, 0);
  await loadAuditPage(desk, false);
}

async function forSelectedPlayer(desk: Desk, work: (target: Target) => Promise<void>): Promise<void> {
  const { selected } = desk.get();
  if (!selected) return say(desk, "bad", "Select a player first.");
  const { id, username } = selected.profile;
  const reason = typedReason(desk);

  async function grant(kind: GrantKind, options: GrantOptions): Promise<GrantReply> {
    const data = { targetUserId: id, kind, reason, ...options };
    const reply = await grantToPlayer({ data });
    // Comes before the return, so that the caller's next `isOpen` already knows of a lost role.
    if (!reply.ok) denialCheck(desk, reply.reason);
    return reply;
  }

  // If another action runs or the card is changing, `whileBusy` returns without calling this:
  // nothing is sent.
  await whileBusy(desk, async () => {
    await work({ id, username, grant });
    await reloadLists(desk);
  });
}

function grantResult(reply: GrantReply): string {
  if (!reply.ok) return reply.reason;
  // Must come before the check of `next`: a duplicate's reply may lack that too, and would then be
  // told as a change that has just counted.
  if (reply.duplicate) return "Already applied (duplicate request ignored).";
  if (reply.next === undefined) return "Done — it had reached the server the first time, and counts once.";
  return `Done — ${reply.previous} → ${reply.next}`;
}

export function grantAction(desk: Desk, kind: GrantKind, options: GrantOptions): Promise<void> {
  return forSelectedPlayer(desk, async ({ id, username, grant }) => {
    const reply = await grant(kind, options);
    // Beside another player's card the result must say whose it is.
    const whose = desk.get().selectedId === id ? "" : `${username}: `;
    say(desk, reply.ok ? "good" : "bad", whose + grantResult(reply));
    // Also after a failure, since a change whose answer was lost may have been made.
    if (isOpen(desk)) await loadCard(desk, id);
  });
}

/** Opens or closes worlds or levels one after another, and tells how each of them went. */
export function changeAccess(
  desk: Desk,
  kind: "world" | "campaign",
  itemIds: readonly string[],
  action: "unlock" | "lock",
): Promise<void> {
  return forSelectedPlayer(desk, async ({ id, username, grant }) => {
    const [doing, done] = action === "unlock" ? ["Unlocking", "Unlocked"] : ["Locking", "Locked"];
    // Items that failed for the same reason share one line, and the lines follow the order in
    // which the reasons first came up.
    const failedByReason = new Map<string, string[]>();
    let applied = 0;
    let unsent: readonly string[] = [];

    for (const [index, itemId] of itemIds.entries()) {
      const lines = [`${doing} ${index + 1} of ${itemIds.length} for ${username}…`];
      // For four items this gives 0, 0.25, 0.5 and 0.75. The final count replaces the bar, so it
      // never shows 1.
      update(desk, { notice: { tone: "info", lines, progress: index / itemIds.length } });
      const reply = await grant(kind, { itemId, action });
      if (!isOpen(desk)) break;
      if (reply.ok) applied++;
      else failedByReason.set(reply.reason, [...(failedByReason.get(reply.reason) ?? []), itemId]);
      if (!reply.ok && !reply.refused) {
        // Each of the others would take as long to fail.
        unsent = itemIds.slice(index + 1);
        break;
      }
      // Lets the card follow the changes as they are made. The last item is left to the read after
      // the result, because `say` would wipe out a failure noted here.
      if (index < itemIds.length - 1) await loadCard(desk, id);
    }

    say(
      desk,
      applied === itemIds.length ? "good" : "bad",
      `${done} ${applied} of ${itemIds.length} for ${username}.`,
      ...[...failedByReason].map(([reason, ids]) => `Failed: ${ids.join(", ")} — ${reason}`),
      ...(unsent.length > 0 ? [`Not sent: ${unsent.join(", ")}`] : []),
    );
    // After the result, so that a card which can't be read is told below it.
    if (isOpen(desk)) await loadCard(desk, id);
  });
}

/**
 * Goes by the id it is given and not by the selection, so a member who isn't on the card can be
 * changed too.
 */
export function changeRole(
  desk: Desk,
  targetUserId: string,
  role: RoleChangeRequest["role"],
  action: RoleChangeRequest["action"],
): Promise<void> {
  return whileBusy(desk, async () => {
    const reply = await setStaffRole({
      data: { targetUserId, role, action, reason: typedReason(desk) },
    });
    if (reply.ok) say(desk, "good", `Done — role is now ${ROLE_LABELS[reply.level]}`);
    else say(desk, "bad", denialCheck(desk, reply.reason));
    if (!isOpen(desk)) return;
    await loadStaffList(desk);
    // Does nothing unless this player is the selected one.
    await loadCard(desk, targetUserId);
    await reloadLists(desk);
  });
}
