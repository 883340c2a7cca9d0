import type { GlassesLook } from "../../data/catalogue/glasses";
import type { HatLook } from "../../data/catalogue/hats";
import type { ShirtLook } from "../../data/catalogue/shirts";
import type { SpeciesTraits } from "../../data/catalogue/species";
import type { CharacterLook } from "../../data/types";
import type { CharacterView } from "../kit/artKit";
import type { BakeGroup } from "../kit/bakeCache";

/**
 * How one species is built. Lengths are character units: 20 to a cell, x toward the side the character
 * faces, y down, the origin at the ground point; feet rest on y = 5.
 */
export interface SpeciesRig {
  /** Key of the species table; "kid" for an unknown species. */
  id: string;
  /** The species' traits. */
  sp: SpeciesTraits;
  family: SpeciesTraits["family"];
  material: "skin" | "fur" | "scale" | "gloss" | "feather" | "metal" | "goo" | "cloud" | "crystal";
  /** Skin colour of human-like species; the others show their body colour. */
  skin: string | null;
  iris: string;
  /** Floats above the ground. The slimes float without it: ask `speciesFloats`. */
  hover: boolean;
  /** Gait. */
  loco: "walk" | "trot" | "plod" | "hop" | "stride" | "waddle" | "squish" | "scuttle" | "float";

  head:
    | "human"
    | "animal"
    | "wide"
    | "tall"
    | "dome"
    | "square"
    | "teardrop"
    | "bird"
    | "blob"
    | "cloud"
    | "gem";
  /** Half width and half height of the head. */
  headRx: number;
  headRy: number;
  /** Centre of the head; x is 0 for all but the flamingo. */
  headCY: number;
  headX: number;

  torso: "tee" | "suit" | "belly" | "bird" | "box" | "blob" | "cloud" | "none";
  hipY: number;
  shoulderY: number;
  /** Full widths, centred on x = 0. */
  shoulderW: number;
  waistW: number;
  hipW: number;

  arm: "mitten" | "paw" | "hoof" | "wing" | "flipper" | "claw" | "robot" | "nub" | "none";
  armLen: number;
  armW: number;
  leg: "shoe" | "boot" | "sandal" | "paw" | "hoof" | "bird" | "webbed" | "robot" | "none";
  legLen: number;
  legW: number;
  /** The hip joints stand at x = -legX and legX. */
  legX: number;

  eye: "anime" | "bead" | "led" | "alien";
  /** The eye line, from the head's centre. */
  eyeY: number;
  /** The eyes stand at x = -eyeGap and eyeGap. */
  eyeGap: number;
  /** A factor. */
  eyeSize: number;
  mouth: "human" | "muzzle" | "wide" | "shark" | "beak" | "led" | "none";
  brows: boolean;
  blush: boolean;

  tail:
    | "none"
    | "fluffy"
    | "ringed"
    | "puff"
    | "thin"
    | "curl"
    | "fin"
    | "squirrel"
    | "dino"
    | "dragon"
    | "rainbow"
    | "feathers"
    | "peacock"
    | "stub";
  wings: "none" | "fairy" | "bee" | "bat" | "kite";
  cape: boolean;
}

/** Every colour that a character's drawings use, #rrggbb. */
export interface CharacterPalette {
  base: string;
  light: string;
  /** Belly and bird torsos. */
  fur: string;
  belly: string;
  limb: string;
  hair: string;
  /** The shirt. */
  top: string;
  /** Collars, cuffs and belts; a robot's feet. */
  trim: string;
  pants: string;
  shoe: string;
  sole: string;
  skin: string;
  /** Null leaves the hands bare. */
  glove: string | null;
  sleeve: "none" | "short" | "long";
  pantsLen: "long" | "shorts";
  metal: string;
  chrome: string;
  /** Rods and nozzles of robots. */
  joint: string;
  /** Chest and face screens of robots. */
  screen: string;
  led: string;
  beak: string;
  pad: string;
  nose: string;
  /** The worn shirt's accent, which costume marks take in place of `trim`. */
  detail?: string;
}

/** Paints one part of a character, ready to be baked. */
export type PartPainter = (ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette) => void;

/** What the torso and the palette know of a worn shirt. */
export type WornShirt = Pick<ShirtLook, "shape" | "color" | "accent">;

export const FACE_MOODS = [
  "HAPPY",
  "EXCITED",
  "SURPRISED",
  "WORRIED",
  "CONFUSED",
  "ANGRY",
  "CELEBRATE",
  "SHOCKED",
  "DEFEATED",
] as const;

export type FaceMood = (typeof FACE_MOODS)[number];

/** 0 open, 1 half closed, 2 closed. */
export type Blink = 0 | 1 | 2;

/** The gaze: -1 backward, 0 ahead, 1 toward the facing side. */
export type Gaze = -1 | 0 | 1;

/** All that drawing asks of a match's entity or of the figure in a portrait. */
export interface DrawableEntity extends CharacterLook {
  /** Also keeps neighbours from moving in step. */
  id: number;
  isPlayer: boolean;
  /** Shown above the character; an empty name shows no label. */
  name: string;
  alive: boolean;
  /** Seconds since the elimination. */
  deathT: number;
  /** Seconds of dash left. */
  dashTimer: number;
  /** Steers by `heading` (radians) instead of `dir`. */
  free?: boolean;
  heading?: number;
  /** Grid direction. */
  dir: { x: number; y: number };
  /** A face mood; unknown ones show as HAPPY. */
  mood: string;
  /** Portraits only. */
  pose?: "idle" | "victory";
  /** Seconds left of the squash after a hit or a capture. */
  face: number;
  /** Seconds left of each power-up. */
  boosts: { SPEED?: number; FREEZE?: number; SHIELD?: number };
  /** Leads an all-or-nothing round. */
  aonLeader?: boolean;
}

/** What is kept for an entity between frames: its baked look and its motion. */
export interface CharacterDrawState extends CharacterLook {
  /** Bake scale, pixels a unit. */
  s: number;
  g: BakeGroup;
  rig: SpeciesRig;
  pal: CharacterPalette;
  /** What is worn, where it has a drawing. */
  hatLook: HatLook | null;
  shirtLook: ShirtLook | null;
  glassesLook: GlassesLook | null;

  /** The side the character faces. */
  facing: 1 | -1;
  /** Cycles walked. */
  phase: number;
  /** Walking and dashing weights, 0..1. */
  move: number;
  dash: number;
  /** Cells and seconds of the previous draw. */
  lastX: number;
  lastY: number;
  lastT: number;
  /** False until the first draw. */
  init: boolean;
  view: CharacterView;
  /** Degrees: 0 toward the viewer, 90 toward +x, 180 away. */
  yaw: number;
  bodyYaw: number;
  /** The body shows its back. */
  bodyBack: boolean;
  /** Follows `facing` smoothly, -1..1. */
  tailSide: number;
}

/** The pose of one draw; angles in radians, lengths in character units. */
export interface CharacterPose {
  lift: number;
  lean: number;
  shift: number;
  scaleX: number;
  scaleY: number;
  nearLeg: number;
  farLeg: number;
  /** 0..1: stands on the near leg. */
  legLift: number;
  nearArm: number;
  farArm: number;
  headTilt: number;
  /** Down is positive. */
  headBob: number;
  earFlop: number;
  tailSwing: number;
}

/** What the motion of one draw hands to the composition and the effects. */
export interface CharacterMotion {
  pose: CharacterPose;
  /** Walking and dashing weights, 0 for a dead character. */
  walk: number;
  dash: number;
  /** 0 alive, up to 1 when the death has been shown. */
  death: number;
  celebrating: boolean;
  /** The idle gesture: whether it runs, how far it is, and its swell; 0..1 each. */
  signing: boolean;
  signProgress: number;
  signSwell: number;
  mood: string;
  blink: Blink;
  look: Gaze;
  /** Seconds of the clock of animated accessories. */
  wearTime: number;
}

/** One draw of one character. */
export interface CharacterFrame {
  entity: DrawableEntity;
  state: CharacterDrawState;
  motion: CharacterMotion;
  /** Seconds. */
  time: number;
}
