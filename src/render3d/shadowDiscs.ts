/** The round shadows under whatever stands or hovers. */
import { CircleGeometry, MeshBasicMaterial } from "three";
import { createContext } from "../scenery/baking";
import { fillRect } from "../scenery/kit";
import { canvasTexture } from "./materials";

export interface ShadowDiscs {
  /** Lies flat, one cell across. */
  geometry: CircleGeometry;
  soft: MeshBasicMaterial;
  /** The same for instanced meshes: a material that serves both kinds would change its program at every draw. */
  softInstanced: MeshBasicMaterial;
  /** Darker, for instanced meshes. */
  hover: MeshBasicMaterial;
}

const RADIUS_PX = 32;

/** A round gradient that begins `innerRadius` of 32 pixels from the centre. */
export function discMaterial(
  innerRadius: number,
  stops: readonly (readonly [at: number, color: string])[],
): MeshBasicMaterial {
  const ctx = createContext(2 * RADIUS_PX, 2 * RADIUS_PX)!;
  const shade = ctx.createRadialGradient(RADIUS_PX, RADIUS_PX, innerRadius, RADIUS_PX, RADIUS_PX, RADIUS_PX);
  for (const [at, color] of stops) shade.addColorStop(at, color);
  fillRect(ctx, 0, 0, 2 * RADIUS_PX, 2 * RADIUS_PX, shade);
  return new MeshBasicMaterial({ map: canvasTexture(ctx.canvas), transparent: true, depthWrite: false });
}

export function createShadowDiscs(): ShadowDiscs {
  const soft = discMaterial(2, [
    [0, "rgba(20,14,40,0.45)"],
    [1, "rgba(20,14,40,0)"],
  ]);
  const hover = discMaterial(1, [
    [0, "rgba(20,14,40,0.75)"],
    [0.5, "rgba(20,14,40,0.42)"],
    [1, "rgba(20,14,40,0)"],
  ]);
  const geometry = new CircleGeometry(0.5, 20).rotateX(-Math.PI / 2);
  return { geometry, soft, softInstanced: soft.clone(), hover };
}
