/** A round with its players placed by hand, for tests and pictures. */
import { BOX_RUSH } from "../../../core/tuning";
import { defaultSave } from "../../../data/player/save";
import { type GameMode, isTeamMode, teamById } from "../../../online/rooms/teams";
import { joinRemoteEntity } from "../../../sim/peers/remote";
import { setOwner } from "../../../sim/territory";
import type { MatchEntity, MatchState } from "../../../sim/types";
import { buildMatch } from "../build";
import { ROUND_RULES } from "./roundPlay";
import type { RoundFacts, RoundRules } from "./rules";

export type TestPlayer = Pick<MatchEntity, "uid" | "cells"> &
  Partial<Pick<MatchEntity, "name" | "base" | "team" | "alive" | "departed" | "boxes" | "kos">>;

/** The round as the player of this seat sees it. */
export function testRound(players: readonly TestPlayer[], seat = 0): MatchState {
  // The viewer goes to the front because entity 0 is the own player: seat 2 of a, b, c gives the
  // order c, a, b, and these positions are the entity ids below.
  const [me, ...others] = [players[seat], ...players.filter((_, index) => index !== seat)];
  const match = buildMatch(defaultSave(), {
    worldId: "summer",
    io: { uid: me.uid },
    spawnSlots: 16,
    untimed: true,
  });
  others.forEach((_, index) => {
    joinRemoteEntity(match, `u:seat${index}`, match.entities[0], match.world.spawns[index + 1]);
  });
  const land = [...match.owner.keys()].filter((cell) => match.world.land[cell] === 1);
  // Land handed out while the match was built would otherwise add to the cells asked for.
  for (const cell of land) setOwner(match, cell, -1);
  [me, ...others].forEach(({ cells, ...player }, id) => {
    const team = teamById(player.team);
    // Later sources win: the uid serves as the name unless one is given, and a team's base
    // replaces the player's own. Object.assign skips false and undefined sources.
    Object.assign(
      match.entities[id],
      { name: player.uid },
      player,
      player.alive === false && !player.departed && { killedBy: -1 },
      team && { base: team.base, light: team.light },
    );
    // splice takes the cells off the list, so no cell goes to two players: with 3 and then 2
    // cells, they get land[0] to land[2] and land[3] to land[4].
    for (const cell of land.splice(0, cells)) setOwner(match, cell, id);
  });
  match.elimination.eliminated = me.alive === false;
  return match;
}

/** The rules of the round for a client that has seen everything, unless the facts say otherwise. */
export function testRules(match: MatchState, mode: GameMode, facts: Partial<RoundFacts> = {}): RoundRules {
  // The cast turns off type checking, so a rule that reads another field of the session finds
  // undefined here.
  const session = { missing: new Map(), attendance: { isAway: false, backFor: Infinity } } as never;
  const known = {
    match,
    session,
    inTeams: isTeamMode(mode),
    alone: false,
    clock: () => BOX_RUSH.roundSeconds,
  };
  return ROUND_RULES[mode]({ ...known, ...facts });
}
