/*
 * Guards the shop's data and the small functions that read it. The first tests walk whole lists
 * and check what has to hold across them: sizes, unique ids, one character a species, price bands
 * and colours. The later ones pin single results, above all the fallbacks for unknown characters,
 * species and colours. Many expected values are literal copies of the data, so adding, repricing
 * or recolouring an item means changing the numbers here as well.
 */
import { expect, test } from "vitest";
import { lighten } from "../../core/color";
import { defaultSave } from "../player/save";
import {
  CHARACTERS,
  characterAccent,
  characterFamily,
  characterPersonality,
  equipCharacter,
  HERO_IDS,
  isHero,
  makeCharacter,
} from "./characters";
import { COLORS, resolveColor } from "./colorCatalogue";
import { GLASSES } from "./glasses";
import { DIAMOND_HAT_IDS, HATS } from "./hats";
import { CATALOGUE, itemCurrency, SHOP_CATEGORIES } from "./items";
import { SHIRTS } from "./shirts";
import { makeSpeciesTraits, SPECIES, speciesTraitsFor } from "./species";

/**
 * Six lower-case digits: neither #abc nor #FFB526 would match.
 */
const HEX = /^#[0-9a-f]{6}$/;

function countBy<T>(items: Iterable<T>, keyOf: (item: T) => string): Record<string, number> {
  const counts: Record<string, number> = {};
  for (const item of items) counts[keyOf(item)] = (counts[keyOf(item)] ?? 0) + 1;
  return counts;
}

test("every catalogue is whole: its size, ids and names that occur once, colours that can be drawn", () => {
  // Adding or removing an item has to be matched here; the total of 121 characters is also spread
  // over the families in the next test.
  const sizes = { characters: 121, colors: 129, hats: 77, shirts: 89, glasses: 69 };
  for (const category of SHOP_CATEGORIES) {
    const items = CATALOGUE[category];
    expect(items.length, category).toBe(sizes[category]);
    expect(new Set(items.map(({ id }) => id)).size, category).toBe(items.length);
  }
  for (const items of [CHARACTERS, HATS, SHIRTS, GLASSES]) {
    expect(new Set(items.map(({ name }) => name)).size).toBe(items.length);
  }
  for (const items of [HATS, SHIRTS, GLASSES]) {
    expect(items[0]).toMatchObject({ id: "none", shape: null, price: 0 });
    // The null of "none" counts as one value, so no second item may lack a shape, and no two may
    // share one.
    expect(new Set(items.map(({ shape }) => shape)).size).toBe(items.length);
    for (const { id, color, accent } of items) {
      expect(color, id).toMatch(HEX);
      expect(accent, id).toMatch(HEX);
      // An accent equal to the main colour would not be visible on it; "none" has no shape and is
      // exempt.
      if (id !== "none") expect(accent, id).not.toBe(color);
    }
  }
});

test("each species but the plain robot belongs to one character", () => {
  const families = { HUMANS: 20, ANIMALS: 47, ROBOTS: 13, ALIENS: 10, MAGICAL: 13, VEHICLES: 9, SNACKS: 10 };
  expect(countBy(SPECIES.values(), ({ family }) => family)).toEqual(families);
  // The families add up to 122 species but 121 characters; the one robot without a character makes
  // the difference.
  expect(countBy(CHARACTERS, characterFamily)).toEqual({ ...families, ROBOTS: 12 });
  const unused = new Set(SPECIES.keys());
  // Set.delete returns false for a key that is already gone or was never there, so this catches
  // both a species used twice and a misspelt one.
  for (const { species } of CHARACTERS) expect(unused.delete(species), species).toBe(true);
  expect([...unused]).toEqual(["bot"]);
});

test("prices follow the rarity", () => {
  const bands = {
    COMMON: [4180, 4220],
    RARE: [4400, 4580],
    EPIC: [5120, 5380],
    LEGENDARY: [6400, 6650],
    MYTHIC: [7700, 8100],
  };
  // Sunny is free and the heroes cost 100, so neither fits a band; 109 characters remain.
  const paid = CHARACTERS.filter(({ id }) => id !== "sunny" && !isHero(id));
  for (const { id, rarity, price } of paid) {
    expect(price, id).toBeGreaterThanOrEqual(bands[rarity][0]);
    expect(price, id).toBeLessThanOrEqual(bands[rarity][1]);
  }
  const byPrice = paid.toSorted((a, b) => a.price - b.price);
  // No two of them share a price, which also leaves no tie for the cheapest and the dearest below.
  expect(new Set(paid.map(({ price }) => price)).size).toBe(paid.length);
  expect([byPrice[0].id, byPrice.at(-1)!.id]).toEqual(["bunny", "unicorn"]);
  // The comparison minds the order, so heroes have to stand in CHARACTERS in the same order as in
  // HERO_IDS.
  expect(CHARACTERS.filter(({ price }) => price === 100).map(({ id }) => id)).toEqual(HERO_IDS);

  const hat = (id: string) => HATS.find((item) => item.id === id)!.price;
  expect(DIAMOND_HAT_IDS.length).toBe(7);
  expect([hat("hiphop-chain"), hat("wizard"), hat("live-crystal")]).toEqual([100, 7000, 6800]);
  const glasses = (id: string) => GLASSES.find((item) => item.id === id)!.price;
  expect([glasses("live-googly"), glasses("halloween-web")]).toEqual([50, 75]);
  // The currency depends on the single item and not on its category: two hats differ here, and so
  // do two characters.
  expect([
    itemCurrency("hats", "hiphop-chain"),
    itemCurrency("hats", "cap"),
    itemCurrency("characters", "latch"),
    itemCurrency("characters", "fox"),
    itemCurrency("glasses", "neo-hex"),
  ]).toEqual(["diamonds", "coins", "diamonds", "coins", "diamonds"]);
});

test("prints and neo pieces keep the colours that they are drawn around", () => {
  const accents: Record<string, string> = {
    "#ffb526":
      "explorer pirate champion-sport hiphop-chain hiphop-street-crown park-midway carnival-ringcoat cool-camo",
    "#ff8a1f": "cool-flames neo-flame-tee neo-paw-tee live-lava halloween-pumpkin",
    "#ffd84a": "lightning summer-sunweave cool-pizza live-thunder",
    "#3fd45a": "jungle-adventure jungle-vineguard cool-dino neo-dino-tee",
    "#ff5eb4": "sunset-horizon candy-taffy neo-donut-tee neo-gemheart-tee",
    "#ff2d55": "cool-pixelheart neo-berry-tee live-pulse",
    "#20b8ff": "egypt-goldcollar neo-wave-tee",
    "#39ffd0": "cosmic-neon",
    "#f0f6ff": "cloud-dream",
    "#5a2f58": "volcano-adventure",
    "#3f3350": "volcano-riftplate",
    "#9ae8ff": "ice-frostscale",
    "#ff9ab4": "underwater-tidearmor",
    "#2fbf55": "dragon-scaleshirt",
    "#b8c2e0": "ninja-gi",
    "#2a3a8f": "robot-circuit",
    "#8a4dff": "bossrush-monsterfur",
    "#ff4d73": "island-hibiscus",
    "#1c2147": "cool-racingflag",
    "#7a4dff": "cool-galaxycat",
    "#8a6bff": "neo-butterfly-tee",
    "#7fdcff": "live-fishtank",
  };
  for (const [accent, ids] of Object.entries(accents)) {
    // A missing id gives undefined, which fails with that id in the message instead of throwing.
    for (const id of ids.split(" ")) expect(SHIRTS.find((item) => item.id === id)?.accent, id).toBe(accent);
  }
  const neo = (items: readonly { id: string; color: string }[]) =>
    items.filter(({ id }) => id.startsWith("neo-")).map(({ color }) => color);
  // The colours are joined in catalogue order, so moving a neo item among its kind fails here too.
  expect(neo(HATS).join(" ")).toBe("#20b8ff #8a6bff #ff2d55 #ff5eb4 #ff8a1f #3fd45a #ff8a1f #7a4dff");
  expect(neo(GLASSES).join(" ")).toBe("#a88bff #bfefff #5b2bd8 #20b8ff #ffd84a #8a6bff #5b6cff #ff8a1f");
});

test("species traits: stated ones over ordinary ones, and the kid for an unknown key", () => {
  // Whatever the shark does not state has to come from makeSpeciesTraits, so new default traits
  // need no change here.
  expect(speciesTraitsFor("shark")).toEqual({
    ...makeSpeciesTraits({ family: "ANIMALS", personality: "Bold" }),
    anatomy: "aquatic",
    head: "teardrop",
    ears: "fin",
    tail: "fin",
  });
  expect(speciesTraitsFor("kiterowan")).toMatchObject({ outfit: "windrunner", power: "wind", wings: true });
  // "constructor" is a property that plain objects inherit, so a lookup on one would find
  // something for it. toBe asks for the very same traits object as the kid's.
  for (const key of ["", "constructor"]) expect(speciesTraitsFor(key)).toBe(speciesTraitsFor("kid"));
  expect(speciesTraitsFor("kid")).toMatchObject({ eyeStyle: "big", signature: "wave" });
});

test("characters: abilities, accents and wearing one", () => {
  // Only the species matters for an ability, so the other fields can stay blank.
  const ability = (species: string) => makeCharacter("", "", species, "RARE", 0, "", "").ability;
  expect(["kid", "umbraward", "astravale"].map(ability)).toEqual([
    "Island Dash",
    "Force Field",
    "Flight · Super Strength · Super Durability",
  ]);
  expect([characterAccent("sunny"), characterAccent("nobody")]).toEqual(["#ffd93d", "#ffd93d"]);
  expect(characterPersonality(CHARACTERS[0])).toBe("Energetic");

  const save = defaultSave();
  save.equipped.character = "fox";
  save.equipped.color = "blue";
  // Fox is worn already, so the same save comes back and the blue chosen for it survives.
  expect(equipCharacter(save, "fox")).toBe(save);
  const cat = equipCharacter(save, "cat");
  expect(cat.equipped).toMatchObject({ character: "cat", color: "custom" });
  expect(cat.customColor).toBe(characterAccent("cat"));
  // The save that was passed in still wears the fox: equipping works on a copy.
  expect(save.equipped.character).toBe("fox");
});

test("what colours look like", () => {
  expect(resolveColor("custom", "#ABCDEF")).toEqual({
    id: "custom",
    name: "Custom",
    base: "#ABCDEF",
    light: lighten("#ABCDEF"),
  });
  // A short hex or none at all is not taken as a custom colour, and pink's base is used.
  for (const hex of ["#abc", null]) expect(resolveColor("custom", hex).base).toBe("#ff5ea8");
  for (const id of ["", "custom:#123abc"]) {
    expect(resolveColor(id)).toEqual({ id: "pink", name: "Pink", base: "#ff5ea8", light: "#ffa6d1" });
  }
  expect(resolveColor("rainbow").light).toBe("#7be3ff");
  expect(COLORS[17]).toMatchObject({ id: "red-pastel", price: 0, unlock: "Free" });
});
