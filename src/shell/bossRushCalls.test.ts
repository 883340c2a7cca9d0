// @vitest-environment jsdom
import { expect, test, vi } from "vitest";
import { accountStore, startAccount } from "../data/player/account";
import { useBackendStandIn } from "../data/player/backendStandIn";
import { listBossRushRuns } from "./bossRushCalls";

test("an ended run that has just paid shows in the player's figures, and not in the list", async () => {
  const backend = useBackendStandIn();
  const row = { id: "ana", character_id: "", campaign_stars: {}, powerup_levels: {}, coins: 250 };
  backend.rows.set("ana", row);
  startAccount();
  backend.signIn("ana");
  const coins = () => accountStore.get().profile?.coins;
  // The first load has to be over before the payment, or it could bring the 350 by itself.
  await vi.waitFor(() => expect(coins()).toBe(250));

  // Pays while it answers, so the new sum exists only once the list has been asked for.
  backend.procedures.boss_rush_list_runs = () => {
    backend.rows.set("ana", { ...row, coins: 350 });
    return [
      { id: "open", state: "LOCKED" },
      { id: "over", state: "ENDED" },
    ];
  };
  expect(await listBossRushRuns()).toEqual([{ id: "open", state: "LOCKED" }]);
  // The list doesn't wait for the profile's refresh, so the coins may follow later.
  await vi.waitFor(() => expect(coins()).toBe(350));
});
