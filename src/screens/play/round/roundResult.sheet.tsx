/*
 * Shows the result card of a round in several window sizes, for fields of different length, modes
 * and states. `EXAMPLES` lists the cases, `cell` turns one into a rendered card by way of the same
 * rules that judge a real match, and `page` repeats them for a size.
 */
import "../../../shell/tokens.css";
import { sheet } from "../../../core/sheet";
import { writeText } from "../../../core/storage";
import { COLORS } from "../../../data/catalogue/colorCatalogue";
import { defaultSave, storeSave } from "../../../data/player/save";
import { type GameMode, isTeamMode, TEAMS } from "../../../online/rooms/teams";
import { RoundResultScreen } from "./RoundResultScreen";
import { testRound, testRules } from "./testRound";

// The clocks of a sheet stand still: everything is to show where it arrives.
window.matchMedia = () => ({ matches: true }) as MediaQueryList;
/**
 * `!important` lets this win over the animations that the components set themselves.
 */
const STILL = "* { animation: none !important }";

const NAMES = ["Mia", "Jolly Otter 42", "Maximiliane_2014", "Coco", "Mango"];
/**
 * The player's vote is on the second map, which leads by 2 to 1, while the first is the one just
 * played.
 */
const OPTIONS = ["summer", "pirate", "ice", "chocolate"].map((id, i) => ({
  id,
  votes: [1, 2, 0, 0][i],
  mine: i === 1,
  isCurrent: i === 0,
}));

/**
 * `seat` is the index of the player who looks at the card. As the field is sorted by strength, it
 * also sets how well they did.
 */
interface Example {
  mode: GameMode;
  players: number;
  seat: number;
  countdown?: number;
  saving?: boolean;
  dir?: "rtl";
  hostAway?: boolean;
  /** Nobody has seen the end, and the host has gone. */
  forsaken?: boolean;
}

const EXAMPLES: Example[] = [
  { mode: "deathmatch", players: 3, seat: 0 },
  { mode: "deathmatch", players: 16, seat: 1, saving: true },
  { mode: "team_box_rush", players: 6, seat: 1, countdown: 3 },
  { mode: "box_rush", players: 6, seat: 2, dir: "rtl" },
  { mode: "box_rush", players: 2, seat: 0, forsaken: true },
  { mode: "deathmatch", players: 3, seat: 1, hostAway: true, dir: "rtl" },
];

function cell(
  w: number,
  h: number,
  { mode, players, seat, countdown, saving, dir, hostAway, forsaken }: Example,
) {
  // The numbers fall with the index: cells 1800, 900, 600, boxes 24, 23, 22, kos 2, 1, 0. Only the
  // first player is alive, so a battle is decided. Names repeat after five.
  const field = Array.from({ length: players }, (_, i) => ({
    uid: `u:${i}`,
    name: NAMES[i % NAMES.length],
    base: COLORS[i % COLORS.length].base,
    team: isTeamMode(mode) ? TEAMS[i % 3].id : undefined,
    cells: Math.round(1800 / (i + 1)),
    boxes: 24 - i,
    kos: Math.max(0, 2 - i),
    alive: i === 0,
  }));
  // The round has brought a new level: the card is as long as it gets.
  storeSave({ ...defaultSave(), level: 4 });
  // It has to lie below the level 4 of the save, or the card would have no new level to show.
  writeText("qm.seenLevel", "3");
  const match = testRound(field, seat);
  const { ownResult, outcome } = testRules(match, mode);
  const node = (
    <div dir={dir} style={{ height: h, background: "#72d956" }}>
      <style>{STILL}</style>
      <RoundResultScreen
        worldId="summer"
        round={2}
        outcome={outcome(forsaken ? null : ownResult())}
        granted={saving ? null : { xp: 230, coins: 110 }}
        countdown={countdown ?? null}
        hostAway={hostAway}
        roomGone={forsaken}
        options={OPTIONS}
        onVote={() => {}}
        onLeave={() => {}}
      />
    </div>
  );
  return { label: `${mode}, ${players} players`, w, h, node };
}

const page = (name: string, w: number, h: number, examples = EXAMPLES) => ({
  name,
  // The cells are built when the sheet asks for them, since `cell` also writes to the storage.
  cells: () => examples.map((example) => cell(w, h, example)),
});

export default sheet({
  title: "The result of a room's round",
  pages: () => [
    page("small", 320, 568),
    page("phone", 390, 844),
    page("landscape", 740, 360),
    page("desktop", 1440, 900, [EXAMPLES[1]]),
  ],
});
