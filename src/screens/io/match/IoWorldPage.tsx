/*
 * Runs the page of a shared IO world from its address to the cards that end a life or a round. The
 * address gives world and mode, access is checked, and then the session is opened through
 * `enterIoWorld`. Once there is a visit, `IoMatch` draws its game and follows the visit's store,
 * which decides between playing, the life card and the winner's card. Leaving goes through the
 * visit too, so that it can close properly.
 */
import { useNavigate, useParams, useSearch } from "@tanstack/react-router";
import { type ReactNode, useEffect } from "react";
import { useStore } from "../../../core/store";
import { findWorld, worldName } from "../../../data/campaign/campaign";
import { accountStore } from "../../../data/player/account";
import { useI18n } from "../../../i18n/I18nProvider";
import { pageHidden } from "../../../shell/pageHidden";
import { ioWorldSearch } from "../../../shell/routeSearch";
import { TouchPad } from "../../controls/TouchPad";
import { useMatchControls } from "../../controls/useMatchControls";
import { useRequiredUser } from "../../rooms/player";
import { IoHud } from "../../world/IoHud";
import { useWorldExits, type WorldExits } from "../../world/useWorldExits";
import { useWorldSession, type WorldNotice } from "../../world/useWorldSession";
import { WorldCover } from "../../world/WorldCover";
import { WorldPage } from "../../world/WorldPage";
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
  // The key makes another world or mode a fresh component, so no session or state is carried over
  // from the one before.
  return <IoWorld key={`${mode} ${world}`} worldId={world} mode={IO_MODES[mode]} />;
}

function IoWorld({ worldId, mode }: { worldId: string; mode: IoMode }): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const user = useRequiredUser();
  const allowed = useIoAccess(user?.id, worldId, mode);
  useEffect(() => {
    // Only a plain `false` sends the player back to the map, not just any falsy value. `replace`
    // keeps the refused address out of the history, where the back button would lead to it again.
    if (allowed === false) void navigate({ to: mode.home, replace: true });
  }, [allowed, mode, navigate]);

  // Without a profile nobody joins, but `useWorldSession` tries to load it, and reports a failure.
  const { profile } = useStore(accountStore);
  // A null id stands for no session: without a user, or with a loaded profile but no permission.
  const connection = useWorldSession(user && (allowed || !profile) ? worldId : null, (player) =>
    enterIoWorld(player, worldId, mode),
  );
  // The visit is looked up when the player leaves, not now, because there may be none yet.
  const exits = useWorldExits(mode.home, async () => connection.visit?.leave());

  // An id that `findWorld` doesn't know gets the plain name "IO", so `worldName` is never asked
  // for it here.
  const texts = {
    line: `${t("ioworlds.kicker")} · ${findWorld(worldId) ? worldName(worldId, t) : "IO"}`,
    joining: t("io.joining"),
    syncing: t("io.syncing"),
    unreachable: t("io.unreachable"),
  };
  return (
    <WorldPage connection={connection} cover={<WorldCover {...connection} texts={texts} />}>
      {(visit) => <IoMatch visit={visit} notice={connection.notice} {...exits} />}
    </WorldPage>
  );
}

interface IoMatchProps extends WorldExits {
  visit: IoVisit;
  notice: WorldNotice | null;
}

/**
 * `result` ends a life and `winner` ends a round, and both can be set at once. The winner's card
 * then takes precedence, and the life card can appear after it if the result is still there.
 */
function IoMatch({ visit, notice, askToLeave, leave }: IoMatchProps): ReactNode {
  const { session, worldId, mode } = visit;
  const match = session.game;
  const { result, winner, outcome } = useStore(visit.view);
  const controls = useMatchControls(match);
  // Earnings are kept when the page goes away and held whenever it is hidden, since a hidden tab
  // may be closed without further notice. Both listeners belong to this visit and must go with it,
  // or they would keep storing for an old one.
  useEffect(() => {
    const keep = (): void => visit.keepEarnings();
    window.addEventListener("pagehide", keep);
    const unfollow = pageHidden.subscribe((hidden) => hidden && visit.holdEarnings());
    return () => {
      window.removeEventListener("pagehide", keep);
      unfollow();
    };
  }, [visit]);

  // The touch pad goes at the end of a life, but stays during a winner's card if the player still
  // lives. The HUD becomes inert under either card, so its buttons can't be pressed or focused.
  return (
    <>
      {!result && <TouchPad onChange={controls.steer} />}
      <div inert={!!(result || winner)}>
        <IoHud
          {...{ session, notice }}
          banner={<IoBanner worldId={worldId} mode={mode} />}
          onDash={controls.dash}
          onExit={askToLeave}
        />
      </div>
      {mode.allOrNothing && !winner && <TakeoverToast match={match} />}
      {winner && <WinnerCard {...{ winner, outcome, mode }} />}
      {result && !winner && (
        <LifeCard result={result} onNewLife={() => visit.startNewLife()} onExit={leave} />
      )}
    </>
  );
}

/**
 * Exported as `component`, the name that the router's lazily loaded routes look for.
 */
export { IoWorldPage as component };
