-- The answer to a claim may be lost. So each also tells in `paid` what the caller has got for that stage, now or before.
-- `granted` stays for older pages: what this call has paid.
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
  v_reward jsonb;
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
  v_coins := case when p_stage < 10 then 50 + 50 * p_stage else 0 end;
  v_xp := case when p_stage < 10 then 25 + 25 * p_stage else 500 end;
  v_diamonds := case when p_stage < 10 then 0 else 5 end;
  v_reward := jsonb_build_object('coins', v_coins, 'xp', v_xp, 'diamonds', v_diamonds);
  select paid into v_paid from private.boss_members where run_id = v_run.id and user_id = v_me.id;
  v_counted := greatest(p_stage - coalesce((select max(s) from unnest(v_paid) s), 0), 0);
  if p_stage <> all (v_paid) and v_state.run_stages + v_counted <= 60 then
    update private.boss_members set paid = paid || p_stage where run_id = v_run.id and user_id = v_me.id;
    update private.player_state set run_stages = run_stages + v_counted where user_id = v_me.id;
    perform private.pay(v_me.id, v_xp, v_coins, false);
    perform private.move_diamonds(v_me.id, v_diamonds, 'boss_rush', v_run.code, null);
    v_granted := v_reward;
  end if;
  return jsonb_build_object('run', private.run(v_run), 'granted', v_granted,
    'paid', case when v_granted is not null or p_stage = any (v_paid) then v_reward end);
end $$;

select private.open_calls('boss_rush_complete_stage');
