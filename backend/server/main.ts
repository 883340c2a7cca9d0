import { randomBytes } from "node:crypto";
import { mkdir, readFile, writeFile } from "node:fs/promises";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { join, resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { authService } from "./auth";
import { addressOf, limitConnections } from "./connections";
import { type Database, openDatabase } from "./db";
import { functionService } from "./functions";
import { type Answer, type Call, logError, ownTurn, parseBody, Refusal, readBody, sendJson } from "./http";
import { rowFeeds } from "./realtime/rowFeeds";
import { realtimeService } from "./realtime/service";
import { restService } from "./rest";
import { gameFiles } from "./static";
import { takeTurns } from "./turns";

export interface ServerOptions {
  /** 0 takes a free one. */
  port?: number;
  /** Address to listen on; only this machine by default. */
  host?: string;
  /** Folder of the data and the secrets; without it everything stays in memory. */
  dataDir?: string;
  /** Folder of the built game. */
  dist?: string;
  /** Connections that one address may have; tests need no crowd then. */
  connectionsOfAddress?: number;
}

export interface RunningServer {
  url: string;
  port: number;
  /** The database behind it, past all rights. */
  db: Database;
  close(): Promise<void>;
}

/** Pages outside of this server's own address that may call it: the shells of the phone apps. */
const SHELLS = new Set(["capacitor://localhost", "https://localhost", "http://localhost"]);

type Service = (call: Call) => Promise<Answer>;

export async function startServer(options: ServerOptions = {}): Promise<RunningServer> {
  const { port = 0, host = "127.0.0.1", dataDir } = options;
  const dist = resolve(options.dist ?? fileURLToPath(new URL("../../dist", import.meta.url)));
  const db = await openDatabase({ dataDir });
  // The machine's clock may have been ahead when the server last ran.
  await db.query("select private.return_to_now()");
  const auth = authService(db, await signingSecret(dataDir));
  const feeds = await rowFeeds(db);
  // Enough at once that the database never idles; one address may be a class whose menus each ask for the channels of
  // 25 worlds. A turn ends when its changes have been told: one busy writer would hold back everybody's news.
  const databaseTurns = takeTurns({ atOnce: 3, waiting: 1000 }, feeds.told);
  // Passwords are hashed on the four threads that also read the game's files, and get two of them.
  const accountTurns = takeTurns({ atOnce: 2, waiting: 200 });
  const hashing =
    (service: Service): Service =>
    (call) =>
      accountTurns.take(call.address, () => service(call));
  const services = new Map<string, Service>([
    ["auth", hashing(auth.handle)],
    ["rest", await restService(db, auth, databaseTurns)],
    ["functions", hashing(functionService(db))],
  ]);
  const realtime = realtimeService(db, auth, databaseTurns, feeds);
  const files = gameFiles(dist);

  async function answer(req: IncomingMessage, res: ServerResponse): Promise<void> {
    const reading = readBody(req); // whole before the call takes its turn: a slow sender keeps nobody waiting
    await ownTurn(req, res);
    if (!connections.admits(req, res)) return void res.writeHead(429, { connection: "close" }).end();
    const body = await reading;
    if (!req.url?.startsWith("/")) return sendJson(res, { status: 400 });
    const { pathname, searchParams } = new URL(`http://local${req.url}`);
    const path = decodePath(pathname);
    const [, name, rest] = /^\/(\w+)\/v1\/(.*)$/.exec(path) ?? [];
    const service = services.get(name);
    await (service
      ? serve(service, req, res, { path: rest, query: searchParams }, body)
      : files(req, res, path));
  }

  const server = createServer((req, res) => {
    answer(req, res).catch((error) => {
      logError(error);
      if (res.headersSent) res.destroy();
      else res.writeHead(500).end();
    });
  });
  const connections = limitConnections(server, options.connectionsOfAddress);
  server.on("upgrade", (req, socket, head) => {
    if (req.url?.startsWith("/realtime/v1/websocket") && connections.admits(req, socket))
      realtime.upgrade(req, socket, head, addressOf(req));
    else socket.destroy();
  });
  await new Promise<void>((listening, failed) => {
    server.once("error", failed);
    server.listen(port, host, listening);
  }).catch(async (error: NodeJS.ErrnoException) => {
    realtime.close();
    await db.close();
    if (error.code === "EACCES")
      throw new Error(
        `This user may not take port ${port}. Choose one from 1024 on with PORT=..., and don't start with sudo.`,
      );
    if (error.code !== "EADDRINUSE") throw error;
    throw new Error(`Port ${port} is in use. Stop what runs there, or choose another port with PORT=...`);
  });

  const taken = (server.address() as AddressInfo).port;
  return {
    url: `http://${host === "0.0.0.0" ? "127.0.0.1" : host}:${taken}`,
    port: taken,
    db,
    async close() {
      const closed = new Promise((done) => server.close(done));
      realtime.close();
      server.closeAllConnections();
      await closed;
      await Promise.all([databaseTurns.end(), accountTurns.end()]);
      await db.close();
    },
  };
}

async function serve(
  service: Service,
  req: IncomingMessage,
  res: ServerResponse,
  asked: Pick<Call, "path" | "query">,
  body: Buffer | null,
): Promise<void> {
  const header = (name: string) => String(req.headers[name] ?? "");
  if (SHELLS.has(header("origin"))) {
    res.setHeader("access-control-allow-origin", header("origin"));
    res.setHeader("access-control-allow-methods", "GET, POST, PATCH, PUT, DELETE");
    res.setHeader("access-control-allow-headers", header("access-control-request-headers") || "*");
    res.setHeader("vary", "origin");
  }
  if (req.method === "OPTIONS") return sendJson(res, { status: 204 });
  try {
    const call = {
      ...asked,
      method: req.method ?? "GET",
      header,
      address: addressOf(req),
      body: parseBody(body),
    };
    sendJson(res, await service(call));
  } catch (error) {
    if (error instanceof Refusal) return sendJson(res, error);
    logError(error);
    sendJson(res, { status: 500, body: { message: "Something went wrong. Please try again." } });
  }
}

/** A damaged address stays as it is: the game says, in the player's language, that it has no such page. */
function decodePath(pathname: string): string {
  try {
    return decodeURIComponent(pathname);
  } catch {
    return pathname;
  }
}

/** Made at the first start; whoever has it can sign in as anybody. */
async function signingSecret(dataDir?: string): Promise<Buffer> {
  if (!dataDir) return randomBytes(32);
  const file = join(dataDir, "secret");
  const kept = await readFile(file).catch(() => null);
  if (kept?.length === 32) return kept;
  const secret = randomBytes(32);
  await mkdir(dataDir, { recursive: true });
  await writeFile(file, secret, { mode: 0o600 });
  return secret;
}
