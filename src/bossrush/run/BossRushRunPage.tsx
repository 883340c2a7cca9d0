/*
 * Checks the run id of the route, joins the run and shows what its state calls for: a cover while
 * joining or after an error, a late reward card, or the match itself. Arena owns the joining
 * through useRun and the signing off; RunMatch mounts once there is a run and drives it. Frames go
 * from startMatchLoop to stepRun, and what they change in run.view comes back through useStore to
 * pick the controls and cards. Canvas and renderer belong to Arena, so they outlast the switch
 * from cover to match.
 */
import "../art/all";
import { Navigate, useNavigate, useParams } from "@tanstack/react-router";
import { type ReactNode, type RefObject, useEffect, useRef, useState } from "react";
import { isServerId } from "../../core/ids";
import { useStore } from "../../core/store";
import { useI18n } from "../../i18n/I18nProvider";
import { TouchPad } from "../../screens/controls/TouchPad";
import { useMatchControls } from "../../screens/controls/useMatchControls";
import { MatchPage } from "../../screens/MatchPage";
import { startMatchLoop } from "../../screens/matchLoop";
import { useRequiredUser } from "../../screens/rooms/player";
import { useWorldMusic } from "../../screens/useWorldMusic";
import { useWorldExits } from "../../screens/world/useWorldExits";
import { leaveBossRushRun } from "../../shell/bossRushCalls";
import { CountIn } from "../../shell/kit/CountIn";
import { type MatchRenderer, useMatchRenderer } from "../../shell/matchRenderer";
import { ResultsPrewarm } from "../../shell/results/ResultsPrewarm";
import { BOSS_RUSH } from "../monsters/config";
import { endRun } from "./ending";
import { pollRun } from "./follow";
import { BossRushHud } from "./hud/BossRushHud";
import { FailedCard, RunCover, StageClearCard } from "./hud/cards";
import { checkStageClear, collectRewards } from "./rewards";
import { type Run, show } from "./state";
import { stepRun } from "./step";
import { useRun } from "./useRun";

function BossRushRunPage(): ReactNode {
  const { runId } = useParams({ strict: false });
  /** Each try is an arena of its own. */
  const [tries, setTries] = useState(1);
  // This return has to stay below the hooks, which React needs in the same order on every render.
  if (!isServerId(runId)) return <Navigate to="/boss-rush" replace />;
  // A retry changes the key, say from "abc 1" to "abc 2", so React drops the old Arena with all
  // its state and effects and mounts a new one that joins afresh.
  return <Arena key={`${runId} ${tries}`} runId={runId} onRetry={() => setTries(tries + 1)} />;
}

function Arena({ runId, onRetry }: { runId: string; onRetry(): void }): ReactNode {
  const navigate = useNavigate();
  const canvas = useRef<HTMLCanvasElement>(null);
  const renderer = useMatchRenderer();
  useWorldMusic(BOSS_RUSH.worldId);
  // Without a user the `&&` passes a falsy value on instead of the run id.
  const { run, error, latePay } = useRun(useRequiredUser() && runId);

  const toLobby = () => navigate({ to: "/boss-rush", replace: true });
  // The order matters: end the run, collect what is owed, then give up the seat. With no run there
  // is nothing to collect, and the seat is given up at once.
  async function signOff(): Promise<void> {
    if (run) {
      // Setting the end first makes refreshRun drop an answer still under way, so no new stage
      // begins during sign-off. If the run has already failed, that end stands.
      endRun(run, "left");
      await collectRewards(run);
      // Who gives the seat up is paid no more.
      if (run.unpaid.length > 0) return;
    }
    // A failed call is swallowed, so signOff still resolves and leaving does not hang on the
    // server's answer.
    await leaveBossRushRun({ data: { runId } }).catch(() => {});
  }
  const { leave, askToLeave } = useWorldExits("/boss-rush", signOff);

  return (
    <MatchPage canvas={canvas} renderer={renderer}>
      {run ? (
        <RunMatch {...{ run, canvas, renderer, askToLeave, leave }} />
      ) : latePay ? (
        <StageClearCard result={latePay} onLeave={toLobby} />
      ) : (
        <RunCover error={error} onRetry={onRetry} onBack={toLobby} />
      )}
    </MatchPage>
  );
}

interface RunMatchProps {
  run: Run;
  canvas: RefObject<HTMLCanvasElement | null>;
  renderer: MatchRenderer;
  askToLeave(): void;
  leave(): void;
}

function RunMatch({ run, canvas, renderer, askToLeave, leave }: RunMatchProps): ReactNode {
  const { t } = useI18n();
  const { steady, fall, countIn, result, end } = useStore(run.view);
  // A fall, an open card or an end each take the player out of play; useMatchControls then gets
  // null in place of the match, and the touch pad goes.
  const plays = !fall && !result && !end;
  const controls = useMatchControls(plays ? run.match : null);

  // What startMatchLoop returns is handed to React as the clean-up, so the old loop ends before
  // one for another run, canvas or renderer starts.
  useEffect(() => {
    if (!canvas.current) return;
    return startMatchLoop({
      canvas: canvas.current,
      match: run.match,
      renderer,
      // Frames that are not steady yet are skipped, so the run does not advance under the cover.
      // The first steady one lifts the cover through the view, and the check keeps later frames
      // from writing it again.
      step(dt, isSteady) {
        if (!isSteady) return;
        if (!run.view.get().steady) show(run, { steady: true });
        stepRun(run, dt);
      },
      check: () => checkStageClear(run),
    });
  }, [run, canvas, renderer]);

  // Closing the card alone would leave the player waiting up to POLL_MS, 3 seconds, for news of
  // the next stage, so a poll is made at once.
  function playOn(): void {
    show(run, { result: null });
    void pollRun(run);
  }

  // A failed run takes precedence over a stage result. The result card is keyed by stage, so the
  // card of stage 3 does not inherit state from that of stage 2.
  return (
    <>
      {plays && countIn === null && <TouchPad onChange={controls.steer} />}
      <BossRushHud run={run} onDash={controls.dash} onLeave={askToLeave} />
      {/* The card of the last stage comes first, and is on its way while the stage is claimed. */}
      {!result && !run.collecting && (
        <CountIn value={countIn} kicker={t("br.stage", { n: run.stage })} subtitle={t("br.freshBoard")} />
      )}
      {end === "failed" ? (
        <FailedCard fall={fall} onLeave={askToLeave} />
      ) : (
        result && <StageClearCard key={result.stage} result={result} onNext={playOn} onLeave={leave} />
      )}
      {!steady && <RunCover />}
      {!steady && renderer.use3d && <ResultsPrewarm />}
    </>
  );
}

export { BossRushRunPage as component };
