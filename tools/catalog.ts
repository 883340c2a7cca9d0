/** `npm run catalog` writes the server's price list from the game's own tables. */
import { writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { CAMPAIGN_LEVELS, CAMPAIGN_WORLDS } from "../src/data/campaign/campaignTable";
import { LEVEL_REWARD_COLORS } from "../src/data/catalogue/colorCatalogue";
import { CATALOGUE, itemCurrency, SHOP_CATEGORIES, type ShopCategory } from "../src/data/catalogue/items";
import { KID_NAME_ADJECTIVES, KID_NAME_ANIMALS } from "../src/data/names/kidNames";
import { BLOCKED_NAME_PARTS, RESERVED_NAMES } from "../src/data/names/names";

export const CATALOGUE_FILE = fileURLToPath(
  new URL("../backend/migrations/020_catalogue.sql", import.meta.url),
);

/**
 * The delete comes before the insert, so that applying the text again neither collides with the
 * old rows nor keeps items that have left the tables. The text ends in `values`, so at least one
 * row must follow, and an id may occur only once within its kind.
 */
const HEAD = `-- What the game knows by id, with prices. Written by \`npm run catalog\` from the game's own tables: change those.
-- Applied again whenever this text has changed.

create schema if not exists private;
create table if not exists private.catalog (
  kind text not null,
  id text not null,
  pos int not null,
  currency text not null default 'free',
  price int not null default 0,
  primary key (kind, id)
);

delete from private.catalog;
insert into private.catalog (kind, id, pos, currency, price) values
`;

/** Colours that are not for sale come with a player level, which stands in place of the price. */
function priceOf(category: ShopCategory, id: string, price: number): [currency: string, price: number] {
  // The sign of the price decides: 50 is sold for 50 in the item's currency, 0 is free, and -1
  // yields the level listed for that colour.
  if (price > 0) return [itemCurrency(category, id), price];
  return price < 0 ? ["level", LEVEL_REWARD_COLORS[id]] : ["free", 0];
}

export function catalogueSql(): string {
  const rows: string[] = [];
  const add = (kind: string, id: string, pos: number, currency = "free", price = 0): void => {
    rows.push(`  ('${kind}', '${id}', ${pos}, '${currency}', ${price})`);
  };
  for (const category of SHOP_CATEGORIES) {
    // The position is the index within the category, so merely reordering a table changes the SQL
    // as well.
    CATALOGUE[category].forEach(({ id, price }, pos) => {
      add(category, id, pos, ...priceOf(category, id, price));
    });
  }
  const plain = {
    worlds: CAMPAIGN_WORLDS.map(({ id }) => id),
    levels: CAMPAIGN_LEVELS.map(({ id }) => id),
    blocked: BLOCKED_NAME_PARTS,
    reserved: RESERVED_NAMES,
    kid_adjectives: KID_NAME_ADJECTIVES,
    kid_animals: KID_NAME_ANIMALS,
  };
  // Each key becomes the kind of its rows, which keep the defaults: free, at price 0.
  for (const [kind, ids] of Object.entries(plain)) {
    ids.forEach((id, pos) => {
      add(kind, id, pos);
    });
  }
  return `${HEAD}${rows.join(",\n")};\n`;
}

// Writes only when started as a script. The test imports this module, and writing then would
// replace the very file it is about to compare.
if (process.argv[1] === fileURLToPath(import.meta.url)) writeFileSync(CATALOGUE_FILE, catalogueSql());
