/** What the hex map shows of each world, and where. */
import { findWorld, worldName } from "../../../data/campaign/campaign";
import { mapDisplayName } from "../../../data/names/names";
import type { Translator } from "../../../i18n/translate";
import type { AonCampaignState, Winner, WinnerLook } from "../../../online/worlds/winners";

interface LandHolder {
  /** The name as this player may read it. */
  name: string;
  me: boolean;
  look: WinnerLook | null;
}

export interface LandView {
  /** World id. */
  id: string;
  /** From 1. */
  stage: number;
  name: string;
  state: "won" | "next" | "open" | "locked";
  /** Players who are there now. */
  live: number;
  holder: LandHolder | null;
}

type LiveCounts = Readonly<Record<string, number>>;

/** `key` chooses the name that a child reads in place of a typed one. */
export function landHolder(key: string, winner: Winner | undefined, t: Translator): LandHolder | null {
  if (!winner) return null;
  const { name, me, look = null } = winner;
  return { name: me ? t("aoncamp.you") : mapDisplayName(key, name), me, look };
}

/** Worlds that this version doesn't know are left out. The others keep their stage numbers. */
export function campaignLands(campaign: AonCampaignState, live: LiveCounts, t: Translator): LandView[] {
  const cleared = campaign.max_cleared;
  return campaign.worlds
    .map(
      (id, index): LandView => ({
        id,
        stage: index + 1,
        name: worldName(id, t),
        state: index < cleared ? "won" : index === cleared ? "next" : "locked",
        live: live[id] ?? 0,
        holder: landHolder(`aoncamp:${id}`, campaign.winners[id], t),
      }),
    )
    .filter(({ id }) => findWorld(id));
}

/** The open land with the most players; the earlier of two equal ones. */
export function busiestLand(lands: readonly LandView[]): LandView | undefined {
  return lands.filter(({ state }) => state !== "locked").sort((a, b) => b.live - a.live)[0];
}

// ---------------------------------------------------------------- places, in widths of a hexagon

const AON_MAP_COLUMNS = 4;
const HALF_HEIGHT = 1 / Math.sqrt(3);
const ROW_STEP = 1.5 * HALF_HEIGHT;
const MARGIN = 0.16;

/** In percent of the map. */
export type LandBox = Record<"left" | "top" | "width" | "height", number>;

/** Lands snake upward from the bottom right. `aspect` is the map's width by its height. */
export function placeLands(count: number): { aspect: number; boxes: LandBox[] } {
  const rows = Math.ceil(count / AON_MAP_COLUMNS);
  const w = AON_MAP_COLUMNS + 0.5 + 2 * MARGIN;
  const h = (rows - 1) * ROW_STEP + 2 * (HALF_HEIGHT + MARGIN);
  const boxes = Array.from({ length: count }, (_, index) => {
    const row = Math.floor(index / AON_MAP_COLUMNS);
    const along = index % AON_MAP_COLUMNS;
    const left = MARGIN + (row % 2 === 0 ? AON_MAP_COLUMNS - 0.5 - along : along);
    const top = MARGIN + (rows - 1 - row) * ROW_STEP;
    return { left: (100 * left) / w, top: (100 * top) / h, width: 100 / w, height: (200 * HALF_HEIGHT) / h };
  });
  return { aspect: w / h, boxes };
}
