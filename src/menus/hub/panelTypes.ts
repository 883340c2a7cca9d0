/** What the menu gives to whatever opens above it. A panel names the part it needs: `Pick<PanelProps, ...>`. */
import type { ShopCategory } from "../../data/catalogue/items";
import type { PlayerSave } from "../../data/types";

export type MenuPanelId =
  | "shop"
  | "collection"
  | "top"
  | "profile"
  | "settings"
  | "look"
  | "missions"
  | "gift"
  | "pass"
  | "onechance";

/**
 * Changes the menu's save, on the device at once. `change` is given the save as it stands now, so that a late reply
 * wipes nothing. The promise ends when the look has reached the account, and fails when it could not; a caller
 * who doesn't care may drop it.
 */
export type SetSave = (change: (save: PlayerSave) => PlayerSave) => Promise<void>;

/** Where the shop opens; good for one opening. */
export interface ShopOpening {
  initialTab?: ShopCategory;
  openSales?: boolean;
}

export interface PanelProps extends ShopOpening {
  save: PlayerSave;
  setSave: SetSave;
  /** The signed-in account. */
  uid: string | null;
  /** A child plays, with or without a kid account. */
  childMode: boolean;
  kidAccount: boolean;
  /** Replaces this panel by another. */
  open(panel: MenuPanelId, shop?: ShopOpening): void;
  close(): void;
  /** Renames the player; fails, and keeps the old name, when the account refuses. */
  rename(name: string): Promise<void>;
}

export interface InviteDialogProps {
  signedIn: boolean;
  isKid: boolean;
  onClose(): void;
}

export interface ShareDialogProps {
  onClose(): void;
}
