import { execFileSync, spawn } from "node:child_process";
import { randomUUID } from "node:crypto";
import { chownSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { migrationFiles } from "../server/database/migrations";
import { findPostgres } from "./findPostgres.mjs";

/**
 * All that the migrations may assume. Like the hosted service, it runs them as an owner without a superuser's
 * rights and grants everything new to everybody.
 */
const ASSUMED = `
  create role anon;
  create role authenticated;
  create role service_role bypassrls;
  create role owner login createrole bypassrls;
  create schema auth;
  create table auth.users (
    id uuid primary key default gen_random_uuid(),
    email text,
    created_at timestamptz not null default now(),
    raw_app_meta_data jsonb not null default '{}',
    raw_user_meta_data jsonb not null default '{}'
  );
  create function auth.uid() returns uuid language sql stable as $$
    select (nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'sub')::uuid $$;
  grant usage on schema auth to anon, authenticated, service_role, owner;
  grant all on auth.users to owner;
  grant all on schema public to owner with grant option;
  grant create on database postgres to owner;
  alter default privileges for role owner in schema public grant all on tables to anon, authenticated;
  alter default privileges for role owner in schema public grant all on functions to anon, authenticated;
`;

/** One connection; what it is given runs one after the other. */
export interface Connection {
  /** Runs a procedure as the account (null: signed out); fails with the server's message. */
  call<T = Record<string, unknown>>(
    user: string | null,
    name: string,
    params?: Record<string, unknown>,
  ): Promise<T>;
  /** Runs one statement as the account and gives its first value. */
  as<T>(user: string | null, statement: string): Promise<T>;
}

export interface FullPostgres {
  /** Runs statements past all rights; the answer is the first value of the last row. */
  sql<T = unknown>(statement: string): Promise<T>;
  connect(): Connection;
  /**
   * Runs a statement past all rights and keeps its locks until the calls, begun one after the other, wait for them.
   * One that doesn't wait is over by then, and none after it may wait: their number would never be reached.
   */
  whileHeld(statement: string, ...calls: (() => Promise<unknown>)[]): Promise<void>;
  /** A new account with its profile. */
  player(name?: string): Promise<string>;
  close(): Promise<void>;
}

/**
 * A full PostgreSQL server with the migrations, for tests of calls at the same time: the embedded database runs
 * one transaction at a time and would hide a missing lock.
 */
export async function startPostgres(): Promise<FullPostgres> {
  const programs = findPostgres();
  if (!programs) throw new Error("PostgreSQL is missing. Run: node tools/setup.mjs --tests");
  const { folder, stop } = await launchServer(programs);
  const sessions: { end(): void }[] = [];
  const open = (role: string) => {
    const session = psql(programs, folder, role);
    sessions.push(session);
    return session;
  };

  async function close(): Promise<void> {
    for (const session of sessions) session.end();
    await stop();
  }

  try {
    const admin = open("postgres");
    await admin.run(ASSUMED);
    const owner = open("owner");
    for (const { name, text } of await migrationFiles()) {
      await owner.run(`begin;\n${text}\n;commit;`).catch((error) => {
        throw new Error(`${name}: ${error.message}`);
      });
    }
    return {
      sql: (statement) => admin.run(statement) as Promise<never>,
      connect() {
        const session = open("postgres");
        const as = (caller: string | null, statement: string) =>
          session.run(`begin; do $$ begin
            perform set_config('request.jwt.claims', '${caller ? JSON.stringify({ sub: caller }) : ""}', true);
          end $$; set local role ${caller ? "authenticated" : "anon"}; ${statement}; commit;`) as Promise<never>;
        return {
          as,
          call(caller, name, params = {}) {
            const args = Object.entries(params).map(([key, value]) => `${key} => ${literal(value)}`);
            return as(caller, `select to_json(public.${name}(${args.join(", ")}))`);
          },
        };
      },
      async whileHeld(statement, ...calls) {
        const holder = open("postgres");
        const hold = () => holder.run(`begin; ${statement}; select pg_advisory_xact_lock(1); commit`);
        const begun: Promise<unknown>[] = [];
        await admin.run("select pg_advisory_lock(1)");
        for (const begin of [hold, ...calls]) {
          let over = false;
          begun.push(
            begin().finally(() => {
              over = true;
            }),
          );
          const waiting = () => admin.run("select count(*) from pg_locks where not granted");
          while (!over && Number(await waiting()) < begun.length);
        }
        await admin.run("select pg_advisory_unlock(1)");
        await Promise.all(begun);
      },
      async player(name = "Player") {
        const account = randomUUID();
        await admin.run(`insert into auth.users (id, email) values ('${account}', '${account}@test.example');
          insert into public.profiles (id, username) values ('${account}', ${literal(name)})`);
        return account;
      },
      close,
    };
  } catch (error) {
    await close();
    throw error;
  }
}

/** Starts an empty server in a folder of its own, where its only socket lies too. */
async function launchServer(programs: string): Promise<{ folder: string; stop(): Promise<void> }> {
  const folder = mkdtempSync(join(tmpdir(), "quillmoor-pg-"));
  // The server refuses to run as root.
  const asRoot = process.getuid?.() === 0;
  const id = (flag: string) => Number(execFileSync("id", [flag, "postgres"]));
  const user = asRoot ? { uid: id("-u"), gid: id("-g") } : {};
  if (asRoot) chownSync(folder, user.uid!, user.gid!);
  const options = { ...user, cwd: folder, stdio: "ignore" as const };
  execFileSync(
    join(programs, "initdb"),
    ["-D", join(folder, "data"), "-U", "postgres", "-A", "trust", "-N", "-E", "UTF8", "--locale", "C.UTF-8"],
    options,
  );
  const server = spawn(
    join(programs, "postgres"),
    [
      "-D",
      join(folder, "data"),
      "-k",
      folder,
      "-c",
      "listen_addresses=",
      "-c",
      "fsync=off",
      "-c",
      "timezone=UTC",
    ],
    options,
  );
  const stopped = new Promise((done) => server.once("exit", done));
  const ready = () => {
    try {
      execFileSync(join(programs, "pg_isready"), ["-h", folder], { stdio: "ignore" });
      return true;
    } catch {
      return false;
    }
  };
  while (!ready()) await new Promise((wait) => setTimeout(wait, 50));
  return {
    folder,
    async stop() {
      server.kill("SIGINT");
      await stopped;
      rmSync(folder, { recursive: true, force: true });
    },
  };
}

function literal(value: unknown): string {
  if (value === null || value === undefined) return "null";
  if (Array.isArray(value)) return `array[${value.map(literal).join(", ")}]::text[]`;
  const text = typeof value === "object" ? JSON.stringify(value) : String(value);
  return typeof value === "number" || typeof value === "boolean" ? text : `'${text.replaceAll("'", "''")}'`;
}

/** A session of the command-line client; an answer ends where a marker comes back. */
function psql(programs: string, folder: string, role: string) {
  const child = spawn(
    "sh",
    [
      "-c",
      `exec "$0" -XqAt -v VERBOSITY=terse -h "$1" -U "$2" postgres 2>&1`,
      join(programs, "psql"),
      folder,
      role,
    ],
    { stdio: ["pipe", "pipe", "ignore"] },
  );
  let heard = "";
  let count = 0;
  const waiting: { marker: string; done(text: string): void }[] = [];
  child.stdout.setEncoding("utf8").on("data", (text: string) => {
    heard += text;
    while (waiting.length > 0) {
      const end = heard.indexOf(waiting[0].marker);
      if (end < 0) return;
      const { marker, done } = waiting.shift()!;
      done(heard.slice(0, end));
      heard = heard.slice(end + marker.length);
    }
  });
  return {
    async run(statements: string): Promise<unknown> {
      const marker = `-- end ${++count} --\n`;
      const answer = new Promise<string>((done) => waiting.push({ marker, done }));
      // The rollback ends what a failed statement has left open; otherwise it only warns.
      child.stdin.write(`${statements}\n;rollback;\nselect '${marker.trim()}';\n`);
      const lines = (await answer).split("\n").filter((line) => line && !/^(WARNING|NOTICE): /.test(line));
      const error = lines.find((line) => /^(ERROR|FATAL): /.test(line));
      if (error) throw new Error(error.replace(/^\w+: +/, ""));
      const last = lines.at(-1) ?? "null";
      try {
        return JSON.parse(last);
      } catch {
        return last;
      }
    },
    end: () => child.stdin.end("\\q\n"),
  };
}
