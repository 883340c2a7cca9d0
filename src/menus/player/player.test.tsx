// @vitest-environment jsdom
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { createMemoryHistory } from "@tanstack/react-router";
import { act } from "react";
import { createRoot } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Refusal } from "../../core/rpc";
import { accountStore, startAccount, updateProfile } from "../../data/player/account";
import { useBackendStandIn } from "../../data/player/backendStandIn";
import { defaultSave, deviceOwner, loadSave } from "../../data/player/save";
import { readPendingInvite } from "../../shell/accounts/pendingInvite";
import { followAddress } from "../../shell/whereabouts";
import { deleteMyAccount, signOutAndRestart } from "./accountExit";
import { InviteDialog } from "./InviteDialog";
import { OutfitPresetsPanel } from "./OutfitPresetsPanel";
import { wearPreset } from "./outfitPresets";
import { watchForInvite } from "./ReferralClaimer";
import { ShareAppDialog } from "./ShareAppDialog";

// Fake timers let the tests step through pauses with advanceTimersByTimeAsync instead of waiting.
// Storage is emptied because the save, its owner and a pending invite would otherwise pass from
// one test to the next.
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, "warn").mockReturnValue();
  localStorage.clear();
});

// Stubbed globals such as location, navigator and fetch must go back, or the next test would run
// against them.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// A granted reward and an unknown code both settle the matter: one call over four sign-ins, and
// the kept code is gone. "Account not ready" also ends the calls but leaves the code in place.
// Null stands for a call that fails; it is repeated, 6 calls in all, and the code is still kept.
test.each([
  { answer: "Invite reward granted", calls: 1, kept: null },
  { answer: "Invite code not found", calls: 1, kept: null },
  { answer: "Account not ready", calls: 1, kept: "ABCD12" },
  { answer: null, calls: 6, kept: "ABCD12" },
])("the invite that led here, answered with $answer", async ({ answer, calls, kept }) => {
  const server = useBackendStandIn();
  server.procedures.claim_invite = () => (answer ? { reason: answer } : Promise.reject(new Error("offline")));
  // The address has the code in lower case, while the call and the kept invite are expected in
  // capitals.
  history.replaceState(null, "", "/?ref=abcd12");
  const stop = watchForInvite();
  for (let round = 0; round < 2; round++) {
    // The same account signs in twice with no time in between, so a repeated sign-in event must
    // not add calls to the expected count.
    server.signIn("ana");
    server.signIn("ana");
    await vi.advanceTimersByTimeAsync(10_000);
  }
  stop();
  // Comparing with a filled array checks the number of calls and the code sent in each of them at
  // once.
  expect(server.paramsOf("claim_invite")).toEqual(Array(calls).fill({ p_code: "ABCD12" }));
  expect(readPendingInvite()).toBe(kept);
});

test("an empty answer about the player's own invite is asked for again", async () => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(null);
  // The first request takes null and the second takes the invite, so the code can show up only if
  // the dialog asks again within the 3000 ms below.
  const answers = [null, { code: "K7PQ2MXA", invitedCount: 3, coinsEarned: 1500 }];
  useBackendStandIn().procedures.get_my_invite = () => answers.shift();
  const root = createRoot(document.createElement("div"));
  await act(async () => root.render(<InviteDialog signedIn isKid onClose={() => {}} />));
  await act(() => vi.advanceTimersByTimeAsync(3000));
  // The root's own div is never attached to the document, so the dialog has to render into the
  // body to be found here.
  expect(document.body.textContent).toContain("K7PQ2MXA");
  act(() => root.unmount());
});

test("a deletion counts only when the server says so; then nothing brings the account back", async () => {
  const server = useBackendStandIn();
  server.rows.set("ana", { id: "ana", username: "Ana", owned_hats: ["crown"] });
  startAccount();
  server.signIn("ana");
  // With fake timers on, waitFor moves the clock itself between its checks. The profile must be
  // there first, since the deletion below is about a loaded account.
  await vi.waitFor(() => expect(accountStore.get().profile).not.toBeNull());

  // An answer without a deleted flag is no confirmation: the call must reject and the local save
  // must keep its crown.
  server.procedures.delete_my_account = () => ({});
  await expect(deleteMyAccount()).rejects.toThrow();
  expect(loadSave().owned.hats).toContain("crown");

  // The first attempt gets no answer and the second is confirmed. The deletion therefore resolves
  // only after a repeat, which the 4000 ms leave time for.
  const answers = [Promise.reject(new Error("no answer")), { deleted: true }];
  server.procedures.delete_my_account = () => answers.shift();
  const deleted = deleteMyAccount();
  await vi.advanceTimersByTimeAsync(4000);
  await deleted;
  // Calls are counted from here. A changed row, another sign-in, a window that regains focus and a
  // profile edit are all ways for the account to return; none may reach the server, refill the
  // save or leave a channel open.
  const before = server.calls.length;
  server.change("ana", { coins: 5 });
  server.signIn("ana");
  window.dispatchEvent(new Event("focus"));
  await updateProfile({ equipped_hat: "crown" });
  await vi.advanceTimersByTimeAsync(1000);
  expect([loadSave(), deviceOwner()]).toEqual([defaultSave(), null]);
  expect([server.calls.slice(before), server.channels.size]).toEqual([[], 0]);

  // With the line back, the page may find the account gone before it repeats the call.
  server.rows.set("ben", { id: "ben", username: "Ben" });
  // Another account must still be able to sign in on the same page after a deletion.
  server.signIn("ben");
  await vi.waitFor(() => expect(deviceOwner()).toBe("ben"));
  // The first call deletes the row but loses its answer, and a repeat without an account is
  // refused. The pending deletion must still resolve, because the account is in fact gone.
  server.procedures.delete_my_account = (_params, account) => {
    if (!account) throw new Refusal("not authenticated");
    server.rows.delete(account);
    server.userFault = "user_not_found";
    throw new Error("no answer");
  };
  const lost = deleteMyAccount();
  await vi.advanceTimersByTimeAsync(1000);
  server.reconnect();
  await vi.advanceTimersByTimeAsync(4000);
  await lost;
  expect(deviceOwner()).toBeNull();
});

// A query on the start page still counts as being there, so the page reloads; someone who has
// moved on to /play is not interrupted.
test.each([
  { address: "/?hint=1", reloads: 1 },
  { address: "/play", reloads: 0 },
])("who signs out and is at $address by then", async ({ address, reloads }) => {
  useBackendStandIn();
  const reload = vi.fn();
  // jsdom does not let reload be replaced on its own location, so the whole object is swapped for
  // one with a spy.
  vi.stubGlobal("location", { href: "https://example.org/", reload });
  vi.stubGlobal("fetch", async () => new Response());
  const way = createMemoryHistory();
  const unfollow = followAddress(way);
  // Not awaited yet: the address has to change while the restart is still under way.
  const restarts = signOutAndRestart();
  way.push(address);
  await vi.advanceTimersByTimeAsync(5000);
  expect(await restarts).toBe(reloads > 0);
  expect(reload).toHaveBeenCalledTimes(reloads);
  unfollow();
});

// Only a write that resolves changes the label. When it rejects, or there is no clipboard at all,
// the label stays and the link is left selected for copying by hand.
test.each([
  { clipboard: { writeText: async () => {} }, label: "Copied!", selected: "" },
  { clipboard: { writeText: () => Promise.reject() }, label: "Copy link", selected: location.origin },
  { clipboard: undefined, label: "Copy link", selected: location.origin },
])("a link is called copied only when it is, and else left selected: %#", async (expected) => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.stubGlobal("navigator", { clipboard: expected.clipboard });
  const root = createRoot(document.createElement("div"));
  act(() => root.render(<ShareAppDialog onClose={() => {}} />));
  const action = document.querySelectorAll("button")[1];
  await act(async () => action.click());
  expect([action.textContent, String(getSelection())]).toEqual([expected.label, expected.selected]);
  act(() => root.unmount());
});

// "custom:#12ab34" is taken apart into the id "custom" and its shade. A plain id such as "ocean"
// leaves the save's custom shade alone.
test.each([
  { color: "custom:#12ab34", worn: "custom", customColor: "#12ab34" },
  { color: "ocean", worn: "ocean", customColor: defaultSave().customColor },
])("an old preset in $color is put on", ({ color, worn, customColor }) => {
  // The print background starts out filled so that the expected null proves it was cleared.
  const save = { ...defaultSave(), shirtPrintBg: "#ffffff" };
  // The character "minibot" in a preset has to come out as "robo".
  const preset = { ...defaultSave(), ...save.equipped, slot: 1, character: "minibot", color };
  expect(wearPreset(save, preset)).toMatchObject({
    equipped: { character: "robo", color: worn },
    customColor,
    shirtPrintBg: null,
  });
});

// The panel's setSave is the write under test: when it rejects, the error's own message must show
// in place of the success line.
test.each([
  { write: async () => {}, told: "The look from slot 1 is on." },
  { write: () => Promise.reject(new Error("The hat is gone")), told: "The hat is gone" },
])("a kept look is called on only when the account wears it: $told", async ({ write, told }) => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(null);
  const server = useBackendStandIn();
  const preset = { ...defaultSave(), ...defaultSave().equipped, slot: 1 };
  server.procedures.get_my_outfit_presets = () => [preset];
  server.procedures.load_my_outfit_preset = () => preset;
  const page = document.createElement("div");
  const root = createRoot(page);
  await act(async () =>
    root.render(
      <QueryClientProvider client={new QueryClient()}>
        <OutfitPresetsPanel uid="ana" save={defaultSave()} setSave={write} />
      </QueryClientProvider>,
    ),
  );
  // The query hands its result to the page through a timer, so the clock has to move before the
  // slot's buttons are ready.
  await act(() => vi.advanceTimersByTimeAsync(10));
  // Picks the first enabled button at an odd position, counted from zero among the page's buttons.
  await act(async () =>
    [...page.querySelectorAll("button")].find(({ disabled }, i) => i % 2 && !disabled)!.click(),
  );
  // Invisible direction marks around inserted values would break up the sentence, so they are
  // removed before comparing.
  expect(page.textContent!.replace(/[\u2066-\u2069]/g, "")).toContain(told);
  act(() => root.unmount());
});
