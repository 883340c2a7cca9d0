/*
 * Makes the renderer's constructor throw on a fake context, and checks that the error reaches the
 * caller after the context has been released.
 */
import { expect, test, vi } from "vitest";
import { GpuContext } from "./GpuContext";

test("a context that no renderer can use is given back", () => {
  vi.spyOn(console, "error").mockReturnValue();
  const loseContext = vi.fn();
  const gl = {
    // A context that is already lost would not be given back.
    isContextLost: () => false,
    getExtension: (name: string) => (name === "WEBGL_lose_context" ? { loseContext } : null),
    getContextAttributes() {
      throw new Error("The driver is broken");
    },
  };
  const canvas = Object.assign(new EventTarget(), { getContext: () => gl });
  expect(() => new GpuContext(canvas as unknown as HTMLCanvasElement, {})).toThrow();
  expect(loseContext).toHaveBeenCalledOnce();
});
