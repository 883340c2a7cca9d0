-- The price of a level that does not exist is never worked out: it can be too large for a number.

create or replace function public.upgrade_my_dash(p_level int) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_level int := coalesce((v_me.powerup_levels ->> 'DASH')::int, 0);
  v_price int := case when p_level between v_level + 1 and 5 then 20 * p_level else 0 end;
  v_code text := case
    when private.stars(v_me.campaign_stars) < 150 then 'locked'
    when p_level is null or p_level not between 1 and least(v_level + 1, 5) then 'failed'
    when v_me.diamonds < v_price then 'insufficient_diamonds'
    else 'upgraded'
  end;
begin
  if v_code <> 'upgraded' then
    v_price := 0;
  elsif v_price > 0 then
    v_level := p_level;
    v_me.diamonds := private.move_diamonds(v_me.id, -v_price, 'upgrade', 'DASH level ' || v_level, null);
    update public.profiles set powerup_levels = powerup_levels || jsonb_build_object('DASH', v_level)
      where id = v_me.id;
  end if;
  return jsonb_build_object('ok', v_code = 'upgraded', 'code', v_code, 'level', v_level,
    'diamonds', v_me.diamonds, 'charged', v_price);
end $$;

select private.open_calls('upgrade_my_dash');
