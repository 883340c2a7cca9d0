-- What the hosted service has before the first migration runs, as far as the migrations and the local server
-- use it. Run once, when the database is made.

create role anon;
create role authenticated;
create role service_role bypassrls;

create schema auth;
grant usage on schema auth to anon, authenticated, service_role;

create table auth.users (
  id uuid primary key default gen_random_uuid(),
  email text not null unique, -- lower case
  password text not null, -- salt and hash
  created_at timestamptz not null default now(),
  last_sign_in_at timestamptz,
  raw_app_meta_data jsonb not null default '{}', -- only the server writes it
  raw_user_meta_data jsonb not null default '{}'
);

create table auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  token text not null unique, -- hash of the refresh token
  used_at timestamptz not null default now()
);
create index on auth.sessions (user_id);

create function auth.uid() returns uuid
language sql stable set search_path = '' as $$
  select (nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'sub')::uuid
$$;

-- The migrations enter the tables whose changes clients may follow.
create publication supabase_realtime;

create schema server;
create table server.migrations (
  name text primary key,
  hash text not null,
  applied_at timestamptz not null default now()
);

-- Tells the server which row changed; the row itself may be too large for a notification.
create function server.announce() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_row jsonb := to_jsonb(case when tg_op = 'DELETE' then old else new end);
begin
  perform pg_notify('row_changes', jsonb_build_object('table', tg_table_name, 'type', tg_op, 'key',
    (select jsonb_object_agg(k, v_row -> k) from unnest(tg_argv) k), 'at', now())::text);
  return null;
end $$;

-- Sets the announcing triggers on every table whose changes clients may follow, and lists these tables.
create function server.watch_tables(out name text, out columns json) returns setof record
language plpgsql set search_path = '' as $$
begin
  for name in select tablename from pg_publication_tables
    where pubname = 'supabase_realtime' and schemaname = 'public'
  loop
    execute format('create or replace trigger announce after insert or update or delete on public.%I
      for each row execute function server.announce(%s)', name, (
        select string_agg(quote_literal(a.attname), ', ') from pg_index i
        join pg_attribute a on a.attrelid = i.indrelid and a.attnum = any (i.indkey)
        where i.indrelid = format('public.%I', name)::regclass and i.indisprimary));
    columns := (select json_agg(json_build_object('name', a.attname, 'type', t.typname) order by a.attnum)
      from pg_attribute a join pg_type t on t.oid = a.atttypid
      where a.attrelid = format('public.%I', name)::regclass and a.attnum > 0 and not a.attisdropped);
    return next;
  end loop;
end $$;

-- The present row for a key, and which of the accounts may read it (null stands for signed out: `open`).
create function server.readers(p_table text, p_key jsonb, p_users uuid[],
  out present jsonb, out readers uuid[], out open boolean)
language plpgsql set search_path = '' as $$
declare
  v_query text := format('select to_jsonb(t) from public.%I t where %s', p_table, (
    select string_agg(format('t.%1$I = ($1 ->> %1$L)::%2$s', attname, atttypid::regtype), ' and ')
    from pg_attribute where attrelid = format('public.%I', p_table)::regclass and p_key ? attname::text));
  v_user uuid;
  v_role text;
  v_seen jsonb;
begin
  readers := '{}';
  open := false;
  execute v_query into present using p_key;
  if present is null then
    return;
  end if;
  foreach v_user in array p_users loop
    v_role := case when v_user is null then 'anon' else 'authenticated' end;
    continue when not has_table_privilege(v_role, format('public.%I', p_table), 'select');
    perform set_config('role', v_role, true), set_config('request.jwt.claims',
      case when v_user is null then '' else jsonb_build_object('sub', v_user)::text end, true);
    execute v_query into v_seen using p_key;
    if v_seen is not null then
      open := open or v_user is null;
      readers := readers || v_user;
    end if;
  end loop;
end $$;
