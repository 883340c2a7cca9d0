-- A machine's clock may run ahead for a while. Once it is corrected, the times that were stored lie in the
-- future, and nobody could play on until they are reached.

-- The local server calls it when it starts. Sales, boards, logs, the ledger and sessions keep their times,
-- because nobody waits for them.
create function private.return_to_now() returns void
language plpgsql set search_path = '' as $$
declare
  v_today date := private.today();
  v_season text := to_char(v_today, 'YYYY-MM');
  -- So long ago that the player doesn't count as present. Players who are there write a new time at once.
  v_seen timestamptz := now() - interval '15 seconds';
begin
  -- Machines without a hardware clock start in 1970. Correct times must not move there.
  if now() < '2025-01-01' then
    return;
  end if;
  update private.player_state set day = v_today where day > v_today;
  update private.player_state set gift_on = v_today where gift_on > v_today;
  update private.player_state set season = v_season where season > v_season;
  update private.player_state set last_match_at = now() where last_match_at > now();
  update private.player_state set run_at = now() where run_at > now();
  update private.lives set began_at = now() where began_at > now() and ended_at is null;
  update private.rate_limits set window_at = now() where window_at > now();

  update public.rooms set created_at = now() where created_at > now();
  update public.room_players set seen_at = v_seen where seen_at > now();
  -- Rounds are announced some seconds ahead.
  update public.rooms set match_started_at = now() where match_started_at > now() + interval '10 seconds';
  update private.room_rounds set started_at = now() where started_at > now() + interval '10 seconds';

  update private.boss_runs set stage_started_at = now() where stage_started_at > now();
  update private.boss_members set seen_at = v_seen where seen_at > now();

  -- A round of HEROES moves as a whole: it keeps its length, and players who stayed to its end still did.
  with moved as (
    select r.no, greatest(r.started_at, max(p.seen_at)) - v_seen as ahead
    from private.heroes_rounds r left join private.heroes_players p on p.no = r.no
    group by r.no having greatest(r.started_at, max(p.seen_at)) > now()
  ), rounds as (
    update private.heroes_rounds r set started_at = started_at - ahead, ends_at = ends_at - ahead
      from moved m where m.no = r.no
  )
  update private.heroes_players p set seen_at = seen_at - ahead
    from moved m where m.no = p.no and p.seen_at > now();
end $$;

select private.open_calls();
