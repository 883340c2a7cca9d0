/** The picture of a scene, drawn by the renderer of the matches. */
import { clamp, mix } from "../../core/numbers";
import { drawMatch2D } from "../../render2d/frame";
import type { Viewport } from "../../render2d/types";
import { warmPropsAround } from "../../render2d/warmUp";
import { entityPosition } from "../../sim/entity";
import type { TutorialDemo } from "./demo";

/** Layout pixels. A larger picture shows the scene larger, not more of the world. */
const PLAIN_WIDTH = 330;
const PLAIN_HEIGHT = 250;
/** How far an overview leaves the middle of the rectangle for whoever it follows. */
const FOLLOW_X = 0.3;
const FOLLOW_Y = 0.15;
/** Cells around home that a scene can show. */
const REACH = 36;

/** Draws the demo as it stands, into `w` by `h` layout pixels of `ratio` canvas pixels each. */
export type ScenePainter = (w: number, h: number, ratio: number) => void;

/**
 * An `overview` keeps the whole rectangle in sight, above the caption. Without it the player stays in the middle as in
 * a match, and a trail that is cut at the far edge is cut outside the picture.
 */
export function createScenePainter(
  ctx: CanvasRenderingContext2D,
  { s, home: { home, far } }: TutorialDemo,
  overview: boolean,
): ScenePainter {
  const center = { x: 0, y: 0 };
  const viewport: Viewport = { w: 0, h: 0, dpr: 1, center: overview ? center : undefined };
  let warm = false;
  return (w, h, ratio) => {
    const zoom = overview
      ? clamp(Math.min(w / PLAIN_WIDTH, h / PLAIN_HEIGHT), 0.6, 3)
      : clamp(w / PLAIN_WIDTH, 1, 3);
    viewport.w = w / zoom;
    viewport.h = h / zoom;
    viewport.dpr = ratio * zoom;
    const followed = entityPosition(s.entities[s.spectateId ?? 0]);
    center.x = mix((home.x + far.x + 1) / 2, followed.x, FOLLOW_X);
    center.y = mix((home.y + far.y + 1) / 2, followed.y, FOLLOW_Y);
    // No cover hides the first frames: the very first one has to be whole.
    if (!warm) warmPropsAround(s, viewport, home, REACH);
    warm = true;
    ctx.resetTransform();
    drawMatch2D(ctx, s, viewport);
  };
}
