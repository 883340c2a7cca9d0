/*
 * Lets the player choose between the flat and the 3D picture of a match. A click stores the
 * choice, marks the card as pressed and has the renderer's code loaded ahead of the next match.
 * The two small drawings share their outlines, so that they show one scene from two angles.
 */
import { type ReactNode, useState } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { loadChosenRenderer3D } from "../gpuRenderer";
import { Section } from "../kit/Card";
import styles from "./GraphicsTab.module.css";
import { type GraphicsMode, getGraphicsMode, setGraphicsMode } from "./graphics";
import panel from "./SettingsPanel.module.css";

/**
 * A text such as "3D (BETA)" loses its closing bracket and the spaces around it, and the
 * translated badge follows the "3D" that is left. A text without such an ending stays whole.
 */
export function GraphicsTab(): ReactNode {
  const { t } = useI18n();
  // Reads the stored mode once, on mounting. The state exists to render the pressed card again and
  // does not follow changes made elsewhere.
  const [mode, setMode] = useState(getGraphicsMode);

  // A plain function, called and not used as `<card>`: a component defined in here would be a new
  // type at each render, and React would rebuild the buttons and lose the focus.
  function card(id: GraphicsMode, picture: ReactNode, label: ReactNode, note: string): ReactNode {
    return (
      <button
        type="button"
        aria-pressed={id === mode}
        className={`${panel.choice} ${styles.card}`}
        onClick={() => {
          // Stored before the loader below is called: that call passes no mode, so the choice has
          // to be in place by then.
          setGraphicsMode(id);
          setMode(id);
          // On a slow line its code would reach the next match too late.
          loadChosenRenderer3D();
        }}
      >
        {picture}
        <strong>{label}</strong>
        <small>{note}</small>
      </button>
    );
  }

  // The text ends with "(BETA)" or its translation, which stands on a badge here.
  const beta = (
    <>
      {t("settings.renderer3d").replace(/\s*\([^)]*\)\s*$/, "")} <em>{t("setui.beta")}</em>
    </>
  );
  // `beta` goes in as elements, not as text, which is why `card` takes its label as a `ReactNode`.
  return (
    <Section title={`🖼️ ${t("settings.renderer")}`}>
      <div className={styles.cards}>
        {card("2d", <FlatPicture />, t("settings.renderer2d"), t("setui.d2Note"))}
        {card("3d", <DeepPicture />, beta, t("setui.d3Note"))}
      </div>
      <p className={styles.note}>{t("setui.nextGame")}</p>
    </Section>
  );
}

/**
 * The outlines are drawn around (0, 0), so that the 3D picture can turn and flatten them about the
 * middle of the land, which reaches 50 to either side and 26 up and down.
 */
const LAND = "M-50-26h100v52h-100Z";
/**
 * Begins at the land's upper left corner and reaches x = 12 on the right, between y = -12 and 8.
 */
const TERRITORY = "M-50-26h46v14h16v20h-62Z";
/**
 * Leaves the territory on its right edge, at (12, -2), and ends at (2, 16), where the flat picture
 * puts the player's centre. Moving one of them means moving the other.
 */
const TRAIL = "M12-2h24v18H2";

/** The same moment of a match, seen straight from above... */
function FlatPicture(): ReactNode {
  return (
    <svg aria-hidden="true" viewBox="0 0 140 72" className={styles.picture} style={{ background: "#5fd3ec" }}>
      <g transform="translate(70 36)" strokeLinejoin="round" strokeLinecap="round">
        <path d={LAND} fill="#8ee06c" stroke="#f6d48e" strokeWidth="8" />
        <path d={TRAIL} fill="none" stroke="#ffb3d4" strokeWidth="9" />
        <path d={TERRITORY} fill="#ff8fc0" stroke="#cc2b73" strokeWidth="3" />
        <circle cx="2" cy="16" r="8" fill="#ffc62e" stroke="#241a4f" strokeWidth="3" />
        <path d="M-1 13v4M5 13v4" stroke="#241a4f" strokeWidth="2.5" />
      </g>
    </svg>
  );
}

/** ...and from aside, with everything standing up. */
function DeepPicture(): ReactNode {
  // SVG applies these from right to left: turn, flatten, then move into place. A greater height
  // lies further up: `tilted(-11)` lands at y = 45, `tilted(4)` at 30. The layers are painted from
  // the lowest up, which gives the land its thickness. The trail's end at (2, 16) comes out near
  // (78, 42), beside the player's shadow.
  const tilted = (height: number): string => `translate(70 ${34 - height}) scale(1 .56) rotate(-24)`;
  return (
    <svg aria-hidden="true" viewBox="0 0 140 72" className={styles.picture} style={{ background: "#2fa9dd" }}>
      <g strokeLinejoin="round" strokeLinecap="round">
        <path d={LAND} transform={tilted(-11)} fill="#1c86bd" stroke="#1c86bd" strokeWidth="12" />
        <path d={LAND} transform={tilted(-8)} fill="#a9612a" stroke="#a9612a" strokeWidth="8" />
        <path d={LAND} transform={tilted(-4)} fill="#dca960" stroke="#dca960" strokeWidth="8" />
        <path d={LAND} transform={tilted(0)} fill="#8ee06c" stroke="#f6d48e" strokeWidth="8" />
        <path d={TRAIL} transform={tilted(0)} fill="none" stroke="#ffb3d4" strokeWidth="9" />
        <path d={TERRITORY} transform={tilted(0)} fill="#cc2b73" stroke="#cc2b73" strokeWidth="3" />
        <path d={TERRITORY} transform={tilted(4)} fill="#ff8fc0" stroke="#ff4f9a" strokeWidth="3" />
        <ellipse cx="80" cy="43" rx="9" ry="4" fill="#241a4f" fillOpacity=".35" />
        <path
          d="M71.5 25a7.5 7.5 0 0 1 15 0v10a7.5 7.5 0 0 1-15 0Z"
          fill="#ffc62e"
          stroke="#241a4f"
          strokeWidth="3"
        />
        <path d="M76.5 25v4M82.5 25v4" stroke="#241a4f" strokeWidth="2.5" />
      </g>
    </svg>
  );
}
