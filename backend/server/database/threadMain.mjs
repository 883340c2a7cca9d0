/** The database's side of `thread.ts`. Plain JavaScript: a thread has no loader for TypeScript. */
import { parentPort, workerData } from "node:worker_threads";
import { openEngine } from "./engine.mjs";
import { upkeep } from "./upkeep.mjs";

/** @param {import("./thread").Report} report */
const tell = (report) => parentPort?.postMessage(report);

const opening = openEngine(workerData, (reason) => {
  tell({ gaveUp: reason });
  process.exit(); // ends this thread only
});

/**
 * @param {import("./thread").Job} job
 * @returns {Promise<never[]>} The rows, whose type only the caller knows.
 */
async function work(job) {
  const engine = await opening;
  if (job.kind === "query") return rowsOf(await engine.query(job.sql, job.params));
  if (job.kind === "transaction") return engine.transaction((tx) => transact(tx, job));
  if (job.kind === "close") await engine.close();
  if (job.kind === "listen")
    await engine.listen(job.channel, (payload) => tell({ channel: job.channel, payload }));
  return [];
}

/**
 * @param {import("@electric-sql/pglite").Transaction} tx
 * @param {import("./thread").Job & { kind: "transaction" }} job
 */
async function transact(tx, { statements, keepIf = {} }) {
  /** @type {never[]} */
  let rows = [];
  for (const { sql, params } of statements) {
    if (params) rows = rowsOf(await tx.query(sql, params));
    else await tx.exec(sql);
  }
  if (Object.entries(keepIf).some(([column, value]) => rows[0]?.[column] !== value)) await tx.rollback();
  return rows;
}

/**
 * The library says nothing of a statement that was torn off, and answers it with no rows.
 * @param {import("@electric-sql/pglite").Results<never>} results
 */
function rowsOf({ command, rows }) {
  if (!command) throw new Error("A statement did not come to its end.");
  return rows;
}

/**
 * What a torn statement leaves behind makes the next one fail, and goes only with the rollback of that. So the next
 * one is ours. If even the third fails, the error ends the server.
 * @param {import("@electric-sql/pglite").PGlite} engine
 */
async function tidyUp(engine, tries = 3) {
  try {
    await engine.exec("rollback");
    rowsOf(await engine.query("select 1"));
  } catch (error) {
    if (tries === 1) throw error;
    await tidyUp(engine, tries - 1);
  }
}

/** @param {{ id: number, job: import("./thread").Job }} message */
async function answer({ id, job }) {
  const isStatement = job.kind === "query" || job.kind === "transaction";
  try {
    tell({ id, rows: await work(job) });
  } catch (error) {
    // An error loses its own fields on the way between threads.
    const failure = /** @type {import("./thread").Failure} */ (error);
    const { message = String(error), code, detail, hint, position } = failure;
    tell({ id, failure: { message, code, detail, hint, position } });
    if (isStatement) await tidyUp(await opening);
  }
  if (!isStatement) return;
  const engine = await opening;
  // On a full disk it fails, and so does the next change, which says so.
  await upkeep(engine).catch(() => tidyUp(engine));
}

let last = opening.catch(() => {}); // the first job reports it
parentPort?.on("message", (message) => {
  last = last.then(() => answer(message));
});
