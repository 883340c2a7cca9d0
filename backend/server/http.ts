import { once } from "node:events";
import type { IncomingMessage, ServerResponse } from "node:http";
import type { Socket } from "node:net";
import { parseJson } from "./json";

/** An answer other than success; the body is what the client library expects of the service that sends it. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body: Record<string, unknown>,
  ) {
    super(String(body.message ?? body.error ?? status));
  }
}

export interface Answer {
  status: number;
  /** Sent as JSON; a text is JSON already. */
  body?: unknown;
}

/** One request to a service of the backend. */
export interface Call {
  method: string;
  /** Behind the service's own prefix, such as "rooms" or "rpc/server_now". */
  path: string;
  query: URLSearchParams;
  header(name: string): string;
  /** What limits count as the caller's address: see `householdOf`. */
  address: string;
  /** Bounded in size and depth, with texts that the database can store; null without one. */
  body: unknown;
}

/** In bytes. The largest honest body, the progress of a finished game, has a quarter of it. */
const BODY_LIMIT = 64 * 1024;
/** The zero character, and half of a surrogate pair. */
const UNSTORABLE = /[\0\p{Surrogate}]/u;

/** Requests that may wait on one connection. Browsers and proxies send the next one after the answer. */
const MOST_WAITING = 4;
const waiting = new WeakMap<Socket, number>();

/**
 * Waits until the connection has carried all answers before this one: only then does Node give it the socket. Prepared
 * at once, they would pile up for a client that reads none.
 */
export async function ownTurn({ socket }: IncomingMessage, res: ServerResponse): Promise<void> {
  if (res.socket) return;
  const count = (waiting.get(socket) ?? 0) + 1;
  waiting.set(socket, count);
  if (count > MOST_WAITING) socket.destroy();
  await once(res, "socket"); // never comes when the connection ends before
  waiting.set(socket, waiting.get(socket)! - 1);
}

/**
 * Null when it is too long or breaks off. It is copied as it comes, also while the request waits: each piece would keep
 * some hundred bytes more, and a stranger may send pieces of one byte.
 */
export async function readBody(req: IncomingMessage): Promise<Buffer | null> {
  let body = Buffer.alloc(0);
  let size = 0;
  try {
    for await (const piece of req.iterator({ destroyOnReturn: false })) {
      const needed = size + piece.length;
      if (needed > BODY_LIMIT) {
        req.resume(); // drops the rest
        return null;
      }
      if (needed > body.length) body = Buffer.concat([body], Math.min(2 * needed, BODY_LIMIT));
      piece.copy(body, size);
      size = needed;
    }
  } catch {
    return null;
  }
  return body.subarray(0, size);
}

export function parseBody(body: Buffer | null): unknown {
  if (!body) throw new Refusal(413, { message: "Too much data in one request." });
  try {
    return body.length === 0 ? null : parseJson(body.toString("utf8"), UNSTORABLE);
  } catch {
    throw new Refusal(400, { message: "This request cannot be read." });
  }
}

export function sendJson(res: ServerResponse, { status, body }: Answer): void {
  if (body === undefined) {
    res.writeHead(status).end();
    return;
  }
  if (status === 413) res.setHeader("connection", "close"); // the rest of the request stays unread
  res.writeHead(status, { "content-type": "application/json; charset=utf-8", "cache-control": "no-store" });
  res.end(typeof body === "string" ? body : JSON.stringify(body));
}

/** Database errors carry the data they stumbled over, so only their text is written, and not all of it. */
export function logError(error: unknown): void {
  const { message, stack } = error as Partial<Error>;
  const where = stack?.split("\n").find((line) => line.includes("/server/")) ?? "";
  console.error(`${new Date().toISOString()} ${(message ?? String(error)).slice(0, 300)}${where}`);
}
