import { readText } from "../core/storage";

/** How fine the picture is, on every device. */
export const QUALITY = {
  /** Buffer pixels per layout pixel: at most, and at least where the screen has as many. Only heat takes more away. */
  maxPixelRatio: 2.5,
  minPixelRatio: 2,
  groundPxPerCell: 22,
  /** Atlas pixels per world pixel of a prop, while all of them fit. */
  propScale: 2.2,
  anisotropy: 8,
} as const;

/** Switches in the browser's storage, for finding out what a device is slow at. */
export const debugSwitches = {
  antialias: (): boolean => readText("r3d.aa") !== "0",
  maxPixelRatio: (): number => Number(readText("r3d.ratio")) || QUALITY.maxPixelRatio,
  /** The 2D painter puts everybody's land into the ground's texture, and no shader draws it. */
  paintedTerritory: (): boolean => readText("r3d.terr") === "canvas",
  /** Ground that is painted ahead also goes to the GPU ahead. */
  uploadAhead: (): boolean => readText("r3d.blit") !== "0",
};
