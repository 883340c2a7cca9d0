import { type ErrorComponentProps, useRouter } from "@tanstack/react-router";
import { type ReactNode, useEffect } from "react";
import { readTabText, writeTabText } from "../../core/storage";
import { I18nProvider, useI18n } from "../../i18n/I18nProvider";
import { ResultsButton } from "../results/ResultsButton";
import { stayHere } from "../whereabouts";
import { Card } from "./Card";
import styles from "./ErrorPage.module.css";
import { LoadingScreen } from "./LoadingScreen";

interface ErrorPageProps {
  /** No page stands at this address; otherwise the page failed. */
  notFound: boolean;
  onRetry?(): void;
}

function ErrorPage({ notFound, onRetry }: ErrorPageProps): ReactNode {
  const { t } = useI18n();
  const retry = notFound ? undefined : onRetry;
  return (
    <LoadingScreen>
      <Card role="alert" className={styles.card}>
        <Splat />
        {notFound && <p className={styles.code}>404</p>}
        <h2>{t(notFound ? "error.notFound" : "error.loadTitle")}</h2>
        <p>{t(notFound ? "error.notFoundBody" : "error.loadBody")}</p>
        <div className={styles.ways}>
          {retry && (
            <ResultsButton kind="go" icon="play" onClick={retry}>
              {t("error.tryAgain")}
            </ResultsButton>
          )}
          {/* A full load: whatever broke is left behind. */}
          <ResultsButton kind={retry ? "sky" : "go"} icon="back" onClick={() => window.location.assign("/")}>
            {t("error.goHome")}
          </ResultsButton>
        </div>
      </Card>
    </LoadingScreen>
  );
}

/** A blob of paint that regrets it. */
function Splat(): ReactNode {
  return (
    <svg viewBox="0 0 64 64" aria-hidden focusable="false" className={styles.splat}>
      <g stroke="#10082e" strokeWidth="2.5" strokeLinecap="round" strokeLinejoin="round">
        <path
          fill="#ff5eb4"
          d="M32 7c6 0 7 6 12 7s11-2 13 3-5 8-4 13 7 7 4 13-10 2-14 6-3 11-10 11-6-8-11-10-12 2-15-4 4-8 4-13-7-8-4-14 10-1 14-4 5-8 11-8Z"
        />
        <path fill="none" d="M25 40c4 4.5 10 4.5 14 0" />
      </g>
      <path
        fill="none"
        stroke="#fff"
        strokeOpacity="0.7"
        strokeWidth="3.5"
        strokeLinecap="round"
        d="M20 20c2-2.5 4-3 7-3"
      />
      <ellipse cx="25.5" cy="30" rx="2.8" ry="4" fill="#10082e" />
      <ellipse cx="38.5" cy="30" rx="2.8" ry="4" fill="#10082e" />
    </svg>
  );
}

/** Shown for an address without a page. It stands alone: the layout may be missing around it. */
export function NotFoundPage(): ReactNode {
  return (
    <I18nProvider>
      <ErrorPage notFound />
    </I18nProvider>
  );
}

/** A page's module did not arrive. */
export class PageFetchError extends Error {
  override name = "PageFetchError";
}

/** A server that hangs counts as out of reach: later the page must not load again under a player who has gone on. */
const PATIENCE_MS = 3000;

/** Whether the page would load afresh. */
export function canReload(): Promise<boolean> {
  const signal = AbortSignal.timeout(PATIENCE_MS);
  return fetch(window.location.href, { method: "HEAD", cache: "no-store", signal }).then(
    () => true,
    () => false,
  );
}

/**
 * Browsers don't ask again for a module that failed, until the whole page loads afresh. Offline, that would end on
 * the browser's own error page: then nothing happens, and this returns false.
 */
export async function reloadIfOnline(): Promise<boolean> {
  const isHere = stayHere();
  const online = await canReload();
  if (online && isHere()) window.location.reload();
  return online;
}

const RELOADED_KEY = "quillmoor.reloaded";
const CHECK_MS = 2000;
/** A file that is missing for good would else reload the page for ever. */
const RELOAD_PAUSE_MS = 60_000;

/** Loads a page that could not be fetched again as soon as the line is back, before anybody has pressed a button. */
function useReloading(error: unknown): void {
  useEffect(() => {
    if (!(error instanceof PageFetchError)) return;
    let waiting = true;
    async function check(): Promise<void> {
      const now = Date.now();
      if (now - Number(readTabText(RELOADED_KEY)) < RELOAD_PAUSE_MS || !(await canReload())) return;
      if (waiting && writeTabText(RELOADED_KEY, String(now))) window.location.reload();
    }
    void check();
    const timer = setInterval(check, CHECK_MS);
    return () => {
      waiting = false;
      clearInterval(timer);
    };
  }, [error]);
}

/** Shown in place of a page that could not be fetched or threw. */
export function LoadErrorPage({ error, reset }: ErrorComponentProps): ReactNode {
  const router = useRouter();
  useEffect(() => console.error(error), [error]);
  useReloading(error);
  async function retry(): Promise<void> {
    if (error instanceof PageFetchError && (await reloadIfOnline())) return;
    await router.invalidate();
    reset();
  }
  return (
    <I18nProvider>
      <ErrorPage notFound={false} onRetry={retry} />
    </I18nProvider>
  );
}
