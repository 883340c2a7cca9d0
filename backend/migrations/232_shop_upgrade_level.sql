-- A press on an upgrade buys one level, also when its call stalls and the player presses again.

drop function public.upgrade_my_powerup(text);

-- The client names the level it wants, so a repeated call buys it once. Older clients name none, and get the next one.
create function public.upgrade_my_powerup(p_kind text, p_level int default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_level int := coalesce((v_me.powerup_levels ->> p_kind)::int, 0);
  v_price int := 500 * (v_level + 1) + 2000;
  v_refusal text := case
    when p_kind is null or p_kind not in ('SPEED', 'SHIELD', 'MAGNET', 'FREEZE', 'TERRITORY', 'LUCKY')
      then 'This Power-Up cannot be upgraded.'
    when private.stars(v_me.campaign_stars) < 150 then 'You need 150 campaign stars.'
    when p_level between 1 and v_level then null
    when v_level >= 5 then 'This Power-Up has reached its highest level.'
    when p_level <> v_level + 1 then 'This level is not for sale yet.'
    when v_me.coins < v_price then 'Not enough coins.'
  end;
begin
  if v_refusal is null and (p_level is null or p_level > v_level) then
    v_level := v_level + 1;
    update public.profiles set coins = coins - v_price,
      powerup_levels = powerup_levels || jsonb_build_object(p_kind, v_level)
      where id = v_me.id returning * into v_me;
  end if;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal, 'level', v_level,
    'coins', v_me.coins, 'levels', v_me.powerup_levels);
end $$;

select private.open_calls('upgrade_my_powerup');
