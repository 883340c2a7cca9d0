import "@fontsource/lilita-one";
import "@fontsource-variable/rubik";
import "./shell/tokens.css";
import { RouterProvider } from "@tanstack/react-router";
import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { initialLanguage } from "./i18n/languages";
import { loadLanguage } from "./i18n/loadLanguage";
import { router } from "./routes";
import { protectDisplayNames } from "./shell/gate/displayNames";
import { loadChosenRenderer3D } from "./shell/gpuRenderer";
import "./shell/settings/accountSettings";

protectDisplayNames();

const root = document.getElementById("root");
if (!root) throw new Error("Missing #root element");

// The first picture waits a moment for the player's language, rather than show English and turn around.
const patience = new Promise((done) => setTimeout(done, 1500));
void Promise.race([loadLanguage(initialLanguage()).catch(() => {}), patience]).then(() =>
  createRoot(root).render(
    <StrictMode>
      <RouterProvider router={router} />
    </StrictMode>,
  ),
);

// In the background, so that the first match need not wait for it.
loadChosenRenderer3D();
