/** What a full database does in the background: the embedded one has no process for it. */

/** In bytes of log, whose files have 16 MB each. */
const LOG_BETWEEN = 64 * 2 ** 20;
/** A look at the log's length costs as much as a small job. */
const JOBS_BETWEEN_LOOKS = 100;

let jobs = 0;
/**
 * How often the log had grown by that much when last looked at, counted from the data's first day.
 * @type {number | null}
 */
let stretches = null;

/**
 * To be called after every job. Now and then it makes room in the tables where rows were deleted, and cuts the log.
 * @param {import("@electric-sql/pglite").PGlite} engine
 */
export async function upkeep(engine) {
  if (jobs++ % JOBS_BETWEEN_LOOKS > 0) return;
  const { rows } = await engine.query(
    `select div(pg_current_wal_insert_lsn() - '0/0', ${LOG_BETWEEN})::int as stretches`,
  );
  const isDue = stretches !== null && stretches !== rows[0].stretches;
  stretches = rows[0].stretches;
  if (!isDue) return;
  await engine.exec("vacuum");
  await engine.exec("checkpoint");
}
