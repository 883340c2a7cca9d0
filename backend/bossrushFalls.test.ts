/*
 * Follows one run with two players on a backend of its own and checks that a fall counts only in
 * the stage where it happened, and that only a fallen last player can end the run.
 */
import { expect, it } from "vitest";
import type { BossRushRunSummary, RunMember } from "../src/shell/bossRushCalls";
import { startBackend } from "./testing";

it("takes no fall into the next stage, and no run from somebody who is up again", async () => {
  const backend = await startBackend("bossrush");
  const [ana, ben] = [await backend.player("Ana"), await backend.player("Ben")];
  const { id: p_run_id } = await ana.call<BossRushRunSummary>("boss_rush_create_run");
  await ben.call("boss_rush_join_run", { p_run_id });
  await backend.sql("update private.boss_runs set stage_started_at = now() - interval '10 s'");
  await ana.call("boss_rush_complete_stage", { p_run_id, p_stage: 1 });

  const isDown = async () => {
    const { members } = await ben.call<{ members: RunMember[] }>("boss_rush_reconnect", { p_run_id });
    return members.at(-1)?.downed;
  };
  // The run has moved on to stage 2, so this report for stage 1 changes nothing.
  await ben.call("boss_rush_report_downed", { p_run_id, p_stage: 1 });
  expect(await isDown()).toBe(false);
  await ana.call("boss_rush_leave_run", { p_run_id });
  // Ben is up, so the run goes on. If it had ended, `isDown` would throw instead of answering.
  await ben.call("boss_rush_fail_run", { p_run_id });
  expect(await isDown()).toBe(false);

  await ben.call("boss_rush_report_downed", { p_run_id, p_stage: 2 });
  expect(await isDown()).toBe(true);
  await ben.call("boss_rush_fail_run", { p_run_id });
  await expect(isDown()).rejects.toThrow("over");
  await backend.close();
});
