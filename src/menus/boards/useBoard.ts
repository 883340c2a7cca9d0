import type { QueryKey, UseQueryResult } from "@tanstack/react-query";
import { useVisibleInterval } from "../../shell/kit/useVisibleInterval";
import { usePanelQuery } from "../usePanelQuery";

const REFRESH_MS = 30_000;

/** A board from the server, fetched again and again while it can be seen. */
export function useBoard<T>(key: QueryKey, fetchBoard: () => Promise<T>, enabled = true): UseQueryResult<T> {
  const board = usePanelQuery(key, fetchBoard, enabled);
  useVisibleInterval(() => void board.refetch(), enabled ? REFRESH_MS : null);
  return board;
}
