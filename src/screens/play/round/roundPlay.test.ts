/*
 * Checks that the label of a round joins the fixed name of its mode with the world's name in the
 * current language.
 */
import { expect, onTestFinished, test } from "vitest";
import { loadLanguage } from "../../../i18n/loadLanguage";
import { setLanguage, translateIn } from "../../../i18n/translate";
import type { OnlineMatchSession } from "../../../online/rooms/session";
import type { KeptRound } from "./memory";
import { roundPlay } from "./roundPlay";
import { testRound } from "./testRound";

test("the banner names the map in the player's language", async () => {
  await loadLanguage("he");
  setLanguage("he");
  // The language is shared by the whole module, so it is set back even if the expectation fails.
  onTestFinished(() => setLanguage("en"));
  const session = { game: testRound([{ uid: "u:ana", cells: 20 }]) } as OnlineMatchSession;
  const address = { roomId: "room", matchId: "match", round: 1, world: "summer", seed: 1, host: false };
  expect(roundPlay(session, address, {} as KeptRound, "deathmatch", 0).label).toBe(
    `ONLINE MATCH · ${translateIn("he", "world.summer.name")}`,
  );
});
