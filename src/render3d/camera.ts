import { PerspectiveCamera, Vector3 } from "three";
import { GRID, viewScale } from "../core/tuning";
import type { Viewport } from "../render2d/types";
import type { MatchState, Point } from "../sim/types";
import { LAND_TOP, TO_CAMERA } from "./space";
import type { ScreenPoint } from "./stage";

/** From the top of the view to its bottom, in degrees. */
const FIELD_OF_VIEW = 44;
const HALF_VIEW = Math.tan((FIELD_OF_VIEW * Math.PI) / 360);
/** By how much a kick fades in a second. */
const KICK_FADE = 2.2;

/** Follows a point from the south, as far away as shows the cells that the 2D view shows. */
export class FollowCamera {
  readonly lens = new PerspectiveCamera(FIELD_OF_VIEW, 1, 0.5, 300);
  readonly target = new Vector3();
  /** From the target, in cells. */
  distance = 0;
  /** The jolt of a knock-out by the player, 0..1. */
  private kick = 0;
  /** -1 before the first frame. */
  private seenKOs = -1;
  private view = { w: 1, h: 1 };
  private readonly projected = new Vector3();
  private readonly onScreen: ScreenPoint = { sx: 0, sy: 0, unit: 0, behind: false };

  /** `step` and `time` in seconds. */
  follow(at: Point, state: MatchState, { w, h }: Viewport, step: number, time: number): void {
    if (this.seenKOs >= 0 && state.playerKOs > this.seenKOs) this.kick = 1;
    this.seenKOs = state.playerKOs;
    this.kick = Math.max(0, this.kick - KICK_FADE * step);
    const jolt = this.kick ** 2;

    const side = Math.min(w, h);
    const cellsAcross = side / (viewScale(side) * GRID.cell);
    const zoom = 1 - 0.08 * state.zoomPulse - 0.12 * jolt;
    this.distance = ((cellsAcross / 2) * zoom) / (HALF_VIEW * Math.min(1, w / h));
    this.view.w = w;
    this.view.h = h;

    const { lens, target, distance } = this;
    const shake = 0.25 * state.shake;
    target.set(at.x, LAND_TOP, at.y);
    lens.position
      .set(
        (Math.random() - 0.5) * shake,
        TO_CAMERA.y * distance,
        TO_CAMERA.z * distance + (Math.random() - 0.5) * shake,
      )
      .add(target);
    lens.lookAt(target);
    if (jolt > 0) lens.rotateZ(Math.sin(30 * time) * jolt * 0.035);
    lens.aspect = w / h;
    lens.updateProjectionMatrix();
    lens.updateMatrixWorld();
  }

  readonly toScreen = (x: number, y: number, z: number, out = this.onScreen): ScreenPoint => {
    const { projected, lens, view } = this;
    const beside = projected.set(x + 1, y, z).project(lens).x;
    projected.set(x, y, z).project(lens);
    out.sx = (0.5 + 0.5 * projected.x) * view.w;
    out.sy = (0.5 - 0.5 * projected.y) * view.h;
    out.unit = 0.5 * Math.abs(beside - projected.x) * view.w;
    out.behind = projected.z > 1;
    return out;
  };
}
