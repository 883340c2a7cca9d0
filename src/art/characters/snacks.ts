/** The still bodies of the snacks; the origin is the body's centre. */
import type { PartPainter } from "./types";

export const SNACK_BODIES: ReadonlyMap<string, PartPainter> = new Map();
