// @vitest-environment jsdom
import type { User } from "@supabase/supabase-js";
import { beforeEach, expect, test, vi } from "vitest";
import { accountStore } from "../../data/account";
import { kidEmail } from "../../data/kidNames";
import { mapDisplayName } from "../../data/names";
import { signOutAccount } from "../accounts/googleSignIn";
import { answerAgeGate, clearAgeGate } from "../family/ageGate";
import { protectDisplayNames } from "./displayNames";
import { endStrayAccount } from "./endStrayAccount";

vi.mock("../accounts/googleSignIn", () => ({ signOutAccount: vi.fn() }));

beforeEach(clearAgeGate);

test("typed names of other players show to grown-ups on accounts of their own only", () => {
  const shown = () => mapDisplayName("p1", "Typed Name");
  protectDisplayNames();
  expect(shown()).not.toBe("Typed Name");
  answerAgeGate(1990, 1);
  expect(shown()).toBe("Typed Name");
  const user = { email: kidEmail("SunnyOtter4821") } as User;
  accountStore.set({ ...accountStore.get(), user });
  expect(shown()).not.toBe("Typed Name");
});

test("a grown-up's account left on a child's device ends when the connection returns", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  vi.mocked(signOutAccount).mockRejectedValueOnce(new Error("Failed to fetch")).mockResolvedValue();
  const stop = endStrayAccount();
  window.dispatchEvent(new Event("online"));
  expect(signOutAccount).toHaveBeenCalledTimes(2);
  stop();
  window.dispatchEvent(new Event("online"));
  expect(signOutAccount).toHaveBeenCalledTimes(2);
});
