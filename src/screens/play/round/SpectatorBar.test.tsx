/*
 * Renders the bar to static markup from a small match, and checks its text after each change to
 * that match.
 */
import { renderToStaticMarkup } from "react-dom/server";
import { expect, test } from "vitest";
import { eliminateEntity, fallOnOwnTrail } from "../../../sim/eliminate";
import { testBoard } from "../../../sim/lab/testBoard";
import { SpectatorBar } from "./SpectatorBar";
import { watchNext } from "./spectate";

test("the fallen read what felled them until they watch somebody", () => {
  const match = testBoard(["0.1.2"]);
  const [player, , rival] = match.entities;
  // Each call renders anew, since the match is changed in place.
  const bar = () => renderToStaticMarkup(<SpectatorBar match={match} />);
  eliminateEntity(match, player, false, rival);
  expect(bar()).toMatch(/By \W*P2/);
  watchNext(match);
  expect(bar()).toMatch(/Watching \W*P1/);

  // A followed player comes before the cause of the fall, so nobody may be followed here.
  match.spectateId = null;
  player.alive = true;
  fallOnOwnTrail(match, player);
  expect(bar()).toContain("You ran into your own trail");
});
