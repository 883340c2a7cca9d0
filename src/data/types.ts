import type { Rarity } from "../core/tuning";

/** The rarities that things on sale have. */
export type ItemRarity = Exclude<Rarity, "SECRET">;

/** Everything that decides how a character is drawn. Peers and portraits exchange looks in this form. */
export interface CharacterLook {
  /** Key of the species table. */
  species: string;
  /** Body colour, #rrggbb. */
  base: string;
  /** Lighter body colour, #rrggbb. */
  light: string;
  /** Look codes of what is worn; an empty text wears nothing. */
  hat: string;
  shirt: string;
  glasses: string;
}

/** What play brings. */
export interface Amounts {
  xp: number;
  coins: number;
}

// ---------------------------------------------------------------- the save

/** Ids owned, one list a kind. `skins` and `trails` are only kept: the game offers none. */
interface OwnedItems {
  skins: string[];
  hats: string[];
  shirts: string[];
  glasses: string[];
  trails: string[];
  characters: string[];
  colors: string[];
}

/** The id worn, one a kind. */
interface EquippedItems {
  skin: string;
  hat: string;
  shirt: string;
  glasses: string;
  trail: string;
  character: string;
  /** A colour id, or "custom" for `customColor`. */
  color: string;
}

/** Counters over all matches. */
export interface MatchStats {
  matches: number;
  wins: number;
  territory: number;
  powerUps: number;
  eliminations: number;
  boxes: number;
}

/** Maps by campaign level id. */
interface CampaignProgress {
  /** 0 to 3; the entry "admin_bonus" holds the stars that the staff granted. */
  stars: Record<string, number>;
  /** Best territory percentage, one decimal. */
  best: Record<string, number>;
  /** True once the level's reward was granted. */
  claimed: Record<string, boolean>;
}

/** A player's progress on this device. */
export interface PlayerSave {
  username: string;
  coins: number;
  /** Grows by one at every fifth level. Nothing is sold for them. */
  credits: number;
  /** XP gathered toward the next level. */
  xp: number;
  /** From 1. */
  level: number;
  owned: OwnedItems;
  equipped: EquippedItems;
  /** Hex; the body colour while `equipped.color` is "custom". */
  customColor: string;
  /** Tint of the hat, or null for the hat's own colour. */
  hatColor: string | null;
  /** Fabric. */
  shirtColor: string;
  /** Print. */
  shirtAccentColor: string;
  /** Behind the print, or null for the bare fabric. */
  shirtPrintBg: string | null;
  glassesColor: string;
  stats: MatchStats;
  campaign: CampaignProgress;
  /** ONE CHANCE: the index of the next map. Nothing sets `cleared`, which is only kept. */
  play: { stage: number; cleared: Record<string, boolean> };
}

// ---------------------------------------------------------------- the account's row

/** The columns that dress a player; leaderboards and winner lists carry the same set. */
export interface LookColumns {
  /** Empty while the account has no look of its own. */
  character_id: string;
  /** Colour code: a colour id, or "custom:#rrggbb". */
  color_id: string;
  equipped_hat: string;
  hat_color: string | null;
  equipped_shirt: string;
  shirt_color: string;
  shirt_accent_color: string;
  shirt_print_bg: string | null;
  equipped_glasses: string;
  glasses_color: string;
}

/** One account's row of `profiles`, as the app selects it. */
export interface ProfileRow extends LookColumns {
  /** Account id. */
  id: string;
  username: string;
  /** Level, XP and both currencies change on the server only. */
  level: number;
  xp: number;
  coins: number;
  diamonds: number;
  matches: number;
  wins: number;
  owned_hats: string[];
  owned_shirts: string[];
  owned_glasses: string[];
  owned_characters: string[];
  owned_colors: string[];
  campaign_stars: Record<string, number>;
  campaign_best: Record<string, number>;
  campaign_claimed: Record<string, boolean>;
  play_stage: number;
  play_cleared: Record<string, boolean>;
  /** Upgrade levels by power-up kind; unchecked. */
  powerup_levels: unknown;
}

/** What the app may write into its own row; the server refuses every other column. */
export type ProfileUpdate = Partial<LookColumns & Pick<ProfileRow, "username">>;
