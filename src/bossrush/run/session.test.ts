/*
 * Runs several linked clients and checks how they count each other's land when they change stage
 * at different times. The first client paints half the board, and the second must see the same
 * team share. Then the clients move on one by one, with a third joining in between. Land from the
 * older stage must vanish for those ahead and stay gone once its holder follows.
 */
import { expect, test } from "vitest";
import { inLab, type LinkLab } from "../../online/lab/linkLab";
import { resetRound } from "../../sim/modes";
import { setOwner, teamPercent } from "../../sim/territory";
import { BOSS_RUSH } from "../monsters/config";
import { arenaMatch } from "../monsters/testArena";
import { RunSession } from "./session";

test("land of the stage before counts for nothing, until its holder has moved on too", () =>
  inLab(1, BOSS_RUSH.gridSize, async (lab: LinkLab<RunSession>) => {
    const { team, gridSize } = BOSS_RUSH;
    const noNpcs = { team, base: "#5b7bff", light: "#a8b9ff", plan: () => null, respawnDelay: 10 };
    const enter = () =>
      lab.add((me) => new RunSession(arenaMatch(me.uid), me, "run", { team, npc: noNpcs })).session;
    const moveOn = (session: RunSession) => {
      session.stage++;
      resetRound(session.game, 3);
    };
    const percents = (...sessions: RunSession[]) =>
      sessions.map(({ game, player }) => Math.round(teamPercent(game, player)));

    const [first, second] = [enter(), enter()];
    await lab.rest(3);
    const { land } = first.game.world;
    // Covers the upper half of the grid, skipping cells that aren't land.
    for (let cell = 0; cell < gridSize * (gridSize >> 1); cell++)
      if (land[cell]) setOwner(first.game, cell, first.player.id);
    await lab.rest(4);
    const [before] = percents(first);
    expect(before).toBeGreaterThan(30);
    expect(percents(second)).toEqual([before]);

    // The first client stays behind and keeps sending its land under the old stage.
    moveOn(second);
    // Whoever loads the page anew asks for snapshots, and those of the old stage come as well.
    const third = enter();
    third.stage = second.stage;
    await lab.rest(8);
    expect(percents(second, third)).toEqual([1, 1]);
    moveOn(first);
    await lab.rest(4);
    expect(percents(first, second, third)).toEqual([1, 1, 1]);
  }));
