/** The still bodies of the vehicles; the origin is the body's centre. */
import type { PartPainter } from "./types";

export const VEHICLE_BODIES: ReadonlyMap<string, PartPainter> = new Map();
