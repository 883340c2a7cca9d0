-- Boss rush: up to six players clear ten stages together. A run's row is locked before anything of it
-- changes.

create function private.run(p private.boss_runs) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object('id', p.id, 'code', p.code,
    'state', case when p.ended_at is not null then 'ENDED' when p.stage > 1 then 'LOCKED'
      when n >= 6 then 'FULL' else 'OPEN' end,
    'stage', least(p.stage, 10), 'stageStartedAt', p.stage_started_at, 'players', n, 'maxPlayers', 6)
  from (select count(*) as n from private.boss_members where run_id = p.id) m
$$;

-- The caller's run, locked.
create function private.my_run(p_run uuid) returns private.boss_runs
language plpgsql set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_run private.boss_runs;
begin
  select * into v_run from private.boss_runs where id = p_run for update;
  if not exists (select from private.boss_members where run_id = v_run.id and user_id = v_uid) then
    raise exception 'You are not in this run.';
  end if;
  return v_run;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Getting in and out
-- ---------------------------------------------------------------------------------------------------------

-- Ends runs that everybody has left without a word, and lists those with somebody in them.
create function public.boss_rush_list_runs() returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  perform private.uid();
  update private.boss_runs set ended_at = now() where id in (
    select id from private.boss_runs r where ended_at is null and not exists (
      select from private.boss_members where run_id = r.id and seen_at > now() - interval '10 minutes'
    ) for update skip locked
  );
  delete from private.boss_runs where id in (
    select id from private.boss_runs where ended_at < now() - interval '1 day' for update skip locked
  );
  return (
    select coalesce(jsonb_agg(run order by stage_started_at desc), '[]') from (
      select private.run(r) as run, stage_started_at from private.boss_runs r
      where ended_at is null and exists (
        select from private.boss_members where run_id = r.id and seen_at > now() - interval '1 minute'
      ) order by stage_started_at desc limit 50
    ) l
  );
end $$;

-- Seats the caller and answers the run; null when it takes nobody new. Members may always come back.
create function private.enter_run(p_run uuid) returns jsonb
language plpgsql set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_run private.boss_runs;
begin
  select * into v_run from private.boss_runs where id = p_run and ended_at is null for update;
  if not found or (private.run(v_run) ->> 'state' <> 'OPEN'
    and not exists (select from private.boss_members where run_id = p_run and user_id = v_uid)) then
    return null;
  end if;
  insert into private.boss_members (run_id, user_id) values (p_run, v_uid)
    on conflict (run_id, user_id) do update set seen_at = now();
  return private.run(v_run);
end $$;

create function public.boss_rush_join_run(p_run_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_run jsonb := private.enter_run(p_run_id);
begin
  if v_run is null then
    raise exception 'This run takes no new players.';
  end if;
  return v_run;
end $$;

create function public.boss_rush_create_run() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_run private.boss_runs;
begin
  insert into private.boss_runs (code) values ('ZR-' || 1000 + floor(random() * 9000)::int)
    returning * into v_run;
  insert into private.boss_members (run_id, user_id) values (v_run.id, v_uid);
  return private.run(v_run);
end $$;

-- Into the fullest open run with somebody there. One after the other, so that two players who want a run at
-- the same time get the same one.
create function public.boss_rush_quick_join() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_id uuid;
  v_run jsonb;
begin
  perform pg_advisory_xact_lock(hashtext('boss rush'));
  for v_id in
    select run_id from private.boss_members join private.boss_runs on id = run_id
    where ended_at is null and stage = 1 group by run_id
    having max(seen_at) > now() - interval '10 seconds' order by count(*) desc
  loop
    v_run := private.enter_run(v_id);
    if v_run is not null then
      return v_run;
    end if;
  end loop;
  return public.boss_rush_create_run();
end $$;

-- Members ask every 3 seconds; it is also their sign of life.
create function public.boss_rush_reconnect(p_run_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
begin
  if v_run.ended_at is not null then
    raise exception 'This run is over.';
  end if;
  update private.boss_members set seen_at = now() where run_id = v_run.id and user_id = private.uid();
  return jsonb_build_object('run', private.run(v_run), 'members', (
    select jsonb_agg(jsonb_build_object('userId', m.user_id, 'username', p.username, 'revives', m.revives,
      'downed', m.downed, 'present', m.seen_at > now() - interval '10 seconds')
      order by m.joined_at, m.user_id)
    from private.boss_members m join public.profiles p on p.id = m.user_id where m.run_id = v_run.id
  ));
end $$;

create function public.boss_rush_leave_run(p_run_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
begin
  delete from private.boss_members where run_id = v_run.id and user_id = private.uid();
  if v_run.ended_at is null and not exists (select from private.boss_members where run_id = v_run.id) then
    update private.boss_runs set ended_at = now() where id = v_run.id;
  end if;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Playing
-- ---------------------------------------------------------------------------------------------------------

-- Every member reports a cleared stage and is paid for it once. The first report moves the run on; the later
-- ones find it there, or over.
create function public.boss_rush_complete_stage(p_run_id uuid, p_stage int) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_coins int := case when p_stage < 10 then 50 + 50 * p_stage else 0 end;
  v_xp int := case when p_stage < 10 then 25 + 25 * p_stage else 500 end;
  v_diamonds int := case when p_stage < 10 then 0 else 5 end;
  v_granted jsonb;
begin
  if (p_stage between 1 and v_run.stage) is not true then
    raise exception 'This stage is not cleared yet.';
  elsif p_stage = v_run.stage then
    if v_run.ended_at is not null then
      raise exception 'This run is over.';
    elsif now() < v_run.stage_started_at + interval '10 seconds' then
      raise exception 'This stage has only just begun.';
    end if;
    update private.boss_runs set stage = p_stage + 1, stage_started_at = now(),
      ended_at = case when p_stage = 10 then now() end where id = v_run.id returning * into v_run;
    update private.boss_members set downed = false where run_id = v_run.id and downed;
  end if;
  update private.boss_members set paid = paid || p_stage
    where run_id = v_run.id and user_id = v_me.id and p_stage <> all (paid) and v_state.run_stages < 60;
  if found then
    update private.player_state set run_stages = run_stages + 1 where user_id = v_me.id;
    perform private.pay(v_me.id, v_xp, v_coins, false);
    perform private.move_diamonds(v_me.id, v_diamonds, 'boss_rush', v_run.code, null);
    v_granted := jsonb_build_object('coins', v_coins, 'xp', v_xp, 'diamonds', v_diamonds);
  end if;
  return jsonb_build_object('run', private.run(v_run), 'granted', v_granted);
end $$;

create function public.boss_rush_report_downed(p_run_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
begin
  update private.boss_members set downed = true
    where run_id = v_run.id and user_id = private.uid() and not downed;
end $$;

-- Each revive of a player costs four times as much as the one before; whoever helps pays.
create function public.boss_rush_revive(p_run_id uuid, p_target_user_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
  v_me public.profiles := private.me();
  v_target private.boss_members;
  v_price bigint;
  v_refusal text;
begin
  select * into v_target from private.boss_members
    where run_id = v_run.id and user_id = p_target_user_id and user_id <> v_me.id;
  if not found then
    raise exception 'This player is not in your run.';
  elsif v_run.ended_at is not null then
    raise exception 'This run is over.';
  end if;
  v_price := 250::bigint << (2 * v_target.revives);
  v_refusal := case when not v_target.downed then 'not_downed'
    when v_me.coins < v_price then 'insufficient_coins' end;
  if v_refusal is null then
    update public.profiles set coins = coins - v_price where id = v_me.id;
    update private.boss_members set downed = false, revives = revives + 1
      where run_id = v_run.id and user_id = v_target.user_id;
  end if;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal);
end $$;

-- Only when nobody else is there to play on.
create function public.boss_rush_fail_run(p_run_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
begin
  if v_run.ended_at is null and not exists (
    select from private.boss_members where run_id = v_run.id and user_id <> private.uid() and not downed
      and seen_at > now() - interval '10 seconds'
  ) then
    update private.boss_runs set ended_at = now() where id = v_run.id;
  end if;
end $$;

select private.open_calls('boss_rush_list_runs', 'boss_rush_join_run', 'boss_rush_create_run',
  'boss_rush_quick_join', 'boss_rush_reconnect', 'boss_rush_leave_run', 'boss_rush_complete_stage',
  'boss_rush_report_downed', 'boss_rush_revive', 'boss_rush_fail_run');
