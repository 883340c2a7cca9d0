// @vitest-environment jsdom
import { beforeEach, expect, test } from "vitest";
import { ignoreDoubleTaps } from "./doubleTaps";

/** What a control heard: "down" and "click". */
let heard: string[] = [];
/** Each test begins long after the one before. */
let now = 0;

ignoreDoubleTaps();
document.body.innerHTML = `<button id="buy"></button><nav data-quick><button id="plus"></button></nav><input id="name">`;
// These listen on the way up from the control, after the window's capture listeners, and so hear
// only what was let through.
for (const type of ["pointerdown", "click"]) {
  document.body.addEventListener(type, () => heard.push(type.replace("pointer", "")));
}

beforeEach(() => {
  heard = [];
  // The module remembers its presses from test to test; ten seconds put them far outside its pause
  // of 400 ms.
  now += 10_000;
});

interface Touch {
  /** Milliseconds since the test began. */
  at: number;
  on?: string;
  x?: number;
  /** Where the finger leaves. */
  toX?: number;
  pointerType?: string;
  /** How many clicks the browser has counted. */
  detail?: number;
}

/**
 * The finger leaves 60 ms after `at`, and the pause counts from there: a second press at 370 comes
 * after 310 ms and is ignored, one at 470 after 410 ms and counts.
 */
function press({ at, on = "buy", x = 100, toX = x, pointerType = "touch", detail = 1 }: Touch): void {
  const send = (type: string, clientX: number, time: number): void => {
    const init = { bubbles: true, cancelable: true, pointerId: 1, pointerType, clientX, detail };
    const event = new PointerEvent(type, init);
    // An event's own time can't be set through its constructor, so a property on the object hides
    // it.
    Object.defineProperty(event, "timeStamp", { value: now + time });
    document.getElementById(on)!.dispatchEvent(event);
  };
  send("pointerdown", x, at);
  send("pointerup", toX, at + 60);
  if (toX === x) send("click", x, at + 60);
}

const ONE = ["down", "click"];
const BOTH = [...ONE, ...ONE];

// An ignored tap starts the pause anew, which is why a third at 740 is dropped as well. On a
// stepter that has just come, the touch gets through but its click doesn't.
test.each<[string, Touch[], string[]]>([
  ["a second tap", [{ at: 0 }, { at: 370 }], ONE],
  ["one tap after the other", [{ at: 0 }, { at: 370 }, { at: 740 }], ONE],
  ["a later one", [{ at: 0 }, { at: 470 }], BOTH],
  ["one beside it", [{ at: 0 }, { at: 200, x: 140 }], BOTH],
  ["one after a drag", [{ at: 0, toX: 200 }, { at: 200 }], ["down", ...ONE]],
  [
    "two on a stepper",
    [
      { at: 0, on: "plus" },
      { at: 200, on: "plus" },
    ],
    BOTH,
  ],
  ["one where a stepper was", [{ at: 0, on: "plus" }, { at: 200 }], ONE],
  ["one on a stepper that has just come", [{ at: 0 }, { at: 200, on: "plus" }], [...ONE, "down"]],
  [
    "a mouse's double click",
    [
      { at: 0, pointerType: "mouse" },
      { at: 200, pointerType: "mouse", detail: 2 },
    ],
    ONE,
  ],
])("of two presses, %s", (_what, touches, expected) => {
  touches.forEach(press);
  expect(heard).toEqual(expected);
});

test("keys and screen readers press at any pace", () => {
  press({ at: 0 });
  press({ at: 200 });
  // Such a click has a count of 0, so it passes although the press before it was ignored.
  document.getElementById("buy")!.click();
  expect(heard).toEqual([...ONE, "click"]);
});
