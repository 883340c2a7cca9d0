// @vitest-environment jsdom
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { expect, test, vi } from "vitest";
import { Message } from "./Card";

test("each answer comes into view once, however often its panel is drawn", () => {
  const scrolled = vi.fn();
  Element.prototype.scrollIntoView = scrolled;
  const root = createRoot(document.createElement("div"));
  const show = (answer: string) => flushSync(() => root.render(<Message isAnswer>{answer}</Message>));
  // Five renders, but the text appears twice: the repeated "It failed." keeps its paragraph, while
  // the empty answer removes it, so the last one is mounted anew and scrolls again.
  for (const answer of ["", "It failed.", "It failed.", "", "It failed."]) show(answer);
  expect(scrolled).toHaveBeenCalledTimes(2);
  root.unmount();
});
