/** `npm test -- [step ...]` runs the checks, all or the named ones, and ends with one line that sums them up. */
import { spawn } from "node:child_process";
import { fileURLToPath } from "node:url";

const root = fileURLToPath(new URL("..", import.meta.url));

/** The browser comes last and alone: it plays in real time and needs the machine for itself. */
const STAGES = [
  {
    lint: "biome ci --colors=off --error-on-warnings",
    arrows: "node tools/arrows.mjs",
    types: "tsc && tsc -p src && tsc -p backend",
    unit: "vitest run --reporter=dot",
  },
  { browser: "vitest run --reporter=dot --config e2e/vitest.config.ts" },
];

const wanted = process.argv.slice(2);
const known = STAGES.flatMap((stage) => Object.keys(stage));
const unknown = wanted.filter((name) => !known.includes(name));
if (unknown.length > 0) {
  console.error(`There is no step ${unknown.join(", ")}. The steps are ${known.join(", ")}.`);
  process.exit(1);
}

/**
 * Runs one step and keeps its output for the case that it fails.
 * @param {string} name
 * @param {string} command
 * @returns {Promise<{ name: string, passed: boolean }>}
 */
function run(name, command) {
  return new Promise((done) => {
    const start = Date.now();
    const env = { ...process.env, NO_COLOR: "1", PATH: `${root}node_modules/.bin:${process.env.PATH}` };
    const child = spawn(command, { cwd: root, env, shell: true, stdio: ["ignore", "pipe", "pipe"] });
    let output = "";
    /** @param {string} text */
    const keep = (text) => {
      output += text;
    };
    child.stdout.setEncoding("utf8").on("data", keep);
    child.stderr.setEncoding("utf8").on("data", keep);
    child.on("close", (code) => {
      const passed = code === 0;
      if (!passed) console.log(`\n${output.trimEnd()}\n`);
      console.log(
        `${name}: ${passed ? "passed" : "failed"} after ${((Date.now() - start) / 1000).toFixed(1)} s`,
      );
      done({ name, passed });
    });
  });
}

/** @type {{ name: string, passed: boolean }[]} */
const results = [];
for (const stage of STAGES) {
  const steps = Object.entries(stage).filter(([name]) => wanted.length === 0 || wanted.includes(name));
  results.push(...(await Promise.all(steps.map(([name, command]) => run(name, command)))));
}

/** @param {boolean} passed */
const names = (passed) =>
  results
    .filter((step) => step.passed === passed)
    .map((step) => step.name)
    .join(", ");
const parts = [names(true) && `Passed: ${names(true)}.`, names(false) && `Failed: ${names(false)}.`];
console.log(parts.filter(Boolean).join(" "));
process.exitCode = names(false) ? 1 : 0;
