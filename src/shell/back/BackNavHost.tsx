import { useRouter } from "@tanstack/react-router";
import { type ReactNode, useEffect } from "react";
import { BackConfirmDialog } from "./BackConfirmDialog";
import { installBackButton, setDefaultBackHandler } from "./backButton";
import { openBackPrompt, useBackPrompt } from "./backPrompt";

/** The page that back leads to from a path. */
function sectionParent(path: string): "/" | "/online" | "/io" | "/box-hunt" {
  if (path.startsWith("/room/")) return "/online";
  if (/^\/io\/./.test(path)) return "/io";
  if (/^\/box-hunt\/./.test(path)) return "/box-hunt";
  return "/";
}

/** Gives the phone's back button its last resort, and shows the question that is open. */
export function BackNavHost(): ReactNode {
  const router = useRouter();
  const prompt = useBackPrompt();
  useEffect(() => {
    installBackButton();
    return setDefaultBackHandler(() => {
      const path = router.state.location.pathname.replace(/\/+$/, "") || "/";
      if (path === "/") openBackPrompt({ kind: "exit" });
      else void router.navigate({ to: sectionParent(path) });
    });
  }, [router]);
  return prompt && <BackConfirmDialog key={prompt.id} confirm={prompt} />;
}
