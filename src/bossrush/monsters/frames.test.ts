/*
 * Checks the wire format of monster frames from both ends: the exact bytes that the writer makes,
 * then the reader's answer to full, out-of-range, malformed and random input. One reader serves
 * all decoding, and its next call overwrites its result, so a frame is compared before another is
 * read.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../core/random";
import type { MonsterKind, ShotKind } from "../../sim/types";
import { MONSTER_KINDS, SHOT_KINDS } from "./config";
import {
  type FrameMonster,
  MonsterFrameReader,
  MonsterFrameWriter,
  newQuantized,
  quantizeMonster,
} from "./frames";

const EMBER: FrameMonster = {
  id: 5,
  kind: "ember",
  state: "CHASE",
  face: -1,
  x: 10.5,
  y: 20.5,
  vx: -2,
  vy: 0.5,
};
const reader = new MonsterFrameReader();
const textOf = (bytes: number[]) => btoa(String.fromCharCode(...bytes));
const zeros = (count: number) => new Array<number>(count).fill(0);

function keyframeOf(monsters: FrameMonster[]): MonsterFrameWriter {
  const writer = new MonsterFrameWriter();
  writer.begin(true);
  for (const monster of monsters) writer.add(quantizeMonster(monster, newQuantized()));
  return writer;
}

test("the bytes on the wire", () => {
  const writer = keyframeOf([EMBER]);
  writer.addShot(7, 40, 1, -Math.PI / 2, "hex");
  // 0x45 is id 5 with state 1 shifted by six, 0x11 is kind 1 with the left flag 16, and x is 10.5
  // * 8 = 84 = 0x54, low byte first. The angle comes to -64 steps, which a byte keeps as 0xc0.
  expect(Buffer.from(writer.finish(), "base64").toString("hex")).toBe(
    "010101" + "45115400a400e008" + "0740010800c003",
  );
});

test("the fullest frame reads back, without its thirteenth shot", () => {
  const kinds = Object.keys(MONSTER_KINDS) as MonsterKind[];
  const shotKinds = Object.keys(SHOT_KINDS) as ShotKind[];
  const states = ["ROAM", "CHASE", "STUNNED", "AIM"] as const;
  // Places in multiples of 1/8 and speeds in multiples of 1/16 pass the rounding unchanged, so the
  // comparison can be exact.
  const monsters = zeros(32).map((_, id) => {
    const motion = { x: 5.125 * id, y: 169 - id, vx: id / 2 - 8, vy: -id / 16 + 1 };
    return { id, kind: kinds[id % kinds.length], state: states[id % 4], face: id % 3 ? 1 : -1, ...motion };
  });
  const shots = zeros(13).map((_, i) => ({ id: 243 + i, x: i, y: 99, a: Math.PI, kind: shotKinds[i % 5] }));
  const writer = keyframeOf(monsters);
  for (const { id, x, y, a, kind } of shots) writer.addShot(id, x, y, a, kind);
  expect(reader.decode(writer.finish())).toMatchObject({
    seq: 1,
    keyframe: true,
    monsters,
    shots: shots.slice(0, 12),
  });
});

test("what lies beyond the wire's range arrives at its edge", () => {
  const text = keyframeOf([{ ...EMBER, x: -3, vx: 9, vy: -9 }]).finish();
  expect(reader.decode(text)?.monsters).toMatchObject([{ x: 0, vx: 127 / 16, vy: -8 }]);
});

// Eight shots need 56 bytes, which leaves -7 monsters: a whole number that only its sign gives
// away. 43 zero records divide evenly, so just the length limit stops them.
test.each([
  ["no base64", "%%%%"],
  ["no header", textOf([1, 1])],
  ["a broken record", textOf(zeros(10))],
  ["more shots than bytes", textOf([1, 0, 8])],
  ["more than any frame holds", textOf(zeros(3 + 8 * 43))],
])("%s is no frame", (_, text) => {
  expect(reader.decode(text)).toBeNull();
});

test("random bytes never throw, and name only kinds that exist", () => {
  const rand = seededRandom(1);
  const whole = (below: number) => Math.floor(rand() * below);
  const unknown: unknown[] = [];
  let frames = 0;
  for (let i = 0; i < 3000; i++) {
    // The third byte counts the shots; below 20 it leaves enough texts room for whole records.
    const frame = reader.decode(textOf(zeros(whole(400)).map((_, at) => whole(at === 2 ? 20 : 256))));
    if (!frame) continue;
    frames++;
    unknown.push(...frame.monsters.filter(({ kind }) => !MONSTER_KINDS[kind]));
    unknown.push(...frame.shots.filter(({ kind }) => !SHOT_KINDS[kind]));
  }
  // Without this floor the next check could pass with nothing decoded.
  expect(frames).toBeGreaterThan(100);
  expect(unknown).toEqual([]);
});
