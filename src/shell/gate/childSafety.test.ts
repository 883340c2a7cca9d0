// @vitest-environment jsdom
import type { User } from "@supabase/supabase-js";
import { beforeEach, expect, test } from "vitest";
import { kidEmail } from "../../data/names/kidNames";
import { mapDisplayName } from "../../data/names/names";
import { accountStore } from "../../data/player/account";
import { answerAgeGate, clearAgeGate } from "../family/ageGate";
import { protectDisplayNames } from "./displayNames";

// Each test starts with an unknown age, which hides typed names.
beforeEach(clearAgeGate);

test("typed names of other players show to grown-ups on accounts of their own only", () => {
  const shown = () => mapDisplayName("p1", "Typed Name");
  // Called once: it subscribes to the age and the account, so the changes below take effect by
  // themselves.
  protectDisplayNames();
  expect(shown()).not.toBe("Typed Name");
  answerAgeGate(1990, 1);
  expect(shown()).toBe("Typed Name");
  // The age stays an adult's; only the kid account hides the name again.
  const user = { email: kidEmail("SunnyOtter4821") } as User;
  accountStore.set({ ...accountStore.get(), user });
  expect(shown()).not.toBe("Typed Name");
});
