/** What the contact sheets of characters and wearables share. */
import { colorPair } from "../../../core/color";
import type { SheetCell } from "../../../core/sheet";
import { CHARACTERS } from "../../../data/catalogue/characters";
import type { Box, Painter } from "../../kit/artKit";
import { drawCharacter } from "../drawCharacter";
import { drawStateFor } from "../drawState";
import { advanceMotion } from "../motion";
import type { DrawableEntity } from "../types";

export const GRASS = "#8fcf6b";

/** The colours in which the catalogue sells a species. */
export function speciesColors(species: string): { base: string; light: string } {
  return colorPair(CHARACTERS.find((character) => character.species === species)?.accent ?? "#ff5ea8");
}

/** An entity that stands and faces the viewer. */
export function sheetEntity(species: string, worn: Partial<DrawableEntity> = {}): DrawableEntity {
  return {
    species,
    ...speciesColors(species),
    hat: "",
    shirt: "",
    glasses: "",
    id: 0,
    isPlayer: false,
    name: "",
    alive: true,
    deathT: 0,
    dashTimer: 0,
    dir: { x: 0, y: 1 },
    mood: "HAPPY",
    face: 0,
    boosts: {},
    ...worn,
  };
}

/** A cell that shows the box of a drawing, `scale` pixels a unit. */
export function boxCell(label: string, box: Box, scale: number, paint: Painter): SheetCell {
  return {
    label,
    w: box.w * scale,
    h: box.h * scale,
    draw(ctx) {
      ctx.scale(scale, scale);
      ctx.translate(-box.x, -box.y);
      ctx.lineCap = "round";
      ctx.lineJoin = "round";
      paint(ctx);
    },
  };
}

/** What an entity needs to show this yaw in its first draw: degrees, 90 toward +x, 180 away. */
export function facing(yaw: number): Partial<DrawableEntity> {
  return { free: true, heading: ((90 - yaw) * Math.PI) / 180 };
}

/** Draws the entity at the origin after some frames of walking in the given direction. */
export function drawWalking(
  ctx: CanvasRenderingContext2D,
  entity: DrawableEntity,
  dx: number,
  dy: number,
  frames: number,
): void {
  const time = (frame: number): number => 1 + frame / 60;
  const place = (frame: number): { x: number; y: number } => {
    const way = ((frame - frames) / 60) * 6;
    return { x: dx * way, y: dy * way };
  };
  for (let frame = 0; frame < frames; frame++) {
    const { x, y } = place(frame);
    advanceMotion(drawStateFor(entity, 1), entity, x, y, time(frame));
  }
  drawCharacter(ctx, entity, { x: 0, y: 0 }, time(frames));
}

/** Where characters stand. */
export function groundLine(ctx: CanvasRenderingContext2D, w: number, y: number): void {
  ctx.fillStyle = "#0002";
  ctx.fillRect(4, y, w - 8, 0.5);
}
