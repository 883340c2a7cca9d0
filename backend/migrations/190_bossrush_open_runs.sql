-- An account is in few runs at a time. A new one is never refused for the old ones, which closed tabs leave behind:
-- it takes the place of the one that the account has been away from longest. And whoever is paid for a stage has
-- used up those before it too: they count for the day at once, and may still be claimed later.

create index on private.boss_members (user_id);

-- For a caller who has just entered a run, which is locked. The others are not: two players who come from each other's
-- runs would wait for one another.
create function private.leave_old_runs(p_run uuid) returns void
language plpgsql set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_left uuid[];
begin
  with gone as (
    delete from private.boss_members where user_id = v_uid and run_id in (
      select id from (
        select r.id, r.ended_at, row_number() over (partition by r.ended_at is null order by m.seen_at desc) as n
        from private.boss_members m join private.boss_runs r on r.id = m.run_id
        where m.user_id = v_uid and r.id <> p_run
      ) l where n > case when ended_at is null then 2 else 20 end -- of an ended run stages may still be claimed
    ) returning run_id
  )
  select array_agg(run_id) into v_left from gone;
  -- A run that somebody holds at this moment stays; the list ends it later.
  v_left := array(select id from private.boss_runs where id = any (v_left) for update skip locked);
  delete from private.boss_runs r where id = any (v_left)
    and not exists (select from private.boss_members where run_id = r.id);
end $$;

-- Seats the caller and answers the run; null when it takes nobody new. Members may always come back.
create or replace function private.enter_run(p_run uuid) returns jsonb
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
  perform private.me(); -- locked, so that runs entered at the same time count each other
  insert into private.boss_members (run_id, user_id) values (p_run, v_uid)
    on conflict (run_id, user_id) do update set seen_at = now();
  perform private.leave_old_runs(p_run);
  return private.run(v_run);
end $$;

create or replace function public.boss_rush_create_run() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_run uuid;
begin
  insert into private.boss_runs (code) values ('ZR-' || 1000 + floor(random() * 9000)::int)
    returning id into v_run;
  return private.enter_run(v_run);
end $$;

-- A run goes with the last who leaves it: nobody could claim anything of it.
create or replace function public.boss_rush_leave_run(p_run_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
begin
  delete from private.boss_members where run_id = v_run.id and user_id = private.uid();
  delete from private.boss_runs r where id = v_run.id
    and not exists (select from private.boss_members where run_id = r.id);
end $$;

-- Every member reports a cleared stage and is paid for it once. The first report moves the run on; the later
-- ones find it there, or over.
create or replace function public.boss_rush_complete_stage(p_run_id uuid, p_stage int) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_paid int[];
  v_counted int; -- how many stages the claim adds to the 60 of a day
  v_coins int;
  v_xp int;
  v_diamonds int;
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
  select paid into v_paid from private.boss_members where run_id = v_run.id and user_id = v_me.id;
  v_counted := greatest(p_stage - coalesce((select max(s) from unnest(v_paid) s), 0), 0);
  if p_stage <> all (v_paid) and v_state.run_stages + v_counted <= 60 then
    v_coins := case when p_stage < 10 then 50 + 50 * p_stage else 0 end;
    v_xp := case when p_stage < 10 then 25 + 25 * p_stage else 500 end;
    v_diamonds := case when p_stage < 10 then 0 else 5 end;
    update private.boss_members set paid = paid || p_stage where run_id = v_run.id and user_id = v_me.id;
    update private.player_state set run_stages = run_stages + v_counted where user_id = v_me.id;
    perform private.pay(v_me.id, v_xp, v_coins, false);
    perform private.move_diamonds(v_me.id, v_diamonds, 'boss_rush', v_run.code, null);
    v_granted := jsonb_build_object('coins', v_coins, 'xp', v_xp, 'diamonds', v_diamonds);
  end if;
  return jsonb_build_object('run', private.run(v_run), 'granted', v_granted);
end $$;

select private.open_calls('boss_rush_create_run', 'boss_rush_leave_run', 'boss_rush_complete_stage');
