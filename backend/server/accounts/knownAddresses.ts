/**
 * From where an account was made or signed in: whoever guesses at its password elsewhere, or tries many other names
 * there, doesn't keep its owner out.
 */
import type { Database } from "../db";
import { hash } from "../hash";

const ADDRESSES_PER_ACCOUNT = 10;

export async function isKnownAddress(db: Database, accountId: string, address: string): Promise<boolean> {
  const sql = "select from private.known_addresses where user_id = $1 and $2 = any (hashes)";
  return (await db.query(sql, [accountId, hash(address)])).length > 0;
}

/** The addresses are kept in their order, without times: a clock that was ahead would keep later ones out. */
export async function rememberAddress(db: Database, accountId: string, address: string): Promise<void> {
  await db.query(
    `insert into private.known_addresses as known (user_id, hashes) values ($1, array[$2])
     on conflict (user_id) do update
       set hashes = ($2 || array_remove(known.hashes, $2))[:${ADDRESSES_PER_ACCOUNT}]
       where known.hashes[1] <> $2`,
    [accountId, hash(address)],
  );
}
