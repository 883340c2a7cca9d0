/*
 * Pins the form of kid usernames from both sides, as generated and as typed, and the two marks by
 * which an account counts as a kid's.
 */
import { expect, test } from "vitest";
import { canonicalKidUsername, generateKidUsername, isKidAccount, isKidUsername, kidEmail } from "./kidNames";

test("generated names have the exact form, typed ones find back to it", () => {
  for (let i = 0; i < 200; i++) expect(isKidUsername(generateKidUsername())).toBe(true);
  expect(isKidUsername("sunnyotter4821")).toBe(false);
  for (const typed of ["sunny otter 4821", "SUNNY_OTTER-4821", " Sunny.Otter.4821 "]) {
    expect(canonicalKidUsername(typed)).toBe("SunnyOtter4821");
  }
  // Each breaks one part of the form: a number that starts with 0, three digits, an animal outside
  // the list, no text.
  for (const typed of ["SunnyOtter0481", "SunnyOtter482", "SunnyShark4821", ""]) {
    expect(canonicalKidUsername(typed)).toBeNull();
  }
});

test("a kid account is told by its mark or its address", () => {
  expect(isKidAccount({ app_metadata: { kid: "true" } })).toBe(true);
  expect(isKidAccount({ email: kidEmail("SunnyOtter4821") })).toBe(true);
  expect(isKidAccount({ email: "a@example.org", app_metadata: { kid: "no" } })).toBe(false);
  expect(isKidAccount(null)).toBe(false);
});
