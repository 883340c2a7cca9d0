/*
 * Opens databases in a temporary folder and checks which starts are let in, what a refused one
 * says and what it leaves behind. The tests run in order and partly share `data`: the first makes
 * the database there, and the third needs its files, so that one cannot run alone. The others use
 * folders of their own.
 */
import { execFileSync } from "node:child_process";
import { chmodSync, chownSync, mkdtempSync, readdirSync, rmSync } from "node:fs";
import { mkdir, writeFile } from "node:fs/promises";
import { Server } from "node:net";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { afterAll, expect, it, vi } from "vitest";
import { openDatabase } from "../db";

const place = mkdtempSync(join(tmpdir(), "quillmoor-folder-"));
afterAll(() => rmSync(place, { recursive: true, force: true }));

/** Longer than the address of a socket may be. */
const data = join(place, "data ".repeat(30));
const open = (dataDir: string) => openDatabase({ dataDir });

it("lets one server at a time use the data, whatever the containers", async () => {
  const starts = await Promise.allSettled([open(data), open(data), open(data)]);
  const [first, ...others] = starts.flatMap((start) => (start.status === "fulfilled" ? start.value : []));
  // At most one start may win. If none does, `first` is undefined and its `close` below fails the
  // test.
  expect(others).toEqual([]);
  // To another container the mark names a process that isn't there.
  await writeFile(join(data, "server.pid"), "999999999 1");
  // This text comes from `inUse`, while `checkMark` would name a process. So the socket or pipe
  // alone has to keep this start out.
  await expect(open(data)).rejects.toThrow("in use by another server");
  await first.close();
  await (await open(data)).close();
  expect(readdirSync(data)).toEqual(["db"]);
}, 120_000);

it("lets one server in where the folder knows no sockets, too", async () => {
  const dataDir = join(place, "plain");
  const { listen } = Server.prototype;
  vi.spyOn(Server.prototype, "listen").mockImplementation(function (this: Server, ...how: unknown[]) {
    if (typeof how[0] !== "string") return listen.apply(this, how as Parameters<typeof listen>);
    process.nextTick(() => this.emit("error", Object.assign(new Error(), { code: "EOPNOTSUPP" })));
    return this;
  });
  const starts = await Promise.allSettled([open(dataDir), open(dataDir), open(dataDir)]);
  vi.restoreAllMocks();
  const servers = starts.flatMap((start) => (start.status === "fulfilled" ? start.value : []));
  // Without sockets the mark decides: `lockFolder` checks and writes it with no await between, so
  // the second start already finds this living process in it.
  expect(servers).toHaveLength(1);
  await servers[0].close();
});

it("tells files of another user from damaged data", async () => {
  const file = join(data, "db/global/pg_control");
  const isRoot = process.geteuid!() === 0;
  chmodSync(file, isRoot ? 0o600 : 0);
  if (isRoot) {
    // Root may open everything, so the data goes to somebody else, as whom the start is tried.
    chmodSync(place, 0o755);
    execFileSync("chown", ["-R", "65534", data]);
    chownSync(file, 0, 0);
    // Only the effective user changes, so the process can become root again below, before it
    // touches root's file.
    process.seteuid!(65534);
  }
  const problem = await open(data).catch((error: Error) => error.message);
  if (isRoot) process.seteuid!(0);
  chmodSync(file, 0o600);
  expect(problem).toContain(`may not read and write ${file}`);
  expect(problem).toContain(`"${resolve(".")}"`);
  await (await open(data)).close();
});

it.each([
  ["an empty database folder", ["db"]],
  ["a database without its version", ["db", "db/base", "secret"]],
  ["a secret without its database", ["secret"]],
])("takes %s for a damaged copy, and writes nothing", async (name, entries) => {
  const dataDir = join(place, name);
  await mkdir(dataDir);
  for (const entry of entries) await mkdir(join(dataDir, entry));
  await expect(open(dataDir)).rejects.toThrow(/damaged copy.* a new start the folder must be empty/);
  // The listing is sorted, so the entries of each case must be too, with a folder before what it
  // holds, since `mkdir` makes no parents here.
  expect(readdirSync(dataDir, { recursive: true }).sort()).toEqual(entries);
});
