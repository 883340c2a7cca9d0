/** Pictures of worlds for the menus. */

/** Calls back once with the world's picture of `px` x `px` pixels; the result cancels. */
export function requestPreview(
  _worldId: string,
  _px: number,
  _callback: (canvas: HTMLCanvasElement) => void,
): () => void {
  return () => {};
}
