/*
 * Plays campaign levels in the real simulation to check that they last until their goal, that
 * rivals keep coming even when ids run out, and that bots get harder. The helpers work in turns:
 * one clears the rivals, the other lets time pass and judges after each step. That judging
 * matters, since it is what reopens a match the simulation has ended.
 */
import { expect, test } from "vitest";
import { BOT_DIFFICULTY } from "../../core/tuning";
import { findLevel } from "../../data/campaign/campaign";
import { CAMPAIGN_WORLDS } from "../../data/campaign/campaignTable";
import { defaultSave } from "../../data/player/save";
import { eliminateEntity } from "../../sim/eliminate";
import { createEntity, MAX_ENTITIES } from "../../sim/entity";
import { stepMatch } from "../../sim/match";
import type { MatchEntity, MatchState } from "../../sim/types";
import { campaignBotRamp, campaignLevel } from "./level";

const first = campaignLevel(findLevel("s1")!);

/** Lets the match run while everybody stands still: a bot that runs may knock itself out. */
function run(match: MatchState, seconds: number): void {
  for (let time = 0; time < seconds; time += 0.05) {
    // Set before each step, so that rivals who joined in the last one are held still too.
    for (const entity of match.entities) Object.assign(entity, { protect: 1, speed: 0 });
    stepMatch(match, 0.05);
    // More than a check: a judge that finds the goal unmet also clears the end of the match and
    // calls for new rivals.
    expect(first.judge(match)).toBe(false);
  }
}

const rivals = ({ entities }: MatchState): MatchEntity[] =>
  entities.filter((entity) => entity.alive && !entity.isPlayer);

function knockOut(match: MatchState): void {
  for (const rival of rivals(match)) {
    // The run has left everybody protected, so this is lifted before the knockout, which is
    // credited to the player.
    rival.protect = 0;
    eliminateEntity(match, rival, true, match.entities[0]);
  }
}

test("a level goes on without rivals until its goal is met, and new ones keep coming", () => {
  const match = first.build(defaultSave());
  knockOut(match);
  expect(match.over).toBe(true);
  run(match, 1);
  expect(match.over).toBe(false);

  // So many have come that the waves have stopped.
  match.npcWave!.max = match.entities.length;
  run(match, 60);
  for (let newcomer = 0; newcomer < 2; newcomer++) {
    // One comes at a time, because the new wave's limit is one more than the entities present. The
    // 12 seconds below outlast the 5 that it waits.
    expect(rivals(match)).toHaveLength(1);
    knockOut(match);
    run(match, 12);
  }

  match.entities[0].cells = match.landCells;
  expect(first.judge(match)).toBe(true);
  // The judge itself names the player, whose id is 0, as winner.
  expect(match.winnerId).toBe(0);
});

test("when every id is taken, newcomers take those of the fallen", () => {
  const match = first.build(defaultSave());
  const { entities } = match;
  run(match, 1);
  knockOut(match);
  const [, { home, ...look }] = entities;
  // Fills the list with fallen entities. They fall no earlier than the real rivals, and a tie goes
  // to the one listed first, so ids come free in the order 1, 2, 3.
  while (entities.length < MAX_ENTITIES) {
    const crowd = createEntity({ id: entities.length, home, look });
    entities.push(Object.assign(crowd, { alive: false, lifeStatus: "ELIMINATED", eliminatedAt: match.time }));
  }
  run(match, 60);
  for (let newcomer = 1; newcomer <= 3; newcomer++) {
    const [rival, ...others] = rivals(match);
    expect([rival.id, others, entities.length]).toEqual([newcomer, [], MAX_ENTITIES]);
    // The grid and the rival's own count must agree, so no cell of the id's former holder may
    // linger.
    expect(match.owner.filter((id) => id === rival.id)).toHaveLength(rival.cells);
    knockOut(match);
    run(match, 12);
  }
  // At least one first rival and three newcomers have fallen; reusing their ids must not lose a
  // knockout.
  expect(match.playerKOs).toBeGreaterThan(3);
});

test("the bots grow with the campaign", () => {
  const values = (world: number, level: number) => {
    const entry = CAMPAIGN_WORLDS[world].levels[level];
    // The ramp divides by the difficulty's own values, so multiplying by them gives back cells per
    // second and the plain mistake value.
    const { botSpeedScale, botMistakeScale, botIQ } = campaignBotRamp(entry);
    const row = BOT_DIFFICULTY[entry.difficulty];
    return [row.botSpeed * botSpeedScale, row.mistake * botMistakeScale, botIQ].map((n) => +n.toFixed(6));
  };
  expect(values(7, 0)).toEqual([7.4, 0.3, 0.35]);
  // The last level of the last world: speed 9 + 1.1 is cut to the cap of 9.5, mistake is 0.1 ×
  // 0.45, and IQ 0.85 + 0.3 is cut to 1.
  expect(values(23, 4)).toEqual([9.5, 0.045, 1]);
  // In the first worlds only IQ is ramped, from 0.1 at their first level to 1 at their last.
  expect(campaignBotRamp(CAMPAIGN_WORLDS[0].levels[0]).botIQ).toBe(0.1);
  expect(campaignBotRamp(CAMPAIGN_WORLDS[6].levels[4]).botIQ).toBe(1);
});
