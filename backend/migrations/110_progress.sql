-- Profile and progress: what play earns, what the device's save holds, and the end of an account.

-- Credits play up to the day's limit. Negative coins are a purchase: charged whole or refused.
create function public.credit_my_progress(p_xp bigint, p_coins bigint) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
begin
  if p_coins < 0 then
    if v_me.coins + p_coins < 0 then
      raise exception 'Not enough coins.';
    end if;
    update public.profiles set coins = coins + p_coins where id = v_me.id;
    return private.pay(v_me.id, p_xp, 0, true) || jsonb_build_object('grantedCoins', p_coins);
  end if;
  return private.pay(v_me.id, p_xp, p_coins, true);
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- The device's save. It joins the profile and never replaces it, so that an older device takes nothing away;
-- whatever is odd in it is passed over.
-- ---------------------------------------------------------------------------------------------------------

-- Diamond items come from purchases alone, and the device itself adds what levels bring.
create function private.join_items(p_kind text, p_have text[], p_more text[]) returns text[]
language sql stable set search_path = '' as $$
  select p_have || array(
    select id from private.catalog
    where kind = p_kind and id = any (p_more) and id <> all (p_have) and currency in ('free', 'coins')
    order by pos
  )
$$;

create function private.entries(p_map jsonb, out key text, out value jsonb) returns setof record
language sql immutable set search_path = '' as $$
  select * from jsonb_each(case when jsonb_typeof(p_map) = 'object' then p_map else '{}' end)
$$;

-- The larger figure of each level, with so many decimals at most. Zeros are not kept.
create function private.join_figures(p_have jsonb, p_more jsonb, p_max int, p_decimals int) returns jsonb
language sql stable set search_path = '' as $$
  select p_have || coalesce(jsonb_object_agg(key, figure) filter (
    where figure > coalesce((p_have ->> key)::numeric, 0)
  ), '{}')
  from (
    select key, case when jsonb_typeof(value) = 'number' then
      trim_scale(trunc(least((value #>> '{}')::numeric, p_max), p_decimals)) end as figure
    from private.entries(p_more) join private.catalog on kind = 'levels' and id = key
  ) m
$$;

create function public.sync_my_game_progress(
  p_owned_characters text[], p_owned_colors text[], p_owned_hats text[],
  p_campaign_stars jsonb, p_campaign_best jsonb, p_campaign_claimed jsonb,
  p_play_stage int, p_play_cleared jsonb
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_old public.profiles := private.me();
  v_new public.profiles := v_old;
  v_won int;
begin
  v_new.owned_characters := private.join_items('characters', v_old.owned_characters, p_owned_characters);
  v_new.owned_colors := private.join_items('colors', v_old.owned_colors, p_owned_colors);
  v_new.owned_hats := private.join_items('hats', v_old.owned_hats, p_owned_hats);
  v_new.campaign_stars := private.join_figures(v_old.campaign_stars, p_campaign_stars, 3, 0);
  v_new.campaign_best := private.join_figures(v_old.campaign_best, p_campaign_best, 100, 6);
  v_new.campaign_claimed := v_old.campaign_claimed || (
    select coalesce(jsonb_object_agg(key, true), '{}')
    from private.entries(p_campaign_claimed) join private.catalog on kind = 'levels' and id = key
    where value = 'true'
  );
  v_new.play_stage := greatest(v_old.play_stage, least(coalesce(p_play_stage, 0), 500));
  v_new.play_cleared := v_old.play_cleared || (
    select coalesce(jsonb_object_agg(key, true), '{}') from (
      select key from private.entries(p_play_cleared)
      where value = 'true' and length(key) <= 40 and not v_old.play_cleared ? key
      limit 200 - (select count(*) from jsonb_object_keys(v_old.play_cleared))
    ) c
  );
  if v_new is not distinct from v_old then
    return;
  end if;
  update public.profiles set owned_characters = v_new.owned_characters, owned_colors = v_new.owned_colors,
    owned_hats = v_new.owned_hats, campaign_stars = v_new.campaign_stars, campaign_best = v_new.campaign_best,
    campaign_claimed = v_new.campaign_claimed, play_stage = v_new.play_stage,
    play_cleared = v_new.play_cleared where id = v_old.id;
  -- Levels without stars are not in the map, so each new key is a level won.
  v_won := (select count(*) from jsonb_object_keys(v_new.campaign_stars))
    - (select count(*) from jsonb_object_keys(v_old.campaign_stars));
  if v_won > 0 then
    perform private.state(v_old.id);
    update private.player_state set levels_won = levels_won + v_won where user_id = v_old.id;
  end if;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- The end of an account
-- ---------------------------------------------------------------------------------------------------------

create function public.delete_my_account(p_confirm text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  if p_confirm is distinct from 'DELETE' then
    raise exception 'The account was not deleted.';
  end if;
  -- The account's rows go with it, in another order than locks are taken: this keeps its other calls out.
  perform from public.profiles where id = v_uid for update;
  update public.heroes_best set participants = (
    select coalesce(jsonb_agg(p), '[]') from jsonb_array_elements(participants) p
    where p ->> 'id' <> v_uid::text
  ) where participants @> jsonb_build_array(jsonb_build_object('id', v_uid));
  update private.staff_log set target_username = null where target_id = v_uid;
  delete from auth.users where id = v_uid;
  return jsonb_build_object('deleted', true);
end $$;

select private.open_calls('credit_my_progress', 'sync_my_game_progress', 'delete_my_account');
