/** A sunny island beach, painted on a 2D canvas. */

/** A part of the picture that never moves, painted once. */
interface StillLayer {
  picture: HTMLCanvasElement;
  /** Its upper edge, in canvas pixels. */
  top: number;
}

/**
 * Holds for one page size and pixel ratio. The drawing functions only read it, and all motion
 * comes from the time they are given.
 */
export interface Beach {
  /** Size in layout pixels. */
  w: number;
  h: number;
  /** Canvas pixels for each layout pixel. */
  ratio: number;
  /** Heights of the horizon and of the upper rim of the sand, in layout pixels. */
  horizon: number;
  shore: number;
  sunX: number;
  sunY: number;
  sky: StillLayer;
  sea: StillLayer;
  island: StillLayer;
}

type Ctx = CanvasRenderingContext2D;
/**
 * Positions run from 0 to 1; `addColorStop` throws outside that range.
 */
type Stops = readonly [at: number, color: string][];

const SKY: Stops = [
  [0, "#2a9fe6"],
  [0.45, "#5cc9f5"],
  [0.85, "#a8e9fb"],
  [1, "#ffeec4"],
];
/**
 * The last stop repeats the colour before it without opacity, so the glow ends without a visible
 * rim.
 */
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

const BUTTERFLIES = ["#ff8fd0", "#ffd24a", "#7fe0ff", "#c9a6ff", "#ff9f6b"];
/**
 * `drawFlowers` picks by `k % 3`, so three colours are needed here.
 */
const PETALS = ["#ff5f9e", "#ffc933", "#ff8c55"];

/** In layout pixels, and in layout pixels per second. */
const WAVE_LENGTH = 314;
/**
 * At this speed one wavelength passes in about 4.5 seconds, after which the sea's picture repeats.
 */
const WAVE_SPEED = 70;

/** Paints all that never moves; a new size needs a new beach. */
export function createBeach(w: number, h: number, ratio: number): Beach {
  const horizon = 0.58 * h;
  const shore = 0.74 * h;
  // The sun keeps 110 pixels from the right edge, or a fifth of the width on pages narrower than
  // 550: a width of 400 puts it at 320.
  const sunX = w - Math.min(110, 0.2 * w);
  const sunY = Math.min(96, 0.13 * h);

  // Paints the band between two heights into a canvas of its own. The upper edge is rounded down
  // and the lower one up, so whole canvas pixels cover the band: 520 to 820 at ratio 1.5 gives top
  // 780 and height 1230 - 780 = 450.
  function still(from: number, to: number, paint: (ctx: Ctx) => void, width = w): StillLayer {
    const top = Math.floor(from * ratio);
    const picture = document.createElement("canvas");
    picture.width = Math.floor(width * ratio);
    picture.height = Math.ceil(to * ratio) - top;
    const ctx = picture.getContext("2d");
    // Shifting by the band's top lets the painters use page coordinates; what falls outside the
    // band is cut off.
    ctx?.setTransform(ratio, 0, 0, ratio, 0, -top);
    if (ctx) paint(ctx);
    return { picture, top };
  }

  // One pixel more than the horizon, so that rounding leaves no gap.
  const sky = still(0, horizon + 1, (ctx) => {
    ctx.fillStyle = withStops(ctx.createLinearGradient(0, 0, 0, horizon), SKY);
    ctx.fillRect(0, 0, w, h);
    const reach = 0.55 * Math.max(w, h);
    ctx.fillStyle = withStops(ctx.createRadialGradient(sunX, sunY, 20, sunX, sunY, reach), SUN_GLOW);
    ctx.fillRect(0, 0, w, h);
  });
  // The island hides everything below.
  const sea = still(horizon - 0.06 * h, shore + 0.08 * h, (ctx) => paintSea(ctx, h, horizon), WAVE_LENGTH);
  // The highest hill rises 0.02 of the height above the shore (0.3 - 0.32), so this band cuts
  // nothing off. At the page's sides the sand begins about 0.076 below the shore, just above the
  // sea's lower end at 0.08.
  const island = still(shore - 0.03 * h, h, (ctx) => paintIsland(ctx, w, h, shore));
  return { w, h, ratio, horizon, shore, sunX, sunY, sky, sea, island };
}

/** Darkens the edges of a page of this size. It lies above everything that moves. */
export function paintVignette(ctx: Ctx, w: number, h: number): void {
  const inner = 0.35 * Math.min(w, h);
  const outer = 0.85 * Math.max(w, h);
  ctx.fillStyle = withStops(
    ctx.createRadialGradient(w / 2, 0.45 * h, inner, w / 2, 0.5 * h, outer),
    VIGNETTE,
  );
  ctx.fillRect(0, 0, w, h);
}

/** One frame at `t` seconds, without the vignette. */
export function drawBeach(ctx: Ctx, beach: Beach, t: number): void {
  // Painted from back to front. Sky, sea and island together cover the whole canvas, so the last
  // frame needs no clearing. The still pictures and the sea leave the transform in canvas pixels,
  // hence the return to layout pixels before the shapes that follow.
  drawStill(ctx, beach.sky);
  ctx.setTransform(beach.ratio, 0, 0, beach.ratio, 0, 0);
  drawSun(ctx, beach, t);
  drawClouds(ctx, beach, t);
  drawSea(ctx, beach, t);
  ctx.setTransform(beach.ratio, 0, 0, beach.ratio, 0, 0);
  drawGlints(ctx, beach, t);
  drawStill(ctx, beach.island);
  ctx.setTransform(beach.ratio, 0, 0, beach.ratio, 0, 0);
  drawSurf(ctx, beach, t);
  drawFlowers(ctx, beach, t);
  for (const palm of PALMS) drawPalm(ctx, beach, palm, t);
  drawButterflies(ctx, beach, t);
}

function withStops(gradient: CanvasGradient, stops: Stops): CanvasGradient {
  for (const [at, color] of stops) gradient.addColorStop(at, color);
  return gradient;
}

/** Pixel by pixel, which is many times faster than a scaled copy. */
function drawStill(ctx: Ctx, { picture, top }: StillLayer): void {
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  ctx.drawImage(picture, 0, top);
}

/** Adds an ellipse to the path, unconnected to what stands there. */
function oval(ctx: Ctx, x: number, y: number, rx: number, ry: number, turn = 0): void {
  // Moves to the point where the ellipse begins; without this a line would join it to the shape
  // before.
  ctx.moveTo(x + rx * Math.cos(turn), y + rx * Math.sin(turn));
  ctx.ellipse(x, y, rx, ry, turn, 0, 2 * Math.PI);
}

function fillOval(ctx: Ctx, color: string, x: number, y: number, rx: number, ry = rx, turn = 0): void {
  ctx.fillStyle = color;
  ctx.beginPath();
  oval(ctx, x, y, rx, ry, turn);
  ctx.fill();
}

/** One wavelength of the sea: all waves run alike, and so the picture moves as a whole. */
function paintSea(ctx: Ctx, h: number, horizon: number): void {
  ctx.fillStyle = withStops(ctx.createLinearGradient(0, horizon, 0, h), SEA);
  ctx.fillRect(0, horizon, WAVE_LENGTH, h);
  // The haze starts at the upper end of the sea's picture and so reaches over the sky. Its
  // brightest stop, 0.7 of the way down, lies just below the horizon.
  const [from, to] = [horizon - 0.06 * h, horizon + 0.03 * h];
  ctx.fillStyle = withStops(ctx.createLinearGradient(0, from, 0, to), HAZE);
  ctx.fillRect(0, from, WAVE_LENGTH, to - from);

  ctx.strokeStyle = "#fff";
  for (let j = 0; j < 7; j++) {
    // Nearer rows are fainter and thicker: opacity falls from 0.55 to 0.25 while the width grows
    // from 2 to 4.1.
    ctx.globalAlpha = 0.55 - 0.05 * j;
    ctx.lineWidth = 2 + 0.35 * j;
    ctx.beginPath();
    // The line runs one step past both edges, so its ends stay out of sight. A full sine turn per
    // picture gives both edges the same height, and the copies join without a break.
    for (let i = -1; i <= 14; i++) {
      const part = i / 13;
      ctx.lineTo(part * WAVE_LENGTH, horizon + 14 + 22 * j + 4 * Math.sin(2 * Math.PI * part + j));
    }
    ctx.stroke();
  }
}

function drawSea(ctx: Ctx, { w, ratio, sea: { picture, top } }: Beach, t: number): void {
  ctx.setTransform(1, 0, 0, 1, 0, 0);
  // A whole number of canvas pixels keeps the copy unscaled. At 5 seconds, 350 % 314 = 36, which
  // at ratio 2 starts the first copy 72 pixels left of the page.
  const start = Math.round(((WAVE_SPEED * t) % WAVE_LENGTH) * ratio);
  for (let x = -start; x < w * ratio; x += picture.width) ctx.drawImage(picture, x, top);
}

function paintIsland(ctx: Ctx, w: number, h: number, shore: number): void {
  // Fills the upper half of an ellipse centred on the page. `down`, `rx` and `ry` are parts of the
  // page's size, and later hills cover earlier ones.
  function hill(fill: string | CanvasGradient, down: number, rx: number, ry: number): void {
    ctx.fillStyle = fill;
    ctx.beginPath();
    ctx.ellipse(w / 2, shore + down * h, rx * w, ry * h, 0, Math.PI, 2 * Math.PI);
    ctx.fill();
  }
  hill("rgba(10, 70, 110, 0.25)", 0.33, 0.8, 0.3);
  hill("rgba(150, 245, 235, 0.55)", 0.3, 0.79, 0.32);
  hill(withStops(ctx.createLinearGradient(0, shore - 0.02 * h, 0, h), SAND), 0.3, 0.75, 0.3);
  hill("rgba(60, 150, 40, 0.35)", 0.35, 0.63, 0.28);
  hill(withStops(ctx.createLinearGradient(0, shore + 0.06 * h, 0, h), GRASS), 0.34, 0.62, 0.28);
  ctx.strokeStyle = "rgba(220, 255, 170, 0.7)";
  ctx.lineWidth = 3;
  ctx.beginPath();
  // The grass has its top at 0.06 below the shore and this line at 0.075, so the line runs just
  // inside the rim.
  ctx.ellipse(w / 2, shore + 0.345 * h, 0.6 * w, 0.27 * h, 0, 1.08 * Math.PI, 1.92 * Math.PI);
  ctx.stroke();
}

function drawSun(ctx: Ctx, { w, h, horizon, sunX, sunY }: Beach, t: number): void {
  const reach = 1.1 * Math.max(w, h);
  // A clip can only be widened again by restoring, and the sun's discs below are drawn without it.
  ctx.save();
  // The sea would hide the rest.
  ctx.beginPath();
  ctx.rect(0, 0, w, horizon + 1);
  ctx.clip();
  ctx.fillStyle = "rgba(255, 250, 215, 0.09)";
  for (let k = 0; k < 12; k++) {
    const angle = (2 * Math.PI * k) / 12 + 0.03 * t;
    // Half the ray's angle, in radians: 0.07, 0.09 or 0.11. The rays stand about 0.52 apart, so
    // they never overlap.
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
    // Runs from -210 to w + 210 and then starts over. The widest cloud reaches about 108 pixels
    // from its middle, so the jump happens out of sight. On a page 1000 wide, the second cloud at
    // 100 seconds stands at 1540 % 1420 - 210 = -90.
    const x = ((speed * t + offset) % (w + 420)) - 210;
    const y = height * h + 6 * Math.sin(0.5 * t + offset);
    ctx.fillStyle = "rgba(160, 205, 240, 0.75)";
    // The ovals share one path and one fill; filled singly, the translucent colour would be darker
    // where they overlap.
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
    // Dark glints are skipped, which also keeps size and opacity above zero.
    if (light < 0.2) continue;
    // Scatters the glints without random numbers, so each keeps its place from frame to frame: 0,
    // 0.618, 0.236, 0.854 and so on.
    const depth = (0.618 * k) % 1;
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
  // Without this the island would be drawn as faint as the last glint.
  ctx.globalAlpha = 1;
}

function drawSurf(ctx: Ctx, { w, h, shore }: Beach, t: number): void {
  ctx.strokeStyle = "rgba(255, 255, 255, 0.85)";
  ctx.lineWidth = 4;
  ctx.beginPath();
  ctx.ellipse(w / 2, shore + 0.3 * h + 2 * Math.sin(2 * t), 0.77 * w, 0.31 * h, 0, Math.PI, 2 * Math.PI);
  ctx.stroke();
}

function drawFlowers(ctx: Ctx, { w, h, shore }: Beach, t: number): void {
  for (let k = 0; k < 9; k++) {
    const x = (0.12 + 0.09 * k) * w;
    const y = shore + 0.075 * h + 10 * Math.sin(2.1 * k);
    fillOval(ctx, "rgba(120, 80, 30, 0.18)", x + 1, y + 5, 8, 2.5);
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
  ctx.translate(x, beach.shore + 0.09 * beach.h);
  ctx.scale(palm.scale, palm.scale);
  // The shadow comes before the rotation, so it lies still on the ground while the palm sways
  // about its root.
  fillOval(ctx, "rgba(120, 80, 30, 0.22)", 12, 2, 34, 7);
  // The place on the page shifts the phase, so the palms do not sway in step.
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
  ctx.moveTo(0, 0);
  ctx.quadraticCurveTo(10, -70, 4, -140);
  ctx.strokeStyle = "#5a3417";
  // The same path is stroked twice: the wide dark stroke stays visible for 2 units on each side of
  // the lighter one.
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
    // The curve of the trunk written out: 2u(1 - u) * 10 + u² * 4. For k = 3, u is 1/3, which
    // gives x of about 4.9 and y of about -46.7.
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
  for (let i = 0; i < 7; i++) {
    ctx.save();
    ctx.translate(4, -142);
    // Leaves stand about 0.9 radians apart, and the front layer is turned by half of that to fill
    // the gaps of the back one.
    ctx.rotate((2 * Math.PI * i) / 7 + 0.45 * layer + 0.06 * Math.sin(1.2 * t + i + layer));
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
    ctx.restore();
  }
}

function drawButterflies(ctx: Ctx, { w, h }: Beach, t: number): void {
  for (let k = 0; k < BUTTERFLIES.length; k++) {
    // Each butterfly has its own speed, from 0.8 to 1.48, which sets its path, its tilt and its
    // wing beat alike.
    const speed = 0.8 + 0.17 * k;
    const flap = Math.abs(Math.sin(10 * speed * t));
    ctx.save();
    ctx.translate(
      (0.2 + 0.15 * k) * w + 0.09 * w * Math.sin(speed * t),
      (0.66 + 0.05 * (k % 3)) * h + 26 * Math.cos(1.4 * speed * t),
    );
    ctx.rotate(0.4 * Math.sin(speed * t));
    ctx.fillStyle = BUTTERFLIES[k];
    ctx.beginPath();
    for (let side = -1; side <= 1; side += 2) {
      // Distance and half width grow together, from 2 to 7, so the wing opens outwards while its
      // inner edge stays near the body.
      oval(ctx, side * (2 + 5 * flap), -3, 2 + 5 * flap, 5.5, 0.5 * side);
      oval(ctx, side * (1.6 + 4 * flap), 3.2, 1.8 + 4 * flap, 4, -0.4 * side);
    }
    ctx.fill();
    fillOval(ctx, "rgba(50, 35, 45, 0.9)", 0, 0, 1.5, 5.6);
    ctx.restore();
  }
}
