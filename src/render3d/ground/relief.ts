/** The shape of the island. */
import { BufferAttribute, BufferGeometry, MathUtils } from "three";
import { clamp01 } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import type { WorldMap } from "../../sim/types";
import { type LandField, landField, sampleLandField } from "../../sim/world/shore";
import { LAND_TOP } from "../space";

/** Height of the ground at a point in cells. */
export function groundHeight(field: LandField, x: number, y: number): number {
  return LAND_TOP * MathUtils.smoothstep(sampleLandField(field, x, y), 0.45, 0.6);
}

/** Nothing stands on lower ground. */
const LOWEST_GROUND = 0.35;

/** The world with only those props that stand on the land. The ground shows their shadows, and no others. */
export function standingWorld(world: WorldMap): WorldMap {
  const field = landField(world.land);
  return { ...world, deco: world.deco.filter(({ x, y }) => groundHeight(field, x, y) >= LOWEST_GROUND) };
}

/** A vertex at every corner of a cell. Its colour is its light: slopes that face away from the sun are darker. */
export function reliefGeometry(field: LandField): BufferGeometry {
  const { w, h } = GRID;
  const row = w + 1;
  const positions = new Float32Array(3 * row * (h + 1));
  const triangles: number[] = [];
  for (let y = 0, i = 0; y <= h; y++) {
    for (let x = 0; x <= w; x++, i++) {
      positions[3 * i] = x;
      positions[3 * i + 1] = groundHeight(field, x, y);
      positions[3 * i + 2] = y;
      if (x < w && y < h) triangles.push(i, i + row, i + 1, i + 1, i + row, i + row + 1);
    }
  }
  const geometry = new BufferGeometry().setIndex(triangles);
  geometry.setAttribute("position", new BufferAttribute(positions, 3));

  geometry.computeVertexNormals();
  const normals = geometry.getAttribute("normal");
  const light = new Float32Array(positions.length);
  for (let i = 0; i < normals.count; i++) {
    const facing = 0.85 * normals.getY(i) - 0.25 * normals.getX(i) - 0.25 * normals.getZ(i);
    light.fill(0.5 + 0.5 * clamp01(facing / 0.85), 3 * i, 3 * i + 3);
  }
  return geometry.deleteAttribute("normal").setAttribute("color", new BufferAttribute(light, 3));
}
