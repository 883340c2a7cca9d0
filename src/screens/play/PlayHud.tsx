/*
 * Puts the HUD over a running match and chooses the note that goes with it. The match is read
 * afresh at each tick, while the play adds what differs between kinds, such as a mission, a label
 * or something to show while the player is down.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { useHudTick } from "../../shell/kit/hudTick";
import { Banner } from "../hud/Banner";
import { EarningsPills, Hud } from "../hud/Hud";
import { HudNote } from "../hud/HudNote";
import { Leaderboard } from "../hud/Leaderboard";
import { useMatchNotices } from "../useMatchNotices";
import type { Play } from "./state";

interface PlayHudProps {
  play: Play;
  onDash(): void;
  onExit(): void;
}

/** Figures and buttons over a match. It renders by itself, ten times a second. */
export function PlayHud({ play, onDash, onExit }: PlayHudProps): ReactNode {
  const { match } = play;
  // The match changes in place, which React can't notice, so the figures would stand still without
  // this tick.
  useHudTick();
  useMatchNotices(match);
  const { t } = useI18n();
  const down = match.elimination.eliminated;
  // A play without this method can't be cut off.
  const cutOff = play.isCutOff?.();
  return (
    <>
      <Hud
        {...{ match, onDash, onExit }}
        stats={<EarningsPills match={match} />}
        banner={<Banner mission={play.mission?.(t)} timeLeft={match.timeLeft} label={play.label} />}
        board={<Leaderboard match={match} scoreBoxes={play.scoreBoxes} />}
        hint={down || cutOff ? undefined : t("hud.controlsHint", { box: t("brand.boxName") })}
      />
      {cutOff ? <HudNote>{t("play.lostConnection")}</HudNote> : down && play.whileDown?.()}
    </>
  );
}
