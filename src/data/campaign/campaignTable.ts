/*
 * Holds the campaign as plain data, worlds with five levels each, and derives a few lists from it
 * once, when the module loads. Each level passes through a small builder that lays its own values
 * over common defaults, and short helpers make its goal. campaign.ts reads the finished table: it
 * numbers levels by position, judges a match against the goal and compares star totals with each
 * world's threshold. Array order is therefore part of the data: moving a world changes level
 * numbers and which level comes next. Both imports are types alone, so they load nothing at run
 * time.
 */
import type { BotDifficulty } from "../../core/tuning";
import type { TextId } from "../../i18n/translate";

/**
 * The names do double duty. `objectiveProgress` switches on them to pick the part of the match
 * result that counts, and `objectiveText` builds its text key from them, such as `objective.KO` or
 * `objective.KO.one`. Renaming one therefore needs the matching texts renamed too. A new one needs
 * its own case in `objectiveProgress`: that switch has no default branch, so without a case the
 * function would return undefined and `levelStars` would fail on reading `done`.
 */
export type ObjectiveKind = "TERRITORY" | "KO" | "BOXES" | "LAST";

/** `target`: percent of the land, opponents, or Rush Boxes; 0 for being the last one standing. */
export interface LevelObjective {
  /**
   * Decides which field of the match result is measured; the others are ignored. In j2, a KO level
   * with target 2, one knockout and nine opened boxes still bring no stars. Being eliminated is
   * not part of any kind: `levelStars` checks it separately, so a player who is out gets 0 even
   * with 80 percent of the land in s3, where 25 would do.
   */
  kind: ObjectiveKind;
  /**
   * Reaching the number is enough, as the comparison is "at least". Land is compared with its
   * fraction but shown rounded down: with a target of 60, a share of 59.5 shows as 59 and isn't
   * done, and 24.9 misses a target of 25. The same number goes into the objective's text as `n`,
   * so the text and the rule can't drift apart. For KO and BOXES a target of 1 or less picks the
   * singular text.
   */
  target: number;
}

/**
 * A level either takes the ordinary reward whole or replaces it whole. `makeLevel` spreads only
 * the top level of the values, so a reward holding just coins would not keep the default xp; the
 * type prevents this by requiring both fields. In the first seven worlds a good many levels, such
 * as s1 to s3 and j1, rely on the default. From candy on, each level states its own.
 */
export interface LevelReward {
  /**
   * Runs from the default 60 up to 1000 in k5. The amounts don't climb through the whole table:
   * they build up to k5, fall back to 260 in cd1, the very next level, and start a gentler rise
   * from there, ending with 710 in ck5. A level's neighbours in the same world are thus a better
   * guide to a fitting amount than its number in the campaign.
   */
  coins: number;
  /**
   * Higher than the coins in every level of the table, from 80 beside 60 in the default to 1300
   * beside 1000 in k5. This is a habit of the data and not a rule that code enforces: neither the
   * type nor the table's tests would notice a level that breaks it.
   */
  xp: number;
}

/**
 * `findLevel` hands out the very objects of the table, not copies, and `levelUnlockedById` finds
 * their positions again with `indexOf`, which compares by identity. If the lookup returned copies,
 * `indexOf` would give -1 and each level would count as locked. It also means that a caller who
 * changes a field changes it for everybody, so treat a level as read-only although its fields
 * aren't marked that way.
 */
export interface CampaignLevel {
  /**
   * Must be unique over all worlds. `levelNumber` goes through a map keyed by it, in which a
   * duplicate would overwrite the earlier entry: both levels would then report the later position,
   * and the earlier one could no longer be found. The id is also the key of the level's stars and
   * part of its text keys, as in `lvl.k3.tip`, so after a rename, stars and texts under the old id
   * are no longer found. The letters in front are not parsed: j1 is number 6 because five levels
   * stand before it.
   */
  id: string;
  /** English, as `blurb` and `boss`. */
  name: string;
  /** One sentence of advice. */
  blurb: string;
  /**
   * Between 1, in s1, and 7. The default of 3 is used by s3 alone; the other levels set their own.
   * In each KO level this number is larger than the target, for instance 7 against 5 in v5 and 4
   * against 1 in s4. Keep that margin when you lower it or raise a target, so that the goal
   * doesn't depend on further opponents turning up.
   */
  bots: number;
  /**
   * EASY is the default and applies just to s1, s2 and s3, which leave the field out. Within a
   * world the difficulty never drops from one level to the next, but it does between worlds: the
   * first seven climb to EXPERT and stay there, then candy begins at NORMAL again. Most later
   * worlds do the same, while space and cemetery begin at HARD. The type comes from the tuning
   * module, so a misspelt value is a type error.
   */
  difficulty: BotDifficulty;
  /** Whether Rush Boxes appear. */
  boxes: boolean;
  /** Seed of the shores and props. The levels of each of the last six worlds share one, and so play on one map. */
  seed: number;
  /** Granted once, at the first win. */
  reward: LevelReward;
  /**
   * The one setting without a default, so each level has to choose its goal. `objectiveProgress`
   * and `objectiveText` both read it, which means that the card's words and the judgement of the
   * match come from the same value. The tip is separate prose, though: where it mentions the goal,
   * as "Sixty percent" does in s5, it has to be changed by hand, along with its translations.
   */
  objective: LevelObjective;
  /** Factor on the bots' speed; 1 when absent. */
  botSpeedScale?: number;
  /** A title on the level's card. No figure of the match bears it. */
  boss?: string;
}

/**
 * A world's place in the array and its star threshold are independent. The place decides the order
 * of play: k5 is followed by cd1. The threshold decides when it opens: candy needs 30 stars
 * although cosmic before it needs 60. As a won level gives 3 stars, thresholds are met in steps of
 * three: jungle's 8 takes three wins, magic's 20 takes seven. In this table each threshold can be
 * met from the worlds before it; summer's 15 stars, say, cover jungle's 8. Keep it so, or play in
 * order gets stuck.
 */
export interface CampaignWorld {
  /** Also the id of the world's land and theme. */
  id: TextId<"world.", ".name">;
  /** English. Players read the text `world.<id>.name`. */
  name: string;
  /** One English line about the world. No screen shows it. */
  theme: string;
  icon: string;
  /** Accent on the campaign map, #rrggbb. */
  color: string;
  /** Stars needed to open the world. */
  starsToUnlock: number;
  /** Five, in the order of play. */
  levels: readonly CampaignLevel[];
}

/**
 * `Pick` makes the objective required, while `Partial` leaves the rest optional, because
 * `makeLevel` has a default for those fields or they may be absent. Id, name and blurb are left
 * out since they are passed as separate arguments; were they allowed here, the spread in
 * `makeLevel` could silently replace them. The values are written as object literals right in the
 * calls, so TypeScript also reports a misspelt field such as `botSpeed`, which would otherwise be
 * carried along unused.
 */
type LevelValues = Pick<CampaignLevel, "objective"> & Partial<Omit<CampaignLevel, "id" | "name" | "blurb">>;

/** The level's own values over the ordinary ones. */
function makeLevel(id: string, name: string, blurb: string, values: LevelValues): CampaignLevel {
  // `values` must be spread last, or the defaults would overwrite what the level asks for. s4, for
  // example, ends up with 4 bots, NORMAL, seed 57 and its own reward, and keeps just `boxes: true`
  // from here. A field given as undefined would replace its default as well, so leave it out
  // instead. The defaults aren't only for early levels: savanna, wildwest, music and chocolate
  // name no seed, so their twenty levels all use 7, and changing it would change the shores and
  // props of all of them.
  return {
    id,
    name,
    blurb,
    bots: 3,
    difficulty: "EASY",
    boxes: true,
    seed: 7,
    reward: { coins: 60, xp: 80 },
    ...values,
  };
}

/**
 * Takes whole percent, not a fraction: 12 is twelve percent, while 0.12 would be reached almost at
 * once. The table goes from 12 in s1 to 60, which several worlds use for their widest claim. Some
 * tips put the share into words, such as "half the island" in g5 with its 50, so look at the
 * sentence when you change the number.
 */
const capture = (target: number): LevelObjective => ({ kind: "TERRITORY", target });
/**
 * Goals run from 1 to 5. Only s4 asks for a single knockout, and so it is the only level whose
 * goal uses the text `objective.KO.one`. Several tips spell the number out, for instance "three
 * careless rivals" in m2 and pt3 and "four guests" in a5; they don't follow this value by
 * themselves.
 */
const knockOut = (target: number): LevelObjective => ({ kind: "KO", target });
/**
 * Needs a level in which Rush Boxes appear. The default `boxes: true` takes care of that, and the
 * one level that turns them off, s1, has a land goal; combining this with `boxes: false` would
 * leave nothing to collect. Goals run from 2 to 6, and many tips name the number, such as "all
 * six" in sp4. The tests also expect the tip of such a level to mention a Rush Box or boxes.
 */
const open = (target: number): LevelObjective => ({ kind: "BOXES", target });
/**
 * A constant and not a function, because there is no number to choose. Its 0 is no threshold:
 * `objectiveProgress` takes `done` from `lastStanding` alone, so nine knockouts in j5 without
 * being the last one bring no stars. Compared like the other goals, 0 would be reached from the
 * start. The levels that use it share this one object, so changing it in place would change them
 * all. Each level with a boss has this goal, but m4 and u3 have it without a boss.
 */
const LAST: LevelObjective = { kind: "LAST", target: 0 };

// biome-ignore format: two lines a level, what players read above what the match is built from
export const CAMPAIGN_WORLDS: readonly CampaignWorld[] = [
  {
    id: "summer",
    name: "Summer Paradise",
    theme: "Sunny beaches and calm lagoons",
    icon: "\u{1f3dd}",
    color: "#ffb02e",
    starsToUnlock: 0,
    levels: [
      makeLevel("s1", "Sunny Start", "Run out of your land, draw a loop and come home: everything inside it is yours!",
        { objective: capture(12), bots: 1, boxes: false, seed: 11 }),
      makeLevel("s2", "Beach Dash", "Run right over Rush Boxes to open them, then hurry home before a rival crosses your trail.",
        { objective: open(2), bots: 2, seed: 23 }),
      makeLevel("s3", "Lake Crossing", "You can't swim, so run all the way around a lagoon and its whole shore is yours.",
        { objective: capture(25), seed: 41 }),
      makeLevel("s4", "Palm Forest", "A rival far from home drags a long trail, so run across it and out they go!",
        { objective: knockOut(1), bots: 4, difficulty: "NORMAL", seed: 57, reward: { coins: 80, xp: 110 } }),
      makeLevel("s5", "Waterfall Run", "Sixty percent is a big bite, so take it in many small loops and not in one long, risky one.",
        { objective: capture(60), bots: 5, difficulty: "NORMAL", seed: 73, reward: { coins: 100, xp: 140 } }),
    ],
  },
  {
    id: "jungle",
    name: "Tropical Jungle",
    theme: "Dense green, clever rivals",
    icon: "\u{1f334}",
    color: "#6ee87f",
    starsToUnlock: 8,
    levels: [
      makeLevel("j1", "Tropical Trouble", "The river has only a few crossings, so start with the bank you are standing on.",
        { objective: capture(30), bots: 5, difficulty: "NORMAL", seed: 91 }),
      makeLevel("j2", "Vine Cutter", "Trails are like vines: wait near a rival's land and snip one when its owner hurries home.",
        { objective: knockOut(2), bots: 5, difficulty: "NORMAL", seed: 105 }),
      makeLevel("j3", "Jungle Rush", "These rivals are clever and hunt long trails, so keep every trip short.",
        { objective: capture(35), bots: 6, difficulty: "HARD", seed: 133, reward: { coins: 120, xp: 160 }, botSpeedScale: 1.02 }),
      makeLevel("j4", "Box Hunt", "Let your rivals grab a few, for new Rush Boxes keep appearing until you have your four.",
        { objective: open(4), bots: 6, difficulty: "HARD", seed: 151 }),
      makeLevel("j5", "Jungle Guardian", "Nobody can catch you on your own land, so wait there until a rival's trail comes by.",
        { objective: LAST, bots: 5, difficulty: "HARD", seed: 167, reward: { coins: 180, xp: 240 }, botSpeedScale: 1.06, boss: "Jungle Guardian" }),
    ],
  },
  {
    id: "magic",
    name: "Magical Forest",
    theme: "Glowing groves and tricky spirits",
    icon: "\u2728",
    color: "#c07bff",
    starsToUnlock: 20,
    levels: [
      makeLevel("m1", "Magic Woods", "Make one grove all yours before you cross the stream to the next.",
        { objective: capture(35), bots: 6, difficulty: "HARD", seed: 181 }),
      makeLevel("m2", "Crystal Lake", "Lurk by the stream crossings, for sooner or later three careless rivals will come past.",
        { objective: knockOut(3), bots: 6, difficulty: "HARD", seed: 199 }),
      makeLevel("m3", "Firefly Fields", "Free land alone won't be enough, so draw your loops right through your rivals' fields.",
        { objective: capture(60), bots: 7, difficulty: "HARD", seed: 211 }),
      makeLevel("m4", "Spirit Circle", "New rivals keep drifting in like spirits, so be quick and leave nobody standing.",
        { objective: LAST, bots: 6, difficulty: "EXPERT", seed: 233, reward: { coins: 200, xp: 260 } }),
      makeLevel("m5", "Magic Fox", "You are a little faster than your rivals, so when you spot an open trail, pounce like a fox!",
        { objective: LAST, bots: 6, difficulty: "EXPERT", seed: 251, reward: { coins: 260, xp: 340 }, botSpeedScale: 1.08, boss: "Magic Fox" }),
    ],
  },
  {
    id: "sunset",
    name: "Sunset Shores",
    theme: "Golden light, sharper play",
    icon: "\u{1f305}",
    color: "#ff8a5b",
    starsToUnlock: 33,
    levels: [
      makeLevel("u1", "Golden Hour", "The island bends around a big bay, so fill it strip by strip from one shore to the other.",
        { objective: capture(40), bots: 7, difficulty: "EXPERT", seed: 271 }),
      makeLevel("u2", "Tide Breaker", "Save your dash for the moment when a long trail lies open in front of you.",
        { objective: knockOut(4), bots: 7, difficulty: "EXPERT", seed: 293 }),
      makeLevel("u3", "Last Light", "Let your rivals trip each other up first, and be the last light on the beach.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 311, reward: { coins: 320, xp: 400 }, botSpeedScale: 1.1 }),
      makeLevel("u4", "Pier Patrol", "Plan every loop past a Rush Box, and you will have five before you know it.",
        { objective: open(5), bots: 7, difficulty: "EXPERT", seed: 317, reward: { coins: 340, xp: 420 } }),
      makeLevel("u5", "Dusk Standoff", "Start where the land is widest and leave the narrow shores for last.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 323, reward: { coins: 380, xp: 470 }, botSpeedScale: 1.12 }),
    ],
  },
  {
    id: "volcano",
    name: "Volcano Island",
    theme: "Hot rock and daring runs",
    icon: "\u{1f30b}",
    color: "#ff5b5b",
    starsToUnlock: 42,
    levels: [
      makeLevel("v1", "Ash Fields", "Nobody can walk on lava, so settle beside the crater and you have one side less to watch.",
        { objective: capture(42), bots: 7, difficulty: "EXPERT", seed: 331, botSpeedScale: 1.12 }),
      makeLevel("v2", "Lava Loop", "Lava will not close a loop for you, so always run the last stretch back to your own land.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 349, botSpeedScale: 1.14 }),
      makeLevel("v3", "Robo King", "Even the toughest rivals have a weak spot, and they drag it behind them: their trail!",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 367, reward: { coins: 400, xp: 500 }, botSpeedScale: 1.16, boss: "Robo King" }),
      makeLevel("v4", "Crater Claim", "Pools of lava lie in your way, so learn early where you can pass between them.",
        { objective: capture(50), bots: 7, difficulty: "EXPERT", seed: 373, reward: { coins: 420, xp: 520 }, botSpeedScale: 1.14 }),
      makeLevel("v5", "Ember Hunt", "A shield forgives one mistake, so go hunting as soon as a box gives you one.",
        { objective: knockOut(5), bots: 7, difficulty: "EXPERT", seed: 379, reward: { coins: 460, xp: 560 }, botSpeedScale: 1.16 }),
    ],
  },
  {
    id: "cloud",
    name: "Cloud Island",
    theme: "Sky-high precision runs",
    icon: "\u2601\ufe0f",
    color: "#7be3ff",
    starsToUnlock: 51,
    levels: [
      makeLevel("c1", "Skyline", "Bridges join the big clouds, so fill up your own cloud before you step onto the next.",
        { objective: capture(45), bots: 7, difficulty: "EXPERT", seed: 383, botSpeedScale: 1.18 }),
      makeLevel("c2", "Storm Chase", "A rival on a bridge has no room to dodge, so that is the place to cut a trail.",
        { objective: knockOut(5), bots: 7, difficulty: "EXPERT", seed: 401, botSpeedScale: 1.2 }),
      makeLevel("c3", "Cosmic Bot", "Keep your trail short while a rival is near, and strike when theirs is long.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 419, reward: { coins: 500, xp: 620 }, botSpeedScale: 1.22, boss: "Cosmic Bot" }),
      makeLevel("c4", "Cloud Harvest", "Open six Rush Boxes, and when one of them makes you faster, race straight to the next!",
        { objective: open(6), bots: 7, difficulty: "EXPERT", seed: 421, reward: { coins: 520, xp: 640 }, botSpeedScale: 1.18 }),
      makeLevel("c5", "Above the Storm", "One cloud is not enough, so take yours whole and then cross a bridge to the next.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 431, reward: { coins: 560, xp: 700 }, botSpeedScale: 1.22 }),
    ],
  },
  {
    id: "cosmic",
    name: "Cosmic Island",
    theme: "The final colorful frontier",
    icon: "\u{1fa90}",
    color: "#b07bff",
    starsToUnlock: 60,
    levels: [
      makeLevel("k1", "Starfield", "Big loops fill the sky fast, but only draw one while no rival is in sight.",
        { objective: capture(48), bots: 7, difficulty: "EXPERT", seed: 433, botSpeedScale: 1.24 }),
      makeLevel("k2", "Alien Captain", "Let a rival come close to your land, then cut the trail and hop back home.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 457, reward: { coins: 600, xp: 750 }, botSpeedScale: 1.26, boss: "Alien Captain" }),
      makeLevel("k3", "Quillmoor Champion", "Everything you have learned counts now: short trips, quick cuts and a safe way home.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 479, reward: { coins: 900, xp: 1200 }, botSpeedScale: 1.3, boss: "Prism Overlord" }),
      makeLevel("k4", "Nebula Sweep", "When a rival falls, the land stays behind, so sweep it up before somebody else does.",
        { objective: capture(52), bots: 7, difficulty: "EXPERT", seed: 487, reward: { coins: 700, xp: 860 }, botSpeedScale: 1.28 }),
      makeLevel("k5", "Endless Orbit", "Circle your land again and again, adding a ring each time, and home is never far away.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 491, reward: { coins: 1000, xp: 1300 }, botSpeedScale: 1.3 }),
    ],
  },
  {
    id: "candy",
    name: "Candy Kingdom",
    theme: "Frosted hills, syrup rivers and sugar towers",
    icon: "\u{1f36d}",
    color: "#ff6fae",
    starsToUnlock: 30,
    levels: [
      makeLevel("cd1", "Sugar Rush", "Syrup is too sticky to cross, so claim the hill around you first and find the crossings later.",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 521, reward: { coins: 260, xp: 320 } }),
      makeLevel("cd2", "Syrup Crossings", "Own the land at a syrup crossing, and you can run over it without leaving a trail.",
        { objective: capture(44), bots: 6, difficulty: "HARD", seed: 547, reward: { coins: 320, xp: 400 } }),
      makeLevel("cd3", "Cupcake Tower", "Your rivals have a sweet tooth for long trails, so keep yours as short as a biscuit.",
        { objective: LAST, bots: 6, difficulty: "HARD", seed: 563, reward: { coins: 460, xp: 560 }, boss: "Gumdrop Baron" }),
      makeLevel("cd4", "Gumdrop Chase", "Your rivals want the Rush Boxes too, so keep your dash ready and snatch the nearest one.",
        { objective: open(5), bots: 6, difficulty: "HARD", seed: 569, reward: { coins: 380, xp: 460 } }),
      makeLevel("cd5", "Sugar Siege", "Nibble at your neighbours' land from the edge, one small bite after another.",
        { objective: capture(60), bots: 6, difficulty: "HARD", seed: 577, reward: { coins: 520, xp: 620 }, botSpeedScale: 1.08 }),
    ],
  },
  {
    id: "park",
    name: "Amusement Park",
    theme: "Rides, lights and a busy fairground",
    icon: "\u{1f3a1}",
    color: "#ffb02e",
    starsToUnlock: 36,
    levels: [
      makeLevel("a1", "Opening Day", "A round canal runs through the park, so fill your side of it before you take a bridge.",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 587, reward: { coins: 260, xp: 320 } }),
      makeLevel("a2", "Ride the Loop", "The best ride is a round trip: out one way, back another, and never over your own trail.",
        { objective: capture(45), bots: 6, difficulty: "HARD", seed: 601, reward: { coins: 320, xp: 400 } }),
      makeLevel("a3", "Big Wheel Finale", "Crowds are dangerous, so keep away from them until only a few rivals are left.",
        { objective: LAST, bots: 6, difficulty: "HARD", seed: 619, reward: { coins: 460, xp: 560 }, boss: "The Ringmaster" }),
      makeLevel("a4", "Ticket Hunt", "Rush Boxes never land right where players start, so go out and explore the rides.",
        { objective: open(5), bots: 6, difficulty: "HARD", seed: 623, reward: { coins: 380, xp: 460 } }),
      makeLevel("a5", "Closing Time", "Send four guests home by crossing their trails, and mind your own while you chase.",
        { objective: knockOut(4), bots: 6, difficulty: "HARD", seed: 631, reward: { coins: 520, xp: 620 }, botSpeedScale: 1.08 }),
    ],
  },
  {
    id: "ice",
    name: "Ice Kingdom",
    theme: "Snow plateaus, frozen lakes and a crystal castle",
    icon: "\u2744\ufe0f",
    color: "#7fd0ff",
    starsToUnlock: 42,
    levels: [
      makeLevel("f1", "First Frost", "Start small like a snowball, and let your land grow a little with every round.",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 641, reward: { coins: 280, xp: 340 } }),
      makeLevel("f2", "Frozen Lakes", "Run close along the lakes, because no rival can surprise you from the water.",
        { objective: capture(45), bots: 6, difficulty: "HARD", seed: 659, reward: { coins: 340, xp: 420 } }),
      makeLevel("f3", "Crystal Castle", "Freeze slows every rival at once, so when a box gives it to you, go hunting!",
        { objective: LAST, bots: 6, difficulty: "HARD", seed: 677, reward: { coins: 480, xp: 580 }, boss: "Frost Warden" }),
      makeLevel("f4", "Blizzard Watch", "Keep an eye on the little map, and take the land where nobody is looking.",
        { objective: capture(60), bots: 6, difficulty: "HARD", seed: 683, reward: { coins: 400, xp: 480 } }),
      makeLevel("f5", "Glacier Claim", "A glacier at the edge has water on most sides, so claim one before you fight for the middle.",
        { objective: capture(50), bots: 6, difficulty: "HARD", seed: 691, reward: { coins: 540, xp: 640 }, botSpeedScale: 1.08 }),
    ],
  },
  {
    id: "underwater",
    name: "Underwater World",
    theme: "Reef banks, coral gardens and a sunken ship",
    icon: "\u{1f420}",
    color: "#2fd6c0",
    starsToUnlock: 48,
    levels: [
      makeLevel("uw1", "Coral Gardens", "Three great reefs meet in the middle, so fill yours before you visit the next.",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 701, reward: { coins: 280, xp: 340 } }),
      makeLevel("uw2", "Deep Channels", "A channel can turn into a dead end, so know your way home before you follow one.",
        { objective: capture(45), bots: 6, difficulty: "HARD", seed: 719, reward: { coins: 340, xp: 420 } }),
      makeLevel("uw3", "The Sunken Ship", "Stay near your own reef and pick off your visitors one by one.",
        { objective: LAST, bots: 6, difficulty: "HARD", seed: 733, reward: { coins: 480, xp: 580 }, boss: "Reef Sovereign" }),
      makeLevel("uw4", "Pearl Dive", "Dive for Rush Boxes like pearls: go out, grab one and come back to your own land.",
        { objective: open(6), bots: 6, difficulty: "HARD", seed: 739, reward: { coins: 400, xp: 480 } }),
      makeLevel("uw5", "Tide Hunters", "All reefs are joined in the middle, so that is where you will find trails to cut.",
        { objective: knockOut(4), bots: 6, difficulty: "HARD", seed: 743, reward: { coins: 540, xp: 640 }, botSpeedScale: 1.08 }),
    ],
  },
  {
    id: "space",
    name: "Space Island",
    theme: "An orbital platform of docks, pylons and light",
    icon: "\u{1f680}",
    color: "#7cf3ff",
    starsToUnlock: 54,
    levels: [
      makeLevel("sp1", "Docking Bay", "The landing pads in the corners are a long way off, so fill the main deck first.",
        { objective: capture(42), bots: 5, difficulty: "HARD", seed: 751, reward: { coins: 300, xp: 380 } }),
      makeLevel("sp2", "Orbital Run", "A full lap around the hole in the middle is risky, but it wins the heart of the station.",
        { objective: capture(46), bots: 6, difficulty: "HARD", seed: 769, reward: { coins: 360, xp: 440 } }),
      makeLevel("sp3", "Station Core", "These rivals are quick to punish long trips, so stay close to home.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 787, reward: { coins: 520, xp: 640 }, boss: "Nova Commander" }),
      makeLevel("sp4", "Zero-G Salvage", "A magnet pulls coins but no Rush Boxes, so you will have to fetch all six yourself.",
        { objective: open(6), bots: 7, difficulty: "EXPERT", seed: 797, reward: { coins: 440, xp: 540 } }),
      makeLevel("sp5", "Hull Breach", "Cut a corner off your neighbour's land, take it home, and come back for the next piece.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 799, reward: { coins: 580, xp: 700 }, botSpeedScale: 1.1 }),
    ],
  },
  {
    id: "cemetery",
    name: "Cemetery Island",
    theme: "Moonlit stones, lanterns and friendly wisps",
    icon: "\u{1f383}",
    color: "#a68bff",
    starsToUnlock: 60,
    levels: [
      makeLevel("g1", "Moonrise", "The ghosts are harmless but your rivals are not, so look around before you leave your land.",
        { objective: capture(42), bots: 5, difficulty: "HARD", seed: 809, reward: { coins: 300, xp: 380 } }),
      makeLevel("g2", "The Causeway", "The path between the ponds and the sea is narrow, so your trail is easy to cut there.",
        { objective: capture(46), bots: 6, difficulty: "HARD", seed: 827, reward: { coins: 360, xp: 440 } }),
      makeLevel("g3", "Lantern Keeper", "A long trail shines like a lantern, so go out only a few steps at a time.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 853, reward: { coins: 520, xp: 640 }, boss: "Lantern Keeper" }),
      makeLevel("g4", "Lantern Watch", "Always leave home on the side where no rival is near, and you can dare much bigger loops.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 857, reward: { coins: 440, xp: 540 } }),
      makeLevel("g5", "Moonlit Claim", "Stay calm and half the island is yours: one loop, one look around, then the next.",
        { objective: capture(50), bots: 7, difficulty: "EXPERT", seed: 863, reward: { coins: 580, xp: 700 }, botSpeedScale: 1.1 }),
    ],
  },
  {
    id: "dragon",
    name: "Dragon Kingdom",
    theme: "Highland valleys, dragon ridges and lava pools",
    icon: "\u{1f409}",
    color: "#ff7a3c",
    starsToUnlock: 66,
    levels: [
      makeLevel("dk1", "Dragon Valley", "Dragons hoard gold and you hoard land, so begin with the valley right around you.",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 877, reward: { coins: 300, xp: 380 } }),
      makeLevel("dk2", "Ancient Dragon Ruins", "Search the island for four Rush Boxes and take your time, because no clock is ticking.",
        { objective: open(4), bots: 6, difficulty: "HARD", seed: 881, reward: { coins: 360, xp: 440 } }),
      makeLevel("dk3", "Dragon Caves", "Sneak up from behind, where a rival's trail is long and nobody is looking.",
        { objective: knockOut(4), bots: 6, difficulty: "HARD", seed: 883, reward: { coins: 420, xp: 500 } }),
      makeLevel("dk4", "Mountain Fortress", "Build your land like a fortress, in one solid block, and safety is always close.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 887, reward: { coins: 480, xp: 580 } }),
      makeLevel("dk5", "Dragon King's Realm", "A rival may own half the realm, but a single step across the trail ends it all.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 907, reward: { coins: 600, xp: 720 }, botSpeedScale: 1.1, boss: "Dragon King" }),
    ],
  },
  {
    id: "darkcastle",
    name: "Dark Castle",
    theme: "Torch-lit wards, haunted halls and a black throne",
    icon: "\u{1f3f0}",
    color: "#9b5bff",
    starsToUnlock: 72,
    levels: [
      makeLevel("dc1", "Castle Courtyard", "What is left of a moat lies around the courtyard, so find its gaps before you need one.",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 911, reward: { coins: 300, xp: 380 } }),
      makeLevel("dc2", "Haunted Halls", "Hide on your own land beside a rival's trail, then jump out and say boo!",
        { objective: knockOut(3), bots: 6, difficulty: "HARD", seed: 919, reward: { coins: 360, xp: 440 } }),
      makeLevel("dc3", "Secret Dungeon", "Skip a Rush Box that lies far across the moat, for a nearer one may appear any moment.",
        { objective: open(5), bots: 6, difficulty: "HARD", seed: 929, reward: { coins: 420, xp: 500 } }),
      makeLevel("dc4", "Tower Fortress", "The four corners of the castle are easy to guard, so claim them one after another.",
        { objective: capture(50), bots: 7, difficulty: "EXPERT", seed: 937, reward: { coins: 480, xp: 580 } }),
      makeLevel("dc5", "Dark Throne Room", "The throne goes to the last one standing, so be brave and keep your trails short.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 941, reward: { coins: 600, xp: 720 }, botSpeedScale: 1.1, boss: "Shadow Monarch" }),
    ],
  },
  {
    id: "ninja",
    name: "Ninja Temple",
    theme: "Bamboo terraces, mountain bridges and a hidden dojo",
    icon: "\u{1f977}",
    color: "#e8434f",
    starsToUnlock: 78,
    levels: [
      makeLevel("nt1", "Temple Entrance", "A good ninja leaves no trace, so close your loop before anyone finds your trail.",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 947, reward: { coins: 300, xp: 380 } }),
      makeLevel("nt2", "Bamboo Training Grounds", "Practise your dash on the way to four Rush Boxes, for it is soon ready again.",
        { objective: open(4), bots: 6, difficulty: "HARD", seed: 953, reward: { coins: 360, xp: 440 } }),
      makeLevel("nt3", "Mountain Bridge", "Hold the crossings over the stream, and both banks will soon be yours.",
        { objective: capture(60), bots: 6, difficulty: "HARD", seed: 967, reward: { coins: 420, xp: 500 } }),
      makeLevel("nt4", "Hidden Ninja Sanctuary", "Be patient like a ninja: let a rival wander far out, then cross the trail in one move.",
        { objective: knockOut(4), bots: 7, difficulty: "EXPERT", seed: 971, reward: { coins: 480, xp: 580 } }),
      makeLevel("nt5", "Temple Summit", "You won't hear your rivals coming, so keep your way home short and open.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 977, reward: { coins: 600, xp: 720 }, botSpeedScale: 1.12, boss: "Silent Master" }),
    ],
  },
  {
    id: "robot",
    name: "Robot Factory",
    theme: "Assembly halls, conveyor belts and a humming core",
    icon: "\u{1f916}",
    color: "#59ffe0",
    starsToUnlock: 84,
    levels: [
      makeLevel("rf1", "Factory Entrance", "Work like a machine: out, around, back home, and the same again.",
        { objective: capture(42), bots: 5, difficulty: "NORMAL", seed: 983, reward: { coins: 300, xp: 380 } }),
      makeLevel("rf2", "Assembly Line", "Fresh boxes roll off the line all the time, so pick up five on your rounds.",
        { objective: open(5), bots: 6, difficulty: "HARD", seed: 991, reward: { coins: 360, xp: 440 } }),
      makeLevel("rf3", "Machine Core", "Most of the land is in the big hall, so leave the two small wings to the others.",
        { objective: capture(50), bots: 6, difficulty: "HARD", seed: 997, reward: { coins: 420, xp: 500 } }),
      makeLevel("rf4", "Reactor Complex", "When a box gives you speed, use it at once for the longest loop you dare.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 1009, reward: { coins: 480, xp: 580 } }),
      makeLevel("rf5", "Central Control Room", "Your rivals run at a steady pace, so surprise them with your dash!",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 1013, reward: { coins: 600, xp: 720 }, botSpeedScale: 1.12, boss: "Overseer Prime" }),
    ],
  },
  {
    id: "pirate",
    name: "Pirate Treasure Island",
    theme: "Harbours, shipwrecks and a buried treasure cave",
    icon: "\u{1f3f4}\u200d\u2620\ufe0f",
    color: "#c9452f",
    starsToUnlock: 90,
    levels: [
      makeLevel("pt1", "Pirate Harbor", "Ahoy, captain, claim the beach around you before you set off on long adventures!",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 1019, reward: { coins: 300, xp: 380 } }),
      makeLevel("pt2", "Shipwreck Coast", "The ships and chests are only for show, but the boxes are real treasure, so open four of them.",
        { objective: open(4), bots: 6, difficulty: "HARD", seed: 1021, reward: { coins: 360, xp: 440 } }),
      makeLevel("pt3", "Jungle Treasure Trail", "Cutting a trail pays in coins, so three careless rivals make a fine treasure.",
        { objective: knockOut(3), bots: 6, difficulty: "HARD", seed: 1031, reward: { coins: 420, xp: 500 } }),
      makeLevel("pt4", "Hidden Treasure Cave", "The far corners of the coast hold little land, so make the middle of the island yours first.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 1033, reward: { coins: 480, xp: 580 } }),
      makeLevel("pt5", "The Lost Treasure Island", "The longer you wait, the more rivals come aboard, so clear the deck quickly.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 1039, reward: { coins: 620, xp: 740 }, botSpeedScale: 1.12, boss: "Captain Ravenhook" }),
    ],
  },
  {
    id: "carnival",
    name: "Haunted Carnival",
    theme: "Empty rides, bare bulbs and a midway nobody swept",
    icon: "\u{1f3a0}",
    color: "#ff4d6d",
    starsToUnlock: 96,
    levels: [
      makeLevel("hc1", "Midnight Plaza", "The midway joins all three fairgrounds, so own it and you can get everywhere safely.",
        { objective: capture(40), bots: 5, difficulty: "NORMAL", seed: 1063, reward: { coins: 300, xp: 380 } }),
      makeLevel("hc2", "Funhouse Mirrors", "No mirror tricks here: run over five boxes and enjoy what jumps out.",
        { objective: open(5), bots: 6, difficulty: "HARD", seed: 1063, reward: { coins: 360, xp: 440 } }),
      makeLevel("hc3", "Ferris Wheel Games", "Go round like the big wheel, and always get off where you got on: at home.",
        { objective: capture(52), bots: 6, difficulty: "HARD", seed: 1063, reward: { coins: 430, xp: 510 }, botSpeedScale: 1.04 }),
      makeLevel("hc4", "Runaway Coaster", "A runaway coaster can't turn on the spot and neither can you, so plan wide curves.",
        { objective: capture(60), bots: 7, difficulty: "EXPERT", seed: 1063, reward: { coins: 500, xp: 600 }, botSpeedScale: 1.1 }),
      makeLevel("hc5", "The Last Show", "The show ends when you stand alone, so save your dash for the last trail.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 1063, reward: { coins: 650, xp: 770 }, botSpeedScale: 1.16, boss: "Ringmaster Mortis" }),
    ],
  },
  {
    id: "egypt",
    name: "Ancient Egypt",
    theme: "Pyramids, temples and a river through burning sand",
    icon: "\u{1f53a}",
    color: "#c97a2e",
    starsToUnlock: 102,
    levels: [
      makeLevel("ae1", "Valley of the Pyramids", "Build your land like a pyramid, stone by stone, and never stray far from its base.",
        { objective: capture(42), bots: 5, difficulty: "NORMAL", seed: 1061, reward: { coins: 300, xp: 380 } }),
      makeLevel("ae2", "Temple of the Pharaoh", "The river has just a few fords, so wait beside one for a trail to cut.",
        { objective: knockOut(3), bots: 6, difficulty: "HARD", seed: 1061, reward: { coins: 360, xp: 440 } }),
      makeLevel("ae3", "Oasis and Ruins", "Water does not count as land, so loop over open sand and not around an oasis.",
        { objective: capture(54), bots: 6, difficulty: "HARD", seed: 1061, reward: { coins: 430, xp: 510 }, botSpeedScale: 1.04 }),
      makeLevel("ae4", "Market and Tomb", "Help yourself to six boxes, and when you find a shield, fetch the far ones.",
        { objective: open(6), bots: 7, difficulty: "EXPERT", seed: 1061, reward: { coins: 500, xp: 600 }, botSpeedScale: 1.1 }),
      makeLevel("ae5", "The Lost Temple", "No rival rules for ever, because one crossed trail ends any reign.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", seed: 1061, reward: { coins: 660, xp: 780 }, botSpeedScale: 1.18, boss: "Pharaoh Sethka" }),
    ],
  },
  {
    id: "savanna",
    name: "Savanna",
    theme: "Golden grass, acacias and baobabs",
    icon: "\u{1f981}",
    color: "#e0a83a",
    starsToUnlock: 108,
    levels: [
      makeLevel("sv1", "Golden Grassland", "The grassland is wide open, so you see rivals from afar, and they see you too.",
        { objective: capture(44), bots: 5, difficulty: "NORMAL", reward: { coins: 310, xp: 390 } }),
      makeLevel("sv2", "Acacia Crossing", "Hunt like a lion: stay low on your own land, wait, then pounce on a passing trail.",
        { objective: knockOut(3), bots: 6, difficulty: "HARD", reward: { coins: 370, xp: 450 } }),
      makeLevel("sv3", "The Waterhole", "More and more rivals come to the waterhole, so win your land early, while there is room.",
        { objective: capture(55), bots: 6, difficulty: "HARD", reward: { coins: 440, xp: 520 }, botSpeedScale: 1.05 }),
      makeLevel("sv4", "Termite Hills", "Be as busy as a termite: six boxes, many short trips and never a long trail.",
        { objective: open(6), bots: 7, difficulty: "EXPERT", reward: { coins: 510, xp: 610 }, botSpeedScale: 1.11 }),
      makeLevel("sv5", "The Baobab Plain", "Let your rivals prowl, for they can't touch you while you are on your own land.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", reward: { coins: 680, xp: 800 }, botSpeedScale: 1.19, boss: "King Roary" }),
    ],
  },
  {
    id: "wildwest",
    name: "Wild West",
    theme: "Red desert, cacti and a winding river",
    icon: "\u{1f920}",
    color: "#c9623a",
    starsToUnlock: 114,
    levels: [
      makeLevel("ww1", "Dusty Trail", "Keep your trail as short as your shadow at noon, partner!",
        { objective: capture(44), bots: 5, difficulty: "NORMAL", reward: { coins: 320, xp: 400 } }),
      makeLevel("ww2", "Cactus Canyon", "Three rivals, three trails and a quick dash for each make you the star of the canyon.",
        { objective: knockOut(3), bots: 6, difficulty: "HARD", reward: { coins: 380, xp: 460 } }),
      makeLevel("ww3", "River Crossing", "Claim both ends of a river crossing, and nobody can cut you off from home.",
        { objective: capture(55), bots: 6, difficulty: "HARD", reward: { coins: 450, xp: 530 }, botSpeedScale: 1.05 }),
      makeLevel("ww4", "Wagon Camp", "Boxes fell off the wagons all over the desert, so ride out a different way each time.",
        { objective: open(6), bots: 7, difficulty: "EXPERT", reward: { coins: 520, xp: 620 }, botSpeedScale: 1.11 }),
      makeLevel("ww5", "High Noon", "The patient one wins at high noon, so let your rival leave home first.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", reward: { coins: 690, xp: 810 }, botSpeedScale: 1.19, boss: "Sheriff Dusty" }),
    ],
  },
  {
    id: "music",
    name: "Music World",
    theme: "Floating stages under the stars",
    icon: "\u{1f3b5}",
    color: "#a66bf2",
    starsToUnlock: 120,
    levels: [
      makeLevel("mu1", "Opening Act", "Find your rhythm: a few beats out, a turn, and home again before the chorus.",
        { objective: capture(44), bots: 5, difficulty: "NORMAL", reward: { coins: 330, xp: 410 } }),
      makeLevel("mu2", "Drum Circle", "Wait for the right beat: when a rival has wandered far from home, cut the trail.",
        { objective: knockOut(3), bots: 6, difficulty: "HARD", reward: { coins: 390, xp: 470 } }),
      makeLevel("mu3", "Grand Piano Stage", "Play the land like a piano, one key after another from left to right.",
        { objective: capture(55), bots: 6, difficulty: "HARD", reward: { coins: 460, xp: 540 }, botSpeedScale: 1.05 }),
      makeLevel("mu4", "Lost Notes", "The notes on the stage are only for show, so keep your eyes on the boxes and open six.",
        { objective: open(6), bots: 7, difficulty: "EXPERT", reward: { coins: 530, xp: 630 }, botSpeedScale: 1.11 }),
      makeLevel("mu5", "The Big Finale", "There is no encore in this finale, so be home before a rival reaches your trail.",
        { objective: LAST, bots: 7, difficulty: "EXPERT", reward: { coins: 700, xp: 820 }, botSpeedScale: 1.19, boss: "Maestro Melody" }),
    ],
  },
  {
    id: "chocolate",
    name: "Chocolate Kingdom",
    theme: "Candy meadows and a chocolate sea",
    icon: "\u{1f36b}",
    color: "#8a5435",
    starsToUnlock: 126,
    levels: [
      makeLevel("ck1", "Candy Meadow", "Five capes lie around the meadow like sweets on a plate, so finish one before the next.",
        { objective: capture(44), bots: 5, difficulty: "NORMAL", reward: { coins: 340, xp: 420 } }),
      makeLevel("ck2", "Lollipop Grove", "Never hunt with your mouth full: bring your loop home first, then go after a trail.",
        { objective: knockOut(3), bots: 6, difficulty: "HARD", reward: { coins: 400, xp: 480 } }),
      makeLevel("ck3", "Chocolate Shore", "Draw big loops in the middle and safe little ones out on the capes.",
        { objective: capture(55), bots: 6, difficulty: "HARD", reward: { coins: 470, xp: 550 }, botSpeedScale: 1.05 }),
      makeLevel("ck4", "Truffle Hunt", "Sniff out six boxes, and remember that your rivals love truffles as much as you do.",
        { objective: open(6), bots: 7, difficulty: "EXPERT", reward: { coins: 540, xp: 640 }, botSpeedScale: 1.11 }),
      makeLevel("ck5", "The Sugar Sea", "You have come all this way, so trust your loops and melt your last rivals like chocolate!",
        { objective: LAST, bots: 7, difficulty: "EXPERT", reward: { coins: 710, xp: 830 }, botSpeedScale: 1.19, boss: "Baron Bonbon" }),
    ],
  },
];

/**
 * The first seven worlds open with stars. The later ones open more easily: `worldOpenForIo` tells how in the open
 * worlds, `campaignWorldOpen` how in the campaign.
 */
export const FIRST_CAMPAIGN_WORLDS = CAMPAIGN_WORLDS.slice(0, 7);
/**
 * Starts where the first list ends, so the two together hold each world once, here seven and
 * seventeen, from candy on. The split goes by position alone: a world inserted before cosmic would
 * push cosmic into this list and so under the easier rules, unless the 7 above is raised as well.
 * New worlds at the end land here without further changes. Both lists are new arrays, but they
 * hold the table's own world objects.
 */
export const LATER_CAMPAIGN_WORLDS = CAMPAIGN_WORLDS.slice(FIRST_CAMPAIGN_WORLDS.length);

/**
 * Keeps the worlds in table order and the levels in order within each, the same order in which
 * campaign.ts numbers them: the level with number 6, j1, stands at index 5. The length, 120, also
 * feeds the star maximum below, whose factor of 3 has to match what `levelStars` gives for a win.
 * That maximum of 360 covers levels only. A star map may hold bonus entries, which
 * `levelUnlockedById` adds to its total, so a total can exceed it.
 */
export const CAMPAIGN_LEVELS: readonly CampaignLevel[] = CAMPAIGN_WORLDS.flatMap(({ levels }) => levels);

/** Three for each level. */
export const MAX_STARS = 3 * CAMPAIGN_LEVELS.length;
