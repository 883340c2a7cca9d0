// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from "vitest";

const KEY = "quillmoor.ageGate.v1";

// ageGate keeps its state and the kid flag at module level. Without the reset a later import would
// return the module of the test before, with its answer.
beforeEach(() => {
  localStorage.clear();
  vi.resetModules();
  // Only the date is faked; timers stay real.
  vi.useFakeTimers({ toFake: ["Date"] });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** Starts the app on a device of these languages at a date, with a stored month of birth. */
async function startApp(languages: string[], today: string, stored: unknown) {
  vi.stubGlobal("navigator", { languages, language: languages[0] });
  // Without a zone the text means local time, so the month is the same wherever the test runs.
  vi.setSystemTime(new Date(`${today}T12:00`));
  // Text is stored as it stands, which lets a test store broken JSON.
  localStorage.setItem(KEY, typeof stored === "string" ? stored : JSON.stringify(stored));
  // Imported last, so that the module finds the languages, the date and the storage already in
  // place.
  return import("./ageGate");
}

// The first two rows: 2026 - 2010 is 16, less one while May isn't over, so 15 in May and 16 in
// June against a limit of 16. Of the tags without a country, "es-419" has a region of digits and
// "?" is no locale, so the usual 13 holds. A birth in 2040 would give -14, which is raised to 0.
test.each([
  ["in the birth month", ["de-DE"], "2026-05-31", 2010, 5, { status: "child", age: 15, minAge: 16 }],
  ["a month later", ["de-DE"], "2026-06-01", 2010, 5, { status: "adult", age: 16, minAge: 16 }],
  ["born in December", ["en-US"], "2026-03-10", 2012, 12, { status: "adult", age: 13, minAge: 13 }],
  ["13 this month", ["en-US"], "2026-03-10", 2013, 3, { status: "child", age: 12, minAge: 13 }],
  ["the first region counts", ["en", "es-ES", "de-DE"], "2026-03-10", 2000, 1, { minAge: 14 }],
  ["a continent is no region", ["es-419", "?", ""], "2026-03-10", 2000, 1, { minAge: 13 }],
  ["a birth to come", ["en-US"], "2026-03-10", 2040, 1, { status: "child", age: 0 }],
])("%s", async (_name, languages, today, year, month, expected) => {
  const { getAgeGate } = await startApp(languages, today, { year, month });
  expect(getAgeGate()).toMatchObject(expected);
});

// Months outside 1 to 12, a year before 1900, broken JSON and a stored null.
test.each(['{"year":2000,"month":13}', '{"year":2000,"month":0}', '{"year":1899,"month":1}', "{", "null"])(
  "the damaged answer %s is asked for again",
  async (stored) => {
    const { getAgeGate } = await startApp(["en-US"], "2026-03-10", stored);
    expect(getAgeGate()).toEqual({ status: "unknown" });
  },
);

test("a kid account calls for a grown-up on a grown-up's device too", async () => {
  const { answerAgeGate, clearAgeGate, needsParentalGate, setKidAccountFlag } = await startApp(
    ["en-US"],
    "2026-03-10",
    "",
  );
  expect(needsParentalGate()).toBe(true);
  answerAgeGate(1990, 1);
  expect(needsParentalGate()).toBe(false);
  // The age stays an adult's here, so the flag alone brings the gate back.
  setKidAccountFlag(true);
  expect(needsParentalGate()).toBe(true);
  clearAgeGate();
  expect(localStorage.getItem(KEY)).toBeNull();
});
