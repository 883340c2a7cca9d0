/*
 * Brings the data up to date with the SQL files, in the order of their names. `migrate` compares
 * each file's hash with its row in `server.migrations`, which must exist by then, and runs what is
 * new or a changed catalogue. Each file has its own transaction, so after a failure the earlier
 * ones stay and the next call goes on from there.
 */
import { readdir, readFile } from "node:fs/promises";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { hash } from "../hash";
import type { DatabaseThread } from "./thread";

const MIGRATIONS = fileURLToPath(new URL("../../migrations/", import.meta.url));

/** The catalogue replaces its own rows, so it runs again when it has changed; other files never change. */
const REPEATABLE = /_catalogue\.sql$/;

const NOTE_AS_RUN = `insert into server.migrations (name, hash) values ($1, $2)
  on conflict (name) do update set hash = $2, applied_at = now()`;

/** The migration files in the order they run, with their texts. */
export async function migrationFiles(): Promise<{ name: string; text: string }[]> {
  // Three digits make the order of the text that of the numbers: 009 comes before 010. Names of
  // another form are passed over.
  const names = (await readdir(MIGRATIONS)).filter((name) => /^\d{3}_\w+\.sql$/.test(name)).sort();
  return Promise.all(
    names.map(async (name) => ({ name, text: await readFile(join(MIGRATIONS, name), "utf8") })),
  );
}

export async function migrate(thread: DatabaseThread): Promise<void> {
  const files = await migrationFiles();
  const rows = await thread.run<{ name: string; hash: string }>({
    kind: "query",
    sql: "select name, hash from server.migrations",
  });
  const applied = new Map(rows.map((row) => [row.name, row.hash]));
  const lost = rows.find((row) => !files.some((file) => file.name === row.name));
  if (lost)
    throw new Error(
      `backend/migrations/${lost.name} is missing, but this data was made with it. Restore the file.`,
    );
  for (const { name, text } of files) {
    const before = applied.get(name);
    if (before === hash(text)) continue;
    if (before && !REPEATABLE.test(name))
      throw new Error(
        `backend/migrations/${name} has changed since it ran on this data. ` +
          "Undo the change and write a new file, or start with an empty data folder.",
      );
    // Without `params` the file runs as a script. Its note shares the transaction, so neither is
    // kept without the other.
    const statements = [{ sql: text }, { sql: NOTE_AS_RUN, params: [name, hash(text)] }];
    await thread.run({ kind: "transaction", statements }).catch((error) => {
      throw new Error(`backend/migrations/${name}${lineOf(text, error)}: ${error.message}`, {
        cause: error,
      });
    });
  }
}

function lineOf(text: string, error: { position?: string }): string {
  // The position counts from 1: with "a", a line break and "b", position 3 keeps all three
  // characters, which split into two lines, so the answer is ":2".
  return error.position ? `:${text.slice(0, Number(error.position)).split("\n").length}` : "";
}
