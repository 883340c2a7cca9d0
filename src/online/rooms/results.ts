/** The result of a round, as one of its players reported it. All clients show the same one. */
import { callRpc } from "../../core/rpc";
import { mapDisplayName } from "../../data/names/names";
import { type Fields, isCount, isFields, isNumber, isUid, readLook } from "../wire";
import { ROOM_SEATS } from "./api";
import { teamById } from "./teams";

/** A player's place, or a team's. */
export interface RoundPlace {
  /** The player's uid, or the team's id. */
  id: string;
  /** Name on the reporting client, for clients that have never met the player. */
  name: string;
  /** #rrggbb. */
  color: string;
  /** Percent of the land; in a box rush the number of boxes. */
  percent: number;
  kos: number;
  /** Never in a box rush. */
  eliminated: boolean;
}

/** The first place first. */
export type RoundResult = readonly RoundPlace[];

/** More than any round has. */
const MAX_PLACES = 2 * ROOM_SEATS;

function readPlace({ id, name, color, percent, kos, eliminated }: Fields): RoundPlace | null {
  if (!isNumber(percent) || !isCount(kos) || typeof eliminated !== "boolean") return null;
  const team = teamById(id);
  if (team) return { id: team.id, name: team.name, color: team.base, percent, kos, eliminated };
  if (!isUid(id)) return null;
  const look = readLook(id, { name, base: color });
  return { id, name: mapDisplayName(id, look.name), color: look.base, percent, kos, eliminated };
}

/** Null unless it names at least one place. */
export function readResult(told: unknown): RoundResult | null {
  if (!Array.isArray(told) || told.length === 0 || told.length > MAX_PLACES) return null;
  const places = told.map((place) => (isFields(place) ? readPlace(place) : null));
  return places.includes(null) ? null : (places as RoundPlace[]);
}

/**
 * The place of a player or team, from 1. Whoever is missing from the result comes after all others. Where
 * nobody saw the end everybody is last, since a reloaded page may know fewer players than there were.
 */
export function placeIn(result: RoundResult | null, id: string): number {
  if (!result?.length) return ROOM_SEATS;
  const index = result.findIndex((place) => place.id === id);
  return (index < 0 ? result.length : index) + 1;
}

interface RoundQuestion {
  roomId: string;
  round: number;
  /** This client's own result, if it has one. The server keeps the first report of each player. */
  seen: RoundResult | null;
}

/**
 * The server's refusal for players without a seat in the round. Pages decide by it, also those that are open now: the
 * words stay.
 */
export const DID_NOT_PLAY = "You did not play this round.";

/** Reports this client's result, if any. Returns all reports of the round, the earliest first. */
export async function tellRoundResult({ roomId, round, seen }: RoundQuestion): Promise<RoundResult[]> {
  const told = await callRpc("online_round_results", { p_room_id: roomId, p_round: round, p_places: seen });
  return Array.isArray(told) ? told.map(readResult).filter((result) => result !== null) : [];
}
