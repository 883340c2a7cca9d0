import type { BufferAttribute, InterleavedBuffer } from "three";

/** Sends the GPU the first `count` items of a buffer, and none of its spare room. */
export function uploadFirst(buffer: BufferAttribute | InterleavedBuffer, count: number): void {
  buffer.clearUpdateRanges();
  buffer.addUpdateRange(0, count * ("stride" in buffer ? buffer.stride : buffer.itemSize));
  buffer.needsUpdate = true;
}
