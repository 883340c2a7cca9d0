import { type Auth, callerOf } from "./auth";
import type { Database, Query } from "./db";
import { type Answer, type Call, Refusal, record } from "./http";

/** Column names and their types as SQL writes them. */
type Columns = Map<string, string>;

interface Procedure {
  /** Parameter names and types. */
  args: Columns;
  /** Parameters without a default. */
  required: string[];
  returns: "rows" | "value" | "nothing";
}

const ROW_LIMIT = 1000;
const ONE_OBJECT = "application/vnd.pgrst.object+json";

const COMPARE = new Map([
  ["eq", "="],
  ["neq", "<>"],
  ["gt", ">"],
  ["gte", ">="],
  ["lt", "<"],
  ["lte", "<="],
]);

/**
 * Row tables and procedures of schema public. Names are looked up in what the database itself lists, values
 * are bound parameters, and rights are the database's own: each request runs with its caller's role.
 */
export async function restService(db: Database, auth: Auth) {
  const tables = await readTables(db.query);
  const procedures = await readProcedures(db.query);

  return async (call: Call): Promise<Answer> => {
    const caller = callerOf(auth, call);
    const body = call.method === "GET" || call.method === "DELETE" ? null : await call.json();
    const [name, procedure] = call.path.split("/");
    const statement =
      name === "rpc"
        ? callStatement(procedures, procedure ?? "", record(body), call)
        : tableStatement(tables, name, body, call);
    const one = call.header("accept").startsWith(ONE_OBJECT);
    try {
      const text = await db.as(caller, async (query) => {
        const [row] = await query<{ body: string | null; n?: number }>(statement.sql, statement.params);
        if (one && row.n !== undefined && row.n !== 1)
          throw new Refusal(406, {
            code: "PGRST116",
            message: "JSON object requested, multiple (or no) rows returned",
            details: `The result contains ${row.n} rows`,
          });
        return row.body;
      });
      if (!statement.answers) return { status: call.method === "POST" && name !== "rpc" ? 201 : 204 };
      return { status: 200, body: one && statement.rows ? text!.slice(1, -1) : (text ?? "null") };
    } catch (error) {
      throw error instanceof Refusal ? error : databaseRefusal(error, caller.role === "anon");
    }
  };
}

interface Statement {
  sql: string;
  params: unknown[];
  /** False when the client wants no rows back. */
  answers: boolean;
  /** The answer is a list of rows, of which a client may ask for the only one. */
  rows: boolean;
}

function callStatement(
  procedures: Map<string, Procedure>,
  name: string,
  given: Record<string, unknown>,
  call: Call,
): Statement {
  const procedure = call.method === "POST" ? procedures.get(name) : undefined;
  const names = Object.keys(given);
  if (
    !procedure ||
    names.some((arg) => !procedure.args.has(arg)) ||
    procedure.required.some((arg) => !names.includes(arg))
  )
    throw new Refusal(404, {
      code: "PGRST202",
      message: `Could not find the function public.${name}(${names.join(", ")})`,
    });
  const args = names.map((arg) => `${ident(arg)} => a.${ident(arg)}`).join(", ");
  const types = names.map((arg) => `${ident(arg)} ${procedure.args.get(arg)}`).join(", ");
  const from = names.length ? `json_to_record($1::text::json) as a(${types})` : "(values ($1::text)) as a(x)";
  const run = `public.${ident(name)}(${args})`;
  const rows = procedure.returns === "rows";
  return {
    sql: rows
      ? `select coalesce(json_agg(r), '[]')::text as body, count(*)::int as n from ${from}, lateral ${run} r`
      : `select to_json(${run})::text as body from ${from}`,
    params: [JSON.stringify(given)],
    answers: procedure.returns !== "nothing",
    rows,
  };
}

function tableStatement(tables: Map<string, Columns>, name: string, body: unknown, call: Call): Statement {
  const columns = tables.get(name);
  if (!columns)
    throw new Refusal(404, {
      code: "PGRST205",
      message: `Could not find the table 'public.${name}' in the schema cache`,
    });
  const known = (column: string): string => {
    if (!columns.has(column))
      throw new Refusal(400, { code: "42703", message: `column ${name}.${column} does not exist` });
    return ident(column);
  };
  const table = `public.${ident(name)}`;
  const params: unknown[] = [];
  const bind = (value: unknown) => `$${params.push(value)}`;
  const where = (alias: string) => {
    const tests = [...call.query]
      .filter(([key]) => !["select", "order", "limit", "offset", "columns", "on_conflict"].includes(key))
      .map(([key, test]) => condition(`${alias}.${known(key)}`, columns.get(key)!, test, bind));
    return tests.length ? `where ${tests.join(" and ")}` : "";
  };
  const selected = (call.query.get("select") ?? "*")
    .split(",")
    .map((part) => (part === "*" ? "t.*" : `t.${known(part)}`));
  const prefer = call.header("prefer");
  const answers = call.method === "GET" || prefer.includes("return=representation");
  const returning = answers ? selected.join(", ") : "1 as done";
  const finish = (write: string): Statement => ({
    sql: `with w as (${write} returning ${returning}) select coalesce(json_agg(w), '[]')::text as body, count(*)::int as n from w`,
    params,
    answers,
    rows: true,
  });
  /** Only the columns that a client sends are written; the others keep their defaults or old values. */
  const sent = (rows: unknown[]) => [...new Set(rows.flatMap((row) => Object.keys(record(row))))];

  if (call.method === "GET") {
    const order = (call.query.get("order") ?? "")
      .split(",")
      .filter(Boolean)
      .map((part) => orderTerm(part, known));
    const limit = Math.min(whole(call.query.get("limit")) ?? ROW_LIMIT, ROW_LIMIT);
    return {
      sql: `select coalesce(json_agg(r), '[]')::text as body, count(*)::int as n from (
        select ${selected.join(", ")} from ${table} t ${where("t")} ${order.length ? `order by ${order.join(", ")}` : ""}
        limit ${limit} offset ${whole(call.query.get("offset")) ?? 0}) r`,
      params,
      answers,
      rows: true,
    };
  }
  if (call.method === "POST") {
    const rows = Array.isArray(body) ? body : [body];
    const names = sent(rows);
    const list = names.map(known).join(", ");
    const source = `select ${list} from json_populate_recordset(null::${table}, ${bind(JSON.stringify(rows))}::text::json)`;
    return finish(`insert into ${table} as t (${list}) ${source} ${onConflict(names, known, prefer, call)}`);
  }
  if (call.method === "PATCH") {
    const names = sent([body]);
    if (names.length === 0)
      throw new Refusal(400, { code: "PGRST100", message: "Nothing to change was sent." });
    const set = names.map((column) => `${known(column)} = s.${ident(column)}`).join(", ");
    const source = `json_populate_record(null::${table}, ${bind(JSON.stringify(body))}::text::json) s`;
    const write = `update ${table} t set ${set} from ${source} ${where("t")}`;
    return finish(write);
  }
  if (call.method === "DELETE") return finish(`delete from ${table} t ${where("t")}`);
  throw new Refusal(405, { message: "Not possible here." });
}

function onConflict(names: string[], known: (column: string) => string, prefer: string, call: Call): string {
  const target = call.query.get("on_conflict");
  if (!target || !prefer.includes("resolution=")) return "";
  const keys = target.split(",").map(known).join(", ");
  if (prefer.includes("resolution=ignore-duplicates")) return `on conflict (${keys}) do nothing`;
  return `on conflict (${keys}) do update set ${names.map((name) => `${known(name)} = excluded.${ident(name)}`).join(", ")}`;
}

/** One filter such as "eq.QM-1234", "is.null" or "in.(a,b)". */
function condition(column: string, type: string, test: string, bind: (value: unknown) => string): string {
  const [, not, operator, value] = /^(not\.)?(\w+)\.(.*)$/s.exec(test) ?? [];
  const negate = not ? "not " : "";
  const compare = COMPARE.get(operator);
  if (compare) return `${negate}${column} ${compare} ${bind(value)}::text::${type}`;
  if (operator === "is" && /^(null|true|false)$/.test(value)) return `${negate}(${column} is ${value})`;
  if (operator === "in" && /^\(.*\)$/s.test(value)) {
    const items = [...value.slice(1, -1).matchAll(/"((?:[^"\\]|\\.)*)"|([^,]+)/g)].map(
      ([, quoted, plain]) => quoted?.replace(/\\(.)/g, "$1") ?? plain,
    );
    return `${negate}${column} = any (${bind(items)}::text[]::${type}[])`;
  }
  throw new Refusal(400, { code: "PGRST100", message: `"${test}" is no filter known here.` });
}

function orderTerm(part: string, known: (column: string) => string): string {
  const [column, ...words] = part.split(".");
  const nulls = words.includes("nullsfirst")
    ? " nulls first"
    : words.includes("nullslast")
      ? " nulls last"
      : "";
  return `t.${known(column)}${words.includes("desc") ? " desc" : ""}${nulls}`;
}

function whole(text: string | null): number | null {
  return text !== null && /^\d{1,9}$/.test(text) ? Number(text) : null;
}

function ident(name: string): string {
  return `"${name.replaceAll('"', '""')}"`;
}

/** Statuses that the client library and the app tell apart. */
function databaseRefusal(error: unknown, signedOut: boolean): Error {
  const { code, message, detail, hint } = error as {
    code?: string;
    message: string;
    detail?: string;
    hint?: string;
  };
  if (!code || !/^[0-9A-Z]{5}$/.test(code)) return error as Error;
  const status =
    code === "42501"
      ? signedOut
        ? 401
        : 403
      : /^2350[35]$/.test(code)
        ? 409
        : /^(P0001|22|23|42)/.test(code)
          ? 400
          : 500;
  return new Refusal(status, { code, message, details: detail ?? null, hint: hint ?? null });
}

async function readTables(query: Query): Promise<Map<string, Columns>> {
  const rows = await query<{ name: string; columns: [string, string][] }>(`
    select c.relname as name, json_agg(json_build_array(a.attname, format_type(a.atttypid, a.atttypmod))) as columns
    from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
    where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v') group by c.relname`);
  return new Map(rows.map((row) => [row.name, new Map(row.columns)]));
}

async function readProcedures(query: Query): Promise<Map<string, Procedure>> {
  const rows = await query<{
    name: string;
    args: [string, string][];
    defaults: number;
    returns: Procedure["returns"];
  }>(`
    select p.proname as name, p.pronargdefaults as defaults,
      case when p.proretset then 'rows' when p.prorettype = 'void'::regtype then 'nothing' else 'value' end as returns,
      coalesce((select json_agg(json_build_array(p.proargnames[i], format_type(p.proargtypes[i - 1], null)) order by i)
        from generate_series(1, p.pronargs) i), '[]') as args
    from pg_proc p where p.pronamespace = 'public'::regnamespace and p.prokind = 'f'
      and p.prorettype <> 'trigger'::regtype`);
  return new Map(
    rows.map(({ name, args, defaults, returns }) => [
      name,
      { args: new Map(args), required: args.slice(0, args.length - defaults).map(([arg]) => arg), returns },
    ]),
  );
}
