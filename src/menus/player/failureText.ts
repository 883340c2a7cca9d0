import { isOfflineError } from "../../core/rpc";
import { translate } from "../../i18n/translate";

/** What the player reads of a failed call: the server's own words, but never the browser's for a dead line. */
export function failureText(error: unknown, fallback: string): string {
  if (isOfflineError(error)) return translate("kacc.err.offline");
  return (error instanceof Error && error.message) || fallback;
}
