/** The fleet of a world that has one. */
import type { Texture } from "three";
import { secondsSinceLoad } from "../../core/clock";
import { GRID } from "../../core/tuning";
import { groundStyleFor } from "../../render2d/ground/groundStyles";
import { createContext } from "../../scenery/baking";
import { strokeEllipse } from "../../scenery/kit";
import { paintShipFlags } from "../../scenery/ships/shipArt";
import { bakeShipSprite, shipPoses } from "../../scenery/ships/ships";
import { SHIP_LOOKS, SHIP_SPRITE_BOX } from "../../scenery/ships/shipTables";
import { canvasTexture, spriteMaterial } from "../materials";
import type { Layer, Stage } from "../stage";
import { FigurePool, sizeFigure } from "./figurePool";

/** Texels for each ship unit. */
const RES = 2;
/**
 * The box is measured from the ship's own origin, so `-x0` and `-y0` are where that origin lies
 * inside the picture.
 */
const { x0, y0, w, h } = SHIP_SPRITE_BOX;

/** With its flags and the foam at its waterline, which move only in 2D. */
function shipTexture(look: string, ink: string): Texture {
  const ctx = createContext(w * RES, h * RES)!;
  // The baked sprite has its texels already and is copied one to one. Only afterwards does the
  // transform change to ship units around the ship's origin, which the flags and the foam need.
  ctx.drawImage(bakeShipSprite(look, RES, ink)!, 0, 0);
  ctx.setTransform(RES, 0, 0, RES, -x0 * RES, -y0 * RES);
  paintShipFlags(ctx, SHIP_LOOKS[look], 0, 0, ink);
  strokeEllipse(ctx, 0, 3, 58, 4.5, "rgba(255,255,255,0.55)", 2.2, 0.15, Math.PI - 0.15);
  return canvasTexture(ctx.canvas);
}

export function buildShips(stage: Stage): Layer {
  const { world } = stage;
  const { ink } = groundStyleFor(world.theme);
  // They end with the world, whose ink they wear.
  const textures = new Map<string, Texture>();
  // The poses at time 0 serve only to learn the looks, with one texture for each. `update` relies
  // on later poses bringing no other look.
  for (const { look } of shipPoses(world, 0)) {
    if (!textures.has(look)) textures.set(look, shipTexture(look, ink));
  }
  // A world without ships gets an empty layer, and no pool is made.
  if (textures.size === 0) return {};
  const ships = new FigurePool(stage, stage.discs.soft, (map, mirror) =>
    spriteMaterial(map, w * RES, h * RES, mirror),
  );

  return {
    update() {
      for (const { x, y, dir, width, scale, look, bob, roll } of shipPoses(world, secondsSinceLoad())) {
        const ship = ships.show(textures.get(look)!);
        const unit = scale / GRID.cell;
        // The anchor is the ship's origin as a share of the box, from the left and from the
        // bottom: a box from -40 to 40 would give 0.5. `dir` also turns the sign of the width.
        sizeFigure(ship, w * unit * dir * width, h * unit, -x0 / w, (y0 + h) / h);
        ship.sprite.position.set(x, -bob / GRID.cell, y);
        ship.sprite.material.rotation = -roll * dir;
        ship.shadow.position.set(x + 0.3, 0.01, y + 0.25);
        // However narrow the ship gets, its shadow keeps at least 35 percent of its full length.
        ship.shadow.scale.set(132 * unit * Math.max(0.35, width), 1, 22 * unit);
      }
      ships.hideRest();
    },
  };
}
