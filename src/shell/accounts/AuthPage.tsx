import type { ReactNode } from "react";
import { useIsNotAdult } from "../family/ageGate";
import { KidAccountPage } from "./KidAccountPage";
import { SignInPage } from "./SignInPage";

/** Accounts without an e-mail address for children, all others for grown-ups. */
function AuthPage(): ReactNode {
  return useIsNotAdult() ? <KidAccountPage /> : <SignInPage />;
}

export { AuthPage as component };
