// @vitest-environment jsdom
import { act, type ReactNode } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { KidAccountPage } from "./KidAccountPage";
import { KidAccountError, kidSignUp } from "./kidAccounts";

// The page is rendered without a router or a session: nobody is signed in, and the empty search
// opens the tab for new accounts.
vi.mock("@tanstack/react-router", () => ({ useNavigate: () => () => {}, useSearch: () => ({}) }));
vi.mock("../../data/player/useAuth", () => ({ useAuth: () => ({ user: null, loading: false }) }));
vi.mock("../kit/FamilyScreen", () => ({
  FamilyScreen: ({ children }: { children: ReactNode }) => children,
}));
// The rest of the module stays real, because the page tells failures apart with `instanceof
// KidAccountError`.
vi.mock("./kidAccounts", async (original) => ({ ...(await original<object>()), kidSignUp: vi.fn() }));

let root: Root;
let box: HTMLElement;

const username = (): string => box.querySelector("output")!.textContent!;
const writtenDown = (): HTMLInputElement => box.querySelector("[type=checkbox]")!;
const button = (text: string): HTMLButtonElement =>
  [...box.querySelectorAll("button")].find((one) => one.textContent!.includes(text))!;
/**
 * The async `act` also waits for the promises that a click sets off, such as a rejected sign-up.
 */
const press = (element: HTMLElement) => act(async () => element.click());

function type(field: number, text: string): void {
  const input = box.querySelectorAll<HTMLInputElement>("[type=password]")[field];
  act(() => {
    // React remembers the value set through the input's own property and would ignore the event as
    // no change. The prototype's setter goes round that, so `onChange` runs.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(input, text);
    input.dispatchEvent(new Event("input", { bubbles: true }));
  });
}

beforeEach(() => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  root = createRoot(document.body.appendChild((box = document.createElement("div"))));
  act(() => root.render(<KidAccountPage />));
});

afterEach(() => {
  act(() => root.unmount());
  vi.unstubAllGlobals();
});

test("a new name or another password must be written down anew", async () => {
  type(0, "a secret word");
  await press(writtenDown());
  type(1, "a secret word");
  expect(button("Create my account").disabled).toBe(false);

  // Both passwords are still filled in, so the button is off only because the tick is gone.
  await press(button("New name"));
  expect(writtenDown().checked).toBe(false);
  expect(button("Create my account").disabled).toBe(true);

  await press(writtenDown());
  type(0, "another word");
  expect(writtenDown().checked).toBe(false);

  type(1, "another word");
  await press(writtenDown());
  // Kept before the press, because the refusal replaces the name on the page.
  const taken = username();
  vi.mocked(kidSignUp).mockRejectedValue(new KidAccountError("taken"));
  await press(button("Create my account"));
  expect(kidSignUp).toHaveBeenCalledWith(taken, "another word");
  // The error must outlast the new name, although rolling a name clears errors.
  expect(username()).not.toBe(taken);
  expect(writtenDown().checked).toBe(false);
  expect(box.textContent).toContain("Someone just took that name.");
});
