import { useEffect, useState } from "react";
import { callUntilAnswered } from "../../../core/rpc";
import { useStore } from "../../../core/store";
import { findWorld } from "../../../data/campaign/campaign";
import { worldOpenForIo } from "../../../data/campaign/ioWorlds";
import { accountStore } from "../../../data/player/account";
import { totalStars } from "../../../data/player/progress";
import { loadSave } from "../../../data/player/save";
import { useUnlocks } from "../../../data/player/unlocks";
import { fetchAonCampaign } from "../../../online/worlds/winners";
import type { IoMode } from "./modes";

/** Tries to read the campaign before the player is sent back to its map, which goes on trying. */
const STAGE_TRIES = 5;

/** Whether the player may enter the world; null while that isn't known. */
export function useIoAccess(userId: string | undefined, worldId: string, mode: IoMode): boolean | null {
  const { profile } = useStore(accountStore);
  const unlocks = useUnlocks(userId);
  const isStage = mode.id === "aoncamp";
  const [stage, setStage] = useState<{ userId: string; open: boolean } | null>(null);
  useEffect(() => {
    if (!isStage || !userId) return;
    let gone = false;
    callUntilAnswered(fetchAonCampaign, STAGE_TRIES)
      .then(({ worlds, max_cleared }) => worlds.slice(0, max_cleared + 1).includes(worldId))
      .catch(() => false)
      .then((open) => gone || setStage({ userId, open }));
    return () => {
      gone = true;
    };
  }, [isStage, userId, worldId]);

  const world = findWorld(worldId);
  if (!world) return false;
  if (isStage) return stage && stage.userId === userId ? stage.open : null;
  // Before the profile has come, the stored save may be another player's.
  if (!profile) return null;
  if (worldOpenForIo(world, totalStars(loadSave()), unlocks.worlds)) return true;
  return unlocks.loaded ? false : null;
}
