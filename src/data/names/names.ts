import { fnv1a } from "../../core/hash";
import { type TextId, translate } from "../../i18n/translate";
import { canonicalKidUsername, isKidUsername, KID_NAME_ADJECTIVES, KID_NAME_ANIMALS } from "./kidNames";

const MIN_LENGTH = 2;
export const MAX_NAME_LENGTH = 16;

/** Names that look like staff or system accounts. */
export const RESERVED_NAMES: readonly string[] = [
  "admin",
  "administrator",
  "moderator",
  "mod",
  "staff",
  "system",
  "official",
  "support",
  "quillmoor",
  "developer",
  "dev",
  "gm",
  "gamemaster",
  "owner",
  "server",
  "bot",
  "npc",
];

/**
 * Refused anywhere in a name, after digits were read as letters. Short entries are a danger: they also
 * stand inside harmless names.
 */
export const BLOCKED_NAME_PARTS: readonly string[] = [
  "fuck",
  "shit",
  "bitch",
  "cunt",
  "asshole",
  "nigger",
  "nigga",
  "faggot",
  "retard",
  "penis",
  "vagina",
  "pussy",
  "boobs",
  "porn",
  "slut",
  "whore",
  "dildo",
  "rapist",
  "hitler",
  "binladen",
];

/** The letters that signs stand for in disguised words. */
const LEET_MAP = new Map([
  ["0", "o"],
  ["1", "i"],
  ["3", "e"],
  ["4", "a"],
  ["5", "s"],
  ["7", "t"],
  ["@", "a"],
  ["$", "s"],
  ["!", "i"],
]);

export type NameCheck = { ok: true; value: string } | { ok: false; reason: string };

function refuse(fault: TextId<"name.">, n?: number): NameCheck {
  return { ok: false, reason: translate(`name.${fault}`, { n }) };
}

/**
 * Checks a typed name; `value` is the cleaned name, `reason` a translated text. The server checks the same again in
 * `private.name_problem`, with the lists above as `npm run catalog` has written them.
 */
export function validatePlayerName(text: string): NameCheck {
  const value = text.replace(/\s+/g, " ").trim();
  if (value.length < MIN_LENGTH) return refuse("tooShort", MIN_LENGTH);
  if (value.length > MAX_NAME_LENGTH) return refuse("tooLong", MAX_NAME_LENGTH);
  if (!/^[\p{L}\p{N} _.-]+$/u.test(value)) return refuse("charset");

  const lower = value.toLowerCase();
  const letters = Array.from(lower, (sign) => LEET_MAP.get(sign) ?? sign)
    .join("")
    .replace(/[^a-z]/g, "");
  if (BLOCKED_NAME_PARTS.some((part) => letters.includes(part))) return refuse("blocked");
  const words = [letters, ...lower.split(/[ _.-]+/)];
  if (words.some((word) => RESERVED_NAMES.includes(word))) return refuse("reserved");
  // Children see each other's names as they are, and sign in with them.
  return canonicalKidUsername(value) ? refuse("kid") : { ok: true, value };
}

// ---------------------------------------------------------------- generated names

const GENERATED_NAME = new RegExp(
  `^(${KID_NAME_ADJECTIVES.join("|")}) (${KID_NAME_ANIMALS.join("|")}) [0-9]{1,2}$`,
);

const ATTEMPTS = 20;

export function randomDisplayName(random: () => number = Math.random): string {
  const below = (range: number) => Math.floor(random() * range);
  for (let i = 0; i < ATTEMPTS; i++) {
    const adjective = KID_NAME_ADJECTIVES[below(KID_NAME_ADJECTIVES.length)];
    const animal = KID_NAME_ANIMALS[below(KID_NAME_ANIMALS.length)];
    const name = `${adjective} ${animal} ${1 + below(99)}`;
    if (validatePlayerName(name).ok) return name;
  }
  return "Island Otter";
}

export function isGeneratedName(text: string): boolean {
  const name = text.trim();
  return isKidUsername(name) || GENERATED_NAME.test(name);
}

/** A generated name that stays the same for the key. */
export function hashedDisplayName(key: string): string {
  const hash = fnv1a(key);
  const adjectives = KID_NAME_ADJECTIVES.length;
  const animals = KID_NAME_ANIMALS.length;
  const adjective = KID_NAME_ADJECTIVES[hash % adjectives];
  const animal = KID_NAME_ANIMALS[Math.floor(hash / adjectives) % animals];
  return `${adjective} ${animal} ${1 + (Math.floor(hash / (adjectives * animals)) % 99)}`;
}

/** The name itself when it is a generated one, else the key's. */
export function childSafeName(key: string, name: string): string {
  return isGeneratedName(name) ? name : hashedDisplayName(key);
}

// ---------------------------------------------------------------- other players' names

export type DisplayNameMapper = (playerId: string, name: string) => string;

let displayNameMapper: DisplayNameMapper | null = null;

/** Sets what every other player's name passes through before it is shown; null shows names as they are. */
export function setDisplayNameMapper(mapper: DisplayNameMapper | null): void {
  displayNameMapper = mapper;
}

export function mapDisplayName(playerId: string, name: string): string {
  return displayNameMapper && !playerId.startsWith("npc:") ? displayNameMapper(playerId, name) : name;
}
