/*
 * Ties each panel id to a title, an icon and a loader for its component. A loader has importAgain
 * run the dynamic import and then picks the one named export, so whoever opens a panel gets a
 * component that takes PanelProps, whichever module it comes from. The table is a Record over
 * MenuPanelId, so a new id doesn't compile until it has a row here.
 */
import type { ComponentType } from "react";
import { importAgain } from "../../core/importAgain";
import type { TextKey } from "../../i18n/translate";
import type { IconName } from "../../shell/icons/Icon";
import type { MenuPanelId, PanelProps } from "./panelTypes";

/**
 * A title has either a key or fixed words, so a reader must check which of the two is there before
 * it translates.
 */
interface PanelRow {
  /** The key of its text, or the words that it has in every language. */
  title: { key: TextKey } | { fixed: string };
  icon: IconName;
  /**
   * Returns a promise, and rejects when the import fails in the end, so the caller needs something
   * to show for both waiting and failure.
   */
  load(): Promise<ComponentType<PanelProps>>;
}

/** Everything that opens in the menu's frame. A panel's code arrives when it is first opened. */
export const PANELS: Record<MenuPanelId, PanelRow> = {
  shop: {
    title: { key: "menu.shop" },
    icon: "bag",
    // importAgain is given a function and not a promise, as a promise that has failed can't be
    // started again.
    load: async () => (await importAgain(() => import("../shop/ShopPanel"))).ShopPanel,
  },
  collection: {
    title: { key: "menu.collection" },
    icon: "shirt",
    load: async () => (await importAgain(() => import("../player/CollectionPanel"))).CollectionPanel,
  },
  top: {
    title: { key: "menu.topplayers" },
    icon: "trophy",
    load: async () => (await importAgain(() => import("../boards/TopPlayersBoard"))).TopPlayersBoard,
  },
  profile: {
    title: { key: "menu.profile" },
    icon: "medal",
    load: async () => (await importAgain(() => import("../player/ProfilePanel"))).ProfilePanel,
  },
  settings: {
    title: { key: "settings.title" },
    icon: "settings",
    load: async () => (await importAgain(() => import("./MenuSettings"))).MenuSettings,
  },
  look: {
    title: { key: "presets.title" },
    icon: "palette",
    load: async () => (await importAgain(() => import("../player/OutfitPresetsPanel"))).OutfitPresetsPanel,
  },
  missions: {
    title: { key: "dm.title" },
    icon: "check",
    load: async () => (await importAgain(() => import("../daily/MissionsPanel"))).MissionsPanel,
  },
  gift: {
    title: { key: "gift.title" },
    icon: "gift",
    load: async () => (await importAgain(() => import("../daily/DailyGiftPanel"))).DailyGiftPanel,
  },
  pass: {
    title: { key: "pass.title" },
    icon: "ticket",
    load: async () => (await importAgain(() => import("../daily/ColorPassPanel"))).ColorPassPanel,
  },
  onechance: {
    title: { fixed: "ONE CHANCE" },
    icon: "trophy",
    load: async () => (await importAgain(() => import("../boards/OneChancePanel"))).OneChancePanel,
  },
};
