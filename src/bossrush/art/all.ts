/** Hands the art of the boss rush to the renderers, which lie below it. The run's page imports this. */
import { creaturePainters } from "../../render2d/things/creaturePainters";
import { drawMonster, monsterBillboard, warmMonsters } from "./monsterArt";
import { drawShopBeam, drawShopRing } from "./postArt";
import { drawProjectile, projectileAlpha, projectileSprite } from "./projectileArt";

Object.assign(creaturePainters, {
  warmMonsters,
  drawMonster,
  monsterBillboard,
  drawProjectile,
  projectileSprite,
  projectileAlpha,
  drawShopRing,
  drawShopBeam,
});
