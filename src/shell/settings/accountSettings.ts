/**
 * Copies the sound and controller settings to the player's profile row, and from there to other devices. Loading
 * this module connects it to the settings and to the account.
 */
import { backend } from "../../core/backend";
import { setAccountListener } from "../../data/player/account";
import { applyAudioSettings, getAudioSettings, parseAudioSettings } from "./audio";
import { applyControllerSettings, getControllerSettings, parseControllerSettings } from "./controller";
import { settingsSync } from "./settingsSync";

const COLUMNS = "dash_side,dash_size,minimap_size,audio_master,audio_music,audio_sfx,audio_muted";
/** A slider being dragged writes only once. */
const PUSH_DELAY_MS = 500;

/** Account whose copy this device has taken over. */
let pulledAccount: string | null = null;
/** The snapshot that the account holds, as text. */
let savedSnapshot = "";
let pushTimer: ReturnType<typeof setTimeout> | undefined;

function snapshot() {
  const controller = getControllerSettings();
  const audio = getAudioSettings();
  return {
    dash_side: controller.dashSide,
    dash_size: controller.dashSize,
    minimap_size: controller.minimapSize,
    audio_master: audio.master,
    audio_music: audio.music,
    audio_sfx: audio.sfx,
    audio_muted: audio.muted,
  };
}

/** Replaces the device's settings by the account's, once for each sign-in. */
async function pullAccountSettings(accountId: string): Promise<void> {
  if (pulledAccount === accountId) return;
  pulledAccount = accountId;
  const { data } = await backend().from("profiles").select(COLUMNS).eq("id", accountId).maybeSingle();
  if (pulledAccount !== accountId) return;
  if (!data) {
    pulledAccount = null;
    return;
  }
  applyControllerSettings(
    parseControllerSettings({
      dashSide: data.dash_side,
      dashSize: data.dash_size,
      minimapSize: data.minimap_size,
    }),
  );
  applyAudioSettings(
    parseAudioSettings({
      muted: data.audio_muted,
      master: data.audio_master,
      music: data.audio_music,
      sfx: data.audio_sfx,
    }),
  );
  savedSnapshot = JSON.stringify(snapshot());
}

async function pushSettings(): Promise<void> {
  const settings = snapshot();
  const text = JSON.stringify(settings);
  if (text === savedSnapshot) return;
  const { data } = await backend().auth.getSession();
  if (!data.session) return;
  savedSnapshot = text;
  const { error } = await backend().from("profiles").update(settings).eq("id", data.session.user.id);
  if (error) savedSnapshot = "";
}

function queueSettingsPush(): void {
  clearTimeout(pushTimer);
  pushTimer = setTimeout(pushSettings, PUSH_DELAY_MS);
}

function resetAccountSettings(): void {
  pulledAccount = null;
  savedSnapshot = "";
}

settingsSync.queuePush = queueSettingsPush;
setAccountListener({ columns: snapshot, pull: pullAccountSettings, reset: resetAccountSettings });
