import { mix } from "../../core/numbers";
import { BOT_DIFFICULTY, MOVEMENT } from "../../core/tuning";
import {
  type LevelPlace,
  levelName,
  levelNumber,
  levelStars,
  levelUnlockedById,
  nextLevel,
  objectiveProgress,
  objectiveText,
  worldName,
} from "../../data/campaign/campaign";
import {
  type CampaignLevel,
  FIRST_CAMPAIGN_WORLDS,
  LATER_CAMPAIGN_WORLDS,
} from "../../data/campaign/campaignTable";
import { recordLevelResult } from "../../data/player/progress";
import type { PlayerSave } from "../../data/types";
import type { Translator } from "../../i18n/translate";
import { MAX_ENTITIES } from "../../sim/entity";
import { startNpcWaves } from "../../sim/modes";
import { departEntity } from "../../sim/peers/remote";
import { territoryPercent } from "../../sim/territory";
import type { MatchConfig, MatchState } from "../../sim/types";
import { buildPlayMatch, type MatchOptions, optionRules } from "./build";
import type { KindSettlement, MatchResult, SoloRules } from "./state";

/** Seconds until a new rival comes, once the waves have run out and the player is the last one alive. */
const LONELY_SECONDS = 5;

/** A campaign level: it lasts until its goal is met or the player falls. */
export function campaignLevel(place: LevelPlace, options: MatchOptions = {}): SoloRules {
  const { world, level } = place;
  const progress = (match: MatchState) => objectiveProgress(level, levelResult(match));
  return {
    worldId: world.id,
    recordKey: `level:${level.id}`,
    home: "/campaign",
    label: "QUILLMOOR",
    loadingLine: (t) => placeName(place, t),
    build: (save) =>
      buildPlayMatch(save, {
        worldId: world.id,
        seed: level.seed,
        bots: level.bots,
        difficulty: level.difficulty,
        boxes: level.boxes,
        untimed: true,
        ...campaignBotRamp(level),
        ...optionRules(options),
      }),
    judge(match) {
      if (progress(match).done) {
        match.winnerId = match.entities[0].id;
        return true;
      }
      playOn(match);
      return false;
    },
    mission: (match, t) => ({
      text: objectiveText(level.objective, t),
      levelNumber: levelNumber(level.id),
      ...progress(match),
    }),
    settle: (match, save, result) => settleLevel(place, match, save, result),
    again: () => campaignLevel(place),
  };
}

/** The world and the level in it. */
export function placeName({ world, level }: LevelPlace, t: Translator): string {
  return `${worldName(world.id, t)} · ${levelName(level, t)}`;
}

/** What the level's objective reads. */
function levelResult(match: MatchState) {
  const { eliminated } = match.elimination;
  return {
    percent: territoryPercent(match, match.entities[0]),
    kos: match.playerKOs,
    boxes: match.boxesOpened,
    eliminated,
    lastStanding: !eliminated && match.aliveCount <= 1,
  };
}

/** The XP collected in a level's match isn't credited; its coins are. */
function settleLevel(
  place: LevelPlace,
  match: MatchState,
  save: PlayerSave,
  result: MatchResult,
): KindSettlement {
  const { level } = place;
  const stars = levelStars(level, levelResult(match));
  const recorded = recordLevelResult(save, level.id, stars, result.percent, level.reward);
  const { granted } = recorded;
  const after = { ...recorded.save, coins: recorded.save.coins + match.coins };
  const credit = { xp: granted?.xp ?? 0, coins: match.coins + (granted?.coins ?? 0) };
  const common = { result: { ...result, won: stars > 0 }, place };
  if (stars === 0) return { save: after, credit, card: { kind: "run", ...common, granted: credit } };

  const next = nextLevel(level.id);
  const isOpen = ({ campaign }: PlayerSave): boolean =>
    next !== null && levelUnlockedById(next.level.id, campaign.stars);
  const open = isOpen(after);
  return {
    save: after,
    credit,
    card: {
      kind: "level",
      ...common,
      granted,
      stars,
      next: open ? next : null,
      unlocked: open && !isOpen(save),
    },
  };
}

/**
 * The simulation ends a match with its last survivor, but a level ends with its goal. Once the waves have run
 * out, new rivals come one by one, so that every goal stays in reach.
 */
function playOn(match: MatchState): void {
  match.over = false;
  match.winnerId = null;
  const wavesEnded = match.npcWave?.next === Infinity;
  if (!wavesEnded || match.aliveCount > 1) return;
  const present = match.entities.filter((entity) => !entity.departed);
  if (present.length === MAX_ENTITIES) {
    // No id is left for the newcomer, so the rival who fell first gives up its own.
    const [, ...rivals] = present;
    departEntity(
      match,
      rivals.reduce((first, rival) => (rival.eliminatedAt < first.eliminatedAt ? rival : first)),
    );
  }
  startNpcWaves(match, LONELY_SECONDS, Math.min(present.length + 1, MAX_ENTITIES));
}

// ---------------------------------------------------------------- how hard the bots are

/** The levels of the first worlds. Each sets its bots' speed itself, and only their IQ grows. */
const OPEN_CAMPAIGN_LEVELS = FIRST_CAMPAIGN_WORLDS.flatMap(({ levels }) => levels);
/** Cells per second. */
const RAMP_SPEED_CAP = 0.95 * MOVEMENT.speed;

type BotRamp = Required<Pick<MatchConfig, "botSpeedScale" | "botMistakeScale" | "botIQ">>;

/** The bots of a level, by its place in the campaign. */
export function campaignBotRamp(level: CampaignLevel): BotRamp {
  const early = OPEN_CAMPAIGN_LEVELS.indexOf(level);
  if (early >= 0) {
    const botIQ = mix(0.1, 1, early / (OPEN_CAMPAIGN_LEVELS.length - 1));
    return { botSpeedScale: level.botSpeedScale ?? 1, botMistakeScale: 1, botIQ };
  }
  // `far` is the world's place among the later ones, `deep` the level's place in its world, each from 0 to 1.
  const world = LATER_CAMPAIGN_WORLDS.findIndex(({ levels }) => levels.includes(level));
  const far = world / (LATER_CAMPAIGN_WORLDS.length - 1);
  const { levels } = LATER_CAMPAIGN_WORLDS[world];
  const deep = levels.indexOf(level) / (levels.length - 1);

  // Cells per second.
  const slowest = mix(7.4, 9, far);
  const speed = mix(slowest, Math.min(RAMP_SPEED_CAP, slowest + 1.1), deep);
  const mistake = mix(0.3, 0.1, far) * mix(1, 0.45, deep);
  const dullest = mix(0.35, 0.85, far);
  const botIQ = mix(dullest, Math.min(1, dullest + 0.3), deep);
  // The simulation multiplies them by the difficulty's own values again.
  const row = BOT_DIFFICULTY[level.difficulty];
  return { botSpeedScale: speed / row.botSpeed, botMistakeScale: mistake / row.mistake, botIQ };
}
