-- Whoever closed a run's page finds back: the list offers members their open runs, and pays them for those that have
-- ended without them.

-- The last stage in which they were there.
alter table private.boss_members add column seen_stage int not null default 1;

-- Members ask every 3 seconds; it is also their sign of life.
create or replace function public.boss_rush_reconnect(p_run_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
begin
  if v_run.ended_at is not null then
    raise exception 'This run is over.';
  end if;
  update private.boss_members set seen_at = now(), seen_stage = v_run.stage
    where run_id = v_run.id and user_id = private.uid();
  return jsonb_build_object('run', private.run(v_run), 'members', (
    select jsonb_agg(jsonb_build_object('userId', m.user_id, 'username', p.username, 'revives', m.revives,
      'downed', m.downed, 'present', m.seen_at > now() - interval '10 seconds')
      order by m.joined_at, m.user_id)
    from private.boss_members m join public.profiles p on p.id = m.user_id where m.run_id = v_run.id
  ));
end $$;

-- Pays the caller for the cleared stages of an ended run that they were there for and never claimed, and answers that
-- run. One at a time, for runs are locked before profiles; the list is soon asked for again.
create function private.collect_missed_stages() returns uuid
language plpgsql set search_path = '' as $$
declare
  v_run uuid;
  v_stages int[];
begin
  select r.id, stages into v_run, v_stages
    from private.boss_members m join private.boss_runs r on r.id = m.run_id
    cross join lateral (select array(select generate_series(1, least(m.seen_stage, r.stage - 1))) as stages) s
    where m.user_id = private.uid() and r.ended_at is not null and not m.paid @> stages
    order by r.ended_at limit 1 for update of r skip locked;
  return (
    select case when bool_or(public.boss_rush_complete_stage(v_run, stage) ->> 'granted' is not null) then v_run end
    from unnest(v_stages) stage
  );
end $$;

-- Ends runs that everybody has left without a word, and lists those with somebody in them after the caller's own. An
-- ended run is among them once: when it has just paid.
create or replace function public.boss_rush_list_runs() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_paid uuid := private.collect_missed_stages();
begin
  update private.boss_runs set ended_at = now() where id in (
    select id from private.boss_runs r where ended_at is null and not exists (
      select from private.boss_members where run_id = r.id and seen_at > now() - interval '10 minutes'
    ) for update skip locked
  );
  delete from private.boss_runs where id in (
    select id from private.boss_runs where ended_at < now() - interval '1 day' for update skip locked
  );
  return (
    select coalesce(jsonb_agg(run order by mine desc, stage_started_at desc), '[]') from (
      select private.run(r) || jsonb_build_object('mine', mine) as run, mine, stage_started_at
      from private.boss_runs r cross join lateral (
        select bool_or(user_id = v_uid) as mine, max(seen_at) as seen_at
        from private.boss_members where run_id = r.id
      ) m
      where r.id = v_paid or (ended_at is null and (mine or seen_at > now() - interval '1 minute'))
      order by mine desc, stage_started_at desc limit 50
    ) l
  );
end $$;

select private.open_calls('boss_rush_reconnect', 'boss_rush_list_runs');
