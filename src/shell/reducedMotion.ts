/** The media query, for whoever must follow its changes. */
export const REDUCED_MOTION = "(prefers-reduced-motion: reduce)";

/** Whether the player has asked the device for stillness. */
export const prefersReducedMotion = (): boolean => globalThis.matchMedia?.(REDUCED_MOTION).matches ?? false;
