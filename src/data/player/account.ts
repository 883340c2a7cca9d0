import type { Session, User } from "@supabase/supabase-js";
import { backend, endSession } from "../../core/backend";
import { soon, waitAtMost } from "../../core/patience";
import { type RowChange, type RowFeed, watchRows } from "../../core/rowFeeds";
import { callUntilAnswered, dataOf, IMPATIENT_TRIES, Refusal } from "../../core/rpc";
import { createStore } from "../../core/store";
import { type TextKey, translate } from "../../i18n/translate";
import { validatePlayerName } from "../names/names";
import { pushToast } from "../toasts";
import type { ProfileRow, ProfileUpdate } from "../types";
import { localCacheFor, mergeProfileIntoSave, repeatLostPush, setCloudSyncEnabled } from "./cloudSync";
import { type CreditResult, creditProgressFor, dropGuestProgress, flushPendingCredits } from "./credits";
import { dropUnwrittenLook, withUnwrittenLook } from "./lookWriter";
import { sanitizeUpgradeLevels, setUpgradeLevels } from "./powerups";
import { defaultSave, deviceOwner, loadSave, setDeviceOwner, storeSave } from "./save";

/** Who plays, for the whole app. */
export interface AccountState {
  session: Session | null;
  user: User | null;
  /** Null while signed out or not yet loaded. */
  profile: ProfileRow | null;
  /** True until the first answer about the session, also a failed one. */
  loading: boolean;
}

/** Whoever sees a profile here finds that account's save in `loadSave`. */
export const accountStore = createStore<AccountState>({
  session: null,
  user: null,
  profile: null,
  loading: true,
});

/** The columns of `profiles` that the app reads. */
const PROFILE_COLUMNS =
  "id, username, character_id, color_id, level, xp, coins, matches, wins, diamonds, " +
  "owned_hats, owned_shirts, owned_glasses, owned_characters, owned_colors, " +
  "equipped_hat, equipped_shirt, equipped_glasses, hat_color, shirt_color, " +
  "shirt_accent_color, shirt_print_bg, glasses_color, " +
  "campaign_stars, campaign_best, campaign_claimed, play_stage, play_cleared, powerup_levels";

const currentId = (): string | null => accountStore.get().user?.id ?? null;

/** Ends the tries of a repeated call when another account has signed in: the server would count it for that account. */
export function requireAccount(id: string | undefined): void {
  if (accountStore.get().user?.id !== id) throw new Refusal("Another account is signed in");
}

// ---------------------------------------------------------------- account settings

/** What the account's settings tell and need to hear. Their module, in `shell/settings`, registers itself. */
export interface AccountListener {
  /** The device's settings, with which the row of a new account begins. */
  columns(): Record<string, unknown>;
  /** A row of this account arrived. */
  pull(accountId: string): void;
  /** The profile became empty. */
  reset(): void;
}

let listener: AccountListener | null = null;

export function setAccountListener(next: AccountListener): void {
  listener = next;
  const { profile } = accountStore.get();
  if (profile) next.pull(profile.id);
}

// ---------------------------------------------------------------- the profile

/** Counts everything that changed the profile: an answer that was asked for before is out of date. */
let changes = 0;

/**
 * Joins the row into the device save. Where the device refuses it, the stored save stays its owner's, and
 * nothing of it is pushed into this account.
 */
function bindSave(row: ProfileRow): void {
  const owner = deviceOwner();
  try {
    storeSave(withUnwrittenLook(mergeProfileIntoSave(localCacheFor(row.id, loadSave()), row)));
  } catch (error) {
    console.warn("[account] the device keeps no save", error);
    try {
      setDeviceOwner(owner);
    } catch {
      // The device refuses everything, so the key never changed.
    }
  }
  setCloudSyncEnabled(deviceOwner() === row.id);
}

/** Takes a new row of the signed-in account; a late one of another account is dropped. */
function takeRow(row: ProfileRow): void {
  if (row.id !== currentId()) return;
  changes++;
  const owner = deviceOwner();
  const guestIsOwn = owner === null || owner === row.id;
  bindSave(row);
  setUpgradeLevels(sanitizeUpgradeLevels(row.powerup_levels));
  accountStore.set({ ...accountStore.get(), profile: row });
  listener?.pull(row.id);
  if (!guestIsOwn) dropGuestProgress();
  void repeatLostPush();
  void flushPendingCredits(row.id, guestIsOwn).then((granted) => {
    if (granted && (granted.xp !== 0 || granted.coins !== 0)) return refreshProfile();
  });
}

/** Brings to the server what the device still holds of the account, before somebody else plays here. */
export async function deliverAll(): Promise<void> {
  const id = currentId();
  if (!id || deviceOwner() !== id) return;
  await refreshProfile();
  await Promise.all([repeatLostPush(), flushPendingCredits(id, false)]);
}

/** Ends all that belongs to the profile held. The caller takes it out of the store. */
function releaseProfile(): void {
  changes++;
  setCloudSyncEnabled(false);
  setUpgradeLevels({});
  dropUnwrittenLook();
  listener?.reset();
}

export function setProfile(
  next: ProfileRow | null | ((profile: ProfileRow | null) => ProfileRow | null),
): void {
  const state = accountStore.get();
  const profile = typeof next === "function" ? next(state.profile) : next;
  if (profile === state.profile) return;
  if (profile) {
    takeRow(profile);
  } else {
    releaseProfile();
    accountStore.set({ ...state, profile: null });
  }
}

const profiles = () => backend().from("profiles");

/** Null if the account has none. Other calls share this request, so it is soon repeated when it hangs. */
async function findRow(id: string): Promise<ProfileRow | null> {
  const select = () => profiles().select(PROFILE_COLUMNS).eq("id", id);
  const quick = await select().abortSignal(soon()).maybeSingle<ProfileRow>();
  return dataOf(quick.error ? await select().maybeSingle<ProfileRow>() : quick);
}

async function createRow({ id, email, user_metadata }: User): Promise<ProfileRow | null> {
  const wished = user_metadata?.username;
  const name = validatePlayerName((typeof wished === "string" && wished) || email?.split("@")[0] || "");
  const username = name.ok ? name.value : defaultSave().username;
  return callUntilAnswered(async () => {
    // Never an upsert: another tab may have made the row meanwhile, and so may a try whose answer got lost.
    const insert = profiles()
      .insert({ id, username, ...listener?.columns() })
      .select(PROFILE_COLUMNS);
    const made = await insert.abortSignal(soon()).maybeSingle<ProfileRow>();
    return made.data ?? (await findRow(id)) ?? dataOf(made);
  }, IMPATIENT_TRIES);
}

/** Whether the signed-in account was deleted. One that is just being made has no row yet either. */
async function isDeleted(): Promise<boolean> {
  const answer = await waitAtMost(5000, backend().auth.getUser());
  return answer?.error?.code === "user_not_found";
}

async function readRow(user: User): Promise<void> {
  for (;;) {
    const asked = changes;
    let row = await findRow(user.id);
    if (!row && currentId() === user.id) {
      const gone = await isDeleted();
      if (currentId() !== user.id) return;
      if (gone) {
        abandonAccount();
        return endSession();
      }
      if (!accountStore.get().profile) row = await createRow(user);
    }
    if (currentId() !== user.id) return;
    if (changes !== asked) continue;
    if (row) takeRow(row);
    return;
  }
}

let reading: { accountId: string; done: Promise<void> } | null = null;

/** Reads the row again; requests made meanwhile share one reading. */
export function refreshProfile(): Promise<void> {
  const { user } = accountStore.get();
  if (!user) return Promise.resolve();
  if (reading?.accountId === user.id) return reading.done;
  const own = {
    accountId: user.id,
    done: readRow(user)
      .catch((error) => console.warn("[account] the profile cannot be read", error))
      .finally(() => {
        if (reading === own) reading = null;
      }),
  };
  reading = own;
  return own.done;
}

/** Writes columns of the player's own row, and again after a lost answer. Fails with the server's message. */
export async function updateProfile(columns: ProfileUpdate): Promise<void> {
  const id = currentId();
  if (!id) return;
  // Rows that came meanwhile are newer in all other columns.
  const written = Object.keys(columns).join(", ");
  const data = await callUntilAnswered(async () => {
    requireAccount(id);
    const update = profiles().update(columns).eq("id", id).select(written);
    return dataOf(await update.abortSignal(soon()).single<Partial<ProfileRow>>());
  }, IMPATIENT_TRIES);
  if (currentId() === id) setProfile((profile) => profile && { ...profile, ...data });
}

// ---------------------------------------------------------------- credits

/** Credits a match. A failed credit is kept for later, and the failure reaches the caller. */
export async function creditProgress(xp: number, coins: number): Promise<CreditResult | null> {
  const id = currentId();
  if (!id) return null;
  const asked = changes;
  const result = await creditProgressFor(id, xp, coins);
  // The figures of this account must not reach the save of the next one.
  if (currentId() !== id) return null;
  if (result) {
    const { grantedXp, grantedCoins, ...held } = result;
    if (xp > 0 && grantedXp < Math.round(xp)) noteLimit("xp.dayCap", "⭐", "xpcap");
    if (coins > 0 && grantedCoins < Math.round(coins)) noteLimit("coins.dayCap", "🪙", "coincap");
    if (changes === asked) setProfile((profile) => profile && { ...profile, ...held });
  }
  await refreshProfile();
  return result;
}

function noteLimit(text: TextKey, icon: string, key: string): void {
  pushToast({ text: translate(text), icon, priority: "medium", key });
}

// ---------------------------------------------------------------- the session

let unwatch: (() => void) | undefined;

function watchProfile(id: string): () => void {
  const feed: RowFeed = { table: "profiles", event: "UPDATE", filter: `id=eq.${id}`, onChange: takeEvent };
  return watchRows(`profile:${id}`, [feed], (wasCutOff) => wasCutOff && refreshProfile());
}

/** An event may leave out large columns that did not change. */
function takeEvent({ new: row }: RowChange<ProfileRow>): void {
  const { profile } = accountStore.get();
  if (profile) {
    takeRow({ ...profile, ...row });
  } else {
    changes++;
    void refreshProfile();
  }
}

/** An account that was deleted; the client reports its session until the sign-out is through. */
let abandonedId: string | null = null;

export const isAbandoned = (user: User | null): boolean => user !== null && user.id === abandonedId;

/** The client reports a session again after each refresh of its token; only another user is a change. */
function takeSession(reported: Session | null): void {
  const state = accountStore.get();
  const session = isAbandoned(reported?.user ?? null) ? null : reported;
  const user = session?.user ?? null;
  const same = user?.id === state.user?.id;
  if (!same) releaseProfile();
  accountStore.set({ session, user, profile: same ? state.profile : null, loading: false });
  if (same) return;
  unwatch?.();
  unwatch = user ? watchProfile(user.id) : undefined;
  void refreshProfile();
}

/** From its deletion on a guest plays: nothing is sent for the account, and no late row of it reaches the device. */
export function abandonAccount(): void {
  abandonedId = currentId() ?? abandonedId;
  takeSession(null);
}

let started = false;

/** Starts following the session. A later call, by a page that opens, reads the row again. */
export function startAccount(): void {
  if (started) {
    void refreshProfile();
    return;
  }
  started = true;
  const { auth } = backend();
  auth.onAuthStateChange((_event, session) => takeSession(session));
  auth
    .getSession()
    .then(({ data }) => data.session)
    .catch(() => null)
    .then((session) => {
      // A report that came first is at least as new.
      if (accountStore.get().loading) takeSession(session);
    });
  window.addEventListener("focus", () => void refreshProfile());
}
