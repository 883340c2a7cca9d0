import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { LoadingScreen } from "../../shell/kit/LoadingScreen";
import { ResultsSub } from "../../shell/results/ResultsText";
import { isShut, type WorldStatus } from "./useWorldSession";

/** The mode's own words, translated. */
interface WorldCoverTexts {
  /** Where the player is going. */
  line: string;
  joining: string;
  syncing: string;
  /** Shown for a failure that has no message. */
  unreachable: string;
}

interface WorldCoverProps {
  status: WorldStatus;
  error: string | null;
  texts: WorldCoverTexts;
}

/** Covers a shared world until it can be played, or tells why it can't. */
export function WorldCover({ status, error, texts }: WorldCoverProps): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  if (isShut(status)) {
    return (
      <LoadingScreen line={texts.line}>
        {status === "error" && <ResultsSub>{t("io.connectFailed")}</ResultsSub>}
        <p dir="auto">{error ?? texts.unreachable}</p>
        <Button onClick={() => navigate({ to: "/" })}>{t("common.backToMenu")}</Button>
      </LoadingScreen>
    );
  }
  const step =
    status === "syncing" ? texts.syncing : status === "spawning" ? t("io.spawning") : texts.joining;
  return <LoadingScreen line={texts.line} status={step} />;
}
