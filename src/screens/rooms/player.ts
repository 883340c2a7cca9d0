/*
 * Ties the room pages to the signed-in player: a hook that yields the user or redirects to
 * sign-in, and the look that a seat is taken with.
 */
import type { User } from "@supabase/supabase-js";
import { useNavigate, useParams } from "@tanstack/react-router";
import { useEffect } from "react";
import { colorCode } from "../../core/color";
import { accountStore } from "../../data/player/account";
import { loadSave } from "../../data/player/save";
import type { RoomLook } from "../../online/rooms/api";
import { isStrayAccount, useSession } from "../../shell/gate/session";

/** The signed-in player. Anybody else is sent to the sign-in page. */
export function useRequiredUser(): User | null {
  const navigate = useNavigate();
  // Without `strict` this works on routes that have no code too; `room` is undefined there.
  const { code: room } = useParams({ strict: false });
  const session = useSession();
  const user = isStrayAccount(session.user) ? null : session.user;
  // Until the session is ready, the hook returns null without redirecting.
  const signedOut = session.ready && !user;
  useEffect(() => {
    // `replace` keeps the page out of the history, so "Back" doesn't lead to another redirect.
    if (signedOut) void navigate({ to: "/auth", search: { room }, replace: true });
  }, [signedOut, room, navigate]);
  return user;
}

/** What the player brings to a seat. */
export function ownRoomLook(): RoomLook {
  // The profile's name goes before the one in the save.
  const { username, equipped, customColor } = loadSave();
  return {
    username: accountStore.get().profile?.username ?? username,
    character_id: equipped.character,
    color_id: colorCode(equipped.color, customColor),
  };
}
