-- Matches that were played without a line count for the season pass up to a day later. Devices report the oldest first.
create or replace function public.add_my_pass_match(
  p_won boolean, p_request_id uuid default null, p_age double precision default 0
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_win int := case when p_won then 1 else 0 end;
  v_ended timestamptz := now() - make_interval(secs => least(greatest(p_age, 0), 86400));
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

select private.open_calls('add_my_pass_match');
