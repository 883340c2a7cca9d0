import { ACCOUNT_TEXTS } from "./account";
import { AON_TEXTS } from "./aon";
import { AON_CAMPAIGN_TEXTS } from "./aonCampaign";
import { AUTH_UI_TEXTS } from "./authUi";
import { BACK_TEXTS } from "./back";
import { BOSS_RUSH_TEXTS } from "./bossRush";
import { CAMPAIGN_MAP_TEXTS } from "./campaignMap";
import { CLASSIC_IO_TEXTS } from "./classicIo";
import { DAILY_TEXTS } from "./daily";
import { GIFT_PASS_TEXTS } from "./giftPass";
import { KID_ACCOUNT_TEXTS } from "./kidAccount";
import { MODES_TEXTS } from "./modes";
import { ONE_CHANCE_TEXTS } from "./oneChance";
import { ONLINE_MATCH_TEXTS } from "./onlineMatch";
import { PRESET_TEXTS } from "./preset";
import { RESULTS_TEXTS } from "./results";
import { ROOM_TEXTS } from "./room";
import { SALES_TEXTS } from "./sales";
import { SETTINGS_UI_TEXTS } from "./settingsUi";
import { UI_APP_TEXTS } from "./uiApp";
import { UI_MATCH_TEXTS } from "./uiMatch";
import { UI_SHOP_TEXTS } from "./uiShop";
import { UI_WORLD_TEXTS } from "./uiWorlds";

/**
 * Every English text but those of the levels, which stand in `data/campaign/campaignTable.ts`. Many keys are put
 * together where they are used, such as `world.${id}.name`, and some texts are shown by no screen.
 */
export const TEXTS = {
  ...UI_APP_TEXTS,
  ...UI_SHOP_TEXTS,
  ...UI_MATCH_TEXTS,
  ...UI_WORLD_TEXTS,
  ...ACCOUNT_TEXTS,
  ...AON_TEXTS,
  ...AON_CAMPAIGN_TEXTS,
  ...AUTH_UI_TEXTS,
  ...BACK_TEXTS,
  ...BOSS_RUSH_TEXTS,
  ...CAMPAIGN_MAP_TEXTS,
  ...CLASSIC_IO_TEXTS,
  ...DAILY_TEXTS,
  ...GIFT_PASS_TEXTS,
  ...KID_ACCOUNT_TEXTS,
  ...MODES_TEXTS,
  ...ONE_CHANCE_TEXTS,
  ...ONLINE_MATCH_TEXTS,
  ...PRESET_TEXTS,
  ...RESULTS_TEXTS,
  ...ROOM_TEXTS,
  ...SALES_TEXTS,
  ...SETTINGS_UI_TEXTS,
};
