import { isPageHidden, pageHidden } from "../pageHidden";

/** Calls `draw` with the time in ms of every animation frame while somebody can see the page. Returns its stop. */
export function startVisibleFrames(draw: (time: number) => void): () => void {
  let request = 0;

  function tick(time: number): void {
    request = requestAnimationFrame(tick);
    draw(time);
  }

  function follow(): void {
    cancelAnimationFrame(request);
    if (!isPageHidden()) request = requestAnimationFrame(tick);
  }

  follow();
  const unfollow = pageHidden.subscribe(follow);
  return () => {
    unfollow();
    cancelAnimationFrame(request);
  };
}
