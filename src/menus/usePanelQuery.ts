import { type QueryKey, type UseQueryResult, useQuery } from "@tanstack/react-query";

/**
 * A list from the server, kept between the openings of a panel and asked for again at each. A failure shows at once:
 * the cache would otherwise go on "loading" while it retries, or for as long as the device is offline.
 */
export function usePanelQuery<T>(
  queryKey: QueryKey,
  queryFn: () => Promise<T>,
  enabled = true,
): UseQueryResult<T> {
  return useQuery({
    queryKey,
    queryFn,
    enabled,
    retry: false,
    networkMode: "always",
    refetchOnReconnect: true,
    refetchOnWindowFocus: false,
  });
}
