/** Daily missions and daily limits. */
export const DAILY_TEXTS = {
  "dm.title": "Daily missions",
  "dm.open": "Daily missions",
  "dm.newIn": "New missions in {time}",
  "dm.io_win": "Win an IO game",
  "dm.online_win": "Win an ONLINE MATCH against friends",
  "dm.campaign_5": "Finish 5 new campaign levels",
  "dm.claim": "Claim {n}",
  "dm.claimed": "Collected",
  "dm.signIn": "Sign in to claim",
  "dm.foot": "Each mission: {n} coins · new missions every day",
  "dm.loading": "Loading missions…",
  "dm.failed": "Missions could not be loaded right now.",
  "dm.claimFailed": "The reward could not be collected - try again.",
  "dm.got": "+{n} coins!",

  "sale.open": "Sale: {n}% off",

  "xp.dayCap": "Today's XP limit reached - more XP tomorrow",

  "coins.dayCap": "Today's coin limit reached - more coins tomorrow",
};
