/** What runs inside the page. Each function travels there as text, and so stands by itself. */
import type { I18n } from "../../src/i18n/I18nProvider";
import type { LanguageId } from "../../src/i18n/languages";

interface Finding {
  fault: string;
  text: string;
  /** The element at fault, by its tag and first class. */
  place: string;
}

interface Fiber {
  return: Fiber | null;
  memoizedProps?: { value?: Partial<I18n> };
}

/** Chooses a language as the settings would, but leaves open whatever is open. */
export function chooseLanguage(language: LanguageId): void {
  for (const element of document.querySelectorAll("#root *")) {
    let fiber: Fiber | null = Object.entries(element).find(([key]) => key.startsWith("__reactFiber"))?.[1];
    while (fiber && !fiber.memoizedProps?.value?.setLang) fiber = fiber.return;
    if (!fiber) continue;
    fiber.memoizedProps!.value!.setLang!(language);
    return;
  }
}

/** Looks at every text of the page; `rawKey` is the source of `RAW_KEY`. */
export function findFaults(rawKey: string): Finding[] {
  /** Pixels by which letters may pass an edge. */
  const SLACK = 1.5;
  const unfilled = new RegExp(rawKey);
  const findings: Finding[] = [];

  function report(fault: string, text: string, element: Element): void {
    findings.push({ fault, text, place: [element.localName, element.classList[0] ?? []].flat().join(".") });
  }

  function linesOf(node: Node, from = 0, to = node.nodeValue!.length): DOMRect[] {
    const range = document.createRange();
    range.setStart(node, from);
    range.setEnd(node, to);
    return [...range.getClientRects()].filter((line) => line.width > 0);
  }

  /** A line is taller than its letters. */
  const leaves = (line: DOMRect, box: DOMRect, sideways: boolean, upOrDown: boolean): boolean =>
    (sideways && Math.max(box.left - line.left, line.right - box.right) > SLACK) ||
    (upOrDown && Math.max(box.top - line.top, line.bottom - box.bottom) > 0.35 * line.height);

  const isPainted = (style: CSSStyleDeclaration): boolean =>
    style.backgroundColor !== "rgba(0, 0, 0, 0)" ||
    (style.backgroundImage !== "none" && style.backgroundClip !== "text");

  const isVisible = (element: Element): boolean =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true });

  /** What floats lies over other things on purpose, what is clipped reaches none: each is a layer of its own. */
  function layerOf(element: Element): Element {
    const { position, overflowX } = getComputedStyle(element);
    const apart = /absolute|fixed|sticky/.test(position) || overflowX !== "visible";
    return apart || !element.parentElement ? element : layerOf(element.parentElement);
  }

  /** A button, chip or card beside the lines that they run into. */
  function checkNeighbours(lines: DOMRect[], text: string, holder: Element): void {
    const hit = labelled.some((other) => {
      const box = other.getBoundingClientRect();
      const meets = (line: DOMRect): boolean =>
        Math.min(line.right - box.left, box.right - line.left) > SLACK &&
        Math.min(line.bottom - box.top, box.bottom - line.top) > 0.35 * line.height;
      const related = other.contains(holder) || holder.contains(other);
      return !related && lines.some(meets) && layerOf(other) === layerOf(holder);
    });
    if (hit) report("runs into a neighbour", text, holder);
  }

  /** The first box around the lines that cuts them, or that they stick out of. */
  function checkBoxes(lines: DOMRect[], text: string, holder: Element): void {
    let [sideways, upOrDown] = [true, true];
    // A badge may well hang over the edge of its button.
    let inFlow = true;
    for (let element: Element | null = holder; element; element = element.parentElement) {
      const style = getComputedStyle(element);
      if (style.display === "contents" || element === document.body) continue;
      const box = element.getBoundingClientRect();
      // What a player can scroll to is not lost. A list that scrolls up and down should not scroll sideways too.
      const scrollsDown = element.scrollHeight > element.clientHeight + 1;
      if (/auto|scroll/.test(style.overflowY)) upOrDown = false;
      if (/auto|scroll/.test(style.overflowX) && !scrollsDown) sideways = false;
      const clips = style.overflow !== "visible";
      if (clips && box.width <= 1) return; // folded away
      if (style.textOverflow === "ellipsis" && clips) {
        // The dots come as soon as a line reaches the padding.
        const padding = Number.parseFloat(style.paddingLeft) + Number.parseFloat(style.paddingRight);
        if (lines.some((line) => line.width > box.width - padding + 0.1)) {
          report("ellipsis", text, element);
          return;
        }
      }
      const bounds = clips || (inFlow && isPainted(style));
      if (bounds && lines.some((l) => leaves(l, box, sideways, upOrDown))) {
        const dots = style.textOverflow === "ellipsis" || style.webkitLineClamp !== "none";
        report(dots ? "ellipsis" : clips ? "cut off" : "sticks out", text, element);
        return;
      }
      if (style.position === "absolute" && inFlow) {
        if (lines.some((line) => leaves(line, box, true, false))) return report("sticks out", text, element);
        inFlow = false;
      }
      if (style.position === "fixed") break;
    }
    const { clientWidth, clientHeight, scrollHeight } = document.documentElement;
    const view = new DOMRect(0, 0, clientWidth, clientHeight);
    if (lines.some((line) => leaves(line, view, sideways, upOrDown && scrollHeight <= clientHeight))) {
      report("leaves the window", text, holder);
    }
  }

  // What lies behind a dialog has a visit of its own.
  const front = [...document.querySelectorAll("[role$=dialog]:not([inert] *)")].at(-1) ?? document.body;
  const labelled = [...front.querySelectorAll("*")].filter(
    (element) => element.textContent.trim() && isVisible(element) && isPainted(getComputedStyle(element)),
  );
  const nodes = document.createTreeWalker(front, NodeFilter.SHOW_TEXT);
  while (nodes.nextNode()) {
    const node = nodes.currentNode;
    const holder = node.parentElement!;
    const text = node.nodeValue!.trim();
    if (!/[\p{L}\d]/u.test(text)) continue;
    if (!isVisible(holder)) continue;
    const style = getComputedStyle(holder);
    if (unfilled.test(text)) report("raw key", text, holder);
    if (holder.closest(".visually-hidden")) continue;
    if (/\p{Script=Arabic}/u.test(text) && style.letterSpacing !== "normal") report("torn", text, holder);
    // Words alone find their way; figures, signs and Latin names among them don't.
    const mixed = /[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(text) && /[\d\p{P}a-z]/iu.test(text);
    if (mixed && document.dir === "rtl" && style.direction === "ltr") report("runs backwards", text, holder);
    for (const { 0: word, index } of node.nodeValue!.matchAll(/[\p{L}\p{M}]{2,}/gu)) {
      const [first, ...rest] = linesOf(node, index, index + word.length);
      const broken = rest.some((piece) => piece.top > first.top + first.height / 2);
      if (broken) report("broken word", word, holder);
    }
    checkBoxes(linesOf(node), text, holder);
    checkNeighbours(linesOf(node), text, holder);
  }
  for (const element of front.querySelectorAll("[aria-label]")) {
    if (unfilled.test(element.ariaLabel!)) report("raw key", element.ariaLabel!, element);
  }
  // A question or a result shows its answers at once. A card with a header to close it by is made for scrolling.
  const answer = [...front.querySelectorAll("button")].findLast(isVisible);
  if (answer && front !== document.body && !front.querySelector(":scope > header")) {
    const edge = Math.min(front.getBoundingClientRect().bottom, innerHeight);
    const hidden = answer.getBoundingClientRect().bottom - edge > SLACK;
    if (hidden) report("needs a scroll", answer.textContent, answer);
  }
  return findings;
}
