import { worldName } from "../../data/campaign/campaign";
import { mapAt, mapRunRewards, nextMapIndex, ONE_CHANCE_MAPS } from "../../data/campaign/oneChance";
import { tellReachedMap } from "../../data/campaign/reachedMap";
import { accountStore } from "../../data/player/account";
import { grantProgress } from "../../data/player/progress";
import { loadSave } from "../../data/player/save";
import { pushToast } from "../../data/toasts";
import { translate } from "../../i18n/translate";
import { keepSave } from "../keepSave";
import { buildPlayMatch } from "./build";
import type { SoloRules } from "./state";

/**
 * A map of the ONE CHANCE ladder, by its index. `reached`: the player has come here from the first map in one
 * life. Only then is the map reported to the leaderboard, because an address can start any map, any time.
 */
export function mapRun(index: number, reached = index === 0): SoloRules {
  const { worldId, ...tuning } = mapAt(index);
  return {
    worldId,
    recordKey: `play:${worldId}`,
    home: "/",
    fleeting: true,
    restartAddress: {},
    label: "REDEDORED UVAR",
    loadingLine: (t) =>
      `${worldName(worldId, t)} · ${t("loading.mapOf", { n: index + 1, total: ONE_CHANCE_MAPS.length })}`,
    build: (save) => buildPlayMatch(save, { worldId, ...tuning, bots: 5, matchSeconds: 120 }),
    judge: (match) => match.over,
    settle(match, save, result) {
      const survived = !result.eliminated;
      const next = survived ? nextMapIndex(index) : null;
      const reward = mapRunRewards(index, survived);
      const credit = { xp: match.xp + reward.xp, coins: match.coins + reward.coins };
      const rewarded = grantProgress(save, credit.xp, credit.coins);
      rewarded.play.stage = survived ? (next ?? index) : 0;
      return {
        save: rewarded,
        credit,
        card: { kind: "map", result: { ...result, won: survived }, granted: credit, index, next },
      };
    },
    next: () => mapRun(index + 1, reached),
    again: () => mapRun(0),
    giveUp: forgetStage,
    report: reached ? () => reportMap(index) : undefined,
  };
}

/** The save and the account note how far the current run has come. No page goes on from there. */
function forgetStage(): void {
  const save = loadSave();
  keepSave({ ...save, play: { ...save.play, stage: 0 } });
}

async function reportMap(index: number): Promise<void> {
  const { user } = accountStore.get();
  if (!user) return;
  const { newBest, best } = await tellReachedMap(user.id, index + 1);
  if (!newBest) return;
  pushToast({ text: translate("oc.newBest", { n: best }), icon: "🏆", priority: "medium", key: "oc-best" });
}
