/** The game's line with the real client library and the real server, over a wire that can go dead. */
import { type AddressInfo, connect, createServer, type Socket } from "node:net";
import { createClient } from "@supabase/supabase-js";
import { afterAll, expect, test, vi } from "vitest";
import WebSocket from "ws";
import { setBackendClient } from "../src/core/backend";
import { watchPresence } from "../src/online/channel";
import { Line } from "../src/online/session/line";
import { type Player, startBackend } from "./testing";

const WORLD = "quillmoor-io-summer-2";
const PATIENT = { timeout: 40_000 };
const backend = await startBackend();

/**
 * Both ends of each connection are kept, so that a test can cut the flow between them and the
 * teardown can destroy them.
 */
const sockets: Socket[] = [];
/**
 * Each connection taken here gets a second one to the server's port, with bytes piped both ways.
 * The empty error listener is needed: a socket error that nobody listens to would be thrown and
 * end the run.
 */
const wire = createServer((near) => {
  const far = connect(Number(new URL(backend.url).port), "127.0.0.1");
  for (const socket of [near, far]) sockets.push(socket.on("error", () => {}));
  near.pipe(far).pipe(near);
});
await new Promise<void>((listening) => wire.listen(0, "127.0.0.1", listening));

afterAll(async () => {
  setBackendClient(null);
  for (const socket of sockets) socket.destroy();
  wire.close();
  await backend.close();
});

/**
 * The callbacks change one `heard` object in place, so a test can read it again at each retry;
 * `present` is the last size told, not a sum.
 */
function lineOf({ id }: Player) {
  const heard = { messages: [] as unknown[], left: [] as string[], present: 0, rejoins: 0 };
  const line = new Line({
    name: WORLD,
    key: `u:${id}`,
    record: () => ({ at: Math.random() }),
    events: { io: (message) => heard.messages.push(message) },
    onPresence: ({ size }) => (heard.present = size),
    onLeave: (key) => heard.left.push(key),
    onRejoin: () => heard.rejoins++,
  });
  return { line, heard };
}

test("a match takes its channel over from a menu's counter, and a repeated publish is no leave", async () => {
  const [first, second] = [await backend.player(), await backend.player()];
  setBackendClient(first.client);
  const inside = lineOf(first);
  await inside.line.open();

  setBackendClient(second.client);
  let count = 0;
  // The counter only watches: with one player inside it must read 1, not 2. It stops just before
  // the same client opens a line on the same name, which is the takeover under test.
  const stopCounting = watchPresence(WORLD, (now) => (count = now));
  await vi.waitFor(() => expect(count).toBe(1), PATIENT);
  stopCounting();
  const entering = lineOf(second);
  await entering.line.open();
  entering.line.publish();
  entering.line.send("io", { t: "hello" });
  await vi.waitFor(
    () => expect(inside.heard).toMatchObject({ messages: [{ t: "hello" }], present: 2, left: [] }),
    PATIENT,
  );

  await entering.line.close();
  await vi.waitFor(() => expect(inside.heard.left).toEqual([`u:${second.id}`]), PATIENT);
  expect(second.client.getChannels()).toEqual([]);
  await inside.line.close();
});

test("a line whose socket has died unnoticed comes back on a new one", async () => {
  const player = await backend.player();
  // The second client borrows the player's token, so it is the same account but reaches the server
  // through the wire.
  const token = (await player.client.auth.getSession()).data.session?.access_token ?? null;
  const client = createClient(`http://127.0.0.1:${(wire.address() as AddressInfo).port}`, "local", {
    accessToken: async () => token,
    // The client's own heartbeat must not be what finds the fault.
    realtime: { transport: WebSocket as never, heartbeatIntervalMs: 600_000 },
  });
  setBackendClient(client);
  const { line, heard } = lineOf(player);
  await line.open();

  // Unpiping closes nothing and raises no error; bytes merely stop passing. Connections made later
  // get pipes of their own, so a new socket works.
  for (const socket of sockets) socket.unpipe();
  // The check is repeated at each retry until a rejoin is heard.
  await vi.waitFor(() => {
    line.check(true);
    expect(heard.rejoins).toBeGreaterThan(0);
  }, PATIENT);
  expect(line.isUp).toBe(true);
  await line.close();
  await client.realtime.disconnect();
});
