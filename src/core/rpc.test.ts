import type { SupabaseClient } from "@supabase/supabase-js";
import { afterEach, expect, test, vi } from "vitest";
import { setBackendClient } from "./backend";
import { callRpc, callUntilAnswered, Refusal, requireUserId } from "./rpc";

const install = (standIn: object) => setBackendClient(standIn as SupabaseClient);

afterEach(() => setBackendClient(null));

test("a call answers the procedure's data or fails with the server's message", async () => {
  install({
    rpc: async (name: string, params?: object) =>
      name === "add_xp" ? { data: params, error: null } : { data: null, error: { message: "Room is full" } },
  });
  await expect(callRpc("add_xp", { p_xp: 5 })).resolves.toEqual({ p_xp: 5 });
  await expect(callRpc("join_room")).rejects.toThrow(/^Room is full$/);
});

test("a call is repeated until the server has answered, and no longer than it makes sense", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // None of these carries the code P0001, so each is thrown as a plain error and leads to another
  // try.
  const failures = [
    { message: "TypeError: Failed to fetch", code: "" },
    { message: "deadlock detected", code: "40P01" },
    { message: "Too many requests" },
  ];
  const refusal = { message: "You did not play this round.", code: "P0001" };
  const outcomeOf = async (errors: object[], last: object) => {
    // Each call uses up one error; once the list is empty, `last` answers every further call, and
    // null there means success. The list is emptied on the way, which is why callers pass copies
    // of `failures`.
    const rpc = vi.fn(async () => ({ data: "paid", error: errors.shift() ?? last }));
    install({ rpc });
    // Caught at once, so a failure becomes a value to compare and is no unhandled rejection while
    // the clock moves on.
    const call = callUntilAnswered(() => callRpc("settle")).catch((error) => error);
    // Ten minutes cover the longest case: 60 tries with 59 pauses of 3 s take 177 s.
    await vi.advanceTimersByTimeAsync(600_000);
    return [await call, rpc.mock.calls.length];
  };
  expect(await outcomeOf([...failures], null!)).toEqual(["paid", 4]);
  expect(await outcomeOf([...failures], refusal)).toEqual([new Refusal(refusal.message), 4]);
  const [failure, tries] = await outcomeOf([], failures[1]);
  expect(failure).toEqual(new Error("deadlock detected"));
  expect(tries).toBeLessThan(100);
  vi.useRealTimers();
});

test("an account id needs a sign-in", async () => {
  const signedInAs = (session: object | null) =>
    install({ auth: { getSession: async () => ({ data: { session }, error: null }) } });
  signedInAs({ user: { id: "u1" } });
  await expect(requireUserId()).resolves.toBe("u1");
  signedInAs(null);
  await expect(requireUserId()).rejects.toThrow("Sign in required");
});
