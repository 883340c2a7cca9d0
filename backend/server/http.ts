import type { IncomingMessage, ServerResponse } from "node:http";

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
  /** The caller's address as the nearest trusted side tells it. */
  address: string;
  json(): Promise<unknown>;
}

const BODY_LIMIT = 512 * 1024;

export async function readJson(req: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of req) {
    size += chunk.length;
    if (size > BODY_LIMIT) throw new Refusal(413, { message: "Too much data in one request." });
    chunks.push(chunk);
  }
  if (size === 0) return null;
  try {
    return JSON.parse(Buffer.concat(chunks).toString("utf8"));
  } catch {
    throw new Refusal(400, { message: "The request is not JSON." });
  }
}

export function sendJson(res: ServerResponse, { status, body }: Answer): void {
  if (body === undefined) {
    res.writeHead(status).end();
    return;
  }
  res.writeHead(status, { "content-type": "application/json; charset=utf-8", "cache-control": "no-store" });
  res.end(typeof body === "string" ? body : JSON.stringify(body));
}

/** A record with text keys, or an empty one for anything else a client may send. */
export function record(value: unknown): Record<string, unknown> {
  return value !== null && typeof value === "object" && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {};
}

/** Database errors carry the data they stumbled over, so only their text is written, and not all of it. */
export function logError(error: unknown): void {
  const { message, stack } = error as Partial<Error>;
  const where = stack?.split("\n").find((line) => line.includes("/server/")) ?? "";
  console.error(`${new Date().toISOString()} ${(message ?? String(error)).slice(0, 300)}${where}`);
}
