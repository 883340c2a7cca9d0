// @vitest-environment jsdom
import { act, type ReactNode } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { BackConfirmDialog, loadSettingsPanel } from "./BackConfirmDialog";
import { dispatchBackButton } from "./backButton";
import { openBackPrompt, resolveBackPrompt, useBackPrompt } from "./backPrompt";
import { type LeaveGuardOptions, useLeaveGuard } from "./useLeaveGuard";

vi.mock("../gate/session", () => ({ useSignedIn: () => false }));
vi.mock("../settings/SettingsPanel", () => ({ SettingsPanel: () => null }));
vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);

let root: Root;
/**
 * Since pause returns true, the question counts as paused, and staying must call resume.
 */
const options = { onLeave: vi.fn(), pause: vi.fn(() => true), resume: vi.fn() } satisfies LeaveGuardOptions;

let pressExitButton: () => void;

/**
 * Hands the guard's returned function to the tests, as a page would to its exit button.
 */
function Match(): ReactNode {
  pressExitButton = useLeaveGuard(options);
  return null;
}

function App({ playing }: { playing: boolean }): ReactNode {
  const prompt = useBackPrompt();
  return (
    <>
      {playing && <Match />}
      {prompt && <BackConfirmDialog key={prompt.id} confirm={prompt} />}
    </>
  );
}

const show = (playing: boolean) => act(async () => root.render(<App playing={playing} />));
const pressBack = () => act(async () => dispatchBackButton());
const pressEscape = () =>
  act(async () => {
    // Sent from the focused element, so the key passes the window's capture listeners first, as a
    // real press does.
    document.activeElement!.dispatchEvent(
      new KeyboardEvent("keydown", { key: "Escape", bubbles: true, cancelable: true }),
    );
  });
const titles = () => [...document.querySelectorAll("h2")].map((title) => title.textContent);

// Loaded ahead, so that the settings can appear within a single act.
beforeAll(loadSettingsPanel);

beforeEach(async () => {
  // Clears the recorded calls only; pause still returns true afterwards.
  vi.clearAllMocks();
  root = createRoot(document.body.appendChild(document.createElement("div")));
  await show(true);
});

// The pending question is module state and outlives a root. Unmounting the match dismisses the
// question it asked, so the next test starts without one.
afterEach(() => act(async () => root.unmount()));

test.each([
  ["back", pressBack],
  ["Escape", pressEscape],
])("%s closes one layer at a time", async (_name, press) => {
  const heard = vi.fn();
  // Listens in the bubble phase, like a match behind the question. It must hear nothing, even when
  // Escape does the closing.
  window.addEventListener("keydown", heard);
  await pressBack();
  expect(titles()).toEqual(["Game paused"]);
  expect(document.activeElement?.textContent).toBe("Keep playing");
  await act(async () => document.querySelector<HTMLElement>('[aria-label="Settings"]')!.click());
  expect(titles()).toEqual(["Game paused", "Settings"]);
  await press();
  expect(titles()).toEqual(["Game paused"]);
  // Closing the settings is no answer yet; the match resumes only once the question itself is
  // closed.
  expect(options.resume).not.toHaveBeenCalled();
  await press();
  expect(titles()).toEqual([]);
  expect(options.resume).toHaveBeenCalledOnce();
  expect(heard).not.toHaveBeenCalled();
});

test("a match paused in vain goes on: another question is open", async () => {
  // The exit question takes the only place, so the guard's own is refused with null. By then pause
  // has already run, and the guard has to undo it.
  await act(async () => void openBackPrompt({ kind: "exit" }));
  await act(async () => pressExitButton());
  expect(titles()).toEqual(["Exit game"]);
  expect(options.pause).toHaveBeenCalledOnce();
  expect(options.resume).toHaveBeenCalledOnce();
  // The match can only dismiss a prompt whose id it holds, so this one is answered by hand.
  await act(async () => resolveBackPrompt(false));
});

test("the question goes with its match, unanswered", async () => {
  await pressBack();
  // Unmounting the match dismisses the prompt by its id, which calls neither onLeave nor onStay.
  await show(false);
  expect(titles()).toEqual([]);
  expect(options.onLeave).not.toHaveBeenCalled();
  expect(options.resume).not.toHaveBeenCalled();
});
