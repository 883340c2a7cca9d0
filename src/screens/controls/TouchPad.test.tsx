// @vitest-environment jsdom
import { act } from "react";
import { createRoot } from "react-dom/client";
import { expect, test, vi } from "vitest";
import { TouchPad } from "./TouchPad";

type Touch = [type: "down" | "move" | "up", pointerId: number, x: number, buttons?: number];

// Each row holds a name, the pointer events and the drags that onChange must report, with null for
// an end. In the last row the second finger is ignored both while the first one steers and after
// it has left, because the pad is no longer new. The first finger then anchors at 100 again, and
// its move to 60 gives -40.
test.each<[string, Touch[], (number | null)[]]>([
  [
    "a finger from before the match",
    [
      ["move", 1, 100],
      ["move", 1, 130],
    ],
    [30],
  ],
  [
    "a mouse without a button",
    [
      ["move", 1, 100, 0],
      ["move", 1, 130, 0],
    ],
    [],
  ],
  [
    "a second finger rests, and the first comes back",
    [
      ["down", 1, 100],
      ["down", 2, 200],
      ["up", 1, 100, 0],
      ["move", 2, 201],
      ["down", 1, 100],
      ["move", 1, 60],
    ],
    [null, -40],
  ],
])("%s", (_who, touches, drags) => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  // The pad captures the pointer that it follows, and jsdom has no such method.
  HTMLElement.prototype.setPointerCapture = () => {};
  const page = document.body.appendChild(document.createElement("div"));
  const root = createRoot(page);
  const changes: (number | null)[] = [];
  act(() => root.render(<TouchPad onChange={(drag) => changes.push(drag ? drag.x : null)} />));
  for (const [type, pointerId, clientX, buttons = 1] of touches) {
    // React listens at the root's container, so the event has to bubble up to it.
    const event = new PointerEvent(`pointer${type}`, { pointerId, clientX, buttons, bubbles: true });
    act(() => void page.firstChild!.dispatchEvent(event));
  }
  expect(changes).toEqual(drags);
  act(() => root.unmount());
});
