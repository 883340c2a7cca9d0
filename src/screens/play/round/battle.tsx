/** A battle: everybody has one life, and the last one standing wins, or the last team. */
import { steadyNow } from "../../../core/clock";
import type { RoundPlace } from "../../../online/rooms/results";
import { RecentMap } from "../../../online/session/recentMap";
import { MAX_ENTITIES } from "../../../sim/entity";
import { territoryPercent } from "../../../sim/territory";
import type { MatchEntity, MatchState } from "../../../sim/types";
import { rankEntities, rankTeams } from "../../hud/standings";
import { playerPlace, playersOf, roundOutcome, teamPlace } from "./outcome";
import type { RoundFacts, RoundRules } from "./rules";
import { SpectatorBar } from "./SpectatorBar";
import { keepWatching } from "./spectate";

/** Seconds from GO in which a battle can't end. */
const SHORTEST = 3;
/** Until this second it waits for players who are still loading. */
const GATHERING = 12;

export function battle({ match, session, inTeams }: RoundFacts): RoundRules {
  const { entities } = match;
  /** The device time of each first fall. A second page may bring a fallen player back for a moment. */
  const falls = new RecentMap<number>(MAX_ENTITIES);

  // By the device's clock, since match time stands still on a hidden page.
  function noteFalls(): void {
    for (const { uid, killedBy } of entities)
      if (killedBy !== undefined && !falls.has(uid)) falls.set(uid, steadyNow());
  }

  const isAnybodyAlive = (): boolean => entities.some(({ alive }) => alive);

  return {
    label: "ONLINE MATCH",

    tick() {
      noteFalls();
      if (match.elimination.eliminated) keepWatching(match);
    },
    tickUnseen: noteFalls,
    whileDown: () => <SpectatorBar match={match} />,
    isOut: () => match.elimination.eliminated,

    isDecided(seconds) {
      if (seconds <= SHORTEST || hasRivals(entities) || session.inDoubt) return false;
      return seconds >= GATHERING || session.everybodySeen;
    },
    // Nothing is decided while this client is in doubt, but where nobody has survived, older versions of the game
    // name a player who vanished, and take no other word.
    isUnsure: () => !isAnybodyAlive(),
    ownResult: () => battlePlaces(match, inTeams, session.missing, falls),
    // Any player could report itself as the winner before the end. A client that saw everything knows the winner, or
    // that there is none yet. One that watched knows at least who has fallen, and that the fallen win only when nobody
    // is left alive. Whether somebody vanished just before the last fall or after it, two clients may see differently,
    // so there the first report counts, as it does for a client that was away.
    believes({ id }, own) {
      if (session.hasSeenAll && !own?.[0].eliminated) return id === own?.[0].id;
      return !session.hasWatched || !isFallen(match, id) || !isAnybodyAlive();
    },

    outcome: (result) => roundOutcome(match, inTeams, result, playersOf(match).length),
  };
}

/** Whether two living entities fight each other. An entity without a team fights everybody. */
function hasRivals(entities: readonly MatchEntity[]): boolean {
  let first: MatchEntity | null = null;
  for (const entity of entities) {
    if (!entity.alive) continue;
    if (first && (!entity.team || entity.team !== first.team)) return true;
    first = entity;
  }
  return false;
}

/** Whether the player or the whole team is known to have fallen. A player who only left may have won. */
function isFallen({ entities }: MatchState, id: string): boolean {
  const members = entities.filter(({ uid, team }) => uid === id || team === id);
  return members.length > 0 && members.every(({ alive, killedBy }) => !alive && killedBy !== undefined);
}

// ---------------------------------------------------------------- places

/** A device time for each player, by uid. */
type Times = ReadonlyMap<string, number>;

/** A side of the battle. */
interface Contender extends RoundPlace {
  members: readonly MatchEntity[];
}

/** Also of those who left. `missing` holds the players who vanished while they were alive, `falls` those who fell. */
export function battlePlaces(
  match: MatchState,
  inTeams: boolean,
  missing: Times,
  falls: Times,
): RoundPlace[] {
  const players = playersOf(match);
  const places: Contender[] = inTeams
    ? rankTeams(match, false, players).map((team) => ({ ...teamPlace(team), members: team.members }))
    : rankEntities(players, false).map((player) => ({
        ...playerPlace(player, territoryPercent(match, player)),
        members: [player],
      }));
  const lastFall = Math.max(...falls.values());
  const latest = (times: Times, { members }: Contender): number =>
    Math.max(...members.map(({ uid }) => times.get(uid) ?? -Infinity));
  /** Infinite while a member lives, else when the last one vanished; -Infinity if somebody fell after that. */
  const outlivedAt = (contender: Contender): number => {
    if (contender.members.some(({ alive }) => alive)) return Infinity;
    const vanishedAt = latest(missing, contender);
    return vanishedAt > lastFall ? vanishedAt : -Infinity;
  };
  // If nobody is left alive, the player who vanished last has outlived the others, but only after the last fall.
  // Before that, whoever vanished has lost all land. Of players or teams with equal land, the one that fell later
  // ranks higher, and after them the one that vanished later.
  places.sort(
    (a, b) =>
      later(outlivedAt(a), outlivedAt(b)) ||
      b.percent - a.percent ||
      later(latest(falls, a), latest(falls, b)) ||
      later(latest(missing, a), latest(missing, b)),
  );
  return places.map((contender, index) => {
    const { members, ...place } = contender;
    // Whoever vanished counts as out, but in the first place as the winner.
    return { ...place, eliminated: outlivedAt(contender) < (index === 0 ? 0 : Infinity) };
  });
}

/** Orders the later time first. */
const later = (a: number, b: number): number => Number(a < b) - Number(a > b);
