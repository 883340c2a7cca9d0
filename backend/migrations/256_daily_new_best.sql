-- The answer to a new record may be lost. The repeated call then tells of the record too.
create or replace function public.one_chance_reach(p_map int) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_state private.player_state := private.state(private.uid());
  v_farthest int := 1 + floor(extract(epoch from now() - v_state.run_at) / 10);
begin
  -- No map is survived in under ten seconds. Counted from the run's start, so that a lost call stops no run.
  if p_map <= least(v_farthest, 24) and v_state.run_at is not null and p_map > v_state.best_map then
    update private.player_state set best_map = p_map, best_at = now() where user_id = v_state.user_id;
    return jsonb_build_object('newBest', true, 'best', p_map);
  end if;
  return jsonb_build_object('best', v_state.best_map,
    'newBest', p_map = v_state.best_map and v_state.best_at > v_state.run_at);
end $$;

select private.open_calls('one_chance_reach');
