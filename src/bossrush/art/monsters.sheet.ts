/*
 * Lays out contact sheets of the boss rush's art: monsters in each state, element and hop pose,
 * their shots, the revive post, portraits and whole stages. Small cells build a monster or shot by
 * hand and pass it to the same drawing functions that the game's renderers are given through
 * "./all", which has to be imported for the stages to show monsters. Stage cells instead set up a
 * real match, arrange its monsters around the player and let them act for about a second before a
 * still is drawn.
 */
import "./all";
import { type SheetCell, sheet } from "../../core/sheet";
import { drawStill } from "../../render2d/frame.sheet";
import { drawShop } from "../../render2d/things/revivePost";
import { inFrame } from "../../scenery/kit";
import { withSeed } from "../../sim/lab/headless";
import { reviveAt } from "../../sim/spawn/spawn";
import type { MatchState, Monster, MonsterKind, ShotKind } from "../../sim/types";
import { isLandAt } from "../../sim/world/land";
import { arenaField, MONSTER_KINDS, SHOT_KINDS } from "../monsters/config";
import { newProjectile } from "../monsters/projectiles";
import { pickShopSpot } from "../monsters/shopSpot";
import { newMonster } from "../monsters/simulation";
import { addMonsters, arenaMatch } from "../monsters/testArena";
import { drawMonster, drawMonsterPortrait } from "./monsterArt";
import { monsterElement } from "./monsterLooks";
import { drawProjectile, projectileSprite } from "./projectileArt";

const KINDS = Object.keys(MONSTER_KINDS) as MonsterKind[];
const SHOTS = Object.keys(SHOT_KINDS) as ShotKind[];
const STATES: Monster["state"][] = ["ROAM", "CHASE", "AIM", "STUNNED"];
const background = "#6b6484";

function monsterCell(
  label: string,
  kind: MonsterKind,
  fields: Partial<Monster>,
  element: ShotKind | null,
): SheetCell {
  const { scale } = MONSTER_KINDS[kind];
  // The defaults show a monster on the run: a speed of 4 is where its forward tilt reaches the
  // full amount. At an age of 0.65 the throb, sin(14.3), is about 0.99, so an aim ring appears at
  // nearly its widest. `fields` comes last and overrides any of it.
  const monster = { ...newMonster(0), kind, vx: 4, hop: 0.2, age: 0.65, ...fields };
  return {
    label,
    w: 104 * scale,
    h: 104 * scale,
    draw(ctx, w, h) {
      // Read before the cell moves its origin; `a` is the horizontal scale, which picks the
      // resolution of the sprite.
      const { a: pixelScale } = ctx.getTransform();
      // The foot point sits low in the cell to leave room for the crest, and right of the middle
      // because the tail reaches out to the left.
      ctx.translate(0.54 * w, 0.81 * h);
      drawMonster(ctx, monster, pixelScale, element);
    },
  };
}

function portraitCell(kind: MonsterKind): SheetCell {
  // Only champion and boss take the "hex" given here; the other kinds have a fixed element and
  // ignore it.
  const element = monsterElement(kind, "hex");
  return {
    label: kind,
    w: 90,
    h: 90,
    // A portrait reaches above its own square, so it starts 45 down.
    draw: (ctx) => inFrame(ctx, [5, 45], () => drawMonsterPortrait(ctx, kind, 0, 92, 0.35, true, element)),
  };
}

/** Left as the 2D frame draws it, right from the sprites of the 3D view. */
function shotCell(kind: ShotKind): SheetCell {
  const shot = { ...newProjectile(), kind, a: -0.4, age: 0.2 };
  return {
    label: kind,
    w: 230,
    h: 100,
    draw(ctx) {
      drawProjectile(ctx, { ...shot, x: 3.5, y: 2.5 });
      // The trail goes first so that the body lies on top of it. Either may be missing.
      for (const sprite of [projectileSprite(shot, "trail"), projectileSprite(shot, "body")]) {
        if (!sprite) continue;
        const { img, rot } = sprite;
        inFrame(ctx, [180, 50, rot, 1 / 3], () => ctx.drawImage(img, -img.width / 2, -img.height / 2));
      }
    },
  };
}

function postCell(near: boolean, zoom: number): SheetCell {
  return {
    label: near ? "at the post" : "the post",
    w: 280,
    h: 400,
    bleed: true,
    draw: (ctx) => inFrame(ctx, [140, 310, 0, zoom], () => drawShop(ctx, { x: 0, y: 0 }, 1, near)),
  };
}

/** A player who stands near the revive post until the stage's monsters have come and fired. */
export function stageInPlay(stage: number): MatchState {
  const game = arenaMatch();
  const post = pickShopSpot("run", stage, 0, arenaField(game), game.world.spawns)!;
  const sync = addMonsters(game, stage);
  game.shop = post;
  // A tenth of the way from the post towards (85, 85): a post at x = 25 puts the player at 31. The
  // monsters are arranged around this exact point, while the player stands on it rounded.
  const inland = { x: post.x + 0.1 * (85 - post.x), y: post.y + 0.1 * (85 - post.y) };
  reviveAt(game, game.entities[0], { x: Math.round(inland.x), y: Math.round(inland.y) });
  game.entities[0].protect = 0;
  for (const monster of sync.monsters) {
    // Four rings at 11, 15, 19 and 23, with 2.4 radians from one id to the next, so that
    // neighbours in the list end up far apart.
    const distance = 11 + (monster.id % 4) * 4;
    monster.x = inland.x + distance * Math.cos(2.4 * monster.id);
    monster.y = inland.y + distance * Math.sin(2.4 * monster.id);
    // A place in the ring may fall on water, and a monster there stays out of the picture.
    monster.active = isLandAt(arenaField(game), monster.x, monster.y);
    // Staggered by id, from -0.3 upwards, so that they don't all act in the same frame.
    monster.cool = 0.03 * monster.id - 0.3;
  }
  // About 0.93 seconds. Only the monsters' side is ticked, not the match itself.
  for (let frame = 0; frame < 28; frame++) sync.tick(1 / 30);
  return game;
}

function stageCell(stage: number, w: number, h: number): SheetCell {
  return {
    label: `stage ${stage}`,
    w,
    h,
    bleed: true,
    // The match is played inside `draw` with a fixed seed, so each drawing starts afresh and
    // repeats the same scene.
    draw: (ctx) =>
      drawStill(
        ctx,
        withSeed(1, () => stageInPlay(stage)),
        w,
        h,
      ),
  };
}

export default sheet({
  title: "The monsters of the boss rush, their shots and the revive post",
  pages: () => [
    {
      name: "states",
      scale: 1.5,
      background,
      cells: () =>
        KINDS.flatMap((kind) =>
          STATES.map((state) => monsterCell(`${kind} ${state}`, kind, { state }, null)),
        ),
    },
    {
      name: "crowned",
      scale: 1.5,
      background,
      // The leading null is a stage without an element, labelled "plain".
      cells: () =>
        (["champion", "boss"] as const).flatMap((kind) =>
          [null, ...SHOTS].map((element) =>
            monsterCell(`${kind} ${element ?? "plain"}`, kind, { state: "CHASE" }, element),
          ),
        ),
    },
    {
      name: "hops",
      scale: 1.5,
      background,
      // The 0.2 puts each phase well inside hop frame `i`. The hue moves along with it, so the six
      // cells also go through the variants: 0, 0, 1, 1, 2, 2.
      cells: () =>
        KINDS.filter((kind) => MONSTER_KINDS[kind].scale < 1.2).flatMap((kind) =>
          [0, 1, 2, 3, 4, 5].map((i) =>
            monsterCell(`${kind} ${i}`, kind, { hop: (i + 0.2) / 6, hue: i / 6 }, null),
          ),
        ),
    },
    {
      name: "shots-and-post",
      scale: 1.5,
      background,
      cells: () => [...SHOTS.map(shotCell), postCell(false, 1), postCell(true, 1), postCell(true, 3)],
    },
    { name: "portraits", scale: 1.5, background, cells: () => KINDS.map(portraitCell) },
    {
      name: "stages",
      scale: 1.5,
      cells: () => [stageCell(4, 390, 800), stageCell(7, 390, 800), stageCell(10, 900, 640)],
    },
  ],
});
