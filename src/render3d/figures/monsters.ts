/** The monsters of the boss rush, whose art comes through `creaturePainters`. */
import { SpriteMaterial, type Texture } from "three";
import { GRID } from "../../core/tuning";
import { creaturePainters, type MonsterBillboard } from "../../render2d/things/creaturePainters";
import type { MatchState, Monster } from "../../sim/types";
import { canvasTexture, SPRITE } from "../materials";
import { shade } from "../shading";
import { discMaterial } from "../shadowDiscs";
import { LAND_TOP } from "../space";
import type { Layer, Stage } from "../stage";
import { type Figure, FigurePool, sizeFigure } from "./figurePool";

/** Texels for each world pixel. */
const RES = 2.5;
/** More than one stage needs. All ten are played in one world, so the textures of earlier stages have to be dropped. */
const MAX_TEXTURES = 160;

/** Null for a monster that is not to be seen. The record holds until the next call. */
export function monsterArt(monster: Monster, { creatureShot }: MatchState): MonsterBillboard | null {
  return (monster.active && creaturePainters.monsterBillboard?.(monster, RES, creatureShot)) || null;
}

function place(figure: Figure, { x, y }: Monster, art: MonsterBillboard): void {
  const { ox, oy, w, h } = art.sprite;
  const { face, shape, shrink } = art;
  const unit = (art.size * art.swell) / GRID.cell;
  sizeFigure(figure, w * unit * face * shape.sx, h * unit * shape.sy, -ox / w, (oy + h) / h);
  figure.sprite.position.set(x, LAND_TOP + art.lift / GRID.cell, y);
  figure.sprite.material.rotation = -(art.sway + shape.tilt) * face;
  figure.shadow.position.set(x, LAND_TOP + 0.012, y + 0.075);
  figure.shadow.scale.set((34 * shrink) / GRID.cell, 1, (14 * shrink) / GRID.cell);
}

export function buildMonsters(stage: Stage): Layer {
  const shadow = discMaterial(2, [
    [0, "rgba(12,8,28,0.66)"],
    [0.6, "rgba(12,8,28,0.4)"],
    [1, "rgba(12,8,28,0)"],
  ]);
  const figures = new FigurePool(stage, shadow, (map, mirror) =>
    shade(new SpriteMaterial({ ...SPRITE, map }), mirror),
  );
  const textures = new Map<HTMLCanvasElement, Texture>();

  function texFor(canvas: HTMLCanvasElement): Texture {
    if (!textures.has(canvas)) textures.set(canvas, canvasTexture(canvas));
    return textures.get(canvas)!;
  }

  function dropTextures(): void {
    for (const texture of textures.values()) texture.dispose();
    textures.clear();
  }

  return {
    update(state) {
      if (textures.size > MAX_TEXTURES) dropTextures();
      for (const monster of state.creatures ?? []) {
        const art = monsterArt(monster, state);
        if (art) place(figures.show(texFor(art.sprite.canvas)), monster, art);
      }
      figures.hideRest();
    },
    workAhead({ creatures, creatureShot }, spent, budget) {
      if (creatures && spent < budget / 2) creaturePainters.warmMonsters?.(creatures, RES, creatureShot);
    },
    dispose: dropTextures,
  };
}
