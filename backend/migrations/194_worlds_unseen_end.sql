-- HEROES: a round whose end nobody has seen has no verdict. Its players learn of that, and get what every round brings.

-- Null while the verdict may still come, and for those who have no part in it. Without a verdict when the result has
-- been shown, the winner is null; the least that a round brings goes to those who played it to its end.
create or replace function public.heroes_collect_round(p_round_key text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_round private.heroes_rounds;
  v_player private.heroes_players;
  v_stayed boolean;
  v_paid jsonb := '{"grantedXp": 0}';
begin
  select * into v_round from private.heroes_rounds
    where no = substring(p_round_key from '^h([0-9]{1,18})$')::bigint for update;
  select * into v_player from private.heroes_players where no = v_round.no and user_id = v_uid;
  v_stayed := v_player.seen_at >= v_round.ends_at - interval '60 seconds';
  if v_round.winner is not null and v_stayed then
    return public.heroes_settle_round(p_round_key, 0, 0);
  elsif v_player.user_id is null or v_round.winner is not null
    or now() < v_round.ends_at + interval '10 seconds' then
    return null;
  elsif v_stayed and not v_player.paid then
    v_paid := private.pay(v_uid, 100, 0, true);
    update private.heroes_players set paid = true where no = v_round.no and user_id = v_uid;
  end if;
  return jsonb_build_object('winner', null, 'bluePercent', 0, 'redPercent', 0, 'coins', 0,
    'xp', v_paid -> 'grantedXp', 'gold', false, 'best', null);
end $$;

select private.open_calls('heroes_collect_round');
