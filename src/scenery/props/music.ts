/** Instruments and notes of the music world. */
import {
  across,
  blend,
  fillCircle,
  fillCurve,
  fillEllipse,
  fillRect,
  fillRoundRect,
  inFrame,
  linearGradient,
  paletteGradient,
  pickByHue,
  registerProps,
  shadedBall,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
  toneBall,
  toneGradient,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter, Tones } from "../types";

const MUSIC_RED: Tones = { light: "#ff8a8a", mid: "#ef3b5a", dark: "#a01f3a" };
const MUSIC_BRASS = { mid: "#ffc93f", dark: "#c98a12" };
const MUSIC_WOOD: Tones = { light: "#ffbe7a", mid: "#e8893c", dark: "#a5541c" };
/** Dark lacquer. */
const MUSIC_STAGE: Tones = { light: "#6a5a9a", mid: "#3d2f6e", dark: "#1f1640" };
const MUSIC_SKIN = { light: "#fffaf0", dark: "#cbb895" };
const MUSIC_CHROME: Tones = { light: "#f2f4fb", mid: "#b8bfd6", dark: "#6e7690" };
const XYLOPHONE_BARS = ["#ef3b5a", "#ff8f1c", "#ffd23f", "#45c45a", "#3a9cf0", "#a66bf2"];
const NOTE_COLOURS = ["#ff7bd5", "#ffd23f", "#4fd8ff", "#7be35a"];

const MUSIC_SCALE = {
  bigdrum: 0.8,
  guitar: 0.62,
  piano: 1.1,
  speaker: 0.72,
  musicnotes: 0.55,
  xylophone: 0.95,
  microphone: 0.95,
};

// ---------------------------------------------------------------- the drum

const bigdrum: PropPainter = (ctx) => {
  ctx.fillStyle = across(ctx, MUSIC_RED, -26, 26);
  ctx.beginPath();
  // The shell starts at the upper right. The half ellipse adds the right side by itself, as canvas
  // joins it with a straight line, then runs through the lowest point (0,-1) to the left; the fill
  // closes the top.
  ctx.moveTo(26, -40);
  ctx.ellipse(0, -10, 26, 9, 0, 0, Math.PI);
  ctx.lineTo(-26, -40);
  ctx.fill();
  strokeLine(
    ctx,
    [-24, -36, -18, -14, -12, -36, -6, -14, 0, -36, 6, -14, 12, -36, 18, -14, 24, -36],
    MUSIC_BRASS.mid,
    2,
  );
  ctx.fillStyle = MUSIC_BRASS.mid;
  ctx.beginPath();
  ctx.ellipse(0, -10, 26, 9, 0, 0, Math.PI);
  // The way back follows the same curve 2 higher, leaving a thin hoop between the two arcs. It has
  // to run anticlockwise: otherwise it would pass over the top of the ellipse and fill most of it.
  ctx.ellipse(0, -12, 26, 9, 0, Math.PI, 0, true);
  ctx.fill();
  fillEllipse(ctx, 0, -40, 26, 9, blend(ctx, -26, -50, 26, -32, MUSIC_SKIN.light, MUSIC_SKIN.dark));
  // Strokes the path of the skin filled just before, so nothing may be drawn between the two.
  strokeSame(ctx, MUSIC_BRASS.dark, 2.4);
  return true;
};

const drumstick: PropOverlay = (ctx, { p }, clock) => {
  // The negative half of the sine is cut off, so the stick stays down for half of each beat and
  // then lifts by up to 6.
  const lift = Math.max(0, Math.sin(6 * clock + 4 * p));
  // The ring on the skin shows while the stick is down or nearly so, and vanishes once it has
  // clearly lifted.
  if (lift < 0.15) strokeEllipse(ctx, 4, -40, 12, 4, "rgba(255,255,255,0.7)", 1.5);
  inFrame(ctx, [10, -48 - 6 * lift, -0.6], () => {
    fillRoundRect(ctx, -2, -24, 4, 26, 2, MUSIC_WOOD.mid);
    toneBall(ctx, 0, -25, 3.6, MUSIC_WOOD);
  });
};

// ---------------------------------------------------------------- strings and keys

/** The guitar is drawn lying, with its neck along the x axis, and then stood up. */
const GUITAR_LEAN = -Math.PI / 2 + 0.22;

const guitar: PropPainter = (ctx) => {
  // The body's far end is at -20 - 13 = -33 on the lying axis. Moving the frame 33 along the
  // leaning direction brings that point to (0,0), so the guitar stands on the ground at any lean.
  inFrame(ctx, [33 * Math.cos(GUITAR_LEAN), 33 * Math.sin(GUITAR_LEAN), GUITAR_LEAN], () => {
    const wood = paletteGradient(ctx, MUSIC_WOOD, -30, -10, 10, 10);
    fillEllipse(ctx, -20, -2, 13, 12, wood);
    fillEllipse(ctx, -2, -2, 10, 9, wood);
    fillCircle(ctx, -8, -2, 4, MUSIC_STAGE.dark);
    fillRoundRect(ctx, 4, -4, 40, 5, 2, MUSIC_STAGE.mid);
    fillRoundRect(ctx, 42, -6, 10, 9, 2, MUSIC_WOOD.dark);
    // The strings follow the neck and the sound hole, since they have to run over both.
    for (const y of [-4, -2.5, -1, 0.5]) strokeLine(ctx, [-16, y, 44, y], "rgba(255,255,255,0.7)", 0.8);
    fillRoundRect(ctx, -20, -5, 4, 7, 1, MUSIC_STAGE.mid);
  });
  return true;
};

const piano: PropPainter = (ctx) => {
  // The legs come first so that the body covers their upper ends.
  for (const x of [-22, 18, 0]) fillRect(ctx, x - 2, -10, 4, 10, MUSIC_STAGE.dark);
  const body = [-30, -10, -30, -30, -30, -30, -26, -40, -8, -40, 12, -40, 18, -30, 30, -22, 30, -10];
  fillCurve(ctx, body, toneGradient(ctx, MUSIC_STAGE, -30, -40, 30, -10));
  fillRoundRect(ctx, -30, -16, 40, 8, 1.5, "#ffffff");
  // Leaving out 2 makes a gap in the row of black keys, which would otherwise look evenly striped.
  for (const k of [0, 1, 3, 4, 5, 6, 7]) fillRect(ctx, -27 + 5 * k, -16, 2.4, 4.6, MUSIC_STAGE.dark);
  const lid = [-26, -40, -6, -72, -6, -72, 18, -60, 18, -36];
  fillCurve(ctx, lid, blend(ctx, -20, -70, 20, -40, MUSIC_STAGE.light, MUSIC_STAGE.mid));
  strokeLine(ctx, [0, -40, -4, -64], MUSIC_BRASS.mid, 1.6);
  return true;
};

const xylophone: PropPainter = (ctx) => {
  fillRoundRect(ctx, -34, -6, 68, 5, 2, MUSIC_WOOD.dark);
  fillRoundRect(ctx, -34, -20, 68, 5, 2, MUSIC_WOOD.dark);
  XYLOPHONE_BARS.forEach((bar, k) => {
    // Bars 9 wide at a pitch of 11 leave gaps of 2, and the sixth ends at 25 + 9 = 34, flush with
    // the rails.
    const x = -30 + 11 * k;
    // Half the length of a bar, falling from 13 to 7 along the row. Each bar is centred on y =
    // -13, so they shorten evenly at both ends.
    const half = 13 - 1.2 * k;
    const paint = linearGradient(ctx, x, -18 - half, x + 9, -18 + half, [
      [0, "#ffffff"],
      [0.25, bar],
      [1, bar],
    ]);
    fillRoundRect(ctx, x, -13 - half, 9, 2 * half, 2.4, paint);
  });
  for (const [x, tilt] of [
    [-10, -0.5],
    [14, 0.4],
  ]) {
    // Each mallet is drawn upright and turned about a point near the lower end of its stick, so
    // the tilt swings the head out to the side.
    inFrame(ctx, [x, -30, tilt], () => {
      fillRoundRect(ctx, -1.4, -20, 2.8, 22, 1, MUSIC_WOOD.mid);
      shadedBall(ctx, 0, -22, 4, "#fff1a0", "#ffc93f", "#c98a12");
    });
  }
  return true;
};

// ---------------------------------------------------------------- the stage

const speaker: PropPainter = (ctx) => {
  fillRoundRect(ctx, -18, -62, 36, 62, 6, toneGradient(ctx, MUSIC_STAGE, -18, -60, 18, 0));
  shadedBall(ctx, 0, -44, 9, "#d7b0ff", "#a66bf2", "#5b2fa0");
  shadedBall(ctx, 0, -18, 13, "#d7b0ff", "#a66bf2", "#5b2fa0");
  return true;
};

const speakerPulse: PropOverlay = (ctx, { p }, clock) => {
  // A pulse from 0 to 1 that drives everything here. The cones grow with it, while the arc widens
  // from 15 to 23 and fades to nothing at the peak. The centres at -18 and -44 must match the
  // balls in the speaker's still picture.
  const r = 0.5 + 0.5 * Math.sin(8 * clock + 3 * p);
  const cone = `rgba(30,10,60,${0.35 + 0.25 * r})`;
  fillCircle(ctx, 0, -18, 4 + 2 * r, cone);
  fillCircle(ctx, 0, -44, 2.6 + 1.4 * r, cone);
  const wave = 15 + 8 * r;
  strokeEllipse(ctx, 0, -18, wave, wave, `rgba(255,123,213,${0.5 * (1 - r)})`, 2, -0.9, 0.9);
};

const microphone: PropPainter = (ctx) => {
  fillEllipse(ctx, 0, -2, 14, 4, MUSIC_STAGE.dark);
  // Each part overlaps the one below: the stand reaches -54 and the grip starts at -52, so no gap
  // opens between them.
  fillRoundRect(ctx, -1.6, -54, 3.2, 52, 1.5, MUSIC_CHROME.dark);
  fillRoundRect(ctx, -3.6, -66, 7.2, 14, 3, MUSIC_STAGE.mid);
  toneBall(ctx, 0, -70, 7, MUSIC_CHROME);
  for (const y of [-74, -70, -66]) strokeLine(ctx, [-6, y, 6, y], "rgba(60,60,90,0.5)", 0.8);
  return true;
};

// ---------------------------------------------------------------- notes

/** A note with its head at (x, y), or a pair under one beam. */
function musicNote(ctx: Ctx, x: number, y: number, color: string, beamed: boolean): void {
  fillEllipse(ctx, x, y, 6, 4.6, color, -0.4);
  strokeLine(ctx, [x + 5, y - 2, x + 5, y - 24], color, 3);
  // The second head is 16 to the right and 3 lower. Its stem ends 3 lower as well, and the beam
  // slopes by the same 3 to meet both.
  if (beamed) {
    fillEllipse(ctx, x + 16, y + 3, 6, 4.6, color, -0.4);
    strokeLine(ctx, [x + 21, y + 1, x + 21, y - 21], color, 3);
    strokeLine(ctx, [x + 5, y - 22, x + 21, y - 19], color, 5);
  } else {
    strokeCurve(ctx, [x + 5, y - 24, x + 14, y - 20, x + 12, y - 12], color, 3);
  }
}

const musicnotes: PropPainter = (ctx, hue) => {
  // The hue decides twice, picking the colour and, above 0.5, the beamed pair; exactly 0.5 still
  // gives a single note.
  musicNote(ctx, -6, -50, pickByHue(hue, NOTE_COLOURS), hue > 0.5);
  return true;
};

const floatingNote: PropOverlay = (ctx, { p }, clock) => {
  ctx.globalAlpha = 0.9;
  const y = -76 + 3 * Math.sin(2 * clock + 5 * p);
  // p picks the colour: 0.3 gives floor(1.2) = 1, the yellow. The remainder matters at p = 1,
  // where index 4 would lie past the end and wraps to 0.
  musicNote(ctx, 14, y, NOTE_COLOURS[Math.floor(4 * p) % 4], false);
  // The context is used again afterwards, so the alpha must return to 1 or later drawing would
  // come out translucent.
  ctx.globalAlpha = 1;
};

// The painters' names double as prop ids here and must agree with the keys of the scale table.
// Props without a live entry have a still picture alone.
registerProps({
  scale: MUSIC_SCALE,
  art: { bigdrum, guitar, piano, speaker, musicnotes, xylophone, microphone },
  live: { bigdrum: drumstick, speaker: speakerPulse, musicnotes: floatingNote },
  tall: ["piano", "speaker", "microphone"],
  shadow: {
    bigdrum: [22, 5.5, 3, 1.2],
    guitar: [12, 4, 1, 1],
    piano: [34, 8, 3, 1.2],
    speaker: [15, 4, 3, 1.2],
    musicnotes: [0, 0, 0, 0],
    xylophone: [34, 6, 2, 1],
    microphone: [14, 4, 2, 1],
  },
  buckets: { musicnotes: 4 },
});
