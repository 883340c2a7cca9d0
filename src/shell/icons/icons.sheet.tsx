/*
 * Lays the icon set out for viewing, every icon in each cell, with one size, ground and reading
 * direction to a cell.
 */
import { sheet } from "../../core/sheet";
import { Icon, type IconName } from "./Icon";
import { ICON_ART } from "./iconArt";

/**
 * Object.keys gives plain strings, hence the cast. A new entry in ICON_ART turns up here by
 * itself.
 */
const NAMES = Object.keys(ICON_ART) as IconName[];

/** All icons at one size; the line icons take the colour of the text. */
const icons = (size: number, dark: boolean, dir?: "rtl") => ({
  label: `${size} px on ${dark ? "dark" : "light"}${dir ? ", right to left" : ""}`,
  w: size > 40 ? 700 : 340,
  h: size > 40 ? 570 : size * 6 + 20,
  node: (
    <div
      dir={dir}
      style={{
        display: "flex",
        flexWrap: "wrap",
        gap: size / 5,
        padding: 10,
        height: "100%",
        alignContent: "start",
        color: dark ? "#fff" : "#241a4f",
        background: dark ? "#2b2160" : "#fff3d6",
      }}
    >
      {NAMES.map((name) => (
        <span key={name} style={{ width: size, height: size }}>
          <Icon name={name} width={size} height={size} className="" />
        </span>
      ))}
    </div>
  ),
});

export default sheet({
  title: "Icons",
  pages: () => [
    {
      name: "all",
      // Each size stands on both grounds. The last cell runs right to left, where the icons that
      // Icon marks as mirrored can be checked.
      cells: () => [
        icons(76, false),
        icons(76, true),
        icons(32, false),
        icons(32, true),
        icons(20, false),
        icons(20, true, "rtl"),
      ],
    },
  ],
});
