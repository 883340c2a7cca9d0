/** `npx tsx backend/server/sql.ts <data folder> "<statement>"` runs SQL on the data of a stopped server. */
import { openDatabase } from "./db";

const [dataDir, statement] = process.argv.slice(2);
if (!statement) {
  console.error('Usage: npx tsx backend/server/sql.ts <data folder> "<statement>"');
  process.exit(1);
}
const db = await openDatabase({ dataDir });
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
