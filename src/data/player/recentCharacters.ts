import { readJson, writeJson } from "../../core/storage";

const KEY = "quillmoor.recentCharacters";

const RECENT_CHARACTERS_MAX = 12;

/** Ids of the characters worn lately, newest first. They are not checked against the catalogue. */
export function recentCharacters(): string[] {
  const stored = readJson(KEY);
  return Array.isArray(stored) ? stored.filter((id) => typeof id === "string") : [];
}

export function recordRecentCharacter(id: string): void {
  if (!id) return;
  const recent = recentCharacters();
  if (recent[0] === id) return;
  writeJson(KEY, [id, ...recent.filter((other) => other !== id)].slice(0, RECENT_CHARACTERS_MAX));
}
