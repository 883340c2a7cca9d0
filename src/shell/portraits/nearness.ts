/** What can be seen, or soon will be, and whether the page is being scrolled. */

const SCROLL_QUIET_MS = 160;
let scrolledAt = Number.NEGATIVE_INFINITY;

globalThis.addEventListener?.(
  "scroll",
  () => {
    scrolledAt = performance.now();
  },
  { capture: true, passive: true },
);

/** True until the page, and every list in it, has come to rest. */
export function isScrolling(): boolean {
  return performance.now() - scrolledAt < SCROLL_QUIET_MS;
}

const scrollers = new WeakMap<Element, boolean>();

function canScroll(element: Element): boolean {
  let known = scrollers.get(element);
  if (known === undefined) {
    known = /^(auto|scroll)$/.test(getComputedStyle(element).overflowY);
    scrollers.set(element, known);
  }
  return known && element.scrollHeight > element.clientHeight;
}

/** The nearest element round this one whose content scrolls up and down; null when only the page does. */
export function scrollParentOf(element: Element): Element | null {
  let parent = element.parentElement;
  while (parent && !canScroll(parent)) parent = parent.parentElement;
  return parent;
}

interface Neighbourhood {
  /** What the element scrolls in; the window when absent. */
  root?: Element | null;
  /** CSS margins by which more than the visible part counts. */
  margin: string;
  /** Milliseconds that the element must have been near, or away, before it is told. */
  enter?: number;
  leave?: number;
}

/**
 * Tells whether the element is near the visible part, now and after every change, until the returned function is
 * called. Browsers that cannot observe it count all elements as near.
 */
export function watchNearness(
  element: Element,
  { root = null, margin, enter = 0, leave = 0 }: Neighbourhood,
  tell: (near: boolean) => void,
): () => void {
  if (typeof IntersectionObserver === "undefined") {
    tell(true);
    return () => {};
  }
  let timer: ReturnType<typeof setTimeout> | undefined;
  const observer = new IntersectionObserver(
    (changes) => {
      const near = changes[changes.length - 1].isIntersecting;
      clearTimeout(timer);
      timer = setTimeout(tell, near ? enter : leave, near);
    },
    { root, rootMargin: margin },
  );
  observer.observe(element);
  return () => {
    observer.disconnect();
    clearTimeout(timer);
  };
}
