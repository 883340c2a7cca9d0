import type { ReactNode } from "react";

export const GOLD = ["#fff3a8", "#ffc62e", "#f09a10"];

/** The corners of a five-pointed star that stands upright, or of a burst with more `points`. */
export function starPoints(x: number, y: number, outer: number, inner = outer * 0.48, points = 5): string {
  return Array.from({ length: points * 2 }, (_, i) => {
    const radius = i % 2 === 0 ? outer : inner;
    const angle = (Math.PI * i) / points;
    return `${(x + Math.sin(angle) * radius).toFixed(1)},${(y - Math.cos(angle) * radius).toFixed(1)}`;
  }).join(" ");
}

/** The outline of a glint with four points. */
export function glintPath(x: number, y: number, r: number): string {
  return `M${x} ${y - r}Q${x} ${y} ${x + r} ${y}Q${x} ${y} ${x} ${y + r}Q${x} ${y} ${x - r} ${y}Q${x} ${y} ${x} ${y - r}Z`;
}

interface GradientProps {
  id: string;
  /** At even distances. */
  colors: string[];
  /** "down" where absent; "ball" is lit from the upper left, "glow" spreads from the middle. */
  kind?: "down" | "diagonal" | "ball" | "glow";
}

export function Gradient({ id, colors, kind = "down" }: GradientProps): ReactNode {
  const stops = colors.map((color, i) => (
    <stop key={color} offset={i / (colors.length - 1)} stopColor={color} />
  ));
  if (kind === "ball" || kind === "glow") {
    return (
      <radialGradient id={id} {...(kind === "ball" && { cx: 0.36, cy: 0.3, r: 0.8 })}>
        {stops}
      </radialGradient>
    );
  }
  return (
    <linearGradient id={id} x2={kind === "diagonal" ? 1 : 0} y2={1}>
      {stops}
    </linearGradient>
  );
}
