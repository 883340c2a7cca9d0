import { Outlet, useLocation, useMatches } from "@tanstack/react-router";
import { type ComponentType, lazy, type ReactNode, Suspense, useEffect } from "react";
import { startDisplayRateControl } from "../../core/displayRate";
import { importAgain } from "../../core/importAgain";
import { isKidAccount } from "../../data/names/kidNames";
import { signOutAccount } from "../accounts/signOut";
import { menuMusicForRoute } from "../audio/menuMusic";
import { AgeGateScreen } from "../family/AgeGateScreen";
import { useAgeGate } from "../family/ageGate";
import { useFirstRun } from "../family/firstRun";
import { KidLockScreen } from "../family/KidLock";
import { isAdminRoute, isOnlineRoute } from "./guardedRoutes";
import { isStrayAccount, useSession } from "./session";

const loadStarterPick = () => importAgain(() => import("../family/StarterPick"));
const StarterPick = lazy(async () => ({ default: (await loadStarterPick()).StarterPick }));

interface AppGateProps {
  /** Claims the invite that a grown-up came with; it belongs to the menus and is handed down. */
  ReferralClaimer?: ComponentType;
}

/** Decides what the player sees before the page: the age question, the first character, the kid lock. */
export function AppGate({ ReferralClaimer }: AppGateProps): ReactNode {
  const { status } = useAgeGate();
  const firstRun = useFirstRun();
  const { user, ready } = useSession();
  const { pathname } = useLocation();
  // The route that the outlet shows. The address may spell it otherwise, or be the next page's already.
  const route = useMatches({ select: (matches) => matches.at(-1)?.fullPath ?? "/" });
  const kid = isKidAccount(user);
  const strayAdultAccount = isStrayAccount(user);

  useEffect(() => {
    if (strayAdultAccount) signOutAccount().catch((error) => console.warn("[gate] sign-out failed", error));
  }, [strayAdultAccount]);

  useEffect(startDisplayRateControl, []);

  const question = status === "unknown";
  useEffect(() => {
    // Making the first audio context holds a slow phone up: the question comes before it.
    if (!question) menuMusicForRoute(pathname);
    const touched = (): void => menuMusicForRoute(window.location.pathname, true);
    window.addEventListener("pointerdown", touched, true);
    return () => window.removeEventListener("pointerdown", touched, true);
  }, [pathname, question]);

  useEffect(() => {
    if (question && firstRun) loadStarterPick().catch(() => {}); // asked for again when it is needed
  }, [question, firstRun]);

  if (question) return <AgeGateScreen />;
  if (firstRun && !isAdminRoute(route)) {
    return (
      <Suspense fallback={null}>
        <StarterPick />
      </Suspense>
    );
  }
  if (status === "child") {
    if (isAdminRoute(route)) return <KidLockScreen />;
    if (isOnlineRoute(route) && !kid) return ready ? <KidLockScreen /> : null;
  }
  return (
    <>
      <Suspense>{status === "adult" && !kid && ReferralClaimer && <ReferralClaimer />}</Suspense>
      <Outlet />
    </>
  );
}
