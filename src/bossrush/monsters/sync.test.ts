/*
 * Runs several pages over one simulated relay and checks that they agree on who moves the monsters
 * and on what everybody sees, through departures, stalls, silent lines and stage changes. inRun
 * seats the pages one after another, so the first leads and the second is next in line, then hands
 * them to the test. A test typically causes a mishap, lets lab time pass and has expectLeader
 * compare the visible pages with the leader's own monsters.
 */
import { expect, test } from "vitest";
import { inLab, LAB_STEP, type LabClient, type LinkLab, labSeeds } from "../../online/lab/linkLab";
import type { SessionStatus } from "../../online/session/peerSession";
import type { MatchState } from "../../sim/types";
import { isLandAt } from "../../sim/world/land";
import { arenaField, BOSS_RUSH } from "./config";
import { STAGE_PLANS, slotKinds } from "./stagePlans";
import type { MonsterSync } from "./sync";
import { addMonsters, arenaMatch } from "./testArena";
import { type MonsterTransport, openMonsterTransport } from "./transport";

const arena = arenaMatch();

/** A run's page, as far as its monsters go; the player stands in the arena as their prey. */
class Page {
  status: SessionStatus = "connecting";
  readonly game: MatchState;
  readonly transport: MonsterTransport;
  readonly sync: MonsterSync;
  private countInLeft = 0;

  constructor(
    uid: string,
    public stage: number,
  ) {
    // A shallow copy: whatever addMonsters does not replace stays shared with the other pages'
    // matches.
    this.game = { ...arena, ioUid: uid };
    this.transport = openMonsterTransport("run", uid);
    this.sync = addMonsters(this.game, stage, this.transport);
  }

  async connect(): Promise<void> {
    await this.sync.connect();
    this.status = "playing";
  }

  get plays(): boolean {
    return this.countInLeft <= 0;
  }

  moveOn(): void {
    this.sync.setStage(STAGE_PLANS[++this.stage]);
    this.countInLeft = BOSS_RUSH.interStageSeconds;
  }

  /**
   * During a count-in the page calls stand, so a leader goes on sending its unmoving monsters and
   * its pause is not taken for a stall.
   */
  tick(dt: number): void {
    if (this.plays) return this.sync.tick(dt);
    this.countInLeft -= dt;
    this.sync.stand(dt);
  }

  leave(): void {
    this.status = "offline";
    // dispose gives up the lead before its first await, so inCharge is already false when leave
    // returns.
    void this.sync.dispose();
  }
}

type Lab = LinkLab<Page>;
type Client = LabClient<Page>;

const shown = ({ session }: Client) => session.sync.monsters.filter(({ active }) => active);
/**
 * A hidden page is left out because it may still hold the lead: it steps down only in its next
 * frame.
 */
const inCharge = (lab: Lab) => lab.clients.filter(({ session, hidden }) => !hidden && session.sync.inCharge);

function inRun(
  seed: number,
  players: number,
  run: (lab: Lab, clients: Client[]) => Promise<void>,
): Promise<void> {
  return inLab(seed, BOSS_RUSH.gridSize, async (lab: Lab) => {
    for (let i = 0; i < players; i++) {
      lab.add(({ uid }) => new Page(uid, 9));
      // The pause fixes the order of arrival, and the election goes by that order.
      await lab.rest(0.7);
    }
    await run(lab, lab.clients);
  });
}

/** That client alone is in charge, and all who look see its monsters. */
function expectLeader(lab: Lab, leader: Client, stage = 9): void {
  expect(inCharge(lab).map(({ uid }) => uid)).toEqual([leader.uid]);
  const own = shown(leader);
  expect(own.filter(({ x, y }) => !isLandAt(arenaField(arena), x, y))).toEqual([]);
  for (const client of lab.clients.filter(({ hidden }) => !hidden)) {
    // entries() yields [id, kind] pairs, so a missing monster, a wrong kind and a shifted id all
    // fail.
    expect(shown(client).map(({ id, kind }) => [id, kind])).toEqual([
      ...slotKinds(STAGE_PLANS[stage]).entries(),
    ]);
    // Both stages used here fill all 32 slots, so an id is also an index into own. The check takes
    // the median, the 17th smallest gap of 32, and so tolerates up to 15 stragglers; a relay delay
    // of 160 allows 2 cells.
    const gaps = shown(client).map(({ id, x, y }) => Math.hypot(x - own[id].x, y - own[id].y));
    // Followers see the monsters where they were when the message left.
    expect(gaps.sort((a, b) => a - b)[gaps.length >> 1]).toBeLessThan(1 + lab.relay.delay / 160);
  }
}

// A leader's 256 sequence numbers take 34 s; the seeds spread the hand-over across them. On a slow line
// whoever came last needs a second to see the monsters.
const HAND_OVERS = [3, 6].flatMap((players) =>
  labSeeds(1, 2, 3, 4).map((seed) => ({ players, seed, after: 1 + ((seed * 8.3) % 34) })),
);

test.each(HAND_OVERS)("the leader of $players leaves, seed $seed", ({ players, seed, after }) =>
  inRun(seed, players, async (lab, [first, second]) => {
    await lab.rest(after);
    expectLeader(lab, first);
    first.session.leave();
    // The rests add up: the checks fall 1, 7 and 21 s after the departure.
    for (const seconds of [1, 6, 14]) {
      await lab.rest(seconds);
      expectLeader(lab, second);
    }
  }),
);

test.each(HAND_OVERS)("the leader of $players stalls for 15 s, seed $seed", ({ players, seed, after }) =>
  inRun(seed, players, async (lab, [first, second]) => {
    await lab.rest(after);
    first.hidden = true;
    // Even seeds put the link to sleep as well; odd ones only hide the page.
    if (seed % 2 === 0) first.link.sleep(15);
    await lab.rest(7);
    expectLeader(lab, second);
    await lab.rest(8);
    first.hidden = false;
    // The old leader came first, yet must not win again: with mates present, noticeStall puts it
    // on its own passedOver list in its first frame back and makes it a follower.
    for (const seconds of [1, 20]) {
      await lab.rest(seconds);
      expectLeader(lab, second);
    }
  }),
);

test.each([
  ["the leader's line falls silent", ([first]: Client[]) => first.link.mute(15)],
  ["a follower's line falls silent", ([, , third]: Client[]) => third.link.mute(15)],
  ["the leader's socket closes", ([first]: Client[]) => first.link.close(10)],
])("two sets of monsters become one again after %s", (_, mishap) =>
  inRun(1, 3, async (lab, clients) => {
    mishap(clients);
    // The longest mishap takes 15 s, which leaves 2 s to settle. A frame from a leader who was
    // passed over lifts the ban, so whoever took charge meanwhile steps down for the first page.
    await lab.rest(17);
    expectLeader(lab, clients[0]);
  }),
);

test("who takes over from a leader that never learned of the new stage lays that stage", () =>
  inRun(1, 3, async (lab, [first, ...others]) => {
    // Only the followers change stage, which empties their boards. The old leader's stage 9
    // keyframes don't match their plan, so the heir has no monsters to adopt and must lay stage 10
    // itself.
    for (const { session } of others) session.sync.setStage(STAGE_PLANS[10]);
    await lab.rest(1);
    first.session.leave();
    await lab.rest(1);
    expectLeader(lab, others[0], 10);
  }));

test.each([
  ["first", [0, 1.4, 2.7]],
  ["last", [2.7, 0, 1.4]],
])("no page shows another stage's monsters when the leader learns %s of a new one", (_when, delays) =>
  inRun(1, 3, async (lab, clients) => {
    await lab.rest(1);
    let longestStep = 0;
    for (let time = 0; time < 8; time += LAB_STEP) {
      clients.forEach(({ session }, i) => {
        if (session.stage === 9 && time >= delays[i]) session.moveOn();
      });
      // Positions are copied because the monster records are reused and change in place.
      const before = clients.map((client) => shown(client).map(({ x, y }) => ({ x, y })));
      await lab.rest(LAB_STEP);
      clients.forEach((client, i) => {
        const { stage, plays } = client.session;
        const monsters = shown(client);
        // An empty board is allowed only during the count-in; a page that plays must have the full
        // set.
        if (monsters.length > 0 || plays)
          expect(monsters.map(({ kind }) => kind)).toEqual(slotKinds(STAGE_PLANS[stage]));
        // Monsters that turn up during the count-in have no earlier position to measure from.
        if (!plays) return;
        const steps = monsters.map(({ x, y }, id) => Math.hypot(x - before[i][id].x, y - before[i][id].y));
        longestStep = Math.max(longestStep, ...steps);
      });
    }
    expect(longestStep).toBeLessThan(0.8);
  }),
);

test("a player alone plays on at once after a stall", () =>
  inRun(1, 1, async (lab, [only]) => {
    // Even if this gap counts as a stall, noticeStall keeps a page in charge that has no other
    // peer.
    await lab.clock.advance(15_000);
    await lab.rest(0.1);
    expectLeader(lab, only);
  }));

test("a follower sees every shot and who fired it, and no monster jumps at a keyframe", () =>
  inRun(1, 2, async (lab, clients) => {
    await lab.rest(1);
    const seen = clients.map(() => new Set<string>());
    let longestStep = 0;
    for (let frame = 0; frame < 300; frame++) {
      const before = shown(clients[1]).map(({ x, y, age }) => ({ x, y, age }));
      await lab.rest(1 / 30);
      // An age that runs backwards counts as a jump too: falling by 0.8 s or more fails like a
      // leap of 0.8 cells.
      for (const { id, x, y, age } of shown(clients[1])) {
        longestStep = Math.max(
          longestStep,
          Math.hypot(x - before[id].x, y - before[id].y),
          before[id].age - age,
        );
      }
      clients.forEach(({ game }, i) => {
        // Shots that the leader first shows in the last 19 frames, about 0.6 s, may still be on
        // their way to the follower.
        if (i === 0 && frame > 280) return;
        for (const { active, shotId, kind, by } of game.projectiles!)
          if (active) seen[i].add(`${shotId} ${kind} by ${by}`);
      });
    }
    // Without enough shots the comparison below would prove nothing.
    expect(seen[0].size).toBeGreaterThan(5);
    expect([...seen[1]]).toEqual(expect.arrayContaining([...seen[0]]));
    expect(longestStep).toBeLessThan(0.8);
  }));

test("a follower who comes back from the background is not met by all the shots of that time", () =>
  inRun(1, 2, async (lab, [, second]) => {
    second.hidden = true;
    await lab.rest(20);
    // Once the last tick is a second old, receive drops incoming shots, so only those from the
    // start of the absence can gather.
    expect(second.game.projectiles!.filter(({ active }) => active).length).toBeLessThan(8);
  }));

test("a follower's touch stuns the monster for everybody; an id outside the pool stuns none", () =>
  inRun(1, 2, async (lab, [first, second]) => {
    const { sync, transport } = second.session;
    // These go round reportTouch, straight to the transport. 32 is one past the last slot, and
    // stun alone would take "3" for monster 3.
    for (const id of [-1, 32, 1.5, "3", "constructor", null]) transport.sendTouch(id as number);
    sync.reportTouch(4);
    // The stun also lasts 0.7 s, but begins only when the touch reaches the leader, so it still
    // shows after this rest.
    await lab.rest(0.7);
    for (const client of [first, second]) {
      expect(shown(client).filter(({ state }) => state === "STUNNED")).toMatchObject([{ id: 4 }]);
    }
    const [real, copy] = [first, second].map((client) => shown(client)[4]);
    expect(Math.hypot(real.x - copy.x, real.y - copy.y)).toBeLessThan(0.5);
  }));
