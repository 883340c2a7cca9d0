/** Keeps a second server off the data of a living one: two would destroy it. */
import { randomBytes } from "node:crypto";
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  realpathSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { connect, createServer, type Server } from "node:net";
import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { hash } from "../hash";

const MARK = "server.pid";
const SOCKET = /^server-[0-9a-f]+\.sock$/;

/** How often a start looks before it gives up: the other server may be a start of the same moment, which gives way. */
const LOOKS = 5;

/** Refuses data whose mark names a living process. One that is gone counts for nothing. */
export function checkMark(dataDir: string): void {
  let holder: string;
  try {
    holder = readFileSync(join(dataDir, MARK), "utf8");
  } catch {
    return; // there is none, or `checkAccess` tells why it cannot be read
  }
  const pid = Number.parseInt(holder, 10);
  if (holder && holder === processMark(pid))
    throw new Error(`The data in ${dataDir} is in use by process ${pid}. Stop that server first.`);
}

/**
 * Takes the folder for this server, until the returned function is called. Each container counts its processes for
 * itself, so the mark alone would let in a server from another one.
 */
export async function lockFolder(dataDir: string): Promise<() => void> {
  mkdirSync(dataDir, { recursive: true, mode: 0o700 });
  const leave = await (process.platform === "win32" ? takePipe(dataDir) : takeSocket(dataDir));
  const mark = join(dataDir, MARK);
  // Again, since another start may have come this far in the meantime.
  checkMark(dataDir);
  rmSync(mark, { force: true });
  writeFileSync(mark, processMark(process.pid), { flag: "wx" });
  return () => {
    rmSync(mark, { force: true });
    leave();
  };
}

/**
 * A living process's number and, where the system tells it, its start time: numbers are given again, in containers
 * even at every start.
 */
function processMark(pid: number): string {
  try {
    if (process.platform !== "linux") {
      // Signal 0 only asks whether the process is there.
      process.kill(pid, 0);
      return String(pid);
    }
    const stat = readFileSync(`/proc/${pid}/stat`, "utf8");
    // The start time is the 20th field behind the name, which may hold blanks itself.
    return `${pid} ${stat.slice(stat.lastIndexOf(")")).split(" ")[20]}`;
  } catch {
    return "";
  }
}

/**
 * Listens on a socket in the folder, and goes on if no other one there answers. After a kill none does. Each start uses
 * a new name: under a common one, who clears away a dead server's socket could hit that of a living one. Two starts of
 * the same moment see each other, and both look again a little later.
 */
async function takeSocket(dataDir: string): Promise<() => void> {
  for (let look = 0; look < LOOKS; look++) {
    const name = `server-${randomBytes(4).toString("hex")}.sock`;
    const server = answerer();
    const problem = await failure(server, () => inFolder(dataDir, () => server.listen(name)));
    const leave = () => inFolder(dataDir, () => server.close());
    const others = readdirSync(dataDir).filter((other) => SOCKET.test(other) && other !== name);
    const living = await Promise.all(others.map((other) => answers(dataDir, other)));
    if (!living.includes(true)) {
      // A folder that knows no sockets is left to the mark.
      if (problem) return () => {};
      // Another start may have taken the socket for dead before it listened, and have removed it.
      if (existsSync(join(dataDir, name))) return leave;
    }
    leave();
    await sleep(Math.random() * 100);
  }
  throw inUse(dataDir);
}

/** Windows gives the name of a pipe to one server only, and takes it back when that ends. */
async function takePipe(dataDir: string): Promise<() => void> {
  const server = answerer();
  const name = hash(realpathSync.native(dataDir).toLowerCase());
  const code = await failure(server, () => server.listen(`\\\\.\\pipe\\quillmoor-${name}`));
  if (code === "EADDRINUSE") throw inUse(dataDir);
  return () => server.close();
}

function inUse(dataDir: string): Error {
  return new Error(
    `The data in ${dataDir} is in use by another server, perhaps in another container. Stop that server first.`,
  );
}

/** Says no more than that this process lives, and does not keep it alive. */
function answerer(): Server {
  return createServer((caller) => caller.destroy()).unref();
}

/** The code of the error with which the server cannot listen. */
function failure(server: Server, listen: () => void): Promise<string | undefined> {
  return new Promise((tried) => {
    server.once("listening", () => tried(undefined));
    server.once("error", ({ code }: NodeJS.ErrnoException) => tried(code));
    listen();
  });
}

/** Whether a process listens on a socket; one that is dead is removed. */
function answers(dataDir: string, name: string): Promise<boolean> {
  return new Promise((answered) => {
    const call = inFolder(dataDir, () => connect({ path: name }));
    call.once("connect", () => {
      call.destroy();
      answered(true);
    });
    call.once("error", (error: NodeJS.ErrnoException) => {
      // Another user's, or one with a full line of callers.
      const lives = error.code === "EACCES" || error.code === "EAGAIN";
      if (!lives) rmSync(join(dataDir, name), { force: true });
      answered(lives);
    });
  });
}

/**
 * Does something at once with the folder as the current one. The address of a socket has room for some 100 letters, and
 * what is longer is cut without a word.
 */
function inFolder<T>(folder: string, act: () => T): T {
  const before = process.cwd();
  process.chdir(folder);
  try {
    return act();
  } finally {
    process.chdir(before);
  }
}
