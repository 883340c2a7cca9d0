/*
 * Shows the running sales as a large deal of the day and a grid of tiles for the others. Each sale
 * is first resolved against the player's save into a deal, either a set with its pieces or one
 * item, and both layouts draw from that same shape. What is still to pay decides whether a deal
 * offers a purchase or says that it is owned. A purchase only calls back to the parent, by set or
 * by item.
 */
import type { ReactNode } from "react";
import type { ShopCategory } from "../../../data/catalogue/items";
import type { PlayerSave } from "../../../data/types";
import { useI18n } from "../../../i18n/I18nProvider";
import type { Translator } from "../../../i18n/translate";
import { Button } from "../../../shell/kit/Button";
import { CharacterPreview } from "../../../shell/portraits/CharacterPreview";
import { CharacterSnapshot } from "../../../shell/portraits/CharacterSnapshot";
import { PanelNotice } from "../../PanelNotice";
import { Sticker } from "../cards/Sticker";
import { HatIcon } from "../HatIcon";
import type { ShopItem } from "../shopItem";
import { type Deal, dealOf, saleLook, saleTotals } from "./deals";
import { SaleCountdown } from "./SaleCountdown";
import styles from "./SalesTab.module.css";
import { saleSetName } from "./saleSetName";
import type { ShopSalesView, ShopSet } from "./salesStore";
import { Totals } from "./Totals";

/**
 * A category without an entry draws no emoji, since the lookup gives undefined.
 */
const PIECE_EMOJI: Partial<Record<ShopCategory, string>> = { hats: "🎩", glasses: "🕶️", shirts: "👕" };

interface SalesTabProps {
  save: PlayerSave;
  sales: ShopSalesView;
  onBuyItem(item: ShopItem): void;
  onBuySet(set: ShopSet): void;
}

/**
 * Both layouts take the whole deal, and hand the same deal back when it is bought.
 */
interface DealProps extends Pick<SalesTabProps, "save" | "sales"> {
  deal: Deal;
  onBuy(deal: Deal): void;
}

/**
 * Without a set a deal holds exactly one piece, so the first piece names it.
 */
const dealName = ({ set, pieces }: Deal, t: Translator): string =>
  set ? saleSetName(set, t) : pieces[0].name;
const ownedText = ({ set }: Deal, t: Translator): string => `✓ ${t(set ? "sales.ownedAll" : "sales.owned")}`;

export function SalesTab({ save, sales, onBuyItem, onBuySet }: SalesTabProps): ReactNode {
  const { t } = useI18n();
  // dealOf gives null for a sale whose set or item is not known here; the empty list makes flatMap
  // drop it.
  const deals = sales.active.flatMap((sale) => dealOf(save, sale, sales) ?? []);
  // The comparison by identity works because dealOf keeps the very sale object of the view. When
  // the featured sale has no deal, nothing is featured and the deals that remain all become tiles.
  const featured = deals.find(({ sale }) => sale === sales.featured);
  const others = deals.filter((deal) => deal !== featured);
  const buy = ({ set, pieces }: Deal): void => (set ? onBuySet(set) : onBuyItem(pieces[0]));
  // This counts the deals and not the active sales, so the notice also appears when sales run but
  // none of them could be resolved.
  if (deals.length === 0) return <PanelNotice icon="bag">{t("sales.none")}</PanelNotice>;
  return (
    <>
      {featured && <DealOfTheDay deal={featured} save={save} sales={sales} onBuy={buy} />}
      {others.length > 0 && (
        <>
          <h3 className={styles.heading}>{t("sales.onSale")}</h3>
          <div className={styles.tiles}>
            {others.map((deal) => (
              <DealTile key={deal.sale.id} deal={deal} save={save} sales={sales} onBuy={buy} />
            ))}
          </div>
        </>
      )}
    </>
  );
}

function DealOfTheDay({ deal, save, sales, onBuy }: DealProps): ReactNode {
  const { t } = useI18n();
  const { sale, set, pieces } = deal;
  // Pieces already owned are left out, so a set of which the player has the shirt is offered for
  // the price of the hat and glasses. An empty list replaces the price and button by the owned
  // text.
  const totals = saleTotals(pieces);
  return (
    <section className={styles.deal}>
      <div className={styles.stage}>
        <CharacterPreview {...saleLook(save, pieces)} size={150} scale={1.7} />
        <Sticker pct={sale.pct} large />
      </div>
      <div className={styles.facts}>
        <p className={styles.kicker}>{t("sales.today")}</p>
        <h3>{dealName(deal, t)}</h3>
        {set && (
          <ul>
            {pieces.map(({ category, name, owned }) => (
              <li key={category} data-owned={owned}>
                {PIECE_EMOJI[category]} <bdi>{name}</bdi> {owned && <b>✓ {t("sales.owned")}</b>}
              </li>
            ))}
          </ul>
        )}
      </div>
      <div className={styles.offer}>
        {totals.length > 0 ? (
          <>
            <Totals totals={totals} />
            <Button kind="go" onClick={() => onBuy(deal)}>
              {t(set ? "sales.buySet" : "shop.buy")}
            </Button>
          </>
        ) : (
          <b className={styles.owned}>{ownedText(deal, t)}</b>
        )}
        <p className={styles.countdown}>
          <SaleCountdown sale={sale} sales={sales} />
        </p>
      </div>
    </section>
  );
}

function DealTile({ deal, save, sales, onBuy }: DealProps): ReactNode {
  const { t } = useI18n();
  const { sale, set, pieces } = deal;
  const totals = saleTotals(pieces);
  // The tile is marked with aria-disabled and not with disabled, so it still receives clicks and
  // focus; the click handler therefore has to check this value itself before it buys.
  const due = totals.length > 0;
  return (
    <button type="button" className={styles.tile} aria-disabled={!due} onClick={() => due && onBuy(deal)}>
      <span className={styles.stage}>
        {!set && pieces[0].category === "hats" ? (
          <HatIcon id={pieces[0].id} size={92} />
        ) : (
          <CharacterSnapshot {...saleLook(save, pieces)} size={92} scale={1.05} />
        )}
      </span>
      <Sticker pct={sale.pct} />
      <span className={styles.name}>{dealName(deal, t)}</span>
      {due ? <Totals totals={totals} /> : <b className={styles.owned}>{ownedText(deal, t)}</b>}
      <span className={styles.countdown}>
        <SaleCountdown sale={sale} sales={sales} />
      </span>
    </button>
  );
}
