import { useNavigate } from "@tanstack/react-router";
import { useEffect } from "react";

/** Goes to the menu once the player is signed in; the browser's back button doesn't return to the form. */
export function useLeaveForMenu(signedIn: boolean): void {
  const navigate = useNavigate();
  useEffect(() => {
    if (signedIn) void navigate({ to: "/", replace: true });
  }, [signedIn, navigate]);
}
