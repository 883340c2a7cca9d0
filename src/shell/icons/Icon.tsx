import type { ReactNode, SVGProps } from "react";
import styles from "./Icon.module.css";
import { ICON_ART } from "./iconArt";

export type IconName = keyof typeof ICON_ART;

interface IconProps extends SVGProps<SVGSVGElement> {
  name: IconName;
  /** Read aloud; an icon without one is decoration. */
  title?: string;
}

/** One picture of the icon set. A class name replaces its size of 20 by 20 pixels. */
export function Icon({ name, title, className, ...rest }: IconProps): ReactNode {
  const mirrored = name === "back" || name === "next";
  return (
    // biome-ignore lint/a11y/noSvgWithoutTitle: without a title it is hidden from those who listen
    <svg
      viewBox="0 0 24 24"
      focusable="false"
      className={`${className ?? styles.plain}${mirrored ? ` ${styles.mirrored}` : ""}`}
      {...(title ? { role: "img" } : { "aria-hidden": true })}
      {...rest}
    >
      {title && <title>{title}</title>}
      {Object.hasOwn(ICON_ART, name) ? ICON_ART[name] : null}
    </svg>
  );
}

/** Drops the emoji with which some translated titles begin, for places that show an icon instead. */
export function stripLeadingEmoji(label: string): string {
  return label
    .replace(/^(?:\p{Extended_Pictographic}|\p{Emoji_Presentation}|\u{FE0F}|\u{200D}|\s)+/u, "")
    .trim();
}
