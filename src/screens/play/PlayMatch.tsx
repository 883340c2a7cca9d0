/*
 * Takes one match from its preparation to its result. What beginMatch delivers becomes the play in
 * state, which starts the match loop on the page's canvas; the loop's steps then lift the cover,
 * feed the count-in and finally settle the play into a card that replaces the HUD. A match that is
 * closed or can't be reached shows a screen with a way out instead. The page gives each match a
 * new key, so no state here passes from one match to the next.
 */
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { clearToasts } from "../../data/toasts";
import { useI18n } from "../../i18n/I18nProvider";
import type { TextKey } from "../../i18n/translate";
import { useLeaveGuard } from "../../shell/back/useLeaveGuard";
import { useSignedIn } from "../../shell/gate/session";
import { Button } from "../../shell/kit/Button";
import { CountIn } from "../../shell/kit/CountIn";
import { LoadingScreen } from "../../shell/kit/LoadingScreen";
import type { MatchRenderer } from "../../shell/matchRenderer";
import { ResultsPrewarm } from "../../shell/results/ResultsPrewarm";
import { ResultsSub } from "../../shell/results/ResultsText";
import { TouchPad } from "../controls/TouchPad";
import { useMatchControls } from "../controls/useMatchControls";
import { startMatchLoop } from "../matchLoop";
import { beginMatch } from "./begin";
import { PlayHud } from "./PlayHud";
import { createPlaySteps } from "./playSteps";
import type { CardActions, CardView, Play, PlayKind } from "./state";

interface PlayMatchProps {
  kind: PlayKind;
  canvas: RefObject<HTMLCanvasElement | null>;
  renderer: MatchRenderer;
  /** The player comes from a card of this page and sees no loading cover. */
  restarted: boolean;
  actions: CardActions;
  /** The match has ended with the player down. */
  onFall(): void;
}

/** One match, from its loading cover to its card. */
export function PlayMatch(props: PlayMatchProps): ReactNode {
  const { kind, canvas, renderer, restarted, actions, onFall } = props;
  const { t } = useI18n();
  const [play, setPlay] = useState<Play | null>(null);
  const [failed, setFailed] = useState(false);
  /** Why there is no match. */
  const [closed, setClosed] = useState<TextKey | null>(null);
  const [covered, setCovered] = useState(!restarted);
  const [countIn, setCountIn] = useState<number | null>(null);
  const [card, setCard] = useState<CardView | null>(null);
  const match = play?.match ?? null;
  const controls = useMatchControls(match);

  // Handles each outcome of beginMatch: null once the page has gone, another address to go to, a
  // reason why the match is closed, or a play. It is an effect event, so it sees the current
  // actions without starting the match again when they change.
  const enter = useEffectEvent((ready: Awaited<ReturnType<typeof beginMatch>>) => {
    if (!ready) return;
    setFailed(false);
    if ("goTo" in ready) actions.play(ready.goTo);
    else if ("closed" in ready) {
      setClosed(ready.closed);
      // Without a play the loop's effect cleans up, and the loop stops.
      setPlay(null);
    } else {
      setPlay(ready);
      // The replacement passes through the same function, so it may be closed, lead elsewhere or
      // be superseded in its turn.
      void ready.superseded?.then(enter);
    }
  });
  useEffect(() => {
    const life = new AbortController();
    const onFailure = (error: unknown): void => {
      console.warn("[play] the match could not begin", error);
      setFailed(true);
    };
    void beginMatch(kind.begin, life.signal, onFailure).then(enter);
    return () => {
      // Ends the retries too: beginMatch returns null after this signal.
      life.abort();
      clearToasts();
    };
  }, [kind]);

  const end = useEffectEvent((ended: Play) => {
    // The view is itself a function. Given bare, the setter would call it as an updater, so it is
    // wrapped.
    ended.settle((view) => setCard(() => view));
    if (ended.match.elimination.eliminated) onFall();
  });
  // Runs again when a superseding play arrives: the old loop is stopped before the new one starts
  // on the same canvas.
  useEffect(() => {
    if (!play || !canvas.current) return;
    const steps = createPlaySteps(play, !restarted, {
      uncover: () => setCovered(false),
      countIn: setCountIn,
      end: () => end(play),
    });
    return startMatchLoop({ canvas: canvas.current, match: play.match, renderer, ...steps });
  }, [play, canvas, renderer, restarted]);

  const signedIn = useSignedIn();
  // Keeps the report to one per match although the effect may run again. As a ref, it causes no
  // render.
  const reported = useRef(false);
  useEffect(() => {
    // Waits until the cover has gone, because the answer may show a notice.
    if (covered || !signedIn || reported.current) return;
    reported.current = true;
    kind.report?.().catch(() => {}); // the run goes on without its record
  }, [covered, signedIn, kind]);

  // Tells whether this call has paused the match. One that is missing, over or already paused
  // stays as it is.
  function pause(): boolean {
    if (!match || match.over || match.paused) return false;
    match.paused = true;
    return true;
  }
  // A play with a clock gets no pause, so it runs on while the player is asked.
  const askToLeave = useLeaveGuard({
    onLeave: actions.leave,
    pause: play?.clock ? undefined : pause,
    resume() {
      if (match) match.paused = false;
    },
  });

  const line = kind.loadingLine?.(t);
  // A failed try isn't final: beginMatch tries again behind this screen after a pause of three
  // seconds, and a success clears the flag. A closed match has precedence in both texts.
  if (closed || failed) {
    return (
      <LoadingScreen line={line}>
        <ResultsSub>{t(closed ?? "play.lostConnection")}</ResultsSub>
        <Button onClick={actions.leave}>{t(closed ? "room.backToOnline" : "round.leave")}</Button>
      </LoadingScreen>
    );
  }
  // The HUD is mounted under the cover as soon as there is a play, and the results are warmed up
  // only while the cover hides them.
  return (
    <>
      {play && !card && (
        <>
          <TouchPad onChange={controls.steer} />
          <PlayHud play={play} onDash={controls.dash} onExit={askToLeave} />
          <CountIn value={countIn} />
        </>
      )}
      {card?.(actions)}
      {covered && <LoadingScreen line={line} status={t(kind.waiting)} />}
      {covered && play && <ResultsPrewarm />}
    </>
  );
}
