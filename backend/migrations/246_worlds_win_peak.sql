-- A land won in the first seconds of a life counts as a won open world too.

-- Limits what the client reports: no more seconds than the life has lasted, one knock-out in five seconds,
-- and a whole world in thirty. A repeated call returns what the first one paid.
create or replace function public.io_settle_session(
  p_session_id uuid, p_active_seconds double precision, p_territory_peak double precision, p_kos int,
  p_boxes int, p_eliminated boolean
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_me public.profiles := private.me();
  v_state private.player_state := private.state(v_me.id);
  v_life private.lives;
  v_age double precision;
  v_seconds double precision;
  v_peak double precision;
  v_xp int;
  v_paid jsonb;
begin
  select * into v_life from private.lives where user_id = v_me.id and id = p_session_id;
  if not found then
    return jsonb_build_object('xp', 0, 'coins', 0);
  elsif v_life.paid is not null then
    return v_life.paid;
  end if;
  v_age := greatest(extract(epoch from coalesce(v_life.ended_at, now()) - v_life.began_at), 0);
  v_seconds := least(greatest(p_active_seconds, 0), v_age);
  v_peak := least(greatest(p_territory_peak, 0), 100, 100 * v_age / 30);
  v_xp := floor(v_seconds / 3 + 5 * v_peak + 10 * least(greatest(p_kos, 0), floor(v_seconds / 5))
    + 3 * least(greatest(p_boxes, 0), floor(v_seconds / 5)));
  -- A round is won at 85 % of the land; the peak is measured a moment earlier. The reported one counts: a single cut can
  -- take all land at once, also in the first seconds of a life.
  update private.player_state set io_wins = io_wins + case when p_territory_peak >= 84.9 then 1 else 0 end
    where user_id = v_me.id;
  v_paid := private.pay(v_me.id, v_xp, v_xp / 5, true);
  v_paid := jsonb_build_object('xp', v_paid -> 'grantedXp', 'coins', v_paid -> 'grantedCoins');
  -- The next life may have begun before this call arrived.
  update private.lives set paid = v_paid, ended_at = coalesce(ended_at,
      began_at + make_interval(secs => greatest(v_seconds, 30 * v_peak / 100)))
    where user_id = v_me.id and id = p_session_id;
  return v_paid;
end $$;

select private.open_calls('io_settle_session');
