/**
 * Children tap twice, and the second tap would land on whatever the first has brought under the finger: "Delete
 * forever", CONFIRM PURCHASE, the same price once more. So for a moment after a press, another one at the same place
 * presses nothing, anywhere in the game.
 */

/** From the finger's leaving to its next touch. */
const PAUSE_MS = 400;
/** Nearer than this is the same place: a fingertip, in CSS pixels. */
const FINGER_PX = 32;

/**
 * What is meant to be pressed quickly says so with `data-quick`, on itself or around several controls. There, as in
 * fields, each press counts that follows another such one. Steering and DASH work by the touch itself and never wait.
 */
const QUICK = "[data-quick], label, input, select, textarea";

interface Press {
  id: number;
  x: number;
  y: number;
  /** By the events' clock, which a busy page does not delay. */
  time: number;
  quick: boolean;
  mouse: boolean;
  /** It comes too soon after another one. */
  ignored: boolean;
}

/** The last few, since several fingers play at once. */
let presses: Press[] = [];

const lastOf = (pointerId: number) => presses.findLast(({ id }) => id === pointerId);

const isNear = ({ x, y }: Press, { clientX, clientY }: PointerEvent): boolean =>
  Math.hypot(x - clientX, y - clientY) < FINGER_PX;

function begin(event: PointerEvent): void {
  const { pointerId, clientX, clientY, timeStamp, pointerType, target } = event;
  const quick = target instanceof Element && target.closest(QUICK) !== null;
  const ignored = presses.some(
    (press) => timeStamp - press.time < PAUSE_MS && isNear(press, event) && !(quick && press.quick),
  );
  const mouse = pointerType === "mouse";
  const press = { id: pointerId, x: clientX, y: clientY, time: timeStamp, quick, mouse, ignored };
  presses = [...presses.slice(-3), press];
  if (ignored && !quick) event.stopPropagation();
}

/** A drag or a scroll has pressed nothing. */
function end(event: PointerEvent): void {
  const press = lastOf(event.pointerId);
  if (press) press.time = event.type === "pointerup" && isNear(press, event) ? event.timeStamp : -Infinity;
}

function click(event: PointerEvent): void {
  const press = lastOf(event.pointerId) ?? presses.at(-1); // not every browser tells whose click it is
  // Keys and screen readers count 0. A mouse counts its double clicks itself, at the pace its user has set.
  if (!press?.ignored || event.detail < (press.mouse ? 2 : 1)) return;
  event.preventDefault();
  event.stopPropagation();
}

/** Listens on the window in the capture phase: a press that is stopped there reaches no control. */
export function ignoreDoubleTaps(): void {
  window.addEventListener("pointerdown", begin, true);
  window.addEventListener("pointerup", end, true);
  window.addEventListener("pointercancel", end, true);
  window.addEventListener("click", click, true);
}
