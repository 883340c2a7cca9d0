import type { CSSProperties } from "react";
import type { ColorPair } from "../../../core/color";

/** Gives an element the two shades as `--base` and `--light`. */
export const shades = ({ base, light }: ColorPair): CSSProperties =>
  ({ "--base": base, "--light": light }) as CSSProperties;
