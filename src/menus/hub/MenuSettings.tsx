import type { ReactNode } from "react";
import { SettingsPanel } from "../../shell/settings/SettingsPanel";
import type { PanelProps } from "./panelTypes";

/** The game's settings, as a panel of the menu. */
export function MenuSettings({ uid }: Pick<PanelProps, "uid">): ReactNode {
  return <SettingsPanel signedIn={uid !== null} />;
}
