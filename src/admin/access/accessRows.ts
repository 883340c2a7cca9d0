/*
 * Flattens the campaign table once, at load, into rows for two kinds of access: one per world for
 * the IO modes, one per level for the campaign. Callers take a list by its kind and narrow it with
 * a typed search. The lists are shared, so a caller must not change their rows.
 */
import { CAMPAIGN_WORLDS, type CampaignLevel, type CampaignWorld } from "../../data/campaign/campaignTable";

export type AccessKind = "io" | "campaign";

/** A world of the IO modes, or a level of the campaign, that staff can open. */
export interface ContentAccessRow {
  id: string;
  name: string;
  kind: AccessKind;
  worldName: string;
  /** How players get there by themselves. */
  requirement: string;
}

/**
 * A world's first level asks for the stars alone. With 0 stars it reads "Open from the start",
 * while the second still names the level before it.
 */
function requirement({ starsToUnlock }: CampaignWorld, followsLevel: boolean): string {
  if (followsLevel) return `${starsToUnlock}★ in Campaign + clear the previous level`;
  return starsToUnlock > 0 ? `${starsToUnlock}★ in Campaign` : "Open from the start";
}

function ioAccessRow(world: CampaignWorld): ContentAccessRow {
  const { id, name } = world;
  return { id, name: `${name} — IO`, kind: "io", worldName: name, requirement: requirement(world, false) };
}

function campaignAccessRow(world: CampaignWorld, level: CampaignLevel, index: number): ContentAccessRow {
  return {
    id: level.id,
    name: `${world.name} · ${index + 1}. ${level.name}`,
    kind: "campaign",
    worldName: world.name,
    requirement: requirement(world, index > 0),
  };
}

const ROWS: Record<AccessKind, readonly ContentAccessRow[]> = {
  io: CAMPAIGN_WORLDS.map(ioAccessRow),
  campaign: CAMPAIGN_WORLDS.flatMap((world) =>
    world.levels.map((level, index) => campaignAccessRow(world, level, index)),
  ),
};

export const accessRows = (kind: AccessKind): readonly ContentAccessRow[] => ROWS[kind];

export function findRows(rows: readonly ContentAccessRow[], search: string): ContentAccessRow[] {
  // A blank search becomes an empty text, which every string includes, so all rows come back.
  const text = search.trim().toLowerCase();
  return rows.filter(({ name, id, worldName }) => `${name} ${id} ${worldName}`.toLowerCase().includes(text));
}
