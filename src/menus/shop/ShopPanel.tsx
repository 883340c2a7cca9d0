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
import { buyItem, buyShopSet, equip, obstacleTo } from "./money/purchases";
import { POWERUPS_UNLOCK_STARS } from "./money/upgrades";
import { type Outcome, useWallet } from "./money/wallet";
import { Shelf } from "./Shelf";
import styles from "./ShopPanel.module.css";
import { ShopTabs } from "./ShopTabs";
import { SalesTab } from "./sales/SalesTab";
import { SetDialog } from "./sales/SetDialog";
import { type ShopSet, useShopSales } from "./sales/salesStore";
import { findShopItem, type ShopItem } from "./shopItem";
import { characterLook, fittingLook, isWearable, type TryOn } from "./wardrobe";

type ShopView = ShopCategory | "powerups" | "sales";

type ShopPanelProps = Pick<PanelProps, "save" | "setSave" | "uid" | "open" | "initialTab" | "openSales">;

export function ShopPanel({ save, setSave, uid, open, initialTab, openSales }: ShopPanelProps): ReactNode {
  const { t } = useI18n();
  const sales = useShopSales();
  const diamonds = useWallet(uid)?.diamonds ?? null;
  const viewId = useId();
  const [view, setView] = useState<ShopView>(openSales ? "sales" : (initialTab ?? "characters"));
  const [saveAtOpen] = useState(save);
  const [tryOn, setTryOn] = useState<TryOn>({});
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  const [pendingItem, setPendingItem] = useState<ShopItem | null>(null);
  const [pendingSet, setPendingSet] = useState<ShopSet | null>(null);
  const shopper = { uid, setSave };
  const openCollection = (): void => open("collection");

  function show(next: ShopView): void {
    setView(next);
    setTryOn({ hats: tryOn.hats });
    setOutcome(null);
  }

  function onShopItemPress(item: ShopItem): void {
    const { category, id, owned } = item;
    if (category === "hats" || (isWearable(category) && (owned || uid))) {
      setTryOn({ hats: tryOn.hats, [category]: id });
    }
    const obstacle = owned ? null : obstacleTo(item, save, uid);
    setOutcome(obstacle);
    if (owned) void equip(shopper, category, id).then((result) => result.ok || setOutcome(result));
    else if (!obstacle) setPendingItem(item);
  }

  function askForSet(set: ShopSet): void {
    setOutcome(uid ? null : { ok: false, text: t("sales.signIn") });
    if (uid) setPendingSet(set);
  }

  async function confirmItem(item: ShopItem): Promise<void> {
    setOutcome(null);
    const result = await buyItem(shopper, item);
    setOutcome(result);
    if (result.ok || (item.category === "hats" && item.currency === "coins")) setPendingItem(null);
  }

  async function confirmSet(set: ShopSet): Promise<void> {
    setOutcome(null);
    const result = await buyShopSet(shopper, set);
    setOutcome(result);
    if (!result.ok) return;
    setPendingSet(null);
    setTryOn({});
  }

  const tabs: TabOption<ShopView>[] = SHOP_CATEGORIES.map((id) => ({ id, label: t(`wardrobe.${id}`) }));
  const powerUpsKey =
    totalStars(save) < POWERUPS_UNLOCK_STARS ? "wardrobe.powerupsLocked" : "wardrobe.powerups";
  tabs.push({ id: "powerups", label: t(powerUpsKey, { n: POWERUPS_UNLOCK_STARS }) });
  if (sales.active.length > 0) tabs.push({ id: "sales", label: `🔥 ${t("sales.tab")}` });

  // A sale may end while the question stands, so the dialog asks for the price of this moment.
  const offer = pendingItem && findShopItem(save, pendingItem.category, pendingItem.id, sales);
  /** An open dialog shows the message itself. */
  const line = offer || pendingSet ? null : outcome;

  function content(): ReactNode {
    if (view === "colors") return <ColorPanel save={save} {...shopper} />;
    if (view === "powerups") {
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
          <SalesTab save={save} sales={sales} onBuyItem={onShopItemPress} onBuySet={askForSet} />
        </>
      );
    }
    return (
      <Shelf
        category={view}
        save={save}
        saveAtOpen={saveAtOpen}
        setSave={setSave}
        sales={sales}
        tryOn={tryOn}
        outcome={line}
        onOutcome={setOutcome}
        onPress={onShopItemPress}
        onCollection={openCollection}
      />
    );
  }

  const withHero = view !== "colors";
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
          onConfirm={() => confirmItem(offer)}
          onCancel={() => setPendingItem(null)}
        />
      )}
      {pendingSet && (
        <SetDialog
          set={pendingSet}
          save={save}
          sales={sales}
          diamonds={diamonds}
          outcome={outcome}
          onConfirm={() => confirmSet(pendingSet)}
          onCancel={() => setPendingSet(null)}
        />
      )}
    </div>
  );
}
