-- HEROES for players who look away: who has missed a round's end collects its verdict, and fixes none.

-- Null while nobody has fixed the verdict, and for those who did not play the round to its end.
create function public.heroes_collect_round(p_round_key text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  if exists (
    select from private.heroes_rounds r join private.heroes_players p on p.no = r.no
    where 'h' || r.no = p_round_key and r.winner is not null and p.user_id = v_uid
      and p.seen_at >= r.ends_at - interval '60 seconds'
  ) then
    return public.heroes_settle_round(p_round_key, 0, 0);
  end if;
  return null;
end $$;

-- Who gives a place up keeps the ended rounds in which a reward may still wait.
create or replace function public.heroes_my_match_state(p_present boolean, p_release boolean default false)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_mine bigint;
  v_late boolean := false;
  v_round private.heroes_rounds;
begin
  if p_release then
    delete from private.heroes_players p using private.heroes_rounds r
      where p.user_id = v_uid and not p.paid and r.no = p.no and r.ends_at > now() + interval '5 seconds';
  elsif p_present then
    select mine, late into v_mine, v_late from private.heroes_join(v_uid);
  end if;
  select * into v_round from private.heroes_rounds
    where no = coalesce(v_mine, (select max(no) from private.heroes_open()));
  return jsonb_build_object('roundKey', 'h' || v_round.no, 'startedAt', v_round.started_at,
    'endsAt', v_round.ends_at,
    'humans', (select coalesce(sum(humans), 0) from private.heroes_open() where no = coalesce(v_mine, no)),
    'lateJoinNewRound', v_late, 'serverNow', clock_timestamp());
end $$;

select private.open_calls('heroes_collect_round', 'heroes_my_match_state');
