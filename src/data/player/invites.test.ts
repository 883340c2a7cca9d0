/*
 * Checks how typed invite codes are cleaned and which address a shared link gets, with the phone
 * check, the page's origin and the public site replaced for each case.
 */
import { afterEach, expect, test, vi } from "vitest";
import { inviteLink, parseInviteCode } from "./invites";

/**
 * `vi.mock` is moved above the imports, so the flag that its factory reads has to be hoisted as
 * well.
 */
const phone = vi.hoisted(() => ({ on: false }));
vi.mock("../../core/phone", () => ({ isPhone: () => phone.on }));

afterEach(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

// Digits of other scripts become Latin ones, while accented letters are dropped, which leaves ABC
// one short of the four needed.
test.each([
  [" ab-12 cd ", "AB12CD"],
  ["a1b2", "A1B2"],
  ["abc", null],
  ["\u0664ab\u06f1", "4AB1"],
  ["\u00e9\u00e8abc", null],
  ["-abcdefghij0123456789", "ABCDEFGHIJ012345"],
])("code typed as %j: %s", (text, code) => {
  expect(parseInviteCode(text)).toBe(code);
});

test.each([
  [false, "https://play.example", "https://site.example", "https://play.example/auth?ref=ABCD"],
  [true, "https://localhost", "https://site.example", "https://site.example/invite?ref=ABCD"],
  [true, "https://localhost", "", "https://localhost/auth?ref=ABCD"],
  [false, undefined, "https://site.example", "https://site.example/invite?ref=ABCD"],
])("link on a phone: %s, page %s, site %j", (onPhone, origin, site, link) => {
  phone.on = onPhone;
  vi.stubGlobal("location", origin && { origin });
  vi.stubEnv("VITE_PUBLIC_SITE", site);
  expect(inviteLink("ABCD")).toBe(link);
});
