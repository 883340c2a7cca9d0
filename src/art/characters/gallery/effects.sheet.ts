/*
 * Lays out one page of full figures on grass, each showing an effect that depends on a power, a
 * boost, a mood or another field of the entity. The page joins cells generated from the species
 * table with cells written out by hand. Both go through `effectCell`, which stores the fields and
 * the time in a closure and draws the character when the cell is drawn.
 */
import { type SheetCell, sheet } from "../../../core/sheet";
import { SPECIES } from "../../../data/catalogue/species";
import { drawCharacter } from "../drawCharacter";
import type { DrawableEntity } from "../types";
import { facing, GRASS, groundLine, sheetEntity } from "./sheetKit";

/** Units. */
const W = 96;
const GROUND = 126;

function effectCell(label: string, species: string, worn: Partial<DrawableEntity>, time = 1): SheetCell {
  return {
    label,
    w: W,
    h: GROUND + 26,
    draw(ctx, w) {
      groundLine(ctx, w, GROUND);
      ctx.translate(w / 2, GROUND - 5);
      drawCharacter(ctx, sheetEntity(species, worn), { x: 0, y: 0 }, time);
    },
  };
}

/** One species of every power. */
function auraCells(): SheetCell[] {
  // The map is keyed by power, so of several species that share one, the last in the catalogue is
  // shown. Species without a power gather under "none", which is then deleted.
  const wielders = new Map([...SPECIES].map(([species, { power }]) => [power ?? "none", species]));
  wielders.delete("none");
  return [...wielders].map(([power, species]) => effectCell(power, species, {}));
}

/** Seconds at which the idle gesture of the entity 0 is in full swing. */
const GESTURE = 1.93;

export default sheet({
  title: "Powers, boosts and what else surrounds a character",
  pages: () => [
    {
      name: "1",
      scale: 2,
      background: GRASS,
      // In `drawShieldBadge`, time 1 falls in the pause of the glint, as 1 / 0.9 exceeds 1. Time
      // 2.9 leaves 0.3 s, which is step 5 of 16, and 0.4 s of boost halves the opacity.
      cells: () => [
        ...auraCells(),
        effectCell("SPEED", "kid", { boosts: { SPEED: 3 }, dir: { x: 1, y: 0 }, ...facing(40) }),
        effectCell("dash", "fox", { dashTimer: 0.2, ...facing(90) }),
        effectCell("FREEZE", "kid", { boosts: { FREEZE: 3 } }),
        effectCell("SHIELD", "kid", { boosts: { SHIELD: 3 } }),
        effectCell("SHIELD turned, fading", "kid", { boosts: { SHIELD: 0.4 }, ...facing(-90) }, 2.9),
        effectCell("excited", "kid", { mood: "EXCITED" }),
        effectCell("flame puff", "dragonling", facing(40), GESTURE),
        effectCell("scan", "bot", {}, GESTURE),
        effectCell("leader", "kid", { name: "Robin", aonLeader: true }),
        effectCell("leader with a hat", "panda", {
          name: "Ada",
          isPlayer: true,
          aonLeader: true,
          hat: "cap",
        }),
        ...[0, 0.3, 0.6, 0.9].map((deathT) =>
          effectCell(`eliminated ${deathT} s`, "kid", { alive: false, deathT, name: "Robin" }),
        ),
      ],
    },
  ],
});
