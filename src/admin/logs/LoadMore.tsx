/*
 * Draws a button that hands the given loader, not yet called, to `whileBusy`, and shows the desk's
 * busy state while any of its work runs.
 */
import type { ReactNode } from "react";
import { useStore } from "../../core/store";
import { Button } from "../../shell/kit/Button";
import { type Desk, isBusy, whileBusy } from "../desk/desk";

export function LoadMore({ desk, load }: { desk: Desk; load(): Promise<void> }): ReactNode {
  const busy = isBusy(useStore(desk));
  return (
    <Button kind="plain" size="small" busy={busy} onClick={() => whileBusy(desk, load)}>
      LOAD MORE
    </Button>
  );
}
