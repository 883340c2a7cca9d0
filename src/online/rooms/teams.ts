/** Game modes and teams. The rules are pure, so that every client of a room deals the same teams. */

export const GAME_MODES = ["deathmatch", "team_deathmatch", "box_rush", "team_box_rush"] as const;
export type GameMode = (typeof GAME_MODES)[number];

export type TeamId = "blue" | "red" | "green";

export interface Team {
  id: TeamId;
  /** English; screens show "team.<id>". */
  name: string;
  /** The body colour of every member, and its light shade. */
  base: string;
  light: string;
}

/** Their order breaks every tie. */
export const TEAMS: readonly Team[] = [
  { id: "blue", name: "BLUE", base: "#2f6dff", light: "#a9c3ff" },
  { id: "red", name: "RED", base: "#ff3b30", light: "#ffb0aa" },
  { id: "green", name: "GREEN", base: "#22c55e", light: "#9cefbd" },
];

export const TEAM_COUNT_CHOICES = [2, 3] as const;
export type TeamCount = (typeof TEAM_COUNT_CHOICES)[number];

/** Players on each team; a missing team has none. */
export type TeamSizes = Partial<Record<TeamId, number>>;

/** An unknown mode is shown and played as the first. */
export function gameModeOf(mode: unknown): GameMode {
  return GAME_MODES.find((known) => known === mode) ?? "deathmatch";
}

export function isTeamMode(mode: string | null | undefined): boolean {
  return mode === "team_deathmatch" || mode === "team_box_rush";
}

export function isBoxRushMode(mode: string | null | undefined): boolean {
  return mode === "box_rush" || mode === "team_box_rush";
}

export function teamCountOf(value: unknown): TeamCount {
  return value === 3 ? 3 : 2;
}

export function activeTeams(teamCount: unknown): readonly Team[] {
  return TEAMS.slice(0, teamCountOf(teamCount));
}

export function teamById(id: unknown): Team | null {
  return TEAMS.find((team) => team.id === id) ?? null;
}

/** The seats go to the teams in turn. */
function seatTeam(seat: number, teamCount: unknown): TeamId {
  const count = teamCountOf(teamCount);
  return TEAMS[((seat % count) + count) % count].id;
}

/** The chosen team while it is in play, else that of the seat. */
export function resolveTeam(chosen: string | null, teamCount: unknown, seat: number): TeamId {
  return activeTeams(teamCount).find(({ id }) => id === chosen)?.id ?? seatTeam(seat, teamCount);
}

function activeSizes(sizes: TeamSizes, teamCount: unknown): number[] {
  return activeTeams(teamCount).map(({ id }) => Math.max(0, sizes[id] ?? 0));
}

/** The team of each computer player: one by one they join the smallest. */
export function assignNpcTeams(sizes: TeamSizes, asked: number, teamCount: unknown): TeamId[] {
  const counts = activeSizes(sizes, teamCount);
  return Array.from({ length: Math.max(0, asked) }, () => {
    const smallest = counts.indexOf(Math.min(...counts));
    counts[smallest]++;
    return TEAMS[smallest].id;
  });
}

/** The same, but only as many as bring the smaller teams up to the largest. */
export function autoFillNpcTeams(sizes: TeamSizes, asked: number, teamCount: unknown): TeamId[] {
  const counts = activeSizes(sizes, teamCount);
  const largest = Math.max(...counts);
  const deficit = counts.reduce((sum, count) => sum + largest - count, 0);
  return assignNpcTeams(sizes, Math.min(asked, deficit), teamCount);
}
