import { ioWorldUnlocked } from "./campaign";
import { CAMPAIGN_WORLDS, type CampaignWorld } from "./campaignTable";

/** Worlds on the banner of the classic mode, as a fan of three pictures. */
export const CLASSIC_FAN_WORLDS = ["summer", "underwater", "ice"];

/** The same for the mode of all or nothing. */
export const AON_FAN_WORLDS = ["volcano", "dragon", "pirate"];

/** Worlds that can be played in the classic mode. */
export const IO_WORLD_IDS = CAMPAIGN_WORLDS.map(({ id }) => id);

/** So many worlds, the first of the campaign, are opened by stars; all others are open to everybody. */
const STAR_WORLDS = 7;

/** `unlocked` are the ids that the staff has opened for the player. */
export function worldOpenForIo(world: CampaignWorld, stars: number, unlocked: readonly string[]): boolean {
  const isFree = IO_WORLD_IDS.indexOf(world.id) >= STAR_WORLDS;
  return isFree || unlocked.includes(world.id) || ioWorldUnlocked(world, stars);
}
