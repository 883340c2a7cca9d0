/** Messages that no honest client sends. */
import type { MatchState } from "../../sim/types";

/**
 * Gives undefined for an empty list. In a lab `Math.random` is seeded, so the same choices come
 * again with the same seed.
 */
const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)];
/**
 * The fractional length is cut off, so there are at most `most` - 1 items: `some(4, move)` makes 0
 * to 3.
 */
const some = <T>(most: number, make: () => T): T[] => Array.from({ length: Math.random() * most }, make);

/** A message of the right form, about anybody in the match or nobody, with any numbers. */
export function hostileMessage(game: MatchState): Record<string, unknown> {
  const uid = () =>
    pick([pick(game.entities).uid, pick(game.entities).uid, `u:x${whole(200)}`, `npc:${whole(9)}`]);
  const whole = (below: number) => Math.floor(Math.random() * below);
  // Mixes plausible cells and coordinates with negative, fractional and huge values; 2 ** 31 is
  // the first whole number beyond a signed 32-bit integer.
  const number = () =>
    pick([whole(game.owner.length), whole(120), whole(120), -1, 0.5, 1e300, -1e300, 2 ** 31]);
  const numbers = () => some(40, number);
  const point = () => ({ x: number(), y: number() });
  const time = () => pick([undefined, number(), game.wallClock() + Math.random() - 0.5]);
  // "constructor" and "__proto__" exist on every plain object, so a lookup by such a text can find
  // something that nobody stored.
  const text = () => pick(["", "constructor", "__proto__", "x".repeat(999), "red", "#123456", ":::"]);
  const look = { name: text(), base: text(), light: number(), hat: text(), species: text(), team: text() };
  const counts = { kos: whole(999), boxes: whole(999) };
  // Needs a match with at least one pickup, as `uid` needs an entity; reading a field of an empty
  // list's pick would throw.
  const nid = pick([pick(game.pickups).nid ?? "constructor", `b${whole(999)}`]);
  const move = () => {
    const p = pick([undefined, [number(), number(), number()]]);
    const steps = { cells: numbers(), times: some(40, game.wallClock) };
    return { uid: uid(), ...steps, dir: point(), speed: number(), own: number(), p, ...counts };
  };
  const snap = { owned: numbers(), trail: numbers(), at: point(), alive: pick([true, false]), ...counts };
  // All candidates are built before one is picked, and they share one `look`, `counts` and `nid`.
  return pick<Record<string, unknown>>([
    { t: "join", uid: uid(), look, home: point() },
    { t: "leave", uid: uid() },
    { t: "moves", entries: [move(), ...some(4, move)] },
    { t: "cap", uid: uid(), runs: numbers(), time: time() },
    { t: "dead", uid: uid(), by: uid() },
    { t: "cut", victim: uid(), by: uid(), at: whole(game.owner.length), time: time() },
    { t: "line", uid: uid(), cells: numbers() },
    { t: "snapreq", uid: uid() },
    { t: "here", uid: uid(), since: number() },
    { t: "snap", uid: uid(), to: game.ioUid, look, home: point(), ...snap },
    { t: "box", nid, x: number(), y: number() },
    { t: "took", nid, by: uid() },
    { t: "hunt", nid, by: uid(), at: number() },
    { t: "win", uid: uid(), name: text(), color: text(), at: number() },
    { t: "own", entries: [{ uid: uid(), runs: numbers() }] },
  ]);
}

/** No message at all, or one in which a field that it needs has the wrong form. */
export function malformedMessage(game: MatchState): unknown {
  if (Math.random() < 0.05) return pick([null, 7, "moves", [], { t: "constructor" }, { t: ["leave"] }]);
  const message = hostileMessage(game);
  const { entries } = message;
  // Mostly damages a single entry of a list, so that the message around it keeps its form.
  const holder = Array.isArray(entries) && Math.random() < 0.8 ? pick(entries) : message;
  // Any text serves as a name, any record as a look, and the others may be absent.
  const field = pick(
    Object.keys(holder).filter((key) => !["name", "look", "own", "p", "times", "time"].includes(key)),
  );
  // Only a field that holds a list can get this one, whose items are plain numbers but far too
  // many.
  const endless = Array.isArray(holder[field]) ? [new Array(50_000).fill(1)] : [];
  holder[field] = pick([undefined, NaN, Infinity, [null], [[1]], ["1"], { length: 1e9 }, ...endless]);
  return message;
}

/** All that messages may change of a match. */
export function fingerprint({ entities, pickups, landVersion, aon }: MatchState): string {
  // Compare the texts from before and after a message. JSON writes NaN and Infinity as null and
  // omits undefined fields, so changes between those do not show.
  return JSON.stringify([entities, pickups, landVersion, aon]);
}
