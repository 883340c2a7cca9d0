/** A sunny island beach, painted on a 2D canvas. */

/** Sizes and heights in layout pixels. */
interface Layout {
  w: number;
  h: number;
  /** Canvas pixels for each layout pixel. */
  ratio: number;
  horizon: number;
  /** Upper rim of the sand. */
  shore: number;
  /** Where the palms stand. */
  foot: number;
  /** Nothing moves below. A whole canvas pixel begins there. */
  calm: number;
  sunX: number;
  sunY: number;
}

/** Some rows of the picture, painted once. */
interface StillLayer {
  /** Repeated over the whole width. */
  picture: HTMLCanvasElement;
  /** Its upper edge, in canvas pixels. */
  top: number;
}

/**
 * Holds for one size and ratio only: the layers have their canvas pixels fixed, while the moving
 * parts read the layout anew in each frame.
 */
export interface Beach extends Layout {
  sky: StillLayer;
  sea: StillLayer;
  island: StillLayer;
}

type Ctx = CanvasRenderingContext2D;
/**
 * Places run from 0 to 1 along the gradient; `addColorStop` throws outside that range.
 */
type Stops = readonly [at: number, color: string][];

const SKY: Stops = [
  [0, "#2a9fe6"],
  [0.45, "#5cc9f5"],
  [0.85, "#a8e9fb"],
  [1, "#ffeec4"],
];
const SUN_GLOW: Stops = [
  [0, "rgba(255, 248, 205, 0.95)"],
  [0.12, "rgba(255, 236, 160, 0.45)"],
  [0.4, "rgba(255, 226, 150, 0.12)"],
  [1, "rgba(255, 226, 150, 0)"],
];
const SEA: Stops = [
  [0, "#5fe0ec"],
  [0.18, "#27c3dc"],
  [1, "#0b78a8"],
];
const HAZE: Stops = [
  [0, "rgba(255, 240, 200, 0)"],
  [0.7, "rgba(255, 244, 210, 0.55)"],
  [1, "rgba(255, 244, 210, 0)"],
];
const SAND: Stops = [
  [0, "#fff0c2"],
  [0.25, "#f6d48e"],
  [1, "#dca960"],
];
const GRASS: Stops = [
  [0, "#8ee86a"],
  [0.3, "#4fcf52"],
  [1, "#23994a"],
];
const VIGNETTE: Stops = [
  [0, "rgba(20, 12, 60, 0)"],
  [1, "rgba(20, 12, 60, 0.32)"],
];

/** Heights are parts of the page's, speeds in pixels per second, offsets in pixels. */
const CLOUDS = [0, 1, 2, 3].map((k) => ({
  height: 0.07 + 0.07 * k,
  scale: 0.7 + ((37 * k) % 10) / 12,
  speed: 8 + 4 * k,
  offset: 340 * k,
}));

/** Places are parts of the page's width, leans in radians. */
const PALMS = [
  { x: 0.13, scale: 1, lean: -0.12 },
  { x: 0.86, scale: 0.85, lean: 0.14 },
  { x: 0.31, scale: 0.6, lean: 0.05 },
];

/**
 * The list's length is also the number of butterflies.
 */
const BUTTERFLIES = ["#ff8fd0", "#ffd24a", "#7fe0ff", "#c9a6ff", "#ff9f6b"];
/**
 * Shared by `paintIsland`, which paints the shadows, and `drawFlowers`, so that each flower has
 * its shadow.
 */
const FLOWERS = 9;
const PETALS = ["#ff5f9e", "#ffc933", "#ff8c55"];

/** In layout pixels, and in layout pixels per second. */
const WAVE_LENGTH = 314;
/**
 * One wave length passes in 314 / 70, about 4.5 seconds.
 */
const WAVE_SPEED = 70;

/** Paints the layers; a new size needs a new beach. */
export function createBeach(w: number, h: number, ratio: number): Beach {
  const shore = 0.74 * h;
  const foot = shore + 0.09 * h;
  // With `h` 640 and ratio 2, `shore` is 473.6 and `foot` 531.2. Then `calm` is ceil(567.2 * 2) /
  // 2 = 567.5, which is canvas row 1135. The sun keeps 110 pixels from the right on wide pages and
  // a fifth of the width on narrow ones.
  const layout: Layout = {
    w,
    h,
    ratio,
    shore,
    foot,
    horizon: 0.58 * h,
    calm: Math.ceil((foot + 36) * ratio) / ratio,
    sunX: w - Math.min(110, 0.2 * w),
    sunY: Math.min(96, 0.13 * h),
  };

  /** A solid layer must be painted all over, and is drawn faster. */
  function still(
    from: number,
    to: number,
    paint: (ctx: Ctx, layout: Layout) => void,
    { solid = true, width = w } = {},
  ): StillLayer {
    // Both edges are rounded to whole canvas rows, so that `drawStill` can copy the picture
    // without smoothing it.
    const top = Math.ceil(from * ratio);
    const picture = document.createElement("canvas");
    // `drawStill` ends at the same rounded width, so a layer as wide as the page is copied just
    // once.
    picture.width = Math.floor(width * ratio);
    picture.height = Math.ceil(to * ratio) - top;
    const ctx = picture.getContext("2d", { alpha: !solid });
    // Moves the layer's first row to the picture's upper edge, so the paint functions keep using
    // the page's own coordinates. Whatever falls outside the rows is cut off by the canvas.
    ctx?.setTransform(ratio, 0, 0, ratio, 0, -top);
    // The sea gets its own `w`, a single wave length, while its heights still follow the page.
    if (ctx) paint(ctx, { ...layout, w: width });
    return { picture, top };
  }

  return {
    ...layout,
    sky: still(0, layout.horizon + 1, paintSky),
    // The island hides everything below.
    sea: still(layout.horizon, shore + 0.08 * h, paintSea, { width: WAVE_LENGTH }),
    // It reaches under the front's ground: where the page scales its canvases, that fades in over a pixel.
    island: still(shore - 0.03 * h, layout.calm + 1, paintIsland, { solid: false }),
  };
}

/** Paints what lies before all that moves: the ground at the bottom, and darker edges. */
export function paintFront(ctx: Ctx, beach: Beach): void {
  const { w, h, ratio, calm } = beach;
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  // Keeps the clip from outlasting the ground; the vignette below has to cover the whole page.
  ctx.save();
  ctx.beginPath();
  ctx.rect(0, calm, w, h);
  ctx.clip();
  // The same shapes at the same coordinates as in the island layer, so the two meet at `calm`
  // without a step.
  paintIsland(ctx, beach);
  ctx.restore();

  // At 1440 x 900 the middle stays clear within 315 pixels, and the darkness would be full only at
  // 1224, beyond the corners.
  const inner = 0.35 * Math.min(w, h);
  const outer = 0.85 * Math.max(w, h);
  ctx.fillStyle = withStops(
    ctx.createRadialGradient(w / 2, 0.45 * h, inner, w / 2, 0.5 * h, outer),
    VIGNETTE,
  );
  ctx.fillRect(0, 0, w, h);
}

/** One frame at `t` seconds, without what `paintFront` paints. */
export function drawBeach(ctx: Ctx, beach: Beach, t: number): void {
  // From back to front. Nothing is cleared first, since the three layers together cover the last
  // frame down to `calm`. This also sets the layout's scale, which the moving parts rely on.
  drawStill(ctx, beach, beach.sky);
  drawSun(ctx, beach, t);
  drawClouds(ctx, beach, t);
  // The remainder hides no jump, as the picture repeats after one wave length: at 5 seconds 350
  // becomes 36, and the waves stand the same.
  drawStill(ctx, beach, beach.sea, (WAVE_SPEED * t) % WAVE_LENGTH);
  drawGlints(ctx, beach, t);
  drawStill(ctx, beach, beach.island);
  drawSurf(ctx, beach, t);
  drawFlowers(ctx, beach, t);
  for (const palm of PALMS) drawPalm(ctx, beach, palm, t);
  drawButterflies(ctx, beach, t);
}

function withStops(gradient: CanvasGradient, stops: Stops): CanvasGradient {
  for (const [at, color] of stops) gradient.addColorStop(at, color);
  return gradient;
}

/** Pixel by pixel, which is many times faster than a scaled copy. `shift` moves the layer to the left. */
function drawStill(ctx: Ctx, { w, ratio }: Layout, { picture, top }: StillLayer, shift = 0): void {
  // A window without height; drawing such a picture throws.
  if (picture.width * picture.height === 0) return;
  // Layer places are in canvas pixels, so the scale has to be off while copying.
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  // The first copy begins at or left of the edge, and more follow until the width is full. With
  // `w` 1440, ratio 2 and a shift of 36, the sea's copies begin at -72, 556, 1184, 1812 and 2440.
  // A picture without width would never get on, but has been turned away above.
  for (let x = -Math.round(shift * ratio); x < Math.floor(w * ratio); x += picture.width) {
    ctx.drawImage(picture, x, top);
  }
  // Back to layout pixels for whatever is drawn next.
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
}

/** Adds an ellipse to the path, unconnected to what stands there. */
function oval(ctx: Ctx, x: number, y: number, rx: number, ry: number, turn = 0): void {
  // The ellipse starts at this point; without the move, a line would join it to the shape before.
  ctx.moveTo(x + rx * Math.cos(turn), y + rx * Math.sin(turn));
  ctx.ellipse(x, y, rx, ry, turn, 0, 2 * Math.PI);
}

/**
 * A circle unless `ry` is given. It begins a new path, so a caller must fill its own path before
 * calling.
 */
function fillOval(ctx: Ctx, color: string, x: number, y: number, rx: number, ry = rx, turn = 0): void {
  ctx.fillStyle = color;
  ctx.beginPath();
  oval(ctx, x, y, rx, ry, turn);
  ctx.fill();
}

function paintSky(ctx: Ctx, layout: Layout): void {
  const { w, h, horizon, sunX, sunY } = layout;
  ctx.fillStyle = withStops(ctx.createLinearGradient(0, 0, 0, horizon), SKY);
  ctx.fillRect(0, 0, w, h);
  // The glow's last stop is fully transparent, so its rim doesn't show.
  const reach = 0.55 * Math.max(w, h);
  ctx.fillStyle = withStops(ctx.createRadialGradient(sunX, sunY, 20, sunX, sunY, reach), SUN_GLOW);
  ctx.fillRect(0, 0, w, h);
  paintHaze(ctx, layout);
}

/**
 * Painted into both the sky and the sea, each of which keeps its own rows, so that one band runs
 * across the horizon. At `h` 900 it goes from 468 to 549 and is brightest near 525, just below the
 * horizon at 522.
 */
function paintHaze(ctx: Ctx, { w, h, horizon }: Layout): void {
  const [from, to] = [horizon - 0.06 * h, horizon + 0.03 * h];
  ctx.fillStyle = withStops(ctx.createLinearGradient(0, from, 0, to), HAZE);
  ctx.fillRect(0, from, w, to - from);
}

/** One wavelength of the sea: all waves run alike, and so the picture moves as a whole. */
function paintSea(ctx: Ctx, layout: Layout): void {
  const { w, h, horizon } = layout;
  ctx.fillStyle = withStops(ctx.createLinearGradient(0, horizon, 0, h), SEA);
  ctx.fillRect(0, 0, w, h);
  paintHaze(ctx, layout);
  ctx.strokeStyle = "#fff";
  // Seven crests, 22 pixels apart: towards the viewer they grow thicker, from 2 to 4.1, and
  // fainter, from 0.55 to 0.25.
  for (let j = 0; j < 7; j++) {
    ctx.globalAlpha = 0.55 - 0.05 * j;
    ctx.lineWidth = 2 + 0.35 * j;
    ctx.beginPath();
    // Thirteen steps make one wave length. The extra step on each side carries the line past the
    // picture's edges, so no line end shows where two copies meet.
    for (let i = -1; i <= 14; i++) {
      const turn = (2 * Math.PI * i) / 13;
      // `turn` grows by a full circle from step 0 to step 13, so the height is the same at both
      // edges. Adding `j` keeps the crests from lying in parallel.
      ctx.lineTo((WAVE_LENGTH * i) / 13, horizon + 14 + 22 * j + 4 * Math.sin(turn + j));
    }
    ctx.stroke();
  }
}

function flowerAt({ w, h, shore }: Layout, k: number): [x: number, y: number] {
  // From 0.12 of the width for the first flower to 0.84 for the ninth, at most 10 pixels above or
  // below a common line.
  return [(0.12 + 0.09 * k) * w, shore + 0.075 * h + 10 * Math.sin(2.1 * k)];
}

function paintIsland(ctx: Ctx, layout: Layout): void {
  const { w, h, shore, foot } = layout;
  // The upper half of an ellipse whose centre lies `down` below the shore, so its top is at `down
  // - ry`: 0.06 for the grass, where its gradient begins too. The centres lie below the page,
  // which keeps the flat underside out of sight.
  function hill(fill: string | CanvasGradient, down: number, rx: number, ry: number): void {
    ctx.fillStyle = fill;
    ctx.beginPath();
    ctx.ellipse(w / 2, shore + down * h, rx * w, ry * h, 0, Math.PI, 2 * Math.PI);
    ctx.fill();
  }
  hill("rgba(10, 70, 110, 0.25)", 0.33, 0.8, 0.3);
  hill("rgba(150, 245, 235, 0.55)", 0.3, 0.79, 0.32);
  // At the page's sides this rim has sunk to about 0.076 of the height below the shore. The sea
  // layer reaches down to 0.08, so no gap opens between them.
  hill(withStops(ctx.createLinearGradient(0, shore - 0.02 * h, 0, h), SAND), 0.3, 0.75, 0.3);
  hill("rgba(60, 150, 40, 0.35)", 0.35, 0.63, 0.28);
  hill(withStops(ctx.createLinearGradient(0, shore + 0.06 * h, 0, h), GRASS), 0.34, 0.62, 0.28);
  ctx.strokeStyle = "rgba(220, 255, 170, 0.7)";
  ctx.lineWidth = 3;
  ctx.beginPath();
  ctx.ellipse(w / 2, shore + 0.345 * h, 0.6 * w, 0.27 * h, 0, 1.08 * Math.PI, 1.92 * Math.PI);
  ctx.stroke();

  // Shadows stay put while flowers and palms sway above them, so they are painted once with the
  // ground.
  for (let k = 0; k < FLOWERS; k++) {
    const [x, y] = flowerAt(layout, k);
    fillOval(ctx, "rgba(120, 80, 30, 0.18)", x + 1, y + 5, 8, 2.5);
  }
  for (const { x, scale } of PALMS) {
    fillOval(ctx, "rgba(120, 80, 30, 0.22)", x * w + 12 * scale, foot + 2 * scale, 34 * scale, 7 * scale);
  }
}

function drawSun(ctx: Ctx, { w, h, horizon, sunX, sunY }: Beach, t: number): void {
  // Long enough to pass the farthest corner above the horizon: at 1440 x 900 the rays are 1584
  // long and that corner is about 1397 away.
  const reach = 1.1 * Math.max(w, h);
  ctx.save();
  // The sea would hide the rest.
  ctx.beginPath();
  ctx.rect(0, 0, w, Math.ceil(horizon));
  ctx.clip();
  ctx.fillStyle = "rgba(255, 250, 215, 0.09)";
  for (let k = 0; k < 12; k++) {
    // Twelve rays, 30 degrees apart, turning once in about 209 seconds.
    const angle = (2 * Math.PI * k) / 12 + 0.03 * t;
    const half = 0.07 + 0.02 * (k % 3);
    ctx.beginPath();
    ctx.moveTo(sunX, sunY);
    ctx.lineTo(sunX + reach * Math.cos(angle - half), sunY + reach * Math.sin(angle - half));
    ctx.lineTo(sunX + reach * Math.cos(angle + half), sunY + reach * Math.sin(angle + half));
    ctx.fill();
  }
  ctx.restore();
  fillOval(ctx, "rgba(255, 244, 190, 0.55)", sunX, sunY, 58 + 3 * Math.sin(t));
  fillOval(ctx, "#fff6c4", sunX, sunY, 44);
}

function drawClouds(ctx: Ctx, { w, h }: Beach, t: number): void {
  for (const { height, scale: s, speed, offset } of CLOUDS) {
    // Runs from 210 left of the page to 210 right of it and then starts over. The widest cloud
    // reaches less than 110 from its `x`, so the jump happens out of sight.
    const x = ((speed * t + offset) % (w + 420)) - 210;
    const y = height * h + 6 * Math.sin(0.5 * t + offset);
    ctx.fillStyle = "rgba(160, 205, 240, 0.75)";
    // All ovals go into one path, because separate fills of a translucent colour would show where
    // they overlap.
    ctx.beginPath();
    oval(ctx, x + 4 * s, y + 7 * s, 80 * s, 20 * s);
    oval(ctx, x - 30 * s, y + 10 * s, 44 * s, 15 * s);
    ctx.fill();
    ctx.fillStyle = "rgba(255, 255, 255, 0.96)";
    ctx.beginPath();
    oval(ctx, x, y, 78 * s, 21 * s);
    oval(ctx, x - 32 * s, y + 3, 44 * s, 16 * s);
    oval(ctx, x + 38 * s, y + 4, 38 * s, 14 * s);
    oval(ctx, x + 6 * s, y - 16 * s, 40 * s, 22 * s);
    ctx.fill();
    fillOval(ctx, "rgba(255, 250, 225, 0.9)", x + 16 * s, y - 24 * s, 22 * s, 9 * s, -0.2);
  }
}

/** The sun's light on the water. */
function drawGlints(ctx: Ctx, { h, horizon, sunX }: Beach, t: number): void {
  ctx.fillStyle = "#fff";
  for (let k = 0; k < 16; k++) {
    const phase = 1.7 * k;
    const light = Math.sin(3 * t + phase);
    // A glint is out for more than half of the time; those left have a positive `light`, which
    // serves as opacity and size.
    if (light < 0.2) continue;
    // Scatters the glints without chance, so each keeps its place from frame to frame: 0, 0.618,
    // 0.236, 0.854 and so on.
    const depth = (0.618 * k) % 1;
    // The strip widens towards the viewer, from 30 pixels on either side at the horizon to nearly
    // 90.
    const x = sunX + 0.5 * Math.sin(12.9898 * k) * (60 + 120 * depth) + 6 * Math.sin(0.7 * t + phase);
    const y = horizon + 6 + depth * 0.16 * h;
    const size = 1.2 + 2.6 * light;
    ctx.globalAlpha = 0.9 * light;
    ctx.beginPath();
    ctx.moveTo(x - 2.2 * size, y);
    ctx.lineTo(x, y - 0.5 * size);
    ctx.lineTo(x + 2.2 * size, y);
    ctx.lineTo(x, y + 0.5 * size);
    ctx.fill();
  }
  // The island is copied next and would otherwise come out translucent.
  ctx.globalAlpha = 1;
}

function drawSurf(ctx: Ctx, { w, h, shore }: Beach, t: number): void {
  ctx.strokeStyle = "rgba(255, 255, 255, 0.85)";
  ctx.lineWidth = 4;
  ctx.beginPath();
  ctx.ellipse(w / 2, shore + 0.3 * h + 2 * Math.sin(2 * t), 0.77 * w, 0.31 * h, 0, Math.PI, 2 * Math.PI);
  ctx.stroke();
}

function drawFlowers(ctx: Ctx, layout: Layout, t: number): void {
  for (let k = 0; k < FLOWERS; k++) {
    const [x, y] = flowerAt(layout, k);
    ctx.fillStyle = PETALS[k % 3];
    ctx.beginPath();
    for (let i = 0; i < 5; i++) {
      const angle = (2 * Math.PI * i) / 5 + 0.1 * Math.sin(t + k);
      oval(ctx, x + 5 * Math.cos(angle), y + 4 * Math.sin(angle), 3.4, 2.6, angle);
    }
    ctx.fill();
    fillOval(ctx, "#fff2b8", x, y, 2.2);
  }
}

function drawPalm(ctx: Ctx, beach: Beach, palm: (typeof PALMS)[number], t: number): void {
  const x = palm.x * beach.w;
  ctx.save();
  // With the origin at the foot, scaling and swaying leave the trunk standing on its shadow. The
  // place in the phase lets each palm sway at its own moment.
  ctx.translate(x, beach.foot);
  ctx.scale(palm.scale, palm.scale);
  ctx.rotate(palm.lean + 0.06 * Math.sin(0.9 * t + 0.01 * x));
  drawTrunk(ctx);
  drawFronds(ctx, t, 0);
  drawFronds(ctx, t, 1);
  fillOval(ctx, "#5b361c", -4, -134, 6.5);
  fillOval(ctx, "#5b361c", 10, -130, 5.5);
  fillOval(ctx, "rgba(255, 220, 170, 0.45)", -6, -136.5, 2);
  fillOval(ctx, "rgba(255, 220, 170, 0.45)", 8.5, -132, 1.7);
  ctx.restore();
}

function drawTrunk(ctx: Ctx): void {
  ctx.lineCap = "round";
  ctx.beginPath();
  // One path is stroked twice: the narrower light stroke leaves 2 pixels of the dark one on each
  // side as an outline.
  ctx.moveTo(0, 0);
  ctx.quadraticCurveTo(10, -70, 4, -140);
  ctx.strokeStyle = "#5a3417";
  ctx.lineWidth = 14;
  ctx.stroke();
  ctx.strokeStyle = "#9b6636";
  ctx.lineWidth = 10;
  ctx.stroke();

  ctx.strokeStyle = "rgba(255, 214, 160, 0.6)";
  ctx.lineWidth = 3;
  ctx.beginPath();
  ctx.moveTo(-2, -6);
  ctx.quadraticCurveTo(8, -70, 2, -136);
  ctx.stroke();

  ctx.strokeStyle = "rgba(70, 40, 15, 0.45)";
  ctx.lineWidth = 1.6;
  ctx.beginPath();
  for (let k = 1; k <= 8; k++) {
    // The trunk's middle at this part of its length.
    const u = k / 9;
    // The same curve as the trunk's, written out: control point (10, -70), end (4, -140). A third
    // of the way up this gives about (4.9, -46.7). Whoever bends the trunk has to change these two
    // lines as well.
    const x = 20 * u * (1 - u) + 4 * u * u;
    const y = -140 * u;
    ctx.moveTo(x - 5, y - 1.5);
    ctx.quadraticCurveTo(x, y + 2, x + 5, y - 1.5);
  }
  ctx.stroke();
}

/** Seven leaves around the crown, in the back (0) or in front (1). */
function drawFronds(ctx: Ctx, t: number, layer: 0 | 1): void {
  const length = layer ? 70 : 78;
  ctx.save();
  ctx.translate(4, -142);
  let turned = 0;
  for (let i = 0; i < 7; i++) {
    // 0.45 is half the gap between two leaves, so the front ones fill the spaces of the back ones.
    const angle = (2 * Math.PI * i) / 7 + 0.45 * layer + 0.06 * Math.sin(1.2 * t + i + layer);
    // Rotations add up, so only the difference to the last leaf's angle is applied.
    ctx.rotate(angle - turned);
    turned = angle;
    ctx.fillStyle = layer ? (i % 2 ? "#4cc769" : "#3bb45a") : "#23803f";
    ctx.beginPath();
    ctx.moveTo(0, 0);
    ctx.quadraticCurveTo(length / 2, -17, length, 4);
    ctx.quadraticCurveTo(length / 2, 13, 0, 6);
    ctx.fill();
    if (layer) {
      ctx.strokeStyle = "rgba(210, 255, 190, 0.55)";
      ctx.lineWidth = 1.6;
      ctx.beginPath();
      ctx.moveTo(4, 2);
      ctx.quadraticCurveTo(length / 2, -6, length - 6, 4);
      ctx.stroke();
    }
  }
  ctx.restore();
}

function drawButterflies(ctx: Ctx, { w, h }: Beach, t: number): void {
  for (let k = 0; k < BUTTERFLIES.length; k++) {
    const speed = 0.8 + 0.17 * k;
    // From 0, wings folded, to 1, wings spread.
    const flap = Math.abs(Math.sin(10 * speed * t));
    ctx.save();
    // At its lowest a butterfly must stay above `calm`, where frames paint nothing anew: at `h`
    // 900 that is about 719 against 783.
    ctx.translate(
      (0.2 + 0.15 * k) * w + 0.09 * w * Math.sin(speed * t),
      (0.66 + 0.05 * (k % 3)) * h + 26 * Math.cos(1.4 * speed * t),
    );
    ctx.rotate(0.4 * Math.sin(speed * t));
    ctx.fillStyle = BUTTERFLIES[k];
    ctx.beginPath();
    for (let side = -1; side <= 1; side += 2) {
      // Distance and half width grow together, so the wing opens outwards while its inner edge
      // stays at the body.
      oval(ctx, side * (2 + 5 * flap), -3, 2 + 5 * flap, 5.5, 0.5 * side);
      oval(ctx, side * (1.6 + 4 * flap), 3.2, 1.8 + 4 * flap, 4, -0.4 * side);
    }
    ctx.fill();
    fillOval(ctx, "rgba(50, 35, 45, 0.9)", 0, 0, 1.5, 5.6);
    ctx.restore();
  }
}
