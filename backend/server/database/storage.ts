import { existsSync, readdirSync, renameSync, rmSync } from "node:fs";
import { mkdir, readFile, rename, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { PGlite } from "@electric-sql/pglite";
import { hash } from "../hash";
import { flushPath } from "./engine.mjs";

const PLATFORM = fileURLToPath(new URL("platform.sql", import.meta.url));
const MODULES = fileURLToPath(new URL("../../../node_modules/", import.meta.url));
const CACHE = join(MODULES, ".cache/quillmoor");

/** A full disk as the embedded file layer numbers it, without a word. */
const FILE_LAYER_ENOSPC = 51;

/** The error as the host must read it: a full disk has many names, and the data behind it is whole. */
export function explain(error: Error & { errno?: number }): Error {
  if (error.errno !== FILE_LAYER_ENOSPC && !/no space left|quota exceeded/i.test(error.message)) return error;
  return new Error("The disk is full. Make room on it and start the server again: the data is whole.", {
    cause: error,
  });
}

/** Refuses a data folder that has lost its database or a part of it: a new one would hide the loss. */
export function checkWhole(dataDir: string): void {
  const isThere = (name: string) => existsSync(join(dataDir, name));
  const isNew = !isThere("db") && !isThere("secret");
  if (isNew || isThere("db/PG_VERSION")) return;
  throw new Error(
    `The data in ${dataDir} is a damaged copy: ${isThere("db") ? "db/PG_VERSION" : "db"} is missing. ` +
      "Restore a backup of the whole folder. For a new start the folder must be empty.",
  );
}

/** Puts an empty database where there is none yet. */
export async function prepareFolder(folder: string): Promise<void> {
  if (existsSync(folder)) return;
  // Made beside its place, so that a first start which is cut off leaves nothing half done.
  const draft = `${folder}.new`;
  rmSync(draft, { recursive: true, force: true });
  await (await PGlite.create({ dataDir: draft, loadDataDir: await freshCopy() })).close();
  for (const name of [...readdirSync(draft, { recursive: true, encoding: "utf8" }), "."])
    flushPath(join(draft, name));
  renameSync(draft, folder);
  flushPath(dirname(folder));
}

/** An initialised database. Making one takes seconds, so a copy is kept for every later new start. */
export async function freshCopy(): Promise<Blob> {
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
