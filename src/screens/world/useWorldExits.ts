import { useNavigate } from "@tanstack/react-router";
import { waitAtMost } from "../../core/patience";
import { useLeaveGuard } from "../../shell/back/useLeaveGuard";
import { stayHere } from "../../shell/whereabouts";

/** Leaving waits no longer than this for a silent server. The calls go on behind the menu. */
const LEAVE_PATIENCE_MS = 5000;

export interface WorldExits {
  leave(): void;
  /** Asks first, like the phone's back button. */
  askToLeave(): void;
}

/** The ways out of a shared world, to the page `home`. `signOff` tells the server and must never fail. */
export function useWorldExits(home: string, signOff: () => Promise<unknown>): WorldExits {
  const navigate = useNavigate();
  async function leave(): Promise<void> {
    const isHere = stayHere();
    await waitAtMost(LEAVE_PATIENCE_MS, signOff());
    if (isHere()) await navigate({ to: home, replace: true });
  }
  return { leave, askToLeave: useLeaveGuard({ onLeave: leave }) };
}
