/** The name above a character, and the crown of the leader. */
import type { Box } from "../../kit/artKit";
import {
  type BakedImage,
  bakeToCanvas,
  contextZoom,
  drawBaked,
  newCanvas,
  type SpriteContext,
} from "../../kit/bakeCache";
import { FLOAT_LIFT } from "../motion";
import { headTopY, speciesFloats } from "../speciesRig";
import type { CharacterFrame, SpeciesRig } from "../types";
import { hatTopY } from "../wear/hatTops";
import { LABEL_CLEARANCE } from "./labelClearance";
import { drawLeaderCrown } from "./leaderCrown";

const LABEL_FONT = "800 11px 'Rubik Variable', system-ui, sans-serif";
const LABEL_HEIGHT = 20;
/** From the top of the label to the foot of its letters. */
const BASELINE = 13;
const MAX_LABELS = 300;
/** Units. A single letter of some scripts is as wide as a whole name. */
const MAX_WIDTH = 240;

/** Units between the baseline and what it clears. */
const LABEL_LIFT = 6;
const HEAD_GAP = 12;
const HAT_LABEL_GAP = 5;
const CLEARANCE_MARGIN = 5;

const labels = new Map<string, BakedImage | null>();
let ruler: CanvasRenderingContext2D | null = null;

function paintLabel(name: string, isPlayer: boolean, scale: number): BakedImage | null {
  ruler ??= newCanvas(1, 1)?.getContext("2d") ?? null;
  if (!ruler) return null;
  ruler.font = LABEL_FONT;
  const w = Math.min(Math.ceil(ruler.measureText(name).width) + 6, MAX_WIDTH);
  // As `dir="auto"` on a page: a name runs in the direction of its first letter.
  const text = `\u2068${name}\u2069`;
  const image = bakeToCanvas(scale, -w / 2, -BASELINE, w, LABEL_HEIGHT, (ctx) => {
    ctx.font = LABEL_FONT;
    ctx.textAlign = "center";
    ctx.lineWidth = 3;
    ctx.strokeStyle = "rgba(24,16,56,0.78)";
    ctx.strokeText(text, 0, 0, w - 6);
    ctx.fillStyle = isPlayer ? "#ffe07a" : "#ffffff";
    ctx.fillText(text, 0, 0, w - 6);
  });
  // Whole pixels are a little wider than the label.
  return image && { ...image, w, h: LABEL_HEIGHT };
}

/** The name with the foot of its letters on y = 0; `scale` is in pixels a unit. */
function nameLabelSprite(name: string, isPlayer: boolean, scale: number): BakedImage | null {
  if (typeof document === "undefined") return null;
  const key = `${name}|${isPlayer}|${scale}`;
  let label = labels.get(key);
  if (label === undefined) {
    if (labels.size > MAX_LABELS) labels.clear();
    label = paintLabel(name, isPlayer, scale);
    labels.set(key, label);
    if (!document.fonts.check(LABEL_FONT, name)) {
      // Until then the label shows in another font.
      document.fonts.load(LABEL_FONT, name).then(
        () => labels.set(key, paintLabel(name, isPlayer, scale)),
        () => {},
      );
    }
  }
  return label;
}

/** Where the letters stand, from the ground point. */
function labelY(rig: SpeciesRig, hat: string | null | undefined): number {
  const headTop = headTopY(rig);
  const hatTop = hat ? hatTopY(rig, hat) : headTop;
  let y = headTop - HEAD_GAP;
  if (hat) y = Math.min(y, hatTop - HAT_LABEL_GAP);
  y -= LABEL_LIFT;
  if (speciesFloats(rig.id)) y -= FLOAT_LIFT;
  const clearance = LABEL_CLEARANCE.get(rig.id);
  if (clearance) {
    const [headGap, hatGap] = clearance;
    y = Math.min(y, headTop + headGap - CLEARANCE_MARGIN);
    if (hat) y = Math.min(y, hatTop - hatGap - CLEARANCE_MARGIN);
  }
  return y;
}

/**
 * Draws both above the ground point (x, y), in the caller's frame. Returns their rectangle, or null without
 * a label.
 */
export function drawNameLabel(ctx: SpriteContext, frame: CharacterFrame, x: number, y: number): Box | null {
  const { entity, state, time } = frame;
  const { name, isPlayer } = entity;
  // Quarter steps, so that a camera that breathes doesn't set every name anew.
  const scale = Math.max(0.5, Math.round(4 * contextZoom(ctx)) / 4);
  const label = name ? nameLabelSprite(name, isPlayer, scale) : null;
  let box: Box | null = null;
  if (label) {
    const base = y + labelY(state.rig, state.hatLook?.hat.shape);
    drawBaked(ctx, label, x, base);
    box = { x: x + label.x, y: base + label.y, w: label.w, h: label.h };
  }
  if (!entity.aonLeader || !entity.alive) return box;

  const top = (box ? box.y : y + headTopY(state.rig) - 14) - 2;
  const height = drawLeaderCrown(ctx, x, top, time);
  return (
    box && { x: Math.min(box.x, x - 13), y: top - height, w: Math.max(box.w, 26), h: box.h + height + 2 }
  );
}
