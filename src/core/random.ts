/**
 * A generator of numbers in [0, 1) that gives the same sequence on every client for the same seed.
 * The seed counts as an unsigned 32-bit integer: its fraction is dropped.
 */
export function seededRandom(seed: number): () => number {
  let state = seed >>> 0;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 4294967296;
  };
}
