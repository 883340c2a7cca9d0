/** The short-lived effects of a match, in the world transform. */
import { clamp01, TAU } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { isolateLtr, translate } from "../../i18n/translate";
import { fillCircle, fillEllipse, fillRect, strokeEllipse } from "../../scenery/kit";
import type { CellBox, Ctx } from "../../scenery/types";
import type { MatchEntity, MatchState, Particle, Point, WorldMap } from "../../sim/types";

/**
 * Shared by the warming and the drawing, so that the fonts warmed are exactly those used later.
 */
const MARKER_FONT = "700 10px system-ui";
const SPLASH_FONT = "800 20px system-ui";

/** A font is loaded for its first text, which is mostly that of a fall. */
export function warmEffectFonts(ctx: Ctx): void {
  for (const font of [MARKER_FONT, SPLASH_FONT]) {
    ctx.font = font;
    ctx.fillText(translate("splash.eliminated"), 0, 0);
  }
}

/** True for a point in cells within the box, `margin` cells around it included. */
function inCellBox({ x0, x1, y0, y1 }: CellBox, { x, y }: Point, margin = 0): boolean {
  // Both edges of the box count as inside, and the margin is in cells, not pixels.
  return x >= x0 - margin && x <= x1 + margin && y >= y0 - margin && y <= y1 + margin;
}

// ---------------------------------------------------------------- players

/** Tells two players of one colour apart; drawn right before the character. */
export function drawTwinRing(ctx: Ctx, entity: MatchEntity, place: Point, clock: number): void {
  // Marker 0 means that no ring is needed. 1 is a dark line, 2 running white dashes, and any other
  // value a pulsing glow.
  if (!entity.alive || entity.marker === 0) return;
  const x = place.x * GRID.cell;
  const y = place.y * GRID.cell + 6;
  if (entity.marker === 1) {
    strokeEllipse(ctx, x, y, 17, 8, "rgba(20,20,40,0.85)", 3);
  } else if (entity.marker === 2) {
    ctx.setLineDash([5, 4]);
    // A dash and its gap measure 9 pixels, so at 30 pixels a second the pattern repeats a little
    // over three times a second.
    ctx.lineDashOffset = -30 * clock;
    strokeEllipse(ctx, x, y, 18, 8.5, "#ffffff", 3);
    // The dash pattern stays in the context, and would break up every later stroke.
    ctx.setLineDash([]);
  } else {
    ctx.shadowColor = entity.light;
    ctx.shadowBlur = 14;
    strokeEllipse(ctx, x, y, 19, 9, `rgba(255,255,255,${0.55 + 0.25 * Math.sin(5 * clock)})`, 4);
    // The character is drawn next and would glow too. With no blur and no offset the colour left
    // behind casts no shadow.
    ctx.shadowBlur = 0;
  }
}

/** Where players fell. */
export function drawMarkers(ctx: Ctx, state: MatchState, box: CellBox): void {
  for (const marker of state.markers) {
    if (!inCellBox(box, marker)) continue;
    const x = marker.x * GRID.cell;
    const y = marker.y * GRID.cell;
    // Translated at the first drawing and kept on the marker, so later frames don't look the text
    // up again.
    marker.label ??= translate("splash.out", { name: marker.name });
    // Stays at 0.9 until 1.2 of its life is left, then fades evenly: at 0.6 it is 0.45.
    ctx.globalAlpha = 0.9 * Math.min(1, marker.life / 1.2);
    fillEllipse(ctx, x, y, 12, 6, marker.color);
    ctx.fillStyle = "rgba(255,255,255,0.95)";
    // Not the sign "✦": the search for a font that has it would stall the frame of the first fall.
    fillSpark(ctx, x, y, 6, 0);
    ctx.textAlign = "center";
    ctx.textBaseline = "alphabetic";
    ctx.font = MARKER_FONT;
    ctx.fillText(marker.label, x, y - 12);
    ctx.globalAlpha = 1;
  }
}

// ---------------------------------------------------------------- particles, rings and texts

/** Fills a four-pointed star that has turned by `turn` radians. */
function fillSpark(ctx: Ctx, x: number, y: number, r: number, turn: number): void {
  // Eight corners, 45 degrees apart, alternate between the full radius and 0.32 of it. The first
  // `lineTo` of an empty path only sets its start, and `fill` closes the shape. The caller sets
  // the fill colour.
  ctx.beginPath();
  for (let i = 0; i < 8; i++) {
    const radius = i % 2 === 0 ? r : 0.32 * r;
    const angle = turn + (i * TAU) / 8;
    ctx.lineTo(x + radius * Math.cos(angle), y + radius * Math.sin(angle));
  }
  ctx.fill();
}

function drawParticle(ctx: Ctx, { x, y, life, max, color, size, shape }: Particle): void {
  // Falls to 0 with the particle's life; a life already below zero counts as 0. The opacity is
  // left set, and `drawFx` puts it back at its end.
  const left = Math.max(0, life / max);
  const px = x * GRID.cell;
  const py = y * GRID.cell;
  ctx.globalAlpha = left;
  if (shape === "pixel") {
    fillRect(ctx, px - 0.8 * size, py - 0.8 * size, 1.6 * size, 1.6 * size, color);
  } else if (shape === "dot") {
    fillCircle(ctx, px, py, size, color);
  } else {
    ctx.fillStyle = color;
    // Serves both "star" and "spark". The turn follows the life left, from 3 radians down to 0, so
    // it spins while it fades.
    fillSpark(ctx, px, py, 1.9 * size, 3 * left);
  }
}

/** On right-to-left pages its sign would stand behind it. */
const AMOUNT = /\+[\d.]+%?/;

/**
 * Wraps only the first amount, such as the "+120" of "+120 MAW"; a text without one comes back
 * unchanged.
 */
export const splashText = (text: string): string => text.replace(AMOUNT, isolateLtr);

/** Rings, particles and floating texts. */
export function drawFx(ctx: Ctx, state: MatchState, box: CellBox): void {
  const { cell } = GRID;
  for (const particle of state.particles) if (inCellBox(box, particle)) drawParticle(ctx, particle);
  for (const burst of state.bursts) {
    // A ring whose centre lies outside the box may still reach into it, hence the margin. It is
    // ample, as the ring drawn has 0.35 of `r` as its radius.
    if (!inCellBox(box, burst, burst.r)) continue;
    const radius = 0.35 * burst.r * cell;
    ctx.globalAlpha = Math.max(0, burst.life);
    strokeEllipse(ctx, burst.x * cell, burst.y * cell, radius, radius, burst.color, 5);
  }
  ctx.font = SPLASH_FONT;
  ctx.textAlign = "center";
  ctx.textBaseline = "alphabetic";
  ctx.lineWidth = 5;
  ctx.lineJoin = "round";
  ctx.strokeStyle = "rgba(255,255,255,0.9)";
  for (const splash of state.splashes) {
    if (!inCellBox(box, splash)) continue;
    // A canvas ignores an opacity outside 0..1 and would keep that of the text before.
    ctx.globalAlpha = clamp01(splash.life);
    ctx.fillStyle = splash.color;
    const text = splashText(splash.text);
    // The outline comes first, so that the fill covers its inner half and the letters keep their
    // full weight.
    ctx.strokeText(text, splash.x * cell, splash.y * cell);
    ctx.fillText(text, splash.x * cell, splash.y * cell);
  }
  ctx.globalAlpha = 1;
}

// ---------------------------------------------------------------- around the land

function drawStars(ctx: Ctx, { land, theme }: WorldMap, box: CellBox, clock: number): void {
  const { w, cell } = GRID;
  // Rounds down to an even cell, so that the same cells are tried wherever the box begins: from 5
  // it starts at 4. Otherwise stars would jump as the view moves.
  for (let y = box.y0 & ~1; y <= box.y1; y += 2) {
    for (let x = box.x0 & ~1; x <= box.x1; x += 2) {
      if (land[y * w + x] === 1) continue;
      // Depends on the cell alone, so a star keeps its place, size and colour from frame to frame
      // without being stored. About one cell in seven of those tried gets one.
      const hash = Math.imul(x, 73856093) ^ Math.imul(y, 19349663);
      if ((hash >>> 3) % 7 !== 0) continue;
      const size = (hash >>> 7) % 5 === 0 ? 3 : 2;
      const color = (hash >>> 5) % 3 === 0 ? theme.palette.glow : "#ffffff";
      // Swings between 0.3 and 1; the hash shifts the phase so that the stars don't twinkle
      // together.
      ctx.globalAlpha = 0.3 + 0.35 * (Math.sin(2.4 * clock + (hash % 100)) + 1);
      fillRect(ctx, x * cell + 3, y * cell + 3, size, size, color);
    }
  }
}

function drawLavaBubbles(ctx: Ctx, { land }: WorldMap, box: CellBox, clock: number): void {
  const { w, h, cell } = GRID;
  // Grows in steps with the width of the grid: 16 bubbles at 56 cells, 48 at 120.
  const count = 16 * Math.max(1, Math.round(w / 40));
  for (let i = 0; i < count; i++) {
    // Each bubble starts at a place given by its number, drifts with the clock and wraps at the
    // edges, which keeps the land lookup below within the grid.
    const place = { x: (i * 17 * 5.3 + 1.5 * clock) % w, y: (i * 29 * 3.1 + 2.1 * clock) % h };
    if (!inCellBox(box, place, 2)) continue;
    if (land[Math.floor(place.y) * w + Math.floor(place.x)] === 1) continue;
    const swell = (Math.sin(3 * clock + i) + 1) / 2;
    const x = place.x * cell;
    const y = place.y * cell;
    ctx.globalAlpha = 0.45 + 0.4 * swell;
    fillCircle(ctx, x, y, 1.5 + 4 * swell, "#fff0a8");
    // The ring fades as it widens, and is gone when the bubble is largest, at 5.5 pixels.
    ctx.globalAlpha = 0.5 * (1 - swell);
    strokeEllipse(ctx, x, y, 4 + 9 * swell, 4 + 9 * swell, "#ffcf5a", 1.5);
  }
}

/** Stars in space and bubbles on lava, over a box of cells. */
export function drawWaterSparkles(
  ctx: Ctx,
  world: WorldMap,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  clock: number,
): void {
  const box = { x0, x1, y0, y1 };
  // Any other kind of water gets nothing here.
  if (world.theme.water === "space") drawStars(ctx, world, box, clock);
  else if (world.theme.water === "lava") drawLavaBubbles(ctx, world, box, clock);
  ctx.globalAlpha = 1;
}
