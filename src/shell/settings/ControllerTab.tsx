/*
 * Shows the controller settings and writes each pick straight to the shared store, from which
 * `useControllerSettings` hands the new values back. The window's width and the kind of pointer
 * decide between a keyboard guide and the touch controls, and a resize can swap them while the tab
 * is open. The minimap's size is offered either way.
 */
import { type ReactNode, useSyncExternalStore } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import type { TextKey } from "../../i18n/translate";
import { Section } from "../kit/Card";
import styles from "./ControllerTab.module.css";
import {
  type ControlSide,
  type ControlSize,
  setControllerSettings,
  useControllerSettings,
} from "./controller";
import { SegmentedControl } from "./SegmentedControl";

/**
 * Serves the dash button and the minimap alike. Only text keys stand here, since `t` exists only
 * inside a component; the percentages need no translation.
 */
const SIZES: { id: ControlSize; key: TextKey; note: string }[] = [
  { id: "current", key: "settings.sizeCurrent", note: "100%" },
  { id: "medium", key: "settings.sizeMedium", note: "120%" },
  { id: "large", key: "settings.sizeLarge", note: "140%" },
];

/**
 * "right" comes first because the row is laid out from right to left, which puts the first button
 * on the right.
 */
const SIDES: { id: ControlSide; key: TextKey }[] = [
  { id: "right", key: "settings.positionRight" },
  { id: "left", key: "settings.positionLeft" },
];

/** True with a mouse and room for it: such players steer by keyboard. */
function isDesktopPointer(): boolean {
  // Without a window the touch controls are taken.
  if (typeof window === "undefined") return false;
  // Both must hold: with a mouse, a width of 999 still gives the touch controls and 1000 the
  // keyboard guide. The result is a plain boolean, so a resize that stays on one side of the limit
  // renders nothing anew.
  return window.innerWidth >= 1000 && matchMedia("(hover: hover) and (pointer: fine)").matches;
}

/**
 * Stands outside the component to stay the same function at each render; React would otherwise
 * subscribe anew every time. It listens to resizes alone, so a mouse plugged in is noticed at the
 * next resize or render.
 */
function followResize(listener: () => void): () => void {
  window.addEventListener("resize", listener);
  return () => window.removeEventListener("resize", listener);
}

/**
 * Each pick passes only its own field to `setControllerSettings`. The tab keeps no copy of the
 * settings: the pressed button and the sketch both follow the store.
 */
export function ControllerTab(): ReactNode {
  const { t } = useI18n();
  const desktop = useSyncExternalStore(followResize, isDesktopPointer);
  const { dashSide, dashSize, minimapSize } = useControllerSettings();
  const sizes = SIZES.map((size) => ({ ...size, label: t(size.key) }));
  return (
    <>
      {desktop ? (
        <Keyboard />
      ) : (
        <>
          <Section title={`⚡ ${t("settings.dashPosition")}`}>
            <div className={styles.side}>
              <PhoneSketch dashSide={dashSide} />
              {/* In this direction "right" lies on the right. */}
              <div dir="rtl">
                <SegmentedControl
                  label={t("settings.dashPosition")}
                  value={dashSide}
                  options={SIDES.map((side) => ({ ...side, label: t(side.key) }))}
                  onPick={(id) => setControllerSettings({ dashSide: id })}
                />
              </div>
            </div>
          </Section>
          <Section title={`📏 ${t("settings.dashSize")}`}>
            <SegmentedControl
              label={t("settings.dashSize")}
              value={dashSize}
              options={sizes}
              onPick={(id) => setControllerSettings({ dashSize: id })}
            />
          </Section>
        </>
      )}
      <Section title={`🗺️ ${t("settings.minimapSize")}`}>
        <SegmentedControl
          label={t("settings.minimapSize")}
          value={minimapSize}
          options={sizes}
          onPick={(id) => setControllerSettings({ minimapSize: id })}
        />
      </Section>
    </>
  );
}

/** Four keys as they lie on the keyboard, the first one above the others. */
function Keys({ names }: { names: string }): ReactNode {
  // `dir="ltr"` keeps A, S and D in keyboard order on a right-to-left page. The characters serve
  // as React keys, so a name must not hold the same one twice.
  return (
    <span dir="ltr" className={styles.keys}>
      {[...names].map((name) => (
        <kbd key={name}>{name}</kbd>
      ))}
    </span>
  );
}

function Keyboard(): ReactNode {
  const { t } = useI18n();
  return (
    <Section title={`⌨️ ${t("setui.keyboard")}`}>
      <div className={styles.keyboard}>
        <p>
          <Keys names="WASD" />
          {t("setui.or")}
          <Keys names="↑←↓→" />
          <strong>{t("setui.move")}</strong>
        </p>
        <p>
          <kbd className={styles.space}>Space</kbd>
          <strong>⚡ {t("setui.dash")}</strong>
        </p>
      </div>
      <p className={styles.note}>{t("setui.touchNote")}</p>
    </Section>
  );
}

/** A phone in play: the stick under one thumb, the dash button under the other. */
function PhoneSketch({ dashSide }: { dashSide: ControlSide }): ReactNode {
  // The two centres mirror each other about 75, the middle of the 150 wide drawing. With "right"
  // the dash button stands at 113 and the stick at 37, and the lightning bolt moves along with the
  // button.
  const [dash, stick] = dashSide === "right" ? [113, 37] : [37, 113];
  return (
    <svg aria-hidden="true" viewBox="0 0 150 78" className={styles.phone}>
      <rect x="2" y="2" width="146" height="74" rx="13" fill="#241a4f" />
      <rect x="11" y="8" width="128" height="62" rx="6" fill="#7fd86f" />
      <path d="M56 8h46v16H88v14H66V26H56Z" fill="#ff9cc6" />
      <g stroke="#241a4f" strokeWidth="2.5">
        <circle cx={stick} cy="48" r="15" fill="#fff8" />
        <circle cx={stick + 4} cy="45" r="6.5" fill="#fff" />
        <circle cx={dash} cy="48" r="15" fill="#ffb02e" />
      </g>
      <path d="M3-9-6 2h5l-2 8 9-12H1Z" fill="#fff" transform={`translate(${dash} 48)`} />
    </svg>
  );
}
