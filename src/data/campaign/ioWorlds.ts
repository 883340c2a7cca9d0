import { ioWorldUnlocked } from "./campaign";
import { CAMPAIGN_WORLDS, type CampaignWorld, LATER_CAMPAIGN_WORLDS } from "./campaignTable";

/** Worlds on the banner of the classic mode, as a fan of three pictures. */
export const CLASSIC_FAN_WORLDS = ["summer", "underwater", "ice"];

/** The same for the mode of all or nothing. */
export const AON_FAN_WORLDS = ["volcano", "dragon", "pirate"];

/** Worlds that can be played in the classic mode. */
export const IO_WORLD_IDS = CAMPAIGN_WORLDS.map(({ id }) => id);

/** The later worlds are open to everybody. `unlocked` are the ids that the staff has opened for the player. */
export function worldOpenForIo(world: CampaignWorld, stars: number, unlocked: readonly string[]): boolean {
  return (
    LATER_CAMPAIGN_WORLDS.includes(world) || unlocked.includes(world.id) || ioWorldUnlocked(world, stars)
  );
}
