/** Keeps each entity's baked parts and its motion from frame to frame. */
import { DEFAULT_CUSTOM_COLOR, lighten } from "../../core/color";
import { parseGlassesCode } from "../../data/catalogue/glasses";
import { parseHatCode } from "../../data/catalogue/hats";
import { parseShirtCode } from "../../data/catalogue/shirts";
import { hexOr } from "../../data/catalogue/wearables";
import { bakeGroup, bakeRelief, bakeStep, touchGroup } from "../kit/bakeCache";
import { derivePalette } from "./palette";
import { speciesRig } from "./speciesRig";
import type { CharacterDrawState, DrawableEntity } from "./types";

/** How far baked parts may be enlarged, so that a camera that breathes doesn't bake everybody anew. */
const STRETCH = 1.09;

const AT_REST = {
  facing: 1,
  phase: 0,
  move: 0,
  dash: 0,
  lastX: 0,
  lastY: 0,
  lastT: 0,
  init: false,
  view: "front",
  yaw: 0,
  bodyYaw: 0,
  bodyBack: false,
  tailSide: 1,
} as const;

const states = new WeakMap<DrawableEntity, CharacterDrawState>();

function steadyScale(known: CharacterDrawState | undefined, zoom: number): number {
  const wanted = zoom * Math.SQRT1_2 ** bakeRelief();
  const scale = bakeStep(wanted);
  return known && scale > known.s && wanted <= known.s * STRETCH ? known.s : scale;
}

/**
 * The entity's state for a zoom in pixels a unit. After a change of the look or the scale its parts are baked
 * anew, but its motion goes on.
 */
export function drawStateFor(entity: DrawableEntity, zoom: number): CharacterDrawState {
  const known = states.get(entity);
  const s = steadyScale(known, zoom);
  const { species, base, light, hat, shirt, glasses } = entity;
  if (
    known &&
    known.s === s &&
    !known.g.dead &&
    known.species === species &&
    known.base === base &&
    known.light === light &&
    known.hat === hat &&
    known.shirt === shirt &&
    known.glasses === glasses
  ) {
    touchGroup(known.g);
    return known;
  }

  const rig = speciesRig(species);
  const hatLook = parseHatCode(hat);
  const shirtLook = parseShirtCode(shirt);
  const body = hexOr(base, DEFAULT_CUSTOM_COLOR);
  const state: CharacterDrawState = {
    ...(known ?? AT_REST),
    species,
    base,
    light,
    hat,
    shirt,
    glasses,
    s,
    g: bakeGroup([species, base, light, hat, shirt, glasses, s].join("|")),
    rig,
    pal: derivePalette(rig, body, hexOr(light, lighten(body)), shirtLook),
    hatLook: hatLook.hat.shape ? hatLook : null,
    shirtLook,
    glassesLook: parseGlassesCode(glasses),
  };
  states.set(entity, state);
  return state;
}
