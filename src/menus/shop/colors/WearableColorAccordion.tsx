/*
 * Lets a player pick one hex colour by opening a headed panel, choosing a family chip and pressing
 * a dot. The caller owns both the chosen value and the open state, so a click only reports through
 * `onChange` or `onToggle` and the display follows the new props. The family on view is the one
 * piece of local state, and browsing families changes no colour.
 */
import { type CSSProperties, type ReactNode, useState } from "react";
import { COLOR_FAMILIES, type ColorFamily } from "../../../core/color";
import { COLORS, type ColorDef } from "../../../data/catalogue/colorCatalogue";
import { useI18n } from "../../../i18n/I18nProvider";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { FilterChips } from "../FilterChips";
import { shades } from "./shades";
import styles from "./WearableColorAccordion.module.css";

interface WearableColorAccordionProps {
  label: string;
  /** Hex, or empty for none. */
  value: string;
  /**
   * Passed to `onChange` as it stands by the reset button, so an empty default clears the colour.
   */
  defaultValue: string;
  /**
   * Serves twice: beside the title while `value` is empty, and as the reset button's text in place
   * of the general one.
   */
  defaultLabel?: string;
  open: boolean;
  onToggle(): void;
  onChange(value: string): void;
}

/** The free colours of a family, each shade once. */
function dotsOf(family: ColorFamily): ColorDef[] {
  const free = COLORS.filter((color) => color.price === 0 && color.family === family);
  // `find` returns the first colour with that base, so later ones fail the identity check: bases
  // A, B, A leave A, B.
  return free.filter((color) => color === free.find(({ base }) => base === color.base));
}

/** Chooses one colour of a hat, a shirt or a pair of glasses. */
export function WearableColorAccordion(props: WearableColorAccordionProps): ReactNode {
  const { label, value, defaultValue, defaultLabel, open, onToggle, onChange } = props;
  const { t } = useI18n();
  const isChosen = ({ base }: ColorDef): boolean => base.toLowerCase() === value.toLowerCase();
  // Read once on mount, from priced colours too; a value that matches no colour starts at "Reds".
  // Later changes of `value` leave the family alone.
  const [family, setFamily] = useState(() => COLORS.find(isChosen)?.family ?? "Reds");
  return (
    <div className={styles.frame} style={{ "--value": value || "#c9d6ea" } as CSSProperties}>
      <button type="button" className={styles.head} aria-expanded={open} onClick={onToggle}>
        <span className={`${styles.value} ${value ? "" : styles.none}`} />
        <span className={styles.title}>
          {t("wearable.title", { label: label.toUpperCase() })}
          {!value && <small>{defaultLabel}</small>}
        </span>
        <Icon name="chevronDown" className={styles.chevron} />
      </button>
      {open && (
        <div className={styles.body}>
          <div className={styles.hint}>
            <p>{t("wearable.hint")}</p>
            <Button kind="plain" size="small" onClick={() => onChange(defaultValue)}>
              {defaultLabel ?? t("wearable.default")}
            </Button>
          </div>
          <FilterChips
            swipe
            value={family}
            options={COLOR_FAMILIES}
            label={(id) => t(`colorFamily.${id}`).toUpperCase()}
            onPick={setFamily}
          />
          <div className={styles.dots}>
            {dotsOf(family).map((color) => (
              <button
                key={color.id}
                type="button"
                style={shades(color)}
                title={color.name}
                aria-label={`${label} ${color.name}`}
                aria-pressed={isChosen(color)}
                onClick={() => onChange(color.base)}
              />
            ))}
          </div>
        </div>
      )}
    </div>
  );
}
