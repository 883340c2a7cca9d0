/*
 * Builds the drawings of the icon set as React elements, once, when the module loads. Path helpers
 * turn centres and radii into path strings, small components give such strings ink, colour and
 * light, and ICON_ART puts the pieces together under the names that Icon accepts. SVG paints in
 * document order, so within an icon the pieces at the back come first. The helpers held in
 * constants have to stand above ICON_ART, which calls them while the module is still loading.
 */
import type { ReactNode } from "react";

/** Three tones of one colour: gloss, body, shade. */
type Tone = readonly [light: string, mid: string, dark: string];

/**
 * Outlines and fine details share this one dark colour. The plain line icons take currentColor
 * instead.
 */
const INK = "#241a4f";
/**
 * In each tone, Solid reads the second colour for the body and the third for the lower edge. The
 * first is used only where an icon names it, as for the light facets of the gem.
 */
const GOLD: Tone = ["#ffe98a", "#ffc62e", "#e2900f"];
const CYAN: Tone = ["#c4f6ff", "#3fd4ff", "#1591d4"];
const PINK: Tone = ["#ffc0dc", "#ff4f9a", "#cc2b73"];
const PURPLE: Tone = ["#dcc6ff", "#9a5cff", "#6531c9"];
const GREEN: Tone = ["#c2f7ae", "#4fd65a", "#279a3c"];
const RED: Tone = ["#ffc2b8", "#ff5a4e", "#c9302a"];
const TAN: Tone = ["#ffd9a0", "#e79a4a", "#a9612a"];
const BLUE: Tone = ["#d9f5ff", "#54c7ff", "#1f7fd0"];
/**
 * Gloss and body are equal here, so the shade alone makes a white shape look thick.
 */
const WHITE: Tone = ["#fff", "#fff", "#c9d2e6"];
const CREAM: Tone = ["#fff", "#fff4dd", "#e5c894"];
/**
 * CYAN moved one step darker: its body serves as the gloss and its shade as the body, and only the
 * last colour is new. The clock therefore follows when CYAN changes.
 */
const DEEP_CYAN: Tone = [CYAN[1], CYAN[2], "#0d6299"];

/** Width of the outline, in units of the view box. */
const OUTLINE = 1.6;
/** How far the shaded lower edge of a shape shows. */
const DEPTH = 1.1;

/**
 * Without "as const" both values would widen to string, which the SVG props do not accept. The
 * round caps also turn a very short line into a dot: "M12 6.9v.1" is the dot on the i of the info
 * icon.
 */
const rounded = { strokeLinejoin: "round", strokeLinecap: "round" } as const;

/**
 * Two half circles, because an arc that ends where it starts draws nothing. disc(12, 12, 6) starts
 * at 6 12, runs to 18 12 and returns. It opens with an absolute M, so discs can be joined into one
 * path, as the skull's eyes are.
 */
const disc = (x: number, y: number, r: number): string =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0Z`;

/** A closed line through points around a centre, each at its own angle (turns from the top) and distance. */
const around = (x: number, y: number, points: [turn: number, r: number][], drop = 0): string =>
  `M${points
    .map(([turn, r]) => {
      const angle = 2 * Math.PI * turn;
      const down = -r * Math.cos(angle);
      return `${(x + r * Math.sin(angle)).toFixed(2)} ${(y + down + (down > 0 ? drop : 0)).toFixed(2)}`;
    })
    .join("L")}Z`;

/** With a drop, its lower half hangs down by so much. */
const star = (x: number, y: number, r: number, drop = 0): string =>
  around(
    x,
    y,
    Array.from({ length: 10 }, (_, i) => [i / 10, i % 2 ? 0.52 * r : r]),
    drop,
  );

/** A star of four points with hollow sides. With a drop, the lowest point hangs down by so much. */
const twinkle = (x: number, y: number, r: number, drop = 0): string => {
  // Distance of the control points from the centre, across and down; being small, it pulls the
  // sides inward. With a radius of 10 around 12 12 it is 2, so the first side runs from 12 2 to 22
  // 12 and bends towards 14 10. A drop moves the bottom point and the two lower control points
  // only, which leaves the upper half the same with and without it.
  const waist = 0.2 * r;
  return (
    `M${x} ${y - r}Q${x + waist} ${y - waist} ${x + r} ${y}Q${x + waist} ${y + waist + drop} ${x} ${y + r + drop}` +
    `Q${x - waist} ${y + waist + drop} ${x - r} ${y}Q${x - waist} ${y - waist} ${x} ${y - r}Z`
  );
};

/**
 * Eight teeth of four points each: up from the root, across the tip, down to the root. Tooth 0 is
 * centred on the top, its tip reaching from -0.025 to 0.025 turns and its foot from -0.0375 to
 * 0.0375. The points must stay in order of their angle, or the outline would cross itself. flat()
 * joins the eight lists into the single one of 32 points that around takes.
 */
const cog = (x: number, y: number, r: number, root: number): string =>
  around(
    x,
    y,
    Array.from({ length: 8 }, (_, i): [number, number][] => [
      [(i - 0.3) / 8, root],
      [(i - 0.2) / 8, r],
      [(i + 0.2) / 8, r],
      [(i + 0.3) / 8, root],
    ]).flat(),
  );

/** Head and shoulders; the point is the middle of the head. */
const person = (x: number, y: number): string =>
  `${disc(x, y, 3.3)}M${x - 5.4} ${y + 10.8}v-1.4a5.4 4.9 0 0 1 10.8 0v1.4Z`;

/**
 * Shared by the full and the empty star, so that both have the same outline.
 */
const STAR = star(12, 12, 9.6);

interface SolidProps {
  d: string;
  tone: Tone;
  /** The shape together with its shaded edge; pointed shapes look frayed without one. */
  under?: string;
  /**
   * Applies to the whole group, so the shaded edge turns with the shape: on a rotated card it no
   * longer points straight down.
   */
  transform?: string;
}

/** A thick shape: outlined in ink all around, its lower edge in shade. */
function Solid({ d, tone, under, transform }: SolidProps): ReactNode {
  // Without "under", the shape is inked twice, in place and moved down by DEPTH, and the body then
  // covers all but the ink around both and a strip of shade. With "under", that one path replaces
  // both, so it has to contain the whole of "d". Half of the stroke lies outside the shape: ink
  // reaches 1.6 beyond it, and 1.1 more below. The coin's disc ends at 20.1, its ink at 22.8,
  // still within the view box of 24.
  return (
    // The fills cover the inner half of the ink.
    <g {...rounded} stroke={INK} strokeWidth={2 * OUTLINE} transform={transform}>
      {!under && <path d={d} />}
      <path
        d={under ?? d}
        fill={tone[2]}
        transform={under ? undefined : `translate(0 ${DEPTH})`}
        paintOrder="stroke"
      />
      <path d={d} fill={tone[1]} stroke="none" />
    </g>
  );
}

interface LineProps {
  d: string;
  color?: string;
  /**
   * For a Tube this is the coloured core alone. The ink comes on top: a core of 2 gives a bar of
   * 5.2.
   */
  width?: number;
  /**
   * Length of a dash, then of a gap. Round caps add half the line's width to both ends of a dash:
   * the ticket's "1.3 2.3" at a width of 1.3 shows dashes of 2.6 with gaps of 1.
   */
  dash?: string;
}

function Line({ d, color = INK, width = OUTLINE, dash }: LineProps): ReactNode {
  // Most of these paths are open, and without fill="none" SVG would fill them in black. With no
  // dash given the attribute is left out, and the line is solid.
  return <path d={d} {...rounded} fill="none" stroke={color} strokeWidth={width} strokeDasharray={dash} />;
}

/** Light on the upper left. */
const Gloss = ({ d }: { d: string }): ReactNode => <Line d={d} color="#fffc" width={1.3} />;

/** A small shape on a larger one, with a thinner outline. */
const Badge = ({ d, fill = GOLD[1] }: { d: string; fill?: string }): ReactNode => (
  <path d={d} {...rounded} fill={fill} stroke={INK} strokeWidth="1.9" paintOrder="stroke" />
);

/** A bar of this colour with ink on both sides. */
const Tube = ({ d, color, width = 2 }: LineProps): ReactNode => (
  <>
    <Line d={d} width={width + 2 * OUTLINE} />
    <Line d={d} color={color} width={width} />
  </>
);

/**
 * A plain function, called while ICON_ART is built. currentColor is resolved where the icon
 * stands, so one drawing serves on dark and on light grounds.
 */
const line = (d: string): ReactNode => <Line d={d} color="currentColor" width={3} />;

/**
 * The body is the same with sound on and off; only the strokes beside it differ, two arcs or a
 * cross. Its own stroke rounds the corners and adds 1.2 on every side, so the horn ends at 12.6.
 * The strokes passed in have to begin clear of that: the first arc starts at 15.6 and its ink at
 * 14.4.
 */
const speaker = (waves: string): ReactNode => (
  <>
    <path
      d="M3.4 9.2v5.6h3.4l4.6 4V5.2l-4.6 4Z"
      {...rounded}
      fill="currentColor"
      stroke="currentColor"
      strokeWidth="2.4"
    />
    <Line d={waves} color="currentColor" width={2.4} />
  </>
);

/** Every icon on a 24 by 24 view box. */
export const ICON_ART = {
  coin: (
    <>
      <Solid d={disc(12, 11.4, 8.7)} tone={GOLD} />
      <path d={disc(12, 11.4, 6.6)} fill={GOLD[2]} />
      <path d={disc(12, 12, 6)} fill={GOLD[1]} />
      <path d={star(12, 12.6, 4.6)} fill={GOLD[2]} />
      <path d={star(12, 11.6, 4.6)} fill={GOLD[0]} />
      <Gloss d="M4.9 9.6A7.5 7.5 0 0 1 9.4 4.5" />
    </>
  ),
  gem: (
    <>
      <Solid d="M7.6 4h8.8l4.4 5.4L12 19.6 3.2 9.4Z" under="M7.6 4h8.8l4.4 5.4L12 21 3.2 9.4Z" tone={CYAN} />
      <path d="M7.6 4 3.2 9.4h5.4L12 4ZM15.4 9.4 12 19.6 8.6 9.4Z" fill={CYAN[0]} />
      <path d="M16.4 4l4.4 5.4h-5.4ZM20.8 9.4 12 19.6l3.4-10.2Z" fill={CYAN[2]} />
      <Gloss d="M7.9 5.9 6.4 7.7" />
    </>
  ),
  diamond: (
    <>
      <Solid d="M6 5.4h11.4l4 5L12 20.2 2.6 10.4Z" under="M6 5.4h11.4l4 5L12 21.4 2.6 10.4Z" tone={BLUE} />
      <path d="M6 5.4l-3.4 5h5.6l3.5-5ZM8.2 10.4 12 20.2l3.6-9.8Z" fill={BLUE[0]} />
      <path d="M17.4 5.4l4 5h-5.8ZM21.4 10.4 12 20.2l3.6-9.8Z" fill={BLUE[2]} />
      <Line d="M2.6 10.4h18.8" width={1.1} />
      <Badge d={twinkle(19.2, 4.9, 3.7)} fill="#fff" />
    </>
  ),
  ticket: (
    <g transform="rotate(-14 12 12)">
      <Solid d="M3 6.4h18v3a2.1 2.1 0 0 0 0 4.2v3H3v-3a2.1 2.1 0 0 0 0-4.2Z" tone={TAN} />
      <Line d="M16.4 7.4v8.6" width={1.3} dash="1.3 2.3" />
      <Badge d={star(9.9, 11.7, 3.9)} />
      <Gloss d="M4.6 7.9H8" />
    </g>
  ),
  star: (
    <>
      <Solid d={STAR} under={star(12, 12, 9.6, 1.3)} tone={GOLD} />
      <Line d="M5.4 10.2l4.4-.7L11.8 5.6" color={GOLD[0]} width={1.5} />
    </>
  ),
  starEmpty: (
    <path
      d={STAR}
      {...rounded}
      fill="#000"
      fillOpacity=".14"
      stroke="#fff"
      strokeOpacity=".55"
      strokeWidth={OUTLINE}
    />
  ),
  xp: (
    <>
      <Solid d={twinkle(11.4, 11, 9.2)} under={twinkle(11.4, 11, 9.2, 1.6)} tone={PURPLE} />
      <Gloss d="M7.2 9.9 9.6 9.2 10.4 6.8" />
      <Badge d={disc(18.8, 18.4, 2.4)} />
    </>
  ),
  play: (
    <Solid
      d="M7.4 4.4v14.2c0 .9 1 1.4 1.7.9l10.3-7.1a1.1 1.1 0 0 0 0-1.8L9.1 3.5c-.7-.5-1.7 0-1.7.9Z"
      tone={WHITE}
    />
  ),
  globe: (
    <>
      <Solid d={disc(12, 11.4, 8.7)} tone={CYAN} />
      <g fill={GREEN[1]}>
        <path d="M9.4 3.1c2.6-.7 4.2 0 4 1.3-.2 1.6-2.6 1.2-3 2.8-.3 1.3 1.4 1.6 1 3-.4 1.5-2.8 1.2-4 .2C6 9.3 4 9.8 3.6 9.2 4.2 6.2 6.5 3.9 9.4 3.1Z" />
        <path d="M20.6 10.4c.5 3.7-1.5 7-4.5 8.6-1.6.4-1.5-1.5-2.5-2.7-1-1.3-.9-2.7.5-3.4 1.2-.6 1.3-2 2.8-2.7 1.3-.6 3.2-.8 3.7.2Z" />
      </g>
      <Gloss d="M5.2 8.6A7.3 7.3 0 0 1 9 4.8" />
    </>
  ),
  map: (
    <>
      <Solid d="M2.6 5.6 8.8 3.4l6.4 2.2 6.2-2.2v13l-6.2 2.4-6.4-2.4-6.2 2.4Z" tone={TAN} />
      <path d="M2.6 5.6 8.8 3.4v13l-6.2 2.4ZM15.2 5.6l6.2-2.2v13l-6.2 2.4Z" fill={TAN[0]} />
      <Line d="M5 15.2c.4-3.8 3-2.4 4.8-3.4s1.2-4.4 4-4.2" color={RED[2]} width={1.6} dash="1.5 2.4" />
      <Line d="M16.8 7.7l3 3M19.8 7.7l-3 3" color={RED[2]} width={1.9} />
    </>
  ),
  book: (
    <>
      <Solid d="M2.4 6.2h19.2v12.4H2.4Z" tone={CYAN} />
      <Badge
        d="M12 6.2C9.8 4.4 7 4 4.6 4.6v11.6c2.6-.5 5.4-.1 7.4 1.5 2-1.6 4.8-2 7.4-1.5V4.6C17 4 14.2 4.4 12 6.2Z"
        fill="#fff"
      />
      <Line d="M12 6.4v11" width={1.2} />
      <Line
        d="M6.8 7.8c1.1-.1 2 .1 2.9.5M6.8 10.9c1.1-.1 2 .1 2.9.5M17.2 7.8c-1.1-.1-2 .1-2.9.5M17.2 10.9c-1.1-.1-2 .1-2.9.5"
        color={CYAN[2]}
        width={1.2}
      />
    </>
  ),
  bag: (
    <>
      <Tube d="M8.2 9V6.8a3.8 3.8 0 0 1 7.6 0V9" color={PINK[0]} width={1.6} />
      <Solid d="M4.6 8.4h14.8l1.2 11.2H3.4Z" tone={PINK} />
      <Gloss d="M6 10.2l-.5 4.6" />
      <Badge d={star(12.2, 14.2, 4)} />
    </>
  ),
  shirt: (
    <>
      <Solid
        d="M8.2 3.4 2.8 6.6l2.4 5.2 2.4-1.2v9h8.8v-9l2.4 1.2 2.4-5.2-5.4-3.2c-.8 1.7-2.2 2.5-3.8 2.5S9 5.1 8.2 3.4Z"
        tone={CYAN}
      />
      <path d="M7.6 17h8.8v2.6H7.6Z" fill={CYAN[2]} />
      <Gloss d="M7.6 5.6 5.2 7.1" />
      <Badge d={star(12, 11.9, 3.5)} />
    </>
  ),
  trophy: (
    <>
      <Tube d="M7 4.8H3.8c0 2.8 1.4 4.6 4 5M17 4.8h3.2c0 2.8-1.4 4.6-4 5" color={GOLD[2]} width={1.3} />
      <Solid d="M10.8 13h2.4l.6 4.6h-3.6Z" tone={GOLD} />
      <Solid d="M7.4 18h9.2v2H7.4Z" tone={TAN} />
      <Solid d="M6.8 2.8h10.4v4.6c0 3-2 5.2-5.2 5.2s-5.2-2.2-5.2-5.2Z" tone={GOLD} />
      <Gloss d="M8.6 4.6v2.6c0 1 .3 1.8.8 2.4" />
    </>
  ),
  cards: (
    <>
      <Solid d="M3.8 4.6h8.8v12.6H3.8Z" tone={CYAN} transform="rotate(-13 8 11)" />
      <g transform="rotate(9 15 13)">
        <Solid d="M10.2 5.6h9.2v13H10.2Z" tone={PINK} />
        <Badge d={star(14.8, 12.2, 3.6)} />
        <Gloss d="M11.8 9.2V7.2h2" />
      </g>
    </>
  ),
  medal: (
    <>
      <Solid d="M5.6 2.6h12.8l-3.6 8.4H9.2Z" tone={CYAN} />
      <path d="M9.4 2.6h5.2l-1.2 9h-2.8Z" fill={PINK[1]} />
      <Solid d={disc(12, 14.6, 5.7)} tone={GOLD} />
      <path d={star(12, 15.4, 3.9)} fill={GOLD[2]} />
      <path d={star(12, 14.6, 3.9)} fill="#fff6c8" />
    </>
  ),
  gift: (
    <>
      <Solid
        d="M12 6.8C8.6 7 5.8 6 6.3 3.9 6.9 1.8 10.8 2.8 12 6.8c1.2-4 5.1-5 5.7-2.9.5 2.1-2.3 3.1-5.7 2.9Z"
        tone={GOLD}
      />
      <Solid d="M4.6 11.4h14.8v8.4H4.6Z" tone={PINK} />
      <path d="M10.2 11.4h3.6v9.5h-3.6Z" fill={GOLD[1]} />
      <Solid d="M3 7.4h18v3.2H3Z" tone={PINK} />
      <path d="M10.2 7.4h3.6v4.3h-3.6Z" fill={GOLD[1]} />
      <Gloss d="M4.2 8.7h3.4" />
    </>
  ),
  info: (
    <>
      <Solid d={disc(12, 11.4, 8.7)} tone={CYAN} />
      <Tube d="M12 11.2v4.6M12 6.9v.1" color="#fff" width={2.5} />
      <Gloss d="M5 9.2A7.4 7.4 0 0 1 8.2 5.1" />
    </>
  ),
  lock: (
    <>
      <Tube d="M7.8 11V7.3a4.2 4.2 0 0 1 8.4 0V11" color="#c9d2e6" width={2.2} />
      <Solid d="M4.4 10.4h15.2v9.2H4.4Z" tone={GOLD} />
      <Line d="M12 13.8v2.7" width={2.6} />
      <Gloss d="M6 13.6v-1.6h2.4" />
    </>
  ),
  crown: (
    <>
      <Solid d="M5 18.8 3.8 8.6l4.6 3.2L12 5.6l3.6 6.2 4.6-3.2L19 18.8Z" tone={GOLD} />
      <path d="M4.6 15.6h14.8l-.4 3.2H5Z" fill={GOLD[0]} />
      <Badge d={disc(3.6, 7.6, 1.8)} />
      <Badge d={disc(12, 4, 2)} />
      <Badge d={disc(20.4, 7.6, 1.8)} />
      <Badge d={disc(12, 14.7, 2.1)} fill={PINK[1]} />
    </>
  ),
  shield: (
    <>
      <Solid
        d="M12 2.6c2.6 1.6 5.4 2.3 8.2 2.3v5.7c0 4.4-3 7.4-8.2 9.4-5.2-2-8.2-5-8.2-9.4V4.9c2.8 0 5.6-.7 8.2-2.3Z"
        tone={RED}
      />
      <path d="M12 2.6v17.4c-5.2-2-8.2-5-8.2-9.4V4.9c2.8 0 5.6-.7 8.2-2.3Z" fill={CYAN[2]} />
      <Badge d={star(12, 11.2, 4.5)} fill="#fff" />
      <Gloss d="M5.6 9.8V6.5c1-.1 2-.3 2.9-.6" />
    </>
  ),
  bolt: (
    <>
      <Solid
        d="M13.8 2.6 5 12.6h5.2L8.4 20.2 18.8 9.4h-5.6l3-6.8Z"
        under="M13.8 2.6 5 12.6l.7 1.2h4.2L8.2 21.6 18.8 9.4h-5.6l3-6.8Z"
        tone={GOLD}
      />
      <Gloss d="M13.4 4.9 9.2 9.7" />
    </>
  ),
  box: (
    <>
      <Solid d="M11.4 2.4 19.8 6.6v9.4l-8.4 4.2L3 16V6.6Z" tone={PURPLE} />
      <path d="M11.4 2.4l8.4 4.2-8.4 4.2L3 6.6Z" fill={PURPLE[0]} />
      <path d="M19.8 6.6v9.4l-8.4 4.2v-9.4Z" fill={PURPLE[2]} />
      <path d="M4.6 9.4l5 2.5v4.9l-5-2.5Z" fill={CREAM[1]} />
      <Line d="M6.2 11.7c.2-.9 1.8-.2 1.7.9-.1.8-.9.6-.9 1.3M7 15.2v.1" width={0.9} />
      <text
        x="17.6"
        y="21.4"
        textAnchor="middle"
        fontFamily="'Lilita One', sans-serif"
        fontWeight="900"
        fontSize="7.5"
        fill={GOLD[1]}
        stroke={INK}
        strokeWidth="0.9"
        paintOrder="stroke"
      >
        ?
      </text>
    </>
  ),
  clock: (
    <>
      <Solid d="M10.6 2.4h2.8v3h-2.8Z" tone={DEEP_CYAN} />
      <Solid d={disc(12, 12.4, 7.7)} tone={DEEP_CYAN} />
      <path d={disc(12, 12.4, 5.4)} fill="#fff" />
      <Line d="M12 9v3.4l2.4 1.5" width={1.8} />
    </>
  ),
  users: (
    <>
      <Solid d={person(15.6, 5.6)} tone={CYAN} />
      <Solid d={person(8.6, 8)} tone={PINK} />
      <Gloss d="M6.9 7.4c.2-.7.7-1.1 1.4-1.3" />
    </>
  ),
  palette: (
    <>
      <Solid
        d="M12 3C6.4 3 2.6 6.7 2.6 11.3c0 4.7 3.9 8.3 9 8.3 1.9 0 2.7-1 2.3-2.4-.4-1.4.4-2.5 2-2.5h2.2c1.9 0 3.3-1.3 3.3-3.5C21.4 6.6 17.4 3 12 3Z"
        tone={CREAM}
      />
      <path d={disc(6.8, 12, 1.8)} fill={PINK[1]} />
      <path d={disc(9, 7.4, 1.8)} fill={GOLD[1]} />
      <path d={disc(14, 6.8, 1.8)} fill={GREEN[1]} />
      <path d={disc(17.8, 10.2, 1.8)} fill={CYAN[1]} />
    </>
  ),
  skull: (
    <>
      <Solid
        d="M12 2.8c-4.9 0-8.4 3.3-8.4 7.7 0 2.7 1.3 4.7 3.4 5.9v3.2h10v-3.2c2.1-1.2 3.4-3.2 3.4-5.9 0-4.4-3.5-7.7-8.4-7.7Z"
        tone={WHITE}
      />
      <path d={disc(8.5, 11, 2.3) + disc(15.5, 11, 2.3)} fill={INK} />
      <Line d="M12 14.2v.4" width={1.5} />
      <Line d="M10.2 17.8v2M13.8 17.8v2" width={1.2} />
    </>
  ),
  sparkle: (
    <>
      <Solid d={twinkle(10.6, 12, 8.6)} under={twinkle(10.6, 12, 8.6, 1.6)} tone={GOLD} />
      <Gloss d="M6.8 11.2 9 10.5 9.8 8.2" />
      <Solid d={twinkle(18.8, 5.2, 3.3)} under={twinkle(18.8, 5.2, 3.3, 1)} tone={PINK} />
    </>
  ),
  speaker: speaker("M15.6 9.2a4.2 4.2 0 0 1 0 5.6M18.8 6.2a8.5 8.5 0 0 1 0 11.6"),
  speakerOff: speaker("M16 9.4l5.2 5.2M21.2 9.4 16 14.6"),
  gear: (
    <>
      <Line d={cog(12, 12, 9.6, 7)} color="currentColor" width={2.2} />
      <Line d={disc(12, 12, 2.8)} color="currentColor" width={2.2} />
    </>
  ),
  settings: (
    <>
      <Solid d={cog(12, 11.4, 9.1, 6.9)} tone={PURPLE} />
      <Badge d={disc(12, 11.4, 3.7)} fill="#fff" />
      <path d={disc(12, 11.4, 1.6)} fill={INK} />
      <Gloss d="M6.6 9.2A6 6 0 0 1 9 6.3" />
    </>
  ),
  close: line("M5.5 5.5l13 13M18.5 5.5l-13 13"),
  back: line("M15 4.5 7.5 12l7.5 7.5"),
  next: line("M9 4.5l7.5 7.5L9 19.5"),
  check: line("M4.5 12.5l5 5.2L19.5 6.5"),
  chevronDown: line("M4.5 9l7.5 7.5L19.5 9"),
} satisfies Record<string, ReactNode>;
