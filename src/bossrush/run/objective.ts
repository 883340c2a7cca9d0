/** How much land clears a stage. */
import { clamp01 } from "../../core/numbers";
import { teamPercent } from "../../sim/territory";
import type { MatchState } from "../../sim/types";
import type { StagePlan } from "../monsters/stagePlans";

/** Each further member shrinks the land that may stay unpainted. */
const PER_MATE = 0.22;
const HIGHEST_TARGET = 92;

interface StageObjective {
  /** Of the land: what the team holds, and what it must. */
  percent: number;
  target: number;
  /** 0 to 1. */
  progress: number;
  done: boolean;
}

export function objectiveTarget(objectivePercent: number, members: number): number {
  const unpainted = (100 - objectivePercent) / (1 + PER_MATE * Math.max(0, members - 1));
  return Math.round(Math.min(HIGHEST_TARGET, 100 - unpainted));
}

export function stageObjective(
  match: MatchState,
  plan: StagePlan | null,
  members = 1,
): StageObjective | null {
  if (!plan) return null;
  const percent = teamPercent(match, match.entities[0]);
  const target = objectiveTarget(plan.objectivePercent, members);
  return { percent, target, progress: clamp01(percent / target), done: percent >= target };
}
