import { Outlet, useLocation } from "@tanstack/react-router";
import { type ComponentType, lazy, type ReactNode, Suspense, useEffect } from "react";
import { startDisplayRateControl } from "../../core/displayRate";
import { isKidAccount } from "../../data/kidNames";
import { menuMusicForRoute } from "../audio/menuMusic";
import { AgeGateScreen } from "../family/AgeGateScreen";
import { useAgeGate } from "../family/ageGate";
import { useFirstRun } from "../family/firstRun";
import { KidLockScreen } from "../family/KidLock";
import { endStrayAccount } from "./endStrayAccount";
import { isAdminRoute, isOnlineRoute } from "./routeTests";
import { useSession } from "./session";

const loadStarterPick = () => import("../family/StarterPick");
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
  const kid = isKidAccount(user);
  const strayAdultAccount = status === "child" && ready && user !== null && !kid;

  useEffect(() => {
    if (strayAdultAccount) return endStrayAccount();
  }, [strayAdultAccount]);

  useEffect(startDisplayRateControl, []);

  useEffect(() => {
    menuMusicForRoute(pathname);
    const touched = (): void => menuMusicForRoute(window.location.pathname, true);
    window.addEventListener("pointerdown", touched, true);
    return () => window.removeEventListener("pointerdown", touched, true);
  }, [pathname]);

  const question = status === "unknown";
  useEffect(() => {
    if (question && firstRun) loadStarterPick().catch(() => {}); // asked for again when it is needed
  }, [question, firstRun]);

  if (question) return <AgeGateScreen />;
  if (firstRun && !isAdminRoute(pathname)) {
    return (
      <Suspense fallback={null}>
        <StarterPick />
      </Suspense>
    );
  }
  if (status === "child") {
    if (isAdminRoute(pathname)) return <KidLockScreen />;
    if (isOnlineRoute(pathname) && !kid) return ready ? <KidLockScreen /> : null;
  }
  return (
    <>
      <Suspense>{status === "adult" && !kid && ReferralClaimer && <ReferralClaimer />}</Suspense>
      <Outlet />
    </>
  );
}
