import type { DecoItem } from "../sim/types";

export type Ctx = CanvasRenderingContext2D;

/** What a shape is filled or stroked with. */
export type Paint = string | CanvasGradient | CanvasPattern;

/** A palette of one material: lit, body and shaded tone. */
export interface Tones {
  light: string;
  mid: string;
  dark: string;
}

/** A sprite is painted once sharp ("body") and, when it glows, once more with real blur ("glow"). */
export type PropPass = "body" | "glow";

/**
 * Paints one still prop, foot at the origin, up as negative y, in prop units: one unit is one world pixel at
 * item scale 1, a cell is 20 units. `hue` is 0..1. Equal arguments must give an equal picture. True when drawn.
 */
export type PropPainter = (ctx: Ctx, hue: number, worldId: string, pass: PropPass) => boolean;

/** Draws a prop's moving parts over its sprite in every frame, in the same units; `clock` in seconds. */
export type PropOverlay = (ctx: Ctx, item: DecoItem, clock: number) => void;

/** Ground shadow in prop units at item scale 1: the ellipse's radii and its offset from the foot. */
export type ShadowSpec = readonly [rx: number, ry: number, dx: number, dy: number];

/** What one prop module registers; every record is keyed by prop id. */
export interface PropArtSet {
  art: Readonly<Record<string, PropPainter>>;
  /** Moving parts. */
  live?: Readonly<Record<string, PropOverlay>>;
  /** Factors at which the painter and the moving parts are drawn about the foot; 1 where absent. */
  scale?: Readonly<Record<string, number>>;
  /** Props that hide a character far behind them. */
  tall?: readonly string[];
  shadow?: Readonly<Record<string, ShadowSpec>>;
  /** How many hue variants are baked; 1 where absent. */
  buckets?: Readonly<Record<string, number>>;
}

/** An inclusive rectangle of cells. */
export interface CellBox {
  x0: number;
  x1: number;
  y0: number;
  y1: number;
}
