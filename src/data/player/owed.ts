/**
 * What the device must still tell the server, or be paid for. One rule holds for all of it: an entry stands on the
 * device, with its account and an id, before its first call goes out, and only the server's answer or its age settles
 * it. A refusal ends the tries of this page, and the next one asks once more. So each call must be one that may arrive
 * late, or twice: then whatever is in doubt after a lost reply, in a closed tab or between two tabs is sent again.
 *
 * `screens/owed/useOwed.ts` collects what is left over.
 */
import { DAY_MS } from "../../core/clock";
import { callUntilAnswered, Refusal, requireUserId } from "../../core/rpc";
import { readJson, writeJson } from "../../core/storage";

/** Where the entries of each kind stand. Whoever adds one also adds it to `screens/owed/collect.ts`. */
export const OWED_KEYS = {
  rounds: "quillmoor.round",
  lives: "quillmoor.openLives",
  runningLives: "quillmoor.runningLives",
  heroesEnds: "quillmoor.heroesEnds",
  lands: "quillmoor.wonLands",
  /** One land, as older versions of the game write it. */
  formerLand: "quillmoor.wonStage",
  passMatches: "quillmoor.passMatches",
  oneChance: "quillmoor.oneChance",
} as const;

const MAX_AGE_MS = 7 * DAY_MS;
/** Of one account, in one list. More than anybody plays in a day without a line. */
const MOST = 100;

type Fields = Record<string, unknown>;

export interface Owed {
  id: string;
  /** The account. Guests have no entries. */
  userId: string;
  /** When it came about, in epoch milliseconds. */
  at: number;
  /** The server has answered. */
  isSettled?: boolean;
}

export interface OwedList<Entry extends Owed> {
  key: string;
  /** Checks what was stored, also by older versions of the game; null for what is no entry. */
  read(stored: Fields): Entry | null;
  /** Settled entries stay until the next one comes, because their page may be loaded again. */
  keepsSettled?: boolean;
}

/**
 * Calls that this tab is making, and those that the server has refused since the page was loaded: ids of entries, after
 * the key of their list if the call is the one that settles them. A won land has the id of its life.
 */
const underWay = new Set<string>();
const refused = new Set<string>();

/** For tests: what this tab has tried is forgotten, as by a page that is loaded anew. */
export function testNewPage(): void {
  underWay.clear();
  refused.clear();
}

/** For `read`: the fields that all entries have. Those of older versions have no time, and begin to age when sent. */
export function readOwed({ id, userId, at, isSettled }: Fields): Owed | null {
  if (typeof id !== "string" || typeof userId !== "string") return null;
  const now = Date.now();
  // A clock that was ahead must not keep an entry for ever.
  const since = Number.isFinite(at) ? Math.min(at as number, now) : now;
  return { id, userId, at: since, isSettled: isSettled === true };
}

// ---------------------------------------------------------------- the stored list

export function owedEntries<Entry extends Owed>({ key, read }: OwedList<Entry>): Entry[] {
  const stored = readJson(key);
  if (!Array.isArray(stored)) return [];
  return stored
    .map((entry) => read(Object(entry)))
    .filter((entry) => entry !== null && Date.now() - entry.at < MAX_AGE_MS) as Entry[];
}

const isSame = (a: Owed, b: Owed): boolean => a.id === b.id && a.userId === b.userId;

/** Stores an entry as it is now, in the place of its earlier state. False where the device refuses. */
export function keepOwed<Entry extends Owed>(list: OwedList<Entry>, entry: Entry): boolean {
  const entries = owedEntries(list);
  const index = entries.findIndex((other) => isSame(other, entry));
  if (index >= 0) {
    entries[index] = entry;
    return writeJson(list.key, entries);
  }
  const open = entries.filter(({ isSettled }) => !isSettled);
  const own = open.filter(({ userId }) => userId === entry.userId);
  const oldest = own.length < MOST ? undefined : own[0];
  return writeJson(list.key, [...open.filter((other) => other !== oldest), entry]);
}

/** Nothing more is to be told or paid. */
export function settleOwed<Entry extends Owed>(list: OwedList<Entry>, entry: Entry): void {
  entry.isSettled = true;
  if (list.keepsSettled) keepOwed(list, entry);
  else
    writeJson(
      list.key,
      owedEntries(list).filter((other) => !isSame(other, entry)),
    );
}

const callName = ({ key }: Pick<OwedList<Owed>, "key">, { id }: Owed): string => `${key} ${id}`;

/** What this tab may send for an account, the oldest first: nothing that is on its way already or was refused. */
export const openEntries = <Entry extends Owed>(list: OwedList<Entry>, userId: string): Entry[] =>
  owedEntries(list).filter((entry) => {
    const isCalled = (name: string): boolean => underWay.has(name) || refused.has(name);
    return (
      entry.userId === userId && !entry.isSettled && !isCalled(entry.id) && !isCalled(callName(list, entry))
    );
  });

/**
 * Whether anything may be stored for an account. Checks no entry any further, because the menu asks as it starts. Those
 * that are too old stay until their list is next written.
 */
export const isAnythingOwed = (userId: string): boolean =>
  Object.values(OWED_KEYS).some((key) =>
    [readJson(key)].flat().some((entry) => {
      const { userId: owner, isSettled, at } = Object(entry);
      return owner === userId && isSettled !== true && !(Date.now() - at >= MAX_AGE_MS);
    }),
  );

// ---------------------------------------------------------------- calls

/**
 * Calls the server for an account until it answers, for three minutes unless `tries` says otherwise. Fails after the
 * last one, and at a refusal. `id` is the entry's, if the call has one.
 */
export async function callFor<Answer>(
  { id, userId }: Pick<Owed, "id" | "userId">,
  call: () => Promise<Answer>,
  tries?: number,
  name = id,
): Promise<Answer> {
  underWay.add(name);
  try {
    return await callUntilAnswered(async () => {
      // The server counts for whoever is signed in when the call arrives. After a long sleep that may be nobody yet.
      if ((await requireUserId()) !== userId) throw new Error("Another account is signed in");
      return call();
    }, tries);
  } catch (error) {
    if (error instanceof Refusal) refused.add(name);
    throw error;
  } finally {
    underWay.delete(name);
  }
}

/** Stores an entry, calls the server for it as `callFor` does, and settles it. */
export async function sendOwed<Entry extends Owed, Answer>(
  list: OwedList<Entry>,
  entry: Entry,
  call: () => Promise<Answer>,
  tries?: number,
): Promise<Answer> {
  keepOwed(list, entry);
  const answer = await callFor(entry, call, tries, callName(list, entry));
  settleOwed(list, entry);
  return answer;
}
