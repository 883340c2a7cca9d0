import type { Ctx } from "./types";

/**
 * A context that notes every colour, how many frames are open and how much blur is left at the end, and whether
 * there was any blur and how many shapes were painted with it.
 */
export function recorder() {
  const colors = new Set<unknown>();
  const left = { frames: 0, blur: 0 };
  const halo = { asked: false, shapes: 0 };
  const gradient = () => ({ addColorStop: (_at: number, color: string) => colors.add(color) });
  const paint = () => {
    if (left.blur > 0) halo.shapes++;
  };
  const own: Record<string, unknown> = {
    globalAlpha: 1,
    createLinearGradient: gradient,
    createRadialGradient: gradient,
    fill: paint,
    stroke: paint,
    fillRect: paint,
    save: () => left.frames++,
    restore: () => left.frames--,
  };
  const ctx = new Proxy(own, {
    get: (_, key: string) => own[key] ?? (() => {}),
    set(_, key, value) {
      if (key === "shadowBlur") {
        left.blur = value;
        halo.asked ||= value > 0;
      }
      if (key === "fillStyle" || key === "strokeStyle") colors.add(value);
      return true;
    },
  });
  return { ctx: ctx as unknown as Ctx, colors, left, halo };
}
