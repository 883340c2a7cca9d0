/** Generated frames and requests against an honest room. For a long run set FUZZ_ROUNDS, and FUZZ_SEED for another. */
import { once } from "node:events";
import { request } from "node:http";
import { setTimeout as wait } from "node:timers/promises";
import { expect, it, vi } from "vitest";
import type WebSocket from "ws";
import { seededRandom } from "../../src/core/random";
import { type Player, startBackend, type TestBackend } from "../testing";
import { joinedSocket, openSocket } from "./realtime/testSockets";
import { type Stranger, strangeFrame, strangeRequest } from "./testStranger";

/**
 * Shared out among the strangers: 600 make 100 rounds for each of the six, frames and requests in
 * turn.
 */
const ROUNDS = Number(process.env.FUZZ_ROUNDS ?? 600);
const SEED = Number(process.env.FUZZ_SEED ?? 1);
const STRANGERS = 6;
const TOPIC = "quillmoor-io-summer-2";

it("an honest room plays and buys, and notices nothing of strangers", { timeout: 600_000 }, async () => {
  const logged = vi.spyOn(console, "error");
  const backend = await startBackend();
  const honest = await Promise.all(Array.from({ length: 4 }, () => backend.player()));
  await backend.sql("update public.profiles set diamonds = 1000000");
  const seats = await Promise.all(honest.map(sitDown));

  let over = false;
  // Not awaited here, so that the honest loop below runs while the strangers are at work.
  // `finally` ends that loop even when an attack throws.
  const attacks = Promise.all(Array.from({ length: STRANGERS }, (_, i) => attack(backend, i))).finally(() => {
    over = true;
  });
  let sent = 0;
  for (; !over; sent++) {
    for (const [from, { channel }] of seats.entries())
      void channel.send({ type: "broadcast", event: "io", payload: { from, n: sent } });
    const bought = await honest[0].call("exchange_my_diamonds", {
      p_bundles: 1,
      p_request_id: crypto.randomUUID(),
    });
    expect(bought.ok).toBe(true);
    await wait(50);
  }

  expect((await attacks).flat()).toEqual([]);
  // The numbers from 0 to sent - 1. Lists are compared in order, so a lost, doubled or overtaken
  // message fails. With sent = 3, seat 1 must have heard [[0,1,2], [], [0,1,2], [0,1,2]]: its own
  // list stays empty, since a broadcast doesn't come back to its sender.
  const everything = Array.from({ length: sent }, (_, n) => n);
  for (const [own, { channel, heard, states }] of seats.entries()) {
    await vi.waitFor(
      () => expect(heard).toEqual(seats.map((_, from) => (from === own ? [] : everything))),
      10_000,
    );
    // A dropped connection would have added further states, even if the client had joined again
    // since.
    expect(states).toEqual(["SUBSCRIBED"]);
    // Signed-in strangers may be present too, so keys beyond the honest four are accepted.
    expect(Object.keys(channel.presenceState())).toEqual(
      expect.arrayContaining(honest.map(({ id }) => `u:${id}`)),
    );
  }
  expect(logged.mock.calls).toEqual([]);
  await backend.close();
});

async function sitDown({ id, client }: Player, _place: number, room: Player[]) {
  const heard = room.map((): number[] => []);
  const states: string[] = [];
  const channel = client
    .channel(TOPIC, { config: { private: true, presence: { key: `u:${id}`, enabled: true } } })
    .on("broadcast", { event: "io" }, ({ payload }) => heard[payload.from].push(payload.n))
    .subscribe((state) => states.push(state));
  await vi.waitFor(() => expect(states).toContain("SUBSCRIBED"), 10_000);
  await channel.track({ uid: id });
  return { channel, heard, states };
}

/** Every second stranger is signed in and stands in the room. Gives the requests that the server failed on. */
async function attack(backend: TestBackend, index: number): Promise<string[]> {
  const account = index % 2 ? await backend.player() : null;
  // Runs with different whole seeds share no stranger: SEED 1 gives them 6 to 11, SEED 2 gives 12
  // to 17. Tables and procedures come from the database's own catalogue, so a new one is tried
  // without a change here.
  const stranger: Stranger = {
    random: seededRandom(SEED * STRANGERS + index),
    id: account?.id ?? "",
    token: account?.token ?? "",
    topic: TOPIC,
    tables: await backend.sql(`select table_name as name, json_agg(column_name) as fields
      from information_schema.columns where table_schema = 'public' group by 1`),
    procedures: await backend.sql(`select proname as name, coalesce(proargnames, '{}') as fields
      from pg_proc where pronamespace = 'public'::regnamespace`),
  };
  const failures: string[] = [];
  let socket: WebSocket | null = null;
  for (let round = 0; round < ROUNDS / STRANGERS; round++) {
    if (round % 2) {
      const failure = await throwRequest(backend.url, stranger, `stranger-${index}`);
      if (failure) failures.push(failure);
      continue;
    }
    // One connection serves until a frame ends it; the next even round then opens another.
    socket ??= await (account ? joinedSocket(backend.url, TOPIC, account) : openSocket(backend.url));
    if (!(await throwFrame(socket, strangeFrame(stranger)))) socket = null;
  }
  socket?.close();
  return failures;
}

/** Whether the connection has outlived the frame. */
function throwFrame(socket: WebSocket, frame: string | Buffer): Promise<boolean> {
  return new Promise((resolve) => {
    // A closed socket brings neither pong nor close any more, so the promise would never settle.
    if (socket.readyState !== socket.OPEN) return resolve(false);
    // The listener of the frame before goes first, or they would pile up on a long-lived socket.
    socket.removeAllListeners("close").once("close", () => resolve(false));
    socket.once("pong", () => resolve(true)).send(frame);
    // The ping travels behind the frame, so its pong shows that the connection got past it. If the
    // close comes first, the answer is false.
    socket.ping();
  });
}

async function throwRequest(url: string, stranger: Stranger, address: string): Promise<string | null> {
  const { method, path, headers, body, breaksOff } = strangeRequest(stranger);
  // When it breaks off, ten bytes more are announced than will come, so the request is still
  // incomplete when it is destroyed.
  const length = Buffer.byteLength(body) + (breaksOff ? 10 : 0);
  const all = { ...headers, "x-forwarded-for": address, "content-length": length };
  const sending = request(url, { method, path, headers: all }).on("error", () => {});
  if (breaksOff) sending.write(body, () => sending.destroy());
  else sending.end(body);
  // Without a response `answer` is undefined, and `undefined >= 500` is false, so a request that
  // broke off counts as no failure.
  const [answer] = await once(sending, "response").catch(() => []);
  const text = (await answer?.toArray().catch(() => []))?.join("");
  return answer?.statusCode >= 500 ? `${method} ${path.slice(0, 200)} ${body.slice(0, 200)}: ${text}` : null;
}
