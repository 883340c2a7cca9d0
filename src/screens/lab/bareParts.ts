/** What a page of a lab has in place of a sign-in and a picture. It loads this module anew, as all of the game. */
import type { SupabaseClient } from "@supabase/supabase-js";
import { setBackendClient } from "../../core/backend";
import { accountStore } from "../../data/player/account";
import type { ProfileRow } from "../../data/types";
import type { MatchLoop } from "../matchLoop";

export const NO_PICTURE = {
  canvas: { style: {}, getContext: () => ({}) },
  renderer: { drawFrame() {} },
} as unknown as Pick<MatchLoop, "canvas" | "renderer">;

export function signIn({ client, profile }: { client: SupabaseClient; profile: ProfileRow }): void {
  setBackendClient(client);
  const user = { id: profile.id } as NonNullable<ReturnType<typeof accountStore.get>["user"]>;
  accountStore.set({ session: null, user, profile, loading: false });
}
