-- Devices repeat calls that got no answer. Each call counts only once.

-- ---------------------------------------------------------------------------------------------------------
-- Finished matches
-- ---------------------------------------------------------------------------------------------------------

-- Ids of the last reports, the newest first.
alter table private.player_state add column match_ids uuid[] not null default '{}';

drop function public.add_my_pass_match(boolean);

-- A match that ends within 15 seconds of the last one isn't counted. `p_age`: seconds since the match ended,
-- for calls that arrive late. Older clients send only the outcome.
create function public.add_my_pass_match(
  p_won boolean, p_request_id uuid default null, p_age double precision default 0
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_win int := case when p_won then 1 else 0 end;
  v_ended timestamptz := now() - make_interval(secs => least(greatest(p_age, 0), 600));
begin
  if v_state.pass_matches >= 100 or v_state.last_match_at > v_ended - interval '15 seconds'
    or p_request_id = any (v_state.match_ids) then
    return;
  end if;
  update private.player_state set pass_matches = pass_matches + 1, last_match_at = v_ended,
    match_ids = array_remove((p_request_id || match_ids)[:10], null), points = points + 10 + 5 * v_win
    where user_id = v_me.id;
  update public.profiles set matches = matches + 1, wins = wins + v_win where id = v_me.id;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Invites
-- ---------------------------------------------------------------------------------------------------------

-- For ten minutes a repeated call with the code that the account has used gets the first answer again.
create or replace function public.claim_invite(p_code text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_owner uuid := (select user_id from private.player_state where invite_code = p_code);
  v_me public.profiles;
  v_state private.player_state;
  v_granted jsonb := '{"awarded": true, "reason": "Invite reward granted"}';
  v_refusal text;
begin
  if not private.hit('invite:' || v_uid, 10, 3600) then
    raise exception 'Too many tries. Wait an hour and try again.';
  end if;
  -- Both at once and in one order: two new players may enter each other's code at the same time.
  perform from public.profiles where id in (v_uid, v_owner) order by id for update;
  select * into v_me from public.profiles where id = v_uid;
  v_state := private.state(v_uid);
  if v_state.invited_by = v_owner and v_state.invited_at > now() - interval '10 minutes' then
    return v_granted;
  end if;
  v_refusal := case
    when v_me.id is null then 'Account not ready'
    when v_me.is_kid then 'Invites are not available for kid accounts'
    when p_code !~ '^[A-Z0-9]{4,16}$' or p_code is null then 'Invalid invite code'
    when v_state.invited_at is not null then 'This account already used an invite'
    when (select created_at from auth.users where id = v_uid) < now() - interval '7 days'
      then 'Only new accounts can use an invite link'
    when v_owner is null then 'Invite code not found'
    when v_owner = v_uid then 'You cannot invite yourself'
  end;
  if v_refusal is not null then
    return jsonb_build_object('awarded', false, 'reason', v_refusal);
  end if;
  if not private.hit('invited:' || v_owner, 20, 86400) then
    raise exception 'Your friend has invited many players today. Try again tomorrow.';
  end if;
  perform private.pay(v_owner, 0, 500, false);
  update private.player_state set invited_by = v_owner, invited_at = now() where user_id = v_uid;
  return v_granted;
end $$;

select private.open_calls('add_my_pass_match', 'claim_invite');
