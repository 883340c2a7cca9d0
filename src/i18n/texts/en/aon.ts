/** A match in an all-or-nothing world. */
export const AON_TEXTS = {
  "aon.youTook": "You took all of {name}'s land!",
  "aon.youWin": "YOU WIN!",
  "aon.wins": "{name} WINS!",
  "aon.title": "VAD EZ ADEVUDI",
  "aon.reward": "+{n} coins",
  "aon.nextMatch": "Next match in {n}",
  "aon.tagline": "Eliminate a player, take ALL of their land",
  "aon.goal": "First to {pct}% wins!",
  "aon.leader": "Leader",
  "aon.took": "{name} took everything!",

  "iomodes.title": "IO",
  "iomodes.sub": "Choose how to play",
  "iomodes.classic": "CLASSIC",
  "iomodes.classicSub": "The open world. Paint it in your colour.",
  "iomodes.aonSub": "Every elimination takes the whole territory. First to 90% wins.",
  "iomodes.new": "NEW",
};
