import type { Dictionary } from "./languages";
import { ACCOUNT_TEXTS } from "./texts/account";
import { AON_TEXTS } from "./texts/aon";
import { AON_CAMPAIGN_TEXTS } from "./texts/aonCampaign";
import { AUTH_UI_TEXTS } from "./texts/authUi";
import { BACK_TEXTS } from "./texts/back";
import { BOSS_RUSH_TEXTS } from "./texts/bossRush";
import { CAMPAIGN_MAP_TEXTS } from "./texts/campaignMap";
import { CLASSIC_IO_TEXTS } from "./texts/classicIo";
import { DAILY_TEXTS } from "./texts/daily";
import { GIFT_PASS_TEXTS } from "./texts/giftPass";
import { KID_ACCOUNT_TEXTS } from "./texts/kidAccount";
import { LEVEL_TEXTS } from "./texts/level";
import { MODES_TEXTS } from "./texts/modes";
import { ONE_CHANCE_TEXTS } from "./texts/oneChance";
import { ONLINE_MATCH_TEXTS } from "./texts/onlineMatch";
import { PRESET_TEXTS } from "./texts/preset";
import { RESULTS_TEXTS } from "./texts/results";
import { ROOM_TEXTS } from "./texts/room";
import { SALES_TEXTS } from "./texts/sales";
import { SETTINGS_UI_TEXTS } from "./texts/settingsUi";
import { UI_TEXTS } from "./texts/ui";

/** Every dictionary, in lookup order. A key has exactly one home, so the order never changes a result. */
export const DICTIONARIES: readonly Dictionary[] = [
  UI_TEXTS,
  ACCOUNT_TEXTS,
  KID_ACCOUNT_TEXTS,
  BACK_TEXTS,
  PRESET_TEXTS,
  ROOM_TEXTS,
  BOSS_RUSH_TEXTS,
  RESULTS_TEXTS,
  AON_TEXTS,
  AON_CAMPAIGN_TEXTS,
  MODES_TEXTS,
  SALES_TEXTS,
  CAMPAIGN_MAP_TEXTS,
  CLASSIC_IO_TEXTS,
  DAILY_TEXTS,
  ONLINE_MATCH_TEXTS,
  AUTH_UI_TEXTS,
  SETTINGS_UI_TEXTS,
  GIFT_PASS_TEXTS,
  ONE_CHANCE_TEXTS,
  LEVEL_TEXTS,
];
