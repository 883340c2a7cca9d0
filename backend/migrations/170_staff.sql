-- The staff console. Every change writes its row of the log in the same transaction, and each has an id that
-- the console makes, so that a request which arrives twice changes nothing the second time.

create function private.staff_rank(p_user uuid) returns int
language sql stable set search_path = '' as $$
  select coalesce((
    select case role when 'owner' then 3 when 'super_admin' then 2 else 1 end
    from private.staff_roles where user_id = p_user
  ), 0)
$$;

-- The caller's rank, which must be high enough. The console closes itself on the word "forbidden", so a
-- single refused target or amount never says it.
create function private.staff(p_least int) returns int
language plpgsql stable set search_path = '' as $$
declare
  v_rank int := private.staff_rank(private.uid());
begin
  if v_rank < p_least then
    raise exception 'forbidden';
  end if;
  return v_rank;
end $$;

-- Begins a change: false when it was made before. The counter's lock lets one account make one change at a
-- time.
create function private.staff_change(p_action_id uuid, p_access boolean default false) returns boolean
language plpgsql set search_path = '' as $$
declare
  v_counter text := case when p_access then 'access:' else 'staff:' end || private.uid();
  -- The console opens all 120 levels in one go.
  v_max int := case when p_access then 300 else 60 end;
begin
  if not private.hit(v_counter, v_max, 60) then
    raise exception 'Too many changes. Wait a minute and try again.';
  end if;
  return not exists (select from private.staff_log where action_id = p_action_id);
end $$;

create function private.staff_wrote(
  p_action_id uuid, p_type text, p_item text, p_amount bigint default null, p_target uuid default null,
  p_previous text default null, p_new text default null, p_reason text default null
) returns void
language sql set search_path = '' as $$
  insert into private.staff_log (action_id, admin_id, admin_email, target_id, target_username, action_type,
    amount, item_id, previous_value, new_value, reason)
  select coalesce(p_action_id, gen_random_uuid()), u.id, u.email, p_target,
    (select username from public.profiles where id = p_target), p_type,
    p_amount, p_item, p_previous, p_new, p_reason
  from auth.users u where u.id = private.uid()
$$;

-- The player that a change is for, locked.
create function private.staff_target(p_user uuid) returns public.profiles
language plpgsql set search_path = '' as $$
declare
  v_player public.profiles;
begin
  select * into v_player from public.profiles where id = p_user for update;
  if not found then
    raise exception 'There is no such player.';
  end if;
  return v_player;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Roles
-- ---------------------------------------------------------------------------------------------------------

create function public.my_admin_level() returns text
language plpgsql stable security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  return coalesce((select role from private.staff_roles where user_id = v_uid), 'player');
end $$;

create function public.admin_list_staff() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.staff(2);
  return jsonb_build_object('staff', (
    select jsonb_agg(jsonb_build_object('userId', user_id, 'username', username, 'role', role)
      order by private.staff_rank(user_id) desc, username, user_id)
    from private.staff_roles join public.profiles on id = user_id
  ));
end $$;

create function public.admin_set_role(
  p_action_id uuid, p_target_user_id uuid, p_role text, p_action text, p_reason text
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_rank int := private.staff(2);
  v_new boolean := private.staff_change(p_action_id);
  v_player public.profiles := private.staff_target(p_target_user_id);
  v_before text := coalesce((select role from private.staff_roles where user_id = v_player.id), 'player');
  v_after text := case when p_action = 'assign' then p_role when p_role = v_before then 'player'
    else v_before end;
begin
  if not v_new then
    return jsonb_build_object('level', v_before);
  elsif p_role in ('super_admin', 'admin') is not true or p_action in ('assign', 'remove') is not true then
    raise exception 'This role cannot be given.';
  elsif private.staff_rank(v_player.id) >= v_rank then
    raise exception 'You can''t change this account.';
  elsif p_role = 'super_admin' and v_rank < 3 then
    raise exception 'Only the owner changes super admins.';
  elsif v_player.is_kid and p_action = 'assign' then
    raise exception 'A kid account can''t be staff.';
  end if;
  if v_after = 'player' then
    delete from private.staff_roles where user_id = v_player.id;
  else
    insert into private.staff_roles (user_id, role) values (v_player.id, v_after)
      on conflict (user_id) do update set role = excluded.role;
  end if;
  perform private.staff_wrote(p_action_id, p_action || ' role', p_role, null, v_player.id, v_before, v_after,
    p_reason);
  return jsonb_build_object('level', v_after);
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Players, their diamonds, and the log. Pages go on after the last row shown.
-- ---------------------------------------------------------------------------------------------------------

create function public.admin_list_players(p_query text, p_limit int, p_offset int) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_text text := lower(coalesce(p_query, ''));
begin
  perform private.staff(1);
  return (
    with found as (
      select p.id, p.username, coalesce(s.role, 'player') as role, p.is_kid, p.level, p.coins, p.diamonds
      from public.profiles p join auth.users u on u.id = p.id
      left join private.staff_roles s on s.user_id = p.id
      where position(v_text in lower(p.username)) > 0 or position(v_text in lower(u.email)) > 0
    ), page as (
      select * from found order by username, id
      limit least(greatest(p_limit, 1), 100) offset greatest(p_offset, 0)
    )
    select jsonb_build_object('players', coalesce(jsonb_agg(to_jsonb(page) order by username, id), '[]'),
      'total', (select count(*) from found)) from page
  );
end $$;

create function public.admin_audit_entries(
  p_limit int, p_before_created_at timestamptz, p_before_id bigint, p_target_user_id uuid
) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.staff(1);
  return (
    select coalesce(jsonb_agg(to_jsonb(l) - '{action_id,admin_id,target_id}'::text[]
      order by created_at desc, id desc), '[]')
    from (
      select * from private.staff_log
      where (p_before_id is null or (created_at, id) < (p_before_created_at, p_before_id))
        and (p_target_user_id is null or target_id = p_target_user_id)
      order by created_at desc, id desc limit least(greatest(p_limit, 1), 100)
    ) l
  );
end $$;

create function public.admin_diamond_ledger(
  p_user_id uuid, p_limit int, p_before_created_at timestamptz, p_before_id bigint
) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.staff(1);
  return (
    select coalesce(jsonb_agg(to_jsonb(l) - '{user_id,ref}'::text[] order by created_at desc, id desc), '[]')
    from (
      select * from private.diamond_ledger
      where user_id = p_user_id
        and (p_before_id is null or (created_at, id) < (p_before_created_at, p_before_id))
      order by created_at desc, id desc limit least(greatest(p_limit, 1), 100)
    ) l
  );
end $$;

create function public.admin_get_player(p_user_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_player public.profiles;
begin
  perform private.staff(1);
  select * into v_player from public.profiles where id = p_user_id;
  if not found then
    raise exception 'There is no such player.';
  end if;
  return jsonb_build_object('profile', v_player,
    'email', (select email from auth.users where id = p_user_id),
    'ledger', public.admin_diamond_ledger(p_user_id, 20, null, null),
    'actions', public.admin_audit_entries(60, null, null, p_user_id));
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Grants
-- ---------------------------------------------------------------------------------------------------------

-- The largest amount of one grant.
create function private.grant_limit(p_kind text, p_rank int) returns bigint
language sql immutable set search_path = '' as $$
  select case when p_kind = 'stars' then 360
    when p_rank = 3 then 100000
    when p_kind = 'diamonds' then case p_rank when 2 then 10000 else 1000 end
    else case p_rank when 2 then 100000 else 20000 end end
$$;

-- Adds to a balance or sets it; it ends at 0 or more. XP rises through the levels, and a level never falls.
create function private.grant_amount(
  p_player public.profiles, p_kind text, p_amount bigint, p_mode text, p_limit bigint, p_reason text,
  out previous text, out next text
)
language plpgsql set search_path = '' as $$
declare
  v_old bigint := case p_kind when 'diamonds' then p_player.diamonds when 'coins' then p_player.coins
    when 'xp' then p_player.xp else coalesce((p_player.campaign_stars ->> 'admin_bonus')::int, 0) end;
  v_new bigint;
begin
  if (p_amount between -p_limit and p_limit) is not true then
    raise exception 'Your limit for one change is %.', p_limit;
  end if;
  v_new := greatest(case p_mode when 'set' then p_amount else v_old + p_amount end, 0);
  if p_kind = 'stars' then
    v_new := least(v_new, 360);
  end if;
  if abs(v_new - v_old) > p_limit then
    raise exception 'Your limit for one change is %.', p_limit;
  end if;
  previous := v_old;
  next := v_new;
  if v_new = v_old then
    null; -- a row that stays equal is not written
  elsif p_kind = 'diamonds' then
    perform private.move_diamonds(p_player.id, v_new - v_old, 'staff', p_reason, null);
  elsif p_kind = 'coins' then
    update public.profiles set coins = v_new where id = p_player.id;
  elsif p_kind = 'stars' then
    update public.profiles set campaign_stars = campaign_stars || jsonb_build_object('admin_bonus', v_new)
      where id = p_player.id;
  elsif v_new < v_old then
    update public.profiles set xp = v_new where id = p_player.id;
  else
    perform private.pay(p_player.id, v_new - v_old, 0, false);
  end if;
  if p_kind = 'xp' then
    previous := format('L%s %s XP', p_player.level, p_player.xp);
    next := (select format('L%s %s XP', level, xp) from public.profiles where id = p_player.id);
  end if;
end $$;

create function private.grant_item(
  p_player public.profiles, p_kind text, p_item text, out previous text, out next text
)
language plpgsql set search_path = '' as $$
declare
  v_category text := case p_kind when 'glasses' then 'glasses' else p_kind || 's' end;
begin
  if not exists (select from private.catalog where kind = v_category and id = p_item) then
    raise exception 'There is no such item.';
  end if;
  previous := case when private.own(p_player.id, v_category, p_item) then 'not owned' else 'owned' end;
  next := 'owned';
end $$;

-- Opens a world or a campaign level ahead of the player's progress, or takes that back.
create function private.grant_access(
  p_player public.profiles, p_kind text, p_item text, p_open boolean, out previous text, out next text
)
language plpgsql set search_path = '' as $$
declare
  v_opened text[] := case p_kind when 'world' then p_player.unlocked_worlds
    else p_player.campaign_unlocks end;
  v_catalog text := case p_kind when 'world' then 'worlds' else 'levels' end;
begin
  if not exists (select from private.catalog where kind = v_catalog and id = p_item) then
    raise exception 'There is no such map.';
  end if;
  previous := case when p_item = any (v_opened) then 'unlocked' else 'locked' end;
  next := case when p_open then 'unlocked' else 'locked' end;
  if next = previous then
    return;
  end if;
  v_opened := case when p_open then v_opened || p_item else array_remove(v_opened, p_item) end;
  if p_kind = 'world' then
    update public.profiles set unlocked_worlds = v_opened where id = p_player.id;
  else
    update public.profiles set campaign_unlocks = v_opened where id = p_player.id;
  end if;
end $$;

create function public.admin_grant(
  p_action_id uuid, p_target_user_id uuid, p_kind text, p_amount bigint, p_mode text, p_item_id text,
  p_action text, p_reason text
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_rank int := private.staff(1);
  v_access boolean := p_kind in ('world', 'campaign');
  v_player public.profiles;
  v_verb text := case when not v_access then case p_mode when 'set' then 'set' else 'grant' end
    when p_action = 'lock' then 'lock' else 'unlock' end;
  v_previous text;
  v_next text;
begin
  if not private.staff_change(p_action_id, v_access) then
    return '{"ok": true, "duplicate": true}';
  end if;
  v_player := private.staff_target(p_target_user_id);
  if v_rank < 3 and v_player.id <> private.uid() and private.staff_rank(v_player.id) >= v_rank then
    raise exception 'You can''t change this account.';
  end if;
  if v_access then
    select * into v_previous, v_next
      from private.grant_access(v_player, p_kind, p_item_id, v_verb = 'unlock');
  elsif p_kind in ('hat', 'shirt', 'glasses') then
    select * into v_previous, v_next from private.grant_item(v_player, p_kind, p_item_id);
  elsif p_kind in ('diamonds', 'coins', 'xp', 'stars') then
    select * into v_previous, v_next from private.grant_amount(v_player, p_kind, p_amount, p_mode,
      private.grant_limit(p_kind, v_rank), p_reason);
  else
    raise exception 'This cannot be granted.';
  end if;
  perform private.staff_wrote(p_action_id, v_verb || ' ' || p_kind, p_item_id, p_amount, v_player.id,
    v_previous, v_next, p_reason);
  return jsonb_build_object('ok', true, 'previous', v_previous, 'next', v_next);
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Sales and sets
-- ---------------------------------------------------------------------------------------------------------

create function public.admin_list_sales() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.staff(2);
  return public.get_shop_sales();
end $$;

create function public.admin_create_sale(
  p_action_id uuid, p_set_id text, p_category text, p_item_id text, p_pct int, p_starts timestamptz,
  p_ends timestamptz, p_featured boolean
) returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  perform private.staff(2);
  if private.staff_change(p_action_id) then
    if (p_pct between 5 and 90) is not true then
      raise exception 'The discount is 5 to 90 percent.';
    elsif (p_ends > greatest(p_starts, now())) is not true or p_starts is null then
      raise exception 'The sale must end after its start and after now.';
    elsif num_nonnulls(p_set_id, p_item_id) <> 1 or not exists (
      select from private.shop_sets where id = p_set_id union all
      select from private.catalog where kind = p_category and id = p_item_id and price > 0
        and kind in ('hats', 'shirts', 'glasses')
    ) then
      raise exception 'Choose a set, or an item with a price.';
    end if;
    insert into private.shop_sales (set_id, category, item_id, pct, featured, starts_at, ends_at)
      values (p_set_id, case when p_set_id is null then p_category end, p_item_id, p_pct,
        coalesce(p_featured, false), p_starts, p_ends);
    perform private.staff_wrote(p_action_id, 'create sale', coalesce(p_set_id, p_item_id), p_pct);
  end if;
  return '{"ok": true}';
end $$;

-- A sale that has not begun leaves no trace in the list; an ended one stays as it was.
create function public.admin_end_sale(p_action_id uuid, p_sale_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_sale private.shop_sales;
begin
  perform private.staff(2);
  if private.staff_change(p_action_id) then
    select * into v_sale from private.shop_sales where id = p_sale_id for update;
    if not found then
      raise exception 'There is no such sale.';
    elsif v_sale.starts_at > now() then
      delete from private.shop_sales where id = p_sale_id;
    elsif v_sale.ends_at > now() then
      update private.shop_sales set ends_at = now() where id = p_sale_id;
    end if;
    perform private.staff_wrote(p_action_id, 'end sale', coalesce(v_sale.set_id, v_sale.item_id), v_sale.pct);
  end if;
  return '{"ok": true}';
end $$;

-- The id is made of the pieces, so that the same set is not listed twice.
create function public.admin_save_set(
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
    end if;
    insert into private.shop_sets (id, collection, hat, glasses, shirt)
      values (v_id, p_collection, p_hat, p_glasses, p_shirt) on conflict do nothing;
    perform private.staff_wrote(p_action_id, 'save set', v_id);
  end if;
  return '{"ok": true}';
end $$;

create function public.admin_delete_set(p_action_id uuid, p_set_id text) returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  perform private.staff(2);
  if private.staff_change(p_action_id) then
    delete from private.shop_sets where id = p_set_id and not builtin;
    if not found then
      raise exception 'Only sets made here can be removed.';
    end if;
    perform private.staff_wrote(p_action_id, 'delete set', p_set_id);
  end if;
  return '{"ok": true}';
end $$;

select private.open_calls('my_admin_level', 'admin_list_staff', 'admin_set_role', 'admin_list_players',
  'admin_audit_entries', 'admin_diamond_ledger', 'admin_get_player', 'admin_grant', 'admin_list_sales',
  'admin_create_sale', 'admin_end_sale', 'admin_save_set', 'admin_delete_set');
