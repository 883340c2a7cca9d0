/*
 * Puts the device's settings behind four tabs. One table gives each tab its icon, its text and the
 * component that fills the panel, and the chosen id picks the row. The tab bodies read and write
 * their own settings, so the panel holds nothing but the open tab.
 */
import { type ReactNode, useId, useState } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { LANGUAGES } from "../../i18n/languages";
import { Section } from "../kit/Card";
import { Tabs } from "../kit/Tabs";
import { setAudioSettings, useAudioSettings } from "./audio";
import { ControllerTab } from "./ControllerTab";
import { GraphicsTab } from "./GraphicsTab";
import styles from "./SettingsPanel.module.css";
import { VolumeSlider } from "./VolumeSlider";

/**
 * `AudioTab` and `LanguageTab` can be named here, ahead of their code, because function
 * declarations are hoisted; as constants they would fail on loading. `as const` keeps the ids
 * literal for the type below.
 */
const SETTINGS_TABS = [
  { id: "controller", icon: "🎮", key: "settings.controller", Body: ControllerTab },
  { id: "audio", icon: "🔊", key: "settings.audio", Body: AudioTab },
  { id: "graphics", icon: "✨", key: "settings.graphics", Body: GraphicsTab },
  { id: "language", icon: "🌍", key: "settings.language", Body: LanguageTab },
] as const;

type SettingsTab = (typeof SETTINGS_TABS)[number]["id"];

/** Every setting of the device, in tabs. Its host gives it a title and a way to close it. */
export function SettingsPanel({ signedIn }: { signedIn: boolean }): ReactNode {
  const { t } = useI18n();
  const [tab, setTab] = useState<SettingsTab>("controller");
  const panelId = useId();
  // The row is always found, as `SettingsTab` is made from the ids of this same table. `Body`
  // needs its capital for JSX to take it as a component. Another tab means another component, so
  // the old one is unmounted with its state.
  const { key, Body } = SETTINGS_TABS.find(({ id }) => id === tab)!;
  return (
    <div className={styles.panel}>
      <Tabs<SettingsTab>
        label={t("settings.title")}
        value={tab}
        onPick={setTab}
        panelId={panelId}
        className={styles.tabs}
        options={SETTINGS_TABS.map((option) => ({ ...option, label: t(option.key) }))}
      />
      <div id={panelId} role="tabpanel" aria-label={t(key)} className={styles.body}>
        <Body />
      </div>
      <p className={styles.saved}>☁️ {t(signedIn ? "settings.savedToAccount" : "settings.savedOnDevice")}</p>
    </div>
  );
}

/**
 * The ids double as field names of the audio settings, for reading as well as writing.
 */
const VOLUMES = [
  { id: "master", icon: "🔊", key: "settings.master" },
  { id: "music", icon: "🎵", key: "settings.music" },
  { id: "sfx", icon: "💥", key: "settings.effects" },
] as const;

/**
 * Moving a slider writes that one volume and lifts the mute; the other two volumes are not passed.
 */
function AudioTab(): ReactNode {
  const { t } = useI18n();
  const volumes = useAudioSettings();
  return (
    <Section>
      {VOLUMES.map(({ id, icon, key }) => (
        <VolumeSlider
          key={id}
          icon={icon}
          label={t(key)}
          value={volumes[id]}
          // Whoever moves it wants to hear something; the mute button stands only in matches.
          onChange={(value) => setAudioSettings({ [id]: value, muted: false })}
        />
      ))}
    </Section>
  );
}

/**
 * Each name is marked with its own language and direction, whatever the page uses. The flag and
 * the tick are hidden from screen readers, which learn the choice from `aria-pressed`.
 */
function LanguageTab(): ReactNode {
  const { lang, setLang } = useI18n();
  return (
    <div className={styles.languages}>
      {LANGUAGES.map(({ id, label, flag, dir }) => (
        <button
          key={id}
          type="button"
          lang={id}
          dir={dir}
          aria-pressed={id === lang}
          className={`${styles.choice} ${styles.language}`}
          onClick={() => setLang(id)}
        >
          <span aria-hidden dir="ltr" className={styles.flag}>
            {flagLetters(flag)}
          </span>
          <span className={styles.languageName}>{label}</span>
          {id === lang && <span aria-hidden>✓</span>}
        </button>
      ))}
    </div>
  );
}

/** The two letters of which a flag emoji is made: some systems have no pictures for them. */
function flagLetters(flag: string): string {
  // The regional indicators run from A to Z without a gap, as the capitals do from 65. For 🇮🇱,
  // 127470 and 127473 become 73 and 76, "IL". Spreading the text splits it by code points; by
  // index it would fall into surrogate halves.
  const firstIndicator = 127462;
  return String.fromCodePoint(...[...flag].map((letter) => letter.codePointAt(0)! - firstIndicator + 65));
}
