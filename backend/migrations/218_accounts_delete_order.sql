-- An account can be deleted while friends whom it has invited are paid. Their states name the account, so its end
-- writes to them, and a payment asks whether the account is still there: each would wait for the other.

create or replace function public.delete_my_account(p_confirm text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  if p_confirm is distinct from 'DELETE' then
    raise exception 'The account was not deleted.';
  end if;
  -- The account's rows go with it, in another order than locks are taken: this keeps all other calls out that
  -- write to them. Some lock a player's state alone.
  perform from public.profiles
    where id = v_uid or id in (select user_id from private.player_state where invited_by = v_uid)
    order by id for update;
  perform from private.player_state where user_id = v_uid or invited_by = v_uid order by user_id for update;
  update public.heroes_best set participants = (
    select coalesce(jsonb_agg(p), '[]') from jsonb_array_elements(participants) p
    where p ->> 'id' <> v_uid::text
  ) where participants @> jsonb_build_array(jsonb_build_object('id', v_uid));
  update private.staff_log set target_username = null where target_id = v_uid;
  delete from auth.users where id = v_uid;
  return jsonb_build_object('deleted', true);
end $$;

select private.open_calls('delete_my_account');
