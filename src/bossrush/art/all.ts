/** Hands the art of the boss rush to the renderers, which lie below it. The run's page imports this. */
import { creaturePainters } from "../../render2d/creaturePainters";
import { drawMonster, warmMonsters } from "./monsterArt";
import { drawShopBeam, drawShopRing } from "./postArt";
import { drawProjectile } from "./projectileArt";

Object.assign(creaturePainters, { warmMonsters, drawMonster, drawProjectile, drawShopRing, drawShopBeam });
