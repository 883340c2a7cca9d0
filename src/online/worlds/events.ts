/**
 * The events of the open worlds, which change rewards and boxes for a while. They depend on the time alone, so
 * clients agree without a message. No screen announces them.
 */
import { IO_CONFIG, IO_EVENTS, type IoEventKind } from "../../core/tuning";
import type { MatchState } from "../../sim/types";
import { TERRAIN_ZONES } from "../../sim/world/terrainZones";

export interface IoEvent {
  kind: IoEventKind;
  label: string;
  blurb: string;
  color: string;
  icon: string;
  /** Seconds. */
  endsIn: number;
}

const ORDER = ["RUSH_HOUR", "COLOR_STORM", null, "TERRITORY_FRENZY", "MYSTERY_ISLAND", null] as const;

/** The event at a time in milliseconds. */
export function currentIoEvent(time: number): IoEvent | null {
  const { eventSlotSeconds, eventDurationSeconds } = IO_CONFIG;
  const seconds = time / 1000;
  const slot = Math.floor(seconds / eventSlotSeconds);
  const into = seconds - slot * eventSlotSeconds;
  // The factor scatters the slots over the list. The product loses its low bits; an exact one would give other
  // events than the other clients get.
  const kind = ORDER[((slot * 2654435761) >>> 0) % ORDER.length];
  if (!kind || into > eventDurationSeconds) return null;
  return { kind, ...IO_EVENTS[kind], endsIn: eventDurationSeconds - into };
}

export function applyEventRules(game: MatchState, kind: IoEventKind | undefined): void {
  const mystery = kind === "MYSTERY_ISLAND";
  game.ioCaptureBonus = kind === "TERRITORY_FRENZY" ? 1.5 : 1;
  game.ioBoxBonus = kind === "RUSH_HOUR" ? 1.8 : mystery ? 1.3 : 1;
  game.ioBoxRegion = mystery && game.world.id === "io" ? TERRAIN_ZONES.HIDDEN : 0;
}
