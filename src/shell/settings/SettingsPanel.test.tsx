// @vitest-environment jsdom
import { act } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { applyAudioSettings, getAudioSettings } from "./audio";
import { getControllerSettings } from "./controller";
import { getGraphicsMode } from "./graphics";
import { SettingsPanel } from "./SettingsPanel";

/**
 * Vitest moves `vi.mock` above the imports, so the spy has to be hoisted too: a plain constant
 * would not exist yet if the factory ran early.
 */
const fetched = vi.hoisted(() => vi.fn());
// The factory runs when the module is first imported, so a call of `fetched` means that the
// renderer's code was asked for.
vi.mock("../../render3d/Renderer3D", () => {
  fetched();
  return { Renderer3D: null };
});

let root: Root;
let box: HTMLElement;

/**
 * Takes the first button whose text contains the name, so a name must not occur in an earlier
 * button. A missing one fails at its first use.
 */
const button = (name: string): HTMLElement =>
  [...box.querySelectorAll("button")].find((one) => one.textContent!.includes(name))!;
/**
 * `act` has React finish its updates before the next line looks at the page.
 */
const press = (name: string) => act(() => button(name).click());

/**
 * The width is set first, because the listener reads it while the event is being handled.
 */
function resizeTo(width: number): void {
  window.innerWidth = width;
  act(() => window.dispatchEvent(new Event("resize")));
}

// The globals are stubbed before the render, which already asks `matchMedia`.
beforeEach(() => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  // A mouse.
  vi.stubGlobal("matchMedia", () => ({ matches: true }));
  // One pixel short of the keyboard layout, so each test begins with the touch controls although
  // the pointer counts as a mouse.
  window.innerWidth = 999;
  root = createRoot((box = document.createElement("div")));
  act(() => root.render(<SettingsPanel signedIn={false} />));
});

// Unmounting goes first, while React still finds the `act` flag.
afterEach(() => {
  act(() => root.unmount());
  vi.unstubAllGlobals();
});

test("touch controls give way to the keyboard where there is a mouse and room for it", () => {
  expect(box.textContent).toContain("DASH button position");
  press("LEFT");
  expect(getControllerSettings().dashSide).toBe("left");
  expect(button("LEFT").getAttribute("aria-pressed")).toBe("true");

  // The first width that counts as a desktop.
  resizeTo(1000);
  expect(box.textContent).toContain("Keyboard");
  expect(box.textContent).not.toContain("DASH button position");
  expect(box.textContent).toContain("Minimap size");
});

test("a slider writes its one volume at once, and lets a muted game sound again", () => {
  applyAudioSettings({ muted: true });
  press("AUDIO");
  const music = box.querySelector<HTMLInputElement>('input[aria-label="MUSIC"]')!;
  act(() => {
    // React remembers the value set through the element itself and would take the event for no
    // change. The prototype's setter goes round that memory.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(music, "0.35");
    music.dispatchEvent(new Event("input", { bubbles: true }));
  });
  expect(getAudioSettings()).toEqual({ muted: false, master: 1, music: 0.35, sfx: 0.4 });
  expect(box.textContent).toContain("35%");
});

test("the 3D card carries a badge in place of its bracketed tail, and fetches the renderer", async () => {
  press("GRAPHICS");
  expect(button("3D").querySelector("strong")!.textContent).toBe("3D beta");
  press("2D");
  expect(fetched).not.toHaveBeenCalled();
  press("3D");
  expect(getGraphicsMode()).toBe("3d");
  // The import finishes later, so the test waits for the factory to run.
  await vi.waitFor(() => expect(fetched).toHaveBeenCalled());
});
