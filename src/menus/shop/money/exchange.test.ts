// @vitest-environment jsdom
import { beforeAll, expect, test, vi } from "vitest";
import { accountStore, startAccount } from "../../../data/player/account";
import { type BackendStandIn, useBackendStandIn } from "../../../data/player/backendStandIn";
import { exchangeDiamonds } from "./exchange";
import { walletOf } from "./wallet";

let server: BackendStandIn;
beforeAll(() => {
  server = useBackendStandIn();
  startAccount();
});

const lists = { owned_characters: [], owned_hats: [], owned_shirts: [], owned_glasses: [] };

// For "ana" the row shows no change, so the second call repeats the first id and moves nothing.
// For "ben" 200 diamonds are at most 300 - 100, so a new id is used and a second bundle moves: 880
// + 5000 = 5880.
test.each([
  { uid: "ana", since: "does not show it: it is not paid twice", left: { diamonds: 200, coins: 5000 } },
  // A hat was bought from the coins.
  {
    uid: "ben",
    since: "shows it: the next one is new",
    row: { diamonds: 200, coins: 880 },
    left: { diamonds: 100, coins: 5880 },
  },
])("an exchange went through, its answer was lost, and the row $since", async ({ uid, row, left }) => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockReturnValue();
  server.rows.set(uid, { id: uid, username: uid, diamonds: 300, coins: 0, ...lists });
  // Request ids already charged; a repeated id gets an answer but moves no money.
  const paid = new Set<unknown>();
  server.procedures.exchange_my_diamonds = ({ p_request_id }) => {
    const { diamonds, coins, ...rest } = server.rows.get(uid) as { diamonds: number; coins: number };
    const moves = paid.has(p_request_id) ? 0 : 1;
    paid.add(p_request_id);
    const money = { diamonds: diamonds - 100 * moves, coins: coins + 5000 * moves };
    server.rows.set(uid, { ...rest, ...money });
    // Thrown after the row is written, which makes it a lost answer and not a refused exchange.
    if (server.failure) throw server.failure;
    return { ok: true, ...money };
  };
  server.signIn(uid);
  // The exchange notes the balances held when it starts, so the profile has to arrive first.
  await vi.waitFor(() => expect(accountStore.get().profile?.id).toBe(uid));

  server.failure = new Error("Failed to fetch");
  const lost = exchangeDiamonds(uid);
  await vi.runAllTimersAsync();
  expect((await lost).ok).toBe(false);
  server.failure = null;
  if (row) server.change(uid, row);

  expect((await exchangeDiamonds(uid)).ok).toBe(true);
  expect(walletOf(uid)).toMatchObject(left);
});
