-- A set can't be deleted while shops may show a sale of it: the pieces would cost the full price.

create or replace function public.admin_delete_set(p_action_id uuid, p_set_id text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_ends timestamptz;
begin
  perform private.staff(2);
  if private.staff_change(p_action_id) then
    -- Locked first, so that a sale that is being created counts too.
    perform from private.shop_sets where id = p_set_id and not builtin for update;
    if not found then
      raise exception 'Only sets made here can be removed.';
    end if;
    select max(ends_at) into v_ends from private.shop_sales where set_id = p_set_id;
    if v_ends > now() then
      raise exception 'A sale of this set runs or is planned. End it first.';
    elsif v_ends > now() - interval '120 seconds' then -- as long as `private.price_of` grants its price
      raise exception 'A sale of this set has just ended, and some shops still show it. Wait two minutes.';
    end if;
    delete from private.shop_sets where id = p_set_id;
    perform private.staff_wrote(p_action_id, 'delete set', p_set_id);
  end if;
  return '{"ok": true}';
end $$;

-- The id names the pieces, so that no set is listed twice. Built-in sets have ids of their own.
create or replace function public.admin_save_set(
  p_action_id uuid, p_collection text, p_hat text, p_glasses text, p_shirt text
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_id text := concat_ws('+', 'set', p_hat, p_glasses, p_shirt);
begin
  perform private.staff(2);
  if private.staff_change(p_action_id) then
    if (
      select count(*) from private.catalog
      where (kind, id) in (('hats', p_hat), ('glasses', p_glasses), ('shirts', p_shirt))
        and price > 0 and starts_with(id, p_collection || '-')
    ) < 3 then
      raise exception 'Choose a hat, glasses and a shirt of one collection.';
    elsif exists (select from private.shop_sets
      where builtin and hat = p_hat and glasses = p_glasses and shirt = p_shirt) then
      raise exception 'This set is built in.';
    end if;
    insert into private.shop_sets (id, collection, hat, glasses, shirt)
      values (v_id, p_collection, p_hat, p_glasses, p_shirt) on conflict do nothing;
    perform private.staff_wrote(p_action_id, 'save set', v_id);
  end if;
  return '{"ok": true}';
end $$;

select private.open_calls('admin_delete_set', 'admin_save_set');
