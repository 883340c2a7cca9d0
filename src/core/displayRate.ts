/**
 * The refresh rate of a phone's screen. The menus ask for a high one, unless the device is hot; while a match
 * is drawn, its renderer asks instead. Outside the phone shell nothing happens.
 */
import { HOT_LEVEL, highRateAllowed } from "./pacing";
import { displayRate, isPhone } from "./phone";

/** Rate of the menus, in Hz. */
const SHELL_RATE_HZ = 144;
const COOL_RATE_HZ = 60;
const THERMAL_POLL_MS = 5000;

let activeRenderers = 0;
/** The thermal level at the last change between cool and hot. */
let thermalLevel = 0;

/** Asks for a refresh rate in Hz; returns the granted one, or 0 when nobody says. */
export async function setDisplayRate(hz: number): Promise<number> {
  try {
    return (await displayRate.set(hz))?.hz ?? 0;
  } catch {
    return 0;
  }
}

/** How hot the device is: 0 for cool, rising with the heat; -1 when nobody says. */
export async function readThermal(): Promise<number> {
  try {
    const status = (await displayRate.thermal())?.status;
    return typeof status === "number" ? status : -1;
  } catch {
    return -1;
  }
}

function setLowLatencyNet(on: boolean): void {
  displayRate.lowLatencyNet(on).catch(() => {});
}

function applyShellRate(): void {
  if (activeRenderers > 0) return;
  setDisplayRate(highRateAllowed() && thermalLevel < HOT_LEVEL ? SHELL_RATE_HZ : COOL_RATE_HZ);
}

/** A match renderer says true when it starts and false when it stops. */
export function setRendererActive(active: boolean): void {
  const before = activeRenderers;
  activeRenderers = Math.max(0, before + (active ? 1 : -1));
  if (before === 0 && activeRenderers > 0) setLowLatencyNet(true);
  if (before > 0 && activeRenderers === 0) setLowLatencyNet(false);
  applyShellRate();
}

async function followHeat(): Promise<void> {
  if (activeRenderers > 0) return;
  const level = await readThermal();
  if (level < 0 || level >= HOT_LEVEL === thermalLevel >= HOT_LEVEL) return;
  thermalLevel = level;
  applyShellRate();
}

/** Keeps the menus at their rate until the returned function is called. */
export function startDisplayRateControl(): () => void {
  if (!isPhone()) return () => {};
  applyShellRate();
  const poll = setInterval(followHeat, THERMAL_POLL_MS);
  return () => clearInterval(poll);
}
