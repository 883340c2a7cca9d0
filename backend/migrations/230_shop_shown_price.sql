-- Nobody pays more than the shop showed. A shop that stood open over the end of a sale, or slept through it, still
-- shows the sale's prices, and so a purchase names what it was offered for.

drop function private.purchase(public.profiles, text[], text[], text);
drop function public.buy_shop_item(text, text);
drop function public.buy_shop_set(text);

-- Buys those of the items that the player, whose row is locked, does not own yet, for no more than the given coins
-- and diamonds; null sets no limit. Answers null, or why not: then nothing has changed.
create function private.purchase(p_me public.profiles, p_categories text[], p_items text[], p_note text,
  p_coins bigint, p_diamonds bigint) returns text
language plpgsql set search_path = '' as $$
declare
  v_coins bigint;
  v_diamonds bigint;
begin
  select coalesce(sum(c.price) filter (where c.currency = 'coins'), 0),
    coalesce(sum(c.price) filter (where c.currency = 'diamonds'), 0) into v_coins, v_diamonds
    from unnest(p_categories, p_items) i(category, id), lateral private.price_of(i.category, i.id) c
    where not private.owns(p_me, i.category, i.id);
  if v_coins > p_coins or v_diamonds > p_diamonds then
    return 'The price has changed.';
  elsif v_coins > p_me.coins then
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

-- `p_price` is in the item's own currency. Older clients name none.
create function public.buy_shop_item(p_category text, p_item_id text, p_price bigint default null) returns jsonb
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
    v_refusal := private.purchase(v_me, array[p_category], array[p_item_id], p_item_id, p_price, p_price);
  end if;
  select * into v_me from public.profiles where id = v_me.id;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal,
    'already_owned', coalesce(v_owned, false), 'new_balance', v_me.diamonds, 'coins', v_me.coins,
    'owned_characters', v_me.owned_characters,
    'owned_hats', v_me.owned_hats, 'owned_shirts', v_me.owned_shirts, 'owned_glasses', v_me.owned_glasses);
end $$;

-- Sets are sold only while a sale of them runs, and as long after it as `private.price_of` grants its price. Older
-- clients name no price.
create function public.buy_shop_set(p_set_id text, p_coins bigint default null, p_diamonds bigint default null)
returns jsonb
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
      array[v_set.hat, v_set.glasses, v_set.shirt], v_set.id, p_coins, p_diamonds);
  else
    v_refusal := 'This sale is over.';
  end if;
  select * into v_me from public.profiles where id = v_me.id;
  return jsonb_build_object('ok', v_refusal is null, 'reason', v_refusal, 'diamonds', v_me.diamonds,
    'coins', v_me.coins, 'owned_hats', v_me.owned_hats, 'owned_glasses', v_me.owned_glasses,
    'owned_shirts', v_me.owned_shirts);
end $$;

select private.open_calls('buy_shop_item', 'buy_shop_set');
