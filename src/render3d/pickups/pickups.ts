/** Coins and boxes, bobbing over their shadows: one draw for each kind and phase in view, and one for all shadows. */
import {
  type BufferGeometry,
  DynamicDrawUsage,
  InstancedMesh,
  type Material,
  Matrix4,
  PlaneGeometry,
} from "three";
import { GRID } from "../../core/tuning";
import type { Pickup } from "../../sim/types";
import { uploadFirst } from "../buffers";
import { decalMaterial, sheetCellSteps } from "../materials";
import { shade } from "../shading";
import { BILLBOARD_UP, DRAW_ORDER, LAND_TOP, SHADOW_DIRECTION } from "../space";
import type { Layer, Stage } from "../stage";
import {
  BOB,
  createPickupSheet,
  dipOf,
  ORIGIN_DOWN,
  PHASES,
  PICKUP_CELL,
  type PickupSheet,
  phaseOf,
  phaseUv,
  redrawSheet,
  SHEET_SIDE,
} from "./pickupSheet";

/** Pickups in view at most: of one kind and phase, and shadows of all. */
const MAX_ALIKE = 64;
const MAX_SHADOWS = 256;
/** In cells: a quad's side, and how far the art's origin floats above the ground. */
const SIDE = PICKUP_CELL / GRID.cell;
const HOVER = 0.76;

/** One kind of pickup, with a mesh for each phase. */
interface PickupArt {
  sheet: PickupSheet;
  meshes: InstancedMesh[];
}

/** Faces the camera; the pickup's place is its origin. */
function tiltedQuad(): BufferGeometry {
  return new PlaneGeometry(SIDE, SIDE)
    .translate(0, HOVER + ORIGIN_DOWN / GRID.cell - SIDE / 2, 0)
    .rotateX(Math.atan2(BILLBOARD_UP.z, BILLBOARD_UP.y));
}

function addInstances(
  { root }: Stage,
  geometry: BufferGeometry,
  material: Material,
  room: number,
  order: number,
) {
  const mesh = new InstancedMesh(geometry, material, room);
  mesh.instanceMatrix.setUsage(DynamicDrawUsage);
  mesh.count = 0;
  mesh.frustumCulled = false;
  mesh.renderOrder = order;
  root.add(mesh);
  return mesh;
}

function addInstance(mesh: InstancedMesh, matrix: Matrix4): void {
  if (mesh.count < mesh.instanceMatrix.count) mesh.setMatrixAt(mesh.count++, matrix);
}

/** Sends this frame's instances; false where there are none. */
function showInstances(mesh: InstancedMesh): boolean {
  mesh.visible = mesh.count > 0;
  if (mesh.visible) uploadFirst(mesh.instanceMatrix, mesh.count);
  return mesh.visible;
}

function isInView({ camTarget, viewport, toScreen }: Stage, { x, y }: Pickup): boolean {
  // Most are too far away to be worth projecting.
  if (Math.abs(x - camTarget.x) > 34 || y - camTarget.z < -52 || y - camTarget.z > 24) return false;
  const { sx, sy, unit, behind } = toScreen(x, LAND_TOP, y);
  const reach = SIDE * unit;
  return !behind && sx > -reach && sx < viewport.w + reach && sy > -reach && sy < viewport.h + reach;
}

export function buildPickups(stage: Stage): Layer {
  const quad = tiltedQuad();
  const shadows = addInstances(
    stage,
    stage.discs.geometry,
    stage.discs.hover,
    MAX_SHADOWS,
    DRAW_ORDER.shadows,
  );
  const arts = new Map<string, PickupArt>();
  const matrix = new Matrix4();

  function artOf(pickup: Pickup): PickupArt {
    const tag = pickup.big && pickup.kind === "COIN" ? "COIN2" : pickup.kind;
    let art = arts.get(tag);
    if (!art) {
      const sheet = createPickupSheet(pickup);
      const meshes = Array.from({ length: PHASES }, (_, phase) => {
        const steps = sheetCellSteps(SHEET_SIDE, SHEET_SIDE, phaseUv(phase));
        const material = shade(decalMaterial(sheet.target.texture), ...steps);
        return addInstances(stage, quad, material, MAX_ALIKE, DRAW_ORDER.pickups);
      });
      art = { sheet, meshes };
      arts.set(tag, art);
    }
    return art;
  }

  function place(pickup: Pickup, fxTime: number): void {
    const { x, y, kind, big } = pickup;
    const phase = phaseOf(pickup);
    const dip = dipOf(phase, fxTime);
    const up = (-BOB * dip) / GRID.cell;
    matrix.makeTranslation(x, LAND_TOP + up * BILLBOARD_UP.y, y + up * BILLBOARD_UP.z);
    addInstance(artOf(pickup).meshes[phase], matrix);

    const across = (big ? 1.9 : kind === "COIN" ? 1.5 : 2.2) * (1 - 0.15 * (dip + 1));
    matrix.makeScale(across, 1, 0.55 * across);
    matrix.setPosition(x + 0.3 * SHADOW_DIRECTION.x, LAND_TOP + 0.012, y + 0.3 * SHADOW_DIRECTION.z);
    addInstance(shadows, matrix);
  }

  return {
    update({ pickups, fxTime }) {
      shadows.count = 0;
      for (const { meshes } of arts.values()) for (const mesh of meshes) mesh.count = 0;
      for (const pickup of pickups) if (!pickup.taken && isInView(stage, pickup)) place(pickup, fxTime);

      showInstances(shadows);
      for (const { sheet, meshes } of arts.values()) {
        let isShown = false;
        for (const mesh of meshes) if (showInstances(mesh)) isShown = true;
        if (isShown) redrawSheet(sheet, stage, fxTime);
      }
    },
    dispose() {
      for (const { sheet } of arts.values()) sheet.target.dispose();
    },
  };
}
