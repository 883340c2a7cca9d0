/** How a run ends for the player. */
import { addMyPassMatch } from "../../data/player/colorPass";
import { type Run, type RunView, show } from "./state";

/** The run fails when a player has lain there for so long with nobody left to help. */
const FAIL_AFTER_MS = 5000;

/** The first end stands. */
export function endRun(run: Run, end: NonNullable<RunView["end"]>): void {
  if (run.view.get().end) return;
  show(run, { end, countIn: null });
  watchForFailure(run);
  if (end === "failed") addMyPassMatch(false);
}

/** After every change of who is down or there. */
export function watchForFailure(run: Run): void {
  const { fall, end } = run.view.get();
  const helped = run.members.some(
    ({ userId, present, downed }) => userId !== run.userId && present && !downed,
  );
  if (fall && !helped && !end) {
    run.failTimer ??= setTimeout(() => {
      run.failTimer = null;
      run.onHelpless();
    }, FAIL_AFTER_MS);
  } else if (run.failTimer !== null) {
    clearTimeout(run.failTimer);
    run.failTimer = null;
  }
}
