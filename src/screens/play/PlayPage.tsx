import { useRouter, useSearch } from "@tanstack/react-router";
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { useMatchRenderer } from "../../shell/matchRenderer";
import { type PlaySearch, playSearch } from "../../shell/routeSearch";
import { isAt } from "../../shell/whereabouts";
import { MatchPage } from "../MatchPage";
import { useWorldMusic } from "../useWorldMusic";
import { playKind, playSessionKey } from "./kinds";
import { PlayMatch } from "./PlayMatch";
import type { CardActions, PlayKind } from "./state";

/** The match on this page: the address's own, or one that the player has started from a card since. */
interface Showing {
  /** Session key of the address. */
  key: string;
  /** Session key of an address that the page sets for the running match: it starts no new one. */
  renamedTo?: string;
  kind: PlayKind;
  /** Counts the matches of this page. */
  serial: number;
  restarted: boolean;
}

/** Levels, ONE CHANCE maps, quick games and rooms' rounds. A new address changes the match, not the page. */
function PlayPage(): ReactNode {
  const search = playSearch(useSearch({ strict: false }));
  const { navigate, history } = useRouter();
  const canvas = useRef<HTMLCanvasElement>(null);
  const renderer = useMatchRenderer();

  const key = playSessionKey(search);
  const ofAddress = (serial: number): Showing => ({ key, kind: playKind(search), serial, restarted: false });
  const [showing, setShowing] = useState(() => ofAddress(0));
  const { kind, serial, restarted } = showing;
  if (showing.key !== key) {
    setShowing(showing.renamedTo === key ? { key, kind, serial, restarted } : ofAddress(serial + 1));
  }

  useWorldMusic(kind.worldId);

  // Runs whichever way the player leaves. In development React also runs it once after the first render, when the
  // address hasn't changed.
  const close = useEffectEvent(() => history.location.pathname !== "/play" && kind.giveUp?.());
  useEffect(() => () => void close(), []);

  function rename(address: PlaySearch): void {
    const renamedTo = playSessionKey(address);
    if (renamedTo === key) return;
    setShowing((now) => ({ ...now, renamedTo }));
    navigate({ to: "/play", search: address, replace: true });
  }
  const spendAddress = (): void => kind.restartAddress && rename(kind.restartAddress);

  const going = useRef(false);
  const replace = kind.fleeting;
  const actions: CardActions = {
    again() {
      kind.giveUp?.();
      setShowing({ ...showing, kind: kind.again?.() ?? kind, serial: serial + 1, restarted: true });
      spendAddress();
    },
    async play(next) {
      // The room's next round may begin just as the player leaves.
      if (!isAt("/play")) return;
      const following = kind.next?.();
      if (following) {
        setShowing({ ...showing, kind: following, serial: serial + 1, restarted: false });
        rename(next);
        return;
      }
      if (going.current) return;
      going.current = true;
      await navigate({ to: "/play", search: next, replace }).catch((error) =>
        console.error("[play] next map navigation failed", error),
      );
      going.current = false;
    },
    leave: () => navigate({ to: kind.home, replace }),
  };

  return (
    <MatchPage canvas={canvas} renderer={renderer}>
      <PlayMatch key={serial} {...{ kind, canvas, renderer, actions, restarted }} onFall={spendAddress} />
    </MatchPage>
  );
}

export { PlayPage as component };
