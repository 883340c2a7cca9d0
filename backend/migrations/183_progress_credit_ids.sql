-- A device sends a credit again until it hears the answer, so each carries an id and is granted once.

create table private.credits (
  user_id uuid not null references auth.users on delete cascade,
  request_id uuid not null,
  xp bigint not null, -- as granted
  coins bigint not null,
  created_at timestamptz not null default now(),
  primary key (user_id, request_id)
);
create index on private.credits (user_id, created_at desc);
revoke all on private.credits from public, anon, authenticated;

drop function public.credit_my_progress(bigint, bigint);

-- Credits play up to the day's limit. Negative coins are a purchase: charged whole or refused. A repeat answers
-- what the first call granted, with the balances of now; a refusal leaves no trace.
create function public.credit_my_progress(p_xp bigint, p_coins bigint, p_request_id uuid default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  -- Far above a day's limit, and small enough to be added up.
  v_xp bigint := least(coalesce(p_xp, 0), 1000000);
  v_coins bigint := least(coalesce(p_coins, 0), 1000000);
  v_first private.credits;
  v_reply jsonb;
begin
  select * into v_first from private.credits where user_id = v_me.id and request_id = p_request_id;
  if found then
    return jsonb_build_object('level', v_me.level, 'xp', v_me.xp, 'coins', v_me.coins,
      'grantedXp', v_first.xp, 'grantedCoins', v_first.coins);
  end if;
  if v_coins < 0 then
    if v_me.coins + v_coins < 0 then
      raise exception 'Not enough coins.';
    end if;
    update public.profiles set coins = coins + v_coins where id = v_me.id;
    v_reply := private.pay(v_me.id, v_xp, 0, true) || jsonb_build_object('grantedCoins', v_coins);
  else
    v_reply := private.pay(v_me.id, v_xp, v_coins, true);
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
