/** What shows one character: a sprite that faces the camera, a round shadow, and the sprite's own shadow. */
import { Mesh, PlaneGeometry, Sprite, Vector4 } from "three";
import { FLOAT_SHADOW_SCALE } from "../../art/characters/effects/effects";
import { speciesFloats } from "../../art/characters/speciesRig";
import type { Box } from "../../art/kit/artKit";
import { GRID } from "../../core/tuning";
import type { MatchEntity, Point } from "../../sim/types";
import { cellSpriteMaterial, mapIntoCell, silhouetteMaterial } from "../materials";
import type { ShadingStep } from "../shading";
import { DRAW_ORDER, LAND_TOP, SHADOW_DIRECTION, SHADOW_LENGTH } from "../space";
import type { Stage } from "../stage";
import { type CellHolder, CHAR_BOX } from "./charSheet";

export interface CharBillboard extends CellHolder {
  entity: MatchEntity;
  /** Where it is shown, in cells. */
  at: Point;
  readonly sprite: Sprite;
  /** The round one under its feet. */
  readonly shadow: Mesh;
  /** The sprite's own, which falls away from the sun. */
  readonly cast: Mesh;
  /** What its cell shows: world pixels from its position. */
  readonly box: Box;
  /** Its cell in the sheet: low u, low v, high u, high v. The materials hold it. */
  readonly cellUv: Vector4;
  /** The sheet's v above which nothing casts a shadow: the name, and a crown with its rays. */
  readonly nameFoot: { value: number };
  /** The clock at the last redraw; -1 asks for one. */
  lastDraw: number;
  /** Seconds by which its second redraw comes early. */
  stagger: number;
  /** For drawings that cannot be recorded; made with the first. */
  canvas: HTMLCanvasElement | null;
}

/** From (0, 0) to (1, 1). */
const CAST_GEOMETRY = new PlaneGeometry().translate(0.5, 0.5, 0);
const FLOAT_CAST_SCALE = 0.92;

function withoutLabel(nameFoot: { value: number }): ShadingStep {
  return {
    uniforms: { nameFoot },
    fragmentHead: "uniform float nameFoot;",
    discard: "if (vMapUv.y > nameFoot) discard;",
  };
}

/** Adds it to the scene. `order` counts the billboards before it: every second one is redrawn in the other frames. */
export function charBillboard(
  { root, discs, gpu }: Stage,
  entity: MatchEntity,
  order: number,
): CharBillboard {
  const { texture, width, height } = gpu.cells;
  const cellUv = new Vector4(0, 0, 0, 0);
  const nameFoot = { value: 1 };
  const sprite = new Sprite(cellSpriteMaterial(texture, width, height, cellUv));
  const shadow = new Mesh(discs.geometry, discs.soft);
  const cast = new Mesh(
    CAST_GEOMETRY,
    silhouetteMaterial(texture, mapIntoCell(cellUv), withoutLabel(nameFoot)),
  );
  cast.matrixAutoUpdate = false;
  shadow.renderOrder = cast.renderOrder = DRAW_ORDER.shadows;
  root.add(sprite, shadow, cast);
  return {
    entity,
    at: { x: 0, y: 0 },
    sprite,
    shadow,
    cast,
    box: { ...CHAR_BOX },
    cellUv,
    nameFoot,
    cell: -1,
    seenAt: 0,
    vital: false,
    distance: 0,
    lastDraw: -1,
    stagger: (order % 2) / 60,
    canvas: null,
  };
}

/** `label` is in world pixels, as `drawCharacter` returns it. */
export function noteLabel({ nameFoot, cellUv, box, at }: CharBillboard, label: Box | null): void {
  const down = label ? (label.y + label.h - GRID.cell * at.y - box.y) / box.h : 0;
  nameFoot.value = cellUv.w - down * (cellUv.w - cellUv.y);
}

export function showBillboard({ sprite, shadow, cast }: CharBillboard, shown: boolean): void {
  sprite.visible = shadow.visible = cast.visible = shown;
}

export function placeBillboard({ entity, at, sprite, shadow, cast, box }: CharBillboard): void {
  const below = box.y + box.h;
  sprite.position.set(at.x, LAND_TOP, at.y);
  sprite.scale.set(box.w / GRID.cell, box.h / GRID.cell, 1);
  sprite.center.set(-box.x / box.w, below / box.h);

  const floats = speciesFloats(entity.species);
  const disc = floats ? FLOAT_SHADOW_SCALE : 1;
  shadow.position.set(at.x, LAND_TOP + 0.015, at.y);
  shadow.scale.set(0.9 * disc, 1, 0.55 * disc);

  // Cells on the ground for a world pixel across the box, and for one up it.
  const across = (floats ? FLOAT_CAST_SCALE : 1) / GRID.cell;
  const upX = across * SHADOW_LENGTH * SHADOW_DIRECTION.x;
  const upZ = across * SHADOW_LENGTH * SHADOW_DIRECTION.z;
  // biome-ignore format: a matrix
  cast.matrix.set(
    across * box.w, upX * box.h, 0, at.x + across * box.x - upX * below,
    0, 0, 1, LAND_TOP + 0.013,
    0, upZ * box.h, 0, at.y - upZ * below,
    0, 0, 0, 1,
  );
  cast.matrixWorldNeedsUpdate = true;
}
