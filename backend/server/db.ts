import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { mkdir, readdir, readFile, rename, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { PGlite } from "@electric-sql/pglite";

/** Whose rights a statement runs with, as row rules and procedures read them. */
export type Claims = { role: "anon" } | { role: "authenticated"; sub: string; exp: number };

export const NOBODY: Claims = { role: "anon" };

/** Runs statements; the answer is the rows. */
export type Query = <T = Record<string, unknown>>(sql: string, params?: unknown[]) => Promise<T[]>;

export interface Database {
  /** As the server itself, past all rights. */
  query: Query;
  /** One transaction with a caller's rights. */
  as<T>(caller: Claims, run: (query: Query) => Promise<T>): Promise<T>;
  /** Calls back for every notification on a channel. */
  listen(channel: string, heard: (payload: string) => void): Promise<unknown>;
  close(): Promise<void>;
}

const MIGRATIONS = fileURLToPath(new URL("../migrations/", import.meta.url));
const PLATFORM = fileURLToPath(new URL("platform.sql", import.meta.url));
const MODULES = fileURLToPath(new URL("../../node_modules/", import.meta.url));
const CACHE = join(MODULES, ".cache/quillmoor");

/** The catalogue replaces its own rows, so it runs again when it has changed; other files never change. */
const REPEATABLE = /_catalogue\.sql$/;

export interface DatabaseOptions {
  /** Folder to keep the data in; without it everything stays in memory. */
  dataDir?: string;
  /** Parts of file names; other migrations than these, the base and the catalogue are left out. */
  only?: string[];
}

export async function openDatabase({ dataDir, only }: DatabaseOptions = {}): Promise<Database> {
  const unlock = dataDir ? lockFolder(dataDir) : () => {};
  let pg: PGlite | null = null;
  try {
    pg = dataDir
      ? await openFolder(join(dataDir, "db"))
      : await PGlite.create({ loadDataDir: await freshCopy() });
    await migrate(pg, only);
  } catch (error) {
    await pg?.close();
    unlock();
    throw error;
  }
  return wrap(pg, unlock);
}

async function openFolder(folder: string): Promise<PGlite> {
  if (!existsSync(folder)) {
    // Made beside its place, so that a first start which is cut off leaves nothing half done.
    const draft = `${folder}.new`;
    rmSync(draft, { recursive: true, force: true });
    await (await PGlite.create({ dataDir: draft, loadDataDir: await freshCopy() })).close();
    renameSync(draft, folder);
  }
  return PGlite.create(folder).catch((cause) => {
    throw new Error(`The data in ${folder} cannot be opened. Restore a backup of this folder.`, { cause });
  });
}

function wrap(pg: PGlite, unlock: () => void): Database {
  return {
    query: async <T>(sql: string, params?: unknown[]) => (await pg.query<T>(sql, params)).rows,
    as: (caller, run) =>
      pg.transaction(async (tx) => {
        await tx.query("select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)", [
          caller.role,
          JSON.stringify(caller),
        ]);
        return run(async <T>(sql: string, params?: unknown[]) => (await tx.query<T>(sql, params)).rows);
      }),
    listen: (channel, heard) => pg.listen(channel, heard),
    async close() {
      await pg.close();
      unlock();
    },
  };
}

/** Two servers on one folder would destroy it; a lock whose process is gone counts for nothing. */
function lockFolder(dataDir: string): () => void {
  mkdirSync(dataDir, { recursive: true, mode: 0o700 });
  const lock = join(dataDir, "server.pid");
  if (existsSync(lock)) {
    const holder = readFileSync(lock, "utf8");
    const pid = Number.parseInt(holder, 10);
    if (holder && holder === processMark(pid))
      throw new Error(`The data in ${dataDir} is in use by process ${pid}. Stop that server first.`);
    rmSync(lock);
  }
  writeFileSync(lock, processMark(process.pid), { flag: "wx" });
  return () => rmSync(lock, { force: true });
}

/** A process's number and start time: numbers are given again, in containers even at every start. */
function processMark(pid: number): string {
  try {
    const stat = readFileSync(`/proc/${pid}/stat`, "utf8");
    return `${pid} ${stat.slice(stat.lastIndexOf(")")).split(" ")[20]}`;
  } catch {
    return "";
  }
}

/** An initialised database. Making one takes seconds, so a copy is kept for every later new start. */
async function freshCopy(): Promise<Blob> {
  const platform = await readFile(PLATFORM, "utf8");
  const engine = await readFile(join(MODULES, "@electric-sql/pglite/package.json"), "utf8");
  const kept = join(CACHE, `database-${hash(engine + platform).slice(0, 16)}.tar.gz`);
  const bytes = await readFile(kept).catch(() => null);
  if (bytes) return new Blob([new Uint8Array(bytes)]);
  const pg = await PGlite.create();
  await pg.exec(platform);
  const copy = await pg.dumpDataDir("gzip");
  await pg.close();
  // Without a place for the copy the next start is slow again, and nothing else.
  const draft = `${kept}.${process.pid}`;
  await mkdir(CACHE, { recursive: true })
    .then(async () => writeFile(draft, new Uint8Array(await copy.arrayBuffer())))
    .then(() => rename(draft, kept))
    .catch(() => {});
  return copy;
}

/** The migration files in the order they run, with their texts. */
export async function migrationFiles(only?: string[]): Promise<{ name: string; text: string }[]> {
  const names = (await readdir(MIGRATIONS)).filter((name) => /^\d{3}_\w+\.sql$/.test(name)).sort();
  const wanted = names.filter((name) => !only || name < "1" || only.some((part) => name.includes(part)));
  return Promise.all(
    wanted.map(async (name) => ({ name, text: await readFile(join(MIGRATIONS, name), "utf8") })),
  );
}

async function migrate(pg: PGlite, only?: string[]): Promise<void> {
  const files = await migrationFiles(only);
  const { rows } = await pg.query<{ name: string; hash: string }>("select name, hash from server.migrations");
  const applied = new Map(rows.map((row) => [row.name, row.hash]));
  const lost = rows.find((row) => !files.some((file) => file.name === row.name));
  if (lost && !only)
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
    await pg
      .transaction(async (tx) => {
        await tx.exec(text);
        await tx.query(
          "insert into server.migrations (name, hash) values ($1, $2) on conflict (name) do update set hash = $2, applied_at = now()",
          [name, hash(text)],
        );
      })
      .catch((error) => {
        throw new Error(`backend/migrations/${name}${lineOf(text, error)}: ${error.message}`, {
          cause: error,
        });
      });
  }
}

function lineOf(text: string, error: { position?: string }): string {
  return error.position ? `:${text.slice(0, Number(error.position)).split("\n").length}` : "";
}

export function hash(text: string): string {
  return createHash("sha256").update(text).digest("hex");
}
