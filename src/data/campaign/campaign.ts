import { type Translator, translate } from "../../i18n/translate";
import {
  CAMPAIGN_WORLDS,
  type CampaignLevel,
  type CampaignWorld,
  type LevelObjective,
} from "./campaignTable";

/** A level with its world. */
export interface LevelPlace {
  world: CampaignWorld;
  level: CampaignLevel;
}

/** What a match brought, as the objectives read it. */
export interface LevelResult {
  /** Percent of the land, with its fraction. */
  percent: number;
  kos: number;
  boxes: number;
  lastStanding: boolean;
  eliminated: boolean;
}

export interface ObjectiveProgress {
  value: number;
  target: number;
  /** "%" or empty. */
  unit: string;
  done: boolean;
}

// ---------------------------------------------------------------- places

/** Every level in the order of play. */
const PLACES: readonly LevelPlace[] = CAMPAIGN_WORLDS.flatMap((world) =>
  world.levels.map((level) => ({ world, level })),
);
const numbersByLevel = new Map(PLACES.map(({ level }, index) => [level.id, index + 1]));
const worldsById = new Map<string, CampaignWorld>(CAMPAIGN_WORLDS.map((world) => [world.id, world]));

/** The level's place in the campaign from 1, or 0 for an unknown id. */
export function levelNumber(id: string): number {
  return numbersByLevel.get(id) ?? 0;
}

export function findLevel(id: string): LevelPlace | null {
  return PLACES[levelNumber(id) - 1] ?? null;
}

export function findWorld(id: string): CampaignWorld | undefined {
  return worldsById.get(id);
}

/** The level after this one, across worlds; null after the last and for an unknown id. */
export function nextLevel(id: string): LevelPlace | null {
  const number = levelNumber(id);
  return number > 0 ? (PLACES[number] ?? null) : null;
}

// ---------------------------------------------------------------- texts

/** A world that this version doesn't know shows its key. */
export function worldName(id: string, t: Translator = translate): string {
  const world = findWorld(id);
  return world ? t(`world.${world.id}.name`) : `world.${id}.name`;
}

/** English level texts stand in the table alone, so the key may come back untranslated. */
function levelText(
  level: CampaignLevel,
  field: "name" | "tip" | "boss",
  english: string,
  t: Translator,
): string {
  const key = `lvl.${level.id}.${field}` as const;
  const text = t(key);
  return text && text !== key ? text : english;
}

export function levelName(level: CampaignLevel, t: Translator = translate): string {
  return levelText(level, "name", level.name, t);
}

export function levelTip(level: CampaignLevel, t: Translator = translate): string {
  return levelText(level, "tip", level.blurb, t);
}

export function bossName(level: CampaignLevel, t: Translator = translate): string | null {
  return level.boss ? levelText(level, "boss", level.boss, t) : null;
}

export function objectiveText({ kind, target }: LevelObjective, t: Translator = translate): string {
  const isOne = (kind === "KO" || kind === "BOXES") && target <= 1;
  return t(isOne ? `objective.${kind}.one` : `objective.${kind}`, { n: target });
}

// ---------------------------------------------------------------- results

export function objectiveProgress({ objective }: CampaignLevel, result: LevelResult): ObjectiveProgress {
  const { kind, target } = objective;
  switch (kind) {
    case "TERRITORY":
      return { value: Math.floor(result.percent), target, unit: "%", done: result.percent >= target };
    case "KO":
      return { value: result.kos, target, unit: "", done: result.kos >= target };
    case "BOXES":
      return { value: result.boxes, target, unit: "", done: result.boxes >= target };
    case "LAST":
      return { value: 0, target: 0, unit: "", done: result.lastStanding };
  }
}

/** 0 or 3. */
export function levelStars(level: CampaignLevel, result: LevelResult): number {
  return !result.eliminated && objectiveProgress(level, result).done ? 3 : 0;
}

// ---------------------------------------------------------------- what is open

type Stars = Readonly<Record<string, number>>;

/** Level ids come from outside as well: only a map's own entries are stars. */
const starsOf = (stars: Stars, id: string): number => (Object.hasOwn(stars, id) ? stars[id] : 0);

/** Open with enough stars in all, and a star on the level before it in the same world. */
export function levelUnlocked(worldIndex: number, levelIndex: number, stars: Stars, total: number): boolean {
  const world = CAMPAIGN_WORLDS[worldIndex];
  if (!world?.levels[levelIndex] || total < world.starsToUnlock) return false;
  return levelIndex === 0 || starsOf(stars, world.levels[levelIndex - 1].id) >= 1;
}

/** The same from the id alone; the total is the plain sum of the map, bonus entries included. */
export function levelUnlockedById(id: string, stars: Stars): boolean {
  const place = findLevel(id);
  if (!place) return false;
  const total = Object.values(stars).reduce((sum, count) => sum + count, 0);
  const { world, level } = place;
  return levelUnlocked(CAMPAIGN_WORLDS.indexOf(world), world.levels.indexOf(level), stars, total);
}

/** For the later worlds, on the campaign map: the star total is reached, or a level of the world has a star. */
export function campaignWorldOpen(world: CampaignWorld, total: number, stars: Stars): boolean {
  return total >= world.starsToUnlock || world.levels.some(({ id }) => starsOf(stars, id) >= 1);
}

/** Whether stars alone open the world for the IO modes; `worldOpenForIo` knows the other ways. */
export function ioWorldUnlocked(world: CampaignWorld, total: number): boolean {
  return total >= world.starsToUnlock;
}
