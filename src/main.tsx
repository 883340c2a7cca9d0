import "@fontsource/lilita-one";
import "@fontsource-variable/rubik";
import "./shell/tokens.css";
import { RouterProvider } from "@tanstack/react-router";
import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { waitAtMost } from "./core/patience";
import { initialLanguage } from "./i18n/languages";
import { loadLanguage } from "./i18n/loadLanguage";
import { loadFirstPage, router } from "./routes";
import { ignoreDoubleTaps } from "./shell/doubleTaps";
import { protectDisplayNames } from "./shell/gate/displayNames";
import { loadChosenRenderer3D } from "./shell/gpuRenderer";
import "./shell/settings/accountSettings";

protectDisplayNames();
ignoreDoubleTaps();

const root = document.getElementById("root");
if (!root) throw new Error("Missing #root element");

// The page's code travels beside the language, not after it.
void loadFirstPage();

// The first picture waits a moment for the player's language, rather than show English and turn around.
const language = loadLanguage(initialLanguage()).catch(() => {});
void waitAtMost(1500, language).then(() =>
  createRoot(root).render(
    <StrictMode>
      <RouterProvider router={router} />
    </StrictMode>,
  ),
);

// In the background, so that the first match need not wait for it.
loadChosenRenderer3D();
