/** The ten stages. A plan that could not be played stops the program when this module loads. */
import { MOVEMENT } from "../../core/tuning";
import type { MonsterKind, ShotKind } from "../../sim/types";
import { BOSS_RUSH, MONSTER_KINDS } from "./config";

/** The stages that the server runs. */
export const BOSS_RUSH_STAGE_COUNT = 10;

export interface StagePlan {
  stage: number;
  /** Their order gives the monsters their ids. */
  monsters: readonly { kind: MonsterKind; count: number }[];
  /** Cells per second. */
  speed: number;
  chaseRadius: number;
  /** What champions fire; null for nothing. */
  championShot: ShotKind | null;
  /** Share of the land that the stage asks of one player. */
  objectivePercent: number;
}

type StagePlans = Readonly<Record<number, StagePlan>>;

type StageRow = [
  speed: number,
  chaseRadius: number,
  championShot: ShotKind | null,
  objectivePercent: number,
  monsters: Partial<Record<MonsterKind, number>>,
];

// biome-ignore format: one line for each stage
const STAGE_ROWS: StageRow[] = [
  [4, 10, null, 40, { splotch: 9, champion: 1 }],
  [4.2, 10.5, "fire", 44, { splotch: 10, ember: 2, brute: 1, champion: 1 }],
  [4.4, 11, "fire", 48, { splotch: 10, ember: 3, volt: 2, wraith: 1, brute: 1, champion: 1 }],
  [4.6, 11.5, "volt", 52, { splotch: 10, ember: 3, volt: 3, gale: 2, tide: 1, wraith: 1, brute: 1, champion: 1 }],
  [4.8, 12, "volt", 55, { splotch: 10, ember: 3, volt: 3, gale: 2, tide: 1, wraith: 2, brute: 1, hexer: 1, champion: 1 }],
  [5, 12.5, "wave", 58, { splotch: 10, ember: 3, volt: 3, gale: 3, tide: 2, wraith: 2, brute: 2, hexer: 1, champion: 2 }],
  [5.2, 13, "gust", 61, { splotch: 8, ember: 4, volt: 3, gale: 3, tide: 2, wraith: 3, brute: 2, hexer: 2, champion: 2 }],
  [5.4, 13.5, "hex", 64, { splotch: 7, ember: 4, volt: 4, gale: 3, tide: 3, wraith: 3, brute: 2, hexer: 2, champion: 2 }],
  [5.6, 14, "hex", 68, { splotch: 6, ember: 4, volt: 4, gale: 4, tide: 3, wraith: 3, brute: 2, hexer: 3, champion: 3 }],
  [5.8, 15, "hex", 72, { splotch: 5, ember: 4, volt: 4, gale: 4, tide: 3, wraith: 4, brute: 2, hexer: 2, champion: 3, boss: 1 }],
];

export const STAGE_PLANS: StagePlans = Object.fromEntries(
  STAGE_ROWS.map(([speed, chaseRadius, championShot, objectivePercent, counts], index) => {
    const stage = index + 1;
    const monsters = Object.entries(counts).map(([kind, count]) => ({ kind: kind as MonsterKind, count }));
    return [stage, { stage, monsters, speed, chaseRadius, championShot, objectivePercent }];
  }),
);

export function stagePlan(stage: number): StagePlan | null {
  return STAGE_PLANS[stage] ?? null;
}

/** What a monster fires in a stage; null for nothing. */
export function shotKindFor(kind: MonsterKind, plan: StagePlan): ShotKind | null {
  const { shot } = MONSTER_KINDS[kind];
  return shot === "stage" ? plan.championShot : shot;
}

/** The kinds of a stage's monsters, by id. */
export function slotKinds(plan: StagePlan): MonsterKind[] {
  return plan.monsters.flatMap(({ kind, count }) => new Array<MonsterKind>(count).fill(kind));
}

// ---------------------------------------------------------------- the check

function checkRoster(plan: StagePlan): void {
  const count = slotKinds(plan).length;
  if (count > BOSS_RUSH.maxMonsters) {
    throw new Error(
      `BOSS RUSH stage ${plan.stage} asks for ${count} monsters, over the ${BOSS_RUSH.maxMonsters} ceiling. ` +
        "Raise BOSS_RUSH.maxMonsters on purpose and re-measure the realtime message cost first.",
    );
  }
  const hasChampion = plan.monsters.some(({ kind }) => MONSTER_KINDS[kind].shot === "stage");
  if (hasChampion && plan.championShot === undefined) {
    throw new Error(`BOSS RUSH stage ${plan.stage} has a champion but no championShot.`);
  }
}

function checkSpeeds(plan: StagePlan): void {
  for (const { kind } of plan.monsters) {
    const speed = plan.speed * MONSTER_KINDS[kind].speed * BOSS_RUSH.chaseSpeed;
    if (speed <= 0.95 * MOVEMENT.speed) continue;
    throw new Error(
      `BOSS RUSH stage ${plan.stage}: a ${kind} chases at ${speed.toFixed(2)} cells/s, ` +
        `and a player runs at ${MOVEMENT.speed}. ` +
        "Nothing may outrun a player - lower the stage speed or the creature's multiplier.",
    );
  }
}

/** Throws at the first fault, and says what to change. */
export function checkStagePlans(plans: StagePlans): void {
  Object.values(plans).forEach(checkRoster);
  Object.values(plans).forEach(checkSpeeds);
  for (let stage = 1; stage <= BOSS_RUSH_STAGE_COUNT; stage++) {
    if (plans[stage]) continue;
    throw new Error(
      `BOSS RUSH has no plan for stage ${stage}. The server runs ${BOSS_RUSH_STAGE_COUNT} stages ` +
        "and will move a run onto this one; without a plan that run is stuck for good.",
    );
  }
}

checkStagePlans(STAGE_PLANS);
