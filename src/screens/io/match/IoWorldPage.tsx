import { useNavigate, useParams, useSearch } from "@tanstack/react-router";
import { type ReactNode, type RefObject, useEffect, useRef } from "react";
import { useStore } from "../../../core/store";
import { accountStore } from "../../../data/account";
import { findWorld } from "../../../data/campaign";
import { useI18n } from "../../../i18n/I18nProvider";
import { useLeaveGuard } from "../../../shell/back/useLeaveGuard";
import { type MatchRenderer, useMatchRenderer } from "../../../shell/matchRenderer";
import { ResultsPrewarm } from "../../../shell/results/ResultsPrewarm";
import { ioWorldSearch } from "../../../shell/routeSearch";
import { TouchPad } from "../../controls/TouchPad";
import { useMatchControls } from "../../controls/useMatchControls";
import { MatchCanvas } from "../../MatchCanvas";
import { startMatchLoop } from "../../matchLoop";
import styles from "../../play/PlayPage.module.css";
import { useRequiredUser } from "../../rooms/player";
import { useWorldMusic } from "../../useWorldMusic";
import { IoHud } from "../../world/IoHud";
import { useWorldSession, type WorldNotice } from "../../world/useWorldSession";
import { WorldCover } from "../../world/WorldCover";
import { LifeCard, WinnerCard } from "./cards";
import { IoBanner } from "./IoBanner";
import { IO_MODES, type IoMode } from "./modes";
import { TakeoverToast } from "./TakeoverToast";
import { useIoAccess } from "./useIoAccess";
import { enterIoWorld, type IoVisit } from "./visit";

/** One shared world: classic, all or nothing, or a stage of that campaign. */
function IoWorldPage(): ReactNode {
  const { world = "" } = useParams({ strict: false });
  const { mode = "classic" } = ioWorldSearch(useSearch({ strict: false }));
  return <IoWorld key={`${mode} ${world}`} worldId={world} mode={IO_MODES[mode]} />;
}

function IoWorld({ worldId, mode }: { worldId: string; mode: IoMode }): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const canvas = useRef<HTMLCanvasElement>(null);
  const renderer = useMatchRenderer();
  useWorldMusic(worldId);

  const user = useRequiredUser();
  const allowed = useIoAccess(user?.id, worldId, mode);
  useEffect(() => {
    if (allowed === false) void navigate({ to: mode.home, replace: true });
  }, [allowed, mode, navigate]);

  // Without a profile nobody joins, but the tries for it end in a message.
  const { profile } = useStore(accountStore);
  const { visit, status, error, notice } = useWorldSession(
    user && (allowed || !profile) ? worldId : null,
    (player) => enterIoWorld(player, worldId, mode),
  );

  async function leave(): Promise<void> {
    await visit?.leave();
    // The player may have gone another way meanwhile.
    if (canvas.current) await navigate({ to: mode.home, replace: true });
  }
  const askToLeave = useLeaveGuard({ onLeave: leave });

  const cover = (
    <WorldCover
      {...{ status, error }}
      line={`${t("ioworlds.kicker")} · ${findWorld(worldId) ? t(`world.${worldId}.name`) : "IO"}`}
      texts={{ joining: t("io.joining"), syncing: t("io.syncing"), unreachable: t("io.unreachable") }}
    />
  );
  return (
    <main className={styles.page}>
      <MatchCanvas canvas={canvas} renderer={renderer} />
      {visit && (status === "playing" || status === "offline") ? (
        <IoMatch {...{ visit, canvas, renderer, notice, cover, askToLeave, leave }} />
      ) : (
        cover
      )}
    </main>
  );
}

interface IoMatchProps {
  visit: IoVisit;
  canvas: RefObject<HTMLCanvasElement | null>;
  renderer: MatchRenderer;
  notice: WorldNotice | null;
  /** Stays until the first frames come evenly. */
  cover: ReactNode;
  askToLeave(): void;
  leave(): void;
}

function IoMatch({ visit, canvas, renderer, notice, cover, askToLeave, leave }: IoMatchProps): ReactNode {
  const { session, worldId, mode } = visit;
  const match = session.game;
  const { steady, result, winner, outcome } = useStore(visit.view);
  const controls = useMatchControls(match);

  useEffect(() => {
    if (!canvas.current) return;
    return startMatchLoop({
      canvas: canvas.current,
      match: visit.session.game,
      renderer,
      step: (dt, isSteady) => visit.step(dt, isSteady),
      net: (dt) => visit.net(dt),
      check: () => visit.check(),
    });
  }, [visit, canvas, renderer]);
  // By whatever way the winner goes, the browser's back button too.
  useEffect(() => () => visit.claimWin(), [visit]);

  return (
    <>
      {!result && <TouchPad onChange={controls.steer} />}
      <IoHud
        {...{ session, notice }}
        banner={<IoBanner worldId={worldId} mode={mode} />}
        onDash={controls.dash}
        onExit={askToLeave}
      />
      {mode.allOrNothing && !winner && <TakeoverToast match={match} />}
      {winner && <WinnerCard {...{ winner, outcome, mode }} />}
      {result && !winner && (
        <LifeCard result={result} onNewLife={() => visit.startNewLife()} onExit={leave} />
      )}
      {!steady && cover}
      {!steady && renderer.use3d && <ResultsPrewarm />}
    </>
  );
}

export { IoWorldPage as component };
