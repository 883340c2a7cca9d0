/** The baked parts of a look. Each is painted once for every variant that is shown. */
import { type Box, type CharacterView, ellipsePath, type Painter } from "../kit/artKit";
import { type BakedImage, bakePart, bakeToCanvas, drawnBounds } from "../kit/bakeCache";
import { ANIMATED_GLASSES, ANIMATED_HATS, ANIMATED_SHIRTS, accessoryFrame } from "../kit/wearKit";
import { bodyTurnStep, paintTurnedBody } from "./body/bodyTurn";
import { drawTorso } from "./body/torso";
import { canBlink, drawFace, drawGlassDome, wearsGlassDome } from "./head/faces";
import { drawHead, headOutlinePath } from "./head/heads";
import {
  FEATURE_SLIDE,
  FRONT_TURN_STEPS,
  type FrontTurnWarp,
  frontTurnWarp,
  SIDE_SQUEEZE_STEPS,
  TURN_SQUEEZE,
} from "./head/headWarp";
import { hatAnchorY, WEAR_HEAD_RX } from "./speciesRig";
import {
  type Blink,
  type CharacterDrawState,
  FACE_MOODS,
  type Gaze,
  type PartPainter,
  type SpeciesRig,
} from "./types";
import { drawGlasses, drawHat, drawShirtPrint } from "./wear/wornItems";

/** Laid over the far arm and leg and the tail. */
const FAR_SIDE_SHADE = "rgba(44,30,98,0.26)";
/** Holds any part, whether its origin is a joint, the head's centre or the ground point. */
const ROOM: Box = { x: -64, y: -80, w: 128, h: 112 };

const bounds = new Map<string, Box | null>();

/** What the part covers, found by painting it once for all looks that share its shape. */
function measured(state: CharacterDrawState, part: string, paint: Painter): Box | null {
  const key = `${state.rig.id}|${part}|${state.shirtLook !== null}`;
  let box = bounds.get(key);
  if (box === undefined) {
    box = drawnBounds(ROOM, paint);
    bounds.set(key, box);
  }
  return box;
}

function bakeBox({ s }: CharacterDrawState, box: Box | null, paint: Painter): BakedImage | null {
  return box && bakeToCanvas(s, box.x, box.y, box.w, box.h, paint);
}

/** Holds any figure with its hat; the origin is the ground point. */
const FIGURE_ROOM: Box = { x: -64, y: -130, w: 128, h: 150 };

/**
 * A fallen character with all its parts in one picture: as it fades, they would show through each other.
 * `paint` draws it as it stands.
 */
export function fallenSprite(state: CharacterDrawState, paint: Painter): BakedImage | null {
  // Nobody sees which of these directions it faced to the degree.
  return bakePart(state.g, `fallen|${Math.round(state.yaw / 15)}`, () =>
    bakeBox(state, drawnBounds(FIGURE_ROOM, paint), paint),
  );
}

/** A part that looks the same in every view; its origin is the joint or the centre that it is placed by. */
export function partSprite(
  state: CharacterDrawState,
  key: string,
  paint: PartPainter,
  farSide = false,
): BakedImage | null {
  return bakePart(state.g, farSide ? `${key}|far` : key, () => {
    const draw: Painter = (ctx) => paint(ctx, state.rig, state.pal);
    const box = measured(state, key, draw);
    return bakeBox(state, box, (ctx) => {
      draw(ctx);
      if (!farSide) return;
      ctx.globalCompositeOperation = "source-atop";
      ctx.fillStyle = FAR_SIDE_SHADE;
      ctx.fillRect(ROOM.x, ROOM.y, ROOM.w, ROOM.h);
    });
  });
}

/** The torso with its shirt, facing the viewer or turned by `yaw` degrees. The origin is the ground point. */
export function torsoSprite(
  state: CharacterDrawState,
  wearTime: number,
  yaw: number,
  back: boolean,
): BakedImage | null {
  const { rig, pal, shirtLook: shirt } = state;
  const frame = shirt && !back && ANIMATED_SHIRTS.has(shirt.shape) ? accessoryFrame(wearTime) : -1;
  const step = back || rig.torso === "cloud" ? 0 : bodyTurnStep(yaw);
  return bakePart(state.g, `torso|${back}|${frame}|${step}`, () => {
    const drawPrint: Painter = (slot) => {
      if (shirt) drawShirtPrint(slot, shirt.shape, shirt.color, shirt.accent, Math.max(0, frame), shirt.bg);
    };
    const paint: Painter = (ctx) => drawTorso(ctx, rig, pal, shirt, drawPrint, back);
    const box = measured(state, "torso", paint);
    return bakeBox(state, box, (ctx) => paintTurnedBody(ctx, step, paint));
  });
}

const turns = new Map<SpeciesRig, FrontTurnWarp[]>();

/** The warp of a step of a front turn, computed once for each species. */
export function frontTurn(rig: SpeciesRig, step: number): FrontTurnWarp {
  let steps = turns.get(rig);
  if (!steps) {
    steps = Array.from({ length: FRONT_TURN_STEPS + 1 }, (_, k) => frontTurnWarp(rig, k));
    turns.set(rig, steps);
  }
  return steps[step];
}

/**
 * `step` is the step of a front turn, 0 to 12, or the width in sixteenths that the side view shows of the
 * face.
 */
export function headSprite(state: CharacterDrawState, view: CharacterView, step: number): BakedImage | null {
  return bakePart(state.g, `head|${view}|${step}`, () => {
    const { rig, pal } = state;
    const paint = (ctx: CanvasRenderingContext2D, shown: number): void => {
      if (view === "side" && shown < SIDE_SQUEEZE_STEPS) {
        drawHead(ctx, rig, pal, view, { sx: shown / SIDE_SQUEEZE_STEPS, px: 0.85 * rig.headRx });
      } else drawHead(ctx, rig, pal, view, view === "front" && shown > 0 ? frontTurn(rig, shown) : null);
    };
    // One box for all steps, from both ends of the turn.
    const box = measured(state, `head|${view}`, (ctx) => {
      paint(ctx, view === "side" ? SIDE_SQUEEZE_STEPS : 0);
      if (view === "front") paint(ctx, FRONT_TURN_STEPS);
    });
    return bakeBox(state, box, (ctx) => paint(ctx, step));
  });
}

const MOODS: ReadonlySet<string> = new Set(FACE_MOODS);

export function faceSprite(
  state: CharacterDrawState,
  mood: string,
  blink: Blink,
  look: Gaze,
  side: boolean,
): BakedImage | null {
  const shown = MOODS.has(mood) ? mood : "HAPPY";
  const lids = canBlink(shown) ? blink : 0;
  const key = `face|${shown}|${lids}|${look}|${side}`;
  return bakePart(state.g, key, () => {
    const paint: Painter = (ctx) => drawFace(ctx, state.rig, state.pal, shown, lids, look, side);
    return bakeBox(state, measured(state, key, paint), paint);
  });
}

/** The hat and, below it, the glass dome of those who live in space. The origin is the head's centre. */
export function hatSprite(
  state: CharacterDrawState,
  wearTime: number,
  view: CharacterView,
): BakedImage | null {
  const { rig, pal, hatLook } = state;
  if (!hatLook && !wearsGlassDome(rig)) return null;
  const shape = hatLook?.hat.shape ?? "";
  const frame = view === "front" && ANIMATED_HATS.has(shape) ? accessoryFrame(wearTime) : -1;
  const key = `hat|${view}|${frame}`;
  return bakePart(state.g, key, () => {
    const unit = rig.headRx / WEAR_HEAD_RX;
    const anchor = hatAnchorY(rig);
    const paint: Painter = (ctx) => {
      if (wearsGlassDome(rig)) drawGlassDome(ctx, rig, pal);
      if (!hatLook) return;
      // The hat's shadow on the head.
      ctx.save();
      ctx.clip(headOutlinePath(rig));
      ctx.fillStyle = "rgba(24,14,60,0.2)";
      ctx.fill(ellipsePath(0, anchor + 3.2 * unit, 0.95 * rig.headRx, 3.4 * unit));
      ctx.restore();
      ctx.save();
      ctx.translate(0, anchor);
      ctx.scale(unit, unit);
      drawHat(ctx, shape, hatLook.color, hatLook.accent, Math.max(0, frame), view);
      ctx.restore();
    };
    return bakeBox(state, measured(state, `${key}|${shape}`, paint), paint);
  });
}

/** The glasses, placed like the face. */
export function glassesSprite(state: CharacterDrawState, wearTime: number, side: boolean): BakedImage | null {
  const { rig, glassesLook: glasses } = state;
  if (!glasses) return null;
  const frame = !side && ANIMATED_GLASSES.has(glasses.shape) ? accessoryFrame(wearTime) : -1;
  const key = `glasses|${side}|${frame}`;
  return bakePart(state.g, key, () => {
    const unit = (0.98 * rig.headRx) / WEAR_HEAD_RX;
    const paint: Painter = (ctx) => {
      ctx.translate(side ? rig.headRx * FEATURE_SLIDE : 0, rig.eyeY - 0.6);
      ctx.scale(side ? unit * TURN_SQUEEZE : unit, unit);
      drawGlasses(ctx, glasses.shape, glasses.color, glasses.accent, Math.max(0, frame));
    };
    return bakeBox(state, measured(state, `${key}|${glasses.shape}`, paint), paint);
  });
}
