-- A guest may have spent more than was earned: the coins of a new player and those of level-ups, which every account
-- has of its own. The account that takes the guest's purchases over pays that much, or what it has.

drop function public.credit_my_progress(bigint, bigint, uuid);

-- Credits play up to the day's limit. Negative coins are a charge, taken after the level-ups: whole or refused, or
-- as far as the coins go where `p_in_full` is false. A repeat answers what the first call granted, with the
-- balances of now; a refusal leaves no trace.
create function public.credit_my_progress(
  p_xp bigint, p_coins bigint, p_request_id uuid default null, p_in_full boolean default true
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  -- Far above a day's limit, and small enough to be added up.
  v_xp bigint := least(coalesce(p_xp, 0), 1000000);
  v_coins bigint := least(coalesce(p_coins, 0), 1000000);
  v_held bigint;
  v_first private.credits;
  v_reply jsonb;
begin
  select * into v_first from private.credits where user_id = v_me.id and request_id = p_request_id;
  if found then
    return jsonb_build_object('level', v_me.level, 'xp', v_me.xp, 'coins', v_me.coins,
      'grantedXp', v_first.xp, 'grantedCoins', v_first.coins);
  end if;
  v_reply := private.pay(v_me.id, v_xp, v_coins, true);
  if v_coins < 0 then
    v_held := (v_reply ->> 'coins')::bigint;
    if v_held + v_coins < 0 then
      if p_in_full then
        raise exception 'Not enough coins.';
      end if;
      v_coins := -v_held;
    end if;
    update public.profiles set coins = coins + v_coins where id = v_me.id and v_coins < 0;
    v_reply := v_reply || jsonb_build_object('coins', v_held + v_coins, 'grantedCoins', v_coins);
  end if;
  if p_request_id is not null then
    insert into private.credits (user_id, request_id, xp, coins)
      values (v_me.id, p_request_id, (v_reply ->> 'grantedXp')::bigint, (v_reply ->> 'grantedCoins')::bigint);
    -- A device gives up after a week, and nobody plays a thousand matches meanwhile.
    delete from private.credits where user_id = v_me.id and request_id in (
      select request_id from private.credits where user_id = v_me.id order by created_at desc offset 1000
    );
  end if;
  return v_reply;
end $$;

select private.open_calls('credit_my_progress');
