import { type ReactNode, useEffect, useRef } from "react";
import { drawCharacter } from "../../art/characters/drawCharacter";
import type { DrawableEntity } from "../../art/characters/types";
import type { CharacterLook } from "../../data/types";

interface CharacterPreviewProps extends Partial<CharacterLook> {
  base: string;
  light: string;
  /** Width and height in pixels. */
  size?: number;
  scale?: number;
  /** False shows one still picture. */
  animate?: boolean;
  pose?: DrawableEntity["pose"];
  mood?: string;
}

/** Where the figure stands in its box, as a part of the height. */
const GROUND = 0.78;

/** The portrait of a character, alive unless the player wishes for stillness. */
export function CharacterPreview({
  base,
  light,
  hat = "",
  shirt = "",
  glasses = "",
  species = "kid",
  size = 150,
  scale = 1.6,
  animate = true,
  pose = "idle",
  mood = "HAPPY",
}: CharacterPreviewProps): ReactNode {
  const canvas = useRef<HTMLCanvasElement>(null);

  useEffect(() => {
    const context = canvas.current?.getContext("2d");
    if (!context) return;
    const ratio = Math.min(window.devicePixelRatio, 2);
    context.canvas.width = context.canvas.height = size * ratio;
    const entity: DrawableEntity = {
      ...{ id: 0, isPlayer: false, name: "", base, light, hat, shirt, glasses, species, mood, pose },
      ...{ dir: { x: 0, y: 1 }, face: 0, alive: true, deathT: 0, dashTimer: 0, boosts: {} },
    };
    const start = performance.now();
    const still = !animate || matchMedia("(prefers-reduced-motion: reduce)").matches;
    let request = 0;
    function draw(now: number): void {
      context!.setTransform(ratio, 0, 0, ratio, 0, 0);
      context!.clearRect(0, 0, size, size);
      context!.translate(size / 2, size * GROUND);
      context!.scale(scale, scale);
      drawCharacter(context!, entity, { x: 0, y: 0 }, Math.max(0, now - start) / 1000 + 1);
      if (!still) request = requestAnimationFrame(draw);
    }
    draw(start);
    return () => cancelAnimationFrame(request);
  }, [base, light, hat, shirt, glasses, species, size, scale, animate, pose, mood]);

  return <canvas ref={canvas} aria-hidden style={{ width: size, height: size }} />;
}
