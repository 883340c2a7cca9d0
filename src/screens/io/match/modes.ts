/*
 * Ties each IO mode to its rules, its channels and the map to return to. Pages look a mode up by
 * its id and read the rest from the entry.
 */
import { AON_CAMPAIGN_CONFIG, AON_CONFIG, CLASSIC_IO_CONFIG, IO_CONFIG } from "../../../core/tuning";

export interface IoMode {
  id: "classic" | "aon" | "aoncamp";
  allOrNothing: boolean;
  rules: typeof CLASSIC_IO_CONFIG;
  channelFor(worldId: string): string;
  /** The map that the player came from. */
  home: "/io/classic" | "/aon-campaign";
}

/**
 * Shared by both modes of this kind, which differ only in id and channel.
 */
const ALL_OR_NOTHING = { allOrNothing: true, rules: AON_CONFIG, home: "/aon-campaign" } as const;

export const IO_MODES: Record<IoMode["id"], IoMode> = {
  classic: {
    id: "classic",
    allOrNothing: false,
    rules: CLASSIC_IO_CONFIG,
    channelFor: IO_CONFIG.channelFor,
    home: "/io/classic",
  },
  aon: { id: "aon", ...ALL_OR_NOTHING, channelFor: AON_CONFIG.channelFor },
  aoncamp: { id: "aoncamp", ...ALL_OR_NOTHING, channelFor: AON_CAMPAIGN_CONFIG.channelFor },
};
