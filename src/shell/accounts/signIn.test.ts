// @vitest-environment jsdom
import { afterEach, expect, test, vi } from "vitest";
import { isPhone } from "../../core/phone";
import { authErrorKey } from "./authErrors";
import { confirmationAddress } from "./emailAccounts";
import { capturePendingInvite, clearPendingInvite, readPendingInvite } from "./pendingInvite";

vi.mock("../../core/phone", async (original) => ({
  ...(await original<typeof import("../../core/phone")>()),
  isPhone: vi.fn(() => false),
}));

afterEach(() => vi.unstubAllEnvs());

test.each([
  [{ message: "INVALID login credentials" }, "auth.err.invalidCredentials"],
  [{ code: "email_exists" }, "auth.err.userExists"],
  [{ message: "Password should be longer" }, "auth.err.weakPassword"],
  [{ code: "validation_failed", message: "Password cannot be longer than 72 characters" }, "kacc.err.long"],
  [{ code: "validation_failed", message: "Unable to validate email address" }, "auth.err.invalidEmail"],
  [{ code: "over_email_send_rate_limit" }, "auth.err.rateLimited"],
  [{ name: "AuthRetryableFetchError", status: 0 }, "auth.err.offline"],
  [new Error("boom"), "common.error"],
  [undefined, "common.error"],
])("%j is explained by %s", (error, key) => {
  expect(authErrorKey(error)).toBe(key);
});

test("the link in a confirmation mail can be opened outside the phone app", () => {
  vi.stubEnv("VITE_PUBLIC_SITE", "https://play.example.org");
  expect(confirmationAddress()).toBe(window.location.origin);
  vi.mocked(isPhone).mockReturnValue(true);
  expect(confirmationAddress()).toBe("https://play.example.org");
});

test("an invite waits until it is claimed", () => {
  window.history.replaceState(null, "", "/auth?ref=abcd-12");
  capturePendingInvite();
  window.history.replaceState(null, "", "/auth?ref=x");
  capturePendingInvite();
  expect(readPendingInvite()).toBe("ABCD12");
  clearPendingInvite();
  expect(readPendingInvite()).toBeNull();
});
