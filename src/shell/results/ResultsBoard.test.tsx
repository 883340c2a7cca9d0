/*
 * Renders a board of one row to static markup, which needs no DOM, and looks for the word "crown"
 * in it.
 */
import { renderToStaticMarkup } from "react-dom/server";
import { expect, test } from "vitest";
import { ResultsBoard } from "./ResultsBoard";

test("the first place wears no crown when nobody survived", () => {
  const board = (out: boolean) =>
    renderToStaticMarkup(
      <ResultsBoard rows={[{ id: "ana", name: "Ana", value: 40, color: "#ff5ea8", me: true, out }]} />,
    );
  expect(board(false)).toContain("crown");
  expect(board(true)).not.toContain("crown");
});
