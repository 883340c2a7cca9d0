import "@fontsource/lilita-one";
import "@fontsource-variable/rubik";
import "./shell/tokens.css";
import { RouterProvider } from "@tanstack/react-router";
import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { router } from "./routes";
import { protectDisplayNames } from "./shell/gate/displayNames";
import "./shell/settings/accountSettings";

protectDisplayNames();

const root = document.getElementById("root");
if (!root) throw new Error("Missing #root element");
createRoot(root).render(
  <StrictMode>
    <RouterProvider router={router} />
  </StrictMode>,
);
