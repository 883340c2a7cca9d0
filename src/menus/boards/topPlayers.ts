import { backend } from "../../core/backend";
import { watchRows } from "../../core/rowFeeds";
import { dataOf } from "../../core/rpc";
import type { LookColumns } from "../../data/types";
import { isPageHidden } from "../../shell/pageHidden";

interface LeaderboardRow extends LookColumns {
  id: string;
  username: string;
  level: number;
}

const TABLE = "public_leaderboard";
const TOP_PLAYER_COLUMNS =
  "id, username, level, character_id, color_id, " +
  "equipped_hat, equipped_shirt, equipped_glasses, " +
  "hat_color, shirt_color, shirt_accent_color, shirt_print_bg, glasses_color";
const BOARD_LENGTH = 25;
/** The table changes with every hat that anybody puts on. */
const CHANGES_GATHER_MS = 2000;

/** The highest levels; among equals, whoever came first. */
export async function fetchTopPlayers(): Promise<LeaderboardRow[]> {
  const answer = await backend()
    .from(TABLE)
    .select<string, LeaderboardRow>(TOP_PLAYER_COLUMNS)
    .order("level", { ascending: false })
    .order("updated_at", { ascending: true })
    .limit(BOARD_LENGTH)
    .retry(false);
  return dataOf(answer) ?? [];
}

/** Tells of changes to the table, many as one and none while the page is hidden. Returns its stop. */
export function watchTopPlayers(changed: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  function tell(): void {
    timer = undefined;
    if (!isPageHidden()) changed();
  }
  function onChange(): void {
    timer ??= setTimeout(tell, CHANGES_GATHER_MS);
  }
  const unwatch = watchRows("top-players", [{ table: TABLE, event: "UPDATE", onChange }]);
  return () => {
    unwatch();
    clearTimeout(timer);
  };
}
