/*
 * Decides who gets to see the management console. Without a user the page redirects to sign-in,
 * and with one it creates a desk and opens it. The desk's access value then picks between the
 * waiting card, the console and the refusal.
 */
import { Navigate, useNavigate } from "@tanstack/react-router";
import { type ReactNode, useEffect, useState } from "react";
import { useStore } from "../core/store";
import { useAuth } from "../data/player/useAuth";
import { Button } from "../shell/kit/Button";
import { Card } from "../shell/kit/Card";
import { createDesk } from "./desk/desk";
import { openDesk } from "./desk/loading";
import { OpenConsole } from "./OpenConsole";
import styles from "./StaffConsole.module.css";

function Door({ children }: { children: ReactNode }): ReactNode {
  return (
    <main className={styles.door}>
      <Card>{children}</Card>
    </main>
  );
}

/**
 * Shown both while the sign-in state loads and while the desk checks access, so the two waits look
 * like one.
 */
const CHECKING = (
  <Door>
    <h1>CHECKING ACCESS…</h1>
  </Door>
);

function StaffOnly({ email }: { email?: string }): ReactNode {
  const navigate = useNavigate();
  return (
    <Door>
      <span aria-hidden className={styles.badge}>
        ⚙
      </span>
      <h1>STAFF ONLY</h1>
      <p>The management console opens for accounts with a staff role (owner, super admin or admin).</p>
      {email && (
        <p>
          Signed in as <b>{email}</b>
        </p>
      )}
      <Button onClick={() => navigate({ to: "/" })}>BACK TO MENU</Button>
    </Door>
  );
}

function SignedIn({ email }: { email?: string }): ReactNode {
  // The function itself is passed, so React calls it for the first render and the desk stays the
  // same until this component unmounts.
  const [desk] = useState(createDesk);
  const { access } = useStore(desk);
  // void drops the result, as an effect may return nothing but a cleanup function.
  useEffect(() => void openDesk(desk), [desk]);
  if (access === "checking") return CHECKING;
  // Any value other than "checking" and "open" ends at the refusal.
  return access === "open" ? <OpenConsole desk={desk} email={email} /> : <StaffOnly email={email} />;
}

/** The staff's page. It is English in every language of the game. */
function StaffConsole(): ReactNode {
  // No user while loading means not known yet, so the redirect waits for loading to end. The key
  // on SignedIn gives another account a fresh desk instead of the previous one's data.
  const { user, loading } = useAuth();
  if (!loading && !user) return <Navigate to="/auth" replace />;
  return (
    <div lang="en" dir="ltr" className={styles.page}>
      {user ? <SignedIn key={user.id} email={user.email} /> : CHECKING}
    </div>
  );
}

export { StaffConsole as component };
