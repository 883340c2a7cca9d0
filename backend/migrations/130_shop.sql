-- The shop: purchases, sales, upgrades and the diamond exchange.

create function public.get_shop_sales() returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'now', now(),
    'sets', (select coalesce(jsonb_agg(to_jsonb(t) order by id), '[]') from private.shop_sets t),
    'sales', (
      select coalesce(jsonb_agg(to_jsonb(s) - 'created_at' order by created_at desc, id), '[]')
      from private.shop_sales s where ends_at > now() - interval '30 days'
    )
  )
$$;

-- ---------------------------------------------------------------------------------------------------------
-- Items and sets
-- ---------------------------------------------------------------------------------------------------------

create function private.owns(p public.profiles, p_category text, p_item text) returns boolean
language sql immutable set search_path = '' as $$
  select p_item = any (case p_category
    when 'characters' then p.owned_characters
    when 'colors' then p.owned_colors
    when 'hats' then p.owned_hats
    when 'shirts' then p.owned_shirts
    when 'glasses' then p.owned_glasses
  end)
$$;

-- Buys those of the items that the player, whose row is locked, does not own yet. Answers null, or why not:
-- then nothing has changed.
create function private.purchase(p_me public.profiles, p_categories text[], p_items text[], p_note text)
returns text
language plpgsql set search_path = '' as $$
declare
  v_coins bigint;
  v_diamonds bigint;
begin
  select coalesce(sum(c.price) filter (where c.currency = 'coins'), 0),
    coalesce(sum(c.price) filter (where c.currency = 'diamonds'), 0) into v_coins, v_diamonds
    from unnest(p_categories, p_items) i(category, id), lateral private.price_of(i.category, i.id) c
    where not private.owns(p_me, i.category, i.id);
  if v_coins > p_me.coins then
    return 'Not enough coins.';
  elsif v_diamonds > p_me.diamonds then
    return 'Not enough Diamonds.';
  end if;
  if v_coins > 0 then
    update public.profiles set coins = coins - v_coins where id = p_me.id;
  end if;
  perform private.move_diamonds(p_me.id, -v_diamonds, 'purchase', p_note, null);
  perform private.own(p_me.id, i.category, i.id) from unnest(p_categories, p_items) i(category, id);
  return null;
end $$;

create function public.buy_shop_item(p_category text, p_item_id text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_owned boolean := (
    select price = 0 or private.owns(v_me, kind, id) from private.catalog
    where kind = p_category and id = p_item_id and currency <> 'level'
      and kind in ('characters', 'colors', 'hats', 'shirts', 'glasses')
  );
  v_refusal text;
begin
  if v_owned is null then
    v_refusal := 'This item is not for sale.';
  elsif not v_owned then
    v_refusal := private.purchase(v_me, array[p_category], array[p_item_id], p_item_id);
  end if;
  select * into v_me from public.profiles where id = v_me.id;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal,
    'already_owned', coalesce(v_owned, false), 'new_balance', v_me.diamonds, 'coins', v_me.coins,
    'owned_characters', v_me.owned_characters,
    'owned_hats', v_me.owned_hats, 'owned_shirts', v_me.owned_shirts, 'owned_glasses', v_me.owned_glasses);
end $$;

-- Sets are sold only while a sale of them runs, and as long after it as `private.price_of` grants its price.
create function public.buy_shop_set(p_set_id text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_set private.shop_sets;
  v_refusal text;
begin
  select * into v_set from private.shop_sets where id = p_set_id and exists (
    select from private.shop_sales
    where set_id = p_set_id and now() >= starts_at and now() < ends_at + interval '120 seconds'
  );
  if found then
    v_refusal := private.purchase(v_me, array['hats', 'glasses', 'shirts'],
      array[v_set.hat, v_set.glasses, v_set.shirt], v_set.id);
  else
    v_refusal := 'This sale is over.';
  end if;
  select * into v_me from public.profiles where id = v_me.id;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal, 'diamonds', v_me.diamonds,
    'coins', v_me.coins, 'owned_hats', v_me.owned_hats, 'owned_glasses', v_me.owned_glasses,
    'owned_shirts', v_me.owned_shirts);
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Upgrades: five levels each, open from 150 campaign stars
-- ---------------------------------------------------------------------------------------------------------

create function public.upgrade_my_powerup(p_kind text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_level int := coalesce((v_me.powerup_levels ->> p_kind)::int, 0);
  v_price int := 500 * (v_level + 1) + 2000;
  v_refusal text := case
    when p_kind is null or p_kind not in ('SPEED', 'SHIELD', 'MAGNET', 'FREEZE', 'TERRITORY', 'LUCKY')
      then 'This Power-Up cannot be upgraded.'
    when private.stars(v_me.campaign_stars) < 150 then 'You need 150 campaign stars.'
    when v_level >= 5 then 'This Power-Up has reached its highest level.'
    when v_me.coins < v_price then 'Not enough coins.'
  end;
begin
  if v_refusal is null then
    v_level := v_level + 1;
    update public.profiles set coins = coins - v_price,
      powerup_levels = powerup_levels || jsonb_build_object(p_kind, v_level)
      where id = v_me.id returning * into v_me;
  end if;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal, 'level', v_level,
    'coins', v_me.coins, 'levels', v_me.powerup_levels);
end $$;

-- The client names the level it wants, so a repeated call buys it once.
create function public.upgrade_my_dash(p_level int) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_level int := coalesce((v_me.powerup_levels ->> 'DASH')::int, 0);
  v_price int := case when p_level <= v_level then 0 else 20 * p_level end;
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

-- ---------------------------------------------------------------------------------------------------------
-- Diamonds for coins. The request's id stands in the ledger, so that a repeat answers and charges nothing; a
-- refusal leaves no trace, since the client keeps the id for its next try.
-- ---------------------------------------------------------------------------------------------------------

create function public.exchange_my_diamonds(p_bundles int, p_request_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_spent bigint := (
    select -amount from private.diamond_ledger
    where user_id = v_me.id and ref = p_request_id and entry_type = 'exchange'
  );
  v_refusal text;
begin
  if v_spent is null then
    v_spent := 100 * least(greatest(p_bundles, 1), 10);
    if v_me.diamonds < v_spent then
      v_refusal := 'Not enough Diamonds.';
      v_spent := 0;
    else
      perform private.move_diamonds(v_me.id, -v_spent, 'exchange', 50 * v_spent || ' coins', p_request_id);
      perform private.pay(v_me.id, 0, 50 * v_spent, false);
      select * into v_me from public.profiles where id = v_me.id;
    end if;
  end if;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal, 'diamonds', v_me.diamonds,
    'coins', v_me.coins, 'spent', v_spent, 'granted', 50 * v_spent);
end $$;

select private.open_calls('get_shop_sales', 'buy_shop_item', 'buy_shop_set', 'upgrade_my_powerup',
  'upgrade_my_dash', 'exchange_my_diamonds');
