-- HEROES: the server alone knows what it owes a player for an ended round, for a week, and pays it whenever a page of
-- the player asks how the rounds stand. Each answer tells all that the player was paid for the round. Where nobody has
-- seen the end, the land counts that the players' pages had.

alter table private.heroes_players
  add column away boolean not null default false, -- the page has missed the end, and reported the land that it had
  add column xp int not null default 0, -- paid for the round
  add column coins int not null default 0;

update private.heroes_players set xp = case when won then 300 else 100 end, coins = case when won then 500 else 0 end
  where paid;

-- Pays what a player is still owed for a round, and notes it for the next answer.
create or replace function private.heroes_pay(p_no bigint, p_user uuid, p_victory boolean) returns void
language plpgsql set search_path = '' as $$
declare
  v_player private.heroes_players;
  v_paid jsonb;
  v_xp int;
  v_coins int;
begin
  select * into v_player from private.heroes_players where no = p_no and user_id = p_user;
  if v_player.won or (v_player.paid and not p_victory) then
    return;
  end if;
  v_paid := private.pay(p_user, case when not p_victory then 100 when v_player.paid then 200 else 300 end,
    case when p_victory then 500 else 0 end, true);
  v_xp := v_paid ->> 'grantedXp';
  v_coins := v_paid ->> 'grantedCoins';
  update private.heroes_players set paid = true, won = p_victory, xp = xp + v_xp, coins = coins + v_coins,
    news_xp = news_xp + v_xp, news_coins = news_coins + v_coins
    where no = p_no and user_id = p_user;
end $$;

drop function private.heroes_tell(bigint, uuid);

-- The current verdict. `roundXp` and `roundCoins` are all that the player was paid for the round. `xp` and `coins`, for
-- older pages, which add them up, are what was paid since the last answer that was read.
create function private.heroes_tell(p_no bigint, p_user uuid, p_read boolean) returns jsonb
language plpgsql set search_path = '' as $$
declare
  v_reply jsonb;
begin
  select jsonb_build_object('winner', r.winner, 'bluePercent', coalesce(r.blue, 0), 'redPercent', coalesce(r.red, 0),
      'roundCoins', p.coins, 'roundXp', p.xp, 'coins', p.news_coins, 'xp', p.news_xp, 'gold', r.gold,
      'best', jsonb_build_object('percent', b.percent, 'participants', b.participants))
    into v_reply
    from private.heroes_rounds r join private.heroes_players p using (no) cross join public.heroes_best b
    where r.no = p_no and p.user_id = p_user;
  if p_read then
    update private.heroes_players set news_xp = 0, news_coins = 0
      where no = p_no and user_id = p_user and news_xp + news_coins > 0;
  end if;
  return v_reply;
end $$;

drop function public.heroes_settle_round(text, double precision, double precision);

-- A player reports the land at the round's end. The verdict is the median report by blue's lead. Of two in
-- the middle the better one decides the pay, and the lower one the record. Payments are never taken back.
-- A page that was away at the end waits for those that saw it, and gets null. Its own report counts if there is none of
-- them when the result has been shown. Older pages name no `p_away`, and report no end that they have missed.
create function public.heroes_settle_round(
  p_round_key text, p_blue_percent double precision, p_red_percent double precision, p_away boolean default null
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_round private.heroes_rounds;
  v_player private.heroes_players;
  v_blue double precision := least(greatest(p_blue_percent, 0), 100);
  v_reports private.heroes_players[];
  v_payee uuid;
begin
  select * into v_round from private.heroes_rounds
    where no = substring(p_round_key from '^h([0-9]{1,18})$')::bigint for update;
  select * into v_player from private.heroes_players
    where no = v_round.no and user_id = v_uid and seen_at >= v_round.ends_at - interval '60 seconds';
  if now() < v_round.ends_at then
    raise exception 'This round is still running.';
  elsif v_player.user_id is null then
    raise exception 'You did not play this round to its end.';
  elsif p_away and v_round.winner is null and now() < v_round.ends_at + interval '10 seconds' then
    return null;
  end if;
  if v_player.blue is null and (p_away is not true or not exists (
    select from private.heroes_players where no = v_round.no and blue is not null and not away
  )) then
    update private.heroes_players set blue = v_blue, red = least(greatest(p_red_percent, 0), 100 - v_blue),
      away = p_away is true
      where no = v_round.no and user_id = v_uid;
    v_reports := array(select p from private.heroes_players p where p.no = v_round.no and p.blue is not null
      order by p.blue - p.red, p.blue);
    v_player := v_reports[cardinality(v_reports) / 2 + 1];
    update private.heroes_rounds set blue = v_player.blue, red = v_player.red,
      winner = case when v_player.blue > v_player.red then 'blue' when v_player.blue < v_player.red then 'red'
        else 'draw' end
      where no = v_round.no returning * into v_round;
  end if;
  -- Also pays players who were paid before there was a victory, since their pages no longer ask.
  for v_payee in
    select user_id from private.heroes_players
    where no = v_round.no and (user_id = v_uid or (paid and not won and v_round.winner = 'blue')) order by user_id
  loop
    perform private.heroes_pay(v_round.no, v_payee, v_round.winner = 'blue');
  end loop;
  if v_reports is not null then
    perform private.heroes_record(v_round, v_reports[(cardinality(v_reports) + 1) / 2].blue);
  end if;
  -- This answer may get lost, or find no card any more: `paidRound` leads newer pages to `heroes_collect_round`.
  return private.heroes_tell(v_round.no, v_uid, p_away is null);
end $$;

drop function public.heroes_collect_round(text);

-- For players who have nothing to report. Returns null while a verdict may still come, and for players without a part
-- in it. If there is none when the result has been shown, the winner is null, and players who stayed to the
-- end get the least reward. `p_read`: this answers `paidRound`, which then names the round no more.
create function public.heroes_collect_round(p_round_key text, p_read boolean default true) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_round private.heroes_rounds;
  v_player private.heroes_players;
  v_stayed boolean;
begin
  select * into v_round from private.heroes_rounds
    where no = substring(p_round_key from '^h([0-9]{1,18})$')::bigint for update;
  select * into v_player from private.heroes_players where no = v_round.no and user_id = v_uid;
  v_stayed := v_player.seen_at >= v_round.ends_at - interval '60 seconds';
  if v_player.user_id is null or (v_round.winner is not null and not v_stayed)
    or (v_round.winner is null and now() < v_round.ends_at + interval '10 seconds') then
    return null;
  elsif v_stayed then
    perform private.heroes_pay(v_round.no, v_uid, v_round.winner is not distinct from 'blue');
  end if;
  return private.heroes_tell(v_round.no, v_uid, p_read);
end $$;

-- The round that a player is in: the last one, else one with 5 minutes left, else a new one.
create or replace function private.heroes_join(p_user uuid, out mine bigint, out late boolean)
language plpgsql set search_path = '' as $$
begin
  late := false;
  -- Locked against deletion, as its only player may be leaving it on another device.
  select no into mine from private.heroes_rounds where no = (
    select max(no) from private.heroes_players join private.heroes_rounds using (no)
    where user_id = p_user and seen_at > now() - interval '3 minutes'
      and ends_at > now() - interval '10 seconds'
  ) for key share;
  if mine is null then
    -- One call at a time, so that players who join at the same moment get the same round.
    perform pg_advisory_xact_lock(hashtext('heroes'));
    mine := (select max(no) from private.heroes_open() where ends_at >= now() + interval '5 minutes');
  end if;
  if mine is null then
    late := exists (select from private.heroes_open() where ends_at > now()) and not exists (
      select from private.heroes_players join private.heroes_rounds using (no)
      where user_id = p_user and seen_at > now() - interval '3 minutes' and ends_at <= now()
    );
    delete from private.heroes_rounds where ends_at < now() - interval '7 days';
    insert into private.heroes_rounds (started_at, ends_at) values (now(), now() + interval '15 minutes')
      returning no into mine;
  end if;
  insert into private.heroes_players (no, user_id) values (mine, p_user)
    on conflict (no, user_id) do update set seen_at = now();
end $$;

-- Giving up a place keeps the player's ended rounds, in which a reward may still wait. Each call pays for one that
-- ended a while ago, as `heroes_collect_round` would. `paidRound` is a round with a payment that the player hasn't been
-- shown for sure.
create or replace function public.heroes_my_match_state(p_present boolean, p_release boolean default false)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_mine bigint;
  v_late boolean := false;
  v_round private.heroes_rounds;
begin
  if p_release then
    -- Locked, so that nobody joins a round that is being deleted.
    perform pg_advisory_xact_lock(hashtext('heroes'));
    delete from private.heroes_players p using private.heroes_rounds r
      where p.user_id = v_uid and not p.paid and r.no = p.no and r.ends_at > now() + interval '5 seconds';
    -- Skips a round that the player is entering again on another device.
    delete from private.heroes_rounds where no in (
      select no from private.heroes_rounds r
      where ends_at > now() and not exists (select from private.heroes_players where no = r.no)
      for update skip locked
    );
  elsif p_present then
    select mine, late into v_mine, v_late from private.heroes_join(v_uid);
  end if;

  -- Only one, because a second round would be locked after the player's profile.
  select r.* into v_round from private.heroes_rounds r join private.heroes_players p using (no)
    where p.user_id = v_uid and not p.paid and p.seen_at >= r.ends_at - interval '60 seconds'
      and r.ends_at < now() - interval '30 seconds'
    order by r.no limit 1 for update of r;
  if found then
    perform private.heroes_pay(v_round.no, v_uid, v_round.winner is not distinct from 'blue');
  end if;

  select * into v_round from private.heroes_rounds
    where no = coalesce(v_mine, (select max(no) from private.heroes_open()));
  return jsonb_build_object('roundKey', 'h' || v_round.no, 'startedAt', v_round.started_at,
    'endsAt', v_round.ends_at,
    'humans', (select coalesce(sum(humans), 0) from private.heroes_open() where no = coalesce(v_mine, no)),
    'lateJoinNewRound', v_late,
    'paidRound', (select 'h' || max(no) from private.heroes_players
      where user_id = v_uid and news_xp + news_coins > 0),
    'serverNow', clock_timestamp());
end $$;

select private.open_calls('heroes_settle_round', 'heroes_collect_round', 'heroes_my_match_state');
