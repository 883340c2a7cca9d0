/*
 * Checks the order in which back handlers are asked and that the default one runs only when all of
 * them pass.
 */
import { expect, it, vi } from "vitest";
import { BACK_PRIORITY, dispatchBackButton, registerBackHandler, setDefaultBackHandler } from "./backButton";

it("asks the newest handler of the highest priority first, until one takes the event", () => {
  const heard: string[] = [];
  const hear = (name: string, priority: number, takes: boolean) =>
    registerBackHandler(() => {
      heard.push(name);
      return takes ? undefined : false;
    }, priority);
  // The page registers first yet is heard last, so priority outweighs age; between the two panels,
  // the newer goes first.
  const removers = [
    hear("page", BACK_PRIORITY.screen, true),
    hear("older panel", BACK_PRIORITY.panel, false),
    hear("newer panel", BACK_PRIORITY.panel, false),
    hear("gate", BACK_PRIORITY.gate, false),
  ];
  const lastResort = vi.fn();
  const clearDefault = setDefaultBackHandler(lastResort);

  dispatchBackButton();
  expect(heard).toEqual(["gate", "newer panel", "older panel", "page"]);
  expect(lastResort).not.toHaveBeenCalled();

  // With these gone, only the module's own dialog handler is left, and it passes because no dialog
  // is open.
  for (const remove of removers) remove();
  dispatchBackButton();
  expect(lastResort).toHaveBeenCalledOnce();
  clearDefault();
});
