/** Stands in for a canvas context and notes where images are placed, for `CharGpu` to repeat. It never draws. */

/** The atlas tells images apart by identity. */
export type QuadImage = (HTMLCanvasElement | OffscreenCanvas | ImageBitmap | HTMLImageElement) & {
  /** To be raised when an image is painted over: the GPU then takes it again. */
  __v?: number;
};

/** One placed image. */
export interface RecordedQuad {
  img: QuadImage;
  /** The part of the image that is shown, in its pixels. */
  sx: number;
  sy: number;
  sw: number;
  sh: number;
  alpha: number;
  /** From the unit square to device pixels, y down: the six numbers of a canvas transform. */
  m: number[];
}

type Matrix = Record<"a" | "b" | "c" | "d" | "e" | "f", number>;

interface DrawState extends Matrix {
  alpha: number;
  composite: string;
}

const SOURCE_OVER = "source-over";
const INERT_GRADIENT: CanvasGradient = { addColorStop() {} };

const newState = (): DrawState => ({ a: 1, b: 0, c: 0, d: 1, e: 0, f: 0, alpha: 1, composite: SOURCE_OVER });

/** A sum is finite only when all its terms are, so one test serves for many numbers. */
const finite = Number.isFinite;

export class OpRecorder {
  /** What was placed since the last `reset`; valid until the next `recycle`. */
  quads: RecordedQuad[] = [];
  /** Something was painted that the GPU cannot repeat: the drawing needs a real canvas. */
  unsupported = false;

  private readonly pool: RecordedQuad[] = [];
  private used = 0;
  /** The saved states, and the current one at `depth`. */
  private readonly stack = [newState()];
  private depth = 0;
  private now = this.stack[0];

  /** Once a frame, before its recordings: the records of the frame before may be used again. */
  recycle(): void {
    this.used = 0;
  }

  /** Starts a recording under this transform. The list before it stays as it is, for whoever holds it. */
  reset(a: number, b: number, c: number, d: number, e: number, f: number): void {
    this.quads = [];
    this.unsupported = false;
    this.depth = 0;
    this.now = this.stack[0];
    this.now.alpha = 1;
    this.now.composite = SOURCE_OVER;
    this.setMatrix(a, b, c, d, e, f);
  }

  // -------------------------------------------------------------- what is repeated

  get globalAlpha(): number {
    return this.now.alpha;
  }

  set globalAlpha(alpha: number) {
    if (finite(alpha) && alpha >= 0 && alpha <= 1) this.now.alpha = alpha;
  }

  get globalCompositeOperation(): string {
    return this.now.composite;
  }

  set globalCompositeOperation(operation: string) {
    this.now.composite = operation;
    if (operation !== SOURCE_OVER) this.unsupported = true;
  }

  save(): void {
    const { a, b, c, d, e, f, alpha, composite } = this.now;
    if (++this.depth === this.stack.length) this.stack.push(newState());
    this.now = this.stack[this.depth];
    this.now.alpha = alpha;
    this.now.composite = composite;
    this.setMatrix(a, b, c, d, e, f);
  }

  restore(): void {
    if (this.depth > 0) this.now = this.stack[--this.depth];
  }

  transform(a: number, b: number, c: number, d: number, e: number, f: number): void {
    if (!finite(a + b + c + d + e + f)) return;
    const { now } = this;
    this.setMatrix(
      now.a * a + now.c * b,
      now.b * a + now.d * b,
      now.a * c + now.c * d,
      now.b * c + now.d * d,
      now.a * e + now.c * f + now.e,
      now.b * e + now.d * f + now.f,
    );
  }

  translate(x: number, y: number): void {
    this.transform(1, 0, 0, 1, x, y);
  }

  scale(x: number, y: number): void {
    this.transform(x, 0, 0, y, 0, 0);
  }

  rotate(angle: number): void {
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    this.transform(cos, sin, -sin, cos, 0, 0);
  }

  setTransform(matrix?: Partial<Matrix>): void;
  setTransform(a: number, b: number, c: number, d: number, e: number, f: number): void;
  setTransform(a: number | Partial<Matrix> = {}, b = 0, c = 0, d = 1, e = 0, f = 0): void {
    if (typeof a === "object") this.setTransform(a.a ?? 1, a.b ?? 0, a.c ?? 0, a.d ?? 1, a.e ?? 0, a.f ?? 0);
    else if (finite(a + b + c + d + e + f)) this.setMatrix(a, b, c, d, e, f);
  }

  resetTransform(): void {
    this.setMatrix(1, 0, 0, 1, 0, 0);
  }

  getTransform(): Matrix {
    const { a, b, c, d, e, f } = this.now;
    return { a, b, c, d, e, f };
  }

  /** In the three forms of a canvas: with a corner, with a box, or with a box of the image and a box to put it in. */
  drawImage(
    img: QuadImage | null,
    x: number,
    y: number,
    w?: number,
    h?: number,
    toX?: number,
    toY?: number,
    toW?: number,
    toH?: number,
  ): void {
    if (!img || this.now.alpha <= 0) return;
    const { width, height } = img;
    if (!width || !height) return;
    if (toX === undefined) this.place(img, 0, 0, width, height, x, y, w ?? width, h ?? height);
    else this.place(img, x, y, w!, h!, toX, toY!, toW!, toH!);
  }

  private place(
    img: QuadImage,
    sx: number,
    sy: number,
    sw: number,
    sh: number,
    x: number,
    y: number,
    w: number,
    h: number,
  ): void {
    if (!finite(sx + sy + sw + sh + x + y + w + h)) return;
    const { a, b, c, d, e, f, alpha } = this.now;
    if (this.used === this.pool.length) this.pool.push({ img, sx, sy, sw, sh, alpha, m: [a, b, c, d, e, f] });
    const quad = this.pool[this.used++];
    quad.img = img;
    quad.sx = sx;
    quad.sy = sy;
    quad.sw = sw;
    quad.sh = sh;
    quad.alpha = alpha;
    const { m } = quad;
    m[0] = a * w;
    m[1] = b * w;
    m[2] = c * h;
    m[3] = d * h;
    m[4] = a * x + c * y + e;
    m[5] = b * x + d * y + f;
    this.quads.push(quad);
  }

  private setMatrix(a: number, b: number, c: number, d: number, e: number, f: number): void {
    const { now } = this;
    now.a = a;
    now.b = b;
    now.c = c;
    now.d = d;
    now.e = e;
    now.f = f;
  }

  // -------------------------------------------------------------- what changes no picture by itself

  fillStyle: CanvasFillStrokeStyles["fillStyle"] = "#000";
  strokeStyle: CanvasFillStrokeStyles["strokeStyle"] = "#000";
  lineWidth = 1;
  lineCap = "butt";
  lineJoin = "miter";
  miterLimit = 10;
  lineDashOffset = 0;
  font = "";
  textAlign = "start";
  textBaseline = "alphabetic";
  direction = "inherit";
  shadowBlur = 0;
  shadowColor = "transparent";
  shadowOffsetX = 0;
  shadowOffsetY = 0;
  filter = "none";
  imageSmoothingEnabled = true;
  imageSmoothingQuality = "low";

  beginPath(): void {}
  closePath(): void {}
  moveTo(): void {}
  lineTo(): void {}
  quadraticCurveTo(): void {}
  bezierCurveTo(): void {}
  arc(): void {}
  arcTo(): void {}
  ellipse(): void {}
  rect(): void {}
  roundRect(): void {}
  setLineDash(): void {}
  readonly createLinearGradient = (): CanvasGradient => INERT_GRADIENT;
  readonly createRadialGradient = this.createLinearGradient;
  readonly createConicGradient = this.createLinearGradient;
  readonly createPattern = (): null => null;
  readonly measureText = (): { width: number } => ({ width: 0 });

  // -------------------------------------------------------------- what needs a real canvas

  readonly fill = (): void => {
    this.unsupported = true;
  };
  readonly stroke = this.fill;
  readonly fillRect = this.fill;
  readonly strokeRect = this.fill;
  readonly clearRect = this.fill;
  readonly fillText = this.fill;
  readonly strokeText = this.fill;
  readonly clip = this.fill;
  readonly putImageData = this.fill;
}
