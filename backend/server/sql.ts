/** `npx tsx backend/server/sql.ts <data folder> "<statement>"` runs SQL on the data of a stopped server. */
import { existsSync } from "node:fs";
import { join } from "node:path";
import { openDatabase } from "./db";

function stop(message: string): never {
  console.error(message);
  process.exit(1);
}

const [dataDir, statement] = process.argv.slice(2);
if (!statement) stop('Usage: npx tsx backend/server/sql.ts <data folder> "<statement>"');
// A mistyped folder would become a new, empty database.
if (!existsSync(join(dataDir, "db")))
  stop(`There is no database in ${dataDir} that you may read. The server makes one at its first start.`);
const db = await openDatabase({ dataDir }).catch((error: Error) => stop(error.message));
try {
  const rows = await db.query(statement);
  if (rows.length > 0) console.table(rows);
  else console.log("No rows.");
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
} finally {
  await db.close();
}
