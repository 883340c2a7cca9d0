import { Vector4, type WebGLRenderer, type WebGLRenderTarget } from "three";
import { expect, test, vi } from "vitest";
import { CharGpu } from "./CharGpu";
import { type CellHolder, CHAR_BOX, cellFor, fitIntoCell } from "./charSheet";
import type { QuadImage, RecordedQuad } from "./OpRecorder";
import { ShelfAtlas } from "./ShelfAtlas";

// `CharGpu` reads `deviceMemory` from it; without one the atlas stays 2048 high.
vi.stubGlobal("navigator", {});

const image = (width: number, height: number) => ({ width, height }) as QuadImage;

function quad(img: QuadImage, m = [1, 0, 0, 1, 0, 0]): RecordedQuad {
  return { img, sx: 0, sy: 0, sw: img.width, sh: img.height, alpha: 1, m };
}

/** Its atlas is 4096 by 2048. */
function gpuStandIn(cellW = 360, cellH = 600) {
  const renderer = {
    capabilities: { maxTextureSize: 4096 },
    autoClear: true,
    target: null as WebGLRenderTarget | null,
    getRenderTarget: () => renderer.target,
    setRenderTarget(target: WebGLRenderTarget | null) {
      renderer.target = target;
    },
    getClearAlpha: () => 1,
    getClearColor() {},
    setClearColor() {},
    clear() {},
    render: vi.fn(),
  };
  return { renderer, gpu: new CharGpu(renderer as unknown as WebGLRenderer, cellW, cellH) };
}

test("images share snug shelves, and a high one only when no new shelf fits", () => {
  const atlas = new ShelfAtlas(100, 70);
  const corner = (w: number, h: number) => {
    const slot = atlas.find(image(w, h));
    return slot && [slot.x, slot.y];
  };
  // The expected corners show a gap of 2 after each image, so 99 needs 101 of the 100 available,
  // while 98 just fits.
  expect(corner(99, 1)).toBeNull();
  expect(corner(28, 38)).toEqual([0, 0]);
  expect(corner(8, 30)).toEqual([30, 0]);
  expect(corner(8, 18)).toEqual([0, 40]);
  expect(corner(98, 8)).toEqual([0, 60]);
  // The shelves now fill all 70 rows and the lowest is full across, so this small image joins the
  // one of height 20.
  expect(corner(8, 4)).toEqual([10, 40]);
  expect(corner(8, 39)).toBeNull();
});

test("an image is uploaded once, and again when it has changed or the atlas has started over", () => {
  const atlas = new ShelfAtlas(100, 100);
  const picture = image(10, 10);
  const uploadsAfter = (change: object) => {
    atlas.find(Object.assign(picture, change));
    // Emptied after each step, as `CharGpu` does after uploading. The picture stays one object
    // throughout: a raised `__v` reuses its slot, while a new width gets another, at 10 + 2.
    return atlas.pending.splice(0).map(([, { x }]) => x);
  };
  expect([{}, {}, { __v: 1 }, { width: 11 }].map(uploadsAfter)).toEqual([[0], [], [0], [12]]);
  atlas.reset();
  expect(uploadsAfter({})).toEqual([0]);
});

test("cells are handed out from the lower left until none is left", () => {
  const { gpu } = gpuStandIn(405, 1024);
  // 2048 / 405 gives five columns, and 2048 / 1024 two rows, so the eleventh request gets -1.
  expect(Array.from({ length: 11 }, () => gpu.take())).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, -1]);
  gpu.give(-1);
  gpu.give(6);
  expect([gpu.take(), gpu.take()]).toEqual([6, -1]);
  // Cell 6 is the second of the upper row, so v runs from 0.5 to 1.
  expect(gpu.cellUv(6, new Vector4()).toArray()).toEqual([405 / 2048, 0.5, 810 / 2048, 1]);
});

test("a full atlas starts over, and only the drawing that still finds no room is dropped", () => {
  const { gpu, renderer } = gpuStandIn();
  // Each call makes a new image, which the atlas can't recognise. Two of 4000 by 1500 fit neither
  // side by side nor one above the other.
  const item = (cell: number, h: number) => ({ cell, quads: [quad(image(4000, h))], canvas: null });
  expect(gpu.compose([item(0, 1500)])).toEqual([]);
  expect(gpu.compose([item(1, 1500)])).toEqual([]);
  // Item 1 fails even after a reset, so `compose` resets again and places item by item: 0 fits, 1
  // is dropped, and 2 still fits below 0. That second reset isn't counted in `atlasResets`.
  expect(gpu.compose([item(0, 1500), item(1, 1500), item(2, 100)])).toEqual([1]);
  expect(gpu.stats).toMatchObject({ atlasResets: 2, failed: 1, quads: 4, uploads: 4 });
  expect(renderer).toMatchObject({ autoClear: true, target: null });

  renderer.render.mockClear();
  expect(gpu.drawScreen([quad(image(4095, 1))], 100, 100)).toBe(false);
  expect(renderer.render).not.toHaveBeenCalled();
});

test("with all cells taken, the longest unseen gives way; one in view only to the player's own", () => {
  const holder = (cell: number, seenAt: number, distance: number, vital = false): CellHolder => ({
    cell,
    seenAt,
    distance,
    vital,
  });
  const all = [holder(0, 9, 30, true), holder(1, 9, 5), holder(2, 9, 20), holder(3, 8, 40), holder(4, 2, 1)];
  const ask = (vital: boolean): number => {
    const newcomer = holder(-1, 9, 0, vital);
    all.push(newcomer);
    cellFor(newcomer, all, { take: () => -1 });
    return newcomer.cell;
  };
  // Cells 4 and 3 belong to holders last seen at 2 and 8. The next newcomer gets nothing, as the
  // rest are in view; the vital one takes cell 2, from the farthest holder that isn't vital
  // itself.
  expect([false, false, false, true].map(ask)).toEqual([4, 3, -1, 2]);
  expect(all.slice(0, 5).map(({ cell }) => cell)).toEqual([0, 1, -1, -1, -1]);
});

test("the box grows round what reaches out of it, so that nothing is cut off", () => {
  // A copy, because `fitIntoCell` widens the box it is given.
  const box = { ...CHAR_BOX };
  const body = quad(image(1, 1), [80, 0, 0, 200, -40, -200]);
  fitIntoCell([body], 4, box);
  expect([box, body.m]).toEqual([CHAR_BOX, [80, 0, 0, 200, 140, 312]]);

  const longName = quad(image(1, 1), [-488, 0, 0, 80, 244, -300]);
  fitIntoCell([longName], 4, box);
  expect(box).toEqual({ ...CHAR_BOX, x: -61, w: 122 });
  // The mirrored name spans 244 to -244, or 61 units each way at scale 4. Its 488 pixels are
  // squeezed into the cell's 360.
  expect([longName.m[0], longName.m[4]]).toEqual([-360, 360]);
});
