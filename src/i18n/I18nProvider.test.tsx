// @vitest-environment jsdom
import type { SupabaseClient } from "@supabase/supabase-js";
import { act } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { setBackendClient } from "../core/backend";
import { type I18n, I18nProvider, useI18n } from "./I18nProvider";
import { LANGUAGE_KEY, type LanguageId } from "./languages";
import { addLanguage } from "./translate";

/** Downloads that the test ends; the others are there at once. */
const slow = new Map<LanguageId, Promise<void>>();

// Stands in for the downloads. vi.mock is hoisted above the imports, so the factory touches `slow`
// only inside the function, which runs later. A language without an entry there awaits undefined
// and goes straight on; the empty table is enough for the provider to count it as loaded.
vi.mock("./loadLanguage", () => ({
  async loadLanguage(language: LanguageId) {
    await slow.get(language);
    if (language !== "en") addLanguage(language, {});
  },
}));

let root: Root;
let screen: I18n;
let answerAccount: (language: string | null) => void;
const saved = vi.fn();

/**
 * Copies the hook's value out at every render, so that the tests read the latest `lang` and call
 * `setLang` from outside React.
 */
function Probe() {
  screen = useI18n();
  return null;
}

/** A signed-in player whose profile answers when the test says so. */
function signedIn(): SupabaseClient {
  // The executor runs at once, so `answerAccount` is set as soon as the client exists, before
  // anything renders. The read then stays open until a test answers it.
  const answer = new Promise((resolve) => {
    answerAccount = (language) => resolve({ data: { language } });
  });
  return {
    auth: { getSession: async () => ({ data: { session: { user: { id: "u1" } } } }) },
    // Two chains, as the provider builds them: the read ends in `maybeSingle`, the write in `eq`,
    // which hands `saved` the id before the row.
    from: () => ({
      select: () => ({ eq: () => ({ maybeSingle: () => answer }) }),
      update: (row: unknown) => ({ eq: async (_column: string, id: string) => saved(id, row) }),
    }),
  } as unknown as SupabaseClient;
}

async function start(stored: string | null, device: string): Promise<void> {
  // Has to come before the render, because the provider reads the stored and the device's language
  // as it mounts.
  if (stored) localStorage.setItem(LANGUAGE_KEY, stored);
  vi.spyOn(navigator, "languages", "get").mockReturnValue([device]);
  await act(async () =>
    root.render(
      <I18nProvider>
        <Probe />
      </I18nProvider>,
    ),
  );
}

beforeEach(() => {
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  localStorage.clear();
  slow.clear();
  setBackendClient(signedIn());
  root = createRoot(document.createElement("div"));
});

afterEach(async () => {
  await act(async () => root.unmount());
  setBackendClient(null);
  // Also brings back the localStorage that a test took away; the next `beforeEach` clears it and
  // would throw without it.
  vi.unstubAllGlobals();
});

// An account's "en" counts only on an English device: with es-ES, Spanish stays and nothing is
// stored. A stored "ru" keeps the account's "he" out, but "fr" is not supported, so "he" is shown
// and overwrites it.
it.each<[stored: string | null, device: string, account: string | null, shown: string, kept: string | null]>([
  [null, "en-GB", "ar", "ar", "ar"],
  [null, "en-GB", "en", "en", "en"],
  [null, "es-ES", "en", "es", null],
  [null, "he-IL", null, "he", null],
  [null, "en-GB", "tlh", "en", null],
  ["ru", "en-GB", "he", "ru", "ru"],
  ["fr", "en-GB", "he", "he", "he"],
])("stored %s, device %s, account %s: shows %s", async (stored, device, account, shown, kept) => {
  await start(stored, device);
  await act(async () => answerAccount(account));
  expect(screen.lang).toBe(shown);
  expect(document.documentElement.lang).toBe(shown);
  expect(document.documentElement.dir).toBe(shown === "he" || shown === "ar" ? "rtl" : "ltr");
  expect(localStorage.getItem(LANGUAGE_KEY)).toBe(kept);
});

it.each([true, false])(
  "keeps a choice made while the account is read (device stores it: %s)",
  async (stores) => {
    await start(null, "en-GB");
    // Taken away after mounting, so the choice of "uk" leaves no trace on the device and the
    // provider's `chosen` flag has to keep "he" out.
    if (!stores) vi.stubGlobal("localStorage", undefined);
    await act(async () => screen.setLang("uk"));
    await act(async () => answerAccount("he"));
    expect(screen.lang).toBe("uk");
    expect(saved).toHaveBeenCalledWith("u1", { language: "uk" });
  },
);

it("lets the last choice win, whichever language arrives last", async () => {
  await start(null, "en-GB");
  let arrive = () => {};
  slow.set("he", new Promise((done) => (arrive = done)));
  // `void` drops the promise; otherwise act would wait for the download that this test holds back.
  await act(async () => void screen.setLang("he"));
  expect(document.documentElement.dir).toBe("ltr");
  await act(async () => screen.setLang("ru"));
  // Hebrew arrives when `wanted` is already "ru", so `show` returns false and `setLang` stops
  // before it stores anything.
  await act(async () => arrive());
  expect([screen.lang, localStorage.getItem(LANGUAGE_KEY)]).toEqual(["ru", "ru"]);
});
