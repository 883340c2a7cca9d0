/*
 * Puts the shop together: tabs, the hero card, the view of the chosen tab and the purchase
 * dialogs. The panel holds the current view and the save from opening, while useShopping holds
 * what is tried on, the pending item or set and the last outcome. A press in a shelf or in the
 * sales tab goes to useShopping, whose pending item or set opens a dialog here, and the dialog's
 * confirmation goes back to it. Sales and the diamond balance are read once here and handed down.
 */
import { type ReactNode, useId, useState } from "react";
import { SHOP_CATEGORIES, type ShopCategory } from "../../data/catalogue/items";
import { totalStars } from "../../data/player/progress";
import { useI18n } from "../../i18n/I18nProvider";
import { stripLeadingEmoji } from "../../shell/icons/Icon";
import type { TabOption } from "../../shell/kit/Tabs";
import type { PanelProps } from "../hub/panelTypes";
import { PanelNotice } from "../PanelNotice";
import { ColorPanel } from "./colors/ColorPanel";
import { HeroCard } from "./HeroCard";
import { DiamondStoreCard } from "./money/DiamondStoreCard";
import { OutcomeLine } from "./money/OutcomeLine";
import { PowerUpsTab } from "./money/PowerUpsTab";
import { PurchaseDialog } from "./money/PurchaseDialog";
import { POWERUPS_UNLOCK_STARS } from "./money/upgrades";
import { useWallet } from "./money/wallet";
import { Shelf } from "./Shelf";
import styles from "./ShopPanel.module.css";
import { ShopTabs } from "./ShopTabs";
import { SalesTab } from "./sales/SalesTab";
import { SetDialog } from "./sales/SetDialog";
import { useShopSales } from "./sales/salesStore";
import { findShopItem } from "./shopItem";
import { useShopping } from "./useShopping";
import { characterLook, fittingLook } from "./wardrobe";

/**
 * The item categories plus two views that have no shelf of their own.
 */
type ShopView = ShopCategory | "powerups" | "sales";

type ShopPanelProps = Pick<PanelProps, "save" | "setSave" | "uid" | "open" | "initialTab" | "openSales">;

export function ShopPanel({ save, setSave, uid, open, initialTab, openSales }: ShopPanelProps): ReactNode {
  const { t } = useI18n();
  const sales = useShopSales();
  // Null means that no balance is known, which is different from having 0 diamonds.
  const diamonds = useWallet(uid)?.diamonds ?? null;
  // Ties the tabs to the panel they control, as the id of the tabpanel element below.
  const viewId = useId();
  // A request to open the sales wins over initialTab. Both count on the first render only; after
  // that the tabs decide.
  const [view, setView] = useState<ShopView>(openSales ? "sales" : (initialTab ?? "characters"));
  // There is no setter on purpose of the list: the state keeps the save of the first render, so
  // purchases made meanwhile do not make their cards vanish from the shelf.
  const [saveAtOpen] = useState(save);
  const shopping = useShopping({ uid, save, setSave });
  const { tryOn, outcome, pendingItem, pendingSet } = shopping;
  const openCollection = (): void => open("collection");

  // Tab presses come through here and not straight to setView, so that useShopping is told of the
  // change as well.
  function show(next: ShopView): void {
    setView(next);
    shopping.startView();
  }

  const tabs: TabOption<ShopView>[] = SHOP_CATEGORIES.map((id) => ({ id, label: t(`wardrobe.${id}`) }));
  // Too few stars change the label only; the tab can still be opened. Both texts are given the
  // required number.
  const powerUpsKey =
    totalStars(save) < POWERUPS_UNLOCK_STARS ? "wardrobe.powerupsLocked" : "wardrobe.powerups";
  tabs.push({ id: "powerups", label: t(powerUpsKey, { n: POWERUPS_UNLOCK_STARS }) });
  // Added last and only while a sale is active, so the other tabs keep their places when sales
  // come and go.
  if (sales.active.length > 0) tabs.push({ id: "sales", label: `🔥 ${t("sales.tab")}` });

  // A sale may end while the question stands, so the dialog asks for the price of this moment.
  const offer = pendingItem && findShopItem(save, pendingItem.category, pendingItem.id, sales);
  /** An open dialog shows the message itself. */
  const line = offer || pendingSet ? null : outcome;

  // The early returns also narrow the type of view: once colours, power-ups and sales are dealt
  // with, what is left is a category that Shelf accepts.
  function content(): ReactNode {
    if (view === "colors") return <ColorPanel save={save} uid={uid} setSave={setSave} />;
    if (view === "powerups") {
      // Power-ups need an account id, so a player without one gets a notice to sign in.
      return uid ? (
        <PowerUpsTab uid={uid} />
      ) : (
        <PanelNotice icon="lock">{t("wardrobe.signInPowerups")}</PanelNotice>
      );
    }
    if (view === "sales") {
      return (
        <>
          <OutcomeLine outcome={line} />
          <SalesTab
            save={save}
            sales={sales}
            onBuyItem={shopping.onShopItemPress}
            onBuySet={shopping.askForSet}
          />
        </>
      );
    }
    // The shelf gets both saves: saveAtOpen to choose the cards and save to mark them.
    return (
      <Shelf
        category={view}
        save={save}
        saveAtOpen={saveAtOpen}
        setSave={setSave}
        sales={sales}
        tryOn={tryOn}
        outcome={line}
        onOutcome={shopping.setOutcome}
        onPress={shopping.onShopItemPress}
        onCollection={openCollection}
      />
    );
  }

  // The colour panel has a live preview and a coin display of its own, so the hero card and the
  // diamond store make room for it.
  const withHero = view !== "colors";
  // In the purchase dialog an offered character appears in its own look, and anything else is put
  // on the player. The balance follows the offer's currency: an item priced in coins is compared
  // with save.coins, any other with diamonds, which may be null. While a dialog is open it
  // receives the outcome, and the line in the view stays empty.
  return (
    <div className={`${styles.shop} ${withHero ? styles.withHero : ""}`}>
      {withHero && <DiamondStoreCard uid={uid} />}
      {withHero && (
        <div className={styles.hero}>
          <HeroCard save={save} tryOn={tryOn} onCollection={openCollection} />
        </div>
      )}
      <ShopTabs
        value={view}
        options={tabs}
        onPick={show}
        label={stripLeadingEmoji(t("menu.shop"))}
        panelId={viewId}
      />
      <div id={viewId} role="tabpanel" className={styles.view}>
        {content()}
      </div>
      {offer && (
        <PurchaseDialog
          item={offer}
          look={
            offer.category === "characters"
              ? characterLook(offer.id)
              : fittingLook(save, { [offer.category]: offer.id })
          }
          balance={offer.currency === "coins" ? save.coins : diamonds}
          outcome={outcome}
          onConfirm={() => shopping.confirmItem(offer)}
          onCancel={shopping.cancel}
        />
      )}
      {pendingSet && (
        <SetDialog
          set={pendingSet}
          save={save}
          sales={sales}
          diamonds={diamonds}
          outcome={outcome}
          onConfirm={(totals) => shopping.confirmSet(pendingSet, totals)}
          onCancel={shopping.cancel}
        />
      )}
    </div>
  );
}
