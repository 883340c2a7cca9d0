-- Reports of how rounds ended stay for a day, up to 8,000 bytes each, so an account stores no more of them in an hour
-- than a host may start rounds.

-- Keeps the caller's first word, if one is given, and answers with everybody's, the first told first. None is
-- preferred here: who has watched the round knows better than the server which of them can be true.
create or replace function public.online_round_results(p_room_id uuid, p_round int, p_places jsonb default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_round private.room_rounds;
begin
  -- One after the other: whoever tells second must read what the first has told.
  select * into v_round from private.room_rounds where room_id = p_room_id and round = p_round for update;
  if (v_uid = any (v_round.players)) is not true then
    raise exception 'You did not play this round.';
  elsif p_places is not null then
    if now() < v_round.started_at + interval '5 seconds' then
      raise exception 'This round has only just begun.';
    elsif jsonb_typeof(p_places) <> 'array' or octet_length(p_places::text) > 8000 then
      raise exception 'This is no result.';
    end if;
    -- Only a report that would be stored counts. One too many is not refused: its round would never end.
    if not exists (select from private.round_results
        where room_id = p_room_id and round = p_round and user_id = v_uid)
      and private.hit('results:' || v_uid, 300, 3600) then
      insert into private.round_results (room_id, round, user_id, places)
        values (p_room_id, p_round, v_uid, p_places);
    end if;
  end if;
  return (select coalesce(jsonb_agg(places order by told_at), '[]') from private.round_results
    where room_id = p_room_id and round = p_round);
end $$;

select private.open_calls('online_round_results');
