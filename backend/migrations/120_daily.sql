-- What brings players back: ONE CHANCE, daily missions, the daily gift, the season pass, outfits and invites.

-- ---------------------------------------------------------------------------------------------------------
-- ONE CHANCE: how far each player came on one life
-- ---------------------------------------------------------------------------------------------------------

create function public.one_chance_start() returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_state private.player_state := private.state(private.uid());
begin
  update private.player_state set run_at = now(), best_map = greatest(best_map, 1),
    best_at = coalesce(best_at, now()) where user_id = v_state.user_id;
end $$;

-- No map is survived in under ten seconds. Counted from the run's start, so that a lost call stops no run.
create function public.one_chance_reach(p_map int) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_state private.player_state := private.state(private.uid());
  v_farthest int := 1 + floor(extract(epoch from now() - v_state.run_at) / 10);
begin
  if p_map <= least(v_farthest, 24) and v_state.run_at is not null and p_map > v_state.best_map then
    update private.player_state set best_map = p_map, best_at = now() where user_id = v_state.user_id;
    return jsonb_build_object('newBest', true, 'best', p_map);
  end if;
  return jsonb_build_object('newBest', false, 'best', v_state.best_map);
end $$;

create function public.get_one_chance_board() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  return jsonb_build_object(
    'top', (
      select coalesce(jsonb_agg(jsonb_build_object('id', p.id, 'name', p.username, 'rank', s.rank,
        'map', s.best_map, 'me', p.id = v_uid, 'look', private.look(p)) order by s.rank), '[]')
      from (
        select user_id, best_map, rank() over (order by best_map desc, best_at) from private.player_state
        where best_map > 0 order by best_map desc, best_at limit 10
      ) s join public.profiles p on p.id = s.user_id
    ),
    'me', (
      select jsonb_build_object('map', s.best_map, 'rank', (
        select count(*) + 1 from private.player_state b
        where b.best_map > s.best_map or (b.best_map = s.best_map and b.best_at < s.best_at)
      )) from private.player_state s where s.user_id = v_uid and s.best_map > 0
    )
  );
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Daily missions
-- ---------------------------------------------------------------------------------------------------------

create function private.missions(p private.player_state) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'missions', (
      select jsonb_agg(jsonb_build_object('id', id, 'progress', progress, 'goal', goal,
        'claimed', id = any (p.claimed)))
      from (values ('io_win', p.io_wins, 1), ('online_win', p.online_wins, 1),
        ('campaign_5', p.levels_won, 5)) m(id, progress, goal)
    ),
    'reward', 100,
    'resetsIn', ceil(extract(epoch from (private.today() + 1)::timestamp at time zone 'utc' - now()))
  )
$$;

create function public.get_daily_missions() returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  return private.missions(private.state(private.uid()));
end $$;

create function public.claim_daily_mission(p_mission text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
begin
  if not exists (
    select from jsonb_to_recordset(private.missions(v_state) -> 'missions')
      m(id text, progress int, goal int, claimed boolean)
    where id = p_mission and progress >= goal and not claimed
  ) then
    raise exception 'This mission has no reward waiting.';
  end if;
  update private.player_state set claimed = claimed || p_mission, points = points + 25
    where user_id = v_me.id returning * into v_state;
  perform private.pay(v_me.id, 0, 100, false);
  return jsonb_build_object('state', private.missions(v_state), 'granted', 100);
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Daily gift: a calendar of seven days that starts again after a missed one
-- ---------------------------------------------------------------------------------------------------------

create function private.reward(
  p_kind text, p_amount int, p_category text default null, p_item text default null
) returns jsonb
language sql immutable set search_path = '' as $$
  select jsonb_build_object('kind', p_kind, 'amount', p_amount, 'category', p_category, 'item_id', p_item)
$$;

-- "On or after today": a call that waited for the lock over midnight must not collect twice.
create function private.gift(p private.player_state) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'day', case
      when p.gift_on >= private.today() then p.gift_step
      when p.gift_on = private.today() - 1 then p.gift_step % 7 + 1
      else 1 end,
    'claimed', coalesce(p.gift_on >= private.today(), false),
    'rewards', (
      select jsonb_agg(private.reward(kind, amount) || jsonb_build_object('day', day) order by day)
      from (values (1, 'coins', 50), (2, 'coins', 75), (3, 'coins', 100), (4, 'coins', 150),
        (5, 'coins', 200), (6, 'coins', 300), (7, 'diamonds', 10)) g(day, kind, amount)
    )
  )
$$;

create function public.get_my_daily_login() returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  return private.gift(private.state(private.uid()));
end $$;

create function public.claim_my_daily_login() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_gift jsonb := private.gift(private.state(v_me.id));
  v_day int := v_gift ->> 'day';
  v_reward jsonb := v_gift -> 'rewards' -> v_day - 1;
  v_amount int := v_reward ->> 'amount';
begin
  if v_gift -> 'claimed' = 'false' then
    update private.player_state set gift_step = v_day, gift_on = private.today() where user_id = v_me.id;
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
-- Season pass: a month of 30 tiers with two rewards each
-- ---------------------------------------------------------------------------------------------------------

-- Every tenth tier brings an item of the pass's own collection, in each season another one.
create function private.pass_tiers(p_season text, out tier int, out free jsonb, out gold jsonb)
returns setof record
language sql stable set search_path = '' as $$
  select n,
    case when n % 5 = 0 then private.reward('diamonds', 5) else private.reward('coins', 60) end,
    case when n % 10 = 0 then private.reward('item', null, category, (
        select id from private.catalog where kind = category and id like 'neo-%' order by pos
        offset greatest(1, (left(p_season, 4)::int - 2026) * 12 + right(p_season, 2)::int - 9) % 8 limit 1
      ))
      when n % 5 = 0 then private.reward('diamonds', 10) else private.reward('coins', 100) end
  from generate_series(1, 30) n,
    lateral (select (array['hats', 'shirts', 'glasses'])[n / 10] as category) c
$$;

create function private.pass(p private.player_state) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object('season', p.season, 'tier', least(p.points / 100, 30), 'tiers', 30,
    'per_tier', 100, 'points', p.points,
    'ends_at', ((p.season || '-01')::date + interval '1 month') at time zone 'utc',
    'claimed_free', p.free, 'claimed_gold', p.gold,
    'rewards', (select jsonb_agg(to_jsonb(t) order by tier) from private.pass_tiers(p.season) t),
    'duplicate_coins', 100)
$$;

create function public.get_my_color_pass() returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  return private.pass(private.state(private.uid()));
end $$;

-- Nobody finishes matches faster than one in 15 seconds; what comes faster is not counted.
create function public.add_my_pass_match(p_won boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_win int := case when p_won then 1 else 0 end;
begin
  if v_state.pass_matches >= 100 or v_state.last_match_at > now() - interval '15 seconds' then
    return;
  end if;
  update private.player_state set pass_matches = pass_matches + 1, last_match_at = now(),
    points = points + 10 + 5 * v_win where user_id = v_me.id;
  update public.profiles set matches = matches + 1, wins = wins + v_win where id = v_me.id;
end $$;

create function public.claim_my_pass_rewards() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_tier int := least(v_state.points / 100, 30);
  v_reward jsonb;
  v_items jsonb := '[]';
  v_coins int := 0;
  v_diamonds int := 0;
begin
  for v_reward in
    select l.reward from private.pass_tiers(v_state.season) t,
      lateral (values (t.free, v_state.free), (t.gold, v_state.gold)) l(reward, claimed)
    where t.tier <= v_tier and t.tier <> all (l.claimed) order by t.tier
  loop
    if v_reward ->> 'kind' = 'coins' then
      v_coins := v_coins + (v_reward ->> 'amount')::int;
    elsif v_reward ->> 'kind' = 'diamonds' then
      v_diamonds := v_diamonds + (v_reward ->> 'amount')::int;
    elsif private.own(v_me.id, v_reward ->> 'category', v_reward ->> 'item_id') then
      v_items := v_items || v_reward;
    else
      v_coins := v_coins + 100;
    end if;
  end loop;
  perform private.pay(v_me.id, 0, v_coins, false);
  perform private.move_diamonds(v_me.id, v_diamonds, 'season_pass', v_state.season, null);
  update private.player_state set free = array(select generate_series(1, v_tier)),
    gold = array(select generate_series(1, v_tier)) where user_id = v_me.id returning * into v_state;
  return jsonb_build_object('state', private.pass(v_state), 'items', v_items, 'coins_given', v_coins,
    'diamonds_given', v_diamonds);
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Outfit presets. What is in them need not be owned: wearing it passes the guard of the profile.
-- ---------------------------------------------------------------------------------------------------------

create function public.get_my_outfit_presets() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  return (select coalesce(jsonb_agg(look || jsonb_build_object('slot', slot) order by slot), '[]')
    from private.outfit_presets where user_id = v_uid);
end $$;

create function public.load_my_outfit_preset(p_slot int) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_look jsonb := (select look from private.outfit_presets where user_id = v_uid and slot = p_slot);
begin
  if v_look is null then
    raise exception 'This slot is empty.';
  end if;
  return v_look || jsonb_build_object('slot', p_slot);
end $$;

create function public.save_my_outfit_preset(
  p_slot int, p_character text, p_color text, p_hat text, p_shirt text, p_glasses text, p_hat_color text,
  p_shirt_color text, p_shirt_accent_color text, p_glasses_color text, p_shirt_print_bg text
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  if p_slot is null or p_slot not between 1 and 3 then
    raise exception 'There is no such slot.';
  end if;
  insert into private.outfit_presets (user_id, slot, look)
  select v_uid, p_slot, jsonb_object_agg(key, left(value, 40)) from jsonb_each_text(jsonb_build_object(
    'character', p_character, 'color', p_color, 'hat', p_hat, 'shirt', p_shirt, 'glasses', p_glasses,
    'hatColor', p_hat_color, 'shirtColor', p_shirt_color, 'shirtAccentColor', p_shirt_accent_color,
    'glassesColor', p_glasses_color, 'shirtPrintBg', p_shirt_print_bg))
  on conflict (user_id, slot) do update set look = excluded.look;
  return public.load_my_outfit_preset(p_slot);
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Invites: 500 coins for whoever brings a new player
-- ---------------------------------------------------------------------------------------------------------

create function public.get_my_invite() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_code text := (private.state(v_me.id)).invite_code;
  v_friends int := (select count(*) from private.player_state where invited_by = v_me.id);
begin
  if v_me.is_kid then
    raise exception 'Invites are not available for kid accounts';
  end if;
  if v_code is null then
    update private.player_state set invite_code = (
      select string_agg(substr('ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789', 1 + floor(random() * 36)::int, 1), '')
      from generate_series(1, 8)
    ) where user_id = v_me.id returning invite_code into v_code;
  end if;
  return jsonb_build_object('code', v_code, 'invitedCount', v_friends, 'coinsEarned', 500 * v_friends);
end $$;

-- The device forgets its waiting code after every answer but "Account not ready"; after an error it keeps it.
create function public.claim_invite(p_code text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_owner uuid := (select user_id from private.player_state where invite_code = p_code);
  v_me public.profiles;
  v_state private.player_state;
  v_refusal text;
begin
  if not private.hit('invite:' || v_uid, 10, 3600) then
    raise exception 'Too many tries. Wait an hour and try again.';
  end if;
  -- Both at once and in one order: two new players may enter each other's code at the same time.
  perform from public.profiles where id in (v_uid, v_owner) order by id for update;
  select * into v_me from public.profiles where id = v_uid;
  v_state := private.state(v_uid);
  v_refusal := case
    when v_me.id is null then 'Account not ready'
    when v_me.is_kid then 'Invites are not available for kid accounts'
    when p_code !~ '^[A-Z0-9]{4,16}$' or p_code is null then 'Invalid invite code'
    when v_state.invited_at is not null then 'This account already used an invite'
    when (select created_at from auth.users where id = v_uid) < now() - interval '7 days'
      then 'Only new accounts can use an invite link'
    when v_owner is null then 'Invite code not found'
    when v_owner = v_uid then 'You cannot invite yourself'
  end;
  if v_refusal is not null then
    return jsonb_build_object('awarded', false, 'reason', v_refusal);
  end if;
  if not private.hit('invited:' || v_owner, 20, 86400) then
    raise exception 'Your friend has invited many players today. Try again tomorrow.';
  end if;
  perform private.pay(v_owner, 0, 500, false);
  update private.player_state set invited_by = v_owner, invited_at = now() where user_id = v_uid;
  return jsonb_build_object('awarded', true, 'reason', 'Invite reward granted');
end $$;

select private.open_calls(
  'one_chance_start', 'one_chance_reach', 'get_one_chance_board', 'get_daily_missions', 'claim_daily_mission',
  'get_my_daily_login', 'claim_my_daily_login', 'get_my_color_pass', 'add_my_pass_match',
  'claim_my_pass_rewards', 'get_my_outfit_presets', 'save_my_outfit_preset', 'load_my_outfit_preset',
  'get_my_invite', 'claim_invite'
);
