import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Refusal } from "../../core/rpc";
import { type BackendStandIn, useBackendStandIn } from "../../data/player/backendStandIn";
import { adminCreateSale, adminEndSale, type NewSale } from "../sales/saleCalls";
import { TEST_PLAYERS, testDetail } from "../testReplies";
import { changeAccess, changeRole, grantAction } from "./changes";
import { createDesk, type Desk, whileBusy } from "./desk";
import { loadLedgerPage, loadMorePlayers, openDesk, searchPlayers, selectPlayer } from "./loading";

let server: BackendStandIn;
let desk: Desk;

/**
 * Makes the rejected promise at the call; one made in advance could be reported as unhandled. A
 * `Refusal` is an answer, so tests of lost answers throw a plain `Error` instead.
 */
const refuse = (message: string) => () => Promise.reject(new Refusal(message));
const notice = () => desk.get().notice;
const targets = () => server.paramsOf("admin_grant").map((params) => params.p_target_user_id);

/** Keeps the procedure's next answer back until the returned function is called. */
function delayNext(name: string): () => void {
  // Taken now, so a test must put its own procedure in place before it calls `delayNext`.
  const answer = server.procedures[name];
  let release!: () => void;
  const released = new Promise<void>((resolve) => (release = resolve));
  server.procedures[name] = async (...call) => {
    // Put back before the wait, so that only one call is held and later ones are answered at once.
    server.procedures[name] = answer;
    await released;
    return answer(...call);
  };
  return release;
}

beforeEach(async () => {
  server = useBackendStandIn();
  server.procedures = {
    my_admin_level: () => "admin",
    admin_list_players: () => ({ players: TEST_PLAYERS, total: TEST_PLAYERS.length }),
    admin_get_player: ({ p_user_id }) => testDetail(String(p_user_id)),
    admin_grant: () => ({ ok: true, previous: "35", next: "135" }),
  };
  desk = createDesk();
  await openDesk(desk);
  await selectPlayer(desk, "Amelia");
});

afterEach(() => {
  // Done here so that a test which fails halfway doesn't leave fake timers to the next one.
  vi.useRealTimers();
});

test.each([
  ["a player", () => "player"],
  ["an unknown role", () => 3],
  ["a failed check", refuse("Failed to fetch")],
])("%s is turned away, and nothing is read", async (_who, level) => {
  server.procedures.my_admin_level = level;
  server.calls.length = 0;
  const other = createDesk();
  await openDesk(other);
  expect(other.get().access).toBe("denied");
  // The one call is the question for the role itself.
  expect(server.calls).toHaveLength(1);
});

// The first answer counts as a success, and only its text tells that nothing was changed. The
// capitals in the last one show that `denialCheck` ignores case.
test.each([
  [() => ({ ok: true, duplicate: true }), "Already applied (duplicate request ignored).", "open"],
  [refuse("You can't change this account."), "You can't change this account.", "open"],
  [refuse("Not Authenticated"), "Not Authenticated", "denied"],
])("a grant that changes nothing says why (%#)", async (answer, line, access) => {
  server.procedures.admin_grant = answer;
  await grantAction(desk, "diamonds", { amount: 100 });
  expect(desk.get()).toMatchObject({ access, busy: false, notice: { lines: [line] } });
});

test("a failed reload does not hide that the grant stands", async () => {
  server.procedures.admin_get_player = refuse("Failed to fetch");
  await grantAction(desk, "diamonds", { amount: 100 });
  // The result is said before the card is read again, and `noteFailure` adds its line below it.
  expect(notice()?.lines).toEqual(["Done — 35 → 135", "Failed to fetch"]);
});

test("a bulk unlock shows its progress, then what failed and why", async () => {
  const progress: unknown[] = [];
  server.procedures.admin_grant = ({ p_item_id }) => {
    // Read while the server is being asked, so it is the bar that staff see during that item's
    // wait.
    progress.push(notice()?.progress);
    if (p_item_id === "s4") return { ok: true };
    throw new Refusal(p_item_id === "zz" ? "There is no such map." : "Too many changes.");
  };
  await changeAccess(desk, "campaign", ["s2", "zz", "s3", "s4"], "unlock");
  expect(progress).toEqual([0, 0.25, 0.5, 0.75]);
  // "zz" was tried second, but its line comes last: the reason of s2 came up first, and s3 joined
  // it there.
  expect(notice()).toEqual({
    tone: "bad",
    lines: [
      "Unlocked 1 of 4 for Amelia.",
      "Failed: s2, s3 — Too many changes.",
      "Failed: zz — There is no such map.",
    ],
  });
});

test("lost answers make no change twice, and leave no other one out", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockReturnValue();
  const applied = new Map<unknown, unknown>();
  let lost = 0;
  server.procedures.admin_grant = ({ p_action_id, p_amount, p_action }) => {
    const reply = applied.has(p_action_id)
      ? { ok: true, duplicate: true }
      : { ok: true, previous: 0, next: 1 };
    // Recorded before the error is thrown: the change is made, and only its answer gets lost.
    // Setting an id again keeps its place in the map, so each entry stands for one change that
    // counted.
    applied.set(p_action_id, p_amount ?? p_action);
    if (lost-- > 0) throw new Error("TypeError: Failed to fetch");
    return reply;
  };
  /** Gives what the notice says, and what has been applied by then. */
  async function press(losses: number, action: () => Promise<void>): Promise<unknown[]> {
    lost = losses;
    const pressed = action();
    // The action must be started but not awaited before this, because under fake timers its waits
    // would never end.
    await vi.runAllTimersAsync();
    await pressed;
    return [notice()?.lines[0].split(" ")[0], ...applied.values()];
  }
  const give = (amount: number) => () => grantAction(desk, "diamonds", { amount, mode: "add" });
  const access = (action: "unlock" | "lock") => () => grantAction(desk, "world", { itemId: "ice", action });

  // The first attempt is applied and its answer lost. The second bears the same id, so 500 stands
  // there once.
  expect(await press(1, give(500))).toEqual(["Done", 500]);
  server.calls.length = 0;
  // Every attempt fails, so the notice begins with "This may have been applied". The second 500 is
  // a new change, as the one before it had been answered.
  expect(await press(9, give(500))).toEqual(["This", 500, 500]);
  expect(server.paramsOf("admin_get_player")).toHaveLength(1);
  // Another amount is another change and gets an id of its own, though the 500 is still
  // unanswered.
  expect(await press(0, give(70))).toEqual(["Done", 500, 500, 70]);
  // The same press again takes up the id of the unanswered 500, so nothing is added. That settles
  // it, and the next press adds a new 500.
  expect(await press(0, give(500))).toEqual(["Done", 500, 500, 70]);
  expect(await press(0, give(500))).toEqual(["Done", 500, 500, 70, 500]);

  applied.clear();
  await press(9, access("unlock"));
  await press(0, access("lock"));
  // The lock in between makes the earlier unlock obsolete. With its old id this one would pass for
  // a duplicate, and the world would stay locked.
  expect(await press(0, access("unlock"))).toEqual(["Done", "unlock", "lock", "unlock"]);

  await press(9, () => changeAccess(desk, "campaign", ["s2", "s3", "s4"], "unlock"));
  expect(notice()?.lines).toEqual([
    "Unlocked 0 of 3 for Amelia.",
    expect.stringMatching(/^Failed: s2 — This may have been applied/),
    "Not sent: s3, s4",
  ]);
});

test("a sale whose answer was lost is made anew once it was ended", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockReturnValue();
  server.procedures.admin_create_sale = () => Promise.reject(new Error("TypeError: Failed to fetch"));
  server.procedures.admin_end_sale = () => ({ ok: true });
  const create = async (): Promise<unknown> => {
    const made = adminCreateSale({ setId: "set-pirate" } as NewSale).catch(() => {});
    await vi.runAllTimersAsync();
    await made;
    // One press may make several attempts, so the id is taken from the latest.
    return server.paramsOf("admin_create_sale").at(-1)?.p_action_id;
  };
  const first = await create();
  // While no answer has come, a second press means the same sale and must bear the same id.
  expect(await create()).toBe(first);
  await adminEndSale("sale");
  expect(await create()).not.toBe(first);
});

test("a bulk unlock stops when the viewer has lost their role", async () => {
  server.procedures.admin_grant = refuse("forbidden");
  await changeAccess(desk, "world", ["ice", "pirate"], "unlock");
  // "forbidden" closes the console, so the second world is never sent.
  expect(targets()).toHaveLength(1);
  expect(desk.get().access).toBe("denied");
});

test("a long action keeps its player while another one is looked at", async () => {
  const release = delayNext("admin_grant");
  const action = changeAccess(desk, "campaign", ["s2", "s3", "s4"], "unlock");
  // Selecting doesn't go through `whileBusy`, so it works while the first grant is held back.
  await selectPlayer(desk, "Kofi");
  release();
  await action;
  expect(targets()).toEqual(["Amelia", "Amelia", "Amelia"]);
  expect(desk.get().selected?.profile.id).toBe("Kofi");
});

test("nothing is granted while the card changes, and late answers for an older selection are dropped", async () => {
  server.procedures.admin_diamond_ledger = () => testDetail("Amelia").ledger;
  const releases = [delayNext("admin_diamond_ledger"), delayNext("admin_get_player")];
  const late = [loadLedgerPage(desk), selectPlayer(desk, "Bo")];
  // Bo is pressed but Amelia's card is still shown, so the desk counts as busy and this sends
  // nothing.
  await grantAction(desk, "coins", { amount: 1 });
  await selectPlayer(desk, "Kofi");
  // Both answers now come too late: Bo's belongs to an older request, and the ledger rows to a
  // card that is no longer shown.
  for (const release of releases) release();
  await Promise.all(late);
  expect(targets()).toEqual([]);
  expect(desk.get().selected).toEqual(testDetail("Kofi"));
});

test("a card that can't be read leaves the one before it in use", async () => {
  server.procedures.admin_get_player = refuse("There is no such player.");
  await selectPlayer(desk, "Kofi");
  expect(notice()?.lines).toEqual(["There is no such player."]);
  const work = vi.fn();
  // Work starts only if the selection went back to Amelia. If it still named Kofi, the desk would
  // count as switching and refuse every action.
  await whileBusy(desk, work);
  expect(work).toHaveBeenCalled();
});

test("more players continue the search that the list shows, to its end", async () => {
  server.procedures.admin_list_players = ({ p_query, p_offset }) => {
    // Fails for any other query, so loading more succeeds only if the failed search for "panda"
    // left "otter" in the state.
    if (p_query !== "otter") throw new Error("Failed to fetch");
    return { players: Array.from({ length: 100 }, (_, i) => ({ id: Number(p_offset) + i })), total: 200 };
  };
  await searchPlayers(desk, "otter");
  await searchPlayers(desk, "panda");
  expect(desk.get()).toMatchObject({ listError: "Failed to fetch", playersComplete: false });
  // Asks from offset 100 and gets ids 100 to 199; 100 + 100 reaches the total of 200, which
  // completes the list.
  await loadMorePlayers(desk);
  expect(desk.get()).toMatchObject({ listError: "", playersComplete: true, players: { length: 200 } });
});

test("a database that can't page players is searched instead", async () => {
  server.procedures.admin_list_players = refuse("Could not find the function public.admin_list_players");
  server.procedures.admin_search_players = () => TEST_PLAYERS.slice(0, 2);
  await searchPlayers(desk, "");
  // The other search gives no total, and two rows against 0 count as the whole list.
  expect(desk.get()).toMatchObject({ playersComplete: true, players: { length: 2 } });
});

test("a change of role reads the card again only when it is the selected player's", async () => {
  server.procedures.admin_set_role = () => ({ level: "admin" });
  // The setup has read Amelia's card once, which would spoil the count below.
  server.calls.length = 0;
  await changeRole(desk, "Kofi", "admin", "assign");
  await changeRole(desk, "Amelia", "admin", "assign");
  expect(server.paramsOf("admin_get_player")).toEqual([{ p_user_id: "Amelia" }]);
  expect(notice()?.lines).toEqual(["Done — role is now ADMIN"]);
});
