/** A canvas's pixels for each layout pixel. More than two cost time that nobody sees. */
export const canvasRatio = (): number => Math.min(window.devicePixelRatio || 1, 2);
