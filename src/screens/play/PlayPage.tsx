import { useNavigate, useSearch } from "@tanstack/react-router";
import { type ReactNode, useRef, useState } from "react";
import { useMatchRenderer } from "../../shell/matchRenderer";
import { playSearch } from "../../shell/routeSearch";
import { useWorldMusic } from "../useWorldMusic";
import { playKind, playSessionKey } from "./kinds";
import { PlayMatch } from "./PlayMatch";
import styles from "./PlayPage.module.css";
import type { CardActions, PlayKind } from "./state";

/** What is on: the address's match, or what the player has started from a card since. */
interface Round {
  /** Session key of the address. */
  key: string;
  kind: PlayKind;
  /** Matches started from a card at this address. */
  restarts: number;
}

/** Campaign levels, ONE CHANCE maps and quick games. A new address changes the match and keeps the page. */
function PlayPage(): ReactNode {
  const search = playSearch(useSearch({ strict: false }));
  const navigate = useNavigate();
  const canvas = useRef<HTMLCanvasElement>(null);
  const renderer = useMatchRenderer();

  const key = playSessionKey(search);
  const [round, setRound] = useState<Round>(() => ({ key, kind: playKind(search), restarts: 0 }));
  if (round.key !== key) setRound({ key, kind: playKind(search), restarts: 0 });
  const { kind, restarts } = round;

  useWorldMusic(kind.worldId);

  const going = useRef(false);
  const restart = (next: PlayKind): void => setRound({ key, kind: next, restarts: restarts + 1 });
  const actions: CardActions = {
    again() {
      kind.giveUp?.();
      restart(kind.again());
    },
    async play(next) {
      if (going.current) return;
      // After a lost run the address may name the next map already.
      if (playSessionKey(next) === key) {
        restart(playKind(next));
        return;
      }
      going.current = true;
      await navigate({ to: "/play", search: next }).catch((error) =>
        console.error("[play] next map navigation failed", error),
      );
      going.current = false;
    },
    leave() {
      kind.giveUp?.();
      navigate({ to: kind.home });
    },
  };

  return (
    <main className={styles.page}>
      <canvas ref={canvas} hidden={renderer.use3d} />
      {renderer.use3d && <canvas ref={renderer.gl3dRef} className={styles.gpu} />}
      <PlayMatch
        key={`${key} ${restarts}`}
        {...{ kind, canvas, renderer, actions }}
        restarted={restarts > 0}
      />
    </main>
  );
}

export { PlayPage as component };
