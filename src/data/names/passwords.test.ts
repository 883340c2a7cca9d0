/*
 * Probes both password checks around their limits, in characters and in UTF-8 bytes.
 */
import { expect, test } from "vitest";
import { checkKidPassword, checkPassword } from "./passwords";

// A Cyrillic letter takes two bytes: 37 of them make 74, over the limit of 72, while 36 just fit.
test.each([
  [" ".repeat(8), "short"],
  ["1234567", "short"],
  ["x".repeat(65), "long"],
  ["я".repeat(37), "long"],
  ["my-SUNNYotter4821", "name"],
  ["x".repeat(64), null],
  ["я".repeat(36), null],
])("a child's password %j: %s", (password, fault) => {
  expect(checkKidPassword(password, "SunnyOtter4821")).toBe(fault);
});

test.each([
  ["short", "short"],
  ["x".repeat(73), "long"],
  ["م".repeat(48), "long"],
  ["secret", null],
])("a grown-up's password %j: %s", (password, fault) => {
  expect(checkPassword(password)).toBe(fault);
});
