-- News of a fall can be out of date when it arrives: a mate has cleared the stage, or bought the player back.

drop function public.boss_rush_report_downed(uuid);

-- Nobody goes down in the next stage for a fall in the last one. Older clients name no stage.
create function public.boss_rush_report_downed(p_run_id uuid, p_stage int default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
begin
  update private.boss_members set downed = true
    where run_id = v_run.id and user_id = private.uid() and not downed
      and v_run.stage = coalesce(p_stage, v_run.stage);
end $$;

-- Only when nobody is left standing: neither the caller nor a mate who is there to play on.
create or replace function public.boss_rush_fail_run(p_run_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_run private.boss_runs := private.my_run(p_run_id);
begin
  if v_run.ended_at is null and not exists (
    select from private.boss_members where run_id = v_run.id and not downed
      and (user_id = private.uid() or seen_at > now() - interval '10 seconds')
  ) then
    update private.boss_runs set ended_at = now() where id = v_run.id;
  end if;
end $$;

select private.open_calls('boss_rush_report_downed', 'boss_rush_fail_run');
