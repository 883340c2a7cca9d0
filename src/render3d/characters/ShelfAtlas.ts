import { WebGLRenderTarget } from "three";
import type { QuadImage } from "./OpRecorder";

export interface AtlasSlot {
  /** The atlas's generation when the slot was given out: it holds for no later one. */
  gen: number;
  /** The upper left texel; rows count from the top. */
  x: number;
  y: number;
  w: number;
  h: number;
  /** The image's `__v` when it was last sent to the texture. */
  version: number;
}

interface AtlasShelf {
  y: number;
  /** With the gutter. */
  h: number;
  /** The next free column. */
  x: number;
}

/** Texels left free to the right of an image and below it. */
const GUTTER = 2;
/** An image shares a shelf up to so many times its height; a higher one only when no new shelf fits. */
const SNUG = 1.4;

/** Holds raw premultiplied sRGB, as a canvas does. */
export function createSheetTarget(width: number, height: number): WebGLRenderTarget {
  return new WebGLRenderTarget(width, height, { depthBuffer: false });
}

/** Gathers many small images in one texture. Nothing is ever taken out: a full atlas starts over. */
export class ShelfAtlas {
  readonly target: WebGLRenderTarget;
  /** Images that have a slot and are not in the texture yet. */
  readonly pending: [image: QuadImage, slot: AtlasSlot][] = [];
  /** The texture holds nothing of earlier generations. */
  cleared = false;
  /** Rises with every reset. */
  private gen = 1;
  private readonly slots = new WeakMap<QuadImage, AtlasSlot>();
  private shelves: AtlasShelf[] = [];
  /** The first row without a shelf. */
  private top = 0;

  constructor(width: number, height: number) {
    this.target = createSheetTarget(width, height);
  }

  /** The image's slot, a new one if need be; null when there is no room. */
  find(image: QuadImage): AtlasSlot | null {
    const { width: w, height: h, __v: version = 0 } = image;
    let slot = this.slots.get(image);
    if (slot?.gen === this.gen && slot.w === w && slot.h === h) {
      if (slot.version === version) return slot;
      slot.version = version;
    } else {
      const shelf = this.shelfFor(w + GUTTER, h + GUTTER);
      if (!shelf) return null;
      slot = { gen: this.gen, x: shelf.x, y: shelf.y, w, h, version };
      shelf.x += w + GUTTER;
      this.slots.set(image, slot);
    }
    this.pending.push([image, slot]);
    return slot;
  }

  /** Every slot goes stale. */
  reset(): void {
    this.gen++;
    this.shelves = [];
    this.top = 0;
    this.pending.length = 0;
    this.cleared = false;
  }

  private shelfFor(w: number, h: number): AtlasShelf | null {
    const { width, height } = this.target;
    if (w > width) return null;
    let lowest: AtlasShelf | null = null;
    for (const shelf of this.shelves) {
      if (shelf.h < h || shelf.x + w > width) continue;
      if (shelf.h <= SNUG * h) return shelf;
      if (!lowest || shelf.h < lowest.h) lowest = shelf;
    }
    if (this.top + h > height) return lowest;
    const shelf = { y: this.top, h, x: 0 };
    this.shelves.push(shelf);
    this.top += h;
    return shelf;
  }
}
