/** The drawings of the top bar's buttons. Each stands once on a page, so its gradients have fixed ids. */
import type { ReactNode } from "react";
import { GOLD, Gradient, starPoints } from "./shapes";

const INK = "#10082e";

/**
 * Called while the module loads, so the exports are finished elements rather than components, and
 * no hook can run in them. Shapes inherit the ink stroke of width 5 from the group unless they set
 * their own.
 */
const drawing = (parts: ReactNode): ReactNode => (
  <svg viewBox="0 0 100 100" aria-hidden focusable="false">
    <g stroke={INK} strokeWidth="5" strokeLinecap="round" strokeLinejoin="round">
      {parts}
    </g>
  </svg>
);

/**
 * Rows 0 and 1 are done: green box, tick and a full line. The last one, at y 70, keeps a white box
 * and a faint line.
 */
export const MISSIONS_ICON_ART = drawing(
  <>
    <Gradient id="top-missions" colors={["#ff7a6b", "#d92c2c"]} />
    <rect x="19" y="10" width="66" height="80" rx="11" fill="url(#top-missions)" />
    <rect x="30" y="18" width="47" height="64" rx="5" fill="#fff6dc" strokeWidth="3" />
    {[30, 50, 70].map((y, row) => (
      <g key={y} strokeWidth="3">
        <rect x="10" y={y - 4} width="18" height="8" rx="4" fill="#cfd4e6" />
        <rect x="36" y={y - 7} width="14" height="14" rx="3.5" fill={row < 2 ? "#4fd65a" : "#fff"} />
        {row < 2 && <path d={`M39.5 ${y}l3 3 4.5-6`} fill="none" stroke="#fff" />}
        <path d={`M57 ${y}h13`} strokeWidth="4.5" opacity={row < 2 ? 1 : 0.3} />
      </g>
    ))}
  </>,
);

/**
 * The percent sign is centred on the disc at 61, 50: its two rings lie 9 to either side and 7
 * above and below.
 */
export const SALE_ICON_ART = drawing(
  <>
    <Gradient id="top-sale-tag" kind="diagonal" colors={GOLD} />
    <Gradient id="top-sale-disc" kind="ball" colors={["#ff8a7a", "#e02424"]} />
    <g transform="rotate(-8 50 50)">
      <path d="M30 20h54a9 9 0 0 1 9 9v42a9 9 0 0 1-9 9H30L6 54a6 6 0 0 1 0-8Z" fill="url(#top-sale-tag)" />
      <circle cx="22" cy="50" r="3.5" fill={INK} />
      <circle cx="61" cy="50" r="23" fill="url(#top-sale-disc)" strokeWidth="4" />
      <g fill="none" stroke="#fff" strokeWidth="4">
        <path d="M69 38 53 62" strokeWidth="5" />
        <circle cx="52" cy="43" r="4" />
        <circle cx="70" cy="57" r="4" />
      </g>
    </g>
  </>,
);

/**
 * Stroked twice along the same path, 15 wide in ink and 6.5 in yellow, which leaves an ink edge of
 * 4.25 on each side.
 */
const BOW = "M50 33C40 8 20 12 27 25c4 7 14 8 23 8 9 0 19-1 23-8C80 12 60 8 50 33Z";

/**
 * The bow comes first so that the lid covers its lower end; the lid in turn overlaps the box by 5,
 * and the ribbon runs over both.
 */
export const GIFT_ICON_ART = drawing(
  <>
    <Gradient id="top-gift" colors={["#ff9cc9", "#ee2f86"]} />
    <path d={BOW} fill="none" strokeWidth="15" />
    <path d={BOW} fill="none" stroke="#ffd23d" strokeWidth="6.5" />
    <rect x="20" y="48" width="60" height="41" rx="7" fill="url(#top-gift)" />
    <rect x="13" y="33" width="74" height="20" rx="6" fill="url(#top-gift)" />
    <path d="M42 33h16v56H42Z" fill="#ffd23d" strokeWidth="4" />
    <path d="M21 41h12" stroke="#fff" strokeWidth="4" opacity="0.8" />
  </>,
);

/**
 * The arcs of radius 9 turn the other way from the corners, so they bite into the ticket's sides.
 * The star's centre is at 52 because its points reach from 30 to about 70, which puts its visible
 * middle at 50.
 */
export const PASS_ICON_ART = drawing(
  <>
    <Gradient id="top-pass" kind="diagonal" colors={GOLD} />
    <g transform="rotate(-10 50 50)">
      <path
        d="M15 22h70a7 7 0 0 1 7 7v12a9 9 0 0 0 0 18v12a7 7 0 0 1-7 7H15a7 7 0 0 1-7-7V59a9 9 0 0 0 0-18V29a7 7 0 0 1 7-7Z"
        fill="url(#top-pass)"
      />
      <polygon points={starPoints(50, 52, 22, 11)} fill="#ff4f9a" strokeWidth="4" />
      <path d="M17 31h12" stroke="#fff" strokeWidth="4" />
    </g>
  </>,
);
