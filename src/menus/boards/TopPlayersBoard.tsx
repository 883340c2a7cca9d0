/*
 * Shows the top players, to guests as well, and keeps the ranking fresh in two ways: by the
 * interval inside `useBoard` and by a refetch whenever `watchTopPlayers` reports changes. The
 * effect returns the watch's stop, so closing the board ends it.
 */
import { type ReactNode, useEffect } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import type { PanelProps } from "../hub/panelTypes";
import { PanelNotice } from "../PanelNotice";
import { type PortraitSizes, Ranking } from "./Ranking";
import { fetchTopPlayers, watchTopPlayers } from "./topPlayers";
import { useBoard } from "./useBoard";

const SIZES: PortraitSizes = {
  winner: { size: 92, scale: 0.95 },
  podium: { size: 74, scale: 0.82 },
  list: { size: 46, scale: 0.56 },
};

/** The players of the highest levels. */
export function TopPlayersBoard({ uid }: Pick<PanelProps, "uid">): ReactNode {
  const { t } = useI18n();
  const { data: rows, isError, refetch } = useBoard(["top-players"], fetchTopPlayers);
  // On a slow line a fetch may outlast the next change, which must not start it again.
  useEffect(() => watchTopPlayers(() => void refetch({ cancelRefetch: false })), [refetch]);

  // Only missing rows bring up the notice. If a later refetch fails, the rows already held stay on
  // show.
  if (!rows) {
    return (
      <PanelNotice icon="trophy" state={isError ? "failed" : "loading"}>
        {t(isError ? "oc.failed" : "top.loading")}
      </PanelNotice>
    );
  }
  if (rows.length === 0) return <PanelNotice icon="trophy">{t("top.empty")}</PanelNotice>;
  // Ranks follow the order of the rows, so two players of level 40 still get different ranks. For
  // a guest `uid` is null and no row is marked as theirs.
  const players = rows.map((row, index) => ({
    id: row.id,
    name: row.username,
    rank: index + 1,
    score: `${t("common.level")} ${row.level}`,
    mine: row.id === uid,
    look: row,
  }));
  return <Ranking players={players} sizes={SIZES} />;
}
