import type { DecoItem } from "../sim/types";
import { propRegistry } from "./kit";
import type { ShadowSpec } from "./types";

/** Baked hue variants; asked before the registry. */
const HUE_BUCKETS = new Map<string, number>();
const bucketRows: [count: number, ids: string][] = [
  [5, "flower gravestone"],
  [4, "coral umbrella"],
  [3, "surfboard balloon gummybush bush tree rock tropicalflower skyflower beachhut coastalhouse daisy"],
  [
    2,
    "shell sailboat boat palm mushroom crystal orchid jungletree twistedtree basalt alienplant sunsetpalm " +
      "giantleaf flag castletower chest",
  ],
];
for (const [count, ids] of bucketRows) for (const id of ids.split(" ")) HUE_BUCKETS.set(id, count);

/** How many hue variants of a prop are baked. */
export function hueBuckets(type: string): number {
  return HUE_BUCKETS.get(type) ?? propRegistry.buckets.get(type) ?? 1;
}

/** Which of them a prop shows. */
export function hueBucket({ type, hue }: DecoItem): number {
  const buckets = hueBuckets(type);
  return Math.min(buckets - 1, Math.floor(hue * buckets));
}

const TALL_PROPS = new Set(
  (
    "palm sunsetpalm tree jungletree twistedtree crookedtree snowtree candytree bamboo lighthouse windmill " +
    "smoketower ruinarch cryptgate icecastle spacestation ferriswheel balloon hut beachhut coastalhouse " +
    "cloudhouse candyhouse portal skeleton castletower dojo pirateship"
  ).split(" "),
);

/** True for tall props: they hide a character far behind them. */
export function hidesCharacters(type: string): boolean {
  return TALL_PROPS.has(type) || propRegistry.tall.has(type);
}

const SWAY_AMOUNTS = new Map<string, number>();
const swayRows: [amount: number, ids: string][] = [
  [0.1, "seaweed flag"],
  [0.09, "flower"],
  [0.08, "orchid magicflower daisy"],
  [0.07, "tropicalflower skyflower alienfern"],
  [0.06, "alienplant"],
  [0.05, "palm sunsetpalm bamboo vine"],
  [0.04, "coral"],
  [0.035, "giantleaf"],
  [0.025, "candytree"],
  [0.022, "tree"],
  [0.02, "twistedtree crookedtree snowtree bush gummybush"],
  [0.018, "jungletree"],
  [0.01, "mushroom"],
];
for (const [amount, ids] of swayRows) for (const id of ids.split(" ")) SWAY_AMOUNTS.set(id, amount);

/** How far a prop leans sideways for each unit of height, at the height of its sway; 0 where it stands still. */
export function swayAmount(type: string): number {
  return SWAY_AMOUNTS.get(type) ?? 0;
}

/** World pixels and radians per second. */
const BOBS = new Map<string, readonly [amplitude: number, rate: number]>([
  ["boat", [1.6, 1.3]],
  ["sailboat", [1.6, 1.3]],
  ["pirateship", [1.2, 1.1]],
  ["duckboats", [1, 1.4]],
  ["donutfloats", [1, 1.3]],
  ["icefloe", [0.8, 1.1]],
  ["jellyfish", [1.8, 1.2]],
  ["balloon", [5, 1]],
  ["floatingrock", [4, 1.1]],
  ["cosmicrock", [3, 1.3]],
  ["sciplatform", [3, 1.3]],
]);

/** How far a floating prop is down at the moment, in world pixels. */
export function propBob(item: DecoItem, clock: number): number {
  const bob = BOBS.get(item.type);
  return bob ? bob[0] * Math.sin(bob[1] * clock + item.p) : 0;
}

const WATER_PROPS = new Set([
  "boat",
  "sailboat",
  "pirateship",
  "duckboats",
  "donutfloats",
  "icefloe",
  "jellyfish",
  "asteroid",
]);

/**
 * "water" for props that float and cast no shadow on the ground, "live" for those without a sprite, which the stand-in
 * art draws in every frame.
 */
export function propKind(type: string): "water" | "live" | null {
  if (WATER_PROPS.has(type)) return "water";
  return type === "lollipop" ? "live" : null;
}

/** Shadows of props that registered none, by words in their ids. The first that matches counts. */
const SHADOWS_BY_NAME: readonly (readonly [words: RegExp, shadow: ShadowSpec])[] = [
  [/palm|tree|bamboo|jungle|twisted|crooked/, [21, 8, 8, 2]],
  [
    /hut|house|lighthouse|windmill|tower|ruin|arch|castle|station|gate|dome|portal|igloo|crypt|pad|stand|booth|ship|wall|chest/,
    [24, 9, 6, 2],
  ],
  [/flower|shell|ball|grave|orchid|starfish|daisy/, [8, 3.5, 2, 1]],
  // Any other.
  [/(?:)/, [14, 6, 4, 1.5]],
];

/** The ellipse that a prop darkens on the ground. */
export function propShadow(type: string): ShadowSpec {
  return propRegistry.shadow.get(type) ?? SHADOWS_BY_NAME.find(([words]) => words.test(type))![1];
}
