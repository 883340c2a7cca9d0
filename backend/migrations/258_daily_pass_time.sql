-- Matches that a menu collects later on, several at once, count for the season pass too. Each takes 15 seconds out of
-- the time since the last one, and at most a day is saved up: `last_match_at` is when the time that is left began.
-- Older pages send `p_age`, which nothing reads any more.
create or replace function public.add_my_pass_match(
  p_won boolean, p_request_id uuid default null, p_age double precision default 0
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_win int := case when p_won then 1 else 0 end;
  v_used timestamptz := greatest(v_state.last_match_at, now() - interval '1 day') + interval '15 seconds';
begin
  if v_state.pass_matches >= 100 or v_used > now() or p_request_id = any (v_state.match_ids) then
    return;
  end if;
  update private.player_state set pass_matches = pass_matches + 1, last_match_at = v_used,
    match_ids = array_remove((p_request_id || match_ids)[:100], null), points = points + 10 + 5 * v_win
    where user_id = v_me.id;
  update public.profiles set matches = matches + 1, wins = wins + v_win where id = v_me.id;
end $$;

select private.open_calls('add_my_pass_match');
