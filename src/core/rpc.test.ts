import type { SupabaseClient } from "@supabase/supabase-js";
import { afterEach, expect, test } from "vitest";
import { setBackendClient } from "./backend";
import { callRpc, requireUserId } from "./rpc";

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

test("an account id needs a sign-in", async () => {
  const signedInAs = (session: object | null) =>
    install({ auth: { getSession: async () => ({ data: { session }, error: null }) } });
  signedInAs({ user: { id: "u1" } });
  await expect(requireUserId()).resolves.toBe("u1");
  signedInAs(null);
  await expect(requireUserId()).rejects.toThrow("Sign in required");
});
