/** What each of the host's controls writes. */
import type { Room, RoomSettings } from "../../../online/rooms/api";
import { NPC_COUNT_CHOICES, npcSettingOf } from "../../../online/rooms/plan";

/** `teams` is 0 for every player alone, which leaves the stored number of teams as it is. */
export function modeSettings(boxes: boolean, teams: number): RoomSettings {
  if (teams === 0) return { gameMode: boxes ? "box_rush" : "deathmatch" };
  return { gameMode: boxes ? "team_box_rush" : "team_deathmatch", teamCount: teams };
}

const NPC_STEPS = [0, ...NPC_COUNT_CHOICES];

/** One step down or up in the number of computer players; null past either end. */
export function npcStepSettings(room: Room, step: -1 | 1): RoomSettings | null {
  const npcCount = NPC_STEPS[Math.max(0, NPC_STEPS.indexOf(npcSettingOf(room))) + step];
  if (npcCount === undefined) return null;
  return npcCount === 0 ? { npcEnabled: false, autoNpc: false } : { npcEnabled: true, npcCount };
}

/** Evening out the teams takes computer players. */
export function autoFillSettings(room: Room): RoomSettings {
  return room.auto_npc ? { autoNpc: false } : { autoNpc: true, npcEnabled: true };
}
