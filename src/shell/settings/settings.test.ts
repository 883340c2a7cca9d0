// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";

const AUDIO = "quillmoor.audio.v1";
const RESET = "quillmoor.audio.reset";
const CONTROLLER = "quillmoor.controller.v1";

// The settings modules keep their state while loaded. With storage emptied and the modules
// forgotten, each test can fill storage first and then import them to have it read anew.
beforeEach(() => {
  localStorage.clear();
  vi.resetModules();
});

const SOUND = { muted: false, master: 1, music: 1, sfx: 0.4 };

// The first three hold no settings object, so every value is the default. In the fourth, 1.7 is
// cut to 1 and -2 to 0, while null is no number and gives 0.4. In the last, the strings "0.5" and
// "true" aren't converted: the volume falls back to 1 and the sound stays on.
test.each([
  ["{ broken", SOUND],
  ["null", SOUND],
  ['"loud"', SOUND],
  ['{"master":1.7,"music":-2,"sfx":null}', { ...SOUND, music: 0 }],
  ['{"master":"0.5","muted":"true","sfx":0.2}', { ...SOUND, sfx: 0.2 }],
])("stored sound settings %s", async (stored, expected) => {
  // Without this mark the first read would put the defaults in place of the stored volumes, and
  // the parser's work wouldn't show.
  localStorage.setItem(RESET, "2026-10-24");
  localStorage.setItem(AUDIO, stored);
  const { getAudioSettings } = await import("./audio");
  expect(getAudioSettings()).toEqual(expected);
});

test("old volumes go back to the defaults once", async () => {
  localStorage.setItem(AUDIO, '{"muted":true,"master":0.1,"music":0.1,"sfx":1}');
  const first = await import("./audio");
  expect(first.getAudioSettings()).toEqual({ ...SOUND, muted: true });
  first.setAudioSettings({ master: 0.3 });
  // Acts as a new page load: the module starts over, but storage now holds the mark, so 0.3
  // survives.
  vi.resetModules();
  const second = await import("./audio");
  expect(second.getAudioSettings()).toEqual({ ...SOUND, muted: true, master: 0.3 });
});

test("a damaged or impossible controller setting changes nothing else", async () => {
  localStorage.setItem(CONTROLLER, '{"dashSide":"left","dashSize":"huge","minimapSize":7}');
  const { getControllerSettings, setControllerSettings } = await import("./controller");
  expect(getControllerSettings()).toEqual({ dashSide: "left", dashSize: "current", minimapSize: "current" });
  // What a change lacks or gets wrong comes from the current settings, not from the defaults:
  // `dashSide` stays "left" though its default is "right".
  setControllerSettings({ dashSize: "large", minimapSize: "huge" as never });
  expect({ ...document.documentElement.dataset }).toEqual({
    dashSide: "left",
    dashSize: "large",
    minimapSize: "current",
  });
});

// ---------------------------------------------------------------- the account's copy

/** Stands for the server: each account's row, what was written, and answers that can be held back. */
async function useServer(rows: Record<string, object | null>, userId: string | null = "ann") {
  const written: object[] = [];
  const server = { fails: false, answer: Promise.resolve() };
  const { setBackendClient } = await import("../../core/backend");
  setBackendClient({
    auth: { getSession: async () => ({ data: { session: userId ? { user: { id: userId } } : null } }) },
    from: () => ({
      select: () => ({
        eq: (_: string, id: string) => ({
          maybeSingle: async () => {
            await server.answer;
            return { data: rows[id] ?? null };
          },
        }),
      }),
      update: (row: object) => ({
        eq: async () => {
          // A failed write is recorded too, so `written` counts attempts.
          written.push(row);
          return { error: server.fails ? new Error("down") : null };
        },
      }),
    }),
  } as never);
  // The spy has to be in place before `accountSettings` loads, because the listener registered
  // during that import is what the tests call as `account`.
  const account = await import("../../data/player/account");
  const listen = vi.spyOn(account, "setAccountListener");
  await import("./accountSettings");
  const audio = await import("./audio");
  return { server, written, account: listen.mock.lastCall![0], audio };
}

test("the account's copy replaces the device's once, and is not written back", async () => {
  vi.useFakeTimers();
  const { account, audio, written } = await useServer({
    ann: { dash_side: "left", audio_master: null, audio_sfx: 0.9 },
  });
  // Changes the device alone and queues no write. The account's null for this volume then gives
  // the default 1, not this 0.3.
  audio.applyAudioSettings({ master: 0.3 });
  await account.pull("ann");
  expect(audio.getAudioSettings()).toEqual({ ...SOUND, sfx: 0.9 });
  expect(document.documentElement.dataset.dashSide).toBe("left");

  // The account already holds 0.9, so the queued push finds nothing to write.
  audio.setAudioSettings({ sfx: 0.9 });
  await vi.advanceTimersByTimeAsync(500);
  expect(written).toEqual([]);

  // The row still says 0.9. A second pull for the same account must not undo what the player has
  // changed since.
  audio.setAudioSettings({ sfx: 0.1 });
  await account.pull("ann");
  expect(audio.getAudioSettings().sfx).toBe(0.1);
});

test("a burst of changes is written once, and again after a failure", async () => {
  vi.useFakeTimers();
  const { audio, server, written } = await useServer({});
  server.fails = true;
  for (const master of [0.1, 0.2, 0.3]) audio.setAudioSettings({ master });
  await vi.advanceTimersByTimeAsync(500);
  expect(written).toEqual([expect.objectContaining({ audio_master: 0.3, dash_side: "right" })]);
  server.fails = false;
  // The first round sends 0.3 again because the failed write didn't count as saved. The second
  // finds it saved and sends nothing, which makes two writes with the failed one.
  for (let i = 0; i < 2; i++) {
    audio.setAudioSettings({ master: 0.3 });
    await vi.advanceTimersByTimeAsync(500);
  }
  expect(written).toHaveLength(2);
});

test("signed out, changes stay on the device", async () => {
  vi.useFakeTimers();
  const { audio, written } = await useServer({}, null);
  audio.setAudioSettings({ master: 0.3 });
  await vi.advanceTimersByTimeAsync(500);
  expect(written).toEqual([]);
});

test("an answer that comes after the sign-out is dropped", async () => {
  const { account, audio, server } = await useServer({ ann: { audio_master: 0.5 } });
  let arrive = (): void => {};
  // The promise runs its function at once, so `arrive` is set before the pull begins to wait for
  // it.
  server.answer = new Promise((resolve) => (arrive = resolve));
  const pulled = account.pull("ann");
  account.reset();
  arrive();
  await pulled;
  expect(audio.getAudioSettings().master).toBe(1);
});
