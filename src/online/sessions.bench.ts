/*
 * Measures what online play costs one client: a guest's receiving and sending in a full room, and
 * the shepherd's frames and land messages in the heroes world. Both scenes run in a lab with its
 * own clock, while the costs are taken with the real clock saved in `realNow`. The room is played
 * anew for each of its rows. The four rows of the red army share one measurement, which the first
 * of them to run starts.
 */
import { type BenchRow, meanTime } from "../core/bench";
import { stepMatch } from "../sim/match";
import { startRound } from "./lab/labRoom";
import { enterWorld, fillWorld, gridSizeOf, type WorldClient, type WorldLab } from "./lab/labWorld";
import { inLab, LAB_STEP } from "./lab/linkLab";
import type { OnlineMatchSession } from "./rooms/session";
import { HEROES } from "./worlds/heroes";
import { landEntries } from "./worlds/session";

/** The lab replaces `performance.now`. */
const realNow = performance.now.bind(performance);
const SECONDS = 10;

/** Ten seconds of a full box rush, as one guest lives them. */
function fullRoom(): Promise<{ receivingMs: number; sentBytes: number }> {
  return inLab<OnlineMatchSession, { receivingMs: number; sentBytes: number }>(1, 120, async (lab) => {
    const [, { session, uid }] = await startRound(lab, { mode: "box_rush", humans: 16, npcs: 0 });
    await lab.play(SECONDS);
    // Bound before the replacement below, which would otherwise call itself.
    const receive = session.receive.bind(session);
    let receivingMs = 0;
    session.receive = (payload) => {
      const start = realNow();
      receive(payload);
      receivingMs += realNow() - start;
    };
    // Forgets the messages of the start and of the first ten seconds, so that the sum covers only
    // the stretch that follows.
    lab.relay.log.length = 0;
    await lab.play(SECONDS);
    const sentBytes = lab.relay.log.reduce(
      (sum, { from, text }) => sum + (from === uid ? text.length : 0),
      0,
    );
    // The lab's frames let each client send 15 times a second; at 60 frames it is 20.
    const share = 20 / 15 / SECONDS;
    // `share` is about 0.133: 300 ms of receiving over the ten seconds become 40 ms for one
    // second.
    return { receivingMs: receivingMs * share, sentBytes: sentBytes * share };
  });
}

/** The shepherd of a red army of 35 and one more player, three minutes after the army is whole. */
async function fullArmy(
  lab: WorldLab,
): Promise<{ shepherd: WorldClient; guest: WorldClient; frames: number[] }> {
  // The army gets its 35th member after 31 × 29 = 899 seconds, just within the 900 by which the
  // clock moves here.
  await lab.clock.advance(HEROES.roundSeconds * 1000);
  const [shepherd] = await fillWorld(lab, "heroes", 1);
  await lab.play(250);
  const guest = enterWorld(lab, "heroes");
  await lab.play(3);
  guest.hidden = true;
  const frames: number[] = [];
  for (let i = 0; i < 30 / LAB_STEP; i++) {
    const start = realNow();
    stepMatch(shepherd.game, LAB_STEP);
    shepherd.session.tick(LAB_STEP);
    frames.push(realNow() - start);
    // Outside the measured span, so whatever the lab does as its clock moves doesn't count towards
    // the frame.
    await lab.clock.advance(LAB_STEP * 1000);
  }
  // `slow` needs ascending order: of 600 frames it would take the one at index 594.
  return { shepherd, guest, frames: frames.sort((a, b) => a - b) };
}

let measured: Promise<Record<"receive" | "encode" | "mean" | "slow", number>> | undefined;

function heroes(figure: keyof Awaited<NonNullable<typeof measured>>): () => Promise<number> {
  const measure = async (lab: WorldLab) => {
    const { shepherd, guest, frames } = await fullArmy(lab);
    // Encoded once beforehand, so that "receive" times the receiving alone.
    const own = { t: "own", entries: landEntries(shepherd.game) };
    lab.clock.close();
    return {
      receive: meanTime(() => guest.session.receive(own)),
      encode: meanTime(() => landEntries(shepherd.game)),
      mean: frames.reduce((sum, ms) => sum + ms) / frames.length,
      slow: frames[Math.floor(frames.length * 0.99)],
    };
  };
  // `??=` keeps the promise, not its result, so a row that starts while the measurement is running
  // waits for the same one. If it fails, it fails for all four rows.
  return async () => (await (measured ??= inLab(1, gridSizeOf("heroes"), measure)))[figure];
}

export default [
  { name: "room of 16: receiving one second", limit: 25, run: async () => (await fullRoom()).receivingMs },
  {
    name: "room of 16: a guest sends in a second",
    unit: "bytes",
    run: async () => (await fullRoom()).sentBytes,
  },
  { name: "red army: receiving all land", limit: 5, run: heroes("receive") },
  { name: "red army: encoding all land", limit: 2, run: heroes("encode") },
  { name: "red army: the shepherd's frame, mean", limit: 5, run: heroes("mean") },
  { name: "red army: the shepherd's frame, 99th percentile", limit: 25, run: heroes("slow") },
] satisfies BenchRow[];
