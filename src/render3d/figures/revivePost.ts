/** The revive post of the boss rush: a ring that turns on the ground, and a figure in a beam of light. */
import { Mesh, type MeshBasicMaterial, PlaneGeometry, Sprite, SpriteMaterial } from "three";
import { GRID } from "../../core/tuning";
import { creaturePainters } from "../../render2d/things/creaturePainters";
import { createContext } from "../../scenery/baking";
import type { Ctx } from "../../scenery/types";
import { NEAR_CELLS, nearShop } from "../../sim/revivePost";
import { canvasTexture, decalMaterial } from "../materials";
import { DRAW_ORDER, LAND_TOP } from "../space";
import type { Layer, Stage } from "../stage";

/** World pixels. */
const RADIUS = NEAR_CELLS * GRID.cell;
/**
 * World pixels across, eight more than the radius on each side, and canvas texels for each of
 * them.
 */
const FLOOR = { side: 2 * (RADIUS + 8), res: 2 };
/**
 * The foot stands ten world pixels above the picture's lower edge, so the beam has some room below
 * it.
 */
const KEEPER = { w: 170, h: 3.4 * RADIUS + 20, belowFoot: 10, res: 1.5 };
/** Seconds between two pictures of the figure. */
const REPAINT_EVERY = 1 / 8;

/**
 * What lasts from frame to frame; `drawnAt` is the clock time of the last repaint.
 */
interface Post {
  floor: Mesh<PlaneGeometry, MeshBasicMaterial>;
  keeper: Sprite;
  ctx: Ctx;
  drawnAt: number;
}

function makeFloor(): Post["floor"] {
  const { side, res } = FLOOR;
  const ctx = createContext(side * res, side * res)!;
  // The painter draws around the origin in world pixels, so the origin goes to the middle of the
  // canvas.
  ctx.setTransform(res, 0, 0, res, (side * res) / 2, (side * res) / 2);
  // The moment at which its rim is widest.
  creaturePainters.drawShopRing?.(ctx, Math.PI / 4.4, true, 1);
  // Laid flat in the geometry itself, which leaves the mesh's `rotation.y` free to spin the ring
  // about the vertical.
  const geometry = new PlaneGeometry(side / GRID.cell, side / GRID.cell).rotateX(-Math.PI / 2);
  const floor = new Mesh(geometry, decalMaterial(canvasTexture(ctx.canvas)));
  floor.renderOrder = DRAW_ORDER.shadows;
  return floor;
}

function makePost({ root }: Stage): Post {
  const { w, h, belowFoot, res } = KEEPER;
  const ctx = createContext(w * res, h * res)!;
  ctx.setTransform(res, 0, 0, res, (w * res) / 2, (h - belowFoot) * res);
  const map = canvasTexture(ctx.canvas);
  const keeper = new Sprite(new SpriteMaterial({ map, transparent: true, depthWrite: false }));
  // A sprite's centre is counted from its lower edge, so its position is where the foot stands.
  keeper.center.set(0.5, belowFoot / h);
  keeper.scale.set(w / GRID.cell, h / GRID.cell, 1);
  const floor = makeFloor();
  root.add(floor, keeper);
  // A second before zero, so the first update already finds a repaint due.
  return { floor, keeper, ctx, drawnAt: -1 };
}

function repaintKeeper(post: Post, time: number): void {
  const { w, h, belowFoot } = KEEPER;
  post.drawnAt = time;
  // These are world pixels under the context's transform, from h - 10 above the foot to 10 below
  // it: the whole canvas.
  post.ctx.clearRect(-w / 2, belowFoot - h, w, h);
  creaturePainters.drawShopBeam?.(post.ctx, time);
  post.keeper.material.map!.needsUpdate = true;
}

export function buildRevivePost(stage: Stage): Layer {
  let post: Post | null = null;
  return {
    update({ shop, entities }) {
      if (post) post.floor.visible = post.keeper.visible = shop !== null;
      if (!shop) return;
      // Built when a shop first appears, then kept and merely hidden while there is none.
      post ??= makePost(stage);
      const { floor, keeper } = post;
      const time = stage.clock.value;
      const near = nearShop(shop, entities[0].cx + 0.5, entities[0].cy + 0.5);
      floor.position.set(shop.x, LAND_TOP + 0.02, shop.y);
      floor.rotation.y = -0.6 * time;
      // The pulse runs between 0.7 and 1 when the player is near, and between 0.49 and 0.7
      // otherwise.
      floor.material.opacity = (near ? 1 : 0.7) * (0.85 + 0.15 * Math.sin(2.2 * time));
      keeper.position.set(shop.x, LAND_TOP, shop.y);
      // At most eight repaints a second, as each one sends the whole canvas to the GPU again.
      if (time - post.drawnAt >= REPAINT_EVERY) repaintKeeper(post, time);
    },
  };
}
