// @vitest-environment jsdom
import { expect, test, vi } from "vitest";
import { backend } from "./backend";

const SESSION = { access_token: "new", refresh_token: "r", expires_in: 3600, user: { id: "ana" } };
/**
 * The end lies in 1970, so `getSession` has to renew before it can answer.
 */
const EXPIRED = { ...SESSION, access_token: "old", expires_at: 1 };

test.each([
  ["a busy server", new Response(null, { status: 429 }), "new"],
  ["a school's filter", new Response("<h1>Blocked</h1>", { status: 403 }), "new"],
  ["its end", Response.json({ error_code: "refresh_token_not_found" }, { status: 400 }), undefined],
])("a sign-in whose renewal meets %s", async (_what, first, token) => {
  // Only the first request gets this answer; later ones get a new session. The refused sign-in
  // must thus end without a second try, while the other two recover by asking again.
  const answers = [first];
  vi.stubGlobal("WebSocket", class {});
  vi.stubGlobal("fetch", async () => answers.pop() ?? Response.json(SESSION));
  localStorage.setItem("quillmoor.auth", JSON.stringify(EXPIRED));
  const { data } = await backend().auth.getSession();
  expect(data.session?.access_token).toBe(token);
});
