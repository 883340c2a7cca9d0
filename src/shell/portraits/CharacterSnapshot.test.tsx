// @vitest-environment jsdom
import { act } from "react";
import { createRoot } from "react-dom/client";
import { expect, test, vi } from "vitest";
import { CharacterSnapshot } from "./CharacterSnapshot";
import { requestSnapshot, snapshotUrls } from "./snapshots";

// Only the request is replaced; snapshotUrls stays the real map that the component reads.
vi.mock("./snapshots", async (original) => ({ ...(await original()), requestSnapshot: vi.fn() }));

test("a new look shows also when its picture is the same as the one before", async () => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  // Fills the map before the promise resolves, since the component ignores the resolved value and
  // looks its picture up by key.
  vi.mocked(requestSnapshot).mockImplementation(async ({ key }) => {
    snapshotUrls.set(key, "data:picture");
    return "data:picture";
  });
  const page = document.createElement("div");
  const root = createRoot(page);
  const shown: (string | undefined)[] = [];
  // Were the address kept as state, the second arrival would equal the first and React would skip
  // the render, leaving no image.
  for (const hat of ["", "none", "unknown"]) {
    await act(async () => root.render(<CharacterSnapshot base="#ff5ea8" light="#ffa6d1" hat={hat} />));
    shown.push(page.querySelector("img")?.src);
  }
  expect(shown).toEqual(["data:picture", "data:picture", "data:picture"]);
  act(() => root.unmount());
  vi.unstubAllGlobals();
});
