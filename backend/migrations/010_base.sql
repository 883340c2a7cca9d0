-- Tables, rights, row rules, triggers and the functions that the procedures of every later file share.
-- Assumes schema auth (uid(), users) and the roles anon, authenticated and service_role; nothing else.

create schema if not exists private;

-- ---------------------------------------------------------------------------------------------------------
-- Server-only tables
-- ---------------------------------------------------------------------------------------------------------

-- What the game knows by id: items with their prices, worlds, levels and the words refused in names.
create table if not exists private.catalog (
  kind text not null,
  id text not null,
  pos int not null,
  currency text not null default 'free',
  price int not null default 0, -- in `currency`; for 'level' the player level that grants the item
  primary key (kind, id)
);

create table private.player_state (
  user_id uuid primary key references auth.users on delete cascade,
  -- Counters of one UTC day.
  day date not null default (now() at time zone 'utc')::date,
  xp int not null default 0, -- from play, held to the daily cap
  coins int not null default 0,
  io_wins int not null default 0,
  online_wins int not null default 0,
  levels_won int not null default 0,
  pass_matches int not null default 0,
  run_stages int not null default 0,
  claimed text[] not null default '{}',
  gift_step int not null default 0,
  gift_on date,
  -- Season pass of one UTC month.
  season text not null default to_char(now() at time zone 'utc', 'YYYY-MM'),
  points int not null default 0,
  free int[] not null default '{}',
  gold int[] not null default '{}',
  last_match_at timestamptz,
  -- ONE CHANCE
  run_at timestamptz,
  best_map int not null default 0,
  best_at timestamptz,
  -- IO worlds
  life uuid,
  life_at timestamptz,
  aon_cleared int not null default 0,
  invite_code text unique,
  invited_by uuid references auth.users on delete set null,
  invited_at timestamptz
);
create index on private.player_state (best_map desc, best_at);
create index on private.player_state (invited_by);

create table private.outfit_presets (
  user_id uuid not null references auth.users on delete cascade,
  slot int not null check (slot between 1 and 3),
  look jsonb not null,
  primary key (user_id, slot)
);

create table private.diamond_ledger (
  id bigint generated always as identity primary key,
  user_id uuid not null references auth.users on delete cascade,
  entry_type text not null check (
    entry_type in ('purchase', 'upgrade', 'exchange', 'daily_gift', 'season_pass', 'boss_rush', 'staff')
  ),
  amount bigint not null,
  balance_after bigint not null,
  note text,
  ref uuid, -- the request that a repeat must not run again
  created_at timestamptz not null default now(),
  unique (user_id, ref)
);
create index on private.diamond_ledger (user_id, created_at desc, id desc);

create table private.shop_sets (
  id text primary key,
  collection text not null,
  hat text not null,
  glasses text not null,
  shirt text not null,
  builtin boolean not null default false
);

create table private.shop_sales (
  id uuid primary key default gen_random_uuid(),
  set_id text references private.shop_sets on delete cascade,
  category text,
  item_id text,
  pct int not null check (pct between 5 and 90),
  featured boolean not null,
  starts_at timestamptz not null,
  ends_at timestamptz not null,
  created_at timestamptz not null default now()
);

create table private.heroes_rounds (
  no bigint generated always as identity primary key,
  started_at timestamptz not null,
  ends_at timestamptz not null,
  blue double precision,
  red double precision,
  winner text check (winner in ('blue', 'red', 'draw')),
  gold boolean not null default false
);
create index on private.heroes_rounds (ends_at);

create table private.heroes_players (
  no bigint not null references private.heroes_rounds on delete cascade,
  user_id uuid not null references auth.users on delete cascade,
  seen_at timestamptz not null default now(),
  paid boolean not null default false,
  primary key (no, user_id)
);
create index on private.heroes_players (user_id);

create table private.boss_runs (
  id uuid primary key default gen_random_uuid(),
  code text not null,
  stage int not null default 1 check (stage between 1 and 11), -- 11: all ten cleared
  stage_started_at timestamptz not null default now(),
  ended_at timestamptz
);
create index on private.boss_runs (ended_at);

create table private.boss_members (
  run_id uuid not null references private.boss_runs on delete cascade,
  user_id uuid not null references auth.users on delete cascade,
  joined_at timestamptz not null default now(),
  seen_at timestamptz not null default now(),
  revives int not null default 0,
  downed boolean not null default false,
  paid int[] not null default '{}',
  primary key (run_id, user_id)
);

create table private.staff_roles (
  user_id uuid primary key references auth.users on delete cascade,
  role text not null check (role in ('owner', 'super_admin', 'admin'))
);

-- No references: the log outlives the accounts it names.
create table private.staff_log (
  id bigint generated always as identity primary key,
  action_id uuid not null unique,
  admin_id uuid not null,
  admin_email text,
  target_id uuid,
  target_username text,
  action_type text not null,
  amount bigint,
  item_id text,
  previous_value text,
  new_value text,
  reason text,
  created_at timestamptz not null default now()
);
create index on private.staff_log (created_at desc, id desc);
create index on private.staff_log (target_id, created_at desc);

create table private.rate_limits (
  key text primary key,
  window_at timestamptz not null,
  n int not null
);
create index on private.rate_limits (window_at);

-- ---------------------------------------------------------------------------------------------------------
-- Tables that clients reach
-- ---------------------------------------------------------------------------------------------------------

create table public.profiles (
  id uuid primary key references auth.users on delete cascade,
  username text not null,
  character_id text not null default '', -- empty until the player's first look is written
  color_id text not null default '',
  equipped_hat text not null default 'straw',
  equipped_shirt text not null default 'none',
  equipped_glasses text not null default 'none',
  hat_color text,
  shirt_print_bg text,
  shirt_color text not null default '#29a9ff',
  shirt_accent_color text not null default '#b9f4ff',
  glasses_color text not null default '#ffd23f',
  level int not null default 1,
  xp int not null default 0,
  coins bigint not null default 250 check (coins >= 0),
  diamonds bigint not null default 0 check (diamonds >= 0),
  matches int not null default 0,
  wins int not null default 0,
  owned_hats text[] not null default '{none,straw}',
  owned_shirts text[] not null default '{none}',
  owned_glasses text[] not null default '{none}',
  owned_characters text[] not null default '{}',
  owned_colors text[] not null default '{}',
  campaign_stars jsonb not null default '{}',
  campaign_best jsonb not null default '{}',
  campaign_claimed jsonb not null default '{}',
  play_cleared jsonb not null default '{}',
  play_stage int not null default 0 check (play_stage between 0 and 500),
  powerup_levels jsonb not null default '{}',
  unlocked_worlds text[] not null default '{}',
  campaign_unlocks text[] not null default '{}',
  is_kid boolean not null default false,
  language text check (length(language) <= 20),
  dash_side text not null default 'right' check (length(dash_side) <= 20),
  dash_size text not null default 'current' check (length(dash_size) <= 20),
  minimap_size text not null default 'current' check (length(minimap_size) <= 20),
  audio_master double precision not null default 1,
  audio_music double precision not null default 1,
  audio_sfx double precision not null default 0.4,
  audio_muted boolean not null default false
);
-- Feed events then carry large unchanged values too.
alter table public.profiles replica identity full;

create table public.public_leaderboard (
  id uuid primary key references auth.users on delete cascade,
  username text not null,
  level int not null,
  character_id text not null,
  color_id text not null,
  equipped_hat text not null,
  hat_color text,
  equipped_shirt text not null,
  shirt_color text not null,
  shirt_accent_color text not null,
  shirt_print_bg text,
  equipped_glasses text not null,
  glasses_color text not null,
  updated_at timestamptz not null default now() -- of the level: a new hat costs no place
);
create index on public.public_leaderboard (level desc, updated_at);

create table public.rooms (
  id uuid primary key default gen_random_uuid(),
  code text not null unique check (code ~ '^QM-[1-9][0-9]{3}$'),
  host_id uuid not null references auth.users on delete cascade,
  seed int not null check (seed between 0 and 99999),
  max_players int not null default 16 check (max_players between 2 and 16),
  is_public boolean not null default true,
  world text not null default 'summer',
  npc_enabled boolean not null default true,
  npc_count int not null default 4 check (npc_count between 0 and 6),
  game_mode text not null default 'deathmatch' check (
    game_mode in ('deathmatch', 'team_deathmatch', 'box_rush', 'team_box_rush')
  ),
  team_count int not null default 2 check (team_count between 2 and 3),
  auto_npc boolean not null default false,
  status text not null default 'lobby' check (status in ('lobby', 'playing')),
  created_at timestamptz not null default now(),
  round_no int not null default 1,
  match_id uuid,
  match_started_at timestamptz
);
create index on public.rooms (status, is_public, created_at desc);
create index on public.rooms (host_id);

create table public.room_players (
  id uuid not null unique default gen_random_uuid(),
  room_id uuid not null references public.rooms on delete cascade,
  user_id uuid not null references auth.users on delete cascade,
  username text not null,
  character_id text not null check (length(character_id) <= 40),
  color_id text not null check (length(color_id) <= 40),
  is_ready boolean not null default false,
  team text check (team in ('blue', 'red', 'green')),
  joined_at timestamptz not null default now(),
  seen_at timestamptz not null default now(),
  left_at timestamptz, -- left while the others load the round's plan; the seat goes at the next start
  primary key (room_id, user_id)
);
create index on public.room_players (user_id);

create table public.room_map_votes (
  room_id uuid not null references public.rooms on delete cascade,
  round int not null,
  user_id uuid not null references auth.users on delete cascade,
  map_id text not null,
  primary key (room_id, round, user_id)
);

create table private.room_pins (
  room_id uuid primary key references public.rooms on delete cascade,
  salt uuid not null,
  hash bytea not null
);

-- No reference to rooms: a round is settled after its room is gone.
create table private.room_rounds (
  room_id uuid not null,
  round int not null,
  options text[] not null default '{}', -- of the map vote; the first is the current map
  world text,
  match_id uuid,
  started_at timestamptz,
  players uuid[] not null default '{}',
  paid jsonb not null default '{}', -- account -> {xp, coins}
  created_at timestamptz not null default now(),
  primary key (room_id, round)
);

create table public.heroes_best (
  id int primary key check (id = 1),
  percent double precision not null default 0,
  participants jsonb not null default '[]', -- [{id, name}]
  achieved_at timestamptz
);
insert into public.heroes_best (id) values (1);

create table public.classic_io_winners (
  world text primary key,
  user_id uuid not null references auth.users on delete cascade,
  won_at timestamptz not null default now()
);

create table public.aon_campaign_winners (
  world text primary key,
  user_id uuid not null references auth.users on delete cascade,
  won_at timestamptz not null default now()
);

-- ---------------------------------------------------------------------------------------------------------
-- Shared functions
-- ---------------------------------------------------------------------------------------------------------

-- The caller. First statement of every procedure that needs a session.
create function private.uid() returns uuid
language plpgsql stable set search_path = '' as $$
declare
  v_uid uuid := auth.uid();
begin
  if v_uid is null then
    raise exception 'not authenticated';
  end if;
  return v_uid;
end $$;

-- The caller's profile, locked until the transaction ends.
create function private.me() returns public.profiles
language plpgsql set search_path = '' as $$
declare
  v_me public.profiles;
begin
  select * into v_me from public.profiles where id = private.uid() for update;
  if not found then
    raise exception 'Account not ready';
  end if;
  return v_me;
end $$;

create function private.today() returns date
language sql stable set search_path = '' as $$ select (now() at time zone 'utc')::date $$;

-- The player's state, locked, with yesterday's counters and last month's season cleared.
create function private.state(p_user uuid) returns private.player_state
language plpgsql set search_path = '' as $$
declare
  v_state private.player_state;
  v_today date := private.today();
  v_season text := to_char(v_today, 'YYYY-MM');
begin
  select * into v_state from private.player_state where user_id = p_user for update;
  if not found then
    insert into private.player_state (user_id) select id from auth.users where id = p_user
      on conflict do nothing;
    select * into v_state from private.player_state where user_id = p_user for update;
    if not found then
      raise exception 'Account not ready';
    end if;
  end if;
  -- "Before", not "other than": a call that waited for the lock over midnight must not bring the old day back.
  if v_state.day < v_today then
    update private.player_state set day = v_today, xp = 0, coins = 0, io_wins = 0, online_wins = 0,
      levels_won = 0, pass_matches = 0, run_stages = 0, claimed = '{}'
      where user_id = p_user returning * into v_state;
  end if;
  if v_state.season < v_season then
    update private.player_state set season = v_season, points = 0, free = '{}', gold = '{}'
      where user_id = p_user returning * into v_state;
  end if;
  return v_state;
end $$;

-- Gives XP and coins with the level-ups they bring. Capped gains count towards the daily limits of play.
create function private.pay(p_user uuid, p_xp bigint, p_coins bigint, p_capped boolean) returns jsonb
language plpgsql set search_path = '' as $$
declare
  v_profile public.profiles;
  v_state private.player_state;
  v_xp bigint := greatest(p_xp, 0);
  v_coins bigint := greatest(p_coins, 0);
  v_level int;
  v_rest bigint; -- XP towards the next level
  v_bonus bigint := 0; -- coins for new levels
begin
  select * into v_profile from public.profiles where id = p_user for update;
  if not found then
    raise exception 'Account not ready';
  end if;
  if p_capped and v_xp + v_coins > 0 then
    v_state := private.state(p_user);
    v_xp := least(v_xp, greatest(50000 - v_state.xp, 0));
    v_coins := least(v_coins, greatest(15000 - v_state.coins, 0));
    if v_xp + v_coins > 0 then
      update private.player_state set xp = xp + v_xp, coins = coins + v_coins where user_id = p_user;
    end if;
  end if;
  v_level := v_profile.level;
  v_rest := v_profile.xp + v_xp;
  while v_rest >= 120 + 90 * v_level loop
    v_rest := v_rest - (120 + 90 * v_level);
    v_level := v_level + 1;
    v_bonus := v_bonus + case when v_level >= 20 then 100 else 5 * (v_level - 1) end;
  end loop;
  if v_xp + v_coins > 0 then
    update public.profiles set level = v_level, xp = v_rest, coins = coins + v_coins + v_bonus
      where id = p_user returning * into v_profile;
  end if;
  return jsonb_build_object('level', v_profile.level, 'xp', v_profile.xp, 'coins', v_profile.coins,
    'grantedXp', v_xp, 'grantedCoins', v_coins);
end $$;

-- The only way a diamond balance changes: with its row in the ledger.
create function private.move_diamonds(p_user uuid, p_amount bigint, p_type text, p_note text, p_ref uuid)
returns bigint
language plpgsql set search_path = '' as $$
declare
  v_balance bigint;
begin
  select diamonds into v_balance from public.profiles where id = p_user for update;
  if not found then
    raise exception 'Account not ready';
  end if;
  if p_amount = 0 then
    return v_balance;
  end if;
  v_balance := v_balance + p_amount;
  if v_balance < 0 then
    raise exception 'Not enough diamonds.';
  end if;
  update public.profiles set diamonds = v_balance where id = p_user;
  insert into private.diamond_ledger (user_id, entry_type, amount, balance_after, note, ref)
    values (p_user, p_type, p_amount, v_balance, p_note, p_ref);
  return v_balance;
end $$;

-- Adds an item to the owned list of its category; false when it is free, unknown or owned already.
create function private.own(p_user uuid, p_category text, p_item text) returns boolean
language plpgsql set search_path = '' as $$
declare
  v_column text := 'owned_' || p_category;
  v_rows int;
begin
  if p_category not in ('characters', 'colors', 'hats', 'shirts', 'glasses')
    or not exists (select from private.catalog where kind = p_category and id = p_item and price > 0) then
    return false;
  end if;
  execute format('update public.profiles set %1$I = %1$I || $2 where id = $1 and not $2 = any (%1$I)', v_column)
    using p_user, p_item;
  get diagnostics v_rows = row_count;
  return v_rows > 0;
end $$;

create function private.sale_price(p_base int, p_pct int) returns int
language sql immutable set search_path = '' as $$
  select case when p_base = 0 then 0 else greatest(1, (p_base * (100 - p_pct) + 50) / 100) end
$$;

-- An item's price today, with the best sale that covers it. A sale counts two minutes longer than shown, so
-- that nobody pays more than the button said. No row for an unknown item.
create function private.price_of(p_category text, p_item text, out currency text, out base int, out price int)
returns setof record
language sql stable set search_path = '' as $$
  select c.currency, c.price, private.sale_price(c.price, coalesce((
    select max(s.pct) from private.shop_sales s left join private.shop_sets t on t.id = s.set_id
    where now() >= s.starts_at and now() < s.ends_at + interval '120 seconds'
      and ((s.category = p_category and s.item_id = p_item)
        or p_item = case p_category when 'hats' then t.hat when 'glasses' then t.glasses
          when 'shirts' then t.shirt end)
  ), 0))
  from private.catalog c where c.kind = p_category and c.id = p_item
$$;

-- What others need to draw a player.
create function private.look(p public.profiles) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object('character_id', p.character_id, 'color_id', p.color_id,
    'equipped_hat', p.equipped_hat, 'hat_color', p.hat_color,
    'equipped_shirt', p.equipped_shirt, 'shirt_color', p.shirt_color,
    'shirt_accent_color', p.shirt_accent_color, 'shirt_print_bg', p.shirt_print_bg,
    'equipped_glasses', p.equipped_glasses, 'glasses_color', p.glasses_color)
$$;

-- Campaign stars of a profile's map, the staff bonus included.
create function private.stars(p_map jsonb) returns int
language sql stable set search_path = '' as $$
  select least(360, coalesce(sum(case
    when jsonb_typeof(s.value) <> 'number' then 0
    when s.key = 'admin_bonus' then greatest((s.value #>> '{}')::numeric, 0)
    when exists (select from private.catalog where kind = 'levels' and id = s.key)
      then least(greatest((s.value #>> '{}')::numeric, 0), 3)
    else 0 end), 0))::int
  from jsonb_each(p_map) s
$$;

-- Counts a try in a fixed window; false when it is one too many.
create function private.hit(p_key text, p_max int, p_seconds int) returns boolean
language plpgsql set search_path = '' as $$
declare
  v_n int;
begin
  insert into private.rate_limits as r (key, window_at, n) values (p_key, now(), 1)
    on conflict (key) do update set
      n = case when r.window_at <= now() - make_interval(secs => p_seconds) then 1
        else least(r.n, p_max) + 1 end,
      window_at = case when r.window_at <= now() - make_interval(secs => p_seconds) then now()
        else r.window_at end
    returning n into v_n;
  -- No window is longer than a day.
  delete from private.rate_limits where key in (
    select key from private.rate_limits where window_at < now() - interval '1 day'
    limit 5 for update skip locked
  );
  return v_n <= p_max;
end $$;

create function private.sees_room(p_room uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.rooms where id = p_room and (is_public or host_id = auth.uid()))
    or exists (select from public.room_players where room_id = p_room and user_id = auth.uid())
$$;

-- Who may join a private channel, and write to it. Kinds: "broadcast" and "presence".
create function private.channel_allowed(p_topic text, p_kind text, p_write boolean) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  v_uid uuid := auth.uid();
  v_run text;
begin
  if p_topic ~ '^quillmoor-(io|aon|aoncamp)-[a-z0-9]+-2$' then
    -- Menus count the players of a world before anybody signs in.
    return v_uid is not null or (p_kind = 'presence' and not p_write);
  end if;
  if v_uid is null then
    return false;
  end if;
  if p_topic ~ '^quillmoor-heroes-h[0-9]+$' or p_topic ~ '^quillmoor-match-[0-9a-f-]{36}$' then
    return true;
  end if;
  v_run := substring(p_topic from '^quillmoor-bossrush-([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})(?:-m)?$');
  return v_run is not null
    and exists (select from private.boss_members where run_id = v_run::uuid and user_id = v_uid);
end $$;

-- Opens procedures of schema public to clients, signed in or not, and keeps everything else closed: the
-- hosted service grants new functions to everybody. Last statement of every file that makes functions.
create function private.open_calls(variadic p_names text[] default '{}') returns void
language plpgsql set search_path = '' as $$
declare
  v_call record;
begin
  revoke all on all functions in schema private from public, anon, authenticated;
  grant execute on function private.sees_room(uuid), private.channel_allowed(text, text, boolean)
    to anon, authenticated;
  for v_call in
    select p.name, f.oid::regprocedure as signature from unnest(p_names) as p(name)
    left join pg_catalog.pg_proc f on f.proname = p.name and f.pronamespace = 'public'::regnamespace
  loop
    if v_call.signature is null then
      raise exception 'public.% does not exist', v_call.name;
    end if;
    execute format('revoke all on function %s from public, anon, authenticated', v_call.signature);
    execute format('grant execute on function %s to anon, authenticated', v_call.signature);
  end loop;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Player names and looks
-- ---------------------------------------------------------------------------------------------------------

-- Signs refused in names. Everything else from U+00C0 on counts as a letter or number of some script: the
-- classes of the database's locale differ from server to server.
create function private.name_signs() returns text
language sql immutable set search_path = '' as $$
  select '[\u0001-\u001f!-,/:-@\[-^`{-\u007f\u0080-\u00bf\u2000-\u2bff\ue000-\uf8ff\ufe00-\ufe0f\ufff0-\U0010ffff]'
$$;

create function private.clean_name(p_name text) returns text
language sql immutable set search_path = '' as $$
  select btrim(regexp_replace(coalesce(p_name, ''), '\s+', ' ', 'g'))
$$;

-- Why a cleaned name is refused, or null.
create function private.name_problem(p_name text) returns text
language plpgsql stable set search_path = '' as $$
declare
  v_letters text := regexp_replace(translate(lower(p_name), '013457@$!', 'oieastasi'), '[^a-z]', '', 'g');
begin
  if length(p_name) < 2 then
    return 'Name needs at least 2 characters.';
  elsif length(p_name) > 16 then
    return 'Name can be at most 16 characters.';
  elsif p_name ~ private.name_signs() then
    return 'Only letters, numbers, spaces, _ . and - are allowed.';
  elsif exists (select from private.catalog where kind = 'blocked' and position(id in v_letters) > 0) then
    return 'That name isn''t allowed in Quillmoor.';
  elsif exists (select from private.catalog where kind = 'reserved'
    and (id = v_letters or id = any (regexp_split_to_array(lower(p_name), '[ _.-]+')))) then
    return 'Names that look like staff or system accounts aren''t allowed.';
  end if;
  return null;
end $$;

-- A new profile is never refused: its name is the unchecked part of an e-mail address, and without a profile
-- the player has nothing. The kid mark comes from what only the server can write.
create function private.new_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_meta jsonb;
begin
  select raw_app_meta_data into v_meta from auth.users where id = new.id;
  new.is_kid := coalesce(v_meta ->> 'kid' = 'true', false);
  if new.is_kid and v_meta ->> 'username' is not null then
    new.username := v_meta ->> 'username';
  else
    new.username := private.clean_name(regexp_replace(
      private.clean_name(new.username), private.name_signs(), '', 'g'));
    new.username := rtrim(left(new.username, 16));
    if private.name_problem(new.username) is not null then
      new.username := 'Islander';
    end if;
  end if;
  return new;
end $$;
create trigger new_profile before insert on public.profiles
  for each row execute function private.new_profile();

create function private.worn(p_kind text, p_old text, p_new text, p_owned text[]) returns text
language sql stable set search_path = '' as $$
  select coalesce((
    select id from private.catalog
    where kind = p_kind and id = p_new and (currency <> 'diamonds' or id = any (p_owned))
  ), p_old)
$$;

create function private.hex(p_old text, p_new text) returns text
language sql immutable set search_path = '' as $$
  select case when p_new ~ '^#[0-9a-fA-F]{6}$' then p_new else p_old end
$$;

-- Names are refused with a reason. Looks never are, since nobody waits for their write: a value that does not
-- exist, or a diamond item that is not owned, leaves the old one.
create function private.guard_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_problem text;
begin
  if new.username is distinct from old.username then
    if old.is_kid then
      raise exception 'Your player name is also your login name, so it stays the same.';
    end if;
    new.username := private.clean_name(new.username);
    v_problem := private.name_problem(new.username);
    if v_problem is not null then
      raise exception '%', v_problem;
    end if;
  end if;
  new.character_id := private.worn('characters', old.character_id, new.character_id, old.owned_characters);
  if new.color_id is null or new.color_id !~ '^custom(:#[0-9a-fA-F]{6})?$' then
    new.color_id := private.worn('colors', old.color_id, new.color_id, old.owned_colors);
  end if;
  new.equipped_hat := private.worn('hats', old.equipped_hat, new.equipped_hat, old.owned_hats);
  new.equipped_shirt := private.worn('shirts', old.equipped_shirt, new.equipped_shirt, old.owned_shirts);
  new.equipped_glasses := private.worn('glasses', old.equipped_glasses, new.equipped_glasses, old.owned_glasses);
  if new.hat_color is not null then
    new.hat_color := private.hex(old.hat_color, new.hat_color);
  end if;
  if new.shirt_print_bg is not null then
    new.shirt_print_bg := private.hex(old.shirt_print_bg, new.shirt_print_bg);
  end if;
  new.shirt_color := private.hex(old.shirt_color, new.shirt_color);
  new.shirt_accent_color := private.hex(old.shirt_accent_color, new.shirt_accent_color);
  new.glasses_color := private.hex(old.glasses_color, new.glasses_color);
  return new;
end $$;
create trigger guard_profile before update on public.profiles
  for each row when (current_user in ('anon', 'authenticated')) execute function private.guard_profile();

create function private.rank_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.public_leaderboard as b (id, username, level, character_id, color_id, equipped_hat,
    hat_color, equipped_shirt, shirt_color, shirt_accent_color, shirt_print_bg, equipped_glasses, glasses_color)
  values (new.id, new.username, new.level, new.character_id, new.color_id, new.equipped_hat,
    new.hat_color, new.equipped_shirt, new.shirt_color, new.shirt_accent_color, new.shirt_print_bg,
    new.equipped_glasses, new.glasses_color)
  on conflict (id) do update set username = excluded.username, level = excluded.level,
    character_id = excluded.character_id, color_id = excluded.color_id,
    equipped_hat = excluded.equipped_hat, hat_color = excluded.hat_color,
    equipped_shirt = excluded.equipped_shirt, shirt_color = excluded.shirt_color,
    shirt_accent_color = excluded.shirt_accent_color, shirt_print_bg = excluded.shirt_print_bg,
    equipped_glasses = excluded.equipped_glasses, glasses_color = excluded.glasses_color,
    updated_at = case when b.level = excluded.level then b.updated_at else now() end;
  return null;
end $$;
create trigger rank_new_profile after insert on public.profiles
  for each row execute function private.rank_profile();
create trigger rank_profile after update on public.profiles
  for each row when (
    (old.username, old.level, old.character_id, old.color_id, old.equipped_hat, old.hat_color,
      old.equipped_shirt, old.shirt_color, old.shirt_accent_color, old.shirt_print_bg,
      old.equipped_glasses, old.glasses_color)
    is distinct from
    (new.username, new.level, new.character_id, new.color_id, new.equipped_hat, new.hat_color,
      new.equipped_shirt, new.shirt_color, new.shirt_accent_color, new.shirt_print_bg,
      new.equipped_glasses, new.glasses_color)
  ) execute function private.rank_profile();

-- ---------------------------------------------------------------------------------------------------------
-- Rooms and seats. Each trigger below acts on clients' own writes only; procedures and cascades pass.
-- ---------------------------------------------------------------------------------------------------------

create function private.guard_room() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'INSERT' and exists (select from public.rooms where code = new.code) then
    raise exception 'This room code is taken.';
  end if;
  new.max_players := least(greatest(new.max_players, 2), 16);
  new.npc_count := least(greatest(new.npc_count, 0), 6);
  new.team_count := least(greatest(new.team_count, 2), 3);
  if not exists (select from private.catalog where kind = 'worlds' and id = new.world) then
    new.world := 'summer';
  end if;
  return new;
end $$;
create trigger guard_room before insert or update on public.rooms
  for each row when (current_user in ('anon', 'authenticated')) execute function private.guard_room();

-- A seat shows its account's own name, whatever the client sent. Procedures that seat somebody call it too.
create function private.seat_look(p_seat public.room_players) returns public.room_players
language plpgsql stable set search_path = '' as $$
begin
  p_seat.username := coalesce((select username from public.profiles where id = p_seat.user_id), 'Islander');
  p_seat.character_id := left(p_seat.character_id, 40);
  p_seat.color_id := left(p_seat.color_id, 40);
  return p_seat;
end $$;

create function private.take_seat() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_room public.rooms;
begin
  new := private.seat_look(new);
  -- One after the other, so that the last seat is given once.
  select * into v_room from public.rooms where id = new.room_id for update;
  if not found then
    raise exception 'This room is closed.';
  end if;
  perform from public.room_players where room_id = new.room_id and user_id = new.user_id for update;
  if found then
    return new; -- a rejoin: the upsert goes on as an update
  end if;
  if v_room.status <> 'lobby' then
    raise exception 'That match has already started.';
  elsif not v_room.is_public and v_room.host_id <> new.user_id then
    raise exception 'This room needs a PIN.';
  elsif (select count(*) from public.room_players where room_id = new.room_id) >= v_room.max_players then
    raise exception 'This room is full.';
  end if;
  return new;
end $$;
create trigger take_seat before insert on public.room_players
  for each row when (current_user in ('anon', 'authenticated')) execute function private.take_seat();

create function private.keep_seat() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if (new.room_id, new.user_id) is distinct from (old.room_id, old.user_id) then
    raise exception 'A seat stays in its room.';
  end if;
  new := private.seat_look(new);
  new.seen_at := now();
  new.left_at := null;
  return new;
end $$;
create trigger keep_seat before update on public.room_players
  for each row when (current_user in ('anon', 'authenticated')) execute function private.keep_seat();

-- An open lobby writes its own seat every minute; each such write clears away what closed tabs left behind.
-- Rows that somebody holds are left for the next write: waiting for them could end in a deadlock.
create function private.sweep_lobby() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_host uuid;
  v_gone uuid[];
begin
  if not exists (select from public.room_players
    where room_id = new.room_id and seen_at < now() - interval '3 minutes') then
    return null;
  end if;
  select host_id into v_host from public.rooms
    where id = new.room_id and status = 'lobby' for update skip locked;
  if found then
    select array_agg(user_id) into v_gone from (
      select user_id from public.room_players
      where room_id = new.room_id and seen_at < now() - interval '3 minutes' for update skip locked
    ) s;
    if v_host = any (v_gone) then
      delete from public.rooms where id = new.room_id;
    else
      delete from public.room_players where room_id = new.room_id and user_id = any (v_gone);
    end if;
  end if;
  return null;
end $$;
create trigger sweep_lobby after update on public.room_players
  for each row when (current_user in ('anon', 'authenticated')) execute function private.sweep_lobby();

-- All clients of a round derive its plan from the seat list, so a seat outlives the first seconds of a round.
-- The lock waits for a start that is just happening. It is not the one of the room's row: who closes a room
-- holds that and waits for the seats. A start removes marked seats with `skip locked`: their owner may be here.
create function private.leave_seat() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_room public.rooms;
begin
  perform pg_advisory_xact_lock_shared(hashtext(old.room_id::text));
  select * into v_room from public.rooms where id = old.room_id;
  if v_room.status = 'playing' and now() < v_room.match_started_at + interval '10 seconds' then
    update public.room_players set left_at = now() where room_id = old.room_id and user_id = old.user_id;
    return null;
  end if;
  return old;
end $$;
create trigger leave_seat before delete on public.room_players
  for each row when (current_user in ('anon', 'authenticated')) execute function private.leave_seat();

-- ---------------------------------------------------------------------------------------------------------
-- Shop sets follow the catalogue: one for every world collection that has a hat, glasses and a shirt.
-- ---------------------------------------------------------------------------------------------------------

create function private.build_sets() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.shop_sets (id, collection, hat, glasses, shirt, builtin)
  select 'set-' || collection, collection, hat, glasses, shirt, true from (
    select split_part(id, '-', 1) as collection,
      (array_agg(id order by pos desc) filter (where kind = 'hats'))[1] as hat,
      (array_agg(id order by pos desc) filter (where kind = 'glasses'))[1] as glasses,
      (array_agg(id order by pos desc) filter (where kind = 'shirts'))[1] as shirt
    from private.catalog where kind in ('hats', 'glasses', 'shirts') and position('-' in id) > 0 group by 1
  ) c
  where hat is not null and glasses is not null and shirt is not null
    and collection not in ('cool', 'live', 'halloween', 'neo')
  on conflict (id) do update set hat = excluded.hat, glasses = excluded.glasses, shirt = excluded.shirt;
  return null;
end $$;
create trigger build_sets after insert on private.catalog
  for each statement execute function private.build_sets();

-- ---------------------------------------------------------------------------------------------------------
-- Kid accounts. Both functions are called by the sign-up function alone.
-- ---------------------------------------------------------------------------------------------------------

create function public.kid_signup_gate(p_address text) returns text
language plpgsql security definer set search_path = '' as $$
begin
  if not private.hit('kid:' || encode(sha256(convert_to(p_address, 'UTF8')), 'hex'), 10, 3600) then
    return 'rate_limited';
  elsif not private.hit('kid', 300, 3600) then
    return 'busy';
  end if;
  return 'ok';
end $$;

-- An account without the kid mark on a kid's login address: somebody may have signed up with it by e-mail.
create function public.kid_squatter(p_email text) returns uuid
language sql security definer set search_path = '' as $$
  select id from auth.users where email = p_email and raw_app_meta_data ->> 'kid' is distinct from 'true'
$$;

-- ---------------------------------------------------------------------------------------------------------
-- Rights
-- ---------------------------------------------------------------------------------------------------------

revoke all on schema private from public;
grant usage on schema private to anon, authenticated; -- for the functions of the row rules
grant usage on schema public to anon, authenticated, service_role;

revoke all on all tables in schema public from public, anon, authenticated;
revoke all on all tables in schema private from public, anon, authenticated;
revoke all on all sequences in schema private from public, anon, authenticated;

alter table public.profiles enable row level security;
create policy "own row" on public.profiles for select to authenticated using (id = (select auth.uid()));
create policy "own new row" on public.profiles for insert to authenticated with check (id = (select auth.uid()));
create policy "own change" on public.profiles for update to authenticated
  using (id = (select auth.uid())) with check (id = (select auth.uid()));
grant select, insert (id, username), update (
  username, character_id, color_id, equipped_hat, equipped_shirt, equipped_glasses, hat_color, shirt_print_bg,
  shirt_color, shirt_accent_color, glasses_color, language, dash_side, dash_size, minimap_size,
  audio_master, audio_music, audio_sfx, audio_muted
) on public.profiles to authenticated;

alter table public.public_leaderboard enable row level security;
create policy "everybody" on public.public_leaderboard for select to anon, authenticated using (true);
grant select on public.public_leaderboard to anon, authenticated;

-- The row's own columns come first: the function cannot see a row that is just being inserted, and creating a
-- room reads it back.
alter table public.rooms enable row level security;
create policy "seen" on public.rooms for select to authenticated
  using (is_public or host_id = (select auth.uid()) or private.sees_room(id));
create policy "own new room" on public.rooms for insert to authenticated
  with check (host_id = (select auth.uid()));
create policy "host, before the start" on public.rooms for update to authenticated
  using (host_id = (select auth.uid()) and status = 'lobby') with check (host_id = (select auth.uid()));
create policy "host" on public.rooms for delete to authenticated using (host_id = (select auth.uid()));
grant select, delete, insert (
  code, host_id, seed, max_players, is_public, world, npc_enabled, npc_count, game_mode, team_count, auto_npc
), update (
  world, npc_enabled, npc_count, game_mode, team_count, auto_npc
) on public.rooms to authenticated;

alter table public.room_players enable row level security;
create policy "seen" on public.room_players for select to authenticated
  using (user_id = (select auth.uid()) or private.sees_room(room_id));
create policy "own new seat" on public.room_players for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "own change" on public.room_players for update to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create policy "own seat" on public.room_players for delete to authenticated
  using (user_id = (select auth.uid()));
-- An upsert sets its key columns too; the trigger sees that they stay.
grant select, delete, insert (
  room_id, user_id, username, character_id, color_id, is_ready
), update (
  room_id, user_id, username, character_id, color_id, is_ready, team
) on public.room_players to authenticated;

alter table public.room_map_votes enable row level security;
create policy "seen" on public.room_map_votes for select to authenticated using (private.sees_room(room_id));
grant select on public.room_map_votes to authenticated;

alter table public.heroes_best enable row level security;
create policy "signed in" on public.heroes_best for select to authenticated using (true);
grant select on public.heroes_best to authenticated;

alter table public.classic_io_winners enable row level security;
create policy "signed in" on public.classic_io_winners for select to authenticated using (true);
grant select on public.classic_io_winners to authenticated;

alter table public.aon_campaign_winners enable row level security;
create policy "signed in" on public.aon_campaign_winners for select to authenticated using (true);
grant select on public.aon_campaign_winners to authenticated;

select private.open_calls();
revoke all on function public.kid_signup_gate(text), public.kid_squatter(text) from public, anon, authenticated;
grant execute on function public.kid_signup_gate(text), public.kid_squatter(text) to service_role;

-- ---------------------------------------------------------------------------------------------------------
-- Feeds and channels, where the server has them
-- ---------------------------------------------------------------------------------------------------------

do $$
begin
  if exists (select from pg_publication where pubname = 'supabase_realtime') then
    alter publication supabase_realtime add table public.profiles, public.public_leaderboard, public.rooms,
      public.room_players, public.room_map_votes, public.classic_io_winners, public.aon_campaign_winners;
  end if;
  if to_regclass('realtime.messages') is not null then
    -- Whoever may not hear a channel's broadcasts is refused the whole channel there, and menus count players
    -- before anybody signs in. So who may see a channel's players may hear it.
    create policy "game channels: listen" on realtime.messages for select to anon, authenticated
      using (private.channel_allowed(realtime.topic(), 'presence', false));
    create policy "game channels: send" on realtime.messages for insert to anon, authenticated
      with check (private.channel_allowed(realtime.topic(), extension, true));
  end if;
end $$;
