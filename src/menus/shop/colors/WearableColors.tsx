/*
 * Turns a wearable category into its colour rows and ties each row to one field of the save. A
 * pick goes from the accordion through `changeLook` into the save, comes back as the row's
 * `value`, and its outcome is handed to `onOutcome`. An empty string stands for no colour in the
 * rows and null stands for it in the save, so the value is converted in both directions.
 */
import { type ReactNode, useState } from "react";
import { hatById } from "../../../data/catalogue/hats";
import { useI18n } from "../../../i18n/I18nProvider";
import type { TextKey } from "../../../i18n/translate";
import type { PanelProps } from "../../hub/panelTypes";
import { changeLook } from "../money/purchases";
import type { Outcome } from "../money/wallet";
import { defaultWearableColors, type WearableCategory } from "../wardrobe";
import { WearableColorAccordion } from "./WearableColorAccordion";
import styles from "./WearableColors.module.css";

/** Shown for a hat that has no tint. */
const UNTINTED = "#ffd24a";

interface ColorRow {
  /**
   * Names the save field that is read and written, and doubles as the row's React key and its mark
   * in the open state.
   */
  field: "hatColor" | "shirtColor" | "shirtAccentColor" | "shirtPrintBg" | "glassesColor";
  labelKey: TextKey;
  /** Empty where the default is no colour at all. */
  reset: string;
}

function rowsOf(category: WearableCategory, id: string): ColorRow[] {
  // A hat's default comes from the catalogue entry itself, so resetting it stores that colour and
  // not null.
  if (category === "hats") return [{ field: "hatColor", labelKey: "wardrobe.hat", reset: hatById(id).color }];
  const { color, accent } = defaultWearableColors(category, id);
  if (category === "glasses")
    return [{ field: "glassesColor", labelKey: "wardrobe.glassesLabel", reset: color }];
  // Resetting the print background sends "", which is stored as null and shown as "" again. Its
  // empty `reset` also gives the row its "none" label.
  return [
    { field: "shirtColor", labelKey: "shop.color.shirtFabric", reset: color },
    { field: "shirtAccentColor", labelKey: "shop.color.shirtGraphic", reset: accent },
    { field: "shirtPrintBg", labelKey: "shop.color.shirtPrintBg", reset: "" },
  ];
}

interface WearableColorsProps extends Pick<PanelProps, "save" | "setSave"> {
  category: WearableCategory;
  /** The item whose own colours are the defaults. */
  id: string;
  /** Whether the new colour reached the account. */
  onOutcome(outcome: Outcome): void;
}

/** The colours of what is worn in a category, one of them open at most. */
export function WearableColors({ category, id, save, setSave, onOutcome }: WearableColorsProps): ReactNode {
  const { t } = useI18n();
  // Holding one field instead of a flag per row is what closes the former row when another opens;
  // null means all are closed.
  const [open, setOpen] = useState<ColorRow["field"] | null>(null);
  return (
    <div className={styles.rows}>
      {rowsOf(category, id).map(({ field, labelKey, reset }) => (
        <WearableColorAccordion
          key={field}
          label={t(labelKey)}
          value={save[field] ?? (field === "hatColor" ? UNTINTED : "")}
          defaultValue={reset}
          defaultLabel={reset ? undefined : t("shop.color.none")}
          open={open === field}
          onToggle={() => setOpen(open === field ? null : field)}
          onChange={(value) =>
            changeLook(setSave, (now) => ({ ...now, [field]: value || null })).then(onOutcome)
          }
        />
      ))}
    </div>
  );
}
