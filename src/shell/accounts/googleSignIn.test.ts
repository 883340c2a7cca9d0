// @vitest-environment jsdom
import type { SupabaseClient } from "@supabase/supabase-js";
import { createMemoryHistory } from "@tanstack/react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { backend, setBackendClient } from "../../core/backend";
import { googleLogin, isPhone } from "../../core/phone";
import { answerAgeGate, clearAgeGate } from "../family/ageGate";
import { followAddress } from "../whereabouts";
import { GoogleSignInError, googleSignInMessage, signInWithGoogle } from "./googleSignIn";
import { signOutAccount } from "./signOut";

// Stands in for the phone module, so that `isPhone` picks the native or the web path and no real
// Google login is opened.
vi.mock("../../core/phone", () => ({
  isPhone: vi.fn(() => true),
  googleLogin: { initialize: vi.fn(), login: vi.fn(), logout: vi.fn() },
}));

const auth = {
  signInWithIdToken: vi.fn(async (_given: { token: string; nonce: string }) => ({ error: null })),
  signInWithOAuth: vi.fn(async () => ({ error: null })),
  signOut: vi.fn(async () => ({ error: null as Error | null })),
};

beforeEach(() => {
  // Forgets recorded calls but keeps implementations: an `isPhone` answer set with
  // `mockReturnValue` lasts into the tests after it.
  vi.clearAllMocks();
  setBackendClient({ auth } as unknown as SupabaseClient);
  vi.stubEnv("VITE_GOOGLE_CLIENT_ID", "client");
  vi.spyOn(console, "error").mockImplementation(() => {});
  // Passes the age gate as an adult; without an answer `signInWithGoogle` rejects before it
  // reaches either path.
  answerAgeGate(1990, 1);
});

afterEach(() => {
  setBackendClient(null);
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
});

test("on the phone Google gets the nonce's digest and the backend the nonce", async () => {
  // The first load fails and the second works, which shows that `loadSocialLogin` drops a failed
  // promise and calls `initialize` again. The promise that worked then stays in its module for the
  // later tests.
  vi.mocked(googleLogin.initialize).mockRejectedValueOnce(new Error("not loaded")).mockResolvedValue();
  vi.mocked(googleLogin.login).mockResolvedValue("token");
  await expect(signInWithGoogle()).rejects.toMatchObject({ reason: "failed", message: "not loaded" });
  await expect(signInWithGoogle()).resolves.toBe("signed-in");
  const { nonce, token } = auth.signInWithIdToken.mock.lastCall![0];
  const digest = await crypto.subtle.digest("SHA-256", new TextEncoder().encode(nonce));
  // 32 random bytes at two hex digits each make 64 characters.
  expect(nonce).toMatch(/^[0-9a-f]{64}$/);
  expect(googleLogin.login).toHaveBeenCalledWith(Buffer.from(digest).toString("hex"));
  expect(token).toBe("token");

  // No code is set on this error, so the word "canceled" in its message is what marks it as a
  // cancellation.
  vi.mocked(googleLogin.login).mockRejectedValueOnce(new Error("The user canceled"));
  await expect(signInWithGoogle()).rejects.toMatchObject({ reason: "cancelled" });
});

test("nobody leaves the page for a provider that is switched off", async () => {
  vi.mocked(isPhone).mockReturnValue(false);
  // Each fetch serialises this same object, so flipping the flag further down changes the next
  // answer without a new stub.
  const settings = { external: { google: false } };
  vi.stubGlobal("fetch", async () => Response.json(settings));
  await expect(signInWithGoogle()).rejects.toMatchObject({ reason: "not-configured" });
  expect(auth.signInWithOAuth).not.toHaveBeenCalled();
  settings.external.google = true;
  await expect(signInWithGoogle()).resolves.toBe("redirecting");
});

test.each([true, false])(
  "Google comes to nobody who has gone on into a match; on the phone: %s",
  async (phone) => {
    vi.mocked(isPhone).mockReturnValue(phone);
    vi.mocked(googleLogin.initialize).mockResolvedValue();
    vi.stubGlobal("fetch", async () => Response.json({ external: { google: true } }));
    const history = createMemoryHistory();
    const unfollow = followAddress(history);
    // Deliberately not awaited: the call has only reached its first wait when the push below
    // changes the address, so `isHere()` is false by the time Google would be asked.
    const signedIn = signInWithGoogle();
    history.push("/play");
    await expect(signedIn).rejects.toMatchObject({ reason: "cancelled" });
    expect(googleLogin.login).not.toHaveBeenCalled();
    expect(auth.signInWithOAuth).not.toHaveBeenCalled();
    unfollow();
  },
);

test("children never get there", async () => {
  clearAgeGate();
  await expect(signInWithGoogle()).rejects.toThrow("Sign-in is not available.");
});

test("signing out ends this device's session only, also with the server out of reach", async () => {
  await signOutAccount();
  expect(auth.signOut).toHaveBeenCalledWith({ scope: "local" });

  // `expires_at` counts seconds, and 2 ** 32 lies in the year 2106, so the stored session needs no
  // refresh while the server is out of reach.
  const session = { access_token: "a", refresh_token: "r", expires_at: 2 ** 32, user: { id: "ana" } };
  localStorage.setItem("quillmoor.auth", JSON.stringify(session));
  vi.stubGlobal("fetch", () => Promise.reject(new TypeError("Failed to fetch")));
  // Drops the stub, so that the next `backend()` is a client that picks up the session stored
  // above.
  setBackendClient(null);
  const users: unknown[] = [];
  backend().auth.onAuthStateChange((_event, now) => void users.push(now?.user.id));
  // The stored session must be reported before signing out; otherwise the final undefined could
  // not be told from never having been signed in.
  await vi.waitFor(() => expect(users).toContain("ana"));
  await signOutAccount();
  expect([users.at(-1), localStorage.getItem("quillmoor.auth")]).toEqual([undefined, null]);
});

test("messages", () => {
  // An error of another class counts as "failed", here in Hebrew; "fr" has no texts, so the next
  // line expects English.
  expect(googleSignInMessage(new Error("any"), "he")).toMatch(/נכשלה/);
  expect(googleSignInMessage(new GoogleSignInError("cancelled"), "fr")).toBe("Google sign-in was cancelled.");
});
