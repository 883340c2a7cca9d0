/** A full room on the real backend: the host in a browser with the frame probe on, the guests in this process. */
import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import WebSocket from "ws";
import { startServer } from "../../backend/server/main";
import { setBackendClient } from "../../src/core/backend";
import { defaultSave } from "../../src/data/player/save";
import { getRoomByCode, joinRoom, ROOM_CODE_PREFIX, ROOM_SEATS, setReady } from "../../src/online/rooms/api";
import { loadMatchPlan, roundSeeds } from "../../src/online/rooms/plan";
import { OnlineMatchSession } from "../../src/online/rooms/session";
import { netLook } from "../../src/online/wire";
import { buildMatch } from "../../src/screens/play/build";
import { openRoom, press } from "../../src/screens/play/round/testSteps";
import { steerPlayer } from "../../src/sim/lab/headless";
import { stepMatch } from "../../src/sim/match";
import { launchBrowser, newVisitor } from "../browser";
import { buildForRun } from "../build";

/**
 * The rate handed to the browser's CPU throttling: the host's page runs four times slower while it
 * is measured.
 */
const SLOWDOWN = 4;
const FRAME_MS = 1000 / 60;
/**
 * Seconds of play per guest step; the timer below runs at the same pace, about every 33 ms.
 */
const STEP = 1 / 30;
const WARM_MS = 10_000;
const MEASURED_MS = 15_000;

/** Takes a seat and gets ready. What it returns joins the started round. */
async function seatGuest(
  client: SupabaseClient,
  code: string,
  name: string,
): Promise<() => Promise<OnlineMatchSession>> {
  const { data } = await client.auth.signUp({ email: `${name}@example.org`, password: `secret of ${name}` });
  const { id } = data.user!;
  await client.from("profiles").insert({ id, username: name });
  // The room functions take no client and use the one set here, for the whole process. Guests must
  // therefore be seated one after another, never in parallel.
  setBackendClient(client);
  const room = (await getRoomByCode(ROOM_CODE_PREFIX + code))!;
  await joinRoom(room, id, { username: name, character_id: "sunny", color_id: "pink" });
  await setReady(room.id, id, true);

  return async () => {
    // Other guests have set their own clients since this one sat down, so it has to be set again
    // before the plan is loaded.
    setBackendClient(client);
    const plan = (await loadMatchPlan({ data: { roomId: room.id } }))!;
    const seat = { name, io: { uid: `u:${id}` }, playerSlot: plan.slot, spawnSlots: plan.slots };
    const match = buildMatch(defaultSave(), {
      ...roundSeeds(room.seed, 1),
      ...seat,
      worldId: room.world,
      untimed: true,
    });
    // The first entity is the guest's own player; its uid and look are what the session is given
    // as `me`.
    const [player] = match.entities;
    const me = { uid: player.uid, name, look: netLook(player) };
    const session = new OnlineMatchSession(match, me, plan.matchId!, false, 0, plan, null, true);
    await session.connect();
    return session;
  };
}

/** Milliseconds that a frame spends on the step and on news, the 95th percentile. A box rush keeps all sixteen alive. */
export async function measureFullRound(): Promise<number> {
  const { dist, remove } = buildForRun();
  const server = await startServer({ dist });
  const browser = await launchBrowser();
  // One client for each seat but the host's. Sessions are not persisted, so the guests' sign-ins
  // stay apart within this process.
  const clients = Array.from({ length: ROOM_SEATS - 1 }, () =>
    createClient(server.url, "local", {
      auth: { persistSession: false, autoRefreshToken: false },
      realtime: { transport: WebSocket as never },
    }),
  );
  const guests: OnlineMatchSession[] = [];
  // Runs from the start, with an empty list at first. Guests who have joined thus keep playing
  // while later ones are still connecting.
  const frames = setInterval(() => {
    for (const guest of guests) {
      steerPlayer(guest.game, STEP);
      stepMatch(guest.game, STEP);
      guest.tick(STEP);
      guest.respawnSelf();
    }
  }, STEP * 1000);
  try {
    const page = await newVisitor(browser, server.url, "small", { account: "host" });
    // Drawn in software, a larger page would have few frames.
    await page.setViewportSize({ width: 320, height: 320 });
    // An init script runs before the page's own scripts on each load, so the flag is there in
    // time.
    await page.addInitScript(() => localStorage.setItem("qm.probe", String(Date.now())));
    await page.goto("/online");
    const code = await openRoom(page, 0, "BOX RUSH");
    const joins = [];
    // Awaited one by one because of the shared client. All guests are ready before the host
    // presses Start.
    for (const [seat, client] of clients.entries()) joins.push(await seatGuest(client, code, `guest${seat}`));
    await press(page, "Ready up");
    await press(page, "Start");
    await page.waitForURL("**/play?*");
    for (const join of joins) guests.push(await join());

    await page.waitForTimeout(WARM_MS);
    // Throttling begins after the warm-up, so loading and joining run at full speed.
    await (await page.context().newCDPSession(page)).send("Emulation.setCPUThrottlingRate", {
      rate: SLOWDOWN,
    });
    // Empties the list in place, leaving only frames from the measured stretch.
    await page.evaluate(() => __probe?.late.splice(0));
    await page.waitForTimeout(MEASURED_MS);
    // At 60 frames a second the probe lists every frame as late. A longer frame holds the news of several.
    const late = await page.evaluate(() => __probe!.late);
    // News is scaled down to one frame of 16.7 ms: with a gap of 50 ms, 4 ms of step and 6 ms of
    // news count as 4 + 6 / 3 = 6 ms.
    const times = late.map(({ gap, parts }) => parts.step + ((parts.netRx ?? 0) * FRAME_MS) / gap);
    // With 200 frames this picks index 190 of the ascending times.
    return times.sort((a, b) => a - b)[Math.floor(0.95 * times.length)];
  } finally {
    // The timer stops first, so no guest is stepped while it leaves. Guests then leave before
    // their connections close, and the server outlasts everyone who talks to it.
    clearInterval(frames);
    await Promise.all(guests.map((guest) => guest.leave()));
    await Promise.all(clients.map(({ realtime }) => realtime.disconnect()));
    setBackendClient(null);
    await browser.close();
    await server.close();
    remove();
  }
}
