import { readText, writeText } from "../../core/storage";

export type GraphicsMode = "2d" | "3d";

const KEY = "qm.graphics";

/** Matches read it whenever a life of the player begins. */
export const getGraphicsMode = (): GraphicsMode => (readText(KEY) === "3d" ? "3d" : "2d");

export function setGraphicsMode(mode: GraphicsMode): void {
  writeText(KEY, mode);
}
