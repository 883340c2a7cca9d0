/** The choice between the IO modes. */
export const MODES_TEXTS = {
  "modes.aonTitle": "VAD EZ ADEVUDI",
  "modes.kicker": "Choose a mode",
  "modes.classicTitle": "CLASSIC IO",
  "modes.classicSub": "Open world - capture as much land as you can",
  "modes.aonSub": "First to 90% wins - stage after stage",
  "modes.maps": "{n} maps",
  "modes.stages": "{n} stages",
  "modes.live": "LIVE {n}",
  "modes.allWon": "Every stage won!",
  "modes.progress": "Stage {n} of {total}",
  "modes.start": "Start at stage 1",

  "classic.playNow": "PLAY NOW",
  "classic.playNowSub": "Jump into the busiest map open to you",
  "classic.open": "Open for you",
  "classic.stars": "Unlock with stars",
  "classic.playing": "{n} playing",

  "journey.quick": "QUICK PLAY",
  "journey.quickSub": "The open room - no stages",
  "journey.next": "YOUR NEXT STAGE",
  "journey.play": "PLAY",
};
