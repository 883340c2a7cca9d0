/** The campaign map, and the menu's note for signed-out players. */
export const CAMPAIGN_MAP_TEXTS = {
  "cmap.worlds": "Worlds",
  "cmap.here": "You are here",
  "cmap.world": "World {n}",
  "cmap.level": "Level {n}",
  "cmap.prev": "Previous world",
  "cmap.next": "Next world",
  "cmap.swipeHint": "Swipe or tap the arrows to change world",
  "cmap.lockedPrev": "Win the level before to open this one",
  "cmap.lockedStars": "{n} more stars open this world",
  "cmap.rivalsOne": "1 rival",
  "cmap.rivals": "{n} rivals",
  "cmap.boss": "Boss: {name}",
  "cmap.claimed": "Reward collected",
  "cmap.allStars": "on completion",
  "cmap.inWorld": "{got} / {total} in this world",
  "cmap.mission": "Mission",

  "signedOut.title": "You are not signed in",
  "signedOut.sub": "Your progress is saved on this phone only",
  "signedOut.signIn": "Sign in",
};
