import { useNavigate } from "@tanstack/react-router";
import { useEffect, useRef } from "react";
import { waitAtMost } from "../../core/patience";
import { useLeaveGuard } from "../../shell/back/useLeaveGuard";

/** A silent server keeps nobody from leaving; the calls go on behind the menu. */
const LEAVE_PATIENCE_MS = 5000;

export interface WorldExits {
  leave(): void;
  /** The phone's back button asks the same. */
  askToLeave(): void;
}

/** The ways out of a shared world, to the page `home`. `signOff` ends the stay on the server, and never fails. */
export function useWorldExits(home: string, signOff: () => Promise<unknown>): WorldExits {
  const navigate = useNavigate();
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  async function leave(): Promise<void> {
    await waitAtMost(LEAVE_PATIENCE_MS, signOff());
    // The player may have gone another way meanwhile.
    if (isOpen.current) await navigate({ to: home, replace: true });
  }
  return { leave, askToLeave: useLeaveGuard({ onLeave: leave }) };
}
