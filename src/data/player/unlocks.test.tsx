// @vitest-environment jsdom
import { act } from "react";
import { createRoot } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type BackendStandIn, useBackendStandIn } from "./backendStandIn";
import { type UnlockState, useUnlocks } from "./unlocks";

let backend: BackendStandIn;
/**
 * The state each probe rendered last, by its name.
 */
const shown: Record<string, UnlockState> = {};
const root = createRoot(document.createElement("div"));

function Probe({ name, account }: { name: string; account: string | null }) {
  shown[name] = useUnlocks(account);
  return null;
}

/**
 * Keys go by position, so a probe stays mounted when its account changes, and the hook itself must
 * switch over.
 */
const show = (...accounts: (string | null)[]) =>
  act(async () =>
    root.render(accounts.map((account, i) => <Probe key={String(i)} name={`p${i}`} account={account} />)),
  );

beforeEach(() => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  backend = useBackendStandIn();
  backend.rows.set("ana", { id: "ana", unlocked_worlds: ["candy"], campaign_unlocks: null });
  backend.rows.set("ben", { id: "ben", unlocked_worlds: null, campaign_unlocks: ["s5"] });
});

afterEach(() => vi.unstubAllGlobals());

test("screens share one channel an account, and never see another account's worlds", async () => {
  await show("ana", "ana");
  expect(shown.p1).toMatchObject({ worlds: ["candy"], levels: [], loaded: true });
  // Two probes follow one account, yet the counter at the end of the name has reached only 1.
  expect([...backend.channels]).toEqual(["profile-unlocks-ana-1"]);

  await act(async () => backend.change("ana", { campaign_unlocks: ["j1"] }));
  expect(shown.p0).toMatchObject({ worlds: ["candy"], levels: ["j1"] });

  // A failed read keeps the lists that were there instead of emptying them.
  backend.failure = new Error("no connection");
  await act(async () => shown.p0.refresh());
  expect(shown.p0).toMatchObject({ worlds: ["candy"], levels: ["j1"] });
  backend.failure = null;

  // This function belongs to the store made for `ana`. Called after the switch, it fills that
  // store, which no probe reads any more, so the worlds of `ana` cannot appear under `ben`.
  const late = shown.p0.refresh;
  await show("ben");
  await act(async () => late());
  expect(shown.p0).toMatchObject({ worlds: [], levels: ["s5"], loaded: true });
  // The last listener of `ana` has left, which closed that channel; the new one takes the next
  // number.
  expect([...backend.channels]).toEqual(["profile-unlocks-ben-2"]);

  // Without an account there is a fresh store, no read and no channel, so `loaded` stays false.
  await show(null);
  expect(shown.p0).toMatchObject({ worlds: [], levels: [], loaded: false });
  expect(backend.channels.size).toBe(0);
});
