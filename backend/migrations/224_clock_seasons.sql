-- Whatever a machine's clock said for a while, nobody loses season points, collected tiers or the row of gifts.

-- Machines without a hardware clock start in 1970 and learn the time later.
create function private.knows_time() returns boolean
language sql stable set search_path = '' as $$ select now() >= '2025-01-01' $$;

-- ---------------------------------------------------------------------------------------------------------
-- Season pass
-- ---------------------------------------------------------------------------------------------------------

-- What players reached in other months than the one that stands in `private.player_state`.
create table private.other_seasons (
  user_id uuid not null references private.player_state on delete cascade,
  season text not null,
  points int not null,
  free int[] not null,
  gold int[] not null,
  primary key (user_id, season)
);
revoke all on private.other_seasons from public, anon, authenticated;

-- The player's state, locked, with yesterday's counters cleared and this month's season.
create or replace function private.state(p_user uuid) returns private.player_state
language plpgsql set search_path = '' as $$
declare
  v_state private.player_state;
  v_kept private.other_seasons;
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
  -- A month may come back, when the clock is put right or after such a call.
  if v_state.season <> v_season and private.knows_time() then
    delete from private.other_seasons where user_id = p_user and season = v_season returning * into v_kept;
    insert into private.other_seasons (user_id, season, points, free, gold)
      values (p_user, v_state.season, v_state.points, v_state.free, v_state.gold);
    update private.player_state set season = v_season, points = coalesce(v_kept.points, 0),
      free = coalesce(v_kept.free, '{}'), gold = coalesce(v_kept.gold, '{}')
      where user_id = p_user returning * into v_state;
  end if;
  return v_state;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Daily gift
-- ---------------------------------------------------------------------------------------------------------

-- The latest day with a collected gift, if the clock was put back before the next one. Once that day is reached
-- again, nobody can tell how many days were missed, and the row of gifts goes on.
alter table private.player_state add column gift_ahead date;

-- A gift of tomorrow counts for today: a call that waited for the lock over midnight must not collect twice. A later
-- one was collected while the clock was ahead, unless it is the clock that has yet to learn the time.
create or replace function private.gift(p private.player_state) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'day', case
      when claimed then p.gift_step
      when p.gift_on >= today - 1 or p.gift_ahead <= today then p.gift_step % 7 + 1
      else 1 end,
    'claimed', claimed,
    'rewards', (
      select jsonb_agg(private.reward(kind, amount) || jsonb_build_object('day', day) order by day)
      from (values (1, 'coins', 50), (2, 'coins', 75), (3, 'coins', 100), (4, 'coins', 150),
        (5, 'coins', 200), (6, 'coins', 300), (7, 'diamonds', 10)) g(day, kind, amount)
    )
  )
  from private.today() today, lateral (
    select coalesce(p.gift_on >= today and (p.gift_on <= today + 1 or not private.knows_time()), false) as claimed
  ) c
$$;

create or replace function public.claim_my_daily_login() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_gift jsonb := private.gift(private.state(v_me.id));
  v_day int := v_gift ->> 'day';
  v_reward jsonb := v_gift -> 'rewards' -> v_day - 1;
  v_amount int := v_reward ->> 'amount';
  v_today date := private.today();
begin
  if v_gift -> 'claimed' = 'false' then
    update private.player_state set gift_step = v_day, gift_on = v_today,
      gift_ahead = nullif(greatest(gift_on, gift_ahead, v_today), v_today) where user_id = v_me.id;
    if v_reward ->> 'kind' = 'coins' then
      perform private.pay(v_me.id, 0, v_amount, false);
    else
      perform private.move_diamonds(v_me.id, v_amount, 'daily_gift', 'Day ' || v_day, null);
    end if;
    v_gift := v_gift || '{"claimed": true}';
  end if;
  return jsonb_build_object('state', v_gift, 'kind', v_reward -> 'kind');
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- The start of the local server
-- ---------------------------------------------------------------------------------------------------------

-- The local server calls it when it starts. Seasons and gifts find their day by themselves. Sales, boards, logs, the
-- ledger and sessions keep their times, because nobody waits for them.
create or replace function private.return_to_now() returns void
language plpgsql set search_path = '' as $$
declare
  v_today date := private.today();
  -- So long ago that the player doesn't count as present. Players who are there write a new time at once.
  v_seen timestamptz := now() - interval '15 seconds';
begin
  -- Correct times must not move to 1970.
  if not private.knows_time() then
    return;
  end if;
  update private.player_state set day = v_today where day > v_today;
  update private.player_state set last_match_at = now() where last_match_at > now();
  update private.player_state set run_at = now() where run_at > now();
  update private.lives set began_at = now() where began_at > now() and ended_at is null;
  update private.rate_limits set window_at = now() where window_at > now();

  update public.rooms set created_at = now() where created_at > now();
  update public.room_players set seen_at = v_seen where seen_at > now();
  -- Rounds are announced some seconds ahead.
  update public.rooms set match_started_at = now() where match_started_at > now() + interval '10 seconds';
  update private.room_rounds set started_at = now() where started_at > now() + interval '10 seconds';

  update private.boss_runs set stage_started_at = now() where stage_started_at > now();
  update private.boss_members set seen_at = v_seen where seen_at > now();

  -- A round of HEROES moves as a whole: it keeps its length, and players who stayed to its end still did.
  with moved as (
    select r.no, greatest(r.started_at, max(p.seen_at)) - v_seen as ahead
    from private.heroes_rounds r left join private.heroes_players p on p.no = r.no
    group by r.no having greatest(r.started_at, max(p.seen_at)) > now()
  ), rounds as (
    update private.heroes_rounds r set started_at = started_at - ahead, ends_at = ends_at - ahead
      from moved m where m.no = r.no
  )
  update private.heroes_players p set seen_at = seen_at - ahead
    from moved m where m.no = p.no and p.seen_at > now();
end $$;

select private.open_calls('claim_my_daily_login');
