/*
 * Asks for a month and a year of birth and hands both to `answerAgeGate`. The two answers live in
 * the component's state, where 0 means not chosen yet, and the button stays disabled until both
 * are set. The form itself leads nowhere: what follows the answer isn't decided here.
 */
import { type FormEvent, type ReactNode, useId, useState } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../kit/Button";
import { Divider } from "../kit/Card";
import { FamilyScreen } from "../kit/FamilyScreen";
import styles from "./AgeGateScreen.module.css";
import { answerAgeGate } from "./ageGate";

/**
 * Counted from 1, which leaves 0 free for "not chosen".
 */
const MONTHS = Array.from({ length: 12 }, (_, i) => i + 1);
/**
 * How many years the list offers: in 2024 it would run from 2024 down to 1925.
 */
const YEARS = 100;

function monthNames(language: string): string[] {
  // English steps in when the browser has no names for the language.
  const format = new Intl.DateTimeFormat([language, "en"], { month: "short" });
  // `Date` counts months from 0. Year and day don't show, and the 15th exists in every month.
  return MONTHS.map((month) => format.format(new Date(2000, month - 1, 15)));
}

/** The first question on a device: when the player was born. */
export function AgeGateScreen(): ReactNode {
  const { lang, t } = useI18n();
  const [month, setMonth] = useState(0);
  const [year, setYear] = useState(0);
  const id = useId();
  const names = monthNames(lang);
  const thisYear = new Date().getFullYear();

  function submit(event: FormEvent): void {
    // Without this the browser would send the form and load the page anew.
    event.preventDefault();
    if (month && year) answerAgeGate(year, month);
  }

  return (
    <FamilyScreen languages>
      <form aria-labelledby={`${id}-title`} className={styles.form} onSubmit={submit}>
        <p className={styles.kicker}>{t("age.kicker")}</p>
        <h2 id={`${id}-title`}>{t("age.title")}</h2>
        <Divider />
        <fieldset aria-labelledby={`${id}-month`}>
          <p id={`${id}-month`} className={styles.label}>
            {t("age.month")}
          </p>
          <div className={styles.months}>
            {MONTHS.map((number) => (
              <button
                key={number}
                type="button"
                aria-pressed={month === number}
                className={styles.month}
                onClick={() => setMonth(number)}
              >
                {names[number - 1]}
              </button>
            ))}
          </div>
        </fieldset>
        <div className={styles.yearField}>
          <label htmlFor={`${id}-year`} className={styles.label}>
            {t("age.year")}
          </label>
          <select
            id={`${id}-year`}
            className={styles.year}
            value={year || ""}
            onChange={(event) => setYear(Number(event.target.value))}
          >
            <option value="" disabled>
              {t("age.year")}
            </option>
            {Array.from({ length: YEARS }, (_, i) => thisYear - i).map((option) => (
              <option key={option}>{option}</option>
            ))}
          </select>
        </div>
        <Button type="submit" kind="go" size="large" wide disabled={!month || !year}>
          {t("age.continue")}
        </Button>
        <p className={styles.why}>{t("age.why")}</p>
      </form>
    </FamilyScreen>
  );
}
