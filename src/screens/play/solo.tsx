import { loadSave } from "../../data/player/save";
import type { PlayerSave } from "../../data/types";
import { playWin } from "../../shell/audio/effects";
import { PlayCard } from "./results/PlayCard";
import { settlePlayMatch } from "./settle";
import type { Play, PlayKind, SoloRules } from "./state";

/** The kind of match that these rules describe. */
export function soloKind(rules: SoloRules): PlayKind {
  const { next } = rules;
  return {
    ...rules,
    waiting: "play.preparing",
    begin: async () => soloPlay(rules, loadSave()),
    next: next && (() => soloKind(next())),
    again: () => soloKind(rules.again()),
  };
}

/** A match against bots: one life, and nobody to wait for. */
export function soloPlay(rules: SoloRules, save: PlayerSave): Play {
  const match = rules.build(save);
  const { mission } = rules;
  return {
    match,
    label: rules.label,
    mission: mission && ((t) => mission(match, t)),
    judge: () => match.elimination.eliminated || rules.judge(match),
    settle(show) {
      // A level won by its goal is not `over` here: its card has sounds of its own.
      if (match.over && match.winnerId === match.entities[0].id) playWin();
      settlePlayMatch(match, rules, (card) => show((actions) => <PlayCard card={card} actions={actions} />));
    },
  };
}
