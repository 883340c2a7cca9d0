/**
 * A frame tells of monsters and their fresh shots: base64 of a header, the monsters, then the shots; little-endian.
 *
 *   header   sequence, flags (bit 0: keyframe), number of shots
 *   monster  id | state << 6, kind | faces left << 4, x (2 bytes), y (2), vx, vy
 *   shot     id, x (2), y (2), angle, kind
 */
import { clamp, TAU } from "../../core/numbers";
import type { Monster, MonsterKind, ShotKind } from "../../sim/types";
import { BOSS_RUSH } from "./config";
import { type FiredShot, newMonster } from "./simulation";

const MONSTER_STATES: readonly Monster["state"][] = ["ROAM", "CHASE", "STUNNED", "AIM"];
/** The number of each kind on the wire, 0 to 15. */
const KIND_CODES: Record<MonsterKind, number> = {
  splotch: 0,
  ember: 1,
  volt: 2,
  gale: 3,
  champion: 4,
  boss: 5,
  wraith: 6,
  brute: 7,
  hexer: 8,
  tide: 9,
};
const KINDS_BY_CODE = new Map(
  Object.entries(KIND_CODES).map(([kind, code]) => [code, kind as MonsterKind] as const),
);
const FRAME_SHOT_KINDS: readonly ShotKind[] = ["fire", "volt", "gust", "hex", "wave"];

const HEADER_BYTES = 3;
const MONSTER_BYTES = 8;
const SHOT_BYTES = 7;
export const MAX_FRAME_SHOTS = 12;
const MAX_BYTES = HEADER_BYTES + MONSTER_BYTES * BOSS_RUSH.maxMonsters + SHOT_BYTES * MAX_FRAME_SHOTS;
const MAX_TEXT_LENGTH = 4 * Math.ceil(MAX_BYTES / 3);

/** Steps to a cell, to a cell per second, and to a radian. */
export const PLACE_STEPS = 8;
const SPEED_STEPS = 16;
const ANGLE_STEPS = 256 / TAU;
const FACES_LEFT = 16;

interface FrameShot extends FiredShot {
  id: number;
}

export const newFrameShot = (): FrameShot => ({ id: 0, x: 0, y: 0, a: 0, kind: "fire" });

export type FrameMonster = Pick<Monster, "id" | "kind" | "state" | "face" | "x" | "y" | "vx" | "vy">;

export interface MonsterFrame {
  seq: number;
  /** Lists every monster, not only those that have changed. */
  keyframe: boolean;
  monsters: FrameMonster[];
  shots: FrameShot[];
}

// ---------------------------------------------------------------- writing

/** A monster's record as whole numbers; `s` and `k` are its first two bytes. */
export type QuantizedMonster = Record<"s" | "k" | "x" | "y" | "vx" | "vy", number>;

export const newQuantized = (): QuantizedMonster => ({ s: 0, k: 0, x: 0, y: 0, vx: 0, vy: 0 });

const wirePlace = (cells: number): number => clamp(Math.round(cells * PLACE_STEPS), 0, 65535);
const wireSpeed = (speed: number): number => clamp(Math.round(speed * SPEED_STEPS), -128, 127);

export function quantizeMonster(monster: FrameMonster, out: QuantizedMonster): QuantizedMonster {
  out.s = (monster.id & 63) | (MONSTER_STATES.indexOf(monster.state) << 6);
  out.k = KIND_CODES[monster.kind] | (monster.face > 0 ? 0 : FACES_LEFT);
  out.x = wirePlace(monster.x);
  out.y = wirePlace(monster.y);
  out.vx = wireSpeed(monster.vx);
  out.vy = wireSpeed(monster.vy);
  return out;
}

export function sameQuantized(a: QuantizedMonster, b: QuantizedMonster): boolean {
  return a.s === b.s && a.k === b.k && a.x === b.x && a.y === b.y && a.vx === b.vx && a.vy === b.vy;
}

/** All monsters of a frame are added before its first shot. What doesn't fit is dropped. */
export class MonsterFrameWriter {
  count = 0;
  shotCount = 0;
  private readonly bytes = new Uint8Array(MAX_BYTES);
  private at = HEADER_BYTES;

  begin(keyframe: boolean): void {
    // The sequence number wraps as its byte does.
    this.bytes[0]++;
    this.bytes[1] = keyframe ? 1 : 0;
    this.bytes[2] = this.count = this.shotCount = 0;
    this.at = HEADER_BYTES;
  }

  add({ s, k, x, y, vx, vy }: QuantizedMonster): void {
    if (this.at + MONSTER_BYTES > MAX_BYTES) return;
    this.put(s);
    this.put(k);
    this.putPair(x);
    this.putPair(y);
    this.put(vx);
    this.put(vy);
    this.count++;
  }

  addShot(id: number, x: number, y: number, a: number, kind: ShotKind): void {
    if (this.shotCount === MAX_FRAME_SHOTS) return;
    this.put(id);
    this.putPair(wirePlace(x));
    this.putPair(wirePlace(y));
    this.put(Math.round(a * ANGLE_STEPS));
    this.put(FRAME_SHOT_KINDS.indexOf(kind));
    this.bytes[2] = ++this.shotCount;
  }

  finish(): string {
    return btoa(Reflect.apply(String.fromCharCode, null, this.bytes.subarray(0, this.at)));
  }

  /** Its low eight bits. */
  private put(value: number): void {
    this.bytes[this.at++] = value;
  }

  private putPair(value: number): void {
    this.put(value);
    this.put(value >> 8);
  }
}

// ---------------------------------------------------------------- reading

/** One character for each byte; empty for what is no base64 or longer than any frame. */
function bytesOf(text: string): string {
  try {
    return text.length > MAX_TEXT_LENGTH ? "" : atob(text);
  } catch {
    return "";
  }
}

const placeAt = (bytes: string, at: number): number =>
  (bytes.charCodeAt(at) | (bytes.charCodeAt(at + 1) << 8)) / PLACE_STEPS;
const speedAt = (bytes: string, at: number): number => ((bytes.charCodeAt(at) << 24) >> 24) / SPEED_STEPS;

function readMonster(bytes: string, at: number, out: FrameMonster): FrameMonster {
  const s = bytes.charCodeAt(at);
  const k = bytes.charCodeAt(at + 1);
  out.id = s & 63;
  out.state = MONSTER_STATES[s >> 6];
  out.kind = KINDS_BY_CODE.get(k & 15) ?? "splotch";
  out.face = k & FACES_LEFT ? -1 : 1;
  out.x = placeAt(bytes, at + 2);
  out.y = placeAt(bytes, at + 4);
  out.vx = speedAt(bytes, at + 6);
  out.vy = speedAt(bytes, at + 7);
  return out;
}

function readShot(bytes: string, at: number, out: FrameShot): FrameShot {
  out.id = bytes.charCodeAt(at);
  out.x = placeAt(bytes, at + 1);
  out.y = placeAt(bytes, at + 3);
  out.a = bytes.charCodeAt(at + 5) / ANGLE_STEPS;
  out.kind = FRAME_SHOT_KINDS[bytes.charCodeAt(at + 6)] ?? "fire";
  return out;
}

export class MonsterFrameReader {
  private readonly frame: MonsterFrame = { seq: 0, keyframe: false, monsters: [], shots: [] };
  private readonly monsterPool: FrameMonster[] = [];
  private readonly shotPool: FrameShot[] = [];

  /** Null for anything but a frame. The result holds until the next call. */
  decode(text: string): MonsterFrame | null {
    const bytes = bytesOf(text);
    if (bytes.length < HEADER_BYTES) return null;
    const shotCount = bytes.charCodeAt(2);
    const shotsAt = bytes.length - SHOT_BYTES * shotCount;
    const count = (shotsAt - HEADER_BYTES) / MONSTER_BYTES;
    if (count < 0 || !Number.isInteger(count)) return null;

    const { frame, monsterPool, shotPool } = this;
    frame.seq = bytes.charCodeAt(0);
    frame.keyframe = (bytes.charCodeAt(1) & 1) === 1;
    for (let i = 0; i < count; i++) {
      monsterPool[i] ??= newMonster(i);
      frame.monsters[i] = readMonster(bytes, HEADER_BYTES + MONSTER_BYTES * i, monsterPool[i]);
    }
    for (let i = 0; i < shotCount; i++) {
      shotPool[i] ??= newFrameShot();
      frame.shots[i] = readShot(bytes, shotsAt + SHOT_BYTES * i, shotPool[i]);
    }
    frame.monsters.length = count;
    frame.shots.length = shotCount;
    return frame;
  }
}
