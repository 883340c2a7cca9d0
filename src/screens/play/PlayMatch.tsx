import { type ReactNode, type RefObject, useEffect, useRef, useState } from "react";
import { loadSave } from "../../data/save";
import { clearToasts } from "../../data/toasts";
import { useI18n } from "../../i18n/I18nProvider";
import { useLeaveGuard } from "../../shell/back/useLeaveGuard";
import { useSignedIn } from "../../shell/gate/session";
import { CountIn } from "../../shell/kit/CountIn";
import { LoadingScreen } from "../../shell/kit/LoadingScreen";
import type { MatchRenderer } from "../../shell/matchRenderer";
import { ResultsPrewarm } from "../../shell/results/ResultsPrewarm";
import type { MatchState } from "../../sim/types";
import { TouchPad } from "../controls/TouchPad";
import { useMatchControls } from "../controls/useMatchControls";
import { startMatchLoop } from "../matchLoop";
import { PlayHud } from "./PlayHud";
import { createPlaySteps } from "./playSteps";
import { PlayCard } from "./results/PlayCard";
import { settlePlayMatch } from "./settle";
import type { CardActions, PlayKind, ResultCard } from "./state";

interface PlayMatchProps {
  kind: PlayKind;
  canvas: RefObject<HTMLCanvasElement | null>;
  renderer: MatchRenderer;
  /** The player comes from a card of this page and sees no loading cover. */
  restarted: boolean;
  actions: CardActions;
}

/** One match, from its loading cover to its card. */
export function PlayMatch({ kind, canvas, renderer, restarted, actions }: PlayMatchProps): ReactNode {
  const { t } = useI18n();
  const [match, setMatch] = useState<MatchState | null>(null);
  const [covered, setCovered] = useState(!restarted);
  const [countIn, setCountIn] = useState<number | null>(null);
  const [card, setCard] = useState<ResultCard | null>(null);
  const controls = useMatchControls(match);

  useEffect(() => {
    setMatch(kind.build(loadSave()));
    return clearToasts;
  }, [kind]);

  useEffect(() => {
    if (!match || !canvas.current) return;
    const steps = createPlaySteps(match, kind, !restarted, {
      uncover: () => setCovered(false),
      countIn: setCountIn,
      end: () => settlePlayMatch(match, kind, setCard),
    });
    return startMatchLoop({ canvas: canvas.current, match, renderer, ...steps });
  }, [match, kind, canvas, renderer, restarted]);

  const signedIn = useSignedIn();
  const reported = useRef(false);
  useEffect(() => {
    // The answer may be a notice, to be seen.
    if (covered || !signedIn || reported.current) return;
    reported.current = true;
    kind.report?.().catch(() => {}); // the run goes on without its record
  }, [covered, signedIn, kind]);

  const askToLeave = useLeaveGuard({
    onLeave: actions.leave,
    pause() {
      if (!match || match.over || match.paused) return false;
      match.paused = true;
      return true;
    },
    resume() {
      if (match) match.paused = false;
    },
  });

  return (
    <>
      {match && !card && (
        <>
          <TouchPad onChange={controls.steer} />
          <PlayHud match={match} kind={kind} onDash={controls.dash} onExit={askToLeave} />
          <CountIn value={countIn} />
        </>
      )}
      {card && <PlayCard card={card} actions={actions} />}
      {covered && <LoadingScreen line={kind.loadingLine?.(t)} status={t("play.preparing")} />}
      {covered && match && <ResultsPrewarm />}
    </>
  );
}
