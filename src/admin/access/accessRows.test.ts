/*
 * Checks the row search and the requirement texts against the campaign table itself, so a change
 * to its first worlds or their stars can break it.
 */
import { expect, test } from "vitest";
import { accessRows, findRows } from "./accessRows";

test("a world's name finds its levels, each with the way there", () => {
  const found = findRows(accessRows("campaign"), " SUMMER para ");
  expect(found.map(({ id }) => id)).toEqual(["s1", "s2", "s3", "s4", "s5"]);
  expect(found.slice(0, 2).map(({ requirement }) => requirement)).toEqual([
    "Open from the start",
    "0★ in Campaign + clear the previous level",
  ]);
  expect(accessRows("io")[1].requirement).toBe("8★ in Campaign");
});
