-- One cut can take all land in an all-or-nothing world, so a stage of that campaign may be won in a life of any age.

create or replace function public.record_aon_campaign_win(p_world text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_state private.player_state := private.state(private.uid());
  v_stage int := (select pos + 1 from private.catalog where kind = 'worlds' and id = p_world);
begin
  if v_stage is null then
    raise exception 'There is no such world.';
  elsif v_state.life is null then
    raise exception 'This win belongs to no life.';
  elsif v_stage > v_state.aon_cleared + 1 then
    raise exception 'This land is still locked.';
  elsif v_stage > v_state.aon_cleared then
    update private.player_state set aon_cleared = v_stage where user_id = v_state.user_id;
  end if;
  insert into public.aon_campaign_winners (world, user_id) values (p_world, v_state.user_id)
    on conflict (world) do update set user_id = excluded.user_id, won_at = excluded.won_at;
  return public.get_aon_campaign();
end $$;

select private.open_calls('record_aon_campaign_win');
