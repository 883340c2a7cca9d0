/** How many connections there may be. Each costs an open file, and without a free one the database stops. */
import type { EventEmitter } from "node:events";
import type { IncomingMessage, Server } from "node:http";
import { householdOf, isFromHere, isLoopback } from "./addresses";

const MOST = 4000;
/**
 * A school behind one router: more than eighty browsers that start at the same moment, with six connections each for
 * their requests and one for the channels. After a few seconds only the last remains.
 */
const MOST_OF_ADDRESS = 600;

export interface Connections {
  /**
   * What comes through a reverse proxy on this machine counts for the caller's own address, until `work` closes. False
   * when that address has too much open.
   */
  admits(req: IncomingMessage, work: EventEmitter): boolean;
}

export function limitConnections(server: Server, mostOfAddress = MOST_OF_ADDRESS): Connections {
  const open = new Map<string, number>();

  function count(address: string, work: EventEmitter): boolean {
    const others = open.get(address) ?? 0;
    if (others >= mostOfAddress) return false;
    open.set(address, others + 1);
    work.once("close", () => {
      const left = open.get(address)! - 1;
      if (left > 0) open.set(address, left);
      else open.delete(address);
    });
    return true;
  }

  server.maxConnections = Math.min(MOST, Math.floor(openFilesLimit() / 2));
  server.on("connection", (socket) => {
    if (!isFromHere(socket) && !count(householdOf(socket.remoteAddress ?? ""), socket)) socket.destroy();
  });
  return {
    admits(req, work) {
      const caller = forwardedFor(req);
      return !caller || count(householdOf(caller), work);
    },
  };
}

/** The household that a request comes from. */
export function addressOf(req: IncomingMessage): string {
  return householdOf(forwardedFor(req) || (req.socket.remoteAddress ?? ""));
}

/** The address that a reverse proxy on this machine saw; empty without one. From elsewhere anybody could claim it. */
function forwardedFor({ socket, headers }: IncomingMessage): string {
  if (!isLoopback(socket)) return "";
  return String(headers["x-forwarded-for"] ?? "")
    .split(",")
    .at(-1)!
    .trim();
}

/** Of this process. Some systems have none. */
function openFilesLimit(): number {
  const { userLimits } = process.report.getReport() as { userLimits?: { open_files: { soft: unknown } } };
  return Number(userLimits?.open_files.soft) || Number.POSITIVE_INFINITY;
}
