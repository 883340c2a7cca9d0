/** The prompts before leaving a match or the game. */
export const BACK_TEXTS = {
  "back.exitTitle": "Exit game",
  "back.exitBody": "Do you want to exit the game?",
  "back.cancel": "Cancel",
  "back.exitConfirm": "Exit",
  "back.leaveBody": "Leave the match and return to the lobby?",
  "back.liveNote": "The match keeps running while this is open.",
  "back.resume": "Keep playing",
  "back.leaveConfirm": "Leave",
  "back.pausedTitle": "Game paused",
  "back.liveTitle": "Match in progress",
  "back.leaveTitle": "Leave match",
};
