/** Calls `changed` at the start, on every scroll of the box and on every resize of it or its content. */
export function watchScrolling(box: Element, changed: () => void): () => void {
  const resizes = new ResizeObserver(changed);
  for (const element of [box, ...box.children]) resizes.observe(element);
  box.addEventListener("scroll", changed, { passive: true });
  return () => {
    resizes.disconnect();
    box.removeEventListener("scroll", changed);
  };
}
