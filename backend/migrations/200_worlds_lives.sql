-- Lives in open worlds survive lost messages. The client chooses a life's id, and an account's last ten lives
-- can still be paid and have their one win recorded by calls that arrive late or twice.

create table private.lives (
  user_id uuid not null references auth.users on delete cascade,
  no int not null, -- counts the account's lives
  id uuid not null,
  began_at timestamptz not null,
  ended_at timestamptz, -- start of the next life, or end of the time that was paid
  paid jsonb, -- {xp, coins}
  won text, -- kind of world and world
  primary key (user_id, no),
  unique (user_id, id)
);
revoke all on private.lives from public, anon, authenticated;

insert into private.lives (user_id, no, id, began_at)
  select user_id, 1, life, life_at from private.player_state where life is not null;

drop function public.io_start_session();
drop function public.record_classic_io_win(text);
drop function public.record_aon_campaign_win(text);
drop function private.won_stage(text);
alter table private.player_state drop column life, drop column life_at;

-- Older clients leave the id to the server. `p_age`: seconds since the life began, for calls that arrive
-- late. The lives of an account never overlap, so together they can't last longer than real time.
create function public.io_start_session(p_session_id uuid default null, p_age double precision default 0)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := (private.state((private.me()).id)).user_id;
  v_id uuid := coalesce(p_session_id, gen_random_uuid());
  v_last private.lives;
  v_began timestamptz := now() - make_interval(secs => least(greatest(p_age, 0), 600));
begin
  if not exists (select from private.lives where user_id = v_uid and id = v_id) then
    select * into v_last from private.lives where user_id = v_uid order by no desc limit 1;
    v_began := least(greatest(v_began, v_last.began_at, v_last.ended_at), now());
    update private.lives set ended_at = v_began where user_id = v_uid and ended_at is null;
    insert into private.lives (user_id, no, id, began_at)
      values (v_uid, coalesce(v_last.no, 0) + 1, v_id, v_began);
    delete from private.lives where user_id = v_uid and no <= v_last.no - 9;
  end if;
  return jsonb_build_object('sessionId', v_id);
end $$;

-- Limits what the client reports: no more seconds than the life has lasted, one knock-out in five seconds,
-- and a whole world in thirty. A repeated call returns what the first one paid.
create or replace function public.io_settle_session(
  p_session_id uuid, p_active_seconds double precision, p_territory_peak double precision, p_kos int,
  p_boxes int, p_eliminated boolean
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_life private.lives;
  v_age double precision;
  v_seconds double precision;
  v_peak double precision;
  v_xp int;
  v_paid jsonb;
begin
  select * into v_life from private.lives where user_id = v_me.id and id = p_session_id;
  if not found then
    return jsonb_build_object('xp', 0, 'coins', 0);
  elsif v_life.paid is not null then
    return v_life.paid;
  end if;
  v_age := greatest(extract(epoch from coalesce(v_life.ended_at, now()) - v_life.began_at), 0);
  v_seconds := least(greatest(p_active_seconds, 0), v_age);
  v_peak := least(greatest(p_territory_peak, 0), 100, 100 * v_age / 30);
  v_xp := floor(v_seconds / 3 + 5 * v_peak + 10 * least(greatest(p_kos, 0), floor(v_seconds / 5))
    + 3 * least(greatest(p_boxes, 0), floor(v_seconds / 5)));
  -- A round is won at 85 % of the land; the peak is measured a moment earlier.
  update private.player_state set io_wins = io_wins + case when v_peak >= 84.9 then 1 else 0 end
    where user_id = v_me.id;
  v_paid := private.pay(v_me.id, v_xp, v_xp / 5, true);
  v_paid := jsonb_build_object('xp', v_paid -> 'grantedXp', 'coins', v_paid -> 'grantedCoins');
  -- The next life may have begun before this call arrived.
  update private.lives set paid = v_paid, ended_at = coalesce(ended_at,
      began_at + make_interval(secs => greatest(v_seconds, 30 * v_peak / 100)))
    where user_id = v_me.id and id = p_session_id;
  return v_paid;
end $$;

-- Records the one win of a life, which may be over by now. Older clients send no id and mean their last life.
-- Returns no row for a repeated call. New lives cost nothing, so the wins of an account are limited in time.
create function private.take_win(p_session_id uuid, p_kind text, p_world text) returns setof private.lives
language plpgsql set search_path = '' as $$
declare
  v_uid uuid := (private.state((private.me()).id)).user_id;
  v_win text := p_kind || ' ' || p_world;
  v_life private.lives;
begin
  select * into v_life from private.lives
    where user_id = v_uid and id = coalesce(p_session_id, id) order by no desc limit 1;
  if not exists (select from private.catalog where kind = 'worlds' and id = p_world) then
    raise exception 'There is no such world.';
  elsif v_life.id is null then
    raise exception 'This win belongs to no life.';
  elsif v_life.won = v_win then
    return;
  elsif v_life.won is not null then
    raise exception 'This life has had its win.';
  elsif not private.hit('win:' || v_uid, 20, 600) then
    raise exception 'Too many wins in a short time.';
  end if;
  return query update private.lives set won = v_win where user_id = v_uid and id = v_life.id returning *;
end $$;

create function public.record_classic_io_win(p_world text, p_session_id uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_life private.lives;
begin
  select * into v_life from private.take_win(p_session_id, 'classic', p_world);
  if not found then
    return;
  elsif coalesce(v_life.ended_at, now()) < v_life.began_at + interval '30 seconds' then
    raise exception 'This win came too soon to count.';
  end if;
  insert into public.classic_io_winners (world, user_id) values (p_world, v_life.user_id)
    on conflict (world) do update set user_id = excluded.user_id, won_at = excluded.won_at;
end $$;

-- One cut can take all land there, so a stage may be won in a life of any age.
create function public.record_aon_campaign_win(p_world text, p_session_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_life private.lives;
  v_stage int := (select pos + 1 from private.catalog where kind = 'worlds' and id = p_world);
begin
  select * into v_life from private.take_win(p_session_id, 'campaign', p_world);
  if found then
    if v_stage > (select aon_cleared + 1 from private.player_state where user_id = v_life.user_id) then
      raise exception 'This land is still locked.';
    end if;
    update private.player_state set aon_cleared = v_stage where user_id = v_life.user_id and aon_cleared < v_stage;
    insert into public.aon_campaign_winners (world, user_id) values (p_world, v_life.user_id)
      on conflict (world) do update set user_id = excluded.user_id, won_at = excluded.won_at;
  end if;
  return public.get_aon_campaign();
end $$;

select private.open_calls('io_start_session', 'io_settle_session', 'record_classic_io_win', 'record_aon_campaign_win');
