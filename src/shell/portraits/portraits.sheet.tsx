/*
 * Lays out portraits on sheet pages so that their fit can be compared across sizes, poses and ways
 * of drawing. One list of looks feeds nearly all cells: some draw straight through drawPortrait,
 * others request a finished snapshot and paint that image. The last page mounts the two components
 * themselves with the first look.
 */
import { GRASS, speciesColors } from "../../art/characters/gallery/sheetKit";
import { HAT_TOP } from "../../art/characters/wear/hatTops";
import { type SheetCell, type SheetPage, sheet } from "../../core/sheet";
import { HATS } from "../../data/catalogue/hats";
import type { CharacterLook } from "../../data/types";
import { CharacterPreview } from "./CharacterPreview";
import { CharacterSnapshot } from "./CharacterSnapshot";
import { drawPortrait, moodForSpecies, portraitEntity } from "./portraitFit";
import { requestSnapshot, snapshotKey } from "./snapshots";

function look(species: string, hat = ""): CharacterLook {
  return { species, ...speciesColors(species), hat, shirt: "", glasses: "" };
}

/** The tallest hats, on heads of all sorts. */
const HEADS = ["kid", "giraffe", "flamingo", "bunny", "octopus", "dragonling", "frog", "bot", "crab"];
/**
 * A shape missing from the table gives undefined, and undefined < -28 is false, so such a hat is
 * left out despite the assertion.
 */
const TALL_HATS = HATS.filter(({ shape }) => HAT_TOP.get(shape ?? "")! < -28);

/**
 * Tall hats go round the nine heads in turn: index 9 gives 9 % 9 = 0, the kid again.
 */
const LOOKS: CharacterLook[] = [
  look("kid", "straw"),
  ...["giraffe", "flamingo", "peacock", "octopus", "ghost"].map((species) => look(species)),
  ...TALL_HATS.map(({ id }, index) => look(HEADS[index % HEADS.length], id)),
];

const labelOf = ({ species, hat }: CharacterLook): string => `${species} ${hat}`;

/** An animated preview, some seconds after it appeared. */
function preview(worn: CharacterLook, size: number, scale: number, victory = false): SheetCell {
  const entity = portraitEntity(worn, victory ? "CELEBRATE" : "HAPPY", victory ? "victory" : "idle");
  // Fits are remembered under this key, so it must hold all that changes the figure's extent.
  // Without the victory flag, both poses at one size and scale would share whichever fit was
  // measured first.
  const key = JSON.stringify([worn, size, scale, victory]);
  return {
    label: labelOf(worn),
    w: size,
    h: size,
    // Just past 1.92, the last moment at which a standing figure is measured.
    draw: (ctx) => drawPortrait(ctx, { entity, size, scale, key, center: false }, 1.93),
  };
}

function still(worn: CharacterLook, size: number, scale: number, center: boolean): SheetCell {
  // Takes its mood from the species, as CharacterSnapshot does, so the cell shows the same face as
  // the component.
  const entity = portraitEntity(worn, moodForSpecies(worn.species));
  // The ratio of 2 must match the one given to requestSnapshot below, or the key would name a
  // picture of another resolution.
  const key = snapshotKey({ ...worn, size, scale, center }, 2);
  return {
    label: labelOf(worn),
    w: size,
    h: size,
    async draw(ctx) {
      const image = new Image();
      image.src = await requestSnapshot({ entity, size, scale, key, center }, 2);
      // An image that is still loading would paint nothing, so drawing waits for the decoded
      // picture.
      await image.decode();
      ctx.drawImage(image, 0, 0, size, size);
    },
  };
}

function page(name: string, scale: number, cells: () => SheetCell[]): SheetPage {
  return { name, scale, background: GRASS, cells };
}

export default sheet({
  title: "Portraits",
  pages: () => [
    page("large", 1, () => [
      ...LOOKS.map((worn) => preview(worn, 170, 2.2)),
      ...LOOKS.map((worn) => preview(worn, 150, 1.25, true)),
    ]),
    page("small", 2, () => [
      ...LOOKS.map((worn) => preview(worn, 92, 1.1)),
      ...LOOKS.map((worn) => preview(worn, 64, 0.74)),
      ...LOOKS.map((worn) => preview(worn, 36, 0.44)),
    ]),
    page("stills", 2, () => [
      ...LOOKS.map((worn) => still(worn, 104, 1.3, true)),
      ...LOOKS.map((worn) => still(worn, 56, 0.62, false)),
    ]),
    page("components", 2, () => [
      { label: "preview", w: 150, h: 150, node: <CharacterPreview {...LOOKS[0]} /> },
      { label: "snapshot", w: 104, h: 104, node: <CharacterSnapshot {...LOOKS[0]} center live /> },
    ]),
  ],
});
