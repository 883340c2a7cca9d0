/** The one working copy of the save that the menu and its panels share, and its way to the device and the account. */
import { readText, writeText } from "../../core/storage";
import { createStore, type Store } from "../../core/store";
import { accountStore, updateProfile } from "../../data/player/account";
import { hasLook, mergeProfileIntoSave, union } from "../../data/player/cloudSync";
import { withUnwrittenLook, writeLook } from "../../data/player/lookWriter";
import { addLevelColors } from "../../data/player/progress";
import { defaultSave, deviceOwner, loadSave } from "../../data/player/save";
import type { PlayerSave, ProfileRow } from "../../data/types";
import { keepSave } from "../../screens/keepSave";
import type { PanelProps, SetSave } from "./panelTypes";

const LINKED_KEY = "quillmoor.accountLinked.v1";

/** Whether an account has ever played on this device. */
export const isAccountLinked = (): boolean => readText(LINKED_KEY) === "1";

const markAccountLinked = (): boolean => writeText(LINKED_KEY, "1");

/** The row decides name and figures, and what is worn once it has a look of its own. */
function takeProfile(start: PlayerSave, row: ProfileRow): PlayerSave {
  const merged = mergeProfileIntoSave(start, row);
  const { username, coins, xp, level } = row;
  const owned = {
    ...merged.owned,
    shirts: union(merged.owned.shirts, row.owned_shirts),
    glasses: union(merged.owned.glasses, row.owned_glasses),
  };
  const save = { ...merged, username, coins, xp, level, owned };
  if (!hasLook(row)) return save;
  return {
    ...save,
    equipped: {
      ...save.equipped,
      hat: row.equipped_hat,
      shirt: row.equipped_shirt,
      glasses: row.equipped_glasses,
    },
    hatColor: row.hat_color,
    shirtColor: row.shirt_color,
    shirtAccentColor: row.shirt_accent_color || save.shirtAccentColor,
    shirtPrintBg: row.shirt_print_bg ?? null,
    glassesColor: row.glasses_color,
  };
}

export interface MenuSave {
  store: Store<PlayerSave>;
  /** Folds every row of the account into the save, until the returned function is called. */
  follow(): () => void;
  /** What the panels of this account, or of a guest, may do. Once somebody else plays, it changes nothing. */
  actionsOf(uid: string | null): Pick<PanelProps, "setSave" | "rename">;
}

/** For one visit of the menu. */
export function createMenuSave(): MenuSave {
  /** What the device refused to store, and whose it is. */
  let unstored: { save: PlayerSave; player: string | null } | null = null;
  let lastRow: ProfileRow | null = null;
  /** The account whose row had no look, and was given the one of the save. */
  let dressedAccount: string | null = null;
  const store = createStore(current);

  const player = (): string | null => accountStore.get().profile?.id ?? deviceOwner();

  /** A device that refused the change of account still holds the save of the player before. */
  const deviceIsOwn = (): boolean => [null, player()].includes(deviceOwner());

  /** Every change starts from the device: the account store binds and merges there before anybody sees a row. */
  function current(): PlayerSave {
    if (unstored && unstored.player === player()) return unstored.save;
    return deviceIsOwn() ? addLevelColors(loadSave()) : defaultSave();
  }

  function hold(save: PlayerSave): void {
    unstored = deviceIsOwn() && keepSave(save) ? null : { save, player: player() };
    store.set(save);
  }

  function takeAccount(): void {
    const row = accountStore.get().profile;
    if (row === lastRow) return;
    lastRow = row;
    if (!row) return;
    markAccountLinked();
    const save = addLevelColors(withUnwrittenLook(takeProfile(current(), row)));
    hold(save);
    if (hasLook(row) || dressedAccount === row.id) return;
    dressedAccount = row.id;
    void writeLook(save, updateProfile);
  }

  function follow(): () => void {
    takeAccount();
    const unsubscribe = accountStore.subscribe(takeAccount);
    return () => {
      unsubscribe();
      unstored = null;
    };
  }

  function actionsOf(uid: string | null): ReturnType<MenuSave["actionsOf"]> {
    const setSave: SetSave = (change) => {
      const { user, profile } = accountStore.get();
      if ((user?.id ?? null) !== uid) return Promise.resolve();
      const save = change(current());
      hold(save);
      return profile ? writeLook(save, updateProfile) : Promise.resolve();
    };
    async function rename(username: string): Promise<void> {
      if (uid) await updateProfile({ username });
      void setSave((save) => ({ ...save, username }));
    }
    return { setSave, rename };
  }

  return { store, follow, actionsOf };
}
