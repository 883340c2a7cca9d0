import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { LoadingScreen } from "../../shell/kit/LoadingScreen";
import { ResultsSub } from "../../shell/results/ResultsText";
import type { WorldStatus } from "./useWorldSession";

interface WorldCoverProps {
  /** Where the player is going. */
  line: string;
  status: WorldStatus;
  error: string | null;
  /** The mode's own words, translated. `unreachable` stands in for a failure without a message. */
  texts: { joining: string; syncing: string; unreachable: string };
}

/** Covers a shared world until it can be played, or tells that it can't be reached. */
export function WorldCover({ line, status, error, texts }: WorldCoverProps): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  if (status === "error") {
    return (
      <LoadingScreen line={line}>
        <ResultsSub>{t("io.connectFailed")}</ResultsSub>
        <p dir="auto">{error ?? texts.unreachable}</p>
        <Button onClick={() => navigate({ to: "/" })}>{t("common.backToMenu")}</Button>
      </LoadingScreen>
    );
  }
  const step =
    status === "syncing" ? texts.syncing : status === "spawning" ? t("io.spawning") : texts.joining;
  return <LoadingScreen line={line} status={step} />;
}
