import { useRouter } from "@tanstack/react-router";
import { type ReactNode, useEffect } from "react";
import { followAddress } from "../whereabouts";
import { BackConfirmDialog } from "./BackConfirmDialog";
import { installBackButton, setDefaultBackHandler } from "./backButton";
import { openBackPrompt, useBackPrompt } from "./backPrompt";

/** The page that back leads to from a route. */
function sectionParent(route = ""): "/" | "/online" | "/io" | "/box-hunt" {
  if (route.startsWith("/room/")) return "/online";
  if (/^\/io\/./.test(route)) return "/io";
  if (/^\/box-hunt\/./.test(route)) return "/box-hunt";
  return "/";
}

/** Gives the phone's back button its last resort, shows the question that is open, and follows the address. */
export function BackNavHost(): ReactNode {
  const router = useRouter();
  const prompt = useBackPrompt();
  useEffect(() => followAddress(router.history), [router]);
  useEffect(() => {
    installBackButton();
    return setDefaultBackHandler(() => {
      // The address may spell its route otherwise, as "/Room/..." does. None belongs to a page that doesn't exist.
      const [, , found] = router.getMatchedRoutes(router.state.location.pathname);
      const route = found?.fullPath;
      if (route === "/") openBackPrompt({ kind: "exit" });
      else void router.navigate({ to: sectionParent(route) });
    });
  }, [router]);
  return prompt && <BackConfirmDialog key={prompt.id} confirm={prompt} />;
}
