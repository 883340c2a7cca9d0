/** The scripts of the tutorial's ten scenes. Times are seconds since the scene began. */
import type { TextKey } from "../../i18n/translate";
import { applyRemoteCapture } from "../../sim/peers/remote";
import { tryDash } from "../../sim/steering";
import type { PickupKind, Point } from "../../sim/types";
import { placeDemoEntity, type TutorialDemo } from "./demo";
import { edgePoint, innerHalfCells, innerRect, innerRow, lapCorners, loopRoute } from "./homeRect";

type Action = (demo: TutorialDemo) => void;

export interface TutorialSceneDef {
  duration: number;
  /** Each caption shows from its time until the next one, the last one until the end. */
  captions: readonly (readonly [from: number, key: TextKey])[];
  /** Arranges routes, rivals and pickups while everybody stands still. */
  setup: Action;
  /** In the order of their times; each fires once in a run. */
  cues: readonly (readonly [at: number, action: Action])[];
  /** The rival who begins its route again whenever it has walked it. */
  circling?: number;
}

// ---------------------------------------------------------------- arranging

function setupLap({ routes, home }: TutorialDemo): void {
  routes[0].pts = loopRoute(home);
}

/** The rival stands on the first point and will walk to the others. */
function sendRival({ rivals, routes }: TutorialDemo, n: number, [start, ...way]: Point[]): void {
  placeDemoEntity(rivals[n], start);
  routes[n + 1].pts = way;
}

/** The first rival waits inside the lap to step onto the first edge, where the player's trail will lie. */
function setupTrailHunt(demo: TutorialDemo): void {
  const cut = edgePoint(demo.home, 0.6);
  setupLap(demo);
  sendRival(demo, 0, [{ x: cut.x, y: innerRow(demo.home, 3) }, cut]);
}

function dropPickup({ s }: TutorialDemo, kind: PickupKind, { x, y }: Point): void {
  s.pickups.push({ x: x + 0.5, y: y + 0.5, kind, taken: false, p: Math.random() * 6.28 });
}

// ---------------------------------------------------------------- actions

const go: Action = ({ me, speed }) => {
  me.speed = speed;
};

/** `pace` is a share of the player's. */
const rivalGoes =
  (n: number, pace: number): Action =>
  ({ rivals, speed }) => {
    rivals[n].speed = pace * speed;
  };

const boost =
  (kind: "SHIELD" | "SPEED", seconds: number): Action =>
  ({ me }) => {
    me.boosts[kind] = seconds;
  };

const watchRival =
  (n: number): Action =>
  ({ s, rivals }) => {
    s.spectateId = rivals[n].id;
  };

const rivalClaims =
  (n: number, side: number): Action =>
  ({ s, rivals, home }) =>
    applyRemoteCapture(s, rivals[n], innerHalfCells(home, 2, side));

// ---------------------------------------------------------------- the scenes

export const TUTORIAL_SCENES = {
  howToPlay: {
    duration: 8,
    captions: [
      [0, "tutorial.move.p1"],
      [2.6, "tutorial.move.p2"],
      [5.2, "tutorial.capTrail"],
    ],
    setup({ routes, home }) {
      routes[0].pts = loopRoute(home).slice(0, 2);
    },
    cues: [[0.9, go]],
  },
  capture: {
    duration: 10.5,
    captions: [
      [0, "tutorial.capture.p1"],
      [3.2, "tutorial.capture.p2"],
      [6.2, "tutorial.capCaptured"],
    ],
    setup: setupLap,
    cues: [[0.9, go]],
  },
  trailDanger: {
    duration: 10,
    captions: [
      [0, "tutorial.trail.p1"],
      [2.8, "tutorial.trail.p2"],
      [5.4, "tutorial.capEliminated"],
    ],
    setup: setupTrailHunt,
    cues: [
      [0.9, go],
      [4.4, rivalGoes(0, 0.95)],
    ],
  },
  eliminated: {
    duration: 10,
    captions: [
      [0, "tutorial.eliminated.p1"],
      [2.6, "tutorial.capKO"],
      [5.4, "tutorial.eliminated.p2"],
      [7.6, "tutorial.capShield"],
    ],
    setup(demo) {
      const { home, far, sx, sy } = demo.home;
      const y = innerRow(demo.home, 3);
      const turn = edgePoint(demo.home, 0.6);
      sendRival(demo, 0, [
        { x: home.x + 2 * sx, y },
        { x: far.x, y },
      ]);
      demo.routes[0].pts = [turn, { x: turn.x, y: y + sy }];
    },
    cues: [
      [0.6, rivalGoes(0, 0.8)],
      [1.2, go],
      [5.6, boost("SHIELD", 8)],
    ],
  },
  oneLife: {
    duration: 11,
    captions: [
      [0, "tutorial.life.p1"],
      [3.2, "tutorial.capEliminated"],
      [5.6, "tutorial.life.p2"],
      [7.8, "tutorial.capSpectating"],
    ],
    setup(demo) {
      setupTrailHunt(demo);
      sendRival(demo, 1, innerRect(demo.home, 2));
    },
    cues: [
      [0.8, go],
      [1.2, rivalGoes(1, 0.75)],
      [2.4, rivalGoes(0, 0.95)],
      [7.6, watchRival(1)],
    ],
    circling: 1,
  },
  rushBox: {
    duration: 9,
    captions: [
      [0, "tutorial.box.p1"],
      [2.4, "tutorial.capPowerUp"],
      [5, "tutorial.box.p2"],
    ],
    setup(demo) {
      setupLap(demo);
      dropPickup(demo, "BOX", edgePoint(demo.home, 0.7));
    },
    cues: [[0.9, go]],
  },
  rewards: {
    duration: 10.5,
    captions: [
      [0, "tutorial.rewards.p1"],
      [3, "tutorial.rewards.p2"],
      [6, "tutorial.capLevelUp"],
    ],
    setup(demo) {
      setupLap(demo);
      for (const part of [0.45, 0.7, 0.95]) dropPickup(demo, "COIN", edgePoint(demo.home, part));
    },
    cues: [[0.9, go]],
  },
  dash: {
    duration: 8.5,
    captions: [
      [0, "tutorial.dash.p1"],
      [3.3, "tutorial.capDash"],
      [5, "tutorial.dash.p2"],
    ],
    setup({ routes, home }) {
      // The lap is over before the last caption, whose speed lines need somebody who runs: a shorter one follows.
      const [, , turn] = innerRect(home, 2);
      routes[0].pts = [...loopRoute(home), ...lapCorners(home.home, turn).slice(1)];
    },
    cues: [
      [0.8, go],
      [2.4, boost("SPEED", 6)],
      [3.4, ({ me }) => tryDash(me)],
    ],
  },
  campaign: {
    duration: 11,
    captions: [
      [0, "tutorial.campaign.p1"],
      [4.5, "tutorial.campaign.p2"],
    ],
    setup(demo) {
      setupLap(demo);
      sendRival(demo, 0, innerRect(demo.home, 2));
    },
    cues: [
      [0.9, go],
      [0.9, rivalGoes(0, 0.7)],
    ],
    circling: 0,
  },
  io: {
    duration: 12,
    captions: [
      [0, "tutorial.io.p1"],
      [5, "tutorial.io.p2"],
    ],
    setup(demo) {
      const [a, b, c, d] = innerRect(demo.home, 3);
      setupLap(demo);
      sendRival(demo, 0, innerRect(demo.home, 2));
      sendRival(demo, 1, [c, d, a, b, c]);
    },
    cues: [
      [0.8, go],
      [0.8, rivalGoes(0, 0.7)],
      [0.8, rivalGoes(1, 0.6)],
      [8, rivalClaims(0, 1)],
      [9.6, rivalClaims(1, -1)],
    ],
  },
} satisfies Record<string, TutorialSceneDef>;

export type TutorialSceneName = keyof typeof TUTORIAL_SCENES;

/** The key of the caption at a time of the scene; null once the scene is over. */
export function captionAt({ captions, duration }: TutorialSceneDef, time: number): TextKey | null {
  if (time >= duration) return null;
  return captions.findLast(([from]) => from <= time)?.[1] ?? null;
}
