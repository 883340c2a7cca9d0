/** Age question, kid lock, parental gate and the account section. */
export const ACCOUNT_TEXTS = {
  "age.kicker": "Welcome to Quillmoor",
  "age.title": "When were you born?",
  "age.why": "This helps us set up the right game for you. It stays on this device.",
  "age.month": "Month",
  "age.year": "Year",
  "age.continue": "Continue",

  "kid.lockTitle": "Online needs a player account",
  "kid.lockBody":
    "To play online, save your progress and join Top Players, make a player account. You only need a player name from the dice and a secret password: no email.",
  "kid.topBody":
    "Top Players shows player accounts. Make a player account (no email needed) to join the list!",
  "kid.offline": "Needs account",
  "kid.ok": "Got it",
  "kid.backToMenu": "Back to menu",
  "kid.playOffline": "Play offline",
  "kid.nameHint": "Pick a fun player name. Tap the dice for another one!",
  "kid.shuffle": "New name",
  "kid.useName": "Use this name",

  "gate.title": "Ask a grown-up",
  "gate.link": "This opens a web page outside the game. A grown-up needs to continue.",
  "gate.settings": "Only a grown-up can change this.",
  "gate.question": "What is {a} × {b}?",
  "gate.answer": "Answer",
  "gate.delete": "Delete",
  "gate.continue": "Continue",
  "gate.cancel": "Cancel",
  "gate.wrong": "Not quite. Here is a new one.",
  "gate.locked": "Too many tries. Please wait {s} seconds.",

  "account.title": "Account",
  "account.signedInAs": "Signed in as {name}",
  "account.signInHint": "Sign in to play online and keep your account.",
  "account.signOut": "Sign out",
  "account.delete": "Delete account",
  "account.deleteTitle": "Delete your account?",
  "account.deleteBody":
    "This permanently deletes your Quillmoor account and everything saved with it: player name, progress, coins, Diamonds, items, match history, invites and your leaderboard entry. It can't be undone.",
  "account.deleteConfirm": "Delete forever",
  "account.deleting": "Deleting…",
  "account.deleted": "Your account has been deleted.",
  "account.deleteFailed": "The account could not be deleted. Check your connection and try again.",
  "account.web": "Or request deletion on our website",

  "legal.homePage": "Home page",
  "legal.privacy": "Privacy policy",
  "legal.changeAge": "Parents: change age",
};
