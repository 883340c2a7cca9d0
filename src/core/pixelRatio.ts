/**
 * A canvas's pixels for each of its layout pixels. More than two for each that the page shows cost time that nobody
 * sees. The canvas is needed only where CSS may zoom it.
 */
export function canvasRatio(canvas?: Pick<Element, "currentCSSZoom">): number {
  // Not every browser tells the zoom. A small one may grow when the window does.
  const zoom = Math.max(1, canvas?.currentCSSZoom ?? 1);
  return Math.min(window.devicePixelRatio || 1, 2) * zoom;
}
