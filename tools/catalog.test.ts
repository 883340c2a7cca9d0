/*
 * Fails when the stored SQL differs by even one character from what the tables give now.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { CATALOGUE_FILE, catalogueSql } from "./catalog";

test("the server's price list equals the game's tables", () => {
  const upToDate = readFileSync(CATALOGUE_FILE, "utf8") === catalogueSql();
  expect(upToDate, "The tables have changed: run `npm run catalog`.").toBe(true);
});
