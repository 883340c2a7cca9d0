// @vitest-environment jsdom
import { afterEach, expect, test, vi } from "vitest";
import { backend } from "../../core/backend";
import { accountStore, startAccount } from "../../data/player/account";
import { loadSave, storeSave } from "../../data/player/save";
import { signOutAccount } from "./signOut";

const ROW = { id: "ana", username: "Ana", character_id: "pip", level: 1, xp: 0, coins: 250 };
const SESSION = { access_token: "a", refresh_token: "r", expires_in: 3600, user: { id: "ana" } };

/**
 * State of the pretend connection, read at the start of each fetch, so changing it affects later
 * requests only.
 */
let line: "up" | "down" | "silent" = "up";
const heard: string[] = [];

vi.stubGlobal("WebSocket", class {});
vi.stubGlobal("fetch", async (address: string, { body }: RequestInit) => {
  if (line === "down") throw new TypeError("Failed to fetch");
  // A promise that never settles: only a time limit in the caller gets past it.
  if (line === "silent") return new Promise(() => {});
  if (address.includes("sync_my")) heard.push(JSON.stringify(JSON.parse(String(body)).p_campaign_stars));
  if (address.includes("logout")) heard.push("goodbye");
  return Response.json(address.includes("token") ? SESSION : address.includes("profiles") ? ROW : null);
});

afterEach(() => {
  // Fake timers must not reach the next case, which needs real ones for `waitFor` and its short
  // pause.
  vi.useRealTimers();
  localStorage.clear();
  heard.length = 0;
});

test.each([
  ["in reach hears of lost stars first", "up", ['{"s1":3}', "goodbye"]],
  ["that is silent holds nobody for more than three seconds", "silent", []],
] as const)("a server %s", async (_what, then, expected) => {
  line = "up";
  startAccount();
  await backend().auth.signInWithPassword({ email: "ana@mail.example", password: "let me in" });
  await vi.waitFor(() => expect(accountStore.get().profile).not.toBeNull());
  // Waits for the sync after signing in, still without stars, so that it can't land in `heard`
  // after the list is emptied.
  await vi.waitFor(() => expect(heard).toContain("{}"));
  heard.length = 0;

  // With the line down the stars are saved here but can't be delivered, which leaves them for
  // `signOutAccount` to send.
  line = "down";
  const save = loadSave();
  storeSave({ ...save, campaign: { ...save.campaign, stars: { s1: 3 } } });
  // Lets the failing delivery run its course before the line changes; this needs real timers, so
  // the fake ones start later.
  await new Promise((settled) => setTimeout(settled, 5));
  line = then;
  vi.useFakeTimers();
  const signedOut = signOutAccount();
  // Three seconds are 2000 ms for the delivery plus at most one more for `endSession`.
  await vi.advanceTimersByTimeAsync(3000);
  await signedOut;
  expect([accountStore.get().user, localStorage.getItem("quillmoor.auth"), heard]).toEqual([
    null,
    null,
    expected,
  ]);
});
