/*
 * Lists the glasses a player can wear and turns the code of a worn pair into the record and
 * colours to draw. The rows give id, shape, name, rarity, colour and accent in that order, and
 * GLASSES serves both the shop catalogue in items.ts and the id map below. In look.ts the glasses
 * part of a look is written as a code, and parseGlassesCode reads such a code back. Of the two
 * colours in a row, a code can replace the first but not the accent.
 */
import { makeWearable as glasses, hexOr, rememberCodes, type WearableDef } from "./wearables";

/** Worn glasses, with the colour to draw them in. */
export interface GlassesLook extends WearableDef {
  /**
   * Narrows the shape of WearableDef, which is null for "none", to a plain string. Code that holds
   * a GlassesLook can therefore pick a drawing without another null check.
   */
  shape: string;
}

/** `color` is what the player may change. */
export const GLASSES: readonly WearableDef[] = [
  glasses("none", null, "No Glasses", "COMMON", "#ffffff", "#ffffff"),
  glasses("classic-shades", "classic", "Classic Shades", "COMMON", "#ffd23f", "#25314d"),
  glasses("star-glasses", "star", "Star Glasses", "RARE", "#ff4f6d", "#ffe14a"),
  glasses("rainbow-glasses", "rainbow", "Rainbow Glasses", "EPIC", "#b45cff", "#7be3ff"),
  glasses("neon-cyber", "cyber", "Cyber Visor", "LEGENDARY", "#39ffd0", "#4a2fb8"),
  glasses("explorer-glasses", "explorer", "Explorer Goggles", "COMMON", "#9a6236", "#b4f0c4"),
  glasses("pirate-shades", "pirate", "Pirate Shades", "RARE", "#d6453a", "#2a2140"),
  glasses("crystal-glasses", "crystal", "Crystal Glasses", "LEGENDARY", "#7f9bff", "#f0d9ff"),
  glasses("lightning-glasses", "lightning", "Lightning Glasses", "EPIC", "#ffb800", "#5a6bff"),
  glasses("heart-glasses", "heart", "Heart Glasses", "RARE", "#ff5e9b", "#ffd3e7"),
  glasses("cosmic-visor", "cosmicshield", "Cosmic Visor", "LEGENDARY", "#41eaff", "#7a4dff"),
  glasses("sport-glasses", "sport", "Sport Shield", "COMMON", "#ff5a1f", "#2f4a8f"),
  glasses("magical-glow", "magic", "Magic Glow", "MYTHIC", "#c77dff", "#fff0a8"),
  glasses("summer-sunline", "sunline", "Sunline Shades", "COMMON", "#ff9f43", "#fff3c0"),
  glasses("jungle-leaflens", "leaflens", "Leaf Lenses", "RARE", "#2e9b4b", "#c4f57a"),
  glasses("forest-faewing", "faewing", "Fae Wings", "LEGENDARY", "#e06bd8", "#c9ffe8"),
  glasses("sunset-afterglow", "afterglow", "Afterglow Band", "RARE", "#ff6a5b", "#ffd08a"),
  glasses("volcano-obsidian", "obsidian", "Obsidian Shards", "LEGENDARY", "#ff6a2b", "#3a2a44"),
  glasses("cloud-skyglass", "skyglass", "Sky Glasses", "EPIC", "#4f8dff", "#e6f3ff"),
  glasses("cosmic-constellation", "constellation", "Constellation", "MYTHIC", "#4a43c0", "#ffe89a"),
  glasses("candy-coil", "candycoil", "Candy Coils", "EPIC", "#ff5eb4", "#41d6ff"),
  glasses("park-rideframe", "rideframe", "Big Wheel Frames", "LEGENDARY", "#ffb526", "#ff4f5e"),
  glasses("ice-prism", "iceprism", "Ice Prisms", "LEGENDARY", "#3f7fe0", "#d6f4ff"),
  glasses("underwater-current", "current", "Tide Lenses", "MYTHIC", "#1fa59a", "#b0f7e6"),
  glasses("space-starnav", "starnav", "Star Navigator", "MYTHIC", "#c8d2ea", "#ff5a3c"),
  glasses("cemetery-spiritveil", "spiritveil", "Spirit Veil", "LEGENDARY", "#7d6bd6", "#c8ffd9"),
  glasses("dragon-embervisor", "embervisor", "Ember Visor", "LEGENDARY", "#8f2236", "#ff9a2e"),
  glasses("darkcastle-gargoyle", "gargoyle", "Gargoyle Monocle", "RARE", "#a39dc0", "#ffd36b"),
  glasses("ninja-shuriken", "shurikenlens", "Shuriken Lenses", "EPIC", "#454c70", "#ff4f5e"),
  glasses("robot-ledscan", "ledscan", "LED Scanner", "LEGENDARY", "#6a80a8", "#39ff9e"),
  glasses("pirate-spyglass", "spyglass", "Spyglass Patch", "EPIC", "#3a2a44", "#e0a83a"),
  glasses("carnival-hypno", "hypno", "Hypno Spirals", "MYTHIC", "#ff4d6d", "#5b2bd8"),
  glasses("egypt-horus", "horus", "Eyes of Horus", "LEGENDARY", "#ffe9b0", "#1f4fbf"),
  glasses("heroes-mask", "heromask", "Hero Mask", "EPIC", "#d8323a", "#ffffff"),
  glasses("bossrush-monstereye", "monstereye", "Monster Eyes", "MYTHIC", "#63c63f", "#ff5a3c"),
  glasses("island-palmshades", "palmshades", "Palm Shades", "RARE", "#ffcf4a", "#3fbf5a"),
  glasses("cool-pixel", "pixelshades", "Pixel Shades", "RARE", "#22253a", "#ffffff"),
  glasses("cool-fire", "fireshades", "Flame Shades", "EPIC", "#3a2230", "#ff7a1f"),
  glasses("cool-shadow", "shieldshades", "Shadow Shades", "RARE", "#3f3a66", "#8a93b8"),
  glasses("cool-pixelfire", "pixelfire", "Hot Pixel Shades", "EPIC", "#e8452c", "#ffd84a"),
  glasses("cool-cateye", "cateye", "Cat-Eye Glasses", "RARE", "#e0367a", "#ffe3f1"),
  glasses("cool-laser", "laservisor", "Laser Visor", "LEGENDARY", "#47527a", "#ff2d4a"),
  glasses("cool-shutter", "shutter", "Shutter Shades", "COMMON", "#fff8ec", "#3fb4ff"),
  glasses("cool-ski", "skigoggle", "Ski Goggles", "EPIC", "#ff5a5f", "#41d6ff"),
  glasses("cool-3d", "threed", "Movie Glasses", "COMMON", "#fff1d6", "#ff3d4f"),
  glasses("cool-gem", "gemlens", "Gem Lenses", "MYTHIC", "#ff7ad1", "#ffe3f6"),
  glasses("cool-cyclops", "cyclops", "Cyclops Eye", "LEGENDARY", "#8f9bb5", "#ff4f3a"),
  glasses("cool-dive", "divemask", "Dive Mask", "RARE", "#ffd21f", "#8fe3ff"),
  glasses("live-eqshades", "eqshades", "Equalizer Shades", "EPIC", "#6a4dff", "#39ffb0"),
  glasses("live-heartbeat", "heartbeat", "Heartbeat Glasses", "EPIC", "#ff2d55", "#ffb3c8"),
  glasses("live-code", "codevisor", "Code Visor", "LEGENDARY", "#2f7a4a", "#4dff7a"),
  glasses("live-hypno", "hypnowheel", "Hypno Wheels", "EPIC", "#ff8f2e", "#3a2a8f"),
  glasses("live-radar", "radarvisor", "Radar Visor", "LEGENDARY", "#e0b84a", "#5aff8f"),
  glasses("live-starlens", "starlens", "Starry Lenses", "EPIC", "#9b6bff", "#ffe14a"),
  glasses("live-fireeyes", "fireeyes", "Fire Eyes", "MYTHIC", "#b02424", "#ff7a1f"),
  glasses("live-googly", "googly", "Googly Eyes", "RARE", "#2fc48d", "#ffffff", 50),
  glasses("live-rainbowwave", "rainbowwave", "Rainbow Wave", "LEGENDARY", "#4a4a78", "#ff7ad1"),
  glasses("live-scanner", "scanner", "Red Scanner", "MYTHIC", "#aab4cc", "#ff2d3f"),
  glasses("halloween-web", "webspecs", "Spider Web Glasses", "EPIC", "#ff8a1f", "#ebebff"),
  glasses("halloween-bat", "batshades", "Bat Shades", "LEGENDARY", "#5a3a90", "#b6ff5a"),
  glasses("halloween-eyepop", "eyepop", "Eye Poppers", "MYTHIC", "#7fd83f", "#3f8dff"),
  glasses("neo-round", "roundframes", "Round Frames", "COMMON", "#a88bff", "#ff6f91"),
  glasses("neo-square", "boldsquare", "Bold Squares", "COMMON", "#bfefff", "#7a4dff"),
  glasses("neo-cateye", "neocateye", "Starlet Cat-Eyes", "RARE", "#5b2bd8", "#ff5eb4"),
  glasses("neo-hex", "hexframes", "Hex Frames", "RARE", "#20b8ff", "#ffb526"),
  glasses("neo-flower", "flowerframes", "Flower Frames", "RARE", "#ffd84a", "#ff5eb4"),
  glasses("neo-oval", "y2koval", "Slim Ovals", "RARE", "#8a6bff", "#ffffff"),
  glasses("neo-aviator", "neoaviator", "Aviators", "LEGENDARY", "#5b6cff", "#ffb526"),
  glasses("neo-browline", "browline", "Sunset Browline", "LEGENDARY", "#ff8a1f", "#fff0a0"),
];

/**
 * Keyed by id, not by shape, and the two often differ: "live-hypno" draws "hypnowheel", while the
 * shape "hypno" belongs to "carnival-hypno". Ids must be unique, because a map keeps the last of
 * two equal keys while findItem in items.ts returns the first. Inside the callback, glasses is the
 * record and not the imported row builder.
 */
const GLASSES_BY_ID = new Map(GLASSES.map((glasses) => [glasses.id, glasses]));

/** Null when there are no glasses to draw. */
export const parseGlassesCode = rememberCodes((code): GlassesLook | null => {
  // The id comes before the first colon and the colour after it, so an id must not contain a colon
  // itself. A code without a colon leaves the colour undefined, and anything after a second colon
  // is dropped.
  const [id, color] = code.split(":");
  const glasses = GLASSES_BY_ID.get(id);
  // One test covers two cases: an unknown id has no record, and "none" has a record with a null
  // shape. The shape is written again after the spread because the check narrows that property but
  // not the type of the spread record. The colour must also follow the spread, or the catalogue
  // colour would overwrite the player's. For "star-glasses:#00ff00" the shape is "star", the
  // colour is taken from the code with #ff4f6d as the alternative, and the accent stays #ffe14a.
  return glasses?.shape ? { ...glasses, shape: glasses.shape, color: hexOr(color, glasses.color) } : null;
});
