/*
 * Holds the search parsers to dropping what they do not know without throwing, and to turning
 * numeric text into numbers.
 */
import { expect, it } from "vitest";
import { authSearch, ioWorldSearch, playSearch } from "./routeSearch";

// `round` would make `Number` throw, having no way to become a primitive; the type check skips it
// first. `host: ""` counts as 0.
it("keeps what the routes know, in the right type", () => {
  expect(
    playSearch({
      seed: "12",
      bots: "abc",
      host: "",
      npcs: true,
      round: { toString: null },
      level: "s1",
      world: 7,
      ref: "AB12",
    }),
  ).toEqual({
    level: "s1",
    seed: 12,
    host: 0,
  });
  expect(playSearch({})).toEqual({});
  expect([authSearch({ tab: "signup" }), authSearch({ tab: "login" })]).toEqual([{}, { tab: "login" }]);
  const rooms = ["qm-4821", "QM-4821/../../admin", 4821].map((room) => authSearch({ room }));
  expect(rooms).toEqual([{ room: "qm-4821" }, {}, {}]);
  expect([ioWorldSearch({ mode: "classic" }), ioWorldSearch({ mode: "aon" })]).toEqual([{}, { mode: "aon" }]);
});
