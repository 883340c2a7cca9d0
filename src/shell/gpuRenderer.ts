import { importAgain } from "../core/importAgain";
import type { Renderer3D } from "../render3d/Renderer3D";
import { getGraphicsMode } from "./settings/graphics";

/** Fetches the 3D renderer for a player who has chosen it; null for everybody else, and where it cannot be had. */
export async function loadChosenRenderer3D(): Promise<typeof Renderer3D | null> {
  if (getGraphicsMode() !== "3d") return null;
  try {
    return (await importAgain(() => import("../render3d/Renderer3D"))).Renderer3D;
  } catch (error) {
    console.warn("[3d] the renderer could not be fetched", error);
    return null;
  }
}
