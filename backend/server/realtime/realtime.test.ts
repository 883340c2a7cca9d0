/*
 * Checks the realtime server from outside, against one backend that all tests here share. The
 * first group speaks through the client library and covers delivery, presence, rights and row
 * changes. The others mostly use bare sockets, since they send frames the library would not and
 * look at close codes and raw answers. Two accounts, ana and ben, serve throughout, so tests clear
 * their library channels and mostly use topics of their own; whoever floods or gets deleted is a
 * new account. Where nothing must arrive, a later message that does arrive often marks the moment
 * to compare.
 */
import { once } from "node:events";
import { connect } from "node:net";
import { setImmediate, setTimeout as wait } from "node:timers/promises";
import { REALTIME_SUBSCRIBE_STATES, type RealtimeChannel } from "@supabase/supabase-js";
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest";
import { SENDER_LIMITS } from "../../../src/core/senderLimits";
import { type Player, startBackend, type TestBackend } from "../../testing";
import { askToJoin, broadcastFrame, joinedSocket, onBroadcast, openSocket, say } from "./testSockets";

let backend: TestBackend;
let ana: Player;
let ben: Player;

beforeAll(async () => {
  backend = await startBackend();
  ana = await backend.player("Ana");
  ben = await backend.player("Ben");
});
afterAll(() => backend.close());

/** Waits until the channel is joined; fails with the server's reason. */
function joined(channel: RealtimeChannel): Promise<RealtimeChannel> {
  return new Promise((resolve, reject) => {
    channel.subscribe((state, error) => {
      // CLOSED is passed over, as it also comes when a channel is removed on purpose; errors and
      // timeouts reject.
      if (state === REALTIME_SUBSCRIBE_STATES.SUBSCRIBED) resolve(channel);
      else if (state !== REALTIME_SUBSCRIBE_STATES.CLOSED) reject(error ?? new Error(state));
    });
  });
}

const uuid = () => crypto.randomUUID();
/** Of a world that nobody else is in. */
const worldTopic = () => `quillmoor-io-${uuid().replaceAll("-", "")}-2`;
/**
 * Shaped for the client library; tests on bare sockets pass its inner config to askToJoin. The key
 * is the name under which the client would appear in the presence list.
 */
const privately = (key = "") => ({ config: { private: true, presence: { key, enabled: true } } });

const WORLD = "quillmoor-io-winter-2";

describe("channels", () => {
  it("brings broadcasts to all others, in order, and none to the sender", async () => {
    const topic = worldTopic();
    const heard: unknown[] = [];
    const own = vi.fn();
    // Ben has to be on the channel before the first broadcast, or he would miss the start of the
    // sequence.
    await joined(
      ben.client
        .channel(topic, privately())
        .on("broadcast", { event: "match" }, ({ payload }) => heard.push(payload.n)),
    );
    const channel = await joined(
      ana.client.channel(topic, privately()).on("broadcast", { event: "match" }, own),
    );
    for (let n = 0; n < 50; n++)
      channel.send({ type: "broadcast", event: "match", payload: { n, name: "Zoë" } });
    await vi.waitFor(() => expect(heard).toHaveLength(50));
    expect(heard).toEqual(Array.from({ length: 50 }, (_, n) => n));
    expect(own).not.toHaveBeenCalled();
    await Promise.all([ana.client.removeChannel(channel), ben.client.removeAllChannels()]);
  });

  it("tells who is there, and at once who has gone", async () => {
    const topic = worldTopic();
    const key = `u:${ana.id}`;
    const watcher = await joined(
      ben.client.channel(topic, privately()).on("presence", { event: "sync" }, () => {}),
    );
    const channel = await joined(ana.client.channel(topic, privately(key)));
    await channel.track({ uid: ana.id });
    await vi.waitFor(() => expect(watcher.presenceState()[key]).toMatchObject([{ uid: ana.id }]));
    // Leaving a channel and opening one of the same name at once works.
    await ana.client.removeChannel(channel);
    // The different joinedAt tells this entry from the one before, so the wait below cannot be met
    // by a leftover of the old place.
    const again = await joined(ana.client.channel(topic, privately(key)));
    await again.track({ uid: ana.id, joinedAt: 2 });
    await vi.waitFor(() => expect(watcher.presenceState()[key]).toMatchObject([{ joinedAt: 2 }]));
    // This drops the connection without leaving the channel first; the server's close handler has
    // to take the member off the list.
    await ana.client.realtime.disconnect();
    await vi.waitFor(() => expect(watcher.presenceState()).toEqual({}));
    await Promise.all([ana.client.removeAllChannels(), ben.client.removeAllChannels()]);
  });

  it("opens only the channels that the account may join", async () => {
    const guest = backend.guest();
    const refused = (client: Player["client"], topic: string, key = "") =>
      expect(joined(client.channel(topic, privately(key)))).rejects.toThrow();
    await refused(ana.client, "quillmoor-chat");
    // A run with this random id does not exist, so nobody can belong to it.
    await refused(ana.client, `quillmoor-bossrush-${uuid()}`);
    await refused(ana.client, worldTopic(), `u:${ben.id}`);
    await refused(guest, worldTopic(), `u:${ben.id}`);
    const heard = vi.fn();
    const world = "quillmoor-io-summer-2";
    await joined(ben.client.channel(world, privately()).on("broadcast", { event: "io" }, heard));
    // A watcher key lets even a guest join and listen, but neither speak nor appear.
    const menu = await joined(guest.channel(world, privately("watch-1")));
    menu.send({ type: "broadcast", event: "io", payload: {} });
    // Broadcast and track come over one connection, so once the track is answered, the server has
    // dealt with the broadcast too.
    expect(await menu.track({ uid: "x" })).toBe("error");
    expect(heard).not.toHaveBeenCalled();
    await Promise.all([ana, ben].map(({ client }) => client.removeAllChannels()));
  });

  it("lets nobody but a round's players onto its channel, and these also after the room is closed", async () => {
    const made = await ana.client
      .from("rooms")
      .insert({ code: "QM-5555", host_id: ana.id, seed: 1 })
      .select();
    const { id } = made.data![0];
    for (const player of [ana, ben]) {
      const seat = { room_id: id, user_id: player.id, username: "", character_id: "", color_id: "" };
      await player.client.from("room_players").insert(seat);
    }
    await ana.call("online_start_match", { p_room_id: id });
    const stranger = await backend.player();
    // The stranger can read the match id and so knows the exact topic; only the rights on the
    // channel keep him out.
    const { data } = await stranger.client.from("rooms").select("match_id").eq("id", id).single();
    const topic = `quillmoor-match-${data!.match_id}`;
    await expect(joinedSocket(backend.url, topic, stranger)).rejects.toThrow("No way");

    const heard: unknown[] = [];
    const listener = await joinedSocket(backend.url, topic, ben);
    onBroadcast(listener, (payload) => heard.push(payload));
    await ana.client.from("rooms").delete().eq("id", id);
    // Ben's place dates from before the deletion, while ana joins after it below. Together they
    // cover rights that are renewed and rights that are read for the first time.
    say(listener, topic, "access_token", { access_token: ben.token }); // the rights are read anew
    (await joinedSocket(backend.url, topic, ana)).send(broadcastFrame(topic, '"still there"'));
    await vi.waitFor(() => expect(heard).toEqual(["still there"]));
  });

  it("tells of row changes that pass the filter and the row rules", async () => {
    // Resolves to the live list once the channel is joined, so no update made after that is
    // missed; the list goes on filling.
    const follow = (player: Player, id: string) => {
      const seen: Record<string, unknown>[] = [];
      const filter = { event: "UPDATE", schema: "public", table: "profiles", filter: `id=eq.${id}` } as const;
      const channel = player.client.channel(`profile:${id}`).on("postgres_changes", filter, (change) => {
        seen.push(change.new);
      });
      return joined(channel).then(() => seen);
    };
    const [own, stolen] = await Promise.all([follow(ana, ana.id), follow(ben, ana.id)]);
    // Nobody here follows ben's row. If the filter let this through, own would end up with three
    // entries instead of two.
    await backend.sql("update public.profiles set diamonds = 3 where id = $1", [ben.id]);
    // At 12 characters or more for each entry, this comes to over 14,000, beyond the 8,000 bytes a
    // Postgres notification holds by default. The notification therefore brings the row's key, and
    // the feed reads the row itself afterwards.
    const stars = Object.fromEntries(Array.from({ length: 1200 }, (_, i) => [`level-${i}`, 3]));
    await backend.sql("update public.profiles set campaign_stars = $2 where id = $1", [ana.id, stars]);
    await backend.sql("update public.profiles set coins = 77 where id = $1", [ana.id]);
    await vi.waitFor(() => expect(own.at(-1)?.coins).toBe(77));
    expect(own).toHaveLength(2);
    // The last update touched the coins alone, yet the change has to bring the whole row.
    expect(own[1]).toMatchObject({
      campaign_stars: stars,
      owned_hats: ["none", "straw"],
      audio_muted: false,
    });
    // Ben's filter matches ana's row, so it is the row rules that keep these updates from him.
    expect(stolen).toEqual([]);
    await Promise.all([ana, ben].map(({ client }) => client.removeAllChannels()));
  });

  it("takes no more changes from an account than it can tell others of", async () => {
    const writer = await backend.player();
    const own = {
      event: "UPDATE",
      schema: "public",
      table: "profiles",
      filter: `id=eq.${writer.id}`,
    } as const;
    let told = 0;
    await joined(writer.client.channel("own").on("postgres_changes", own, () => told++));
    let written = 0;
    let behind = 0;
    const write = async (n: number) => {
      await writer.client
        .from("profiles")
        .update({ hat_color: `#${100_000 + n}` })
        .eq("id", writer.id);
      // Measured as each write returns: written counts this one already, told what the feed has
      // brought so far. With 40 written and 25 told, behind is at least 15.
      behind = Math.max(behind, ++written - told);
    };
    await Promise.all(Array.from({ length: 150 }, (_, n) => write(n)));
    await vi.waitFor(() => expect(told).toBe(150), 10_000);
    // All 150 writes start at once. Without a brake on the writer, nearly all could return before
    // the feed catches up, and behind would come close to 150.
    expect(behind).toBeLessThan(30);
    await writer.client.removeAllChannels();
  });

  it("names the closed room in every delete, since these reach the lobbies of other rooms too", async () => {
    const { data: room } = await ana.client
      .from("rooms")
      .insert({ code: "QM-4444", host_id: ana.id, seed: 1 })
      .select()
      .single();
    // Serves twice: as part of the new row and, below, as exactly what its delete must carry, the
    // key and no other column.
    const seat = { room_id: room.id, user_id: ana.id };
    await ana.client.from("room_players").insert({ ...seat, username: "", character_id: "", color_id: "" });
    const gone: unknown[] = [];
    // An id that no room has, so whatever ben hears comes from deletes, which pass every filter.
    const other = uuid();
    const rows = { event: "*", schema: "public" } as const;
    await joined(
      ben.client
        .channel(`room-${other}`)
        .on("postgres_changes", { ...rows, table: "rooms", filter: `id=eq.${other}` }, (change) =>
          gone.push(change.old),
        )
        .on("postgres_changes", { ...rows, table: "room_players", filter: `room_id=eq.${other}` }, (change) =>
          gone.push(change.old),
        ),
    );
    await ana.client.from("rooms").delete().eq("id", room.id);
    await vi.waitFor(() => expect(gone).toHaveLength(2));
    // One delete for the room and one for its seat, in either order. A lobby can compare the room
    // id in both with its own and ignore what is foreign.
    expect(gone).toEqual(expect.arrayContaining([{ id: room.id }, seat]));
    await ben.client.removeAllChannels();
  });
});

describe("strangers", () => {
  // Valid JSON of 12,000 characters, small enough for a frame but 6,000 levels deep, which can
  // exhaust the stack of code that walks it recursively.
  const deep = "[".repeat(6000) + "]".repeat(6000);

  // Each case gives the frames to send and the close code to expect: 1007 for content that makes
  // no sense, 1009 for a frame above the size limit, 1008 for breaking a rule such as the message
  // allowance.
  it.each<[string, (string | Buffer)[], number]>([
    ["no JSON", ["{"], 1007],
    ["no message", ["[]"], 1007],
    ["a ref of nested lists", [`["1",${deep},"x","phx_join",{}]`], 1007],
    [
      "a deep payload",
      [`["1","1","realtime:x","phx_join",{"config":{"postgres_changes":[{"a":${deep}}]}}]`],
      1007,
    ],
    ["a topic that is no text", ['["1","1",{"toString":1},"phx_join",{}]'], 1007],
    ["a broadcast cut short", [Buffer.from([3, 255])], 1007],
    ["a broadcast that listeners cannot parse", [broadcastFrame(WORLD, "{")], 1007],
    ["a huge frame", ["x".repeat(300_000)], 1009],
    ["a flood", Array(1000).fill('["1","1","phoenix","heartbeat",{}]'), 1008],
  ])("%s closes its own connection", async (_what, frames, code) => {
    const socket = await openSocket(backend.url);
    for (const frame of frames) socket.send(frame);
    expect((await once(socket, "close"))[0]).toBe(code);
  });

  it("takes a message in as many pieces as browsers make, and ends a connection with more", async () => {
    const heartbeat = '["1","1","phoenix","heartbeat",{}]';
    const socket = await openSocket(backend.url);
    const sendIn = (frames: number) => {
      // Sends empty pieces, all but the last: for 64 frames, 63 of these and then the heartbeat
      // that completes the message. 64 is just what the server's maxFragments admits, and 65 is
      // one too many.
      for (let n = 1; n < frames; n++) socket.send("", { fin: false });
      socket.send(heartbeat);
    };
    sendIn(64);
    expect(JSON.parse((await once(socket, "message"))[0])[3]).toBe("phx_reply");
    sendIn(65);
    expect((await once(socket, "close"))[0]).toBe(1008);
  });

  it("ends a connection whose frame comes byte by byte", async () => {
    const { port, hostname } = new URL(backend.url);
    // The server may cut the connection while bytes are still being written. The empty error
    // handler keeps that from failing the test; the close is what counts.
    const socket = connect({ port: Number(port), host: hostname, noDelay: true }).on("error", () => {});
    const headers = ["Host: a", "Connection: Upgrade", "Upgrade: websocket", "Sec-WebSocket-Version: 13"];
    const key = `Sec-WebSocket-Key: ${Buffer.alloc(16).toString("base64")}`;
    socket.write(`${["GET /realtime/v1/websocket HTTP/1.1", ...headers, key].join("\r\n")}\r\n\r\n`);
    await once(socket, "data");
    // Listened for before the first byte goes out, so that an early close is not missed. Without
    // resume the socket would not read on, and its end might go unnoticed.
    const ended = once(socket.resume(), "close").then(() => "ended");
    socket.write(Buffer.from([0x82, 0xfe, 0xff, 0xff, 0, 0, 0, 0])); // a masked frame of 65,535 bytes
    // 3,000 bytes are far from completing the frame but well over the 1,024 chunks the server
    // keeps. Waiting a turn after each byte lets it travel alone instead of merging with its
    // neighbours.
    for (let n = 0; n < 3000; n++) {
      socket.write("x");
      await setImmediate();
    }
    // If the connection is still open after a second, the race yields undefined and the test fails
    // instead of hanging.
    expect(await Promise.race([ended, wait(1000)])).toBe("ended");
  });

  it("takes only the game's presence keys", async () => {
    const run = `quillmoor-bossrush-${(await ana.call("boss_rush_create_run")).id}`;
    const socket = await openSocket(backend.url);
    const taken = async (topic: string, key: string) =>
      (await askToJoin(socket, topic, ana.token, privately(key).config)) === "ok";
    // Two names that every plain record inherits, ana's bare id, which counts only on a topic
    // ending in "-m", and the key of somebody else.
    for (const key of ["constructor", "__proto__", ana.id, `u:${ben.id}`])
      expect(await taken(WORLD, key)).toBe(false);
    expect(await taken(`${run}-m`, ben.id)).toBe(false);
    expect(await taken(`${run}-m`, ana.id)).toBe(true);
    expect(await taken(run, `u:${ana.id}`)).toBe(true);
    socket.close();
    // These keys do admit to the channel, but not to its presence list, so joining works and
    // tracking fails.
    for (const key of ["", "watch-k3x9"]) {
      const channel = await joined(ana.client.channel(WORLD, privately(key)));
      expect(await channel.track({ uid: ana.id })).toBe("error");
      await ana.client.removeChannel(channel);
    }
  });

  it("counts the row feeds of all channels of a connection together", async () => {
    const socket = await openSocket(backend.url);
    const feed = { event: "*", schema: "public", table: "public_leaderboard" };
    const follow = (topic: string, count: number) =>
      askToJoin(socket, topic, "", { postgres_changes: Array(count).fill(feed) });
    expect(await follow("a", SENDER_LIMITS.rowFeeds)).toBe("ok");
    expect(await follow("b", 1)).toBe("error");
    // Joining "a" again replaces its feeds instead of adding to them. That leaves one in use, and
    // the feed for "b" that was refused before now fits.
    expect([await follow("a", 1), await follow("b", 1)]).toEqual(["ok", "ok"]);
    socket.close();
  });

  const { accountMessages: messages, bytes, presenceMessages } = SENDER_LIMITS;
  const long = (topic: string) => broadcastFrame(topic, JSON.stringify("x".repeat(250_000)));
  const short = (topic: string) => broadcastFrame(topic, "1");
  const track = (topic: string) =>
    JSON.stringify(["1", "1", `realtime:${topic}`, "presence", { event: "track", payload: {} }]);

  // The cost is what one frame takes from its allowance: bytes in the first case, messages in the
  // others, where a presence record counts as several. The count is what each connection sends,
  // and has to be enough to get it cut off.
  it.each([
    { what: "bytes", frame: long, count: 20, allowance: bytes, cost: 250_000 },
    { what: "messages", frame: short, count: 400, allowance: messages, cost: 1 },
    { what: "presence records", frame: track, count: 400, allowance: messages, cost: presenceMessages },
  ])(
    "cuts off who sends too many $what, also over new connections, and not who has to listen",
    async ({ frame, count, allowance, cost }) => {
      const topic = worldTopic();
      // A new account for each case starts with a full allowance and leaves those of ana and ben
      // untouched.
      const flooder = await backend.player();
      const listener = await joinedSocket(backend.url, topic, ben);
      const heard: string[] = [];
      listener.on("message", (data: Buffer) => heard.push(data.toString("latin1")));
      // The listener stops reading during the flood, so messages pile up for him through no fault
      // of his own; he must still be connected afterwards.
      listener.pause();
      const start = performance.now();
      // Each round waits until the server closes the connection. An allowance kept by connection
      // would start afresh five times and pass on more than the sum below permits.
      for (let again = 0; again < 5; again++) {
        const socket = await joinedSocket(backend.url, topic, flooder);
        for (let n = 0; n < count; n++) socket.send(frame(topic));
        await once(socket, "close");
      }
      // The most the account could have spent: the burst plus what flowed back since the start.
      // With a burst of 400 and 50 a second, 2,000 ms would allow 400 + 100 = 500. Taking the time
      // after the last close keeps this an upper bound.
      const allowed = allowance.burst + (allowance.perSecond * (performance.now() - start)) / 1000;
      listener.resume();
      // Sent when the flooder is gone, so it comes last; once it is heard, all that was passed on
      // before has arrived too.
      (await joinedSocket(backend.url, topic, ana)).send(broadcastFrame(topic, '"still there"'));
      await vi.waitFor(() => expect(heard.at(-1)).toContain("still there"), 10_000);
      // Leaves out the closing message itself and presence changes that name nobody new, such as
      // those of the flooder's connections ending, which cost him nothing.
      const passedOn = heard.slice(0, -1).filter((message) => !message.includes('"joins":{}'));
      expect(passedOn.length).toBeGreaterThan(0);
      expect(passedOn.length * cost).toBeLessThanOrEqual(allowed);
    },
  );

  it("leaves an account the latest of its places on a channel", async () => {
    const topic = worldTopic();
    const heard: number[] = [];
    // Opens twice as many places as allowed. If the limit were 3, places 0 to 5 would join and
    // only 3, 4 and 5 would still hear the broadcast.
    for (let place = 0; place < 2 * SENDER_LIMITS.places; place++)
      onBroadcast(await joinedSocket(backend.url, topic, ben), () => heard.push(place));
    (await joinedSocket(backend.url, topic, ana)).send(broadcastFrame(topic, "1"));
    // The newest place is told last, so when it has heard, the list is complete and can be
    // compared as a whole.
    await vi.waitFor(() => expect(heard).toContain(2 * SENDER_LIMITS.places - 1));
    expect(heard).toEqual(Array.from({ length: SENDER_LIMITS.places }, (_, n) => SENDER_LIMITS.places + n));
  });

  it("reads the payload of a broadcast only when it may be passed on", async () => {
    // The backend runs in this very process, so the spy sees what the server parses as well.
    const read = vi.spyOn(JSON, "parse");
    // The socket joins some other channel first, because the server ends a connection that
    // broadcasts without being on any.
    const socket = await joinedSocket(backend.url, worldTopic(), ana);
    socket.send(broadcastFrame(WORLD, '"from outside"'));
    const topic = worldTopic();
    // The answer to this join shows that the earlier broadcast has been handled, as one
    // connection's frames are taken in turn.
    expect(await askToJoin(socket, topic, ana.token, privately().config)).toBe("ok");
    // The closing quote is missing on purpose: the connection ends with 1007 only if the server
    // really tries to parse the payload.
    socket.send(broadcastFrame(topic, '"from inside'));
    expect((await once(socket, "close"))[0]).toBe(1007);
    // Has to be copied before mockRestore, which also clears the recorded calls.
    const texts = read.mock.calls.map(([text]) => text);
    read.mockRestore();
    expect(texts).toContain('"from inside');
    expect(texts).not.toContain('"from outside"');
  });

  it("asks for rights again when a token is renewed, and lets no deleted account in", async () => {
    const gone = await backend.player();
    const socket = await joinedSocket(backend.url, WORLD, gone);
    await backend.sql("delete from auth.users where id = $1", [gone.id]);
    // The token itself is unchanged and was good when the channel was joined; only a fresh look at
    // the account can show that it is gone.
    say(socket, WORLD, "access_token", { access_token: gone.token });
    const [answer] = await once(socket, "message", { signal: AbortSignal.timeout(5000) });
    expect(JSON.parse(answer)[3]).toBe("phx_error");
    expect(await askToJoin(socket, WORLD, gone.token, privately().config)).toBe("error");
    socket.close();
  });
});

// These tests wait for the server's own timers, so they run side by side; each uses topics of its
// own.
describe.concurrent("as time passes", () => {
  it("takes a channel from who has left its run", async () => {
    const [stays, leaves] = await Promise.all([backend.player(), backend.player()]);
    const p_run_id = (await stays.call("boss_rush_create_run")).id;
    await leaves.call("boss_rush_join_run", { p_run_id });
    const topic = `quillmoor-bossrush-${p_run_id}`;
    const [kept, lost] = await Promise.all(
      [stays, leaves].map((player) => joinedSocket(backend.url, topic, player)),
    );
    const heard: unknown[] = [];
    onBroadcast(kept, (payload) => heard.push(payload));
    await leaves.call("boss_rush_leave_run", { p_run_id });
    expect(JSON.parse((await once(lost, "message"))[0])[3]).toBe("phx_error");
    // The connection outlives its place on the channel, so a client can still try to send there.
    // Exactly one message may be heard in the end.
    lost.send(broadcastFrame(topic, '"from outside"'));
    (await joinedSocket(backend.url, topic, stays)).send(broadcastFrame(topic, '"from inside"'));
    await vi.waitFor(() => expect(heard).toEqual(["from inside"]), 5000);
  });

  it("waits for nobody: a client that stops reading is cut off, one that falls silent is missed", async () => {
    const topic = worldTopic();
    const senders = await Promise.all(Array.from({ length: 12 }, () => backend.player()));
    const heard = vi.fn();
    const watcher = ben.client.channel(topic, privately()).on("broadcast", { event: "match" }, heard);
    await joined(watcher.on("presence", { event: "sync" }, () => {}));
    const present = () => Object.keys(watcher.presenceState());
    // Neither of the two answers pings, but slow also stops reading. Both are senders too, over
    // second connections that do answer and never appear in the presence list.
    const [slow, silent] = senders;
    for (const player of [slow, silent]) {
      const socket = await joinedSocket(backend.url, topic, player, { autoPong: false });
      say(socket, topic, "presence", { event: "track", payload: {} });
      await vi.waitFor(() => expect(present()).toContain(`u:${player.id}`), 5000);
      if (player === slow) socket.pause();
    }
    // 12 senders with 7 frames each bring 84 × 200,000 = 16.8 million characters to every
    // listener, which pile up at the one that does not read. Sharing them among 12 accounts keeps
    // each within its allowance, since all 84 must arrive.
    const frame = broadcastFrame(topic, JSON.stringify("x".repeat(200_000)));
    for (const sender of senders) {
      const socket = await joinedSocket(backend.url, topic, sender);
      for (let n = 0; n < 7; n++) socket.send(frame);
      socket.close();
      await once(socket, "close");
      await wait(20);
    }
    await vi.waitFor(() => expect(heard).toHaveBeenCalledTimes(12 * 7), 5000);
    // Slow is gone while silent, equally mute to pings, is still there: it was cut off for its
    // backlog and not for missed pings.
    expect(present()).toEqual([`u:${silent.id}`]);
    // Pings go out every 3 seconds and the fourth beat without any sign of life ends the
    // connection, some 9 to 12 seconds after the last frame; hence the long timeout.
    await vi.waitFor(() => expect(present()).toEqual([]), { timeout: 20_000, interval: 200 });
  });
});
