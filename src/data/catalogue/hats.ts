/*
 * Lists the hats, prices them, and converts between a worn hat and the short code that stands for
 * it in a look. The rows are built while the module loads, and the diamond list and the id map are
 * derived from them, so the price table and the rows must come first. look.ts writes codes with
 * hatCode, and parseHatCode reads them through hatById, which has a result for every id. items.ts
 * asks isDiamondHat which currency a hat is sold for.
 */
import type { ItemRarity } from "../types";
import { rememberCodes } from "./wearables";

export interface HatDef {
  id: string;
  name: string;
  rarity: ItemRarity;
  /** Coins, or diamonds where `isDiamondHat`; 0 is owned by everyone. */
  price: number;
  /** Which drawing shows it; null draws nothing. */
  shape: string | null;
  /** The colour that a tint replaces. */
  color: string;
  /**
   * The second colour of the drawing. A tint leaves it alone, so a tinted hat keeps its catalogue
   * accent.
   */
  accent: string;
  /**
   * False for "none", where there is no drawing to colour; parseHatCode then ignores a tint in the
   * code.
   */
  tintable: boolean;
}

/** A worn hat, with the colours to draw it in. A tint is not checked here: `cleanLook` does it for what peers send. */
export interface HatLook {
  /**
   * The catalogue record itself, not a copy, so treat it as read-only. Its shape can be null,
   * which is how a look without a hat shows.
   */
  hat: HatDef;
  color: string;
  accent: string;
}

/** Coins for a hat without a price of its own. */
const PRICES: Record<ItemRarity, number> = {
  COMMON: 4120,
  RARE: 4340,
  EPIC: 5000,
  LEGENDARY: 5800,
  MYTHIC: 6800,
};

/**
 * The default price applies when a row leaves the last argument out. "dragon-crest" is LEGENDARY
 * and gets 5800, while "crown", of the same rarity, passes 5950 and keeps it. A row without a
 * shape costs 0, which makes "none" owned by everyone. Diamond hats need a price of their own,
 * because the table is in coins: without its 50, "hiphop-flatbrim" would cost 4120 diamonds.
 */
function hat(
  id: string,
  shape: string | null,
  name: string,
  rarity: ItemRarity,
  color: string,
  accent: string,
  price = shape ? PRICES[rarity] : 0,
): HatDef {
  return { id, name, rarity, price, shape, color, accent, tintable: shape !== null };
}

/** Some ids tell of another hat. Saves and accounts hold them, so they never change. */
export const HATS: readonly HatDef[] = [
  hat("none", null, "No Hat", "COMMON", "#ffffff", "#ffffff"),
  hat("straw", "straw", "Straw Hat", "COMMON", "#f3d18a", "#ff6f9c", 4080),
  hat("cap", "cap", "Baseball Cap", "COMMON", "#ff5252", "#ffffff", 4080),
  hat("beanie", "beanie", "Beanie", "COMMON", "#4f7cff", "#ffd84a", 4120),
  hat("visor", "visor", "Sun Visor", "COMMON", "#2fc48d", "#ffffff", 4120),
  hat("headband", "headband", "Bow Headband", "COMMON", "#8a6bff", "#ff9fdc", 4140),
  hat("pirate", "pirate", "Pirate Hat", "RARE", "#2f2b40", "#fff3dc", 4300),
  hat("pineapple", "chef", "Chef Hat", "RARE", "#fffaf0", "#ff5252", 4300),
  hat("melon", "cowboy", "Cowboy Hat", "RARE", "#c07a3f", "#5a2f1c", 4300),
  hat("snorkel", "snorkel", "Snorkel Mask", "RARE", "#ff8a1f", "#3fd45a", 4360),
  hat("icecream", "captain", "Captain Cap", "EPIC", "#f7f9ff", "#ffc933", 4950),
  hat("flower", "flower", "Island Flower", "EPIC", "#ff5f9e", "#ffd93d", 4950),
  hat("tophat", "tophat", "Top Hat", "EPIC", "#3a3358", "#e8434f", 5020),
  hat("horns", "horns", "Imp Horns", "EPIC", "#e8384a", "#5a1f3a", 5060),
  hat("crown", "crown", "Royal Crown", "LEGENDARY", "#ffc933", "#ff3d6e", 5950),
  hat("wizard", "wizard", "Wizard Hat", "MYTHIC", "#5b3fd6", "#ffe14a", 7000),
  hat("summer-suncrest", "panama", "Panama Hat", "RARE", "#fbecc8", "#2f4a8f", 4340),
  hat("jungle-canopy", "pith", "Safari Helmet", "EPIC", "#dcc081", "#7a4e2b", 4920),
  hat("forest-moonpetal", "robin", "Forest Archer Cap", "LEGENDARY", "#3f9f50", "#ff5a4a", 5620),
  hat("sunset-duskfin", "duskfin", "Dusk Fin", "RARE", "#5a55c8", "#ff9a5a", 4380),
  hat("volcano-magmahelm", "magma", "Magma Crest", "LEGENDARY", "#54304a", "#ff6a1f", 5760),
  hat("cloud-skysail", "aviator", "Aviator Cap", "EPIC", "#b0703e", "#9fe3ff", 4980),
  hat("cosmic-orbit", "orbit", "Orbit Ring", "MYTHIC", "#41d6e8", "#ff8ad8", 6700),
  hat("candy-sugarspire", "sugarspire", "Sugar Spire", "EPIC", "#ff8fc8", "#fff4fb", 5020),
  hat("park-parade", "parade", "Parade Crown", "LEGENDARY", "#2f7bff", "#ffd23f", 5720),
  hat("ice-glacier", "glacier", "Glacier Crown", "LEGENDARY", "#b4efff", "#2f7fe0", 5780),
  hat("underwater-reef", "firefighter", "Firefighter Helmet", "MYTHIC", "#e8322d", "#ffd23f", 6650),
  hat("space-comet", "comet", "Comet Helm", "MYTHIC", "#34449f", "#7cf3ff", 6800),
  hat("cemetery-gravebloom", "detective", "Detective Hat", "LEGENDARY", "#d0a868", "#8a3a2e", 5860),
  hat("dragon-crest", "dragonhelm", "Dragon Helm", "LEGENDARY", "#2fa45a", "#ffb02e"),
  hat("darkcastle-plume", "plumehelm", "Plumed Knight Helm", "EPIC", "#95a1bb", "#d8304a"),
  hat("ninja-shadowband", "ninjaband", "Shadow Band", "RARE", "#d92f45", "#cfd8ea"),
  hat("robot-boltcap", "antenna", "Bolt Cap", "RARE", "#7f97c4", "#39ffb0"),
  hat("pirate-tricorn", "tricorn", "Tricorn", "LEGENDARY", "#7a2f3f", "#ffcb3d"),
  hat("carnival-ringmaster", "ringmaster", "Ringmaster Hat", "EPIC", "#5b2a8f", "#ffcb3d"),
  hat("egypt-nemes", "nemes", "Pharaoh Crown", "MYTHIC", "#2f5fd8", "#ffcc33"),
  hat("heroes-laurel", "gladiator", "Gladiator Helmet", "RARE", "#e0a83a", "#d8323a"),
  hat("bossrush-monsterhorns", "monsterhorns", "Monster Beanie", "EPIC", "#8a4dff", "#ffe9a8"),
  hat("island-coconut", "coconut", "Coconut Cap", "COMMON", "#9a6440", "#4fc65a"),
  hat("cool-sharkfin", "sharkfin", "Shark Beanie", "EPIC", "#6a8fc0", "#ffffff"),
  hat("cool-astro", "astrohelm", "Astronaut Helmet", "LEGENDARY", "#f2f5ff", "#ff7a3c"),
  hat("cool-viking", "viking", "Viking Helmet", "EPIC", "#8a96b4", "#fff0cf"),
  hat("cool-catears", "catears", "Cat-Ear Headset", "LEGENDARY", "#3a3560", "#ff5ec8"),
  hat("cool-propeller", "propeller", "Propeller Cap", "RARE", "#ff4f5e", "#3fb4ff"),
  hat("cool-kabuto", "kabuto", "Samurai Helmet", "MYTHIC", "#a32638", "#ffc933"),
  hat("cool-unicorn", "unicorn", "Unicorn Band", "EPIC", "#ff7ad0", "#fff0c0"),
  hat("cool-burger", "mortarboard", "Graduation Cap", "RARE", "#2b3768", "#ffcb3d"),
  hat("cool-flamecrown", "flamecrown", "Flame Crown", "MYTHIC", "#ff5a1f", "#ffe14a"),
  hat("cool-racer", "racer", "Racing Helmet", "LEGENDARY", "#ffd200", "#1f2a54"),
  hat("live-ledcap", "ledcap", "LED Cap", "EPIC", "#3f56e8", "#39ffb0"),
  hat("live-sequin", "sequinbucket", "Sequin Bucket", "LEGENDARY", "#e84fd0", "#ffe08a"),
  hat("live-pombeanie", "pombeanie", "Pom-Pom Beanie", "EPIC", "#2fb8a0", "#fff6ee"),
  hat("live-wizard", "starwizard", "Starlight Wizard Hat", "LEGENDARY", "#2f49b8", "#ffe14a"),
  hat("live-magictop", "magictop", "Magician's Top Hat", "MYTHIC", "#4a2f78", "#ff4f7a"),
  hat("live-jester", "jester", "Jester Cap", "LEGENDARY", "#7a3fe0", "#2fd08a"),
  hat("live-party", "partyhat", "Party Hat", "EPIC", "#41b8ff", "#ffe14a"),
  hat("live-fez", "fez", "Fez", "EPIC", "#c22a3a", "#ffcb3d"),
  hat("live-boppers", "boppers", "Star Boppers", "MYTHIC", "#6ee87f", "#ffd23f"),
  hat("halloween-pumpkin", "pumpkinhat", "Jack-o'-Lantern", "LEGENDARY", "#ff7a1a", "#fff06a"),
  hat("halloween-witch", "witchbat", "Witch Hat", "MYTHIC", "#4b3378", "#6fe05a"),
  hat("halloween-spider", "spiderbeanie", "Spider Beanie", "EPIC", "#5a4690", "#ff8a1f"),
  hat("live-crystal", "crystalcrown", "Crystal Crown", "MYTHIC", "#8f6bff", "#ffe14a"),
  hat("hiphop-flatbrim", "flatbrim", "Flat Brim", "COMMON", "#252a48", "#ff4f5e", 50),
  hat("hiphop-bucket", "bucket", "Bucket Hat", "RARE", "#f06a6a", "#fff3dc", 75),
  hat("hiphop-graffiti", "graffiticap", "Graffiti Cap", "RARE", "#22b897", "#ffe14a", 75),
  hat("hiphop-backspin", "backcap", "Backspin Cap", "EPIC", "#ff7a3c", "#20304f", 75),
  hat("hiphop-headphones", "headphones", "Headphones", "LEGENDARY", "#ff9f1c", "#fff3c0", 100),
  hat("hiphop-chain", "chaincap", "Gold Chain Cap", "LEGENDARY", "#2a2638", "#ffc933", 100),
  hat("hiphop-bandana", "bandana", "Bandana", "RARE", "#d6263c", "#ffffff", 75),
  hat("neo-surf-cap", "surfcap", "Surf Cap", "RARE", "#20b8ff", "#ffd84a"),
  hat("neo-butterfly-band", "flutterband", "Butterfly Band", "RARE", "#8a6bff", "#41eaff"),
  hat("neo-berry-beanie", "berrybeanie", "Berry Beanie", "EPIC", "#ff2d55", "#5ee86a"),
  hat("neo-candy-bucket", "candybucket", "Candy Bucket", "EPIC", "#ff5eb4", "#fff4fb"),
  hat("neo-tiger-beanie", "tigerbeanie", "Tiger Beanie", "EPIC", "#ff8a1f", "#2a1240"),
  hat("neo-dino-beanie", "dinobeanie", "Dino Beanie", "EPIC", "#3fd45a", "#ffb526"),
  hat("neo-phoenix-helm", "phoenixhelm", "Phoenix Helm", "LEGENDARY", "#ff8a1f", "#ffe34a"),
  hat("neo-galaxy-beanie", "galaxybeanie", "Galaxy Beanie", "MYTHIC", "#7a4dff", "#ffd84a"),
];

/**
 * The id prefix alone decides the currency. A new hat whose id starts with "hiphop-" is sold for
 * diamonds without any other change, so give that prefix to no hat meant for coins.
 */
export const DIAMOND_HAT_IDS: readonly string[] = HATS.map(({ id }) => id).filter((id) =>
  id.startsWith("hiphop-"),
);

/**
 * Ids must be unique: of two equal ones the map keeps the later row, while a search through HATS
 * finds the earlier. In the callback, hat is the record and not the row builder above.
 */
const HATS_BY_ID = new Map(HATS.map((hat) => [hat.id, hat]));

/** The hat, or "none" for an unknown id. */
export function hatById(id: string): HatDef {
  // Relies on "none" being the first row. Putting another hat at the top would place it on every
  // player whose hat id is unknown, instead of drawing nothing.
  return HATS_BY_ID.get(id) ?? HATS[0];
}

/**
 * False for an unknown id as well, so itemCurrency in items.ts answers "coins" for a hat that the
 * catalogue doesn't hold.
 */
export function isDiamondHat(id: string): boolean {
  return DIAMOND_HAT_IDS.includes(id);
}

/** The code of a worn hat: its id, with ":#rrggbb" when it is tinted. */
export function hatCode(id: string, tint?: string | null): string {
  // A tint that is null, undefined or empty gives the bare id, so "cap" stays "cap", while
  // "#00ff00" gives "cap:#00ff00". Only the leading "#" is looked at. cleanLook counts on the
  // empty case: it hands over an empty text where there is no usable tint, and the colon then
  // disappears too. The id is not looked up, so an unknown one passes through unchanged.
  return tint?.startsWith("#") ? `${id}:${tint}` : id;
}

/**
 * Gives a look for every code, unlike the parsers for glasses and shirts, which return null when
 * there is nothing to draw. Callers have to check the shape of the hat instead.
 */
export const parseHatCode = rememberCodes((code): HatLook => {
  // Without a colon the tint is undefined, and with nothing after the colon it is empty. Both
  // count as untinted below.
  const [id, tint] = code.split(":");
  const hat = hatById(id);
  // "cap:#00ff00" gives the colour #00ff00 and the accent #ffffff. "none:#00ff00" keeps #ffffff,
  // because that row is not tintable, and so does an unknown id, which has become "none" by now.
  return { hat, color: hat.tintable && tint ? tint : hat.color, accent: hat.accent };
});
