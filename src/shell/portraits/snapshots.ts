/** Still portraits: drawn once, kept for the run and on the device. */
import { newCanvas } from "../../art/kit/bakeCache";
import { loadPreviewBlob, openPreviewDb, previewKey, storePreviewBlob } from "../../core/imageCache";
import { freeCanvas } from "../../scenery/baking";
import { drawPortrait, type Portrait, type PortraitProps } from "./portraitFit";

// Every portrait asks the database first; it opens while the list is still being built.
void openPreviewDb();

/** The pictures of this run, by snapshot key. */
export const snapshotUrls = new Map<string, string>();
/** What is being loaded or drawn; all who ask for it wait for the same picture. */
const snapshotWaiters = new Map<string, Promise<string>>();

export const snapshotRatio = (): number => Math.min(globalThis.devicePixelRatio ?? 1, 2.5);

export function snapshotKey(props: Required<PortraitProps>, ratio: number): string {
  const { base, light, hat, shirt, glasses, species, size, scale, center } = props;
  // "cp3" tells a centred portrait from one that stands on the common ground line.
  return [base, light, hat, shirt, glasses, species, size, scale, ratio, center ? "cp3" : ""].join("|");
}

const storedKey = (portrait: Portrait): string => previewKey(`snap:${portrait.key}`, 0);

/**
 * The address of the portrait's picture, from then on also in `snapshotUrls`. Fails when it cannot be drawn; the
 * next request tries again.
 */
export function requestSnapshot(portrait: Portrait, ratio: number): Promise<string> {
  const { key } = portrait;
  const known = snapshotUrls.get(key);
  if (known) return Promise.resolve(known);
  let waiting = snapshotWaiters.get(key);
  if (!waiting) {
    waiting = findSnapshot(portrait, ratio).finally(() => snapshotWaiters.delete(key));
    snapshotWaiters.set(key, waiting);
  }
  return waiting;
}

async function findSnapshot(portrait: Portrait, ratio: number): Promise<string> {
  const url = (await loadStoredSnapshot(portrait)) ?? (await queueRender(portrait, ratio));
  snapshotUrls.set(portrait.key, url);
  return url;
}

async function loadStoredSnapshot(portrait: Portrait): Promise<string | null> {
  const blob = await loadPreviewBlob(storedKey(portrait));
  return blob && readDataUrl(blob);
}

/** Reads the whole file now: what a browser's database hands out cannot always be read later. */
function readDataUrl(blob: Blob): Promise<string | null> {
  return new Promise((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => resolve(null);
    reader.readAsDataURL(blob);
  });
}

// ---------------------------------------------------------------- drawing

/** Milliseconds of a frame that may go into portraits; each frame draws one at least. */
const RENDER_BUDGET_MS = 8;

const renderQueue: (() => void)[] = [];
let isPumping = false;

function queueRender(portrait: Portrait, ratio: number): Promise<string> {
  return new Promise((resolve) => {
    // An error while drawing fails this promise alone.
    renderQueue.push(() => resolve(renderSnapshot(portrait, ratio)));
    pumpRenderQueue();
  });
}

function pumpRenderQueue(): void {
  if (isPumping || renderQueue.length === 0) return;
  isPumping = true;
  requestAnimationFrame(() => {
    isPumping = false;
    const start = performance.now();
    do renderQueue.shift()!();
    while (renderQueue.length > 0 && performance.now() - start < RENDER_BUDGET_MS);
    pumpRenderQueue();
  });
}

async function renderSnapshot(portrait: Portrait, ratio: number): Promise<string> {
  const side = Math.round(portrait.size * ratio);
  const canvas = newCanvas(side, side)!;
  const ctx = canvas.getContext("2d")!;
  ctx.scale(ratio, ratio);
  drawPortrait(ctx, portrait, 1);
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, "image/webp", 0.95));
  const url = blob ? URL.createObjectURL(blob) : canvas.toDataURL();
  freeCanvas(canvas);
  if (blob) storePreviewBlob(storedKey(portrait), blob);
  return url;
}
