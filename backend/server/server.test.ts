import { mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { REALTIME_SUBSCRIBE_STATES, type RealtimeChannel } from "@supabase/supabase-js";
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest";
import WebSocket from "ws";
import { kidEmail } from "../../src/data/kidNames";
import { type Player, startBackend, type TestBackend } from "../testing";
import { type RunningServer, startServer } from "./main";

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
      if (state === REALTIME_SUBSCRIBE_STATES.SUBSCRIBED) resolve(channel);
      else if (state !== REALTIME_SUBSCRIBE_STATES.CLOSED) reject(error ?? new Error(state));
    });
  });
}

const uuid = () => crypto.randomUUID();
const matchTopic = () => `quillmoor-match-${uuid()}`;
const privately = (key = "") => ({ config: { private: true, presence: { key, enabled: true } } });

describe("accounts", () => {
  it("signs up, in, renews and out", async () => {
    const client = backend.guest();
    const login = { email: "Cleo@Test.example", password: "secret" };
    const weak = await client.auth.signUp({ ...login, password: "short" });
    expect(weak.error?.code).toBe("weak_password");
    const made = await client.auth.signUp({ ...login, options: { data: { username: "Cleo" } } });
    expect(made.data.session?.user.user_metadata.username).toBe("Cleo");
    expect((await client.auth.signUp(login)).error?.code).toBe("user_already_exists");
    expect((await client.auth.refreshSession()).data.session?.user.id).toBe(made.data.user?.id);
    const other = backend.guest();
    expect((await other.auth.signInWithPassword(login)).data.user?.id).toBe(made.data.user?.id);
    await client.auth.signOut({ scope: "local" });
    expect((await other.auth.refreshSession()).error).toBeNull();
    await other.auth.signOut();
    expect((await other.auth.signInWithPassword({ ...login, password: "wrong!" })).error?.code).toBe(
      "invalid_credentials",
    );
  });

  it("stops guessing after ten wrong passwords, also when they come at once", async () => {
    const client = backend.guest();
    const wrong = { email: "victim@test.example", password: "a guess" };
    const tries = await Promise.all(Array.from({ length: 12 }, () => client.auth.signInWithPassword(wrong)));
    expect(tries.filter(({ error }) => error?.status === 429)).toHaveLength(2);
  });

  it("refuses tokens that it has not signed", async () => {
    const { data } = await ana.client.auth.getSession();
    const [head, , signature] = data.session!.access_token.split(".");
    const claims = { sub: ben.id, role: "authenticated", exp: 4e9 };
    const forged = `${head}.${Buffer.from(JSON.stringify(claims)).toString("base64url")}.${signature}`;
    const answer = await fetch(`${backend.url}/rest/v1/profiles?select=*`, {
      headers: { apikey: "local", authorization: `Bearer ${forged}` },
    });
    expect(answer.status).toBe(401);
  });

  it("makes kid accounts with their exact name, once", async () => {
    const client = backend.guest();
    const kid = { username: "SunnyOtter4821", password: "pebble beach" };
    const signUp = async (body: object) => {
      const { error } = await client.functions.invoke("kid-signup", { body });
      return error ? [error.context.status, (await error.context.json()).error] : "made";
    };
    expect(await signUp({ ...kid, username: "sunnyotter4821" })).toEqual([400, "invalid_name"]);
    expect(await signUp({ ...kid, password: "SUNNYOTTER4821" })).toEqual([400, "weak_password"]);
    expect(await signUp(kid)).toBe("made");
    expect(await signUp(kid)).toEqual([409, "taken"]);
    const login = { email: kidEmail(kid.username), password: kid.password };
    expect((await client.auth.signUp({ ...login, email: `x${login.email}` })).error?.code).toBe(
      "email_address_invalid",
    );
    const { data } = await client.auth.signInWithPassword(login);
    expect(data.user?.app_metadata).toMatchObject({ kid: true, username: kid.username });
  });
});

describe("the game's files", () => {
  let dist: string;
  let server: RunningServer;
  beforeAll(async () => {
    dist = await mkdtemp(join(tmpdir(), "quillmoor-dist-"));
    await mkdir(join(dist, "game/assets"), { recursive: true });
    await writeFile(join(dist, "game/index.html"), "the page");
    await writeFile(join(dist, "game/assets/app.js"), "the code");
    await writeFile(join(dist, "secret.txt"), "not yours");
    server = await startServer({ dist: join(dist, "game"), only: [] });
  });
  afterAll(async () => {
    await server.close();
    await rm(dist, { recursive: true });
  });

  it.each([
    ["/", 200, "the page"],
    ["/play?x=1", 200, "the page"],
    ["/assets/app.js", 200, "the code"],
    ["/music/summer.mp3", 404, "Not found."],
    ["/%2e%2e%2fsecret.txt", 404, "Not found."],
    ["//", 200, "the page"],
    ["/room/%00", 200, "the page"],
    ["/room/%E0", 200, "the page"],
  ])("answers %s", async (path, status, text) => {
    const answer = await fetch(server.url + path);
    expect([answer.status, await answer.text()]).toEqual([status, text]);
  });
});

describe("rows and procedures", () => {
  it("reads back what it inserts, and keeps others' rows out of sight", async () => {
    const room = { code: "QM-1111", host_id: ana.id, seed: 7, max_players: 16, is_public: false };
    const made = await ana.client.from("rooms").insert(room).select().single();
    expect(made.data).toMatchObject({ ...room, status: "lobby", match_id: null });
    const found = () => ben.client.from("rooms").select("*").eq("code", room.code).maybeSingle();
    expect((await found()).data).toBeNull();
    expect((await ben.client.from("rooms").delete().eq("id", made.data.id)).error).toBeNull();
    expect(
      (await ana.client.from("rooms").select("id").in("code", [room.code, "QM-2222"])).data,
    ).toHaveLength(1);
    const stolen = await ben.client.from("rooms").insert({ ...room, code: "QM-3333" });
    expect(stolen.status).toBe(403);
  });

  it("orders, limits and selects", async () => {
    await backend.sql("update public.profiles set level = 9 where id = $1", [ben.id]);
    const { data } = await backend
      .guest()
      .from("public_leaderboard")
      .select("id, level")
      .order("level", { ascending: false })
      .order("updated_at")
      .limit(1);
    expect(data).toEqual([{ id: ben.id, level: 9 }]);
  });

  it("runs procedures by the names of their parameters", async () => {
    await backend.sql(`create function public.test_sum(p_a int, p_list text[], p_b int default 5) returns int
      language sql as $$ select p_a + p_b + cardinality(p_list) $$`);
    // Procedures are read at the start, so this one is unknown.
    await expect(ana.call("test_sum", { p_a: 1, p_list: [] })).rejects.toThrow("Could not find the function");
    await expect(ana.call("kid_signup_gate", { p_address: "x" })).rejects.toThrow("permission denied");
    await backend.sql("drop function public.test_sum");
  });

  it.each([
    "profiles?select=id,(select%201)",
    "profiles?id%3B--=eq.1",
    "profiles?id=eq.x'%20or%20true",
    "profiles?order=id%20desc",
    "pg_class?select=*",
    "constructor?select=*",
  ])("takes nothing but names and values from an address: %s", async (path) => {
    const answer = await fetch(`${backend.url}/rest/v1/${path}`, { headers: { apikey: "local" } });
    expect([400, 404]).toContain(answer.status);
  });
});

describe("channels", () => {
  it("brings broadcasts to all others, in order, and none to the sender", async () => {
    const topic = matchTopic();
    const heard: unknown[] = [];
    const own = vi.fn();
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
    const topic = matchTopic();
    const key = `u:${ana.id}`;
    const watcher = await joined(
      ben.client.channel(topic, privately()).on("presence", { event: "sync" }, () => {}),
    );
    const channel = await joined(ana.client.channel(topic, privately(key)));
    await channel.track({ uid: ana.id });
    await vi.waitFor(() => expect(watcher.presenceState()[key]).toMatchObject([{ uid: ana.id }]));
    // Leaving a channel and opening one of the same name at once works.
    await ana.client.removeChannel(channel);
    const again = await joined(ana.client.channel(topic, privately(key)));
    await again.track({ uid: ana.id, joinedAt: 2 });
    await vi.waitFor(() => expect(watcher.presenceState()[key]).toMatchObject([{ joinedAt: 2 }]));
    await ana.client.realtime.disconnect();
    await vi.waitFor(() => expect(watcher.presenceState()).toEqual({}));
    await Promise.all([ana.client.removeAllChannels(), ben.client.removeAllChannels()]);
  });

  it("opens only the channels that the account may join", async () => {
    const guest = backend.guest();
    const refused = (client: Player["client"], topic: string, key = "") =>
      expect(joined(client.channel(topic, privately(key)))).rejects.toThrow();
    await refused(ana.client, "quillmoor-chat");
    await refused(ana.client, `quillmoor-bossrush-${uuid()}`);
    await refused(ana.client, matchTopic(), `u:${ben.id}`);
    await refused(guest, matchTopic());
    const heard = vi.fn();
    const world = "quillmoor-io-summer-2";
    await joined(ben.client.channel(world, privately()).on("broadcast", { event: "io" }, heard));
    const menu = await joined(guest.channel(world, privately("watch-1")));
    menu.send({ type: "broadcast", event: "io", payload: {} });
    expect(await menu.track({ uid: "x" })).toBe("error");
    expect(heard).not.toHaveBeenCalled();
    await Promise.all([ana, ben].map(({ client }) => client.removeAllChannels()));
  });

  it("tells of row changes that pass the filter and the row rules", async () => {
    const follow = (player: Player, id: string) => {
      const seen: Record<string, unknown>[] = [];
      const filter = { event: "UPDATE", schema: "public", table: "profiles", filter: `id=eq.${id}` } as const;
      const channel = player.client.channel(`profile:${id}`).on("postgres_changes", filter, (change) => {
        seen.push(change.new);
      });
      return joined(channel).then(() => seen);
    };
    const [own, stolen] = await Promise.all([follow(ana, ana.id), follow(ben, ana.id)]);
    await backend.sql("update public.profiles set diamonds = 3 where id = $1", [ben.id]);
    const stars = Object.fromEntries(Array.from({ length: 1200 }, (_, i) => [`level-${i}`, 3]));
    await backend.sql("update public.profiles set campaign_stars = $2 where id = $1", [ana.id, stars]);
    await backend.sql("update public.profiles set coins = 77 where id = $1", [ana.id]);
    await vi.waitFor(() => expect(own.at(-1)?.coins).toBe(77));
    expect(own).toHaveLength(2);
    expect(own[1]).toMatchObject({
      campaign_stars: stars,
      owned_hats: ["none", "straw"],
      audio_muted: false,
    });
    expect(stolen).toEqual([]);
    await Promise.all([ana, ben].map(({ client }) => client.removeAllChannels()));
  });

  it("names the closed room in every delete, since these reach the lobbies of other rooms too", async () => {
    const { data: room } = await ana.client
      .from("rooms")
      .insert({ code: "QM-4444", host_id: ana.id, seed: 1 })
      .select()
      .single();
    const seat = { room_id: room.id, user_id: ana.id };
    await ana.client.from("room_players").insert({ ...seat, username: "", character_id: "", color_id: "" });
    const gone: unknown[] = [];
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
    expect(gone).toEqual(expect.arrayContaining([{ id: room.id }, seat]));
    await ben.client.removeAllChannels();
  });

  it("closes only the connection that sends nonsense or too much", async () => {
    const flood = Array.from({ length: 400 }, () => '["1","1","phoenix","heartbeat",{}]');
    for (const frames of [["{"], ["[]"], [Buffer.from([3, 255])], ["x".repeat(300_000)], flood]) {
      const socket = await openSocket();
      const closed = new Promise((done) => socket.once("close", done));
      for (const frame of frames) socket.send(frame);
      await closed;
    }
  });

  it("waits for nobody: a client that stops reading is cut off, one that falls silent is missed", async () => {
    const topic = matchTopic();
    const heard = vi.fn();
    const watcher = ben.client.channel(topic, privately()).on("broadcast", { event: "match" }, heard);
    await joined(watcher.on("presence", { event: "sync" }, () => {}));
    const { data } = await ana.client.auth.getSession();
    const { access_token } = data.session!;
    for (const key of ["slow", "silent"]) {
      const socket = await openSocket();
      const say = (event: string, payload: object) =>
        socket.send(JSON.stringify(["1", "1", `realtime:${topic}`, event, payload]));
      say("phx_join", { access_token, config: privately(key).config });
      await new Promise((done) => socket.once("message", done));
      say("presence", { type: "presence", event: "track", payload: {} });
      await vi.waitFor(() => expect(watcher.presenceState()).toHaveProperty(key));
      if (key === "slow") socket.pause();
    }
    const sender = await joined(ana.client.channel(topic, privately()));
    const payload = { filler: "x".repeat(200_000) };
    for (let n = 0; n < 100; n++) {
      sender.send({ type: "broadcast", event: "match", payload });
      await wait(5);
    }
    await vi.waitFor(() => expect(heard).toHaveBeenCalledTimes(100), 5000);
    expect(Object.keys(watcher.presenceState())).toEqual(["silent"]);
    await vi.waitFor(() => expect(watcher.presenceState()).toEqual({}), { timeout: 20_000, interval: 200 });
    await Promise.all([ana, ben].map(({ client }) => client.removeAllChannels()));
  });
});

/** A bare connection that never answers a ping. */
async function openSocket(): Promise<WebSocket> {
  const address = `${backend.url.replace("http", "ws")}/realtime/v1/websocket?apikey=local`;
  const socket = new WebSocket(address, { autoPong: false });
  await new Promise((done) => socket.once("open", done));
  return socket;
}
