/*
 * Checks that `OpRecorder` keeps the transform, alpha and state stack as a canvas would, and that
 * it reports what it can't record. Most recordings go through `record`, which starts them at scale
 * 2 with an offset of 100, 50. The last test drives the recorder by hand, to follow its records
 * from frame to frame.
 */
import { expect, test } from "vitest";
import { OpRecorder, type QuadImage } from "./OpRecorder";

const image = { width: 8, height: 4 } as QuadImage;

function record(draw: (rec: OpRecorder) => void): OpRecorder {
  const rec = new OpRecorder();
  rec.reset(2, 0, 0, 2, 100, 50);
  draw(rec);
  return rec;
}

// `source` is the part of the image shown; `m` maps the unit square to pixels, so the corner 1, 2
// lands at 102, 54 and a width of 8 becomes 16.
test.each<[string, (rec: OpRecorder) => void, source: number[], m: number[]]>([
  ["at a corner", (rec) => rec.drawImage(image, 1, 2), [0, 0, 8, 4], [16, 0, 0, 8, 102, 54]],
  ["mirrored", (rec) => rec.drawImage(image, 1, 2, -3, 5), [0, 0, 8, 4], [-6, 0, 0, 10, 102, 54]],
  ["in part", (rec) => rec.drawImage(image, 1, 2, 3, 2, 0, 0, 5, 6), [1, 2, 3, 2], [10, 0, 0, 12, 100, 50]],
  [
    "moved, turned and stretched",
    (rec) => {
      rec.translate(10, 0);
      rec.rotate(Math.PI / 2);
      rec.scale(3, 1);
      // The offset is 120, 50 after the move. Turned and stretched, x runs down at 6 and y runs
      // left at 2, so the corner 1, 1 lands at 118, 56.
      rec.drawImage(image, 1, 1);
    },
    [0, 0, 8, 4],
    [0, 48, -8, 0, 118, 56],
  ],
  [
    "under half a matrix",
    (rec) => {
      // Replaces the starting scale and offset instead of adding to them; absent numbers come from
      // the identity.
      rec.setTransform({ e: 5, f: 6 });
      rec.drawImage(image, 0, 0);
    },
    [0, 0, 8, 4],
    [8, 0, 0, 4, 5, 6],
  ],
])("an image %s", (_, draw, source, expected) => {
  const [{ sx, sy, sw, sh, m }] = record(draw).quads;
  expect([sx, sy, sw, sh]).toEqual(source);
  // Compared loosely, since the cosine of a quarter turn isn't exactly zero.
  expect(m).toEqual(expected.map((figure) => expect.closeTo(figure)));
});

test("states nest, and what a canvas would ignore is ignored", () => {
  const { quads } = record((rec) => {
    // Nothing has been saved yet, so this must leave the state alone.
    rec.restore();
    rec.globalAlpha = 0.5;
    rec.globalAlpha = 2;
    rec.globalAlpha = Number.NaN;
    rec.translate(Number.NaN, 0);
    rec.rotate(Number.POSITIVE_INFINITY);
    rec.save();
    rec.translate(5, 0);
    rec.drawImage(image, 0, 0);
    rec.globalAlpha = 0;
    rec.drawImage(image, 0, 0);
    rec.restore();
    rec.drawImage(image, Number.NaN, 0);
    rec.drawImage({ width: 0, height: 4 } as QuadImage, 0, 0);
    rec.drawImage(image, 0, 0);
  });
  expect(quads.map(({ alpha, m }) => [alpha, m[4]])).toEqual([
    [0.5, 110],
    [0.5, 100],
  ]);
});

test("painting anything but an image spoils the recording, until the next one", () => {
  expect(record((rec) => rec.arc()).unsupported).toBe(false);
  expect(record((rec) => rec.fill()).unsupported).toBe(true);
  const rec = record((rec) => {
    rec.globalCompositeOperation = "lighter";
    rec.globalCompositeOperation = "source-over";
  });
  // Going back to the normal mode doesn't lift the mark; only `reset` does.
  expect(rec.unsupported).toBe(true);
  rec.reset(1, 0, 0, 1, 0, 0);
  expect(rec.unsupported).toBe(false);
});

test("recordings of one frame keep their quads; the next frame uses them again", () => {
  const rec = new OpRecorder();
  const recordAt = (x: number) => {
    rec.reset(1, 0, 0, 1, 0, 0);
    rec.drawImage(image, x, 0);
    return rec.quads;
  };
  const [first, second] = [recordAt(1), recordAt(2)];
  expect([first[0].m[4], second[0].m[4]]).toEqual([1, 2]);
  rec.recycle();
  // The very same object, overwritten: lists from before `recycle` must no longer be read.
  expect(recordAt(3)[0]).toBe(first[0]);
});
