-- Nobody pays more for a revive than its button said. A call that arrives late finds a mate who was revived meanwhile
-- and has fallen again, which costs four times as much.

drop function public.boss_rush_revive(uuid, uuid);

-- Each revive of a player costs four times as much as the one before; whoever helps pays. Older clients name no price.
create function public.boss_rush_revive(p_run_id uuid, p_target_user_id uuid, p_price bigint default null)
returns jsonb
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
    when v_price > p_price then 'price_changed'
    when v_me.coins < v_price then 'insufficient_coins' end;
  if v_refusal is null then
    update public.profiles set coins = coins - v_price where id = v_me.id;
    update private.boss_members set downed = false, revives = revives + 1
      where run_id = v_run.id and user_id = v_target.user_id;
  end if;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal);
end $$;

select private.open_calls('boss_rush_revive');
