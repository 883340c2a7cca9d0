/** How high hats rise, so that name labels stay clear of them. */
import { newCanvas } from "../../kit/bakeCache";
import { hatAnchorY, WEAR_HEAD_RX } from "../speciesRig";
import type { SpeciesRig } from "../types";
import { drawHat } from "./wornItems";

/** The y of each hat's highest point, in the units of its drawing: above the anchor is negative. */
export const HAT_TOP: ReadonlyMap<string, number> = new Map([
  ["antenna", -32],
  ["astrohelm", -19.5],
  ["aviator", -15],
  ["backcap", -14],
  ["bandana", -16.5],
  ["beanie", -18],
  ["berrybeanie", -17.5],
  ["boppers", -33.5],
  ["bucket", -13],
  ["candybucket", -14],
  ["cap", -12.5],
  ["captain", -16],
  ["catears", -16],
  ["chaincap", -14],
  ["chef", -27.5],
  ["coconut", -26.5],
  ["comet", -18],
  ["cowboy", -17],
  ["crown", -21.5],
  ["crystalcrown", -28],
  ["detective", -17],
  ["dinobeanie", -19.5],
  ["dragonhelm", -32],
  ["duskfin", -10],
  ["fez", -17.5],
  ["firefighter", -16.5],
  ["flamecrown", -27],
  ["flatbrim", -14],
  ["flower", -9.5],
  ["flutterband", -18],
  ["galaxybeanie", -20.5],
  ["glacier", -24],
  ["gladiator", -28],
  ["graffiticap", -14],
  ["headband", -9],
  ["headphones", -8],
  ["horns", -16],
  ["jester", -27],
  ["kabuto", -31],
  ["ledcap", -13],
  ["magictop", -33],
  ["magma", -21],
  ["monsterhorns", -28],
  ["mortarboard", -15.5],
  ["nemes", -19],
  ["ninjaband", -11],
  ["orbit", -18.5],
  ["panama", -13.5],
  ["parade", -20],
  ["partyhat", -34],
  ["phoenixhelm", -24],
  ["pirate", -14],
  ["pith", -17.5],
  ["plumehelm", -30],
  ["pombeanie", -24.5],
  ["propeller", -25],
  ["pumpkinhat", -25.5],
  ["racer", -20],
  ["ringmaster", -29.5],
  ["robin", -26],
  ["sequinbucket", -16],
  ["sharkfin", -31],
  ["snorkel", -17],
  ["spiderbeanie", -13.5],
  ["starwizard", -29.5],
  ["straw", -12],
  ["sugarspire", -23],
  ["surfcap", -13.5],
  ["tigerbeanie", -16],
  ["tophat", -22.5],
  ["tricorn", -18],
  ["unicorn", -33],
  ["viking", -25],
  ["visor", -4],
  ["witchbat", -30.5],
  ["wizard", -29],
]);

/** Pixels a unit, and the room for the tallest and widest hat. */
const SCALE = 4;
const SIZE = 280;
const ANCHOR_X = 140;
const ANCHOR_Y = 230;
/** Fainter pixels (0 to 255) are glow. */
const VISIBLE = 24;
const UNKNOWN_TOP = -14;

/** Paints a hat to find its highest point; `frame` counts only for an animated one. */
export function measureHatTop(shape: string, frame = 0): number {
  const ctx = newCanvas(SIZE, SIZE)?.getContext("2d", { willReadFrequently: true });
  if (!ctx) return UNKNOWN_TOP;
  ctx.setTransform(SCALE, 0, 0, SCALE, ANCHOR_X, ANCHOR_Y);
  try {
    drawHat(ctx, shape, "#888888", "#444444", frame, "front");
  } catch {
    // What has been painted so far counts.
  }
  const { data } = ctx.getImageData(0, 0, SIZE, SIZE);
  for (let i = 3; i < data.length; i += 4) {
    if (data[i] > VISIBLE) return (Math.floor(i / 4 / SIZE) - ANCHOR_Y) / SCALE;
  }
  return UNKNOWN_TOP;
}

const measured = new Map<string, number>();

function hatTopOffset(shape: string): number {
  let top = HAT_TOP.get(shape) ?? measured.get(shape);
  if (top === undefined) {
    top = measureHatTop(shape);
    measured.set(shape, top);
  }
  return top;
}

/** The top of a hat on the head of this species, from the ground point. */
export function hatTopY(rig: SpeciesRig, shape: string): number {
  return rig.headCY + hatAnchorY(rig) + (rig.headRx / WEAR_HEAD_RX) * hatTopOffset(shape);
}
