/*
 * Runs a player's stay in the battle. The round's key leads to a session with its visit, and the
 * visit's view decides what stands over the world: touch controls, the respawn note or the result.
 * HeroesPage holds the connection and the ways out, and HeroesMatch draws a visit once WorldPage
 * hands it one.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { useStore } from "../../../core/store";
import { useI18n } from "../../../i18n/I18nProvider";
import { type MatchPhase, releaseHeroesPlace, useHeroesMatch } from "../../../online/worlds/heroesPhase";
import { pageHidden } from "../../../shell/pageHidden";
import { TouchPad } from "../../controls/TouchPad";
import { useMatchControls } from "../../controls/useMatchControls";
import { RespawnNote } from "../../hud/RespawnNote";
import { useRequiredUser } from "../../rooms/player";
import { IoHud } from "../../world/IoHud";
import { useWorldExits, type WorldExits } from "../../world/useWorldExits";
import { useWorldSession, type WorldNotice } from "../../world/useWorldSession";
import { WorldPage } from "../../world/WorldPage";
import { HeroesBanner } from "./HeroesBanner";
import { HeroesCover } from "./HeroesCover";
import { HeroesResult } from "./HeroesResult";
import { measureLand, NO_LAND, tellFormer } from "./settle";
import { HeroesVisit } from "./visit";

/** Milliseconds for which a notice at the start of a stay is shown. */
const OPENING_MS = 8000;

/** DAZIDA DE, round after round. The server gives each round a key, and a new key starts a new world. */
function HeroesPage(): ReactNode {
  const round = useHeroesMatch(useRequiredUser() !== null, true);
  // The visit outlives the render that creates it. Through this ref it reads the newest round
  // instead of the one from that render.
  const latest = useRef(round);
  // Without a dependency list it follows every commit, and as a layout effect it runs before the
  // ordinary effects, which then find the newest round.
  useLayoutEffect(() => {
    latest.current = round;
  });
  const { roundKey, phase, remaining } = round;
  const joined = useWorldSession(
    roundKey,
    (profile) => new HeroesVisit(profile, roundKey!, () => latest.current),
  );
  // Silence turns the status into an error for the page and its cover. The checks for "elsewhere"
  // read `joined`, because the replaced status would hide that another page has taken over.
  const connection = round.silent ? ({ ...joined, status: "error" } as const) : joined;
  const { visit, notice } = connection;
  const exits = useWorldExits("/", async () => {
    // Not after the session has left: a late release would free the place of the player's next stay. A page that has
    // given way to another leaves the place to that one.
    if (joined.status !== "elsewhere") void releaseHeroesPlace();
    await visit?.leave();
  });

  // For a player who is still joining when the round is over. Without a verdict the card says that
  // the land is being counted.
  const counting = phase === "results" && joined.status !== "elsewhere" && (
    <HeroesResult
      land={visit ? measureLand(visit.session.game) : NO_LAND}
      verdict={null}
      remaining={remaining}
      onExit={exits.leave}
    />
  );
  return (
    <WorldPage
      connection={connection}
      cover={<HeroesCover {...connection} round={round} />}
      whileJoining={counting}
    >
      {(visit, steady) => <HeroesMatch {...{ visit, round, steady, notice }} {...exits} />}
    </WorldPage>
  );
}

interface HeroesMatchProps extends WorldExits {
  visit: HeroesVisit;
  round: MatchPhase;
  steady: boolean;
  notice: WorldNotice | null;
}

function HeroesMatch({ visit, round, steady, notice, askToLeave, leave }: HeroesMatchProps): ReactNode {
  const { t } = useI18n();
  const { session } = visit;
  const match = session.game;
  const { down, over, verdict, former } = useStore(visit.view);
  const controls = useMatchControls(over ? null : match);
  // A hidden page can be discarded without any cleanup, so land and coins are kept as soon as it
  // hides. The cleanup itself keeps only the coins.
  useEffect(() => {
    const unfollow = pageHidden.subscribe((hidden) => {
      if (!hidden) return;
      visit.keepLand();
      visit.keepCoins();
    });
    return () => {
      unfollow();
      visit.keepCoins();
    };
  }, [visit]);
  const { paidRound } = round;
  useEffect(() => {
    if (paidRound) void visit.hearOfPay(paidRound);
  }, [visit, paidRound]);
  const formerNews = useOpeningNotice(steady ? tellFormer(former, t) : null);
  // News of the former round goes first. While it shows, the late-join text is null, so that
  // text's own eight seconds start only afterwards.
  const isLate = steady && round.lateJoinNewRound && !formerNews;
  const lateJoin = useOpeningNotice(isLate ? t("heroes.lateJoinNew") : null);
  // The match and the round's phase can each end play, whichever comes first. The result then
  // shows the land measured here until the verdict names a winner.
  const ended = over || round.phase === "results";
  return (
    <>
      {!down && !ended && <TouchPad onChange={controls.steer} />}
      <div inert={ended}>
        <IoHud
          session={session}
          notice={formerNews ?? notice ?? lateJoin}
          banner={<HeroesBanner match={match} round={round} />}
          exitLabel={t("heroes.exitShort")}
          onDash={controls.dash}
          onExit={askToLeave}
        />
      </div>
      {down && !ended && <RespawnNote match={match} />}
      {ended && (
        <HeroesResult
          land={verdict?.winner ? verdict : measureLand(match)}
          verdict={verdict}
          remaining={round.remaining}
          onExit={leave}
        />
      )}
    </>
  );
}

/** Shows a text once, for a while. */
function useOpeningNotice(text: string | null): WorldNotice | null {
  const [told, setTold] = useState<string | null>(null);
  useEffect(() => {
    if (text === null) return;
    const timer = setTimeout(() => setTold(text), OPENING_MS);
    return () => clearTimeout(timer);
  }, [text]);
  // Compares texts instead of using a flag: once "A" is told it stays away, but a following "B"
  // gets its own full time. A text that turns null early stops its timer and doesn't count as
  // told.
  return text !== null && text !== told ? { text, color: "#ffcc3d" } : null;
}

export { HeroesPage as component };
