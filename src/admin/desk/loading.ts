/** What the console reads from the server. */
import {
  type AuditCursor,
  getPlayerDetail,
  getStaffStatus,
  type LogRow,
  listAdminPlayers,
  listAuditEntries,
  listDiamondLedger,
  listStaff,
  messageOf,
} from "../calls";
import { isManager } from "../roles";
import { clearNotice, type Desk, denialCheck, noteFailure, update, whileBusy } from "./desk";

const PLAYERS_PAGE = 100;
const AUDIT_PAGE = 60;
const LEDGER_PAGE = 25;
/** So many rows of the ledger come with a player's card. */
const LEDGER_WITH_CARD = 20;

function cursorAfter(rows: readonly LogRow[]): AuditCursor | undefined {
  const last = rows.at(-1);
  return last && { createdAt: last.created_at, id: last.id };
}

/** Asks for the viewer's role, and for staff fills the lists. */
export async function openDesk(desk: Desk): Promise<void> {
  const status = await getStaffStatus().catch(() => null);
  if (!status?.isStaff) return update(desk, { access: "denied" });
  update(desk, { access: "open", level: status.level });
  await Promise.allSettled([searchPlayers(desk, ""), loadAuditPage(desk, false), loadStaffList(desk)]);
}

/** After a failure the list stays as it was. */
export async function loadPlayerPage(desk: Desk, query: string, offset: number): Promise<void> {
  update(desk, { listError: "" });
  try {
    const { players, total } = await listAdminPlayers({ data: { query, limit: PLAYERS_PAGE, offset } });
    const listed = offset === 0 ? [] : desk.get().players;
    // Whoever signed up meanwhile pushes a listed player onto this page.
    const fresh = players.filter(({ id }) => !listed.some((player) => player.id === id));
    update(desk, {
      query,
      players: [...listed, ...fresh],
      total,
      playersComplete: players.length < PLAYERS_PAGE || offset + players.length >= total,
    });
  } catch (error) {
    update(desk, { listError: denialCheck(desk, messageOf(error)) });
  }
}

export function searchPlayers(desk: Desk, query: string): Promise<void> {
  // A phone's keyboard puts a blank behind a word that it completes.
  return whileBusy(desk, () => loadPlayerPage(desk, query.trim(), 0));
}

export function loadMorePlayers(desk: Desk): Promise<void> {
  const { query, players } = desk.get();
  return whileBusy(desk, () => loadPlayerPage(desk, query, players.length));
}

export async function loadAuditPage(desk: Desk, more: boolean): Promise<void> {
  const shown = more ? desk.get().audit : [];
  const { entries } = await listAuditEntries({ data: { limit: AUDIT_PAGE, before: cursorAfter(shown) } });
  update(desk, { audit: [...shown, ...entries], auditMore: entries.length === AUDIT_PAGE });
}

/** Continues the ledger of the selected player. */
export async function loadLedgerPage(desk: Desk): Promise<void> {
  const { selected } = desk.get();
  if (!selected) return;
  const { entries } = await listDiamondLedger({
    data: { userId: selected.profile.id, limit: LEDGER_PAGE, before: cursorAfter(selected.ledger) },
  });
  if (desk.get().selected !== selected) return;
  update(desk, {
    selected: { ...selected, ledger: [...selected.ledger, ...entries] },
    ledgerMore: entries.length === LEDGER_PAGE,
  });
}

/** After a failure the list stays as it was. */
export async function loadStaffList(desk: Desk): Promise<void> {
  if (!isManager(desk.get().level)) return;
  const answer = await listStaff().catch(() => null);
  if (answer) update(desk, answer);
}

/** Reads this player's card, unless another player is the selected one by now. */
export async function loadCard(desk: Desk, userId: string): Promise<void> {
  if (desk.get().selectedId !== userId) return;
  const request = desk.get().cardRequests + 1;
  const isNewest = (): boolean => desk.get().cardRequests === request;
  update(desk, { cardRequests: request });
  try {
    const selected = await getPlayerDetail({ data: { userId } });
    if (isNewest()) update(desk, { selected, ledgerMore: selected.ledger.length >= LEDGER_WITH_CARD });
  } catch (error) {
    if (!isNewest()) return;
    update(desk, { selectedId: desk.get().selected?.profile.id ?? null });
    noteFailure(desk, error);
  }
}

export function selectPlayer(desk: Desk, userId: string): Promise<void> {
  clearNotice(desk);
  update(desk, { selectedId: userId });
  return loadCard(desk, userId);
}
