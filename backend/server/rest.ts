/*
 * Turns REST calls on tables and procedures into SQL, one statement per request, and runs it with
 * the rights of the caller. The catalog is read once into two maps, and a request is then built
 * into a Statement from them, so a name the maps lack is refused before a turn is taken or the
 * database asked. What a client sends enters the SQL as a bound parameter, as a looked-up and
 * quoted name, or as a number or keyword that a pattern has let through. Each statement gives one
 * row, from which the answer is made.
 */
import { type Auth, callerOf } from "./auth";
import { accountOf, type Database, type Query } from "./db";
import { type Answer, type Call, Refusal } from "./http";
import { record } from "./json";
import type { Turns } from "./turns";

/** Column names and their types as SQL writes them. */
type Columns = Map<string, string>;

interface Procedure {
  /** Parameter names and types. */
  args: Columns;
  /** Parameters without a default. */
  required: string[];
  returns: "rows" | "value" | "nothing";
}

/** What one request may ask of the database: several times what the game ever does. */
const MOST = { rowsRead: 200, rowsWritten: 16, filters: 8, orderTerms: 4, listItems: 100, valueLength: 200 };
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
export async function restService(db: Database, auth: Auth, turns: Turns) {
  // Read once, when the service is made: a table, column or procedure added to the database later
  // stays unknown to these maps.
  const tables = await readTables(db.query);
  const procedures = await readProcedures(db.query);

  return async (call: Call): Promise<Answer> => {
    const caller = callerOf(auth, call);
    const [name, procedure] = call.path.split("/");
    const statement =
      name === "rpc" ? callStatement(procedures, procedure ?? "", call) : tableStatement(tables, name, call);
    const one = statement.rows && call.header("accept").startsWith(ONE_OBJECT);
    // Turns go by account, or by address for a caller without one. The row count is checked below
    // after the statement has run, too late to undo a write, so the wanted { n: 1 } goes along to
    // db.as.
    const [{ body, n }] = await turns
      .take(accountOf(caller) ?? call.address, () =>
        db.as<Result>(caller, statement.sql, statement.params, one ? { n: 1 } : {}),
      )
      .catch((error) => {
        throw databaseRefusal(error, caller.role === "anon");
      });
    if (one && n !== 1)
      throw new Refusal(406, {
        code: "PGRST116",
        message: "JSON object requested, multiple (or no) rows returned",
        details: `The result contains ${n} rows`,
      });
    if (!statement.answers) return { status: call.method === "POST" && name !== "rpc" ? 201 : 204 };
    // The list [{"id":1}] loses its brackets and becomes {"id":1}, which is valid JSON because n
    // is known to be 1 here. A procedure that returns SQL null has no body and is answered with
    // the JSON null.
    return { status: 200, body: one ? body!.slice(1, -1) : (body ?? "null") };
  };
}

/** The one row that every statement gives. */
interface Result {
  /** The answer as JSON. */
  body: string | null;
  /** How many rows it lists. */
  n?: number;
}

interface Statement {
  sql: string;
  params: unknown[];
  /** False when the client wants no rows back. */
  answers: boolean;
  /** The answer is a list of rows, of which a client may ask for the only one. */
  rows: boolean;
}

function callStatement(procedures: Map<string, Procedure>, name: string, call: Call): Statement {
  const procedure = call.method === "POST" ? procedures.get(name) : undefined;
  const given = record(call.body);
  const names = Object.keys(given);
  // An argument too many or a required one too few counts as another function, as does a method
  // other than POST. With p_b optional, {p_a, p_list} passes while {p_a} alone is refused.
  if (
    !procedure ||
    names.some((arg) => !procedure.args.has(arg)) ||
    procedure.required.some((arg) => !names.includes(arg))
  )
    throw new Refusal(404, {
      code: "PGRST202",
      message: `Could not find the function public.${name}(${names.join(", ")})`,
    });
  // Arguments are passed by name, so their order in the body is free and those left out take the
  // defaults of the procedure.
  const args = names.map((arg) => `${ident(arg)} => a.${ident(arg)}`).join(", ");
  const types = names.map((arg) => `${ident(arg)} ${procedure.args.get(arg)}`).join(", ");
  // Without arguments there are no columns to declare for json_to_record. The one-row list in its
  // place still mentions $1, since params holds a value in either case and PostgreSQL expects as
  // many values as placeholders.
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

function tableStatement(tables: Map<string, Columns>, name: string, call: Call): Statement {
  const { body } = call;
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
  // Shared by bind and the finished statement. push returns the new length, which is the number of
  // the placeholder: the first value gives $1, the second $2.
  const params: unknown[] = [];
  /** Values are cast from text: the library refuses a bad boolean itself, as if the server were at fault. */
  const bind = (value: unknown) => `$${params.push(value)}`;
  const where = (alias: string) => {
    const filters = [...call.query].filter(
      ([key]) => !["select", "order", "limit", "offset", "columns", "on_conflict"].includes(key),
    );
    // A column may be tested twice: level=gte.2&level=lt.5 gives two tests joined by "and".
    // Without filters the clause is empty, and a PATCH or DELETE then covers the rows that the
    // caller's role may change.
    const tests = atMost(MOST.filters, filters).map(([key, test]) =>
      condition(`${alias}.${known(key)}`, columns.get(key)!, test, bind),
    );
    return tests.length ? `where ${tests.join(" and ")}` : "";
  };
  const wanted = new Set((call.query.get("select") ?? "*").split(","));
  const selected = wanted.has("*") ? ["t.*"] : [...wanted].map((column) => `t.${known(column)}`);
  const prefer = call.header("prefer");
  const answers = call.method === "GET" || prefer.includes("return=representation");
  // Rows must come back even when the client wants none, because the outer select counts them; the
  // constant does this without reading a column.
  const returning = answers ? selected.join(", ") : "1 as done";
  // Wraps a write so that it gives the same body and n as a read. The columns returned begin with
  // t., so the write must call its table t.
  const finish = (write: string): Statement => ({
    sql: `with w as (${write} returning ${returning}) select coalesce(json_agg(w), '[]')::text as body, count(*)::int as n from w`,
    params,
    answers,
    rows: true,
  });
  /** Only the columns that a client sends are written; the others keep their defaults or old values. */
  const sent = (rows: unknown[]): string[] => {
    // The names of several rows are joined: for [{"a":1},{"b":2}] both a and b are written, and a
    // row has null where it lacks a name.
    const names = new Set(rows.flatMap((row) => Object.keys(record(row))));
    if (names.size === 0) throw new Refusal(400, { code: "PGRST100", message: "Nothing to write was sent." });
    return [...names];
  };

  if (call.method === "GET") {
    const terms = (call.query.get("order") ?? "").split(",").filter(Boolean);
    const order = atMost(MOST.orderTerms, terms).map((part) => orderTerm(part, known));
    // A limit that is missing or no whole number becomes 200, 1000 is lowered to 200, and 1 stays
    // 1.
    const limit = Math.min(whole(call.query.get("limit")) ?? MOST.rowsRead, MOST.rowsRead);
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
    const rows = Array.isArray(body) ? atMost(MOST.rowsWritten, body) : [body];
    const names = sent(rows);
    const list = names.map(known).join(", ");
    const source = `select ${list} from json_populate_recordset(null::${table}, ${bind(JSON.stringify(rows))}::text::json)`;
    return finish(`insert into ${table} as t (${list}) ${source} ${onConflict(names, known, prefer, call)}`);
  }
  if (call.method === "PATCH") {
    const names = sent([body]);
    const set = names.map((column) => `${known(column)} = s.${ident(column)}`).join(", ");
    // Bound before where is called, so the body is $1 and the filters follow from $2.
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
  const keys = [...new Set(target.split(","))].map(known).join(", ");
  if (prefer.includes("resolution=ignore-duplicates")) return `on conflict (${keys}) do nothing`;
  // For on_conflict=id and the names id and level this ends in set "id" = excluded."id", "level" =
  // excluded."level", where excluded is the row that could not be inserted.
  return `on conflict (${keys}) do update set ${names.map((name) => `${known(name)} = excluded.${ident(name)}`).join(", ")}`;
}

/** One filter such as "eq.QM-1234", "is.null" or "in.(a,b)". */
function condition(column: string, type: string, test: string, bind: (value: unknown) => string): string {
  // "not.in.(a,b)" gives "not.", "in" and "(a,b)". A text that does not fit leaves the three
  // undefined, passes the cases below and ends in the refusal.
  const [, not, operator, value] = /^(not\.)?(\w+)\.(.*)$/s.exec(test) ?? [];
  const negate = not ? "not " : "";
  const compare = COMPARE.get(operator);
  const short = (text: string) => atMost(MOST.valueLength, text);
  if (compare) return `${negate}${column} ${compare} ${bind(short(value))}::text::${type}`;
  if (operator === "is" && /^(null|true|false)$/.test(value)) return `${negate}(${column} is ${value})`;
  if (operator === "in" && /^\(.*\)$/s.test(value)) {
    // Items are quoted, with backslash escapes, or run up to the next comma: ("a,b",c) gives a,b
    // and c. An empty list equals no value.
    const found = [...value.slice(1, -1).matchAll(/"((?:[^"\\]|\\.)*)"|([^,]+)/g)];
    const items = atMost(MOST.listItems, found).map(([, quoted, plain]) =>
      short(quoted?.replace(/\\(.)/g, "$1") ?? plain),
    );
    return `${negate}${column} = any (${bind(items)}::text[]::${type}[])`;
  }
  throw new Refusal(400, { code: "PGRST100", message: `"${test}" is no filter known here.` });
}

/**
 * "level.desc.nullslast" becomes t."level" desc nulls last. Words not known here are passed over,
 * so "asc" is the same as nothing.
 */
function orderTerm(part: string, known: (column: string) => string): string {
  const [column, ...words] = part.split(".");
  const nulls = words.includes("nullsfirst")
    ? " nulls first"
    : words.includes("nullslast")
      ? " nulls last"
      : "";
  return `t.${known(column)}${words.includes("desc") ? " desc" : ""}${nulls}`;
}

function atMost<T extends { length: number }>(limit: number, asked: T): T {
  if (asked.length > limit)
    throw new Refusal(400, { code: "PGRST100", message: "This request asks too much." });
  return asked;
}

/**
 * Gives null for "-1", "1.5", an empty text or more than nine digits, which leaves the default to
 * the caller.
 */
function whole(text: string | null): number | null {
  return text !== null && /^\d{1,9}$/.test(text) ? Number(text) : null;
}

function ident(name: string): string {
  return `"${name.replaceAll('"', '""')}"`;
}

/** With the statuses that the client library and the app tell apart. A fault of the server's own stays an error. */
function databaseRefusal(error: unknown, signedOut: boolean): Error {
  // An error without a code gets an empty one, which fits none of the classes below, and so is
  // given back unchanged.
  const {
    code = "",
    message,
    detail,
    hint,
  } = error as {
    code?: string;
    message: string;
    detail?: string;
    hint?: string;
  };
  // What a request can cause: a raised text, bad values, a broken rule, a missing right or name, too much at once.
  if (!/^(P0001|21|22|23|42|54)/.test(code)) return error as Error;
  // A missing right; a row that is missing elsewhere or there already.
  const status = code === "42501" ? (signedOut ? 401 : 403) : /^2350[35]$/.test(code) ? 409 : 400;
  return new Refusal(status, { code, message, details: detail ?? null, hint: hint ?? null });
}

async function readTables(query: Query): Promise<Map<string, Columns>> {
  const rows = await query<{ name: string; columns: [string, string][] }>(`
    select c.relname as name, json_agg(json_build_array(a.attname, format_type(a.atttypid, a.atttypmod))) as columns
    from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
    where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v') group by c.relname`);
  return new Map(rows.map((row) => [row.name, new Map(row.columns)]));
}

/**
 * In the query proargnames counts from 1 and proargtypes from 0, hence the i - 1.
 */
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
  // PostgreSQL wants parameters with defaults to stand last, so of three with one default the
  // first two are required.
  return new Map(
    rows.map(({ name, args, defaults, returns }) => [
      name,
      { args: new Map(args), required: args.slice(0, args.length - defaults).map(([arg]) => arg), returns },
    ]),
  );
}
