/*
 * Renders the seats to static markup and counts what is drawn, with and without teams.
 */
import { renderToStaticMarkup } from "react-dom/server";
import { expect, test } from "vitest";
import { testRoom, testSeat } from "../../../online/rooms/testRows";
import type { Lobby } from "./lobby";
import { Seats } from "./Seats";

test.each(["deathmatch", "team_deathmatch"])("%s seats no more computer players than can spawn", (mode) => {
  // The 14 people and 6 computer players would make 20, but the room holds 16, which leaves two
  // places.
  const room = testRoom({ game_mode: mode, npc_count: 6 });
  const players = Array.from({ length: 14 }, (_, seat) => testSeat(`p${seat}`));
  // An empty object will do as the lobby: drawing reads just its ownSeat, and moveToTeam waits for
  // a click.
  const html = renderToStaticMarkup(<Seats lobby={{} as Lobby} room={room} players={players} />);
  expect(html.match(/🤖/g)).toHaveLength(2);
  expect(html).toContain("16/16");
});
