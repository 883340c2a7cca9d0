/*
 * Starts one server with a pretended limit of open files and a low limit for each address, then
 * opens real sockets until it refuses. The tests share that server, so whatever one leaves open
 * would count in the next. Idle sockets are therefore listed in `opened`, and the hook after each
 * test destroys them and waits until a request gets through. Connections from the test itself
 * count as local unless `isFromHere` is told to deny it.
 */
import { once } from "node:events";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { connect, type Socket } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setImmediate as nextTurn } from "node:timers/promises";
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { afterAll, afterEach, beforeAll, expect, it, vi } from "vitest";
import { isFromHere } from "./addresses";
import { type RunningServer, startServer } from "./main";
import { openSocket } from "./realtime/testSockets";

vi.mock("./addresses", { spy: true });

/** For a process that may open 25 files. */
const MOST = 12;
const MOST_OF_ADDRESS = 3;

let dist: string;
let server: RunningServer;
beforeAll(async () => {
  dist = mkdtempSync(join(tmpdir(), "quillmoor-dist-"));
  writeFileSync(join(dist, "long.mp3"), Buffer.alloc(2 ** 24));
  const userLimits = { open_files: { soft: 25 } };
  // The limit is read once, when the server starts: half of 25, rounded down, is 12. The mock can
  // go right after.
  const report = vi.spyOn(process.report, "getReport").mockReturnValue({ userLimits });
  server = await startServer({ dist, connectionsOfAddress: MOST_OF_ADDRESS });
  report.mockRestore();
});
afterAll(async () => {
  await server.close();
  rmSync(dist, { recursive: true });
});

const opened: Socket[] = [];
afterEach(async () => {
  // Back to the real function first, or the requests below would still count for an address.
  vi.mocked(isFromHere).mockReset();
  for (const socket of opened.splice(0)) socket.destroy();
  await vi.waitFor(async () => expect(await ask()).toBe(200));
});

/** Says nothing until told to. */
async function idle(): Promise<Socket> {
  const socket = connect({ port: server.port, noDelay: true }).on("error", () => {});
  opened.push(socket);
  await once(socket, "connect");
  return socket;
}

const caller = (address: string) => ({ headers: { "x-forwarded-for": address } });

/** A new connection, unlike with `fetch`. */
async function ask(address = ""): Promise<number | "refused"> {
  const asking = request(`${server.url}/auth/v1/settings`, { ...caller(address), agent: false }).end();
  // A connection that is cut off makes `once` reject. The empty array then leaves `answer`
  // undefined, which becomes "refused".
  const [answer] = await once(asking, "response").catch(() => []);
  return answer?.resume().statusCode ?? "refused";
}

it("leaves half of the files that the process may open to the database", async () => {
  const sockets = await Promise.all(Array.from({ length: MOST }, idle));
  expect(await ask()).toBe("refused");
  await once(sockets[0].end(), "close");
  expect(await ask()).toBe(200);
});

it("gives one address so many connections, WebSockets included", async () => {
  vi.mocked(isFromHere).mockReturnValue(false);
  const sockets = [await idle(), await idle()];
  // Two idle sockets and this channel make three, the whole share of the address, so the next
  // request is refused.
  const channels = await openSocket(server.url);
  expect(await ask()).toBe("refused");
  await expect(openSocket(server.url)).rejects.toThrow();
  await once(sockets[0].end(), "close");
  expect(await ask()).toBe(200);
  channels.terminate();
});

it("counts what a reverse proxy on this machine brings for the callers behind it", async () => {
  // One more than an address may have, yet all stay open: local connections count only towards the
  // 12 of the whole server.
  await Promise.all(Array.from({ length: MOST_OF_ADDRESS + 1 }, idle));
  const channels = await Promise.all(
    ["a", "a", "a", "b"].map((address) => openSocket(server.url, caller(address))),
  );
  // "a" has three channels open and gets 429, "b" has one, and a request that names no caller
  // isn't counted for any address.
  expect([await ask("a"), await ask("b"), await ask()]).toEqual([429, 200, 200]);
  await expect(openSocket(server.url, caller("a"))).rejects.toThrow();
  channels[0].terminate();
  await vi.waitFor(async () => expect(await ask("a")).toBe(200));
  expect(await ask("a")).toBe(200); // the answered one counts no more
  for (const socket of channels) socket.terminate();
});

it("answers five requests that come at once, and ends a connection with more", async () => {
  const answersTo = async (requests: number) => {
    const socket = await idle();
    let text = "";
    socket.on("data", (data) => {
      text += data;
      // Five answers split the text into six parts, so the client hangs up after the last one.
      // With six requests the server has to close the connection, or the test would wait forever.
      if (text.split("HTTP/1.1 200").length > requests) socket.end();
    });
    socket.write("GET /auth/v1/settings HTTP/1.1\r\nHost: a\r\n\r\n".repeat(requests));
    await once(socket, "close");
    return text.split("HTTP/1.1 200").length - 1;
  };
  expect([await answersTo(5), await answersTo(6)]).toEqual([5, 0]);
});

it.each([
  ["", ""],
  [" behind an answer that nobody reads", "GET /long.mp3 HTTP/1.1\r\nHost: a\r\n\r\n"],
])("keeps a body that comes byte by byte%s in little more than its size", async (_where, first) => {
  setFlagsFromString("--expose-gc");
  // The flag only affects contexts made after it, so `gc` is fetched from a new one.
  const collect: () => void = runInNewContext("gc");
  const used = () => {
    collect();
    return process.memoryUsage().heapUsed;
  };
  const sockets = await Promise.all(Array.from({ length: MOST }, idle));
  for (const socket of sockets)
    socket
      .pause()
      .write(`${first}POST /rest/v1/rpc/any HTTP/1.1\r\nHost: a\r\nContent-Length: 60000\r\n\r\n`);
  const before = used();
  // 4000 of the announced 60000 bytes, so no body is ever complete. Twelve sockets send 48,000
  // bytes in all, and 3 MB allows about 62 bytes of heap for each.
  for (let n = 0; n < 4000; n++) {
    for (const socket of sockets) socket.write("x");
    // Gives the server a turn between the bytes, so that they arrive in many small pieces.
    await nextTurn();
  }
  expect(used() - before).toBeLessThan(3e6);
});
