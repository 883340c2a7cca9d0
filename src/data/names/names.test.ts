/*
 * Runs the name rules over typed and generated names. The two word lists are the real ones, so a
 * word added to them is tested against the length limit and the blocked parts too. The last test
 * goes through the mapper, which is state of the module and is therefore reset after each test.
 */
import { afterEach, expect, test } from "vitest";
import { KID_NAME_ADJECTIVES, KID_NAME_ANIMALS } from "./kidNames";
import {
  childSafeName,
  hashedDisplayName,
  isGeneratedName,
  mapDisplayName,
  randomDisplayName,
  setDisplayNameMapper,
  validatePlayerName,
} from "./names";

afterEach(() => setDisplayNameMapper(null));

const TOO_SHORT = "Name needs at least 2 characters.";
const TOO_LONG = "Name can be at most 16 characters.";
const CHARSET = "Only letters, numbers, spaces, _ . and - are allowed.";
const BLOCKED = "That name isn't allowed in Quillmoor.";
const RESERVED = "Names that look like staff or system accounts aren't allowed.";
const KID = "Names like this one are for children's accounts.";

// "Admin_1" reads as "admini" once 1 becomes i, so only its split word "admin" is caught; "4dm1n"
// is caught the other way round, by its letters.
test.each([
  ["   ", TOO_SHORT],
  ["A", TOO_SHORT],
  ["x".repeat(17), TOO_LONG],
  ["Otter\u{1f9a6}", CHARSET],
  ["C++ Fan", CHARSET],
  ["5h1t", BLOCKED],
  ["H.i.t.l.e.r", BLOCKED],
  ["admin", RESERVED],
  ["Admin_1", RESERVED],
  ["4dm1n", RESERVED],
  ["Mod Squad", RESERVED],
  ["SunnyOtter4821", KID],
  ["sunny_OTTER 4821", KID],
])("refuses %j", (name, reason) => {
  expect(validatePlayerName(name)).toEqual({ ok: false, reason });
});

test("accepts names that only resemble refused ones, in any script, and cleans them", () => {
  const names = [
    "Robot",
    "Modern",
    "Badminton",
    "Cassandra",
    "Peacock",
    "TomSmith1985",
    "SunnySmith1985",
    "נועה",
  ];
  for (const name of names) expect(validatePlayerName(name)).toEqual({ ok: true, value: name });
  expect(validatePlayerName("  Sunny \t  Otter ")).toEqual({ ok: true, value: "Sunny Otter" });
});

// The longest names fill the limit exactly: "Mighty Parrot 10" has 6 + 1 + 6 + 1 + 2 = 16
// characters. A seven-letter word in either list would fail here.
test("no generated name is refused", () => {
  const refused: string[] = [];
  for (const adjective of KID_NAME_ADJECTIVES) {
    for (const animal of KID_NAME_ANIMALS) {
      for (let number = 1; number <= 99; number++) {
        const name = `${adjective} ${animal} ${number}`;
        if (!validatePlayerName(name).ok || !isGeneratedName(name)) refused.push(name);
      }
    }
  }
  expect(refused).toEqual([]);
});

test("generated names are told from typed ones", () => {
  const names = ["Sunny Otter 7", " Sunny Otter 07", "SunnyOtter4821", "sunny otter 7", "Sunny Otter 100"];
  expect(names.map(isGeneratedName)).toEqual([true, true, true, false, false]);
  for (const name of ["Sunny  Otter 7", "Brave Dragon 5"]) expect(isGeneratedName(name)).toBe(false);
  // 0.9999 reaches the last entries: floor(0.9999 * 26) is 25, and 1 + floor(0.9999 * 99) is 99.
  expect([randomDisplayName(() => 0), randomDisplayName(() => 0.9999)]).toEqual([
    "Sunny Otter 1",
    "Golden Lemur 99",
  ]);
});

test("a child sees generated names, the same one for the same player", () => {
  // A fixed result: reordering or lengthening a list would rename players whose names come from
  // their keys.
  expect(hashedDisplayName("abc")).toBe("Mighty Otter 38");
  expect(mapDisplayName("u:1", "Bob")).toBe("Bob");
  setDisplayNameMapper(childSafeName);
  expect([
    mapDisplayName("u:1", "Bob"),
    mapDisplayName("u:1", "Sunny Otter 7"),
    mapDisplayName("npc:3", "Coco"),
  ]).toEqual(["Zippy Crab 6", "Sunny Otter 7", "Coco"]);
});
