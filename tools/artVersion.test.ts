/*
 * Ties the version of kept pictures to the drawing code, using a copy of `src` that can be changed
 * freely.
 */
import { appendFileSync, cpSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { PREVIEW_CACHE_VERSION } from "../src/core/imageCache";
import { artVersion } from "./artVersion";
import { ROOT } from "./vite";

test("kept pictures go when the art changes, and stay when a page or a test does", () => {
  const src = mkdtempSync(join(tmpdir(), "quillmoor-art-"));
  onTestFinished(() => rmSync(src, { recursive: true }));
  cpSync(join(ROOT, "src"), src, { recursive: true });
  // The hash takes in file contents and no paths, so the copy gives the same version as the
  // original folder.
  const before = artVersion(src);
  expect(PREVIEW_CACHE_VERSION).toBe(`${before}.islander`);

  // The first lies outside the drawing folders; the second is in one, but its ending rules it out.
  for (const file of ["routes.tsx", "art/some.test.ts"]) appendFileSync(join(src, file), "// more");
  expect(artVersion(src)).toBe(before);
  appendFileSync(join(src, "art/characters/drawCharacter.ts"), "// more");
  expect(artVersion(src)).not.toBe(before);
});
