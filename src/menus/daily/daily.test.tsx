// @vitest-environment jsdom
import { act, type ReactNode } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type BackendStandIn, useBackendStandIn } from "../../data/player/backendStandIn";
import { defaultSave } from "../../data/player/save";
import { ColorPassPanel } from "./ColorPassPanel";
import { GiftButton, MissionsButton, PassButton } from "./DailyButtons";
import { DailyGiftPanel } from "./DailyGiftPanel";
import { MissionsPanel } from "./MissionsPanel";
import { testGift, testMissions, testPass } from "./testReplies";
import { useGiftOpening } from "./useGiftOpening";

vi.mock("@tanstack/react-router", () => ({ useNavigate: () => () => {} }));
vi.mock("../../shell/portraits/CharacterPreview", () => ({ CharacterPreview: () => null }));
// The real function constructs a ResizeObserver at once, which jsdom doesn't have.
vi.mock("./watchScrolling", () => ({ watchScrolling: () => () => {} }));

let server: BackendStandIn;
let root: Root;
let box: HTMLElement;

/**
 * The clock moves inside `act`, so that the state changes it causes are rendered before the test
 * looks. Even 0 ms lets promises that have settled run their callbacks.
 */
const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));
/**
 * An aria-label wins over the text, and the first match counts. In spite of the `!` the result is
 * undefined when nothing matches: tests use that to see that a button is gone, and `press` throws.
 */
const button = (text: string) =>
  [...box.querySelectorAll("button")].find((one) => (one.ariaLabel ?? one.textContent!).includes(text))!;

/**
 * "Daily missions1" leaves "1"; a button without a badge leaves an empty string.
 */
const badge = (label: string) => button(label).textContent.replace(label, "");

async function show(node: ReactNode): Promise<void> {
  act(() => root.render(node));
  await pass();
}

async function press(text: string): Promise<void> {
  act(() => button(text).click());
  await pass();
}

const after = <T,>(ms: number, reply: T) => new Promise<T>((resolve) => setTimeout(resolve, ms, reply));

const missions = (uid: string | null) => (
  <>
    <MissionsButton uid={uid} onOpen={() => {}} />
    <MissionsPanel uid={uid} />
  </>
);

function Opening({ uid, open }: { uid: string | null; open(): void }): ReactNode {
  useGiftOpening(uid, open);
  return <PassButton uid={uid} onOpen={() => {}} />;
}

beforeEach(() => {
  vi.spyOn(console, "warn").mockReturnValue();
  // One hour before midnight in UTC, by which `useGiftOpening` tells the days, so a test reaches
  // the next day by passing 3,600,000 ms.
  vi.useFakeTimers({ now: new Date("2027-01-10T23:00Z") });
  vi.stubGlobal("IS_REACT_ACT_ENVIRONMENT", true);
  vi.stubGlobal("matchMedia", () => ({ matches: true }));
  Element.prototype.scrollIntoView = () => {};
  // The clock starts on the same day in each test, so a mark left by an earlier one would keep the
  // gift from opening.
  localStorage.clear();
  server = useBackendStandIn();
  server.procedures = {
    get_daily_missions: () => testMissions(),
    get_my_daily_login: () => testGift(),
    get_my_color_pass: () => testPass(),
  };
  root = createRoot((box = document.createElement("div")));
});

afterEach(async () => {
  // Signing out empties the stores.
  await show([
    <MissionsButton key="a" uid={null} onOpen={() => {}} />,
    <Opening key="b" uid={null} open={() => {}} />,
  ]);
  act(() => root.unmount());
  // The clock must stay fake until here, because `show` moves it.
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// `resetsIn` counts from the arrival, so five seconds of waiting take nothing off 3725 s, which is
// 01:02:05. The two missions missing from the reply show as not begun, and a progress of 7 is
// shown as 5 of 5.
test("missions count down from the arrival of the reply, and stop at zero", async () => {
  server.procedures.get_daily_missions = () =>
    after(5000, { resetsIn: 3725, missions: [{ id: "campaign_5", progress: 7, goal: 5, claimed: false }] });
  await show(missions("ana"));
  await pass(5000);
  expect(box.textContent).toMatch(/01:02:05.*0 \/ 1.*0 \/ 1.*5 \/ 5Claim 100/);
  await pass(4_000_000);
  expect(box.textContent).toContain("00:00:00");
});

// Ana's reply arrives after the account has changed and the store's turn has moved on, so it is
// dropped. Ben's 60 seconds have run down to 57 by then.
test("a late reply for the account before never replaces this account's missions", async () => {
  server.procedures.get_daily_missions = () => after(3000, testMissions());
  await show(missions("ana"));
  server.procedures.get_daily_missions = () => ({ resetsIn: 60, missions: [] });
  await show(missions("ben"));
  await pass(3000);
  expect(box.textContent).toMatch(/00:00:57.*0 \/ 1.*0 \/ 1.*0 \/ 5/);
});

test("a collected mission stays collected when an older reading comes after the claim", async () => {
  await show(missions("ana"));
  expect(badge("Daily missions")).toBe("1");
  server.procedures.get_daily_missions = () => after(3000, testMissions());
  server.procedures.claim_daily_mission = () => ({ state: testMissions(true), granted: 100 });
  // The focus asks for a reading that takes three seconds and still says unclaimed. The claim is
  // answered first and raises the turn, which makes that reading out of date.
  window.dispatchEvent(new Event("focus"));
  await press("Claim 100");
  await pass(3000);
  expect(box.textContent).toContain("+100 coins!");
  expect(badge("Daily missions")).toBe("");
  expect(server.paramsOf("get_daily_missions")).toHaveLength(3);
});

const passPanel = <ColorPassPanel uid="ana" save={defaultSave()} setSave={async () => {}} />;
const lost = () => Promise.reject(new Error("Failed to fetch"));

// For the pass, tier 10 with 7 collected leaves tiers 8 to 10 in two lanes, six rewards: 60 + 60 +
// 100 + 100 = 320 coins, 5 diamonds and a hat. No reply tells these sums; `passGains` works them
// out from the states before and after.
test.each([
  ["Claim 100", missions("ana"), "claim_daily_mission", "+100 coins!"],
  ["Collect 100 coins!", <DailyGiftPanel key="gift" uid="ana" />, "claim_my_daily_login", "Collected!"],
  ["Collect 6 rewards", passPanel, "claim_my_pass_rewards", /\+[A-Z][\w ]+ · \+320 coins · \+5 D/],
])(
  "whoever presses %s learns what it brought, though the reply is lost",
  async (name, panel, claim, gain) => {
    server.procedures.get_my_color_pass = () => ({ ...testPass(), tier: 10 });
    await show(panel);
    // The request doesn't arrive.
    server.procedures[claim] = lost;
    await press(name);
    expect(box.textContent).toContain("could not be collected");
    expect(button(name)).toBeDefined();

    // Now the claim takes effect on the server and just its answer is lost, so the second look at
    // the record finds everything collected.
    server.procedures[claim] = () => {
      server.procedures.get_daily_missions = () => testMissions(true);
      server.procedures.get_my_daily_login = () => testGift(true);
      server.procedures.get_my_color_pass = () => ({ ...testPass(10), tier: 10 });
      return lost();
    };
    await press(name);
    expect(box.textContent).toMatch(gain);
    expect(box.textContent).not.toContain("could not be collected");
    expect(button(name)).toBeUndefined();
  },
);

test("an empty answer is a failure of the line, and asked for again", async () => {
  const { procedures } = server;
  server.procedures = {};
  const panels = (
    <>
      {missions("ana")}
      <DailyGiftPanel uid="ana" />
      {passPanel}
    </>
  );
  await show(panels);
  expect(box.textContent).toMatch(/Missions could not.*The gift could not.*COLOR PASS could not/);
  server.procedures = procedures;
  // Nothing is rendered anew here; the stores themselves ask again within this time.
  await pass(3000);
  expect(box.textContent).not.toContain("could not");
  expect(button("Collect 100 coins!")).toBeDefined();
});

test("the gift that could not be loaded comes at the next opening, and is claimed once", async () => {
  const top = <GiftButton uid="ana" onOpen={() => {}} />;
  const opened = (
    <>
      {top}
      <DailyGiftPanel uid="ana" />
    </>
  );
  // The gift and the pass are fetched together, so a failing pass keeps the gift away too.
  server.procedures.get_my_color_pass = () => Promise.reject(new Error("down"));
  await show(opened);
  expect(box.textContent).toContain("could not be loaded");
  server.procedures.get_my_color_pass = () => testPass();
  // The button stays mounted while the panel goes. A failure sets `freshUntil` to 0, so the panel
  // asks at once when it comes back.
  await show(
    <>
      {top}
      {null}
    </>,
  );
  await show(opened);
  expect(badge("Daily gift")).toBe("!");

  server.procedures.claim_my_daily_login = () => after(1000, { state: testGift(true), kind: "coins" });
  await press("Collect 100 coins!");
  // This press falls into the second in which the first claim is still unanswered.
  await press("Collect 100 coins!");
  await pass(1000);
  expect(server.paramsOf("claim_my_daily_login")).toHaveLength(1);
  expect(badge("Daily gift")).toBe("");
});

test("the gift opens by itself once a day for each account", async () => {
  const open = vi.fn();
  const visit = async (uid: string): Promise<number> => {
    await show(null);
    await show(<Opening uid={uid} open={open} />);
    return open.mock.calls.length;
  };
  // The counts add up over the visits: Ana's second visit opens nothing, and Ben has a mark of his
  // own.
  expect([await visit("ana"), await visit("ana"), await visit("ben")]).toEqual([1, 1, 2]);
  await pass(3_600_000);
  expect(await visit("ben")).toBe(3);
});

test("the pass's items join the save as it stands when the reply comes", async () => {
  let save = defaultSave();
  const hat = testPass().rewards[9].gold;
  server.procedures.claim_my_pass_rewards = () =>
    after(1000, { state: testPass(9), items: [hat], coins_given: 160, diamonds_given: 0 });
  await show(<ColorPassPanel uid="ana" save={save} setSave={async (change) => void (save = change(save))} />);
  await press("Collect 4 rewards");
  // The save changes while the claim is on its way. The panel has to hand `setSave` a change to
  // apply, since a whole save taken at the press would undo these 999 coins.
  save = { ...save, coins: 999 };
  await pass(1000);
  expect(save).toMatchObject({ coins: 999, owned: { hats: ["none", "straw", hat.item_id] } });
  expect(box.textContent).toMatch(/\+[A-Z][\w ]+ · \+160 coins\+10every game/);
});
