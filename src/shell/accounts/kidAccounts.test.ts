// @vitest-environment jsdom
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { setBackendClient } from "../../core/backend";
import { kidLogIn, kidSignUp } from "./kidAccounts";

const NAME = "SunnyOtter4821";
const invoke = vi.fn();
const signInWithPassword = vi.fn();

beforeEach(() => {
  // `mockReset` also drops one-time answers left over from an earlier test, and by default both
  // calls succeed.
  invoke.mockReset().mockResolvedValue({ error: null });
  signInWithPassword.mockReset().mockResolvedValue({ error: null });
  setBackendClient({ functions: { invoke }, auth: { signInWithPassword } } as unknown as SupabaseClient);
});

afterEach(() => setBackendClient(null));

/**
 * Mimics a refused function call: the server's answer is a `Response` in `context`, and
 * `signUpFault` reads the code from its JSON body.
 */
const refusal = (body: string) => ({
  error: Object.assign(new Error("status 4xx"), { context: new Response(body) }),
});
const WRONG = { error: { status: 400, message: "Invalid login credentials" } };

test.each([
  ["a refused name", refusal('{"error":"invalid_name"}'), "invalid_name"],
  ["an unknown refusal", refusal('{"error":"moon"}'), "server_error"],
  ["no JSON", refusal("<html>"), "server_error"],
  ["no connection", { error: Object.assign(new Error("no"), { name: "FunctionsFetchError" }) }, "offline"],
])("sign-up, %s", async (_name, answer, code) => {
  invoke.mockResolvedValue(answer);
  await expect(kidSignUp(NAME, "secret words")).rejects.toMatchObject({ name: "KidAccountError", code });
  // A refusal other than "taken" ends the sign-up before any login is tried.
  expect(signInWithPassword).not.toHaveBeenCalled();
});

test("a second try finds the account that the first one made", async () => {
  const unanswered = Object.assign(new Error("{}"), { name: "AuthRetryableFetchError" });
  // The account is made, but the login after it gets no answer, so the first try ends as
  // "offline".
  signInWithPassword.mockResolvedValueOnce({ error: unanswered });
  await expect(kidSignUp(NAME, "secret words")).rejects.toMatchObject({ code: "offline" });
  // Now the name is taken, yet the login with the same password works, so the sign-up counts as
  // done.
  invoke.mockResolvedValue(refusal('{"error":"taken"}'));
  await expect(kidSignUp(NAME, "secret words")).resolves.toBeUndefined();
});

test("only a name whose password is another one is taken", async () => {
  invoke.mockResolvedValue(refusal('{"error":"taken"}'));
  // Being slowed down says nothing about whose name it is, so that fault comes through instead of
  // "taken".
  signInWithPassword.mockResolvedValueOnce({ error: { status: 429, message: "slow down" } });
  await expect(kidSignUp(NAME, "secret words")).rejects.toMatchObject({ code: "rate_limited" });
  // Only a refused password shows that the name belongs to somebody else.
  signInWithPassword.mockResolvedValueOnce(WRONG);
  await expect(kidSignUp(NAME, "secret words")).rejects.toMatchObject({ code: "taken" });
});

test("a name that can't exist isn't sent", async () => {
  // `canonicalKidUsername` finds no name in this, so the login fails before the backend is asked.
  await expect(kidLogIn("Sunny Shark 4821", "secret words")).rejects.toMatchObject({ code: "wrong_login" });
  expect(signInWithPassword).not.toHaveBeenCalled();
});
