/*
 * Covers the page until the world can be played. The connection's status chooses between two
 * faces: a shut one gives the reason and a way back to the menu, while the others show a loading
 * bar, the current step and the time of the round.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import type { TextKey } from "../../../i18n/translate";
import { HEROES } from "../../../online/worlds/heroes";
import type { MatchPhase } from "../../../online/worlds/heroesPhase";
import { BeachCover } from "../../../shell/beach/BeachCover";
import { Button } from "../../../shell/kit/Button";
import { Message } from "../../../shell/kit/Card";
import { GoldTitle } from "../../../shell/kit/GoldTitle";
import loading from "../../../shell/kit/LoadingScreen.module.css";
import { formatClock } from "../../../shell/results/formatClock";
import { isShut, type WorldStatus } from "../../world/useWorldSession";

/**
 * A status without an entry falls back to the general joining text.
 */
const STEPS: Partial<Record<WorldStatus, TextKey>> = { syncing: "heroes.syncing", spawning: "io.spawning" };

interface HeroesCoverProps {
  status: WorldStatus;
  /**
   * Null if there is no text for the failure; a shut cover then says that the battle can't be
   * reached.
   */
  error: string | null;
  round: MatchPhase;
}

/** The beach on which the player waits for the battle, or learns why they can't join it. */
export function HeroesCover({ status, error, round }: HeroesCoverProps): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const playing = round.phase === "playing";
  // Counts down only while a round is played. Otherwise it is the full length of a round, told
  // with the waiting text.
  const time = formatClock(playing ? round.remaining : HEROES.roundSeconds);
  return (
    <BeachCover>
      <GoldTitle as="h1" text={t("heroes.title")} />
      {isShut(status) ? (
        <>
          <Message>
            <bdi>{error ?? t("heroes.unreachable")}</bdi>
          </Message>
          <Button onClick={() => navigate({ to: "/" })}>{t("common.backToMenu")}</Button>
        </>
      ) : (
        <>
          <div aria-hidden className={loading.bar} />
          <p role="status">{t(STEPS[status] ?? "heroes.joining")}</p>
          <p>{t(playing ? "heroes.timeLeft" : "heroes.waitingFor", { time })}</p>
        </>
      )}
    </BeachCover>
  );
}
