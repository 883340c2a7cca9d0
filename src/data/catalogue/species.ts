/**
 * Holds the catalogue of character species: what each one looks like and how it moves, with a
 * lookup that returns an answer for any key. Each entry of the table names its family and
 * personality and whatever else differs from the ordinary; makeSpeciesTraits fills in the rest.
 * The completed records go into one Map when the module loads, and later reads share those records
 * instead of building new ones. Declaration order matters: the table must exist before the Map is
 * built, and the Map before the fallback record is taken from it. The family list is the single
 * source for the family type and the emoji keys.
 */
export const CHARACTER_FAMILIES = [
  "HUMANS",
  "ANIMALS",
  "ROBOTS",
  "ALIENS",
  "MAGICAL",
  "VEHICLES",
  "SNACKS",
] as const;

/**
 * The union comes from the array's literal values, which depends on "as const" there. Without it
 * the array would widen to string[], this type would become plain string, and a misspelt family in
 * the table would compile.
 */
export type CharacterFamily = (typeof CHARACTER_FAMILIES)[number];

export const FAMILY_EMOJI: Record<CharacterFamily, string> = {
  HUMANS: "\u{1f642}",
  ANIMALS: "\u{1f98a}",
  ROBOTS: "\u{1f916}",
  ALIENS: "\u{1f47d}",
  MAGICAL: "\u2728",
  VEHICLES: "\u{1f697}",
  SNACKS: "\u{1f369}",
};

/** What a species is like; the character drawings build the body from it. */
export interface SpeciesTraits {
  /**
   * It has no default, so each species has to state it. It decides nothing else in the record:
   * robopanda is in ROBOTS although it carries the panda's markings and ears, and magicfox is in
   * MAGICAL rather than ANIMALS.
   */
  family: CharacterFamily;
  /** English display word. */
  personality: string;
  /**
   * Several species may share one body plan and differ in the smaller traits: dinosaur and trex
   * both use "dinosaur", one with spots, the other with stripes and big eyes. "standard" is what
   * an entry gets by saying nothing, as the robots do, and panda and octopus too. The vehicles and
   * snacks all state "object". The word "titan" is also an outfit, but the two are separate
   * choices: astravale has the titan anatomy with the "flight" outfit.
   */
  anatomy:
    | "standard"
    | "titan"
    | "heroic"
    | "quadruped"
    | "turtle"
    | "frog"
    | "bird"
    | "aquatic"
    | "flamingo"
    | "primate"
    | "crab"
    | "alien"
    | "slime"
    | "spacecat"
    | "dragon"
    | "horse"
    | "bear"
    | "amphibian"
    | "tiger"
    | "gorilla"
    | "rhino"
    | "raccoon"
    | "squirrel"
    | "hedgehog"
    | "peacock"
    | "owl"
    | "dinosaur"
    | "object";
  /**
   * "none" is the default and does not mark a species as non-human: kid, surfer and diver keep it
   * too. Nor is hair limited to HUMANS, since kiterowan in MAGICAL states "windswept".
   */
  hairstyle:
    | "none"
    | "long"
    | "pigtails"
    | "swept"
    | "ponytail"
    | "messy"
    | "curly"
    | "braided"
    | "windswept";
  /**
   * Independent of anatomy and family: atlas is "adult" on the standard anatomy, while milo and
   * kiterowan are "school-age" in two different families. Species that leave it out, pip among
   * them, stay "standard".
   */
  proportions: "standard" | "adult" | "school-age";
  /**
   * Part of the species itself, not something the player puts on. Some words, such as "pirate" and
   * "explorer", are also ids of shirts in the wearables, so a search for them finds two unrelated
   * sets of values; renaming one does not call for renaming the other.
   */
  outfit:
    | "none"
    | "explorer"
    | "sash"
    | "layered"
    | "pirate"
    | "flight"
    | "acrobat"
    | "storm"
    | "speedster"
    | "prism"
    | "titan"
    | "mystic"
    | "frost"
    | "ember"
    | "umbra"
    | "shadow"
    | "windrunner";
  /**
   * In the table, a species with a power also states an outfit, but not the other way round:
   * atlas, celeste, milo and marrowind have an outfit and keep power "none". Don't derive one from
   * the other by name either: umbraward pairs outfit "umbra" with "force-field", whereas "shadow"
   * is both the outfit and the power of nightrelay.
   */
  power:
    | "none"
    | "flight-strength"
    | "wall-crawl"
    | "lightning"
    | "speed"
    | "energy"
    | "strength"
    | "telekinesis"
    | "ice"
    | "fire"
    | "force-field"
    | "shadow"
    | "wind";
  /**
   * Chosen apart from anatomy, so the same body can come with different heads: among the "alien"
   * bodies greenalien has "teardrop", cosmo has "oval", and moonie keeps the default "round".
   */
  head: "round" | "oval" | "teardrop" | "square";
  /**
   * "fin" is also a value of tail, and the two are set separately: whale has the fin tail but no
   * fin ears, while dragonling has fin ears and a thin tail. "none" only says that nothing was
   * stated here, as for elephant, whose body comes from its anatomy.
   */
  ears: "none" | "pointy" | "round" | "long" | "tiny" | "fin" | "tuft";
  /** The ears' colour: the body's, its light one, or a fixed dark tone. */
  earTone: "base" | "dark" | "light";
  /**
   * A literal union rather than number, so 0 or 4 does not compile. The default is 2; glowalien
   * states 1, and threeeye and cosmicblob state 3.
   */
  eyes: 1 | 2 | 3;
  /**
   * Applies whatever the number of eyes: threeeye combines 3 eyes with "big", glowalien 1 eye with
   * "big". All of the ROBOTS entries state "led", but nothing in the type ties that value to the
   * family, so a new robot without it would get "dot".
   */
  eyeStyle: "dot" | "big" | "sleepy" | "led";
  /**
   * No entry sets both this and beak, yet the type would allow it. Keep them exclusive when adding
   * a species, because makeSpeciesTraits does not check combinations.
   */
  muzzle: boolean;
  /**
   * Does not imply wings: penguin and flamingo have a beak and leave wings false, so a bird that
   * should have both must state both.
   */
  beak: boolean;
  /**
   * Not bound to a family: "ball" appears on bot and on greenalien, "jelly" on jellybot, glowalien
   * and starling. Several robots, such as aquabot, have none.
   */
  antenna: "none" | "ball" | "bee" | "jelly";
  /**
   * Must be stated even where the anatomy suggests a tail, since the default is "none" for every
   * anatomy. Crocodile states "thin", while capybara, with the same quadruped anatomy, states
   * nothing and so has "none".
   */
  tail: "none" | "fluffy" | "thin" | "fin";
  /**
   * Crosses families and bodies: rhino, starhead, unicorn, dragonling and crystalcreature set it,
   * each with its own anatomy. An anatomy alone never turns it on, so zebra, which shares the
   * horse anatomy with unicorn, keeps false.
   */
  horn: boolean;
  /**
   * Separate from idle: parrot has wings and bounces, robobee has wings and hovers, and helicopter
   * hovers with no wings stated.
   */
  wings: boolean;
  /**
   * Separate from power and idle. Latch has a power but no glow, pumpkinhead glows while keeping
   * the default bounce, and helicopter hovers without glowing.
   */
  glow: boolean;
  /**
   * Only one value fits, so a species cannot have both spots and stripes. The names describe a
   * pattern, not a species: "panda" is also stated by penguin and robopanda, whereas redpanda
   * states "stripes".
   */
  markings: "none" | "spots" | "panda" | "shell" | "stripes" | "screen";
  /**
   * The motion for when nothing else is going on is one of these and never absent: there is no
   * "none", and an entry that says nothing gets "bounce".
   */
  idle: "bounce" | "hover" | "float" | "sway";
  /**
   * Unlike idle, this one may be "none", which is the default; shark is the entry that relies on
   * it. Code that reads it must therefore cope with a species that has no signature. Some values
   * assume a body part, such as "tailSwish" or "earWiggle", but the type does not check that the
   * part was stated.
   */
  signature:
    | "none"
    | "wave"
    | "stretch"
    | "dance"
    | "sparkle"
    | "spin"
    | "flamePuff"
    | "scan"
    | "tailSwish"
    | "shellSpin"
    | "earWiggle"
    | "oneLeg";
}

/**
 * The intersection makes two fields required and leaves the others optional: a field that is
 * required on either side stays required. An entry without family or personality, which have no
 * sensible default, thus fails to compile, and so does one with an unknown value for a trait.
 */
type StatedTraits = Pick<SpeciesTraits, "family" | "personality"> & Partial<SpeciesTraits>;

/** Completes what a species states with the ordinary traits. */
export function makeSpeciesTraits(stated: StatedTraits): SpeciesTraits {
  // The spread has to come last, because later properties win: placed first, it would be
  // overwritten by the defaults. For kid, eyeStyle "big" and signature "wave" replace two of the
  // 20 defaults, the other 18 stay, and family and personality are added, giving 22 fields. A key
  // present with the value undefined would still overwrite its default, so leave a trait out
  // rather than setting it to undefined. The result is a new object, and as the traits are all
  // plain values, it shares nothing with the entry.
  return {
    anatomy: "standard",
    hairstyle: "none",
    proportions: "standard",
    outfit: "none",
    power: "none",
    head: "round",
    ears: "none",
    earTone: "base",
    eyes: 2,
    eyeStyle: "dot",
    muzzle: false,
    beak: false,
    antenna: "none",
    tail: "none",
    horn: false,
    wings: false,
    glow: false,
    markings: "none",
    idle: "bounce",
    signature: "none",
    ...stated,
  };
}

/** What each species states of itself. */
// biome-ignore format: a few lines a species
const STATED: Record<string, StatedTraits> = {
  kid: { family: "HUMANS", personality: "Energetic", eyeStyle: "big", signature: "wave" },
  surfer: { family: "HUMANS", personality: "Chill", eyeStyle: "sleepy", signature: "stretch" },
  diver: { family: "HUMANS", personality: "Brave", head: "oval", eyeStyle: "big", signature: "wave" },
  marina: { family: "HUMANS", personality: "Confident", hairstyle: "long", head: "oval", eyeStyle: "big",
    signature: "wave" },
  pip: { family: "HUMANS", personality: "Adventurous", hairstyle: "pigtails", eyeStyle: "big",
    signature: "dance" },
  atlas: { family: "HUMANS", personality: "Resourceful", hairstyle: "swept", proportions: "adult",
    outfit: "explorer", head: "oval", signature: "stretch" },
  celeste: { family: "HUMANS", personality: "Bold", hairstyle: "ponytail", proportions: "adult",
    outfit: "sash", head: "oval", eyeStyle: "big", signature: "wave" },
  milo: { family: "HUMANS", personality: "Inventive", hairstyle: "messy", proportions: "school-age",
    outfit: "layered", eyeStyle: "big", signature: "dance" },
  marrowind: { family: "HUMANS", personality: "Daring", hairstyle: "curly", proportions: "adult",
    outfit: "pirate", eyeStyle: "big", signature: "wave" },
  astravale: { family: "HUMANS", personality: "Fearless", anatomy: "titan", hairstyle: "swept",
    proportions: "adult", outfit: "flight", power: "flight-strength", glow: true, idle: "hover",
    signature: "stretch" },
  latch: { family: "HUMANS", personality: "Agile", anatomy: "heroic", hairstyle: "messy",
    proportions: "adult", outfit: "acrobat", power: "wall-crawl", signature: "stretch" },
  voltessa: { family: "HUMANS", personality: "Electric", anatomy: "heroic", hairstyle: "ponytail",
    proportions: "adult", outfit: "storm", power: "lightning", eyeStyle: "big", glow: true,
    signature: "sparkle" },
  slipstream: { family: "HUMANS", personality: "Driven", anatomy: "heroic", hairstyle: "swept",
    proportions: "adult", outfit: "speedster", power: "speed", signature: "stretch" },
  prismara: { family: "HUMANS", personality: "Radiant", anatomy: "heroic", hairstyle: "long",
    proportions: "adult", outfit: "prism", power: "energy", eyeStyle: "big", glow: true, idle: "float",
    signature: "sparkle" },
  titanbloom: { family: "HUMANS", personality: "Steadfast", anatomy: "titan", hairstyle: "curly",
    proportions: "adult", outfit: "titan", power: "strength", markings: "spots", signature: "stretch" },
  mindweaver: { family: "HUMANS", personality: "Perceptive", anatomy: "heroic", hairstyle: "swept",
    proportions: "adult", outfit: "mystic", power: "telekinesis", glow: true, idle: "float",
    signature: "spin" },
  frostveil: { family: "HUMANS", personality: "Composed", anatomy: "heroic", hairstyle: "braided",
    proportions: "adult", outfit: "frost", power: "ice", glow: true, signature: "sparkle" },
  emberheart: { family: "HUMANS", personality: "Valiant", anatomy: "heroic", hairstyle: "windswept",
    proportions: "adult", outfit: "ember", power: "fire", glow: true, signature: "flamePuff" },
  umbraward: { family: "HUMANS", personality: "Protective", anatomy: "heroic", hairstyle: "long",
    proportions: "adult", outfit: "umbra", power: "force-field", eyeStyle: "big", signature: "scan" },
  nightrelay: { family: "HUMANS", personality: "Resolute", anatomy: "heroic", hairstyle: "curly",
    proportions: "adult", outfit: "shadow", power: "shadow", eyeStyle: "sleepy", signature: "spin" },
  fox: { family: "ANIMALS", personality: "Playful", anatomy: "quadruped", ears: "pointy", muzzle: true,
    tail: "fluffy", markings: "spots", signature: "tailSwish" },
  panda: { family: "ANIMALS", personality: "Calm", ears: "round", earTone: "dark", muzzle: true,
    markings: "panda", signature: "dance" },
  turtle: { family: "ANIMALS", personality: "Steady", anatomy: "turtle", head: "oval", eyeStyle: "big",
    markings: "shell", signature: "shellSpin" },
  bunny: { family: "ANIMALS", personality: "Jumpy", anatomy: "quadruped", ears: "long", earTone: "light",
    muzzle: true, tail: "fluffy", signature: "earWiggle" },
  cat: { family: "ANIMALS", personality: "Sneaky", anatomy: "quadruped", ears: "pointy", muzzle: true,
    tail: "thin", markings: "stripes", signature: "tailSwish" },
  frog: { family: "ANIMALS", personality: "Bouncy", anatomy: "frog", head: "oval", eyeStyle: "big",
    markings: "spots", signature: "stretch" },
  penguin: { family: "ANIMALS", personality: "Silly", anatomy: "bird", head: "oval", beak: true,
    markings: "panda", signature: "wave" },
  otter: { family: "ANIMALS", personality: "Curious", anatomy: "quadruped", ears: "tiny", muzzle: true,
    tail: "thin", signature: "stretch" },
  shark: { family: "ANIMALS", personality: "Bold", anatomy: "aquatic", head: "teardrop", ears: "fin",
    tail: "fin" },
  dolphin: { family: "ANIMALS", personality: "Graceful", anatomy: "aquatic", head: "teardrop", ears: "fin",
    eyeStyle: "big", tail: "fin", signature: "spin" },
  flamingo: { family: "ANIMALS", personality: "Fabulous", anatomy: "flamingo", head: "oval", beak: true,
    idle: "sway", signature: "oneLeg" },
  parrot: { family: "ANIMALS", personality: "Chatty", anatomy: "bird", beak: true, wings: true,
    markings: "stripes", signature: "wave" },
  toucan: { family: "ANIMALS", personality: "Loud", anatomy: "bird", head: "oval", beak: true, wings: true,
    signature: "wave" },
  gecko: { family: "ANIMALS", personality: "Sticky", anatomy: "quadruped", ears: "tiny", eyeStyle: "big",
    tail: "thin", markings: "spots", signature: "tailSwish" },
  monkey: { family: "ANIMALS", personality: "Cheeky", anatomy: "primate", ears: "round", earTone: "light",
    muzzle: true, tail: "thin", signature: "dance" },
  crab: { family: "ANIMALS", personality: "Grumpy", anatomy: "crab", head: "oval", eyeStyle: "big",
    signature: "dance" },
  dog: { family: "ANIMALS", personality: "Loyal", anatomy: "quadruped", ears: "long", earTone: "light",
    muzzle: true, tail: "fluffy", signature: "tailSwish" },
  bear: { family: "ANIMALS", personality: "Cozy", anatomy: "bear", ears: "round", muzzle: true,
    signature: "dance" },
  koala: { family: "ANIMALS", personality: "Sleepy", anatomy: "bear", ears: "round", earTone: "light",
    eyeStyle: "sleepy", muzzle: true, signature: "stretch" },
  axolotl: { family: "ANIMALS", personality: "Smiley", anatomy: "amphibian", head: "oval", ears: "tuft",
    eyeStyle: "big", tail: "fin", markings: "spots", signature: "wave" },
  redpanda: { family: "ANIMALS", personality: "Zippy", anatomy: "quadruped", ears: "round", muzzle: true,
    tail: "fluffy", markings: "stripes", signature: "tailSwish" },
  sloth: { family: "ANIMALS", personality: "Slow", anatomy: "primate", ears: "tiny", eyeStyle: "sleepy",
    muzzle: true, idle: "sway", signature: "stretch" },
  capybara: { family: "ANIMALS", personality: "Chill", anatomy: "quadruped", head: "oval", ears: "tiny",
    eyeStyle: "sleepy", muzzle: true, signature: "stretch" },
  hippo: { family: "ANIMALS", personality: "Splashy", anatomy: "quadruped", head: "oval", ears: "tiny",
    muzzle: true, signature: "stretch" },
  lion: { family: "ANIMALS", personality: "Brave", anatomy: "quadruped", ears: "round", muzzle: true,
    tail: "thin", signature: "tailSwish" },
  elephant: { family: "ANIMALS", personality: "Gentle", anatomy: "quadruped", signature: "stretch" },
  giraffe: { family: "ANIMALS", personality: "Lofty", anatomy: "quadruped", ears: "pointy", muzzle: true,
    tail: "thin", signature: "stretch" },
  zebra: { family: "ANIMALS", personality: "Dashing", anatomy: "horse", ears: "pointy", muzzle: true,
    tail: "thin", markings: "stripes", signature: "tailSwish" },
  pig: { family: "ANIMALS", personality: "Happy", anatomy: "quadruped", ears: "pointy", earTone: "light",
    signature: "dance" },
  chick: { family: "ANIMALS", personality: "Peppy", anatomy: "bird", beak: true, wings: true,
    signature: "wave" },
  duck: { family: "ANIMALS", personality: "Quacky", anatomy: "bird", beak: true, wings: true,
    signature: "wave" },
  whale: { family: "ANIMALS", personality: "Mighty", anatomy: "aquatic", head: "teardrop", tail: "fin",
    signature: "spin" },
  crocodile: { family: "ANIMALS", personality: "Snappy", anatomy: "quadruped", tail: "thin",
    signature: "tailSwish" },
  mouse: { family: "ANIMALS", personality: "Curious", anatomy: "quadruped", ears: "round", muzzle: true,
    tail: "thin", signature: "earWiggle" },
  hamster: { family: "ANIMALS", personality: "Cuddly", anatomy: "quadruped", ears: "round", earTone: "light",
    muzzle: true, signature: "dance" },
  seal: { family: "ANIMALS", personality: "Splashy", anatomy: "aquatic", head: "oval", eyeStyle: "big",
    muzzle: true, tail: "fin", signature: "wave" },
  tiger: { family: "ANIMALS", personality: "Fearless", anatomy: "tiger", ears: "round", muzzle: true,
    tail: "thin", markings: "stripes", signature: "tailSwish" },
  gorilla: { family: "ANIMALS", personality: "Mighty", anatomy: "gorilla", ears: "round", muzzle: true,
    signature: "dance" },
  rhino: { family: "ANIMALS", personality: "Unshakable", anatomy: "rhino", muzzle: true, horn: true,
    signature: "stretch" },
  raccoon: { family: "ANIMALS", personality: "Clever", anatomy: "raccoon", ears: "pointy", muzzle: true,
    tail: "fluffy", signature: "tailSwish" },
  squirrel: { family: "ANIMALS", personality: "Quick", anatomy: "squirrel", ears: "round", muzzle: true,
    tail: "fluffy", signature: "tailSwish" },
  hedgehog: { family: "ANIMALS", personality: "Spiky", anatomy: "hedgehog", ears: "tiny", muzzle: true,
    signature: "spin" },
  peacock: { family: "ANIMALS", personality: "Proud", anatomy: "peacock", beak: true, wings: true,
    signature: "dance" },
  owl: { family: "ANIMALS", personality: "Wise", anatomy: "owl", eyeStyle: "big", beak: true, wings: true,
    idle: "sway", signature: "wave" },
  dinosaur: { family: "ANIMALS", personality: "Prehistoric", anatomy: "dinosaur", tail: "thin",
    markings: "spots", signature: "stretch" },
  trex: { family: "ANIMALS", personality: "Mighty", anatomy: "dinosaur", eyeStyle: "big", tail: "thin",
    markings: "stripes", signature: "stretch" },
  octopus: { family: "ANIMALS", personality: "Clever", eyeStyle: "big", markings: "spots", idle: "sway",
    signature: "dance" },
  bot: { family: "ROBOTS", personality: "Curious", head: "square", eyeStyle: "led", antenna: "ball",
    markings: "screen", signature: "scan" },
  beachbot: { family: "ROBOTS", personality: "Excited", head: "square", eyeStyle: "led", antenna: "ball",
    markings: "screen", signature: "scan" },
  robobee: { family: "ROBOTS", personality: "Buzzy", head: "square", eyeStyle: "led", antenna: "bee",
    wings: true, markings: "stripes", idle: "hover", signature: "scan" },
  robopanda: { family: "ROBOTS", personality: "Gentle", head: "square", ears: "round", earTone: "dark",
    eyeStyle: "led", markings: "panda", signature: "dance" },
  neonbot: { family: "ROBOTS", personality: "Flashy", head: "square", eyeStyle: "led", antenna: "ball",
    glow: true, markings: "screen", signature: "scan" },
  aquabot: { family: "ROBOTS", personality: "Splashy", head: "square", ears: "fin", eyeStyle: "led",
    markings: "screen", signature: "scan" },
  spacebot: { family: "ROBOTS", personality: "Dreamy", head: "square", eyeStyle: "led", antenna: "ball",
    glow: true, markings: "screen", idle: "hover", signature: "scan" },
  jellybot: { family: "ROBOTS", personality: "Wobbly", eyeStyle: "led", antenna: "jelly", glow: true,
    idle: "float", signature: "spin" },
  gardenbot: { family: "ROBOTS", personality: "Green-thumbed", head: "square", eyeStyle: "led",
    antenna: "ball", markings: "screen", signature: "scan" },
  galaxybot: { family: "ROBOTS", personality: "Starry", head: "square", eyeStyle: "led", antenna: "ball",
    glow: true, markings: "screen", idle: "hover", signature: "scan" },
  magicbot: { family: "ROBOTS", personality: "Enchanted", head: "square", eyeStyle: "led", antenna: "jelly",
    glow: true, markings: "screen", signature: "sparkle" },
  rocketbot: { family: "ROBOTS", personality: "Zoomy", head: "square", ears: "fin", eyeStyle: "led",
    markings: "stripes", idle: "hover", signature: "scan" },
  pixelbot: { family: "ROBOTS", personality: "Retro", head: "square", eyeStyle: "led", antenna: "ball",
    markings: "screen", signature: "dance" },
  greenalien: { family: "ALIENS", personality: "Confused", anatomy: "alien", head: "teardrop",
    eyeStyle: "big", antenna: "ball", idle: "float", signature: "spin" },
  threeeye: { family: "ALIENS", personality: "Watchful", anatomy: "alien", head: "teardrop", eyes: 3,
    eyeStyle: "big", idle: "float", signature: "spin" },
  slime: { family: "ALIENS", personality: "Squishy", anatomy: "slime", head: "oval", eyeStyle: "big",
    glow: true, idle: "float", signature: "stretch" },
  spacecat: { family: "ALIENS", personality: "Cosmic", anatomy: "spacecat", ears: "pointy", muzzle: true,
    tail: "thin", glow: true, idle: "hover", signature: "spin" },
  glowalien: { family: "ALIENS", personality: "Beaming", anatomy: "alien", head: "teardrop", eyes: 1,
    eyeStyle: "big", antenna: "jelly", glow: true, idle: "float", signature: "sparkle" },
  purplepop: { family: "ALIENS", personality: "Bubbly", anatomy: "alien", head: "teardrop", eyeStyle: "big",
    antenna: "jelly", glow: true, idle: "float", signature: "spin" },
  cosmo: { family: "ALIENS", personality: "Explorer", anatomy: "alien", head: "oval", eyeStyle: "big",
    antenna: "ball", idle: "hover", signature: "wave" },
  starhead: { family: "ALIENS", personality: "Shiny", anatomy: "alien", eyeStyle: "big", horn: true,
    glow: true, idle: "float", signature: "sparkle" },
  moonie: { family: "ALIENS", personality: "Dreamy", anatomy: "alien", eyeStyle: "sleepy", glow: true,
    idle: "float", signature: "stretch" },
  cosmicblob: { family: "ALIENS", personality: "Wobbly", anatomy: "slime", head: "oval", eyes: 3,
    eyeStyle: "big", glow: true, idle: "float", signature: "spin" },
  kiterowan: { family: "MAGICAL", personality: "Free-spirited", hairstyle: "windswept",
    proportions: "school-age", outfit: "windrunner", power: "wind", eyeStyle: "big", wings: true,
    idle: "hover", signature: "dance" },
  fairy: { family: "MAGICAL", personality: "Sparkly", eyeStyle: "big", wings: true, glow: true,
    idle: "hover", signature: "sparkle" },
  magicfox: { family: "MAGICAL", personality: "Mysterious", ears: "pointy", muzzle: true, tail: "fluffy",
    glow: true, signature: "tailSwish" },
  dragonling: { family: "MAGICAL", personality: "Fiery", anatomy: "dragon", ears: "fin", eyeStyle: "big",
    tail: "thin", horn: true, wings: true, signature: "flamePuff" },
  unicorn: { family: "MAGICAL", personality: "Regal", anatomy: "horse", ears: "pointy", muzzle: true,
    tail: "fluffy", horn: true, glow: true, signature: "sparkle" },
  mushroom: { family: "MAGICAL", personality: "Shy", head: "oval", ears: "tiny", eyeStyle: "sleepy",
    glow: true, markings: "spots", signature: "stretch" },
  starling: { family: "MAGICAL", personality: "Twinkly", eyeStyle: "big", antenna: "jelly", glow: true,
    idle: "float", signature: "sparkle" },
  cloudy: { family: "MAGICAL", personality: "Sleepy", head: "oval", eyeStyle: "sleepy", glow: true,
    idle: "float", signature: "stretch" },
  pumpkinhead: { family: "MAGICAL", personality: "Spooky", eyeStyle: "big", glow: true, signature: "dance" },
  ghost: { family: "MAGICAL", personality: "Boo!", eyeStyle: "big", glow: true, idle: "float",
    signature: "spin" },
  crystalcreature: { family: "MAGICAL", personality: "Shimmery", head: "teardrop", eyeStyle: "big",
    horn: true, glow: true, signature: "sparkle" },
  forestspirit: { family: "MAGICAL", personality: "Wise", head: "oval", ears: "tuft", eyeStyle: "big",
    glow: true, idle: "float", signature: "sparkle" },
  magicalbunny: { family: "MAGICAL", personality: "Charmed", ears: "long", earTone: "light", muzzle: true,
    tail: "fluffy", glow: true, signature: "earWiggle" },
  helicopter: { family: "VEHICLES", personality: "Breezy", anatomy: "object", eyeStyle: "big", idle: "hover",
    signature: "spin" },
  car: { family: "VEHICLES", personality: "Zippy", anatomy: "object", eyeStyle: "big", signature: "dance" },
  plane: { family: "VEHICLES", personality: "Soaring", anatomy: "object", eyeStyle: "big", idle: "hover",
    signature: "spin" },
  bus: { family: "VEHICLES", personality: "Friendly", anatomy: "object", eyeStyle: "big",
    signature: "dance" },
  train: { family: "VEHICLES", personality: "Puffy", anatomy: "object", eyeStyle: "big", signature: "dance" },
  rocket: { family: "VEHICLES", personality: "Daring", anatomy: "object", eyeStyle: "big", idle: "hover",
    signature: "spin" },
  ufo: { family: "VEHICLES", personality: "Curious", anatomy: "object", eyeStyle: "big", idle: "hover",
    signature: "spin" },
  scooter: { family: "VEHICLES", personality: "Nippy", anatomy: "object", eyeStyle: "big",
    signature: "dance" },
  tractor: { family: "VEHICLES", personality: "Sturdy", anatomy: "object", eyeStyle: "big",
    signature: "dance" },
  donut: { family: "SNACKS", personality: "Sweet", anatomy: "object", eyeStyle: "big", signature: "wave" },
  pizza: { family: "SNACKS", personality: "Cheesy", anatomy: "object", eyeStyle: "big", signature: "dance" },
  icecream: { family: "SNACKS", personality: "Cool", anatomy: "object", eyeStyle: "big", signature: "wave" },
  cupcake: { family: "SNACKS", personality: "Cheerful", anatomy: "object", eyeStyle: "big",
    signature: "dance" },
  burger: { family: "SNACKS", personality: "Hearty", anatomy: "object", eyeStyle: "big", signature: "wave" },
  cookie: { family: "SNACKS", personality: "Crunchy", anatomy: "object", eyeStyle: "big", signature: "spin" },
  chocolate: { family: "SNACKS", personality: "Rich", anatomy: "object", eyeStyle: "big", signature: "wave" },
  lollipop: { family: "SNACKS", personality: "Swirly", anatomy: "object", eyeStyle: "big",
    signature: "spin" },
  watermelon: { family: "SNACKS", personality: "Juicy", anatomy: "object", eyeStyle: "big",
    signature: "dance" },
  banana: { family: "SNACKS", personality: "Bouncy", anatomy: "object", eyeStyle: "big", signature: "dance" },
};

/**
 * Completes each entry once, at load, so repeated lookups of a key give the identical object.
 * ReadonlyMap bars set and delete at compile time only, and the records' fields are not readonly:
 * treat a record as shared and copy it before changing a trait, or the change shows up for every
 * user of that species. Iteration follows the order of the table, from kid to banana, so moving an
 * entry changes the order seen by anyone listing the Map.
 */
export const SPECIES: ReadonlyMap<string, SpeciesTraits> = new Map(
  Object.entries(STATED).map(([key, stated]) => [key, makeSpeciesTraits(stated)]),
);

/**
 * The "!" only quiets the compiler and checks nothing at run time. The table must keep its "kid"
 * entry: if it were renamed or removed, this would be undefined, and speciesTraitsFor would hand
 * undefined to callers whose types promise a record.
 */
const KID = SPECIES.get("kid")!;

/** The species' record, or the very record of "kid" for an unknown key. */
export function speciesTraitsFor(species: string): SpeciesTraits {
  // Looking up in a Map rather than indexing an object means that inherited names miss as they
  // should: "constructor" finds nothing and yields the kid record. The caller cannot tell a
  // fallback from a real "kid" by the result; where that matters, ask SPECIES.has first.
  return SPECIES.get(species) ?? KID;
}
