import { type ReactNode, type RefObject, useEffect, useRef, useState } from "react";
import { type MatchRenderer, useMatchRenderer } from "../../shell/matchRenderer";
import { ResultsPrewarm } from "../../shell/results/ResultsPrewarm";
import { stepEffects } from "../../sim/match";
import { MatchPage } from "../MatchPage";
import { startMatchLoop } from "../matchLoop";
import { useWorldMusic } from "../useWorldMusic";
import type { WorldConnection, WorldVisit } from "./useWorldSession";

/** A visit with the parts of a frame, as in `MatchLoop`. */
export interface PlayedVisit extends WorldVisit {
  step(dt: number): void;
  net(dt: number): void;
  check(): void;
  unseen?(): void;
}

interface WorldPageProps<Visit> {
  connection: WorldConnection<Visit>;
  /** Shown until the world can be played. */
  cover: ReactNode;
  /** Shown over the cover until the world is joined. */
  whileJoining?: ReactNode;
  /** Shown over the match. `steady` is true once the cover has gone. */
  children(visit: Visit, steady: boolean): ReactNode;
}

/** The page of a shared world: a cover while it is joined, then its picture, its music and its frames. */
export function WorldPage<Visit extends PlayedVisit>({
  connection: { visit, status },
  cover,
  whileJoining,
  children,
}: WorldPageProps<Visit>): ReactNode {
  const canvas = useRef<HTMLCanvasElement>(null);
  const renderer = useMatchRenderer();
  return (
    <MatchPage canvas={canvas} renderer={renderer}>
      {visit && (status === "playing" || status === "offline") ? (
        <WorldMatch {...{ visit, canvas, renderer, cover }}>{(steady) => children(visit, steady)}</WorldMatch>
      ) : (
        <>
          {cover}
          {whileJoining}
        </>
      )}
    </MatchPage>
  );
}

interface WorldMatchProps {
  visit: PlayedVisit;
  canvas: RefObject<HTMLCanvasElement | null>;
  renderer: MatchRenderer;
  cover: ReactNode;
  children(steady: boolean): ReactNode;
}

/** The cover stays until frames come evenly. The match waits for that, so that nobody walks unseen. */
function WorldMatch({ visit, canvas, renderer, cover, children }: WorldMatchProps): ReactNode {
  const [steady, setSteady] = useState(false);
  useWorldMusic(visit.session.game.world.id);

  useEffect(() => {
    if (!canvas.current) return;
    const match = visit.session.game;
    let runs = false;
    return startMatchLoop({
      canvas: canvas.current,
      match,
      renderer,
      step(dt, isSteady) {
        if (!isSteady) return stepEffects(match, dt);
        if (!runs) setSteady(true);
        runs = true;
        visit.step(dt);
      },
      net: (dt) => visit.net(runs ? dt : 0),
      check: () => visit.check(),
      unseen: () => visit.unseen?.(),
    });
  }, [visit, canvas, renderer]);

  return (
    <>
      {children(steady)}
      {!steady && cover}
      {!steady && renderer.use3d && <ResultsPrewarm />}
    </>
  );
}
