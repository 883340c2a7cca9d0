/*
 * Runs real servers on one data folder, some of them in child processes, and checks what is left
 * after kills, a full disk, restarts and heavy writing. The order of the tests matters: the first
 * creates the profile whose diamonds the later ones spend and count, and the last one ruins a file
 * of the database. A folder serves one process at a time, so a server has to be closed, or its
 * process ended, before the next start.
 */
import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import fs from "node:fs";
import { mkdtemp, readdir, rm, stat, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest";
import { openEngine } from "./database/engine.mjs";
import { NOBODY, openDatabase } from "./db";
import { type RunningServer, startServer } from "./main";

let dataDir: string;
beforeAll(async () => {
  dataDir = await mkdtemp(join(tmpdir(), "quillmoor-data-"));
});
afterAll(() => rm(dataDir, { recursive: true, force: true }));

const start = () => startServer({ dataDir });

/**
 * A server of its own that spends one diamond after the other and says how many it has spent. `atNextLog` is code that
 * runs when the database begins a new file of its log. With it the server also writes much, so that this comes soon.
 */
function spender(atNextLog?: string): ChildProcess {
  const main = new URL("main.ts", import.meta.url).href;
  // A number is printed only after its purchase was answered. Whatever the parent has read must
  // therefore be in the ledger, even after a kill.
  const code = `
    const { startServer } = await import(${JSON.stringify(main)});
    const { db } = await startServer({ dataDir: ${JSON.stringify(dataDir)} });
    const [{ id }] = await db.query("select id from public.profiles");
    for (let spent = 1; ; spent++) {
      await db.query("select private.move_diamonds($1, -1, 'purchase', null, null)", [id]);
      process.stdout.write(spent + "\\n");
      if (${!!atNextLog}) await db.query("select pg_logical_emit_message(true, '', repeat('x', 200000))").catch(() => {});
    }`;
  // Replaces two functions of `fs` before the server loads. Files whose path contains "xlogtemp",
  // the name Postgres gives a new log file at first, are remembered by descriptor, and a write to
  // one runs `atNextLog`. Opening any other file removes its descriptor from the set, because the
  // system uses the numbers again.
  const disk = `
    import fs from "node:fs";
    const { openSync, writeSync } = fs;
    const next = new Set();
    fs.openSync = (path, ...rest) => {
      const file = openSync(path, ...rest);
      next[String(path).includes("xlogtemp") ? "add" : "delete"](file);
      return file;
    };
    fs.writeSync = (file, ...rest) => {
      if (next.has(file)) ${atNextLog};
      return writeSync(file, ...rest);
    }`;
  const root = fileURLToPath(new URL("../..", import.meta.url));
  const args = ["--import", "tsx", "--input-type=module", "-e", code];
  // Passed through the environment so that worker threads load it too. Without `atNextLog` this is
  // undefined, and `spawn` leaves the variable out.
  const options = atNextLog && `--import=data:text/javascript,${encodeURIComponent(disk)}`;
  return spawn(process.execPath, args, {
    cwd: root,
    env: { ...process.env, NODE_OPTIONS: options },
    timeout: 100_000,
    stdio: ["ignore", "pipe", atNextLog ? "pipe" : "inherit"],
  });
}

/** What the ledger says; the balance must agree. */
async function allSpent({ db }: RunningServer): Promise<number> {
  const [row] = await db.query<{ ledger: number; balance: number }>(`select
    (select sum(amount)::int from private.diamond_ledger) as ledger, (select diamonds from public.profiles) as balance`);
  // Spending writes negative amounts: after 450 purchases the ledger sums to -450 and the balance
  // is 999,550.
  expect(row.balance).toBe(1_000_000 + row.ledger);
  return -row.ledger;
}

it("keeps every purchase when the server is killed at any moment", async () => {
  let server = await start();
  await server.db.query(`with u as (insert into auth.users (email, password) values ('a@b.c', '') returning id)
    insert into public.profiles (id, username) select id, 'Ana' from u`);
  // Set directly and without a row in the ledger, which is why `allSpent` adds the million itself.
  await server.db.query("update public.profiles set diamonds = 1000000");
  await server.close();
  let spent = 0;
  for (let kills = 0; kills < 2; kills++) {
    const child = spender();
    let last = "";
    child.stdout!.setEncoding("utf8").on("data", (text: string) => {
      last = text.trim().split("\n").at(-1)!;
      // Killed while it is still spending, so the signal can hit at any point of a purchase.
      if (Number(last) > 200) child.kill("SIGKILL");
    });
    await once(child, "exit");
    spent += Number(last);
  }
  server = await start();
  // At least, not exactly: a purchase may have reached the disk just before the kill, with its
  // number never printed.
  expect(await allSpent(server)).toBeGreaterThanOrEqual(spent);
  await expect(start()).rejects.toThrow(`in use by process ${process.pid}`);
  await server.close();
}, 300_000);

describe("a server whose database has stopped", () => {
  const lastWords = async (atNextLog: string) => {
    const child = spender(atNextLog);
    // Both waits begin together, so neither the output nor the exit can be missed.
    const [said] = await Promise.all([child.stderr!.toArray(), once(child, "exit")]);
    return said.join("");
  };

  it("ends with one clear line, also when the thread says nothing", async () => {
    // In a worker thread `process.exit()` ends only that thread, so the main thread is left to
    // notice and report it.
    expect(await lastWords("process.exit()")).toBe(
      "The database has stopped, and the server with it. Its thread has ended.\n",
    );
    await (await start()).close();
  });

  it("names a full disk, also at the next start, and has lost nothing", async () => {
    const full = `throw Object.assign(new Error("ENOSPC"), { code: "ENOSPC" })`;
    expect(await lastWords(full)).toMatch(/^The database has stopped.* The disk is full\..*\n$/);
    // The second child meets the same error while it starts, so the message comes from opening the
    // database and not from a running one.
    expect(await lastWords(full)).toMatch(/Error: The disk is full\..* the data is whole/);
    const server = await start();
    // Each of the two kills in the first test came after more than 200 purchases.
    expect(await allSpent(server)).toBeGreaterThan(400);
    await server.close();
  });
});

it("has a change on the disk before it answers", async () => {
  // Opened without a server, in this thread, where the spy on `fs` can see the calls.
  const engine = await openEngine({ folder: join(dataDir, "db") });
  const flushed = vi.spyOn(fs, "fsyncSync");
  await engine.query("select diamonds from public.profiles");
  expect(flushed).not.toHaveBeenCalled();
  await engine.query("update public.profiles set coins = coins + 1");
  expect(flushed).toHaveBeenCalled();
  await engine.close();
});

it("cuts the log and makes room for new rows while it runs", async () => {
  const { db, close } = await start();
  await db.query("create table public.guests (name text)");
  // 300 MB of log, and 100 MB of rows of which none is left.
  for (let i = 0; i < 1000; i++) {
    await db.query("insert into public.guests select repeat('x', 1000) from generate_series(1, 100)");
    await db.query("delete from public.guests");
    await db.query("select pg_logical_emit_message(false, '', repeat('x', 200000))");
  }
  // Only the log files themselves have names of 24 hexadecimal digits; other entries of the folder
  // are left out. At the usual 16 MB each, 300 MB would fill more than 18.
  const log = (await readdir(join(dataDir, "db/pg_wal"))).filter((name) => /^[0-9A-F]{24}$/.test(name));
  const [{ size }] = await db.query("select pg_relation_size('public.guests')::int as size");
  expect(log.length).toBeLessThan(12);
  // Less than the 100 MB that were inserted, so the space of deleted rows must have been used
  // again.
  expect(size).toBeLessThan(70_000_000);
  await close();
});

it("leaves nothing behind of a statement that runs out of stack", async () => {
  const db = await openDatabase();
  const parse = (depth: number) => db.as(NOBODY, "select $1::text::jsonb", ["[".repeat(depth)]);
  // This depth still fits: the parser reaches the end and complains of the brackets that are never
  // closed. The next one is too deep for the stack.
  await expect(parse(65_536)).rejects.toThrow("invalid input syntax");
  await expect(parse(2_000_000)).rejects.toThrow();
  // The failed call ran with the rights of `NOBODY`. If its role had stayed behind, the two names
  // would differ.
  expect(await db.query("select current_user = session_user as own")).toEqual([{ own: true }]);
  await db.close();
});

it("keeps its secret to itself, and a token beyond a restart", async () => {
  // The mask drops the bits for the file's type; what remains lets only the owner read and write.
  expect((await stat(join(dataDir, "secret"))).mode & 0o777).toBe(0o600);
  const login = { email: "kept@test.example", password: "let me in" };
  const post = (url: string, path: string, body: object) =>
    fetch(`${url}/auth/v1/${path}`, { method: "POST", body: JSON.stringify(body) }).then((answer) =>
      answer.json(),
    );
  let server = await start();
  const { access_token } = await post(server.url, "signup", login);
  await server.close();
  server = await start();
  const headers = { authorization: `Bearer ${access_token}` };
  // The second server accepts a token that the first one signed, so both must have used the same
  // secret.
  expect((await fetch(`${server.url}/auth/v1/user`, { headers })).status).toBe(200);
  await server.close();
});

it("says what to do about a taken port and data it cannot read", async () => {
  const server = await startServer();
  await expect(startServer({ port: server.port })).rejects.toThrow("choose another port");
  await server.close();
  // Postgres reads this file at every start. The folder is unusable from here on, so this has to
  // stay the last test.
  await writeFile(join(dataDir, "db", "global", "pg_control"), "x");
  await expect(start()).rejects.toThrow("Restore a backup");
});
