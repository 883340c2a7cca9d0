/*
 * Lists the shirts, reads the code of a worn shirt into drawing colours, and changes the shirt in
 * a save. A shirt has three colours that the player can set: fabric, print and the background
 * behind the print. A save keeps one set of them for whichever shirt is worn, which is why
 * equipShirt has to replace them on a change. equippedShirtCode packs that set into a code for
 * look.ts, and parseShirtCode unpacks it, falling back on the catalogue row.
 */
import { isHexColor } from "../../core/color";
import type { PlayerSave } from "../types";
import { hexOr, rememberCodes, makeWearable as shirt, type WearableDef, wearableCode } from "./wearables";

/** A worn shirt, with the colours to draw it in. */
export interface ShirtLook extends WearableDef {
  /**
   * A plain string here, though WearableDef allows null, because parseShirtCode returns no look at
   * all for a shirt without a drawing.
   */
  shape: string;
  /** Behind the print, or null for the bare fabric. */
  bg: string | null;
}

/** The print colour of a fresh save. In a shirt code it stands for the shirt's own. */
const OWN_ACCENT_COLOR = "#b9f4ff";

/** `color` is the fabric, `accent` the colour that the print is designed around. */
export const SHIRTS: readonly WearableDef[] = [
  shirt("none", null, "No Shirt", "COMMON", "#ffffff", "#ffffff"),
  shirt("tropical-wave", "wave", "Tropical Wave Tee", "COMMON", "#29a9ff", "#b9f4ff"),
  shirt("rainbow-splash", "splash", "Paint Splash Tee", "RARE", "#fff1c9", "#ff5eb4"),
  shirt("explorer", "explorer", "Explorer Shirt", "COMMON", "#4f9a5f", "#ffb526"),
  shirt("pirate", "pirate", "Pirate Coin Shirt", "RARE", "#353044", "#ffb526"),
  shirt("cosmic-neon", "galaxy", "Cosmic Neon Tee", "LEGENDARY", "#2a1a78", "#39ffd0"),
  shirt("magical-crystal", "crystal", "Crystal Tee", "LEGENDARY", "#2f2a6b", "#7fd8ff"),
  shirt("lightning", "lightning", "Lightning Tee", "EPIC", "#3a4fe0", "#ffd84a"),
  shirt("summer-beach", "beach", "Beach Ball Tee", "COMMON", "#8fe0ff", "#ff4f5e"),
  shirt("jungle-adventure", "jungle", "Jungle Leaf Shirt", "RARE", "#f3e2a9", "#3fd45a"),
  shirt("cloud-dream", "cloud", "Cloud Dream Tee", "COMMON", "#5aa9ff", "#f0f6ff"),
  shirt("volcano-adventure", "volcano", "Volcano Tee", "LEGENDARY", "#ffb26b", "#5a2f58"),
  shirt("champion-sport", "champion", "Champion Jersey", "EPIC", "#e8343f", "#ffb526"),
  shirt("summer-sunweave", "sunweave", "Sunray Shirt", "COMMON", "#45b0e8", "#ffd84a"),
  shirt("jungle-vineguard", "vineguard", "Climbing Vine Shirt", "RARE", "#e8b97a", "#3fd45a"),
  shirt("forest-runeleaf", "runeleaf", "Rune Leaf Tunic", "LEGENDARY", "#1f5a4a", "#4fd6a0"),
  shirt("sunset-horizon", "horizon", "Sunset Tee", "RARE", "#ffdca0", "#ff5eb4"),
  shirt("volcano-riftplate", "riftplate", "Rift Plate", "LEGENDARY", "#ff7a3c", "#3f3350"),
  shirt("cloud-mistwrap", "mistwrap", "Mist Wrap", "EPIC", "#7a8fe8", "#d0f0ff"),
  shirt("cosmic-nebula", "nebula", "Nebula Tee", "MYTHIC", "#3b1f6b", "#ff7ad1"),
  shirt("candy-taffy", "taffy", "Taffy Tee", "EPIC", "#8a5be0", "#ff5eb4"),
  shirt("park-midway", "midway", "Ferris Wheel Shirt", "LEGENDARY", "#2f6fd8", "#ffb526"),
  shirt("ice-frostscale", "frostscale", "Snowflake Sweater", "LEGENDARY", "#2f5fd0", "#9ae8ff"),
  shirt("underwater-tidearmor", "tidearmor", "Seashell Armor", "MYTHIC", "#0f7f9e", "#ff9ab4"),
  shirt("space-starflight", "starflight", "Starflight Jacket", "MYTHIC", "#2a2f66", "#4f6bff"),
  shirt("cemetery-spiritstitch", "spiritstitch", "Spirit Flame Tee", "LEGENDARY", "#3d3558", "#8affc0"),
  shirt("dragon-scaleshirt", "dragonscale", "Dragon Scale Shirt", "EPIC", "#7a1f38", "#2fbf55"),
  shirt("darkcastle-tabard", "tabard", "Knight's Tabard", "RARE", "#4a4f6b", "#d8304a"),
  shirt("ninja-gi", "gi", "Ninja Gi", "EPIC", "#262a48", "#b8c2e0"),
  shirt("robot-circuit", "circuit", "Circuit Shirt", "RARE", "#1f7a5a", "#2a3a8f"),
  shirt("pirate-sailor", "sailor", "Sailor Shirt", "COMMON", "#2b4a8f", "#ff4f5e"),
  shirt("carnival-ringcoat", "ringcoat", "Ringmaster Coat", "LEGENDARY", "#c21f3a", "#ffb526"),
  shirt("egypt-goldcollar", "goldcollar", "Scarab Shirt", "LEGENDARY", "#f7ead0", "#20b8ff"),
  shirt("heroes-herocape", "herocape", "Hero Crest Shirt", "EPIC", "#2f55d8", "#e8343f"),
  shirt("bossrush-monsterfur", "monsterfur", "Monster Fur", "RARE", "#b6ec4a", "#8a4dff"),
  shirt("island-hibiscus", "hibiscus", "Hibiscus Shirt", "COMMON", "#1fb6a0", "#ff4d73"),
  shirt("cool-flames", "flames", "Flame Tee", "RARE", "#26203a", "#ff8a1f"),
  shirt("cool-pixelheart", "pixelheart", "Pixel Heart Tee", "COMMON", "#86cdfa", "#ff2d55"),
  shirt("cool-tiedye", "tiedye", "Tie-Dye Tee", "EPIC", "#fff6e6", "#9b5bff"),
  shirt("cool-rocket", "rocket", "Rocket Tee", "EPIC", "#8f7bff", "#ff4f5e"),
  shirt("cool-dino", "dino", "Dino Tee", "RARE", "#ff9f5a", "#3fd45a"),
  shirt("cool-gamepad", "gamepad", "Gamer Tee", "EPIC", "#272b45", "#7a6bff"),
  shirt("cool-pizza", "pizza", "Pizza Tee", "COMMON", "#d63a2f", "#ffd84a"),
  shirt("cool-camo", "camo", "Camo Tee", "RARE", "#3f4d2f", "#ffb526"),
  shirt("cool-racingflag", "racingflag", "Racing Flag Tee", "LEGENDARY", "#ff4f4a", "#1c2147"),
  shirt("cool-galaxycat", "galaxycat", "Galaxy Cat Tee", "MYTHIC", "#ffb3e0", "#7a4dff"),
  shirt("live-pulse", "pulsetee", "Heartbeat Tee", "EPIC", "#2a8f8a", "#ff2d55"),
  shirt("live-eq", "eqtee", "Equalizer Tee", "EPIC", "#1f2440", "#41eaff"),
  shirt("live-lava", "lavatee", "Lava Lamp Tee", "EPIC", "#6a3fd0", "#ff8a1f"),
  shirt("live-turntable", "turntable", "Turntable Tee", "LEGENDARY", "#2f9f8f", "#8a4dff"),
  shirt("live-warp", "warptee", "Warp Speed Tee", "LEGENDARY", "#ff8f6a", "#41eaff"),
  shirt("live-chomper", "chomper", "Chomper Tee", "EPIC", "#ffe07a", "#3fb04f"),
  shirt("live-fireworks", "fireworks", "Fireworks Tee", "LEGENDARY", "#1c2a5e", "#ffd84a"),
  shirt("live-fishtank", "fishtank", "Fish Tank Tee", "EPIC", "#2456c8", "#7fdcff"),
  shirt("live-rainbow", "rainbowscroll", "Rainbow Scroll Tee", "MYTHIC", "#4a4f78", "#ff8ad8"),
  shirt("live-thunder", "stormtee", "Thunderstorm Tee", "MYTHIC", "#465a90", "#ffd84a"),
  shirt("halloween-skeleton", "skeletontee", "Dancing Bones Tee", "MYTHIC", "#221c3a", "#7dff8a"),
  shirt("halloween-pumpkin", "pumpkintee", "Pumpkin Grin Tee", "EPIC", "#452a6b", "#ff8a1f"),
  shirt("halloween-ghost", "ghosttee", "Boo! Tee", "EPIC", "#ff7a2e", "#fff59a"),
  shirt("hiphop-graffiti", "graffiti", "Spray Can Tee", "COMMON", "#3f8f9f", "#ff5eb4"),
  shirt("hiphop-boombox", "boombox", "Boombox Tee", "RARE", "#ffb03a", "#e0366b"),
  shirt("hiphop-vinyl", "vinyl", "Vinyl Tee", "RARE", "#f2e6cf", "#ff4f5e"),
  shirt("hiphop-chain", "chain", "Gold Chain Tee", "EPIC", "#12806a", "#ffb526"),
  shirt("hiphop-cassette", "cassette", "Cassette Tee", "LEGENDARY", "#3fc9b0", "#ff6a5b"),
  shirt("hiphop-street-crown", "streetcrown", "Street Crown Tee", "LEGENDARY", "#7a2bd8", "#ffb526"),
  shirt("neo-berry-tee", "berrytee", "Berry Tee", "COMMON", "#d9ffb8", "#ff2d55"),
  shirt("neo-wave-tee", "wavebadge", "Wave Tee", "COMMON", "#ffe27a", "#20b8ff"),
  shirt("neo-donut-tee", "donuttee", "Donut Tee", "COMMON", "#9fdcff", "#ff5eb4"),
  shirt("neo-flame-tee", "flamecrest", "Flame Crest Tee", "RARE", "#2f3fb0", "#ff8a1f"),
  shirt("neo-paw-tee", "tigerpaw", "Tiger Paw Tee", "RARE", "#ffe9c8", "#ff8a1f"),
  shirt("neo-dino-tee", "dinospikes", "Dino Spikes Tee", "RARE", "#8a5bff", "#3fd45a"),
  shirt("neo-butterfly-tee", "butterflytee", "Butterfly Tee", "RARE", "#fff0a8", "#8a6bff"),
  shirt("neo-gemheart-tee", "gemheart", "Gem Heart Tee", "LEGENDARY", "#33206b", "#ff5eb4"),
  shirt("classic-camo", "classic-camo", "Retro Camo Tee", "RARE", "#c9cf9a", "#5a6b33"),
  shirt("classic-flames", "classic-flames", "Retro Flame Tee", "RARE", "#1f1f2b", "#ff4a2e"),
  shirt("classic-tiedye", "classic-tiedye", "Retro Tie-Dye Tee", "EPIC", "#e9e4ff", "#ff7ad1"),
  shirt("classic-rocket", "classic-rocket", "Retro Rocket Tee", "EPIC", "#1f3f7a", "#ff5a4a"),
  shirt("classic-dino", "classic-dino", "Retro Dino Tee", "RARE", "#ffffff", "#6fdc6a"),
  shirt("classic-gamepad", "classic-gamepad", "Retro Gamer Tee", "EPIC", "#5a6bd8", "#e8ecff"),
  shirt("classic-racingflag", "classic-racingflag", "Retro Racing Tee", "LEGENDARY", "#ffd200", "#20242f"),
  shirt("classic-galaxycat", "classic-galaxycat", "Retro Galaxy Cat Tee", "MYTHIC", "#5a3fc0", "#ffe14a"),
  shirt("classic-ringcoat", "classic-ringcoat", "Retro Ringmaster Coat", "LEGENDARY", "#b3243f", "#ffd23f"),
  shirt("classic-goldcollar", "classic-goldcollar", "Retro Gold Collar", "LEGENDARY", "#fff3d6", "#ffc21f"),
  shirt("classic-monsterfur", "classic-monsterfur", "Retro Monster Fur", "RARE", "#4fb0a0", "#ff7a3c"),
  shirt("classic-hibiscus", "classic-hibiscus", "Retro Hibiscus Shirt", "COMMON", "#2f7fd0", "#ff8fb0"),
  shirt("classic-dragonscale", "classic-dragonscale", "Retro Dragon Shirt", "EPIC", "#3f9f5a", "#ff7a2e"),
  shirt("classic-sailor", "classic-sailor", "Retro Sailor Shirt", "COMMON", "#f7f9ff", "#2f4f9f"),
  shirt("classic-turntable", "classic-turntable", "Retro Turntable Tee", "LEGENDARY", "#e86a4a", "#ffe08a"),
  shirt("classic-pumpkin", "classic-pumpkintee", "Retro Pumpkin Tee", "EPIC", "#2f5a3a", "#ff9a2e"),
];

/**
 * Looks shirts up by id, which is often not the name of the drawing: "cosmic-neon" draws "galaxy".
 * A repeated id would keep its last row here, while findItem in items.ts would return the first.
 * The callback's shirt is a record and not the imported row builder.
 */
const SHIRTS_BY_ID = new Map(SHIRTS.map((shirt) => [shirt.id, shirt]));

/** Null when there is no shirt to draw. */
export const parseShirtCode = rememberCodes((code): ShirtLook | null => {
  // The parts are told apart by position alone, in the order in which equippedShirtCode and
  // rowLook pass them to wearableCode. Changing that order in one place would swap colours without
  // an error. Parts that a short code lacks are undefined, and the steps below allow for that.
  const [id, fabric, print, background] = code.split(":");
  const shirt = SHIRTS_BY_ID.get(id);
  // Stops for an unknown id and for "none", whose shape is null. It must come before the look is
  // built, since everything below reads the record.
  if (!shirt?.shape) return null;
  // The overrides follow the spread so that they win over the catalogue values. A print of
  // #b9f4ff, in either letter case, gives the shirt's own accent: "pirate:#ff0000:#B9F4FF" has the
  // print colour #ffb526 and, with no fourth part, a null background. The background is tested
  // directly because its alternative is null and not another colour. It has no default in the
  // catalogue, so a missing or malformed one means bare fabric.
  return {
    ...shirt,
    shape: shirt.shape,
    color: hexOr(fabric, shirt.color),
    accent: print?.toLowerCase() === OWN_ACCENT_COLOR ? shirt.accent : hexOr(print, shirt.accent),
    bg: background && isHexColor(background) ? background : null,
  };
});

/**
 * Reads the colours from the save as they stand and doesn't check that they belong to the worn
 * shirt. That match is kept by equipShirt, so a shirt changed in another way would show the
 * colours of the one before.
 */
export function equippedShirtCode(save: PlayerSave): string {
  return wearableCode(save.equipped.shirt, save.shirtColor, save.shirtAccentColor, save.shirtPrintBg);
}

/** A newly worn shirt comes in its own colours. Ownership is the caller's to check. */
export function equipShirt(save: PlayerSave, id: string): PlayerSave {
  // Copies the save and its equipped part, so the save passed in stays unchanged. Other nested
  // values are shared between the old and the new save.
  const worn = { ...save, equipped: { ...save.equipped, shirt: id } };
  const shirt = SHIRTS_BY_ID.get(id);
  // Keeps the stored colours in two cases. Choosing the shirt already worn must not wipe the
  // player's own colours, and "none" or an unknown id has no drawing to take colours from. Such an
  // id is still stored as the worn shirt, and parseShirtCode later gives null for it. The
  // comparison uses the old save, because in the new one the ids are already equal.
  if (!shirt?.shape || id === save.equipped.shirt) return worn;
  // Going from "pirate" to "explorer" sets the fabric to #4f9a5f and the print to #ffb526 and
  // clears the background. Taking a shirt off and putting it on again also ends here, since "none"
  // was worn in between, so custom colours don't survive that.
  return { ...worn, shirtColor: shirt.color, shirtAccentColor: shirt.accent, shirtPrintBg: null };
}
