import { readJson, removeText, writeJson } from "../../core/storage";
import { createStore, useStore } from "../../core/store";

const KEY = "quillmoor.ageGate.v1";

export interface AgeGateAnswer {
  /** Of birth. */
  year: number;
  /** Of birth, 1 to 12. */
  month: number;
  /** ISO 8601, UTC. */
  answeredAt: string;
}

export type AgeGateState =
  | { status: "unknown" }
  | {
      status: "child" | "adult";
      /** Whole years. */
      age: number;
      /** From this age on the region lets players decide about their own data. */
      minAge: number;
    };

const UNKNOWN: AgeGateState = { status: "unknown" };
const USUAL_CONSENT_AGE = 13;

/** Regions whose consent age differs from the usual one, by two-letter code. */
const CONSENT_AGES: ReadonlyMap<string, number> = new Map([
  ...["AT", "BG", "CY", "IT", "LT", "ES"].map((region) => [region, 14] as const),
  ...["CZ", "FR", "GR", "SI"].map((region) => [region, 15] as const),
  ...["DE", "HR", "HU", "IE", "LU", "NL", "PL", "RO", "SK"].map((region) => [region, 16] as const),
]);

const state = createStore<AgeGateState>(() => judge(storedAnswer()));
let kidAccount = false;

/** The first region that the device's languages name. */
function deviceRegion(): string | undefined {
  if (typeof navigator === "undefined") return undefined;
  for (const tag of [...(navigator.languages ?? []), navigator.language]) {
    if (!tag) continue;
    try {
      const { region } = new Intl.Locale(tag);
      if (region && /^[A-Z]{2}$/.test(region)) return region;
    } catch {} // no locale at all: the next one may be
  }
  return undefined;
}

function consentAge(region: string | undefined): number {
  return CONSENT_AGES.get(region ?? "") ?? USUAL_CONSENT_AGE;
}

/** Only the month is known, so a birthday counts once its month is over. */
function ageInYears(year: number, month: number, today = new Date()): number {
  const birthdayPassed = today.getMonth() + 1 > month;
  return Math.max(0, today.getFullYear() - year - (birthdayPassed ? 0 : 1));
}

function judge(answer: AgeGateAnswer | null): AgeGateState {
  if (!answer) return UNKNOWN;
  const age = ageInYears(answer.year, answer.month);
  const minAge = consentAge(deviceRegion());
  return { status: age < minAge ? "child" : "adult", age, minAge };
}

function storedAnswer(): AgeGateAnswer | null {
  const stored = readJson(KEY) as Partial<AgeGateAnswer> | null | undefined;
  const { year, month, answeredAt } = stored ?? {};
  if (typeof year !== "number" || typeof month !== "number") return null;
  const valid = month >= 1 && month <= 12 && year >= 1900 && year <= 3000;
  return valid ? { year, month, answeredAt: String(answeredAt ?? "") } : null;
}

export const getAgeGate = (): AgeGateState => state.get();
export const useAgeGate = (): AgeGateState => useStore(state);
export const subscribeAgeGate = state.subscribe;

export function answerAgeGate(year: number, month: number): AgeGateState {
  const answer: AgeGateAnswer = { year, month, answeredAt: new Date().toISOString() };
  writeJson(KEY, answer);
  state.set(judge(answer));
  return state.get();
}

/** The question comes back. */
export function clearAgeGate(): void {
  removeText(KEY);
  state.set(UNKNOWN);
}

/** An unknown age counts as a child's. */
export const isNotAdult = (): boolean => state.get().status !== "adult";
export const useIsNotAdult = (): boolean => useAgeGate().status !== "adult";

/** Whether the signed-in account is a child's, also on a grown-up's device. */
export function setKidAccountFlag(isKid: boolean): void {
  kidAccount = isKid;
}

export const needsParentalGate = (): boolean => isNotAdult() || kidAccount;
