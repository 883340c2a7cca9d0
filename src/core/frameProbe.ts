/**
 * A profiler for developers. It runs when the page loads within 15 minutes of storing a time stamp (epoch
 * ms) under "qm.probe"; otherwise every call returns at once, so the calls may stay in a frame's hot path.
 * Results stand in the globals `__probe` and `__probeBig`.
 */
import { readText } from "./storage";

const PROBE_WINDOW_MS = 900_000;
/** For screens of 90 Hz and more, where it means a missed frame. At 60 Hz every frame counts as late. */
const LATE_FRAME_MS = 12.6;
const LATE_FRAME_LIMIT = 600;
/** Larger texture uploads are counted one by one, with their callers. */
const BIG_UPLOAD_KB = 64;

/** Milliseconds by part name; counts by names that begin with "#". */
type FrameParts = Record<string, number>;

interface LateFrameRecord {
  /** Time stamp of the frame that came late, in ms. */
  at: number;
  /** Ms since the frame before it. */
  gap: number;
  /** Ms of work in the frame before it. */
  work: number;
  /** Ms of the gap that were not the frame's own work. */
  outside: number;
  /** Parts of the frame before it. */
  parts: FrameParts;
  /** Parts of the frame before that one. */
  before: FrameParts;
}

interface ProbeSummary {
  /** Frames started so far. */
  frames: number;
  late: LateFrameRecord[];
  /** Sums of every count. */
  totals: FrameParts;
}

declare global {
  var __probe: ProbeSummary | undefined;
  var __probeBig: Record<string, number> | undefined;
}

function recentlySwitchedOn(): boolean {
  const stamp = Number(readText("qm.probe"));
  return stamp > 1e12 && Date.now() - stamp < PROBE_WINDOW_MS;
}

export const probeEnabled = recentlySwitchedOn();

/** While true, the local player is never eliminated. */
export const debugImmortal = probeEnabled && readText("qm.immortal") === "1";

const begun = new Map<string, number>();
const late: LateFrameRecord[] = [];
const totals: FrameParts = {};
let parts: FrameParts = {};
let finished: { work: number; parts: FrameParts } = { work: 0, parts: {} };
let partsBefore: FrameParts = {};
let frames = 0;
let frameStart = 0;
let workStart = 0;

const toTenths = (ms: number): number => Math.round(ms * 10) / 10;

/** First thing in an animation frame, with its time stamp in ms. */
export function probeFrameStart(time: number): void {
  if (!probeEnabled) return;
  const gap = frames > 0 ? time - frameStart : 0;
  frames++;
  frameStart = time;
  if (gap > LATE_FRAME_MS) {
    late.push({
      at: Math.round(time),
      gap: toTenths(gap),
      work: toTenths(finished.work),
      outside: toTenths(Math.max(0, gap - finished.work)),
      parts: finished.parts,
      before: partsBefore,
    });
    if (late.length > LATE_FRAME_LIMIT) late.shift();
  }
  parts = {};
  workStart = performance.now();
}

export function probeBegin(name: string): void {
  if (!probeEnabled) return;
  begun.set(name, performance.now());
}

export function probeEnd(name: string): void {
  if (!probeEnabled) return;
  const start = begun.get(name);
  if (start === undefined) return;
  const sum = (parts[name] ?? 0) + performance.now() - start;
  parts[name] = Math.round(sum * 100) / 100;
}

export function probeCount(name: string, amount: number): void {
  if (!probeEnabled) return;
  parts[name] = (parts[name] ?? 0) + amount;
}

/** When the frame's work is done. */
export function probeFrameEnd(): void {
  if (!probeEnabled) return;
  partsBefore = finished.parts;
  finished = { work: performance.now() - workStart, parts };
  for (const name in parts) {
    if (name.startsWith("#")) totals[name] = (totals[name] ?? 0) + parts[name];
  }
  globalThis.__probe = { frames, late, totals };
}

// ---------------------------------------------------------------- the GPU's work

type Counter = (args: readonly unknown[]) => void;

interface Sized {
  width: number;
  height: number;
}

function isSized(value: unknown): value is Sized {
  return typeof value === "object" && value !== null && "width" in value && "height" in value;
}

/** Counts uploads by a method that takes an image, or a width and a height as its arguments `sizeAt` and the next. */
function countUpload(method: string, sizeAt: number): Counter {
  return (args) => {
    const { width, height } = args.find(isSized) ?? {
      width: Number(args[sizeAt]),
      height: Number(args[sizeAt + 1]),
    };
    const kilobytes = Math.round((width * height * 4) / 1024);
    probeCount("#texN", 1);
    probeCount("#tex", kilobytes);
    if (kilobytes <= BIG_UPLOAD_KB) return;
    // The first three lines are the error itself, this function and the wrapper around the method.
    const callers = (new Error().stack ?? "").split("\n").slice(3, 9);
    const path = callers.map((line) => line.trim().split(" ")[1]).join(" < ");
    const key = `${method} ${kilobytes}KB ${path}`;
    globalThis.__probeBig ??= {};
    globalThis.__probeBig[key] = (globalThis.__probeBig[key] ?? 0) + 1;
  };
}

function countBuffer(dataAt: number): Counter {
  return (args) => {
    const data = args[dataAt] as { byteLength?: number } | number | null | undefined;
    const bytes = typeof data === "object" ? (data?.byteLength ?? 0) : 0;
    probeCount("#buf", Math.round(bytes / 1024));
  };
}

const countOne =
  (name: string): Counter =>
  () =>
    probeCount(name, 1);

const GL_COUNTERS: Readonly<Record<string, Counter>> = {
  texImage2D: countUpload("texImage2D", 3),
  texSubImage2D: countUpload("texSubImage2D", 4),
  texStorage2D: countOne("#alloc"),
  bufferData: countBuffer(1),
  bufferSubData: countBuffer(2),
  drawElements: countOne("#draw"),
  drawArrays: countOne("#draw"),
  drawElementsInstanced: countOne("#draw"),
  drawArraysInstanced: countOne("#draw"),
  bindFramebuffer: countOne("#fb"),
  useProgram: countOne("#prog"),
};

/** Counts the uploads and draw calls of a GPU drawing context from now on. */
export function probeInstrumentGl(context: object): void {
  if (!probeEnabled) return;
  globalThis.__probeBig = {};
  const methods = context as Record<string, unknown>;
  for (const [name, count] of Object.entries(GL_COUNTERS)) {
    const method = methods[name];
    if (typeof method !== "function") continue;
    methods[name] = (...args: unknown[]) => {
      count(args);
      return method.apply(context, args);
    };
  }
}
