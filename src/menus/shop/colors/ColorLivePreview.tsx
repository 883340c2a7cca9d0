import { type ReactNode, useMemo } from "react";
import type { ColorPair } from "../../../core/color";
import { importAgain } from "../../../core/importAgain";
import { saveLook } from "../../../data/catalogue/look";
import type { PlayerSave } from "../../../data/types";
import { useI18n } from "../../../i18n/I18nProvider";
import { useFetched } from "../../../shell/kit/useFetched";
import styles from "./ColorLivePreview.module.css";

/** It brings the whole match with it. Where it cannot be fetched, the frame keeps the chosen colour. */
const loadScene = async () => (await importAgain(() => import("../../tutorial/TutorialScene"))).TutorialScene;

/** The player capturing land in a colour. */
export function ColorLivePreview({ save, base, light }: ColorPair & { save: PlayerSave }): ReactNode {
  const { t } = useI18n();
  const Scene = useFetched(loadScene);
  const { species, hat, shirt, glasses } = saveLook(save);
  const name = save.username;
  // Another object would start the scene again.
  const look = useMemo(
    () => ({ species, base, light, hat, shirt, glasses, name }),
    [species, base, light, hat, shirt, glasses, name],
  );
  return (
    <div className={styles.frame} style={{ background: light }}>
      {Scene && Scene !== "failed" && <Scene scene="capture" look={look} bare />}
      <span className={styles.label}>{t("color.livePreview")}</span>
    </div>
  );
}
