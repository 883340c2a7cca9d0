-- Whoever leaves between two rounds, because the host is away, gets the seat back until the next one starts.

-- Closing the tab keeps the seat. So does leaving in a round's first seconds, when a child may have swiped, and once the
-- round is over: then the server has paid somebody for it. A start deletes the seats that were left.
create or replace function private.holds_seat(p_seat public.room_players) returns boolean
language sql stable set search_path = '' as $$
  select p_seat.left_at is null
    or exists (select from public.rooms where id = p_seat.room_id and now() < match_started_at + interval '10 seconds')
    or exists (select from public.rooms r join private.room_rounds o on o.room_id = r.id and o.round = r.round_no
      where r.id = p_seat.room_id and o.paid <> '{}')
$$;

select private.open_calls();
