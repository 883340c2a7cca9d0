import { type ReactNode, useEffect, useMemo, useRef } from "react";
import type { DrawableEntity } from "../../art/characters/types";
import { canvasRatio } from "../../core/pixelRatio";
import { prefersReducedMotion } from "../reducedMotion";
import { isScrolling, watchNearness } from "./nearness";
import { drawPortrait, fitCharacter, type Portrait, type PortraitProps, portraitEntity } from "./portraitFit";

interface CharacterPreviewProps extends PortraitProps {
  /** False shows one still picture. */
  animate?: boolean;
  pose?: DrawableEntity["pose"];
  mood?: string;
  /** Pictures a second at most; 0 for as many as the screen shows. */
  fps?: number;
  /** Lowers the picture until the feet stand on the lower edge of its box, however tall the hat. */
  grounded?: boolean;
}

/** Lists that are scrolled past quickly start nothing. */
const START_DELAY_MS = 110;

/** Canvases that show a figure already. */
const painted = new WeakSet<HTMLCanvasElement>();

/** Draws the portrait, again and again while it is on screen, until the returned function is called. */
function showPortrait(
  ctx: CanvasRenderingContext2D,
  portrait: Portrait,
  animate: boolean,
  fps: number,
): () => void {
  const { canvas } = ctx;
  const ratio = canvasRatio(canvas);
  const side = Math.round(portrait.size * ratio);
  // A new size clears the canvas; otherwise the old picture stays until the new one comes.
  if (canvas.width !== side || canvas.height !== side) canvas.width = canvas.height = side;

  const start = performance.now();
  // Less by 2 ms: a screen's frame that comes a little early counts, or the picture would wait for the next one.
  const pause = fps > 0 ? 1000 / fps - 2 : 0;
  let drawnAt = Number.NEGATIVE_INFINITY;
  let request = 0;

  function draw(now: number): void {
    painted.add(canvas);
    ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
    ctx.clearRect(0, 0, portrait.size, portrait.size);
    try {
      drawPortrait(ctx, portrait, (now - start) / 1000 + 1);
    } catch (error) {
      console.error("[portrait] cannot be drawn", portrait.key, error);
      cancelAnimationFrame(request);
    }
  }

  function step(): void {
    request = requestAnimationFrame(step);
    const now = performance.now();
    if (now - drawnAt < pause || isScrolling()) return;
    drawnAt = now;
    draw(now);
  }

  if (!animate) {
    draw(start);
    return () => {};
  }
  // Whoever changes what a figure wears sees it at once.
  if (painted.has(canvas)) draw(start);
  const unwatch = watchNearness(canvas, { margin: "40px", enter: START_DELAY_MS }, (near) => {
    cancelAnimationFrame(request);
    if (near) step();
  });
  return () => {
    unwatch();
    cancelAnimationFrame(request);
  };
}

/** A character on the spot, alive unless the player wishes for stillness. */
export function CharacterPreview({
  species = "kid",
  base,
  light,
  hat = "",
  shirt = "",
  glasses = "",
  size = 150,
  scale = 1.6,
  center = false,
  animate = true,
  pose = "idle",
  mood = "HAPPY",
  fps = 30,
  grounded = false,
}: CharacterPreviewProps): ReactNode {
  const canvas = useRef<HTMLCanvasElement>(null);
  const portrait = useMemo<Portrait>(
    () => ({
      entity: portraitEntity({ species, base, light, hat, shirt, glasses }, mood, pose),
      size,
      scale,
      center,
      key: [base, light, hat, shirt, glasses, species, size, scale, pose, mood].join("|"),
    }),
    [species, base, light, hat, shirt, glasses, size, scale, center, pose, mood],
  );

  useEffect(() => {
    const ctx = canvas.current?.getContext("2d");
    if (!ctx) return;
    const calm = prefersReducedMotion();
    return showPortrait(ctx, portrait, animate && !calm, fps);
  }, [portrait, animate, fps]);

  useEffect(() => {
    if (!grounded || !canvas.current) return;
    const { ay } = fitCharacter(
      portrait.entity,
      portrait.size,
      portrait.scale,
      portrait.key,
      portrait.center,
    );
    canvas.current.style.translate = `0 ${(1 - ay) * 100}%`;
  }, [portrait, grounded]);

  return <canvas ref={canvas} aria-hidden style={{ width: size, height: size }} />;
}
