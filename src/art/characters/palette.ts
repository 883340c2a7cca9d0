/** Derives every colour of a character from its two body colours and its shirt. */
import { CREAM, INK, mixColor, parseColor } from "../kit/artKit";
import type { CharacterPalette, SpeciesRig, WornShirt } from "./types";

/** Mane and tail, from the outer strand inward. */
export const UNICORN_HAIR: readonly string[] = ["#ff7eb6", "#ffd166", "#7be3ff", "#b69cff"];

/** The colour for collars and cuffs that stands out on a shirt. */
function trimFor(color: string): string {
  // Weighs the channels by how bright they look, 0..1. Dark shirts get a lighter trim and bright
  // ones a darker trim: white has luma 1 and is mixed with ink, black has 0 and is mixed with
  // white.
  const [red, green, blue] = parseColor(color);
  const luma = (0.299 * red + 0.587 * green + 0.114 * blue) / 255;
  return luma < 0.45 ? mixColor(color, "#ffffff", 0.32) : mixColor(color, INK, 0.28);
}

/**
 * Returns only what differs from the defaults in `derivePalette`; a field left out keeps its
 * default, such as short sleeves for the kid. An id without a case gets the long-sleeved suit with
 * gloves at the end.
 */
function humanClothes(id: string, base: string, light: string, skin: string): Partial<CharacterPalette> {
  const dark = mixColor(base, INK, 0.5);
  switch (id) {
    case "kid":
      return { pantsLen: "shorts", pants: mixColor(base, "#3651a8", 0.7) };
    case "surfer":
      return { sleeve: "none", pantsLen: "shorts", pants: light };
    case "diver":
      return { sleeve: "long", pants: dark, shoe: dark };
    case "marina":
      return { sleeve: "long", pants: mixColor(light, CREAM, 0.6), shoe: dark };
    case "pip":
      return { top: mixColor(light, CREAM, 0.6), pants: base, pantsLen: "shorts", shoe: dark };
    case "atlas":
      return { top: "#f1dfb0", sleeve: "long", pants: mixColor(base, "#3b2e2a", 0.6), shoe: "#7b4a2e" };
    case "celeste":
      return { sleeve: "long", pants: dark, shoe: light };
    case "milo":
      return { sleeve: "long", pantsLen: "shorts", pants: mixColor(base, "#303a70", 0.7) };
    case "marrowind":
      return { sleeve: "long", pants: mixColor(base, "#2b2440", 0.7), shoe: "#4a2e2a" };
    case "kiterowan":
      return { sleeve: "short", pantsLen: "shorts", pants: mixColor(base, "#3b3060", 0.6) };
    case "fairy":
      // Trousers in the colour of the skin make the legs look bare.
      return { sleeve: "none", pantsLen: "shorts", pants: skin, shoe: light };
    case "mushroom":
      return {
        top: mixColor(light, CREAM, 0.55),
        pants: base,
        pantsLen: "shorts",
        shoe: dark,
        skin: "#fff1dc",
      };
  }
  const hero: Partial<CharacterPalette> = {
    sleeve: "long",
    pants: mixColor(base, INK, 0.25),
    glove: light,
    shoe: light,
  };
  // The spread has to come first, so that the fields after it replace those of the suit.
  if (id === "frostveil") return { ...hero, top: mixColor(base, CREAM, 0.3), pants: base };
  if (id === "nightrelay" || id === "umbraward") {
    return { ...hero, top: mixColor(base, INK, 0.35), pants: dark };
  }
  return hero;
}

/**
 * The ids named in the first condition get clothes of the human kind whatever their family is. The
 * order counts: the first match wins, and an empty result leaves the defaults, a top and limbs in
 * the base colour.
 */
function clothes(rig: SpeciesRig, base: string, light: string, skin: string): Partial<CharacterPalette> {
  const { id, family } = rig;
  if (family === "HUMANS" || id === "kiterowan" || id === "fairy" || id === "mushroom") {
    return humanClothes(id, base, light, skin);
  }
  if (family === "ALIENS") {
    const suit: Partial<CharacterPalette> = {
      top: mixColor(light, CREAM, 0.62),
      trim: base,
      pants: mixColor(light, CREAM, 0.4),
      shoe: mixColor(base, INK, 0.2),
    };
    // The gloves take the colour of the suit's own top. A shirt put on later replaces the top but
    // not the gloves.
    return id === "spacecat" ? { ...suit, sleeve: "long", glove: suit.top } : suit;
  }
  if (id === "starling") {
    const top = mixColor(light, "#fff3b0", 0.5);
    return { top, pants: top, shoe: base, sleeve: "long" };
  }
  if (id === "crystalcreature") return { top: base, pants: base, shoe: light };
  if (id === "forestspirit") return { top: mixColor(base, "#2e7d4f", 0.35) };
  return {};
}

/**
 * Adjusts belly, limbs and beak for single species. `clothes` sets none of these three, so the two
 * results don't compete; a field added to both would be decided by the order of the spreads in
 * `derivePalette`.
 */
function details(id: string, base: string, light: string): Partial<CharacterPalette> {
  switch (id) {
    case "panda":
      return { limb: "#3a3346", belly: mixColor(light, CREAM, 0.75) };
    case "penguin":
      return { belly: CREAM, beak: "#ff9f2e" };
    case "toucan":
    case "tiger":
      return { belly: CREAM };
    case "parrot":
      return { beak: "#fff0c9" };
    case "flamingo":
      return { beak: "#fff4ea", limb: mixColor(base, "#ff7eb3", 0.4) };
    case "zebra":
    case "lion":
    case "hamster":
    case "shark":
    case "dolphin":
    case "seal":
      return { belly: mixColor(light, CREAM, 0.7) };
    case "whale":
    case "crocodile":
      return { belly: mixColor(light, CREAM, 0.6) };
    case "chick":
      return { beak: "#ffa21f" };
    case "duck":
      return { beak: "#ff8f2e", limb: "#ff9f2e" };
    case "fox":
    case "magicfox":
      return { belly: CREAM, limb: mixColor(base, INK, 0.35) };
    case "raccoon":
      return { limb: mixColor(base, INK, 0.45) };
    // Here the belly is darkened with ink, whereas the default belly is the light colour mixed
    // with cream.
    case "redpanda":
      return { limb: mixColor(base, INK, 0.5), belly: mixColor(base, INK, 0.45) };
    case "gorilla":
      return { belly: mixColor(base, "#b9b3c9", 0.45) };
  }
  return {};
}

/**
 * Builds the palette in layers, each replacing the one before: defaults from the two body colours,
 * then clothes, then details of the species, and last the shirt.
 */
export function derivePalette(
  rig: SpeciesRig,
  base: string,
  light: string,
  shirt: WornShirt | null,
): CharacterPalette {
  // Species without a skin colour of their own use the light body colour. `clothes` needs the
  // value as well, so it is settled before the palette is built.
  const skin = rig.skin ?? light;
  const palette: CharacterPalette = {
    base,
    light,
    fur: base,
    belly: mixColor(light, CREAM, 0.55),
    limb: base,
    hair: mixColor(base, INK, 0.36),
    top: base,
    trim: light,
    pants: mixColor(base, "#26306e", 0.62),
    shoe: light,
    sole: CREAM,
    skin,
    glove: null,
    sleeve: "short",
    pantsLen: "long",
    metal: base,
    chrome: "#d3dbea",
    joint: "#6f7897",
    screen: "#1b1442",
    led: mixColor(light, "#7affd6", 0.55),
    beak: "#ffb23f",
    pad: "#ffb0c4",
    nose: "#3a2448",
    ...clothes(rig, base, light, skin),
    ...details(rig.id, base, light),
  };
  // Comes after the spreads, so a worn shirt wins over any outfit. `detail` is set only here and
  // is absent without a shirt. Sleeveless outfits such as the surfer's get short sleeves, while
  // long ones stay long.
  if (shirt) {
    palette.top = shirt.color;
    palette.trim = trimFor(shirt.color);
    palette.detail = shirt.accent;
    if (palette.sleeve === "none") palette.sleeve = "short";
  }
  return palette;
}

/** Windows and windscreens of vehicles. */
export const GLASS = "#bfefff";

/** The colour of the head or, on an object, of what the face lies on; and so of the eyelids. */
export function headSkinColor(rig: SpeciesRig, { base, light }: CharacterPalette): string {
  // A skin colour in the rig wins over every case below. Only the two body colours are read from
  // the palette, so neither a shirt nor the palette's own `skin` changes the result.
  if (rig.skin) return rig.skin;
  switch (rig.id) {
    case "panda":
      return mixColor(light, CREAM, 0.7);
    case "cloudy":
      return mixColor(light, CREAM, 0.55);
    case "starling":
      return mixColor(light, "#fff3b0", 0.45);
    case "forestspirit":
      return mixColor(light, "#d9f7b0", 0.35);
    case "pumpkinhead":
      return "#ff8a1f";
    case "ghost":
      return mixColor(light, CREAM, 0.72);
    case "helicopter":
    case "bus":
    case "rocket":
      // The face lies on the windscreen, so the eyelids have to match the glass and not the
      // paintwork.
      return GLASS;
    case "train":
      return "#e3e5ee";
    case "scooter":
      return CREAM;
    case "donut":
      return mixColor(base, CREAM, 0.15);
    case "pizza":
      return "#ffd25a";
    case "icecream":
      return "#e8aa5c";
    case "cupcake":
      return "#fff0f6";
    case "burger":
      return "#f0a94e";
    case "cookie":
      return "#d99a55";
    case "lollipop":
      return mixColor(base, CREAM, 0.8);
    case "watermelon":
      return "#ff5468";
    case "banana":
      return "#ffd84a";
  }
  // The remaining species have a head in the base colour, the same as the default fur.
  return base;
}
