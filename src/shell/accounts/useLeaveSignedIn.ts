import { useNavigate, useSearch } from "@tanstack/react-router";
import { useEffect } from "react";
import { authSearch } from "../routeSearch";

/**
 * Goes on once the player is signed in, to the room whose link led here or to the menu; the browser's back button
 * doesn't return to the form.
 */
export function useLeaveSignedIn(signedIn: boolean): void {
  const navigate = useNavigate();
  const { room } = authSearch(useSearch({ strict: false }));
  useEffect(() => {
    if (!signedIn) return;
    if (room) void navigate({ to: "/room/$code", params: { code: room }, replace: true });
    else void navigate({ to: "/", replace: true });
  }, [signedIn, room, navigate]);
}
