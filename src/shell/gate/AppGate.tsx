import { Outlet, useMatches } from "@tanstack/react-router";
import { type ComponentType, type ReactNode, Suspense, useEffect } from "react";
import { startDisplayRateControl } from "../../core/displayRate";
import { importAgain } from "../../core/importAgain";
import { isKidAccount } from "../../data/names/kidNames";
import { signOutAccount } from "../accounts/signOut";
import { menuMusicForRoute } from "../audio/menuMusic";
import { AgeGateScreen } from "../family/AgeGateScreen";
import { useAgeGate } from "../family/ageGate";
import { useFirstRun } from "../family/firstRun";
import { KidLockScreen } from "../family/KidLock";
import { PageFetchError } from "../kit/ErrorPage";
import { useFetched } from "../kit/useFetched";
import { isAdminRoute, isOnlineRoute } from "./guardedRoutes";
import { isStrayAccount, useSession } from "./session";

const loadStarterPick = async () => (await importAgain(() => import("../family/StarterPick"))).StarterPick;

function FirstCharacter(): ReactNode {
  const StarterPick = useFetched(loadStarterPick);
  if (StarterPick === "failed") throw new PageFetchError("The choice of a character could not be fetched");
  return StarterPick && <StarterPick />;
}

interface AppGateProps {
  /** Claims the invite that a grown-up came with; it belongs to the menus and is handed down. */
  ReferralClaimer?: ComponentType;
}

/** Decides what the player sees before the page: the age question, the first character, the kid lock. */
export function AppGate({ ReferralClaimer }: AppGateProps): ReactNode {
  const { status } = useAgeGate();
  const firstRun = useFirstRun();
  const { user, ready } = useSession();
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
    if (!question) menuMusicForRoute(route);
    const touched = (): void => menuMusicForRoute(route, true);
    window.addEventListener("pointerdown", touched, true);
    return () => window.removeEventListener("pointerdown", touched, true);
  }, [route, question]);

  useEffect(() => {
    if (question && firstRun) loadStarterPick().catch(() => {}); // asked for again when it is needed
  }, [question, firstRun]);

  if (question) return <AgeGateScreen />;
  if (firstRun && !isAdminRoute(route)) return <FirstCharacter />;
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
