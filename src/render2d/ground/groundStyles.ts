/*
 * Turns a world theme into the colours, patterns, details and strengths its ground is drawn with.
 * The hand-made styles are built once, when the module loads: restyle lays hex texts and other
 * fields over a parent style, and some results are parents in turn, so a parent must be declared
 * before the styles that copy it. groundStyleFor looks a theme up by id, has deriveGroundStyle
 * compute a style where the table has none, and caches the result. Styles share colour triples and
 * detail lists with their parents, so changing one in place would show in other worlds.
 */
import { hexToRgb, type Rgb } from "../../core/color";
import type { WorldTheme } from "../../sim/types";

type GroundKind =
  "meadow" | "cloudmeadow" | "jungle" | "rock" | "metal" | "snow" | "candy" | "moss" | "regolith" | "seabed";

type BandKind =
  "beach" | "mud" | "stone" | "basalt" | "cloudfringe" | "craterrim" | "plate" | "caramel" | "ice";

/**
 * What surrounds the land; over a sky or in space it is a floating island. "floor" is a planked room, which no world
 * is yet.
 */
export type SurfaceKind = "water" | "lava" | "sky" | "space" | "floor";

export type DetailKind =
  | "tuft"
  | "clover"
  | "speckflower"
  | "pebble"
  | "shellbit"
  | "starfish"
  | "leaflitter"
  | "fern"
  | "glowspeck"
  | "cobble"
  | "ash"
  | "ember"
  | "puff"
  | "crater"
  | "glint"
  | "snowdrift"
  | "sprinkle"
  | "rivet";

/** About one cell in `every` gets the detail. */
export type DetailRule = readonly [kind: DetailKind, every: number];

/** How the ground of one world looks. One shared record per world, only ever read. */
export interface GroundStyle {
  /** Pattern of the inland ground. */
  ground: GroundKind;
  /** Pattern of the band along the coast. */
  band: BandKind;
  /**
   * Decides which painter drawSurface runs and which strokes drawCoast makes, so strengths such as
   * causticAlpha and washAlpha have no effect there over a sky or in space.
   */
  surface: SurfaceKind;
  /** Ground tones: dark, middle, light. */
  g0: Rgb;
  g1: Rgb;
  g2: Rgb;
  /** Band tones: dark, light. */
  b0: Rgb;
  b1: Rgb;
  /** The band's wet edge at the waterline. */
  wet: Rgb;
  /** Seabed seen through the water near the land. */
  seabed: Rgb;
  /** Water from the coast outward. */
  shallow: Rgb;
  mid: Rgb;
  deep: Rgb;
  /** Beyond the map. */
  outside: Rgb;
  foam: Rgb;
  /** Strength of the foam, 0..1; at 0 a water world has no coast strokes either. */
  foamAlpha: number;
  /** Strength of the moving light on the seabed, 0..1. */
  causticAlpha: number;
  /** Strength of the wide wash along the coast, 0..1. */
  washAlpha: number;
  /** Cliff of a floating island, at its edge and at its foot. */
  cliffTop: Rgb;
  cliffBottom: Rgb;
  /** A glowing line just inside the coast, or null. */
  rim: Rgb | null;
  /** Small details of inland cells, in order. */
  details: readonly DetailRule[];
  /** Small details of band cells, in order. */
  bandDetails: readonly DetailRule[];
  /** Outline of the world's props and ships, as rgba(). */
  ink: string;
  /** Cloud shadows drift over the world. */
  cloudShadows: boolean;
  /** Scale of the broad tone variation of the ground. */
  variation: number;
}

// ---------------------------------------------------------------- how the table is written

/** Colours as hex texts that stand for fields of one triple each. */
interface StyleColors {
  /** g0 g1 g2 */
  ground?: string;
  /** b0 b1 */
  band?: string;
  wet?: string;
  /** shallow mid deep */
  water?: string;
  seabed?: string;
  outside?: string;
  foam?: string;
  /** cliffTop cliffBottom */
  cliff?: string;
  rim?: string;
}

/**
 * The order of the names is the order of the hex texts: the second colour of "water" goes to mid.
 * Swapping two names here would swap those tones in every style written with that entry.
 */
const COLOR_FIELDS = {
  ground: ["g0", "g1", "g2"],
  band: ["b0", "b1"],
  wet: ["wet"],
  water: ["shallow", "mid", "deep"],
  seabed: ["seabed"],
  outside: ["outside"],
  foam: ["foam"],
  cliff: ["cliffTop", "cliffBottom"],
  rim: ["rim"],
} as const;

/** "tuft 3, clover 9" */
function detailRules(text: string): DetailRule[] {
  // The separator is a comma with one space, and the kind and number are parted by one space. An
  // empty text would not give an empty list but one broken rule, so a world without details uses
  // [].
  return text.split(", ").map((rule) => {
    const [kind, every] = rule.split(" ");
    // The cast hides misspelt kinds from the type checker, and a missing number becomes NaN, so
    // the texts must be written with care.
    return [kind as DetailKind, Number(every)];
  });
}

/** A new style: the base with other colours and other fields. */
function restyle(base: GroundStyle, colors: StyleColors, fields: Partial<GroundStyle> = {}): GroundStyle {
  // The copy is shallow: replacing a field leaves the base alone, but triples and lists that
  // aren't replaced stay shared with it. Colours are written afterwards, so they win over the same
  // field given in `fields`.
  const style: GroundStyle = { ...base, ...fields };
  for (const name of Object.keys(colors) as (keyof StyleColors)[]) {
    // For the pirate world, ground "#3f8f3e #58ad4f #86c867" splits into three texts that become
    // g0, g1 and g2. This "ground" is a set of tones, while the one in `fields` is the pattern.
    const hexes = colors[name]!.split(" ");
    COLOR_FIELDS[name].forEach((field, i) => {
      // There must be as many hex texts as fields in the entry; with a shorter text hexToRgb would
      // get undefined.
      style[field] = hexToRgb(hexes[i]);
    });
  }
  return style;
}

/**
 * Builds new triples and lists on each call, so a derived style that starts from it shares nothing
 * with the hand-made ones.
 */
export function defaultGroundStyle(): GroundStyle {
  return {
    ground: "meadow",
    band: "beach",
    surface: "water",
    g0: hexToRgb("#3f9e3c"),
    g1: hexToRgb("#5cc445"),
    g2: hexToRgb("#94dd5f"),
    b0: hexToRgb("#eec17a"),
    b1: hexToRgb("#fbe2a6"),
    wet: hexToRgb("#cf9f63"),
    seabed: hexToRgb("#f3e7b8"),
    shallow: hexToRgb("#4fdde0"),
    mid: hexToRgb("#1eb0d4"),
    deep: hexToRgb("#0b6fae"),
    outside: hexToRgb("#0b6fae"),
    foam: hexToRgb("#ffffff"),
    foamAlpha: 0.85,
    causticAlpha: 0.5,
    washAlpha: 0.16,
    cliffTop: hexToRgb("#b58a5a"),
    cliffBottom: hexToRgb("#6b4a33"),
    rim: null,
    details: detailRules("tuft 3, clover 9, speckflower 11"),
    bandDetails: detailRules("pebble 23, shellbit 17, starfish 97"),
    ink: "rgba(28,40,52,0.62)",
    cloudShadows: true,
    variation: 1,
  };
}

// ---------------------------------------------------------------- the worlds

const base = defaultGroundStyle();

/**
 * Also the parent of "wildwest", which replaces most colours but keeps the rock pattern, the
 * details and the strengths set here.
 */
const egypt = restyle(
  base,
  {
    ground: "#b08949 #dcb46c #f2d79f",
    band: "#c8a05e #f3dcac",
    wet: "#a87f48",
    seabed: "#e6e0b4",
    water: "#5fe0d0 #1f9fb8 #0f5a86",
    outside: "#0f5a86",
  },
  {
    ground: "rock",
    foamAlpha: 0.8,
    washAlpha: 0.14,
    details: detailRules("pebble 7, glint 17"),
    bandDetails: detailRules("pebble 15, shellbit 47"),
    ink: "rgba(46,32,18,0.6)",
    variation: 0.85,
  },
);

const jungle = restyle(
  base,
  {
    ground: "#15522c #26803e #4fa846",
    band: "#5f4c2c #8f7a4b",
    wet: "#3f3220",
    seabed: "#8fae78",
    water: "#3cc9b0 #17968d #0c5f5f",
    outside: "#0c5f5f",
    foam: "#e8fff4",
    cliff: "#6b5433 #3a2c1c",
  },
  {
    ground: "jungle",
    band: "mud",
    foamAlpha: 0.6,
    causticAlpha: 0.38,
    washAlpha: 0.12,
    details: detailRules("fern 5, leaflitter 4, tuft 7"),
    bandDetails: detailRules("pebble 9, leaflitter 11"),
    ink: "rgba(12,30,18,0.7)",
    cloudShadows: false,
    variation: 1.2,
  },
);

/**
 * Besides being the parent of "dragon", it supplies everything but the three ground tones for
 * derived lava worlds. A change to its band, rim or ink therefore reaches worlds that have no
 * entry in the table.
 */
const volcano = restyle(
  base,
  {
    ground: "#3e3139 #5e4b53 #85706f",
    band: "#3a3140 #5a4e5c",
    wet: "#ff6a1e",
    seabed: "#ff7a22",
    water: "#ff7a22 #e04a14 #8d2412",
    outside: "#5a1a10",
    foam: "#ffd76a",
    cliff: "#3a3036 #1a1418",
    rim: "#ff7a2a",
  },
  {
    ground: "rock",
    band: "basalt",
    surface: "lava",
    foamAlpha: 0.9,
    causticAlpha: 0,
    washAlpha: 0,
    details: detailRules("ash 5, pebble 8, ember 23"),
    bandDetails: detailRules("ember 9, pebble 7"),
    ink: "rgba(12,6,10,0.8)",
    cloudShadows: false,
    variation: 1.2,
  },
);

/**
 * The parent of "space" and "music" and the start of derived space worlds. The foam, caustic and
 * wash strengths are 0 because there is no water; the light along its coast comes from `rim`.
 */
const cosmic = restyle(
  base,
  {
    ground: "#272459 #3b3775 #5a4f9a",
    band: "#1a1b40 #2d2f62",
    wet: "#64faff",
    seabed: "#000000",
    water: "#000000 #000000 #000000",
    outside: "#07091d",
    foam: "#64faff",
    cliff: "#2c2860 #0c0a24",
    rim: "#64faff",
  },
  {
    ground: "regolith",
    band: "craterrim",
    surface: "space",
    foamAlpha: 0,
    causticAlpha: 0,
    washAlpha: 0,
    details: detailRules("crater 9, glint 7, pebble 11"),
    bandDetails: detailRules("glint 5, crater 21"),
    ink: "rgba(4,4,20,0.8)",
    cloudShadows: false,
  },
);

/**
 * Takes the surface, the ink and the zero strengths from cosmic, and passes them on to "robot"
 * together with the metal ground and the rivets.
 */
const space = restyle(
  cosmic,
  {
    ground: "#6f7b98 #8f9bb8 #b3bfd8",
    band: "#3a4767 #4c5c85",
    cliff: "#3a4767 #141b30",
    rim: "#7cf3ff",
  },
  {
    ground: "metal",
    band: "plate",
    details: detailRules("rivet 5"),
    bandDetails: detailRules("rivet 4"),
  },
);

/** The worlds whose look is made by hand; every other one is derived from its palette. */
const GROUND_STYLES = new Map<string, GroundStyle>([
  ["summer", base],
  ["island", base],
  ["io", base],
  ["pirate", restyle(base, { ground: "#3f8f3e #58ad4f #86c867" })],
  [
    "heroes",
    restyle(base, {
      ground: "#2f9a62 #46b779 #79d79a",
      water: "#5a9ee8 #2a63c8 #173f9a",
      outside: "#173f9a",
    }),
  ],
  ["park", restyle(base, { ground: "#5aa446 #7cc25e #a6dc84", band: "#cfb58c #e6d4b0" })],
  [
    "carnival",
    restyle(
      base,
      {
        ground: "#39406a #4e5685 #6a739e",
        band: "#4a4358 #6d6478",
        wet: "#352f42",
        seabed: "#46609c",
        water: "#2f4a86 #1e2d5e #121a38",
        outside: "#121a38",
        foam: "#cfe0ff",
      },
      {
        foamAlpha: 0.5,
        causticAlpha: 0.26,
        washAlpha: 0.1,
        details: detailRules("tuft 4, pebble 9, glowspeck 19"),
        bandDetails: detailRules("cobble 4, pebble 11"),
        ink: "rgba(8,6,22,0.72)",
        cloudShadows: false,
      },
    ),
  ],
  ["egypt", egypt],
  ["jungle", jungle],
  [
    "ninja",
    restyle(
      jungle,
      { ground: "#2c7a4a #3f9c63 #6dbb78", band: "#7a6040 #a6875c" },
      { details: detailRules("tuft 4, leaflitter 9") },
    ),
  ],
  [
    "magic",
    restyle(
      base,
      {
        ground: "#12483c #1f6d56 #3a9476",
        band: "#3d3463 #6a5c9c",
        wet: "#2a2448",
        seabed: "#3aa6a0",
        water: "#4fe0da #219aa8 #154f78",
        outside: "#132c52",
        foam: "#b8fff6",
        cliff: "#4b3f78 #221c3e",
      },
      {
        ground: "moss",
        band: "stone",
        foamAlpha: 0.55,
        causticAlpha: 0.55,
        washAlpha: 0.1,
        details: detailRules("glowspeck 6, tuft 6, clover 13"),
        bandDetails: detailRules("cobble 3, glowspeck 13"),
        ink: "rgba(14,12,40,0.72)",
        cloudShadows: false,
        variation: 1.1,
      },
    ),
  ],
  [
    "sunset",
    restyle(
      base,
      {
        ground: "#3f6e4c #5f9163 #9ab872",
        band: "#e59a6c #f8c88e",
        wet: "#b9705a",
        seabed: "#e7b58f",
        water: "#7b93d6 #445fae #26336f",
        outside: "#26336f",
        foam: "#ffe7cf",
        cliff: "#a0685a #5c3a3e",
      },
      {
        foamAlpha: 0.75,
        causticAlpha: 0.32,
        washAlpha: 0.06,
        details: detailRules("tuft 3, speckflower 14"),
        bandDetails: detailRules("pebble 15, shellbit 19"),
        ink: "rgba(46,28,52,0.66)",
        variation: 0.9,
      },
    ),
  ],
  ["volcano", volcano],
  [
    "dragon",
    restyle(
      volcano,
      { ground: "#4b5236 #6f7a52 #95a068" },
      { details: detailRules("tuft 6, pebble 7, ash 9") },
    ),
  ],
  [
    "cloud",
    restyle(
      base,
      {
        ground: "#4fb877 #78d68d #b3ecaa",
        band: "#8fd69c #dff8d2",
        wet: "#c9c0f5",
        seabed: "#ffffff",
        water: "#ffffff #ffffff #ffffff",
        outside: "#123a86",
        cliff: "#ffffff #a99be6",
      },
      {
        ground: "cloudmeadow",
        band: "cloudfringe",
        surface: "sky",
        foamAlpha: 0,
        causticAlpha: 0,
        washAlpha: 0,
        details: detailRules("tuft 4, speckflower 7, clover 11"),
        bandDetails: detailRules("puff 2, speckflower 9"),
        ink: "rgba(40,34,96,0.58)",
        cloudShadows: false,
        variation: 0.8,
      },
    ),
  ],
  ["cosmic", cosmic],
  ["space", space],
  ["robot", restyle(space, { ground: "#707781 #8d949f #adb4bf", band: "#414956 #565f6d", rim: "#59ffe0" })],
  [
    "wildwest",
    restyle(
      egypt,
      {
        ground: "#b9693a #e29a5c #f2bd80",
        band: "#d9a868 #f3d4a0",
        wet: "#a8743c",
        water: "#5fbcd8 #2f8fc4 #1a5a8a",
        outside: "#1a5a8a",
      },
      { ink: "rgba(70,30,12,0.6)" },
    ),
  ],
  [
    "music",
    restyle(
      cosmic,
      {
        ground: "#b9a4f0 #d9c8ff #eadfff",
        band: "#d95cb8 #ff8fd8",
        wet: "#a8409a",
        cliff: "#6b3fa8 #2a1650",
        rim: "#ff7bd5",
      },
      {
        ground: "candy",
        band: "caramel",
        details: detailRules("sprinkle 7"),
        bandDetails: [],
        ink: "rgba(40,16,80,0.6)",
      },
    ),
  ],
  [
    "chocolate",
    restyle(
      base,
      {
        ground: "#4fbf4a #6ee05a #9cf07a",
        band: "#d9a868 #f0cf96",
        wet: "#8a5435",
        seabed: "#a86a40",
        water: "#8a5435 #6e3f22 #4a2a17",
        outside: "#4a2a17",
        foam: "#f6e9d4",
      },
      {
        foamAlpha: 0.6,
        causticAlpha: 0.25,
        washAlpha: 0.12,
        details: detailRules("tuft 3, sprinkle 7"),
        bandDetails: detailRules("sprinkle 11"),
        ink: "rgba(40,30,10,0.6)",
        cloudShadows: false,
        variation: 0.7,
      },
    ),
  ],
]);

// ---------------------------------------------------------------- styles from a palette

function scaled(color: Rgb, factor: number): Rgb {
  // The result isn't rounded: a channel of 114 times 0.78 is 88.92. Code that needs whole channels
  // has to round them itself, as rgbText does when it draws the surface.
  return [color[0] * factor, color[1] * factor, color[2] * factor];
}

/**
 * Maps six palette colours to the style: ground and groundAlt become the middle and light ground,
 * edgeAlt and edge the dark and light band, and the missing tones are computed from these.
 */
function deriveGroundStyle(theme: WorldTheme): GroundStyle {
  const { palette } = theme;
  const ground = hexToRgb(palette.ground);
  const groundAlt = hexToRgb(palette.groundAlt);
  const edge = hexToRgb(palette.edge);
  const edgeAlt = hexToRgb(palette.edgeAlt);
  const water = hexToRgb(palette.water);
  const shallow = hexToRgb(palette.shallow);

  // Lava and space leave before the water colours are mixed, since their surroundings come whole
  // from the hand-made styles.
  if (theme.water === "lava" || theme.water === "space") {
    const land = { g0: scaled(ground, 0.75), g1: ground, g2: groundAlt };
    // A lava world takes only its ground tones from the palette and keeps volcano's dark band
    // beside the glow. A space world takes its band tones as well, which is why the test finds the
    // palette's edge in b1.
    return theme.water === "lava" ? { ...volcano, ...land } : { ...cosmic, ...land, b0: edgeAlt, b1: edge };
  }

  // The common start of the remaining worlds. The seabed is the shallow colour moved 45 % of the
  // way to white, so a channel of 100 becomes 169.75. The deep sea and the outside get the same
  // factor, so a water channel of 200 gives 130 in both and they match.
  const style: GroundStyle = {
    ...defaultGroundStyle(),
    g0: scaled(ground, 0.78),
    g1: ground,
    g2: groundAlt,
    b0: edgeAlt,
    b1: edge,
    wet: scaled(edgeAlt, 0.8),
    seabed: shallow.map((channel) => channel + (255 - channel) * 0.45) as Rgb,
    shallow,
    mid: water,
    deep: scaled(water, 0.65),
    outside: scaled(water, 0.65),
    cloudShadows: false,
  };
  // These cases return at once, so a special water decides the look before the light does: a
  // frozen world that is moonlit still gets snow and the ice details.
  switch (theme.water) {
    case "syrup":
      return {
        ...style,
        ground: "candy",
        band: "caramel",
        details: detailRules("sprinkle 3"),
        bandDetails: detailRules("sprinkle 7"),
        foam: hexToRgb("#fff0f7"),
        causticAlpha: 0.3,
        ink: "rgba(110,30,70,0.55)",
      };
    case "frozen":
      return {
        ...style,
        ground: "snow",
        band: "ice",
        details: detailRules("snowdrift 4, glint 9"),
        bandDetails: detailRules("glint 5"),
        causticAlpha: 0.2,
        ink: "rgba(30,60,100,0.55)",
      };
    case "reef":
      return {
        ...style,
        ground: "seabed",
        band: "stone",
        details: detailRules("pebble 6, shellbit 9"),
        bandDetails: detailRules("pebble 5"),
        causticAlpha: 0.6,
        ink: "rgba(10,40,60,0.6)",
      };
  }
  // Moonlight changes the details, ink and caustics but keeps the meadow and beach patterns and
  // the palette's colours. Any other light gets the common style as it is.
  if (theme.lighting !== "moonlit") return style;
  return {
    ...style,
    details: detailRules("tuft 4, pebble 9"),
    bandDetails: detailRules("cobble 4"),
    ink: "rgba(8,8,20,0.75)",
    causticAlpha: 0.2,
  };
}

/**
 * Keyed by the theme's id alone and never emptied. A theme whose palette changes under the same id
 * keeps the style computed first.
 */
const groundStyleCache = new Map<string, GroundStyle>();

/**
 * Returns the same object on every call for an id, so a caller may compare styles by identity but
 * must not write to them.
 */
export function groundStyleFor(theme: WorldTheme): GroundStyle {
  let style = groundStyleCache.get(theme.id);
  if (!style) {
    // The table wins over the theme: for "egypt" the palette, water and lighting aren't read at
    // all.
    style = GROUND_STYLES.get(theme.id) ?? deriveGroundStyle(theme);
    groundStyleCache.set(theme.id, style);
  }
  return style;
}

/** Colours of inland ground by terrain zone; empty in worlds without zones. */
export function zoneColors({ regions = {} }: WorldTheme): Map<number, Rgb> {
  // Object.entries gives the zone numbers as strings, so they are turned back into numbers;
  // without that a lookup by a numeric zone would find nothing. A theme without regions falls back
  // to {} and gives an empty map.
  return new Map(Object.entries(regions).map(([zone, { ground }]) => [Number(zone), hexToRgb(ground)]));
}
