/*
 * Holds the playable characters as fixed data and answers questions about them. The list is built
 * once, when the module loads: makeCharacter has abilityOf turn the power of a species into text,
 * so the species traits must be ready by then. An index by id is made from the finished list, and
 * characterById and the accent lookup go through it. Family and personality are not stored on a
 * character but read from its species at each call. Equipping takes a player's save and returns
 * either that same save or a changed copy.
 */
import { CUSTOM_COLOR_ID } from "../../core/color";
import type { ItemRarity, PlayerSave } from "../types";
import { type CharacterFamily, speciesTraitsFor } from "./species";

/**
 * One entry of the catalogue. All of it is stated in the list except ability, which makeCharacter
 * derives from the species. Family and personality are missing on purpose of structure: they
 * belong to the species, and characterFamily and characterPersonality fetch them.
 */
export interface CharacterDef {
  /**
   * The key that saves keep in equipped.character, and that HERO_IDS and the index by id use. It
   * has to be unique, as a later duplicate would replace the earlier one in the index. After a
   * renaming, saves with the old id would be treated as wearing the first character.
   */
  id: string;
  /**
   * Need not follow the id: "robo" is named Beach Bot. The catalogue test demands that no name
   * occurs twice.
   */
  name: string;
  /**
   * Key of the species traits. It often equals the id, but not always: "astra-vale" has
   * "astravale", "sunny" has "kid" and "robo" has "beachbot". An unknown key raises no error but
   * yields the kid's traits, so a misspelling would show up as a wrong ability, family and
   * personality.
   */
  species: string;
  /**
   * Stated apart from the price, and nothing here ties the two together. The catalogue test does:
   * a RARE character, for instance, has to cost 4400 to 4580, while the heroes and the free Sunny
   * are left out of that check.
   */
  rarity: ItemRarity;
  /** Coins, or diamonds for a hero; 0 is owned by everyone. */
  price: number;
  /** The player's body and land colour once the character is worn. */
  accent: string;
  /** English names of its powers. */
  ability: string;
  /** One English line about it. */
  blurb: string;
}

/** Sold for diamonds. */
export const HERO_IDS: readonly string[] = [
  "astra-vale",
  "latch",
  "voltessa",
  "slipstream",
  "prismara",
  "titan-bloom",
  "mindweaver",
  "frostveil",
  "emberheart",
  "umbra-ward",
  "night-relay",
];

/**
 * Turns the power of a species into the text that the character shows. Three powers have a wording
 * of their own, and the others are spelled out from their key. A new power therefore needs a line
 * here only if its key, with spaces for hyphens, does not read well as English.
 */
function abilityOf(species: string): string {
  const { power } = speciesTraitsFor(species);
  // Has to be caught before the general rule, which would turn it into "None". The kid is such a
  // species, so Sunny gets "Island Dash", and so does a character with an unknown species, since
  // that falls back to the kid.
  if (power === "none") return "Island Dash";
  // This key and the next stand for several abilities at once, listed with a middle dot between
  // them. The general rule would give just "Flight Strength" and "Wall Crawl". Astra Vale's
  // species is one that gets this text.
  if (power === "flight-strength") return "Flight \u00b7 Super Strength \u00b7 Super Durability";
  if (power === "wall-crawl") return "Wall-Crawling \u00b7 Extreme Agility \u00b7 Acrobatics";
  // Hyphens become spaces, and then the first letter of each word is raised: "force-field" would
  // turn into "force field" and then "Force Field", and Kite Rowan's "wind" into "Wind". Both
  // steps replace every match, so keys of three or more words work as well.
  return power.replaceAll("-", " ").replace(/\b[a-z]/g, (letter) => letter.toUpperCase());
}

/**
 * Builds an entry from its plain values and adds the ability. Five of the seven parameters are
 * strings, so the compiler does not notice when two of them are swapped, such as id and species.
 * Nothing is checked here either: unique ids, known species and price bands are left to the
 * catalogue test.
 */
export function makeCharacter(
  id: string,
  name: string,
  species: string,
  rarity: ItemRarity,
  price: number,
  accent: string,
  blurb: string,
): CharacterDef {
  // The ability is worked out once and kept as text, unlike family and personality. A change to
  // the species' power after this point would not reach the character.
  return { id, name, species, rarity, price, accent, ability: abilityOf(species), blurb };
}

/** The first one stands in for an unknown id. */
// biome-ignore format: one line a character
export const CHARACTERS: readonly CharacterDef[] = [
  makeCharacter("sunny", "Sunny", "kid", "COMMON", 0, "#ffd93d", "First on the beach, last to leave it."),
  makeCharacter("surfer", "Surfer", "surfer", "RARE", 4400, "#ff9440", "Never met a wave it couldn't befriend."),
  makeCharacter("diver", "Diver", "diver", "EPIC", 5120, "#e3ec2f", "Knows every reef by its first name."),
  makeCharacter("marina", "Marina", "marina", "EPIC", 5128, "#ff7d72", "Captain of a very small harbor."),
  makeCharacter("pip", "Pip", "pip", "RARE", 4404, "#1fdb7d", "Small boots, huge adventures."),
  makeCharacter("atlas", "Atlas", "atlas", "EPIC", 5136, "#f0ab3a", "Draws the map while running across it."),
  makeCharacter("celeste", "Celeste", "celeste", "EPIC", 5144, "#c67bff", "Follows the brightest star, always."),
  makeCharacter("milo", "Milo", "milo", "RARE", 4410, "#5c8dff", "Builds it first, asks what it does later."),
  makeCharacter("marrowind", "Marrowind", "marrowind", "LEGENDARY", 6400, "#ee4a52", "A pirate with the wind on every side."),
  makeCharacter("astra-vale", "Astra Vale", "astravale", "MYTHIC", 100, "#ff4d97", "Lifts an island before breakfast."),
  makeCharacter("latch", "Latch", "latch", "LEGENDARY", 100, "#f5303f", "Walls are just floors standing up."),
  makeCharacter("voltessa", "Voltessa", "voltessa", "MYTHIC", 100, "#fff03a", "Arrives with the flash, not the thunder."),
  makeCharacter("slipstream", "Slipstream", "slipstream", "LEGENDARY", 100, "#ff7424", "Already gone when you say go."),
  makeCharacter("prismara", "Prismara", "prismara", "MYTHIC", 100, "#ff82f2", "Bends light into a road."),
  makeCharacter("titan-bloom", "Titan Bloom", "titanbloom", "LEGENDARY", 100, "#12c95f", "Gentle as a garden, strong as a mountain."),
  makeCharacter("mindweaver", "Mindweaver", "mindweaver", "MYTHIC", 100, "#9159ff", "Moves mountains without lifting a hand."),
  makeCharacter("frostveil", "Frostveil", "frostveil", "LEGENDARY", 100, "#9aa6ff", "Stays cool when the race heats up."),
  makeCharacter("emberheart", "Emberheart", "emberheart", "LEGENDARY", 100, "#ff5a26", "The warmest hero you will ever meet."),
  makeCharacter("umbra-ward", "Umbra Ward", "umbraward", "MYTHIC", 100, "#7562ff", "Stands between you and the storm."),
  makeCharacter("night-relay", "Night Relay", "nightrelay", "MYTHIC", 100, "#4a6bff", "Runs the last lap after dark."),
  makeCharacter("fox", "Fox", "fox", "RARE", 4414, "#ff8a36", "Zigzags home with a grin."),
  makeCharacter("panda", "Panda", "panda", "RARE", 4418, "#cfe56e", "Chews bamboo, then claims the forest."),
  makeCharacter("bunny", "Bunny", "bunny", "COMMON", 4180, "#ffb5dc", "Two hops ahead of everyone."),
  makeCharacter("cat", "Cat", "cat", "COMMON", 4194, "#ffb968", "Lands on its feet, on your land."),
  makeCharacter("turtle", "Turtle", "turtle", "RARE", 4424, "#38c46c", "Slow is smooth, smooth is a bigger island."),
  makeCharacter("frog", "Frog", "frog", "COMMON", 4196, "#a4ea1f", "Leaps first, ribbits later."),
  makeCharacter("penguin", "Penguin", "penguin", "RARE", 4428, "#5a7aff", "Slides into every corner."),
  makeCharacter("otter", "Otter", "otter", "EPIC", 5152, "#f0a468", "Keeps a lucky pebble in its pocket."),
  makeCharacter("shark", "Shark", "shark", "EPIC", 5160, "#7f92ff", "All teeth and a very big heart."),
  makeCharacter("dolphin", "Dolphin", "dolphin", "EPIC", 5168, "#8f9dff", "Turns every run into a dance."),
  makeCharacter("gecko", "Gecko", "gecko", "RARE", 4434, "#cfe81c", "Sticks to the plan, and to the ceiling."),
  makeCharacter("monkey", "Monkey", "monkey", "RARE", 4438, "#f2993e", "Borrowed your banana. And your border."),
  makeCharacter("crab", "Crab", "crab", "COMMON", 4198, "#ff5b49", "Walks sideways, wins straight."),
  makeCharacter("parrot", "Parrot", "parrot", "EPIC", 5176, "#ff4163", "Repeats every victory twice."),
  makeCharacter("toucan", "Toucan", "toucan", "EPIC", 5184, "#ffa81f", "You hear it long before you see it."),
  makeCharacter("flamingo", "Flamingo", "flamingo", "LEGENDARY", 6415, "#ff87ba", "Wins standing on one leg."),
  makeCharacter("tiger", "Tiger", "tiger", "EPIC", 5190, "#ff9a2b", "Stripes on the move."),
  makeCharacter("gorilla", "Gorilla", "gorilla", "EPIC", 5198, "#9a89ea", "Drums first, hugs after."),
  makeCharacter("rhino", "Rhino", "rhino", "LEGENDARY", 6430, "#b0a3ee", "Nothing stops it, not even the shore."),
  makeCharacter("raccoon", "Raccoon", "raccoon", "RARE", 4442, "#c0a4f5", "Finds treasure in every corner."),
  makeCharacter("squirrel", "Squirrel", "squirrel", "RARE", 4448, "#ea8142", "Buries coins and forgets where."),
  makeCharacter("hedgehog", "Hedgehog", "hedgehog", "RARE", 4452, "#f5b47a", "Soft inside, pointy at the borders."),
  makeCharacter("peacock", "Peacock", "peacock", "LEGENDARY", 6445, "#3370ff", "Makes an entrance out of every step."),
  makeCharacter("owl", "Owl", "owl", "EPIC", 5206, "#c48dff", "Has seen your next move already."),
  makeCharacter("dinosaur", "Dinosaur", "dinosaur", "LEGENDARY", 6460, "#3ccb86", "Ruled the world once. Wants it back."),
  makeCharacter("trex", "T-Rex", "trex", "LEGENDARY", 6480, "#b2d52a", "Tiny arms, giant territory."),
  makeCharacter("octopus", "Octopus", "octopus", "EPIC", 5214, "#d45fff", "Draws eight lines at once."),
  makeCharacter("pumpkinhead", "Pumpkinhead", "pumpkinhead", "LEGENDARY", 6495, "#ff8516", "Grins in the dark all year round."),
  makeCharacter("ghost", "Ghost", "ghost", "EPIC", 5222, "#cbbaff", "Only wants to play. Boo!"),
  makeCharacter("robo", "Beach Bot", "beachbot", "RARE", 4456, "#ffa14a", "Programmed for sun, sand and fun."),
  makeCharacter("robobee", "Robo Bee", "robobee", "EPIC", 5230, "#ffcb0f", "Buzzes on batteries and honey."),
  makeCharacter("robopanda", "Robo Panda", "robopanda", "EPIC", 5238, "#cda6ff", "Recharges on bamboo power."),
  makeCharacter("aquabot", "Aqua Bot", "aquabot", "RARE", 4462, "#4d7cff", "Waterproof and proud of it."),
  makeCharacter("jellybot", "Jelly Bot", "jellybot", "EPIC", 5246, "#ff8fe2", "Wobbles in seven directions."),
  makeCharacter("spacebot", "Space Bot", "spacebot", "LEGENDARY", 6510, "#8273ff", "Dreams in zeros, ones and stars."),
  makeCharacter("neonbot", "Neon Bot", "neonbot", "LEGENDARY", 6525, "#3cff85", "Brighter than the whole arcade."),
  makeCharacter("greenalien", "Green Alien", "greenalien", "RARE", 4466, "#92f01f", "Came for the map, stayed for the snacks."),
  makeCharacter("threeeye", "Three-Eye", "threeeye", "EPIC", 5254, "#dbe94a", "One eye on you, two on the prize."),
  makeCharacter("slime", "Slime", "slime", "RARE", 4472, "#45eb98", "Leaves a trail. Sorry about that."),
  makeCharacter("spacecat", "Space Cat", "spacecat", "LEGENDARY", 6540, "#ff7dd3", "Chases comets and red dots."),
  makeCharacter("glowalien", "Glow Alien", "glowalien", "MYTHIC", 7700, "#a8ff3d", "Never needs a night light."),
  makeCharacter("kite-rowan", "Kite Rowan", "kiterowan", "EPIC", 5262, "#ff7a4e", "Goes wherever the breeze is going."),
  makeCharacter("mushroom", "Mushroom", "mushroom", "RARE", 4476, "#ff6262", "Pops up after the rain."),
  makeCharacter("cloudy", "Cloudy", "cloudy", "RARE", 4480, "#ffcfa6", "Naps on the wind."),
  makeCharacter("fairy", "Fairy", "fairy", "EPIC", 5270, "#ff9fe8", "Every step leaves a sparkle."),
  makeCharacter("magicfox", "Magic Fox", "magicfox", "LEGENDARY", 6555, "#aa6dff", "Nobody has ever counted its tails."),
  makeCharacter("dragonling", "Dragonling", "dragonling", "LEGENDARY", 6570, "#ff503e", "Small flame, big plans."),
  makeCharacter("starling", "Starling", "starling", "MYTHIC", 7850, "#ffea7c", "A wish that learned to walk."),
  makeCharacter("unicorn", "Unicorn", "unicorn", "MYTHIC", 8100, "#ff93d2", "Rainbows follow it home."),
  makeCharacter("helicopter", "Helicopter", "helicopter", "EPIC", 5278, "#ff6059", "Takes the short way: up."),
  makeCharacter("car", "Race Car", "car", "RARE", 4486, "#ff4040", "Brakes are for other people."),
  makeCharacter("plane", "Plane", "plane", "EPIC", 5286, "#6f8fff", "Window seats for everyone."),
  makeCharacter("bus", "Bus", "bus", "RARE", 4490, "#ffc31e", "Next stop: your territory!"),
  makeCharacter("train", "Train", "train", "EPIC", 5294, "#18c78a", "Lays its own tracks."),
  makeCharacter("rocket", "Rocket", "rocket", "LEGENDARY", 6590, "#ff62a5", "Counts down, never back."),
  makeCharacter("ufo", "UFO", "ufo", "LEGENDARY", 6605, "#bdf53a", "Parks wherever it likes."),
  makeCharacter("scooter", "Scooter", "scooter", "COMMON", 4200, "#ff8daa", "Squeezes through every gap."),
  makeCharacter("tractor", "Tractor", "tractor", "RARE", 4494, "#e8562f", "Plows the neatest borders."),
  makeCharacter("donut", "Donut", "donut", "RARE", 4500, "#ff7dc2", "Goes round and round, and wins."),
  makeCharacter("pizza", "Pizza", "pizza", "RARE", 4504, "#ffb440", "Takes the biggest slice."),
  makeCharacter("icecream", "Ice Cream", "icecream", "EPIC", 5302, "#ffb3c6", "Melts hearts, not points."),
  makeCharacter("cupcake", "Cupcake", "cupcake", "RARE", 4508, "#ff9ad0", "Every round is a birthday."),
  makeCharacter("burger", "Burger", "burger", "RARE", 4514, "#ffae55", "Stacked and ready."),
  makeCharacter("cookie", "Cookie", "cookie", "COMMON", 4202, "#f5ad5c", "Crumbles for nobody."),
  makeCharacter("chocolate", "Chocolate", "chocolate", "RARE", 4518, "#f2384f", "Smooth moves, rich rewards."),
  makeCharacter("lollipop", "Lollipop", "lollipop", "EPIC", 5310, "#ff5291", "Swirls until you are dizzy."),
  makeCharacter("watermelon", "Watermelon", "watermelon", "COMMON", 4204, "#ff6572", "Spits seeds at the finish line."),
  makeCharacter("banana", "Banana", "banana", "COMMON", 4206, "#ffe336", "Slippery on purpose."),
  makeCharacter("dog", "Dog", "dog", "COMMON", 4208, "#f7bd6f", "Fetches land and brings it back."),
  makeCharacter("bear", "Bear", "bear", "RARE", 4524, "#ee9246", "Hibernates between rounds."),
  makeCharacter("koala", "Koala", "koala", "RARE", 4528, "#b8b0f4", "Five more minutes, then victory."),
  makeCharacter("axolotl", "Axolotl", "axolotl", "EPIC", 5316, "#ffa3ca", "Smiles at everyone, even rivals."),
  makeCharacter("redpanda", "Red Panda", "redpanda", "EPIC", 5324, "#f0683f", "Fluffy tail, full speed."),
  makeCharacter("sloth", "Sloth", "sloth", "RARE", 4532, "#f2c877", "Will win. Eventually."),
  makeCharacter("capybara", "Capybara", "capybara", "RARE", 4538, "#efb08c", "Friends with the whole island."),
  makeCharacter("hippo", "Hippo", "hippo", "RARE", 4542, "#bf93ee", "Makes a splash wherever it lands."),
  makeCharacter("lion", "Lion", "lion", "EPIC", 5332, "#ffc144", "The mane event."),
  makeCharacter("elephant", "Elephant", "elephant", "EPIC", 5340, "#a9a4f5", "Never forgets a border."),
  makeCharacter("giraffe", "Giraffe", "giraffe", "RARE", 4546, "#ffd163", "Sees the finish line first."),
  makeCharacter("zebra", "Zebra", "zebra", "RARE", 4552, "#ff74b4", "Dashes in style, stripes included."),
  makeCharacter("crocodile", "Crocodile", "crocodile", "RARE", 4556, "#2ed04a", "Smiles with all its teeth."),
  makeCharacter("whale", "Whale", "whale", "RARE", 4562, "#6170ff", "Big waves, gentle soul."),
  makeCharacter("pig", "Pig", "pig", "COMMON", 4210, "#ffa3b4", "Mud is a lifestyle."),
  makeCharacter("chick", "Chick", "chick", "COMMON", 4212, "#ffe650", "Fresh out of the egg and unstoppable."),
  makeCharacter("duck", "Duck", "duck", "COMMON", 4214, "#ffd42b", "Quacks the code every time."),
  makeCharacter("mouse", "Mouse", "mouse", "COMMON", 4216, "#f6adcc", "Steals the cheese and the corner."),
  makeCharacter("hamster", "Hamster", "hamster", "COMMON", 4218, "#ffc67e", "Trained on the wheel all winter."),
  makeCharacter("seal", "Seal", "seal", "RARE", 4566, "#aca5ff", "Applauds its own captures."),
  makeCharacter("gardenbot", "Garden Bot", "gardenbot", "RARE", 4570, "#b6e04a", "Waters the flowers between runs."),
  makeCharacter("galaxybot", "Galaxy Bot", "galaxybot", "LEGENDARY", 6620, "#9f52ff", "Carries a small universe inside."),
  makeCharacter("magicbot", "Magic Bot", "magicbot", "EPIC", 5348, "#ea73ff", "Half circuits, half spells."),
  makeCharacter("rocketbot", "Rocket Bot", "rocketbot", "EPIC", 5356, "#ff5354", "Boosters on, manners off."),
  makeCharacter("pixelbot", "Pixel Bot", "pixelbot", "COMMON", 4220, "#c4ee2a", "Straight from the good old arcade."),
  makeCharacter("purplepop", "Purple Pop", "purplepop", "RARE", 4576, "#b85fff", "Pops, fizzes and bounces back."),
  makeCharacter("cosmo", "Cosmo", "cosmo", "EPIC", 5364, "#ff955f", "First one off every spaceship."),
  makeCharacter("starhead", "Starhead", "starhead", "LEGENDARY", 6635, "#ffd84d", "Shines even when it loses."),
  makeCharacter("moonie", "Moonie", "moonie", "RARE", 4580, "#bcb4ff", "Sleeps by day, glows by night."),
  makeCharacter("cosmicblob", "Cosmic Blob", "cosmicblob", "EPIC", 5372, "#f562c4", "Nobody knows which way it faces."),
  makeCharacter("crystalcreature", "Crystal Creature", "crystalcreature", "LEGENDARY", 6650, "#dc91ff", "Grew in a cave, glitters in the sun."),
  makeCharacter("forestspirit", "Forest Spirit", "forestspirit", "MYTHIC", 7950, "#3ee08f", "The trees whisper its name."),
  makeCharacter("magicalbunny", "Magical Bunny", "magicalbunny", "EPIC", 5380, "#ffacf1", "Jumps out of its own hat."),
];

/**
 * Has to stay below CHARACTERS, because it is filled from the finished list while the module
 * loads. It holds the same objects as the list, not copies. Being a Map, it finds nothing for
 * names that plain objects inherit, such as "constructor", so those ids reach the fallback too.
 */
const CHARACTERS_BY_ID = new Map(CHARACTERS.map((character) => [character.id, character]));

/**
 * Gives a character for any string, so callers can read its fields without a check. The price is
 * that an unknown id looks just like Sunny; a caller who needs to tell them apart has to compare
 * the returned id with the one it asked for.
 */
export function characterById(id: string): CharacterDef {
  // The fallback goes by position and not by id, so putting another character at the head of the
  // list would change what unknown ids turn into, along with their accent.
  return CHARACTERS_BY_ID.get(id) ?? CHARACTERS[0];
}

/**
 * Goes by the list of ids alone. Rarity does not decide it: Latch is LEGENDARY and a hero, while
 * Unicorn is MYTHIC and none. A new hero therefore needs an entry in HERO_IDS as well as in
 * CHARACTERS. Unlike characterById, this has no fallback, so an unknown id is simply no hero.
 */
export function isHero(id: string): boolean {
  return HERO_IDS.includes(id);
}

/**
 * Takes the character itself and not an id. The family comes from the traits at each call, so
 * moving a species to another family needs no change in the list of characters, though the counts
 * in the catalogue test have to follow.
 */
export function characterFamily(character: CharacterDef): CharacterFamily {
  return speciesTraitsFor(character.species).family;
}

/**
 * Works like characterFamily, through the species: Sunny's is "kid", which gives "Energetic". Two
 * characters of one species would share their personality.
 */
export function characterPersonality(character: CharacterDef): string {
  return speciesTraitsFor(character.species).personality;
}

/**
 * Takes an id, unlike the two functions above, and inherits the fallback of characterById: for
 * "nobody" it returns Sunny's #ffd93d. The result is thus a colour for any id, which
 * equipCharacter relies on when it writes it into the save.
 */
export function characterAccent(id: string): string {
  return characterById(id).accent;
}

/** A newly worn character brings its own colour. Ownership is the caller's to check. */
export function equipCharacter(save: PlayerSave, id: string): PlayerSave {
  // Putting on what is already worn must not reset the colour: a player with the fox who has since
  // picked blue keeps blue. The very same object is returned, so a caller can tell by identity
  // that nothing changed.
  if (save.equipped.character === id) return save;
  // The nested equipped object is copied too; with the outer spread alone, a write to it would
  // reach the old save as well. Other nested parts remain shared between both saves. The colour id
  // and customColor have to be set together, since the first says that the second applies: the cat
  // gives "custom" and #ffb968, and an earlier custom colour is overwritten. An unknown id is
  // stored as it stands, with Sunny's accent.
  return {
    ...save,
    equipped: { ...save.equipped, character: id, color: CUSTOM_COLOR_ID },
    customColor: characterAccent(id),
  };
}
