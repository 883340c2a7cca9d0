/*
 * Lists the pictures to take of the online hub and the waiting room, each with its path, sizes and
 * steps. Most of them answer the server's requests in the browser: `prepare` sets up the routes,
 * and `steps` brings the page to the state worth showing. Helpers supply the defaults, which a
 * single shot can override.
 */
import type { Page } from "playwright-core";
import { type ScreenName, type SheetShot, shots } from "../../core/sheet";
import { CHARACTERS } from "../../data/catalogue/characters";
import { COLORS } from "../../data/catalogue/colorCatalogue";
import type { Room } from "../../online/rooms/api";
import type { LobbyRoomEntry } from "../../online/rooms/calls";
import { GAME_MODES } from "../../online/rooms/teams";
import { testRoom, testSeat } from "../../online/rooms/testRows";

const SIZES: ScreenName[] = ["small", "landscape", "desktop"];
const NAMES = ["Mia", "Jolly Otter 42", "Maximiliane_2014", "Noa", "Brave Panda 7"];

/**
 * The remainders mix the cases: entry 1 has the code QM-2145, 9 players and a PIN, while entry 2
 * is full with 16 of 16.
 */
const ROOMS = ["summer", "volcano", "ice", "underwater", "candy", "pirate", "space", "dragon"].map(
  (world, i): LobbyRoomEntry => ({
    id: world,
    code: `QM-${1234 + 911 * i}`,
    world,
    players: [3, 9, 16, 1][i % 4],
    max_players: 16,
    is_private: i % 3 === 1,
    game_mode: GAME_MODES[i % 4],
  }),
);

const loaded = (page: Page) => page.getByRole("main").waitFor();

/**
 * `more` is spread last, so a shot's own `size` or `steps` replaces the default.
 */
const hub = (name: string, more: Partial<SheetShot> = {}): SheetShot => ({
  name,
  path: "/online",
  account: "mia",
  size: SIZES,
  steps: loaded,
  ...more,
});

const withRooms = (page: Page) =>
  page.route("**/rpc/list_lobby_rooms", (route) => route.fulfill({ json: ROOMS }));

/** Answers in the server's place with a room in which the visitor has the first or the second seat. */
function lobby(
  name: string,
  role: "host" | "guest",
  seats: number,
  columns: Partial<Room>,
  more: Partial<SheetShot> = {},
): SheetShot {
  async function prepare(page: Page): Promise<void> {
    // Runs in the page, where the stored session is. The handlers call it at each request, not
    // while the routes are being set up.
    const ownId = () => page.evaluate((): string => JSON.parse(localStorage["quillmoor.auth"]).user.id);
    // For a guest the host is "0", the id that the first seat gets below.
    await page.route("**/rpc/find_room_by_code", async (route) =>
      route.fulfill({ json: [testRoom({ host_id: role === "host" ? await ownId() : "0", ...columns })] }),
    );
    await page.route("**/room_players?*", async (route) => {
      const me = await ownId();
      // The visitor takes seat 0 as host or seat 1 as guest; the other seats have their index as
      // id. Seats 1, 4, 7 and so on are ready, so a guest is ready from the start and a host
      // isn't.
      const json = Array.from({ length: seats }, (_, i) =>
        testSeat(i === (role === "host" ? 0 : 1) ? me : String(i), {
          username: NAMES[i % NAMES.length],
          character_id: CHARACTERS[(7 * i) % CHARACTERS.length].id,
          color_id: COLORS[i % COLORS.length].id,
          is_ready: i % 3 === 1,
        }),
      );
      await route.fulfill({ json });
    });
  }
  return {
    name,
    path: `/room/${testRoom().code}`,
    account: "mia",
    size: SIZES,
    prepare,
    steps: loaded,
    ...more,
  };
}

/**
 * Replaces `loaded` as the steps; the click itself waits for the text to appear.
 */
const press = (name: string) => (page: Page) => page.getByText(name).click();

/**
 * Each game mode is shown to host and guest, in a private room with 2 seats taken and a public one
 * with 16. The start in "count-in" lies far ahead, so that the countdown doesn't run out and leave
 * for the round.
 */
export default shots([
  hub("hub-empty"),
  hub("hub-full", { size: [...SIZES, "phone"], prepare: withRooms }),
  hub("hub-mirrored", { language: "he", prepare: withRooms }),
  hub("hub-offline", {
    async steps(page) {
      // Blocked only now, after the page was opened, so that the request behind the button fails.
      await page.route("**/rest/**", (route) => route.abort());
      await page.getByText("Open a room").click();
      await page.getByText("No connection").waitFor();
    },
  }),
  hub("pin", {
    async prepare(page) {
      await withRooms(page);
      const locked = [testRoom({ is_public: false })];
      await page.route("**/rpc/find_room_by_code", (route) => route.fulfill({ json: locked }));
    },
    // The first PIN is sent with Enter. Its answer must show before the next two digits are typed,
    // which leave the field half filled.
    async steps(page) {
      await page.getByRole("button", { name: "Private room" }).first().click();
      await page.getByText("This room is locked").waitFor();
      await page.keyboard.type("1234\n");
      await page.getByText("There is no room").waitFor();
      await page.keyboard.type("47");
    },
  }),
  ...GAME_MODES.flatMap((game_mode, i) =>
    (["host", "guest"] as const).flatMap((role) =>
      [2, 16].map((seats) =>
        lobby(`${game_mode}-${role}-${seats}`, role, seats, {
          game_mode,
          world: ROOMS[i].world,
          team_count: game_mode === "team_box_rush" ? 3 : 2,
          is_public: seats === 16,
        }),
      ),
    ),
  ),
  lobby(
    "lobby-mirrored",
    "host",
    5,
    { game_mode: "team_deathmatch" },
    { language: "he", size: [...SIZES, "phone"] },
  ),
  lobby("maps", "host", 2, {}, { steps: press("Change map") }),
  lobby("new-pin", "host", 2, {}, { steps: press("Private room") }),
  lobby("count-in", "guest", 3, { status: "playing", match_started_at: "2100-01-01" }, { size: "phone" }),
  { name: "closed", path: "/room/QM-1000", account: "mia", size: "small", steps: loaded },
]);
