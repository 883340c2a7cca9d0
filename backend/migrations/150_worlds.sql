-- The shared worlds: lives in IO worlds, who holds them, the all-or-nothing campaign, and HEROES.

-- ---------------------------------------------------------------------------------------------------------
-- Lives. An account has one at a time; the next one ends it unpaid.
-- ---------------------------------------------------------------------------------------------------------

create function public.io_start_session() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_state private.player_state := private.state(private.uid());
begin
  update private.player_state set life = gen_random_uuid(), life_at = now()
    where user_id = v_state.user_id returning * into v_state;
  return jsonb_build_object('sessionId', v_state.life);
end $$;

-- Nobody has been alive longer than the life is old, knocks somebody out more than every five seconds, or takes
-- a whole world in less than thirty.
create function public.io_settle_session(
  p_session_id uuid, p_active_seconds double precision, p_territory_peak double precision, p_kos int,
  p_boxes int, p_eliminated boolean
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_age double precision := extract(epoch from now() - v_state.life_at);
  v_seconds double precision := least(greatest(p_active_seconds, 0), v_age);
  v_peak double precision := least(greatest(p_territory_peak, 0), 100, 100 * v_age / 30);
  v_xp int;
  v_paid jsonb;
begin
  if (v_state.life = p_session_id) is not true then
    return jsonb_build_object('xp', 0, 'coins', 0);
  end if;
  v_xp := floor(v_seconds / 3 + 5 * v_peak + 10 * least(greatest(p_kos, 0), floor(v_seconds / 5))
    + 3 * least(greatest(p_boxes, 0), floor(v_seconds / 5)));
  -- A round is won at 85 % of the land; the peak is measured a moment earlier.
  update private.player_state set life = null, io_wins = io_wins + case when v_peak >= 84.9 then 1 else 0 end
    where user_id = v_me.id;
  v_paid := private.pay(v_me.id, v_xp, v_xp / 5, true);
  return jsonb_build_object('xp', v_paid -> 'grantedXp', 'coins', v_paid -> 'grantedCoins');
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Who won a world last. A win replaces the holder even when that is the same player, so that all maps hear of
-- it.
-- ---------------------------------------------------------------------------------------------------------

create function private.holder(p public.profiles) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object('name', p.username, 'me', p.id = private.uid(), 'look', private.look(p))
$$;

-- The stage of a world that the caller may have won: only in a life that has lasted a while.
create function private.won_stage(p_world text) returns int
language plpgsql set search_path = '' as $$
declare
  v_state private.player_state := private.state(private.uid());
  v_stage int := (select pos + 1 from private.catalog where kind = 'worlds' and id = p_world);
begin
  if v_stage is null then
    raise exception 'There is no such world.';
  elsif v_state.life is null or v_state.life_at > now() - interval '30 seconds' then
    raise exception 'This win came too soon to count.';
  end if;
  return v_stage;
end $$;

create function public.get_classic_io_winners() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.uid();
  return jsonb_build_object('winners', (
    select coalesce(jsonb_object_agg(w.world, private.holder(p)), '{}')
    from public.classic_io_winners w join public.profiles p on p.id = w.user_id
  ));
end $$;

create function public.record_classic_io_win(p_world text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_stage int := private.won_stage(p_world);
begin
  insert into public.classic_io_winners (world, user_id) values (p_world, private.uid())
    on conflict (world) do update set user_id = excluded.user_id, won_at = excluded.won_at;
end $$;

-- The worlds in the order in which they open, one with each win.
create function public.get_aon_campaign() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  return jsonb_build_object(
    'worlds', (select jsonb_agg(id order by pos) from private.catalog where kind = 'worlds'),
    'max_cleared', coalesce((select aon_cleared from private.player_state where user_id = v_uid), 0),
    'winners', (
      select coalesce(jsonb_object_agg(w.world, private.holder(p)), '{}')
      from public.aon_campaign_winners w join public.profiles p on p.id = w.user_id
    )
  );
end $$;

create function public.record_aon_campaign_win(p_world text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_stage int := private.won_stage(p_world);
  v_cleared int := (select aon_cleared from private.player_state where user_id = private.uid());
begin
  if v_stage > v_cleared + 1 then
    raise exception 'This land is still locked.';
  elsif v_stage > v_cleared then
    update private.player_state set aon_cleared = v_stage where user_id = private.uid();
  end if;
  insert into public.aon_campaign_winners (world, user_id) values (p_world, private.uid())
    on conflict (world) do update set user_id = excluded.user_id, won_at = excluded.won_at;
  return public.get_aon_campaign();
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- HEROES: rounds of 15 minutes, several at once if need be. Pages in a round ask every 5 seconds; who has not
-- asked for 15 is gone.
-- ---------------------------------------------------------------------------------------------------------

-- Rounds that last or still show their result, as far as somebody is there.
create function private.heroes_open(out no bigint, out ends_at timestamptz, out humans bigint)
returns setof record
language sql stable set search_path = '' as $$
  select r.no, r.ends_at, count(*) from private.heroes_rounds r join private.heroes_players p on p.no = r.no
  where r.ends_at > now() - interval '10 seconds' and p.seen_at > now() - interval '15 seconds'
  group by r.no
$$;

-- The round that a player is in: the one they come from, else one with 5 minutes left, else a new one.
create function private.heroes_join(p_user uuid, out mine bigint, out late boolean)
language plpgsql set search_path = '' as $$
begin
  late := false;
  mine := (
    select max(no) from private.heroes_players join private.heroes_rounds using (no)
    where user_id = p_user and seen_at > now() - interval '3 minutes'
      and ends_at > now() - interval '10 seconds'
  );
  if mine is null then
    -- One after the other, so that players who come at the same time meet.
    perform pg_advisory_xact_lock(hashtext('heroes'));
    mine := (select max(no) from private.heroes_open() where ends_at >= now() + interval '5 minutes');
  end if;
  if mine is null then
    late := exists (select from private.heroes_open() where ends_at > now()) and not exists (
      select from private.heroes_players join private.heroes_rounds using (no)
      where user_id = p_user and seen_at > now() - interval '3 minutes' and ends_at <= now()
    );
    delete from private.heroes_rounds where ends_at < now() - interval '1 day';
    insert into private.heroes_rounds (started_at, ends_at) values (now(), now() + interval '15 minutes')
      returning no into mine;
  end if;
  insert into private.heroes_players (no, user_id) values (mine, p_user)
    on conflict (no, user_id) do update set seen_at = now();
end $$;

-- Who only watches gets the newest round and the players of all rounds, and makes none.
create function public.heroes_my_match_state(p_present boolean, p_release boolean default false) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_mine bigint;
  v_late boolean := false;
  v_round private.heroes_rounds;
begin
  if p_release then
    delete from private.heroes_players where user_id = v_uid and not paid;
  elsif p_present then
    select mine, late into v_mine, v_late from private.heroes_join(v_uid);
  end if;
  select * into v_round from private.heroes_rounds
    where no = coalesce(v_mine, (select max(no) from private.heroes_open()));
  return jsonb_build_object('roundKey', 'h' || v_round.no, 'startedAt', v_round.started_at,
    'endsAt', v_round.ends_at,
    'humans', (select coalesce(sum(humans), 0) from private.heroes_open() where no = coalesce(v_mine, no)),
    'lateJoinNewRound', v_late, 'serverNow', clock_timestamp());
end $$;

-- The first player to settle a round fixes its verdict for all. The page adds what it reads to its save, so a
-- repeat reads nothing.
create function public.heroes_settle_round(
  p_round_key text, p_blue_percent double precision, p_red_percent double precision
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_round private.heroes_rounds;
  v_player private.heroes_players;
  v_first boolean;
  v_best public.heroes_best;
  v_paid jsonb := '{"grantedXp": 0, "grantedCoins": 0}';
begin
  select * into v_round from private.heroes_rounds
    where no = substring(p_round_key from '^h([0-9]{1,18})$')::bigint for update;
  select * into v_player from private.heroes_players
    where no = v_round.no and user_id = v_uid and seen_at >= v_round.ends_at - interval '60 seconds';
  if now() < v_round.ends_at - interval '5 seconds' then -- clocks differ
    raise exception 'This round is still running.';
  elsif v_player.user_id is null then
    raise exception 'You did not play this round to its end.';
  end if;
  v_first := v_round.winner is null;
  if v_first then
    v_round.blue := least(greatest(p_blue_percent, 0), 100);
    v_round.red := least(greatest(p_red_percent, 0), 100 - v_round.blue);
    v_round.winner := case when v_round.blue > v_round.red then 'blue' when v_round.blue < v_round.red
      then 'red' else 'draw' end;
  end if;
  if not v_player.paid then
    v_paid := case v_round.winner when 'blue' then private.pay(v_uid, 300, 500, true)
      else private.pay(v_uid, 100, 0, true) end;
    update private.heroes_players set paid = true where no = v_round.no and user_id = v_uid;
  end if;
  if v_first then
    select * into v_best from public.heroes_best for update;
    v_round.gold := v_round.blue > v_best.percent;
    update private.heroes_rounds set blue = v_round.blue, red = v_round.red, winner = v_round.winner,
      gold = v_round.gold where no = v_round.no;
  end if;
  if v_first and v_round.gold then
    update public.heroes_best set percent = v_round.blue, achieved_at = now(), participants = (
      select jsonb_agg(jsonb_build_object('id', p.id, 'name', p.username) order by p.username, p.id)
      from private.heroes_players h join public.profiles p on p.id = h.user_id
      where h.no = v_round.no
        and (h.user_id = v_uid or h.seen_at > least(now(), v_round.ends_at) - interval '15 seconds')
    );
  end if;
  select * into v_best from public.heroes_best;
  return jsonb_build_object('winner', v_round.winner, 'bluePercent', v_round.blue, 'redPercent', v_round.red,
    'coins', v_paid -> 'grantedCoins', 'xp', v_paid -> 'grantedXp', 'gold', v_round.gold,
    'best', jsonb_build_object('percent', v_best.percent, 'participants', v_best.participants));
end $$;

select private.open_calls('io_start_session', 'io_settle_session', 'get_classic_io_winners',
  'record_classic_io_win', 'get_aon_campaign', 'record_aon_campaign_win', 'heroes_my_match_state',
  'heroes_settle_round');
