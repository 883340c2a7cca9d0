/*
 * Runs the import rules on small source trees written to a temporary folder. `check` writes the
 * files, applies one of the two rule sets and returns its sentences. The folder is removed after
 * each test, so no file of one case can add a fault to the next.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { afterEach, expect, test } from "vitest";
import { checkArrows, checkBackendArrows } from "./arrows.mjs";

const src = mkdtempSync(join(tmpdir(), "arrows-"));
afterEach(() => rmSync(src, { recursive: true, force: true }));

function check(files: Record<string, string>, rules = checkArrows): string[] {
  for (const [file, text] of Object.entries(files)) {
    // Also brings back the root folder, which the hook has removed after the test before.
    mkdirSync(dirname(join(src, file)), { recursive: true });
    writeFileSync(join(src, file), text);
  }
  return rules(src);
}

test("imports that go down, and lazy pages, are welcome", () => {
  // "react" has no leading dot, so the rules do not look at it.
  const faults = check({
    "routes.tsx": 'const page = lazy(() => import("./menus/Home"));',
    "menus/Home.tsx": 'import { a } from "../core/a";\nimport "react";',
    "core/a.ts": 'export * from "./b";',
    "core/b.ts": "",
  });
  expect(faults).toEqual([]);
});

test.each([
  [
    "an upward import",
    { "core/a.ts": 'import type {\n  B,\n} from "../sim/b";', "sim/b.ts": "" },
    "core stands below sim",
  ],
  ["a lazy upward import", { "core/a.ts": 'import("../sim/b")', "sim/b.ts": "" }, "core stands below sim"],
  ["a page that loads at once", { "routes.tsx": 'import "./menus/Home";', "menus/Home.tsx": "" }, "lazy"],
  ["use of the roof", { "main.tsx": "", "core/a.ts": 'import "../main";' }, "nothing imports the roof"],
  ["a way out of the house", { "core/a.ts": 'import "../../tools/x";' }, "outside"],
  ["an unknown room", { "cellar/a.ts": "" }, "no known room"],
  [
    "a circle",
    {
      "sim/a.ts": 'export { b } from "./b";',
      "sim/b.ts": 'import "./c";',
      "sim/c.ts": 'import type { A } from "./a";',
    },
    "circle: sim/a.ts → sim/b.ts → sim/c.ts → sim/a.ts",
  ],
])("%s is a fault", (_, files, fault) => {
  // The list must hold exactly one sentence, so a case also fails when its files break a second
  // rule.
  expect(check(files)).toEqual([expect.stringContaining(fault)]);
});

test("the backend may use the game, but no tool and no circle", () => {
  // Here the temporary folder plays the backend. The path into `src` leads to no file, which is
  // enough: the rule judges by the path alone. "./a" must resolve to `a.ts`, or the circle would
  // not close.
  const files = {
    "server/a.ts": 'import "../../src/core/x";\nimport "./b.mjs";',
    "server/b.mjs": 'import "./a";\nimport "../../tools/x.mjs";',
  };
  expect(check(files, checkBackendArrows)).toEqual([
    expect.stringContaining("tools/x.mjs: it stands above the backend"),
    expect.stringContaining("circle"),
  ]);
});
