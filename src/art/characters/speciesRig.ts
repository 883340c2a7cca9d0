/** Turns a species into the numbers and kinds of parts that its character is drawn from. */
import { fnv1a } from "../../core/hash";
import { type SpeciesTraits, speciesTraitsFor } from "../../data/catalogue/species";
import type { SpeciesRig } from "./types";

/**
 * Builds one rig per species name and keeps it for later calls. The traits of the species choose a
 * branch, which returns only what differs from the human defaults; tables keyed by id refine that
 * further. The merged result then gets its heights from the layout, which needs the final leg,
 * torso and head sizes and so must run last. Throughout, y grows downward and the feet end at y =
 * 5. The helpers at the end read finished rigs to place hats and to tell who floats.
 */
const DEFAULT_SKIN = "#f2c29a";

/**
 * Matters for the human branch, where an id without a row gets DEFAULT_SKIN. The other branches
 * set skin to null, and of their species only the mushroom gets a colour back, from its own row in
 * MAGICAL.
 */
const SKIN_TONES: ReadonlyMap<string, string> = new Map([
  ["kid", "#f7cfa6"],
  ["surfer", "#d69a6b"],
  ["diver", "#a8704a"],
  ["marina", "#f2c29a"],
  ["pip", "#ffdcbc"],
  ["atlas", "#8a5a3b"],
  ["celeste", "#f5caa8"],
  ["milo", "#c68a5c"],
  ["marrowind", "#b87a52"],
  ["astravale", "#f0c09a"],
  ["latch", "#d9a071"],
  ["voltessa", "#7c5134"],
  ["slipstream", "#e8b48a"],
  ["prismara", "#f6d0ae"],
  ["titanbloom", "#9c6440"],
  ["mindweaver", "#e2ad84"],
  ["frostveil", "#fbe0c8"],
  ["emberheart", "#b8784e"],
  ["umbraward", "#6e4730"],
  ["nightrelay", "#c98f64"],
  ["kiterowan", "#e9b58c"],
  ["fairy", "#ffe0c8"],
]);

/**
 * The hash of the id picks the entry, so a species keeps its colour from run to run. Adding,
 * removing or reordering colours changes the eyes of existing characters.
 */
const IRIS_COLORS = ["#6b4226", "#3a7bd5", "#2e9e6a", "#8a5a2b", "#7a4fc9", "#1f7f9b"] as const;

/**
 * Ids are split at single spaces, so a doubled space would yield an empty id. An id listed under
 * two gaits gets the later one. A rig that hovers ignores this table, and a branch that sets loco
 * itself overrides it.
 */
const GAITS: Partial<Record<SpeciesRig["loco"], string>> = {
  trot: "fox cat otter gecko monkey dog redpanda tiger raccoon hedgehog magicfox dragonling lion pig mouse",
  plod: "panda turtle bear koala sloth capybara hippo elephant crocodile gorilla rhino dinosaur trex",
  hop: "hamster bunny frog squirrel magicalbunny",
  stride: "giraffe zebra flamingo unicorn",
  waddle: "chick duck whale penguin shark dolphin parrot toucan seal axolotl peacock owl mushroom",
  squish: "octopus slime cosmicblob",
  scuttle: "crab",
};

/** Species without a row walk. */
const SPECIES_GAITS: ReadonlyMap<string, SpeciesRig["loco"]> = new Map(
  Object.entries(GAITS).flatMap(([gait, ids]) =>
    ids.split(" ").map((id): [string, SpeciesRig["loco"]] => [id, gait as SpeciesRig["loco"]]),
  ),
);

// ---------------------------------------------------------------- vehicles and snacks

/** A character whose whole body is one object with a face on it. */
interface ObjectBody {
  /** Half width and half height. */
  rx: number;
  /**
   * Becomes headRy, so it also sets the height of the centre: the body's lower edge rests on the
   * hip line. The bus has its hip line at 1 and its centre at 1 - 16 = -15.
   */
  ry: number;
  /** The eye line, from the body's centre. */
  eyeY: number;
  /** Half the distance between the eyes. */
  eyeGap: number;
  /** A factor. */
  eyeSize: number;
  /**
   * Gives shoes and a hopping gait; without legs, a body that doesn't hover squishes along.
   */
  legs?: boolean;
  arms?: boolean;
  /**
   * Replaces the hover derived from the idle motion. Where absent, the body stays on the ground
   * even if its idle is "float" or "hover".
   */
  hover?: boolean;
  /** True where absent. */
  blush?: boolean;
  /** Half the distance between the feet, 5.5 where absent. */
  legX?: number;
  /** Half the width between the shoulders, rx - 1.5 where absent. */
  armX?: number;
}

/**
 * Read only for species whose anatomy is "object" and that no earlier branch has claimed. The ice
 * cream shows why armX exists: its shoulders are (6.5 - 0.2) * 2 = 12.6 wide, where its rx of 14
 * alone would give 24.6.
 */
const OBJECT_BODIES: ReadonlyMap<string, ObjectBody> = new Map<string, ObjectBody>([
  ["helicopter", { rx: 16, ry: 13, eyeY: -2, eyeGap: 4.6, eyeSize: 0.9, hover: true }],
  ["car", { rx: 18, ry: 13, eyeY: 3, eyeGap: 8.6, eyeSize: 0.85 }],
  ["plane", { rx: 12, ry: 12, eyeY: -3, eyeGap: 3.8, eyeSize: 0.8, hover: true }],
  ["bus", { rx: 16, ry: 16, eyeY: -4, eyeGap: 5.4, eyeSize: 0.88 }],
  ["train", { rx: 16, ry: 15, eyeY: -1.5, eyeGap: 4.6, eyeSize: 0.85 }],
  ["rocket", { rx: 11, ry: 17, eyeY: -3.5, eyeGap: 3.4, eyeSize: 0.75, hover: true, blush: false }],
  ["ufo", { rx: 19, ry: 12, eyeY: -4, eyeGap: 3.9, eyeSize: 0.8, hover: true }],
  ["scooter", { rx: 14, ry: 15, eyeY: -5, eyeGap: 3.4, eyeSize: 0.75, blush: false }],
  ["tractor", { rx: 18, ry: 15, eyeY: 3, eyeGap: 6, eyeSize: 0.7 }],
  ["donut", { rx: 17, ry: 15, eyeY: -0.5, eyeGap: 6.6, eyeSize: 1.05, legs: true, arms: true }],
  ["pizza", { rx: 16, ry: 16, eyeY: -4, eyeGap: 5.2, eyeSize: 0.9, legs: true, legX: 3 }],
  [
    "icecream",
    { rx: 14, ry: 18, eyeY: 2.5, eyeGap: 3.8, eyeSize: 0.78, arms: true, blush: false, armX: 6.5 },
  ],
  ["cupcake", { rx: 15, ry: 16, eyeY: -6, eyeGap: 5, eyeSize: 0.9, legs: true, legX: 5 }],
  ["burger", { rx: 17, ry: 15, eyeY: -6, eyeGap: 5.5, eyeSize: 0.9, arms: true, armX: 15.5 }],
  ["cookie", { rx: 15, ry: 15, eyeY: -2, eyeGap: 5.5, eyeSize: 0.9, legs: true }],
  [
    "chocolate",
    {
      rx: 13,
      ry: 17,
      eyeY: 1,
      eyeGap: 4.6,
      eyeSize: 0.8,
      legs: true,
      arms: true,
      blush: false,
      legX: 4.5,
      armX: 11.5,
    },
  ],
  ["lollipop", { rx: 15, ry: 18, eyeY: -5, eyeGap: 5, eyeSize: 0.95 }],
  ["watermelon", { rx: 17, ry: 13, eyeY: -4, eyeGap: 5.5, eyeSize: 0.9, legs: true }],
  [
    "banana",
    {
      rx: 10,
      ry: 18,
      eyeY: -4,
      eyeGap: 3.6,
      eyeSize: 0.78,
      legs: true,
      arms: true,
      blush: false,
      legX: 3.6,
      armX: 8.5,
    },
  ],
]);

// ---------------------------------------------------------------- the branches of the builder

/** What a branch decides: fields of the rig, and the lengths that only the layout needs. */
type Build = Partial<SpeciesRig> & {
  /** From the shoulder line to the hip line. */
  torsoLen?: number;
  /** From the end of the leg to the ground, filled by the foot. */
  footRoom?: number;
};

/**
 * Looked up in the human branch only, so an id that is built by another branch gets no cape from
 * being listed here. The same holds for the boots below.
 */
const CAPED = new Set(["umbraward", "nightrelay", "mindweaver", "astravale", "emberheart"]);
const BOOTED = new Set(["diver", "marina", "atlas", "marrowind", "pip"]);

/**
 * Works in layers, each overwriting the one before: proportions, then anatomy, then the id. An
 * adult titan starts with a torsoLen of 15 and ends with 17, but keeps the adult headRy of 13
 * because the titan layer doesn't name it. With proportions that are neither adult nor school-age,
 * the defaults in buildSpeciesRig hold, as for the kid.
 */
function humanBuild(id: string, traits: SpeciesTraits): Build {
  const build: Build = { material: "skin", skin: SKIN_TONES.get(id) ?? DEFAULT_SKIN };
  if (traits.proportions === "adult") {
    Object.assign(build, {
      legLen: 8.5,
      torsoLen: 15,
      shoulderW: 18,
      waistW: 12,
      hipW: 13.5,
      headRx: 13.6,
      headRy: 13,
      armLen: 12,
    });
  } else if (traits.proportions === "school-age") {
    Object.assign(build, {
      legLen: 6,
      torsoLen: 12,
      shoulderW: 15.5,
      waistW: 12,
      hipW: 13,
      headRx: 14,
      headRy: 13.2,
      armLen: 9.5,
    });
  }
  if (traits.anatomy === "heroic") {
    Object.assign(build, { shoulderW: 21, waistW: 12.5, armW: 5.2, leg: "boot" });
  } else if (traits.anatomy === "titan") {
    Object.assign(build, {
      shoulderW: 25,
      waistW: 16,
      hipW: 16,
      torsoLen: 17,
      armW: 6.4,
      legW: 6.4,
      legX: 4.6,
      armLen: 13,
      leg: "boot",
    });
  }
  // These come after the anatomy, so that the footwear of a single id wins over the boots of
  // heroes and titans.
  if (id === "surfer") build.leg = "sandal";
  if (BOOTED.has(id)) build.leg = "boot";
  if (CAPED.has(id)) build.cape = true;
  if (id === "kiterowan") build.wings = "kite";
  if (id === "fairy") Object.assign(build, { wings: "fairy", leg: "shoe" });
  return build;
}

/**
 * Spread first in a bird's row, so that the fields after it win: the penguin swaps the wings for
 * flippers. Head size, shoulders and footRoom still come from animalBuild. The parrot and the
 * toucan hold this very object, which is fine as long as builds are copied and not changed in
 * place.
 */
const BIRD: Build = {
  material: "feather",
  head: "bird",
  arm: "wing",
  leg: "bird",
  legLen: 4,
  legW: 3,
  mouth: "beak",
  torso: "bird",
  tail: "feathers",
  waistW: 18,
  hipW: 17,
};

const SWIMMER: Build = {
  material: "gloss",
  head: "teardrop",
  arm: "flipper",
  leg: "webbed",
  tail: "fin",
  headRx: 14.5,
  headRy: 15,
  mouth: "wide",
  eyeGap: 6.6,
};

const HEAVY: Build = { waistW: 19, hipW: 18, legW: 6.2 };
/**
 * The longer leg lifts the hips: 5 - 3.5 - 6.5 = -5, against -3 for an animal with the ordinary
 * legLen of 4.5.
 */
const HOOFED: Build = { head: "tall", headRy: 15, leg: "hoof", arm: "hoof", legLen: 6.5 };

/** What sets an animal apart from the ordinary one. */
const ANIMALS: ReadonlyMap<string, Build> = new Map<string, Build>([
  ["bunny", { tail: "puff" }],
  ["magicalbunny", { tail: "puff" }],
  ["redpanda", { tail: "ringed" }],
  ["raccoon", { tail: "ringed" }],
  ["squirrel", { tail: "squirrel" }],
  ["monkey", { tail: "curl" }],
  ["dinosaur", { tail: "dino", head: "wide", material: "scale", legW: 6.5 }],
  [
    "trex",
    {
      tail: "dino",
      head: "wide",
      headRx: 18.5,
      headRy: 14,
      material: "scale",
      legW: 7.4,
      legX: 4.8,
      armLen: 4.2,
      armW: 3.4,
      waistW: 18.5,
      hipW: 18,
      mouth: "shark",
    },
  ],
  [
    "octopus",
    {
      material: "gloss",
      head: "dome",
      headRx: 15.5,
      headRy: 13.5,
      torso: "none",
      arm: "none",
      leg: "none",
      tail: "none",
      mouth: "wide",
      eyeY: 3,
    },
  ],
  ["dragonling", { tail: "dragon", wings: "bat", material: "scale", head: "wide" }],
  ["unicorn", { ...HOOFED, tail: "rainbow" }],
  [
    "turtle",
    {
      material: "scale",
      head: "animal",
      headRx: 14,
      headRy: 13,
      tail: "stub",
      arm: "flipper",
      leg: "webbed",
      mouth: "wide",
    },
  ],
  [
    "frog",
    {
      material: "gloss",
      head: "wide",
      headRx: 17.5,
      headRy: 12,
      eyeY: -11,
      eyeGap: 7.4,
      leg: "webbed",
      arm: "mitten",
      mouth: "wide",
    },
  ],
  [
    "gecko",
    {
      material: "scale",
      head: "animal",
      headRx: 16,
      headRy: 13,
      eyeGap: 7,
      eyeSize: 1.3,
      leg: "webbed",
      arm: "mitten",
      mouth: "wide",
    },
  ],
  [
    "axolotl",
    {
      material: "gloss",
      head: "wide",
      headRx: 17,
      headRy: 12.5,
      tail: "fin",
      leg: "webbed",
      arm: "mitten",
      mouth: "wide",
    },
  ],
  ["penguin", { ...BIRD, leg: "webbed", legW: 4.5, arm: "flipper", tail: "stub" }],
  ["parrot", BIRD],
  ["toucan", BIRD],
  ["owl", { ...BIRD, headRx: 16.5, eyeGap: 6.8, eyeSize: 1.25, eye: "anime" }],
  ["peacock", { ...BIRD, tail: "peacock" }],
  ["chick", { ...BIRD, headRx: 15.5, headRy: 14, tail: "stub", waistW: 17, hipW: 16 }],
  ["duck", { ...BIRD, leg: "webbed", legW: 4.5, tail: "stub", mouth: "none" }],
  [
    "flamingo",
    {
      ...BIRD,
      legLen: 15,
      legW: 2.6,
      legX: 2.6,
      headRx: 11.5,
      headRy: 10.5,
      torsoLen: 12,
      shoulderW: 13,
      waistW: 16,
      hipW: 14,
    },
  ],
  ["shark", { ...SWIMMER, mouth: "shark" }],
  ["dolphin", SWIMMER],
  ["whale", { ...SWIMMER, headRx: 16.5, headRy: 15, waistW: 19, hipW: 18 }],
  ["seal", { material: "gloss", arm: "flipper", leg: "webbed", tail: "fin" }],
  [
    "crab",
    {
      material: "gloss",
      head: "wide",
      headRx: 18,
      headRy: 11,
      eyeY: -15,
      eyeGap: 6,
      arm: "claw",
      armW: 4,
      leg: "bird",
      legW: 3.2,
      legLen: 5,
      mouth: "wide",
      torsoLen: 9,
      tail: "none",
      shoulderW: 16,
    },
  ],
  ["gorilla", { armLen: 13, armW: 7, shoulderW: 22, torsoLen: 14, legW: 6.5, legX: 4.8, headRx: 14.5 }],
  ["rhino", { head: "wide", headRx: 16.5, material: "scale", legW: 6.5, leg: "hoof", tail: "stub" }],
  ["bear", HEAVY],
  ["panda", HEAVY],
  ["koala", HEAVY],
  ["capybara", { head: "wide", headRy: 13, waistW: 19, hipW: 18 }],
  ["lion", { waistW: 18 }],
  [
    "elephant",
    { head: "wide", headRx: 16.5, headRy: 14.5, waistW: 20, hipW: 19, legW: 7, tail: "thin", mouth: "none" },
  ],
  ["giraffe", HOOFED],
  ["zebra", HOOFED],
  ["pig", { head: "wide", headRx: 16.5, waistW: 18, hipW: 18, tail: "stub", mouth: "wide" }],
  [
    "crocodile",
    {
      material: "scale",
      head: "wide",
      headRx: 17,
      headRy: 12.5,
      eyeY: -5,
      eyeGap: 6.6,
      tail: "dino",
      mouth: "shark",
    },
  ],
  ["mouse", { headRx: 14.5 }],
  ["hamster", { headRx: 16, headRy: 13.5, waistW: 19, hipW: 18, tail: "none" }],
  [
    "hippo",
    {
      head: "wide",
      headRx: 17.5,
      headRy: 14,
      eyeY: -4,
      waistW: 21,
      hipW: 20,
      legW: 6.8,
      tail: "stub",
      material: "gloss",
      mouth: "wide",
    },
  ],
  ["hedgehog", { tail: "none" }],
  ["sloth", { armLen: 11 }],
]);

/**
 * The ordinary animal, then the big eyes, then the row of the species. The order matters: the
 * owl's eyeSize of 1.25 and the gecko's 1.3 must win over the 1.2 of big eyes. An animal without a
 * row is complete as it is, since spreading undefined adds nothing.
 */
function animalBuild(id: string, traits: SpeciesTraits): Build {
  const bigEyes: Build = traits.eyeStyle === "big" ? { eyeSize: 1.2, eye: "anime" } : {};
  return {
    material: "fur",
    skin: null,
    head: "animal",
    headRx: 15.5,
    headRy: 14,
    torso: "belly",
    shoulderW: 15,
    waistW: 17,
    hipW: 17,
    arm: "paw",
    armLen: 9,
    armW: 5.2,
    leg: "paw",
    legLen: 4.5,
    legW: 5.8,
    legX: 4.2,
    footRoom: 3.5,
    eye: "bead",
    eyeY: 1,
    eyeGap: 6.2,
    mouth: traits.muzzle ? "muzzle" : "wide",
    brows: false,
    tail: traits.tail,
    ...bigEyes,
    ...ANIMALS.get(id),
  };
}

/**
 * Needs hover because a hovering robot has no legs, which changes its layout as well: its hips are
 * at -2, while legs of 6 with a footRoom of 3.5 put them at -4.5.
 */
function robotBuild(id: string, traits: SpeciesTraits, hover: boolean): Build {
  return {
    material: "metal",
    skin: null,
    head: traits.head === "round" ? "dome" : "square",
    headRx: 15.5,
    headRy: 13,
    torso: "box",
    torsoLen: 13.5,
    shoulderW: 18,
    waistW: 15,
    hipW: 15,
    arm: "robot",
    armW: 4.2,
    leg: hover ? "none" : "robot",
    legW: 4.8,
    legLen: 6,
    footRoom: 3.5,
    eye: "led",
    mouth: "led",
    brows: false,
    blush: false,
    eyeY: 0,
    eyeGap: 5.8,
    wings: id === "robobee" ? "bee" : "none",
  };
}

/**
 * Starts from a suited body with boots and overwrites it for the few ids that look different.
 * Mouth, blush and kind of arm aren't named in the common part, so they come from the defaults in
 * buildSpeciesRig.
 */
function alienBuild(id: string, traits: SpeciesTraits): Build {
  const build: Build = {
    material: "gloss",
    skin: null,
    head: traits.head === "round" || traits.head === "oval" ? "dome" : "teardrop",
    headRx: 15.5,
    headRy: 15.5,
    torso: "suit",
    torsoLen: 11.5,
    shoulderW: 14,
    waistW: 10.5,
    hipW: 12.5,
    armW: 3.8,
    armLen: 10,
    leg: "boot",
    legW: 4,
    legLen: 7,
    eye: "alien",
    eyeY: 3,
    eyeGap: 6.2,
    brows: false,
  };
  if (id === "slime" || id === "cosmicblob") {
    // hover and loco are set here because the idle motion may say that the species floats. Without
    // hover: false the layout would put the hip line at -2 instead of 5, and the goo would no
    // longer rest on the ground.
    Object.assign(build, {
      material: "goo",
      head: "blob",
      torso: "blob",
      arm: "nub",
      leg: "none",
      hover: false,
      loco: "squish",
      headRx: 18,
      headRy: 17,
      eyeY: -2,
      eye: id === "cosmicblob" ? "alien" : "anime",
      eyeSize: 1.05,
    });
  } else if (id === "spacecat") {
    // Only the head, its face, the material and the tail change; the suit, the boots and the
    // head's size stay those of an alien.
    Object.assign(build, {
      material: "fur",
      head: "animal",
      eye: "anime",
      mouth: "muzzle",
      eyeY: 1,
      tail: "thin",
    });
  }
  return build;
}

/**
 * The head is the whole body, so there is no torso, and arms and legs attach to the head's
 * outline. Hovering decides the gait before legs do.
 */
function objectBuild(body: ObjectBody): Build {
  const { rx, ry, eyeY, eyeGap, eyeSize, hover = false } = body;
  return {
    material: "gloss",
    skin: null,
    head: "blob",
    torso: "none",
    headRx: rx,
    headRy: ry,
    eyeY,
    eyeGap,
    eyeSize,
    eye: "anime",
    mouth: "human",
    brows: false,
    blush: body.blush ?? true,
    arm: body.arms ? "nub" : "none",
    leg: body.legs ? "shoe" : "none",
    legLen: 3.5,
    legW: 4.4,
    legX: body.legX ?? 5.5,
    // Arms hang 0.2 outside the shoulders.
    shoulderW: ((body.armX ?? rx - 1.5) - 0.2) * 2,
    hover,
    loco: hover ? "float" : body.legs ? "hop" : "squish",
  };
}

/**
 * Merged over the few common fields in buildFor, so a row can bring back what those switch off, as
 * the mushroom does with its skin.
 */
const MAGICAL: ReadonlyMap<string, Build> = new Map<string, Build>([
  ["mushroom", { skin: "#fff1dc", material: "skin", leg: "boot", headRy: 12.5 }],
  ["starling", { torso: "suit", leg: "boot" }],
  ["cloudy", { material: "cloud", head: "cloud", torso: "cloud", arm: "nub", leg: "none", headRx: 16.5 }],
  ["crystalcreature", { material: "crystal", head: "gem", torso: "suit", leg: "boot", headRy: 15 }],
  ["forestspirit", { head: "tall", torso: "suit", leg: "none", headRy: 14.5 }],
  [
    "pumpkinhead",
    { head: "wide", headRx: 16.5, headRy: 13, torso: "suit", leg: "boot", mouth: "shark", blush: false },
  ],
  ["ghost", { headRx: 15, headRy: 14, torso: "none", arm: "none", leg: "none" }],
]);

/**
 * Ids from other families that are built like humans; those in the next set are built like
 * animals. Only the branch changes: family stays as the traits give it, so an id of the second set
 * may hover, which the family "ANIMALS" rules out.
 */
const HUMAN_LIKE = new Set(["kiterowan", "fairy"]);
const ANIMAL_LIKE = new Set(["magicfox", "dragonling", "unicorn", "magicalbunny"]);

/**
 * The first match wins, and the two id sets are tested along with the family so that they take
 * precedence over the later branches.
 */
function buildFor(id: string, traits: SpeciesTraits, hover: boolean): Build {
  const { family } = traits;
  if (family === "HUMANS" || HUMAN_LIKE.has(id)) return humanBuild(id, traits);
  if (family === "ANIMALS" || ANIMAL_LIKE.has(id)) return animalBuild(id, traits);
  if (family === "ROBOTS") return robotBuild(id, traits, hover);
  if (family === "ALIENS") return alienBuild(id, traits);
  // Is false for another anatomy and undefined for an object without a row; both fall through to
  // the last line.
  const body = traits.anatomy === "object" && OBJECT_BODIES.get(id);
  if (body) return objectBuild(body);
  // An id without a row keeps the default human shape, only glossy and without brows.
  return { skin: null, material: "gloss", brows: false, ...MAGICAL.get(id) };
}

// ---------------------------------------------------------------- the builder

/** Stands the body on the ground line and the head on the shoulders. */
function layOut(rig: SpeciesRig, torsoLen: number, footRoom: number): void {
  // No paws or hooves hang in the air. Every species that hovers on legs wears shoes or boots anyway.
  if (rig.hover && rig.leg !== "none" && rig.leg !== "boot" && rig.family !== "ROBOTS") rig.leg = "shoe";

  // The leg and the foot are stacked upward from y = 5. For the kid that is 5 - 3 - 6.5 = -4.5.
  // Without legs the hip line depends on whether the body hovers and, if not, on the kind of
  // torso.
  if (rig.leg !== "none") rig.hipY = 5 - footRoom - rig.legLen;
  else if (rig.hover) rig.hipY = -2;
  else rig.hipY = rig.torso === "blob" ? 5 : rig.torso === "cloud" ? 3 : 1;

  // The head is the body here, so its lower edge lies on the hip line and torsoLen has no effect.
  // The slime's centre is at 5 - 17 = -12. The shoulder line only says where arms attach.
  if (rig.torso === "blob" || rig.torso === "none") {
    rig.shoulderY = rig.hipY - 14;
    rig.headCY = rig.hipY - rig.headRy;
  } else if (rig.torso === "cloud") {
    // Adding 6 sinks the head into the cloud: -14 - 13.5 + 6 = -21.5 for cloudy.
    rig.shoulderY = rig.hipY - 12;
    rig.headCY = rig.shoulderY - rig.headRy + 6;
  } else {
    // For the kid the shoulders are at -4.5 - 13 = -17.5 and the head's centre at -17.5 - 13.5 +
    // 1.6 = -29.4. Metal heads overlap less, by 0.8.
    rig.shoulderY = rig.hipY - torsoLen;
    // The head overlaps the shoulders.
    rig.headCY = rig.shoulderY - rig.headRy + (rig.material === "metal" ? 0.8 : 1.6);
  }

  // Exceptions overwrite the general result, so this has to follow it. The flamingo and the crab
  // still build on the shoulderY found above.
  switch (rig.id) {
    case "flamingo":
      // The head stands forward on a long neck.
      rig.headCY = rig.shoulderY - 17;
      rig.headX = 5;
      break;
    case "crab":
      // The crab's head sinks between its shoulders: with a headRy of 11, its lower edge is 5
      // below the shoulder line.
      rig.headCY = rig.shoulderY - 6;
      break;
    case "octopus":
    case "ghost":
      // Fixed heights, whether the species hovers or not. hipY must be set before headCY, which is
      // derived from it: -4 - 13.5 + 2 = -15.5 for the octopus and -4 - 14 - 4 = -22 for the
      // ghost.
      rig.hipY = -4;
      rig.shoulderY = -18;
      rig.headCY = rig.hipY - rig.headRy + (rig.id === "octopus" ? 2 : -4);
      break;
  }
}

function buildSpeciesRig(species: string): SpeciesRig {
  const sp = speciesTraitsFor(species);
  // Compares by identity: an unknown name that gets the kid's own traits object also takes the
  // kid's id. Skin, iris, gait and the tables all go by id, so the result equals the kid's rig.
  const id = sp === speciesTraitsFor("kid") ? "kid" : species;
  // A first answer only. Objects and the gooey aliens replace it through their build.
  const hover = (sp.idle === "float" || sp.idle === "hover") && sp.family !== "ANIMALS";
  // Takes the two layout lengths out of the build, so that they don't end up as fields of the rig.
  const { torsoLen = 13, footRoom = 3, ...build } = buildFor(id, sp, hover);
  // The build is spread last and wins over every default above it. A key that is present with the
  // value undefined would wipe out its default too, so a branch should leave out what it doesn't
  // decide. The zeros for hipY, shoulderY and headCY are placeholders until layOut fills them in.
  const rig: SpeciesRig = {
    id,
    sp,
    family: sp.family,
    material: "skin",
    skin: SKIN_TONES.get(id) ?? null,
    iris: IRIS_COLORS[fnv1a(id) % IRIS_COLORS.length],
    hover,
    loco: hover ? "float" : (SPECIES_GAITS.get(id) ?? "walk"),
    head: "human",
    headRx: 14.5,
    headRy: 13.5,
    headCY: 0,
    headX: 0,
    torso: "tee",
    hipY: 0,
    shoulderY: 0,
    shoulderW: 17,
    waistW: 12.5,
    hipW: 14,
    arm: "mitten",
    armLen: 10.5,
    armW: 4.6,
    leg: "shoe",
    legLen: 6.5,
    legW: 5,
    legX: 3.6,
    eye: "anime",
    eyeY: 2,
    eyeGap: 5.8,
    eyeSize: 1,
    mouth: "human",
    brows: true,
    blush: true,
    tail: "none",
    wings: "none",
    cape: false,
    ...build,
  };
  layOut(rig, torsoLen, footRoom);
  return rig;
}

const rigs = new Map<string, SpeciesRig>();

/** The rig of a species, built once; an unknown species gets the kid's. */
export function speciesRig(species: string): SpeciesRig {
  // Callers share the stored object, so changing a rig would change it for every character of that
  // species. The key is the name as given: each unknown name has an entry of its own, equal to the
  // kid's but not the same object.
  let rig = rigs.get(species);
  if (!rig) {
    rig = buildSpeciesRig(species);
    rigs.set(species, rig);
  }
  return rig;
}

/** The top of the head; y grows downward. */
export function headTopY(rig: SpeciesRig): number {
  return rig.headCY - rig.headRy;
}

/** Lifted off the ground while standing: more species than those whose rig hovers. */
export function speciesFloats(species: string): boolean {
  // The slime's rig has hover false, yet it counts as floating here because its idle motion does.
  const { sp, hover } = speciesRig(species);
  return hover || sp.idle === "float" || sp.idle === "hover";
}

/** The head's half width in the drawings of hats and glasses. */
export const WEAR_HEAD_RX = 14.2;

/** The frog and the crab: their eyes stand on top of the head, to be seen from all sides. */
export function hasEyesOnTop({ eyeY, headRy }: SpeciesRig): boolean {
  // The frog's eyes at -11 lie above -12 / 2 = -6, and the crab's at -15 above -5.5.
  return eyeY < -headRy / 2;
}

/** Where hats sit, from the head's centre. */
export function hatAnchorY(rig: SpeciesRig): number {
  const { id, headRx, headRy, eyeY, eyeSize } = rig;
  // A little below the top of the head, in proportion to its width: -13.5 + 3 * 14.5 / 14.2 is
  // about -10.4 for the kid. The mushroom's hat sits 9 higher.
  const anchor = -headRy + (3 * headRx) / WEAR_HEAD_RX - (id === "mushroom" ? 9 : 0);
  // The smaller y is the higher one, so the hat clears the eyes. With a headRx of 17.5, a headRy
  // of 12 and eyes of size 1 at -11, the anchor moves from about -8.3 up to -11 - 4.5 - 1 = -16.5.
  return hasEyesOnTop(rig) ? Math.min(anchor, eyeY - 4.5 * eyeSize - 1) : anchor;
}
