/** All that one staff member has before them, for as long as the console is open. */
import { createStore, type Store } from "../../core/store";
import type { StaffRole } from "../../shell/accounts/staffRole";
import {
  type AuditEntry,
  messageOf,
  type PlayerDetail,
  type PlayerListEntry,
  type StaffMember,
} from "../calls";

export interface Notice {
  tone: "good" | "bad" | "info";
  lines: string[];
  /** 0 to 1, while a long action runs. */
  progress?: number;
}

export interface DeskState {
  access: "checking" | "open" | "denied";
  /** The viewer's role. */
  level: StaffRole;
  /** A change or a page is under way. */
  busy: boolean;
  notice: Notice | null;

  /** The search that the list answers; its field may hold another text by now. */
  query: string;
  players: PlayerListEntry[];
  total: number;
  playersComplete: boolean;
  listError: string;

  /** The player pressed last, who becomes `selected` when the server has answered. */
  selectedId: string | null;
  selected: PlayerDetail | null;
  /** Counts the requests for a player's card: only the newest one's answer is taken. */
  cardRequests: number;
  ledgerMore: boolean;

  audit: AuditEntry[];
  auditMore: boolean;
  staff: StaffMember[];

  /** As typed. */
  amount: string;
  mode: "add" | "set";
  /** Goes with every grant and every change of a role. */
  reason: string;
}

export type Desk = Store<DeskState>;

export function createDesk(): Desk {
  return createStore<DeskState>({
    access: "checking",
    level: "player",
    busy: false,
    notice: null,
    query: "",
    players: [],
    total: 0,
    playersComplete: true,
    listError: "",
    selectedId: null,
    selected: null,
    cardRequests: 0,
    ledgerMore: false,
    audit: [],
    auditMore: false,
    staff: [],
    amount: "100",
    mode: "add",
    reason: "",
  });
}

export function update(desk: Desk, change: Partial<DeskState>): void {
  desk.set({ ...desk.get(), ...change });
}

/** The card still shows the player before the one who was pressed. */
export const isSwitching = ({ selectedId, selected }: DeskState): boolean =>
  selectedId !== (selected?.profile.id ?? null);

/** No action begins meanwhile. While the card changes, a grant would go to the player who is about to leave it. */
export const isBusy = (state: DeskState): boolean => state.busy || isSwitching(state);

/** Closes the console when the server says that the viewer has no staff role. Returns the message. */
export function denialCheck(desk: Desk, message: string): string {
  if (/forbidden|not authenticated/i.test(message)) update(desk, { access: "denied" });
  return message;
}

/**
 * Adds the failure below what the notice says. Staff who read only that a reload failed, and not that their grant went
 * through, would grant a second time.
 */
export function noteFailure(desk: Desk, error: unknown): void {
  const lines = new Set(desk.get().notice?.lines).add(denialCheck(desk, messageOf(error)));
  update(desk, { notice: { tone: "bad", lines: [...lines] } });
}

/** Takes away what was said of an action that is over. */
export function clearNotice(desk: Desk): void {
  if (!desk.get().busy) update(desk, { notice: null });
}

/** Runs one thing at a time; its failure goes to the notice. */
export async function whileBusy(desk: Desk, work: () => Promise<void>): Promise<void> {
  if (isBusy(desk.get())) return;
  update(desk, { busy: true, notice: null });
  try {
    await work();
  } catch (error) {
    noteFailure(desk, error);
  }
  update(desk, { busy: false });
}
