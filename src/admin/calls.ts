/** The staff's procedures. Roles, limits and the log are the server's business: the console only asks. */
import { callRpc, Refusal, serverFn } from "../core/rpc";
import type { ProfileRow } from "../data/types";
import { getMyAdminLevel, normaliseRole, type StaffRole } from "../shell/accounts/staffRole";
import { sendChange } from "./sendChange";

export interface StaffStatus {
  level: StaffRole;
  isStaff: boolean;
}

/**
 * The account's id is called `userId` here, but `id` in the list of players.
 */
export interface StaffMember {
  userId: string;
  username: string;
  role: StaffRole;
}

export interface PlayerListEntry
  extends Pick<ProfileRow, "id" | "username" | "level" | "coins" | "diamonds"> {
  role: StaffRole;
  is_kid: boolean;
}

/**
 * `total` can exceed the rows at hand. After the fallback search it is 0, whatever was found.
 */
export interface PlayersPage {
  players: PlayerListEntry[];
  /** All who match the query. */
  total: number;
}

/** A row of the audit log or of a ledger. */
export interface LogRow {
  id: number;
  /** With microseconds. */
  created_at: string;
}

export interface DiamondLedgerEntry extends LogRow {
  entry_type: string;
  amount: number;
  balance_after: number;
  note: string | null;
}

export interface AuditEntry extends LogRow {
  action_type: string;
  target_username: string | null;
  amount: number | null;
  item_id: string | null;
  previous_value: string | null;
  new_value: string | null;
  admin_email: string | null;
  reason: string | null;
}

/** The last row shown. Its time goes back as the text that came: a `Date` would drop the microseconds. */
export interface AuditCursor {
  createdAt: string;
  id: number;
}

export interface PlayerDetail {
  profile: ProfileRow & { is_kid: boolean; unlocked_worlds: string[]; campaign_unlocks: string[] };
  email: string | null;
  /** Both newest first. */
  ledger: DiamondLedgerEntry[];
  actions: AuditEntry[];
}

export type GrantKind =
  "diamonds" | "coins" | "xp" | "stars" | "hat" | "shirt" | "glasses" | "world" | "campaign";

/**
 * Which fields count depends on the kind: an amount with its mode for diamonds, an item with its
 * action for worlds and levels. `grantToPlayer` fills in what is left out: null for the amount and
 * the item, "add" and "unlock" for the other two.
 */
export interface GrantOptions {
  amount?: number;
  mode?: "add" | "set";
  itemId?: string;
  action?: "unlock" | "lock";
}

interface ChangeRequest {
  targetUserId: string;
  reason?: string;
}

export interface GrantRequest extends ChangeRequest, GrantOptions {
  kind: GrantKind;
}

/**
 * `owner` is not among the roles, so this request can neither give ownership nor take it away.
 */
export interface RoleChangeRequest extends ChangeRequest {
  role: "super_admin" | "admin";
  action: "assign" | "remove";
}

interface FailureReply {
  ok: false;
  reason: string;
  /** The server refused the change. Without an answer it may have been made. */
  refused: boolean;
}

/** Without `next` the change was made, and the answer that told of it was lost. */
export type GrantReply = { ok: true; duplicate?: boolean; previous?: string; next?: string } | FailureReply;
/**
 * `level` is the role that the server reports after the change, which need not be the one in the
 * request.
 */
export type RoleChangeReply = { ok: true; level: StaffRole } | FailureReply;

export function messageOf(error: unknown, fallback = String(error)): string {
  return error instanceof Error ? error.message : fallback;
}

/**
 * The error's class is lost once it has become a reply, so `refused` must be set here.
 * `changeAccess` relies on it: after a refusal it goes on with the next item, after silence it
 * stops.
 */
const failureReply = (error: unknown): FailureReply => ({
  ok: false,
  reason: messageOf(error),
  refused: error instanceof Refusal,
});

/**
 * Looks at the message alone, for PostgREST's code or its wording.
 */
const isMissingFunction = (error: unknown): boolean =>
  /PGRST202|could not find the function/i.test(messageOf(error));

/**
 * Both values come from the same row, or both are null for the first page.
 */
const cursorParams = (before?: AuditCursor) => ({
  p_before_created_at: before?.createdAt ?? null,
  p_before_id: before?.id ?? null,
});

/**
 * An undefined field would vanish from JSON, so a missing reason is sent as null.
 */
const changeParams = ({ targetUserId, reason }: ChangeRequest) => ({
  p_target_user_id: targetUserId,
  p_reason: reason ?? null,
});

export const getStaffStatus = serverFn(async (): Promise<StaffStatus> => {
  // A failed check is thrown on, and `openDesk` then treats the viewer as no staff.
  const level = await getMyAdminLevel();
  return { level, isStaff: level !== "player" };
});

export const listStaff = serverFn(async () => {
  const { staff } = await callRpc<{ staff: StaffMember[] | null }>("admin_list_staff");
  // `loadStaffList` spreads this object straight into the desk's state, so the key must stay
  // `staff`, and any further field would land there too.
  return { staff: staff ?? [] };
});

/** Never fails: a refusal or silence is its reply. */
export const setStaffRole = serverFn(
  async ({ data }: { data: RoleChangeRequest }): Promise<RoleChangeReply> => {
    try {
      const { level } = await sendChange<{ level: unknown }>("admin_set_role", {
        ...changeParams(data),
        p_role: data.role,
        p_action: data.action,
      });
      return { ok: true, level: normaliseRole(level) };
    } catch (error) {
      return failureReply(error);
    }
  },
);

export const listAdminPlayers = serverFn(
  async ({ data }: { data: { query: string; limit: number; offset: number } }): Promise<PlayersPage> => {
    try {
      const page = await callRpc<Partial<PlayersPage> | null>("admin_list_players", {
        p_query: data.query,
        p_limit: data.limit,
        p_offset: data.offset,
      });
      return { players: page?.players ?? [], total: page?.total ?? 0 };
    } catch (error) {
      // Only a missing procedure leads to the other search. Any other failure is thrown on, and
      // `loadPlayerPage` shows it above the list it leaves in place.
      if (!isMissingFunction(error)) throw error;
      // This project's database has the procedure above. Another one may have only that below, which knows no pages.
      const found = await callRpc<PlayerListEntry[] | null>("admin_search_players", { p_query: data.query });
      // With a total of 0 `loadPlayerPage` takes the list for complete: for 2 rows, 0 + 2 >= 0. So
      // nobody asks for a second page, which this procedure couldn't give.
      return { players: found ?? [], total: 0 };
    }
  },
);

export const getPlayerDetail = serverFn(
  async ({ data }: { data: { userId: string } }): Promise<PlayerDetail> => {
    const { profile, email, ledger, actions } = await callRpc<PlayerDetail>("admin_get_player", {
      p_user_id: data.userId,
    });
    // `loadCard` reads the ledger's length, so null must become an empty list.
    return { profile, email, ledger: ledger ?? [], actions: actions ?? [] };
  },
);

export const listAuditEntries = serverFn(
  async ({ data }: { data: { limit: number; before?: AuditCursor; targetUserId?: string } }) => {
    const entries = await callRpc<AuditEntry[] | null>("admin_audit_entries", {
      p_limit: data.limit,
      ...cursorParams(data.before),
      p_target_user_id: data.targetUserId ?? null,
    });
    // The caller compares the number of rows with the limit it asked for: a full page means that
    // there may be more.
    return { entries: entries ?? [] };
  },
);

export const listDiamondLedger = serverFn(
  async ({ data }: { data: { userId: string; limit: number; before?: AuditCursor } }) => {
    const entries = await callRpc<DiamondLedgerEntry[] | null>("admin_diamond_ledger", {
      p_user_id: data.userId,
      p_limit: data.limit,
      ...cursorParams(data.before),
    });
    return { entries: entries ?? [] };
  },
);

/** Never fails: a refusal or silence is its reply. */
export const grantToPlayer = serverFn(async ({ data }: { data: GrantRequest }): Promise<GrantReply> => {
  try {
    // The `await` keeps a rejection inside this `try`; a bare `return` of the promise would pass
    // it to the caller. The type leaves out failures, because those arrive as thrown errors.
    return await sendChange<Exclude<GrantReply, FailureReply>>("admin_grant", {
      ...changeParams(data),
      p_kind: data.kind,
      p_amount: data.amount ?? null,
      p_mode: data.mode ?? "add",
      p_item_id: data.itemId ?? null,
      p_action: data.action ?? "unlock",
    });
  } catch (error) {
    return failureReply(error);
  }
});
