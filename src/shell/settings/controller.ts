import { readJson, writeJson } from "../../core/storage";
import { createStore, useStore } from "../../core/store";
import { settingsSync } from "./settingsSync";

const SIDES = ["right", "left"] as const;
/** 100, 120 and 140 percent. */
const SIZES = ["current", "medium", "large"] as const;

export type ControlSide = (typeof SIDES)[number];
export type ControlSize = (typeof SIZES)[number];

/** Where the controls of a match sit, and how large they are. */
export interface ControllerSettings {
  dashSide: ControlSide;
  dashSize: ControlSize;
  minimapSize: ControlSize;
}

const KEY = "quillmoor.controller.v1";
const DEFAULTS: Readonly<ControllerSettings> = {
  dashSide: "right",
  dashSize: "current",
  minimapSize: "current",
};

/** Makes settings of values that may be missing or damaged; the fallback gives what they lack. */
export function parseControllerSettings(stored: unknown, fallback = DEFAULTS): ControllerSettings {
  const values = Object(stored) as Record<string, unknown>;
  const pick = <T>(choices: readonly T[], value: unknown, other: T): T =>
    choices.includes(value as T) ? (value as T) : other;
  return {
    dashSide: pick(SIDES, values.dashSide, fallback.dashSide),
    dashSize: pick(SIZES, values.dashSize, fallback.dashSize),
    minimapSize: pick(SIZES, values.minimapSize, fallback.minimapSize),
  };
}

/** The style sheets place the controls by these attributes, without a render. */
function mirrorOnPage(settings: ControllerSettings): void {
  Object.assign(document.documentElement.dataset, settings);
}

const controller = createStore<ControllerSettings>(() => {
  const stored = parseControllerSettings(readJson(KEY));
  mirrorOnPage(stored);
  return stored;
});

export const getControllerSettings = controller.get;
export const useControllerSettings = (): ControllerSettings => useStore(controller);

/** Changes the settings without telling the account, which sent them. */
export function applyControllerSettings(change: Partial<ControllerSettings>): void {
  const next = parseControllerSettings(change, controller.get());
  writeJson(KEY, next);
  mirrorOnPage(next);
  controller.set(next);
}

export function setControllerSettings(change: Partial<ControllerSettings>): void {
  applyControllerSettings(change);
  settingsSync.queuePush?.();
}
