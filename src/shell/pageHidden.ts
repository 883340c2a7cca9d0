import { onAppActive } from "../core/phone";
import { createStore } from "../core/store";

/** True while nobody can see the game. Music, polls and countdowns follow it. */
export const pageHidden = createStore(false);

export const isPageHidden = pageHidden.get;

if (typeof window !== "undefined") {
  const readDocument = (): void => pageHidden.set(document.hidden);
  document.addEventListener("visibilitychange", readDocument);
  window.addEventListener("pageshow", readDocument);
  window.addEventListener("pagehide", () => pageHidden.set(true));
  onAppActive((active) => pageHidden.set(!active));
}
