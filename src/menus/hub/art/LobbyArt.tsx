/*
 * Draws the pictures of the game modes as inline SVG, in one shared box of 64 by 64. `LobbyArt`
 * makes an id for itself and passes it to the drawing function of the wanted kind, which builds
 * its gradient and clip ids from it. SVG paints in document order, so the order of the elements is
 * what puts one shape in front of another. The small helpers at the top give lines, letters and
 * faces the same ink edge.
 */
import { type ReactNode, useId } from "react";
import { GOLD, Gradient, glintPath, starPoints } from "./shapes";

const ART_INK = "#241a4f";
/**
 * `as const` keeps "round" a literal type, which the SVG props demand. An attribute written after
 * the spread wins, as the thinner `strokeWidth` in `Eye` does.
 */
const ART_OUTLINE = {
  stroke: ART_INK,
  strokeWidth: 2.4,
  strokeLinejoin: "round",
  strokeLinecap: "round",
} as const;
const FINE_OUTLINE = { ...ART_OUTLINE, strokeWidth: 1.6 };

/** A round line; with `edge` it lies on a wider one of ink. */
function Line({ d, color, width, edge = 0 }: { d: string; color: string; width: number; edge?: number }) {
  // The ink goes first and is wider by `edge` on both sides: width 2.6 with edge 1.2 gives an ink
  // line of 5. Strokes within one `d` share their ink, so where they cross, no dark line cuts
  // through the colour.
  return (
    <g fill="none" strokeLinecap="round" strokeLinejoin="round">
      {edge > 0 && <path d={d} stroke={ART_INK} strokeWidth={width + 2 * edge} />}
      <path d={d} stroke={color} strokeWidth={width} />
    </g>
  );
}

/** White letters with an ink edge, around their middle. */
function Letters({ x, y, size, text }: { x: number; y: number; size: number; text: string }) {
  // SVG places text by its baseline, so it is lowered by about a third of its size: 14 at y 18 has
  // its baseline at 22.9. `paintOrder` puts the stroke beneath the fill, so that the ink does not
  // eat into the letters.
  return (
    <text
      x={x}
      y={y + size * 0.35}
      fill="#fff"
      fontSize={size}
      textAnchor="middle"
      paintOrder="stroke"
      style={{ fontFamily: "var(--font-title)" }}
      {...ART_OUTLINE}
    >
      {text}
    </text>
  );
}

/** `look` moves the pupil sideways. */
function Eye({ x, y, r, look }: { x: number; y: number; r: number; look: number }) {
  // The pupil has a radius of 0.58 `r`, so `look` should stay within about 0.42 `r` either way, or
  // it leaves the white. With `r` 3.4 that is 1.4, and the rivals use 1.2.
  return (
    <>
      <ellipse cx={x} cy={y} rx={r} ry={r * 1.15} fill="#fff" {...ART_OUTLINE} strokeWidth={1.2} />
      <circle cx={x + look} cy={y + r * 0.1} r={r * 0.58} fill={ART_INK} />
      <circle cx={x + look - r * 0.2} cy={y - r * 0.15} r={r * 0.2} fill="#fff" />
    </>
  );
}

/** One of two who face each other; `facing` is 1 to the right. */
function Rival({ x, facing, fill }: { x: number; facing: 1 | -1; fill: string }) {
  // Transforms apply from right to left: the face is tilted, then mirrored, then moved into place.
  // Tilt, eyes and gaze thus flip together. Before the tilt, the eyes at -0.5 and 7.5 land at 48.5
  // and 40.5 for the rival at 48, on the side of its opponent.
  return (
    <g transform={`translate(${x} 44) scale(${facing} 1) rotate(-8)`}>
      <path d="M-14 3a14 16 0 0 1 28 0c0 8-6 11-14 11S-14 11-14 3Z" fill={fill} {...ART_OUTLINE} />
      <Line d="M-10.5 0q1-7 7-9.3" color="#fffb" width={2} />
      <Eye x={-0.5} y={0} r={3.4} look={1.2} />
      <Eye x={7.5} y={0} r={3.4} look={1.2} />
      <Line d="M1 7.5q3 2.5 6 0" color={ART_INK} width={1.6} />
    </g>
  );
}

/**
 * Its folds lie at x 23 and 41; the creases and the shaded middle strip in `adventure` repeat
 * these numbers and must move with them.
 */
const MAP = "M5 15 23 10l18 5 18-5v39l-18 5-18-5-18 5Z";
/**
 * Starts at the top middle and runs down the right side first. `heroes` repeats that first half to
 * colour it differently, so a change here is needed there too.
 */
const SHIELD = "M32 20c5 3 10 4 15 4v13c0 11-7 18-15 22-8-4-15-11-15-22V24c5 0 10-1 15-4Z";

/** Each in a box of 64 by 64. `id` begins the ids of its gradients and clips. */
const LOBBY_ART = {
  // The ring is drawn twice: whole and pale behind the globe, then its lower half in gold across
  // the front, so that it seems to run round. Both share radii and tilt. The globe's outline comes
  // after the clipped land and covers its cut edge.
  io: (id: string) => (
    <>
      <Gradient id={`${id}a`} kind="ball" colors={["#b5f1ff", "#3fb4ff", "#1b56d6"]} />
      <clipPath id={`${id}b`}>
        <circle cx="32" cy="32" r="20" />
      </clipPath>
      <ellipse
        cx="32"
        cy="32"
        rx="29"
        ry="10"
        fill="none"
        stroke="#ffe9a8"
        strokeWidth="2.4"
        transform="rotate(-14 32 32)"
      />
      <circle cx="32" cy="32" r="20" fill={`url(#${id}a)`} />
      <g clipPath={`url(#${id}b)`} stroke="#fff" strokeWidth="1.1" strokeLinejoin="round">
        <path d="M10 22h11v-4h9v9h-4v7h-7v4h-9Z" fill="#ff5ea8" />
        <path d="M35 10h18v22h-8v-4h-7v-7h-3Z" fill="#57e06b" />
        <path d="M24 42h6v-9h10v5h6v16H24Z" fill="#ffd23d" />
        <path d="M8 34q26 22 48-8v30H8Z" fill={ART_INK} stroke="none" opacity="0.2" />
      </g>
      <circle cx="32" cy="32" r="20" fill="none" {...ART_OUTLINE} />
      <Line d="M17 26q3-8 11-10" color="#fffd" width={2.4} />
      <g transform="rotate(-14 32 32)">
        <Line d="M3 32a29 10 0 0 0 58 0" color="#ffc62e" width={2.6} edge={1.2} />
      </g>
      <circle cx="58" cy="27" r="4.2" fill="#ff5ea8" {...FINE_OUTLINE} />
      <circle cx="10" cy="43" r="3.6" fill="#b07cff" {...FINE_OUTLINE} />
    </>
  ),
  // The last colour of the glow is fully transparent, so the light fades out just at the rim of
  // its circle. The burst and its letters share the centre 32, 18.
  online: (id: string) => (
    <>
      <Gradient id={`${id}a`} kind="glow" colors={["#fff3a8", "#ffe066aa", "#ffe06600"]} />
      <Gradient id={`${id}b`} kind="ball" colors={["#ffb3d6", "#ff4f9a"]} />
      <Gradient id={`${id}c`} kind="ball" colors={["#c4f6ff", "#22c3f2"]} />
      <Gradient id={`${id}d`} colors={GOLD} />
      <circle cx="32" cy="32" r="31" fill={`url(#${id}a)`} />
      <Rival x={16} facing={1} fill={`url(#${id}b)`} />
      <Rival x={48} facing={-1} fill={`url(#${id}c)`} />
      <polygon points={starPoints(32, 18, 16.5, 11.5, 9)} fill={`url(#${id}d)`} {...FINE_OUTLINE} />
      <Letters x={32} y={18} size={14} text="VS" />
    </>
  ),
  // What is printed on the paper is clipped to the map, and the outline follows late to cover the
  // cut. The star stays outside the clip because it rises above the upper edge.
  adventure: (id: string) => (
    <>
      <Gradient id={`${id}a`} kind="diagonal" colors={["#fff8dc", "#f5cf88"]} />
      <clipPath id={`${id}b`}>
        <path d={MAP} />
      </clipPath>
      <ellipse cx="32" cy="57" rx="25" ry="4" fill={ART_INK} opacity="0.25" />
      <path d={MAP} fill={`url(#${id}a)`} />
      <g clipPath={`url(#${id}b)`}>
        <path d="M0 5h32C29 20 17 28 0 31Z" fill="#54c7ff" />
        <Line d="M9 19q1.5-2 3 0t3 0M17 15.5q1.5-2 3 0t3 0" color="#fff" width={1.2} />
        <path d="M23 5h18v55H23Z" fill="#a9612a" opacity="0.18" />
        <Line d="M23 10v39M41 15v39" color="#a9612a88" width={1} />
        <Line d="M7 16.5 23 12l18 5 16-4.5" color="#fff9" width={1.2} />
      </g>
      <path
        d="M27 33c-1-8 8-10 13-11 8-3 16 1 15 9s-6 12-14 12-13-3-14-10Z"
        fill="#ffe9a0"
        stroke="#d9a04a"
      />
      <path d="M31 33c0-6 6-7 10-8 6-2 11 1 10.5 6S47 39.5 41 39.5 31 37 31 33Z" fill="#4fd65a" />
      <path
        d="M14 46c8 1 8-8 14-7s7-1 10-4"
        fill="none"
        stroke="#e8352e"
        strokeWidth="2.2"
        strokeLinecap="round"
        strokeDasharray="2.5 3.8"
      />
      <Line d="m40.5 27.5 7 7m0-7-7 7" color="#ff4a3d" width={2.8} edge={1.2} />
      <path d="m12.5 32 9 3.5-9 3.5Z" fill="#ff4f9a" {...FINE_OUTLINE} />
      <Line d="M12.5 31.5v15" color={ART_INK} width={1.8} />
      <path d={MAP} fill="none" {...ART_OUTLINE} />
      <polygon points={starPoints(54, 11, 8.5)} fill="#ffd23d" {...FINE_OUTLINE} />
      <path d={glintPath(44, 5, 3.5)} fill="#fff" />
    </>
  ),
  // The handles and the stem come before the cup, which hides their ends; the stem also reaches 2
  // units under the foot. The gradient set on the group is fitted to each shape's own box, not
  // stretched over the whole trophy.
  onechance: (id: string) => (
    <>
      <Gradient id={`${id}a`} kind="diagonal" colors={GOLD} />
      <Line d="M17 14H8c-1 11 3 16 12 18M47 14h9c1 11-3 16-12 18" color="#ffc62e" width={3.2} edge={2.2} />
      <g fill={`url(#${id}a)`} {...ART_OUTLINE}>
        <path d="M28 39h8l2 13H26Z" />
        <path d="M15 8h34v14c0 12-7 20-17 20S15 34 15 22Z" />
        <rect x="19" y="50" width="26" height="9" rx="3" />
      </g>
      <Line d="M19.2 12.5V22q0 4 1.5 7" color="#fff" width={2.2} />
      <path
        d="M32 35c-7-5-10.5-9-10.5-14 0-7 8-8.5 10.5-3.5 2.5-5 10.5-3.5 10.5 3.5 0 5-3.5 9-10.5 14Z"
        fill="#ff3b4e"
        {...FINE_OUTLINE}
      />
      <Letters x={32} y={25} size={13} text="1" />
      <path d={glintPath(56, 6.5, 6)} fill="#fff" />
    </>
  ),
  // The matrix turns x into 64 - x, so the blade tip at 6 appears again at 58. The swords are
  // separate groups, so the second one's ink crosses over the first.
  heroes: (id: string) => (
    <>
      <Gradient id={`${id}a`} colors={["#7fdcff", "#1f6fe0"]} />
      <Gradient id={`${id}b`} colors={["#c39bff", "#6531c9"]} />
      <Gradient id={`${id}c`} colors={GOLD} />
      {["", "matrix(-1 0 0 1 64 0)"].map((mirror) => (
        <g key={mirror} transform={mirror || undefined}>
          <Line d="M6 10 50 52" color="#eaf2ff" width={4.4} edge={2} />
          <Line d="m51 53 6 5.7M46 57l9-9.4" color="#ffc62e" width={3.2} edge={1.8} />
        </g>
      ))}
      <path d={SHIELD} fill={`url(#${id}a)`} />
      <path d="M32 20c5 3 10 4 15 4v13c0 11-7 18-15 22Z" fill={`url(#${id}b)`} />
      <path d={SHIELD} fill="none" {...ART_OUTLINE} />
      <polygon points={starPoints(32, 38.5, 10)} fill={`url(#${id}c)`} {...FINE_OUTLINE} />
      <path d="m23 17-2-11 6.5 4.5L32 3l4.5 7.5L43 6l-2 11Z" fill={`url(#${id}c)`} {...ART_OUTLINE} />
    </>
  ),
  // Horns and feet are drawn before the body, which covers where they join. The opposite signs of
  // `look` turn both eyes towards the middle.
  bossrush: (id: string) => (
    <>
      <Gradient id={`${id}a`} kind="ball" colors={["#ffb3d6", "#ff4f9a", "#c21f6d"]} />
      <g fill="none" strokeDasharray="12 7" strokeLinecap="round">
        <circle cx="32" cy="33" r="29" stroke="#ffe9a8" strokeWidth="3" />
        <circle cx="32" cy="33" r="29" stroke={ART_INK} strokeWidth="0.8" opacity="0.3" />
      </g>
      <g {...ART_OUTLINE}>
        <path d="M17 24C11 19 11 12 13 7c3 5 7 8 13 9ZM47 24c6-5 6-12 4-17-3 5-7 8-13 9Z" fill="#ffd23d" />
        <ellipse cx="22" cy="54" rx="6.5" ry="4" fill="#d92c7c" />
        <ellipse cx="42" cy="54" rx="6.5" ry="4" fill="#d92c7c" />
        <circle cx="32" cy="34" r="20" fill={`url(#${id}a)`} />
      </g>
      <ellipse cx="32" cy="46" rx="11" ry="6.5" fill="#ffd6e9" opacity="0.75" />
      <Eye x={24.5} y={28.5} r={5.4} look={0.8} />
      <Eye x={39.5} y={28.5} r={5.4} look={-0.8} />
      <path d="M22 38q10 3 20 0c-1 12-19 12-20 0Z" fill="#4a0f38" {...FINE_OUTLINE} />
      <path d="m25 39.4 2.4 4.8 2.2-4.2Zm14 0-2.4 4.8-2.2-4.2Z" fill="#fff" />
    </>
  ),
};

/**
 * Taken from the keys above, so a new drawing widens this type by itself, and with it the kinds
 * that `ModeCard` accepts.
 */
export type ArtKind = keyof typeof LOBBY_ART;

/** The picture of a mode. It fills the width of its box. */
export function LobbyArt({ kind, className }: { kind: ArtKind; className?: string }): ReactNode {
  // Ids count for the whole page: with a shared one, `url(#…)` in a second picture would point
  // into the first. React's ids may hold punctuation, which is stripped for use in the reference:
  // `:r1:` becomes `r1`.
  const id = useId().replace(/\W/g, "");
  return (
    <svg viewBox="0 0 64 64" aria-hidden focusable="false" className={className}>
      {LOBBY_ART[kind](id)}
    </svg>
  );
}
