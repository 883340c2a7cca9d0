import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import { useHudTick } from "../../../shell/kit/hudTick";
import { TakeoverCard } from "../../../shell/results/TakeoverCard";
import type { MatchState } from "../../../sim/types";

/** How long the card stays after the sweep, including its fading. */
const TAKEOVER_LINGER_SECONDS = 1.2;
const FADE_SECONDS = 0.35;

/** Counts up the land that the player takes from a fallen rival. */
export function TakeoverToast({ match }: { match: MatchState }): ReactNode {
  useHudTick();
  const { t } = useI18n();
  if (!match.aonLast) return null;
  const { name, pct, at, dur } = match.aonLast;
  const age = match.time - at;
  const left = dur + TAKEOVER_LINGER_SECONDS - age;
  if (left < 0) return null;
  const taken = pct * (1 - (1 - Math.min(1, age / dur)) ** 3);
  return (
    <TakeoverCard
      key={at}
      figure={`+${taken.toFixed(taken < 10 ? 1 : 0)}%`}
      line={t("aon.youTook", { name: isolateLtr(name) })}
      color={match.entities[0].base}
      leaving={left < FADE_SECONDS}
    />
  );
}
