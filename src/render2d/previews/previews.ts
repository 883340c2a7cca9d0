/**
 * Square pictures of worlds for the menus, from the fastest place that has one: memory, the app's own files, the
 * device, or the renderer itself, which then draws a little whenever the browser is idle.
 */

import { newCanvas } from "../../art/kit/bakeCache";
import { decodePreviewBlob, loadPreviewImage, previewKey, storePreviewCanvas } from "../../core/imageCache";
import { importAgain } from "../../core/importAgain";
import { freeCanvas } from "../../scenery/baking";
import { PREVIEW_ART_ID } from "./previewArt";
import type { PreviewFrame } from "./previewFrame";

/** Gets the picture, or null when there is none to be had. */
type PreviewCallback = (canvas: HTMLCanvasElement | null) => void;

// ---------------------------------------------------------------- pictures in memory

const PICTURES_KEPT = 8;

/** By `previewKey`, the oldest first. */
const pictures = new Map<string, HTMLCanvasElement>();

function keepPicture(key: string, canvas: HTMLCanvasElement): void {
  pictures.set(key, canvas);
  if (pictures.size <= PICTURES_KEPT) return;
  const [oldest, dropped] = pictures.entries().next().value!;
  pictures.delete(oldest);
  freeCanvas(dropped);
}

/** The picture, if it is in memory. */
export function previewInMemory(worldId: string, px: number): HTMLCanvasElement | undefined {
  return pictures.get(previewKey(worldId, px));
}

// ---------------------------------------------------------------- pictures that came with the app

const FOLDER = "/map-previews/";

/** Address of a world's picture among the app's files. */
export const previewFile = (worldId: string): string => `${FOLDER}${worldId}.webp`;

export interface PreviewManifest {
  /** Version of the art in the pictures. */
  artId: string;
  /** Their width and height in pixels. */
  px: number;
  /** Ids of the worlds that have one. */
  worlds: string[];
}

let manifest: Promise<PreviewManifest | null> | undefined;

async function fetchManifest(): Promise<PreviewManifest | null> {
  try {
    const found: PreviewManifest = await (await fetch(`${FOLDER}manifest.json`)).json();
    return found.artId === PREVIEW_ART_ID && Array.isArray(found.worlds) ? found : null;
  } catch {
    return null;
  }
}

/** The picture shipped with the app, when it shows today's art and is large enough. */
export async function previewFromStatic(
  worldId: string,
  px: number,
): Promise<ImageBitmap | HTMLImageElement | null> {
  if (typeof fetch === "undefined" || typeof document === "undefined") return null;
  const shipped = await (manifest ??= fetchManifest());
  if (!shipped?.worlds.includes(worldId) || !(shipped.px >= px)) return null;
  try {
    const answer = await fetch(previewFile(worldId));
    return answer.ok ? await decodePreviewBlob(await answer.blob()) : null;
  } catch {
    return null;
  }
}

// ---------------------------------------------------------------- loading

const loads = new Map<string, Promise<HTMLCanvasElement | null>>();

async function findPicture(worldId: string, px: number): Promise<HTMLCanvasElement | null> {
  const key = previewKey(worldId, px);
  const image = (await previewFromStatic(worldId, px)) ?? (await loadPreviewImage(key));
  if (!image) return null;
  const canvas = newCanvas(px, px)!;
  canvas.getContext("2d")?.drawImage(image, 0, 0, px, px);
  if ("close" in image) image.close();
  keepPicture(key, canvas);
  return canvas;
}

/** The finished picture from memory, the app's files or the device, or null. */
export function loadPreview(worldId: string, px: number): Promise<HTMLCanvasElement | null> {
  const key = previewKey(worldId, px);
  const kept = pictures.get(key);
  if (kept) return Promise.resolve(kept);
  let load = loads.get(key);
  if (!load) {
    load = findPicture(worldId, px)
      .catch(() => null)
      .finally(() => loads.delete(key));
    loads.set(key, load);
  }
  return load;
}

/** Calls back once, with the picture of `px` x `px` pixels; the result cancels. */
export function requestPreview(worldId: string, px: number, callback: PreviewCallback): () => void {
  let cancelled = false;
  let withdraw = (): void => {
    cancelled = true;
  };
  loadPreview(worldId, px).then((canvas) => {
    if (cancelled) return;
    if (canvas) callback(canvas);
    else withdraw = enqueue(worldId, px, callback);
  });
  return () => withdraw();
}

// ---------------------------------------------------------------- drawing what nobody has

interface PreviewJob {
  key: string;
  worldId: string;
  /** Width and height in pixels. */
  px: number;
  /** Who waits for the picture. */
  callbacks: Set<PreviewCallback>;
  /** Made when the job's turn comes. */
  frame: PreviewFrame | null;
}

/** Jobs that wait for their turn, in the order of their requests. */
const queue: PreviewJob[] = [];
/** The job in work. */
let current: PreviewJob | null = null;
let isScheduled = false;
/** Matches that are on screen. */
let pauses = 0;

/** Joins the job for the same picture or adds one. The result takes the callback back. */
function enqueue(worldId: string, px: number, callback: PreviewCallback): () => void {
  const key = previewKey(worldId, px);
  let job = current?.key === key ? current : queue.find((queued) => queued.key === key);
  if (!job) {
    job = { key, worldId, px, callbacks: new Set(), frame: null };
    queue.push(job);
  }
  job.callbacks.add(callback);
  pump();
  return () => {
    job.callbacks.delete(callback);
    const place = job.callbacks.size === 0 ? queue.indexOf(job) : -1;
    if (place >= 0) queue.splice(place, 1);
  };
}

function whenIdle(run: () => void): void {
  if (typeof requestIdleCallback === "function") requestIdleCallback(run, { timeout: 500 });
  else if (typeof requestAnimationFrame === "function") requestAnimationFrame(run);
  else setTimeout(run);
}

/** Sees to it that the next piece of work has a run. */
function pump(): void {
  if (isScheduled || pauses > 0) return;
  while (!current) {
    const next = queue.shift();
    if (!next) return;
    const kept = pictures.get(next.key);
    if (kept) finish(next, kept);
    else current = next;
  }
  isScheduled = true;
  whenIdle(run);
}

/** One stage of the current job. */
async function run(): Promise<void> {
  if (current && pauses === 0) {
    const { worldId, px } = current;
    // The painters are large, and seldom needed here.
    current.frame ??= await importAgain(() => import("./previewFrame")).then(
      ({ buildPreviewFrame }) => buildPreviewFrame(worldId, px),
      () => null,
    );
    const { frame } = current;
    if (!frame || frame.step()) {
      const done = current;
      current = null;
      if (frame?.ok) storePreviewCanvas(done.key, frame.canvas);
      if (frame) keepPicture(done.key, frame.canvas);
      finish(done, frame?.canvas ?? null);
    }
  }
  isScheduled = false;
  pump();
}

function finish({ callbacks }: PreviewJob, canvas: HTMLCanvasElement | null): void {
  for (const callback of callbacks) callback(canvas);
  callbacks.clear();
}

/**
 * Rests the drawing while a match is on screen, whose ground and props it would push out of their caches. The result
 * lets it go on.
 */
export function pausePreviews(): () => void {
  pauses++;
  return () => {
    pauses--;
    pump();
  };
}
