/*
 * Shows the starters as a radio group of tiles and passes the picked one to `chooseStarter`. Until
 * the button is pressed the choice exists only in this component. `chooseStarter` then stores it
 * and ends the first run, upon which AppGate puts the page in place of this screen.
 */
import { type ReactNode, useId, useState } from "react";
import { colorPair } from "../../core/color";
import { characterAccent } from "../../data/catalogue/characters";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../kit/Button";
import { FamilyScreen } from "../kit/FamilyScreen";
import { CharacterPreview } from "../portraits/CharacterPreview";
import styles from "./StarterPick.module.css";
import { chooseStarter, STARTERS, type StarterId } from "./starter";

/** A new player's first choice: who to play. */
export function StarterPick(): ReactNode {
  const { t } = useI18n();
  // Nothing is picked beforehand, and null keeps the button disabled.
  const [chosen, choose] = useState<StarterId | null>(null);
  // Serves twice: it ties the heading to the group as its label, and it is the shared `name` that
  // makes the radio buttons exclude one another.
  const titleId = useId();
  return (
    <FamilyScreen>
      <h2 id={titleId}>{t("starter.title")}</h2>
      <div role="radiogroup" aria-labelledby={titleId} className={styles.tiles}>
        {STARTERS.map(({ id, name, species }) => {
          // The same pair colours the tile and the preview on it.
          const { base, light } = colorPair(characterAccent(id));
          return (
            <label
              key={id}
              className={styles.tile}
              style={{ background: `linear-gradient(${light}, ${base})` }}
            >
              <input
                type="radio"
                name={titleId}
                className="visually-hidden"
                checked={chosen === id}
                onChange={() => choose(id)}
              />
              {chosen === id && (
                <span className={styles.check} aria-hidden>
                  ✓
                </span>
              )}
              <CharacterPreview
                species={species}
                base={base}
                light={light}
                size={170}
                scale={2.2}
                pose={chosen === id ? "victory" : "idle"}
              />
              <b>{name}</b>
              <small>{t(`starter.${id}`)}</small>
            </label>
          );
        })}
      </div>
      <Button kind="go" size="large" wide disabled={!chosen} onClick={() => chosen && chooseStarter(chosen)}>
        {t("starter.go")}
      </Button>
    </FamilyScreen>
  );
}
