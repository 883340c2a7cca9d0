-- Devices ask for the reward of a round for a week. The round stays so long; the reports of its end, which are larger,
-- for a day.

create index on private.round_results (told_at);

-- All clients derive the round's plan from the seat list, so seats that were given up are deleted now. A seat
-- that its owner is writing at this moment is skipped: waiting for it could end in a deadlock.
create or replace function private.start_round(p_room uuid, p_round int, p_world text) returns void
language plpgsql set search_path = '' as $$
declare
  v_room public.rooms;
begin
  select * into v_room from public.rooms where id = p_room;
  -- Every round leaves rows behind. No honest host starts this many, in all rooms together.
  if not private.hit('rounds:' || v_room.host_id, 300, 3600) then
    raise exception 'Too many rounds were started. Wait a while and try again.';
  end if;
  perform pg_advisory_xact_lock(hashtext(p_room::text)); -- `private.leave_seat` shares it
  delete from public.room_players where id in (
    select id from public.room_players where room_id = p_room and left_at is not null for update skip locked
  );
  update public.rooms set status = 'playing', round_no = p_round, world = p_world,
    match_id = gen_random_uuid(), match_started_at = now() + interval '5 seconds'
    where id = p_room returning * into v_room;
  insert into private.room_rounds (room_id, round, world, match_id, started_at, players)
    values (p_room, p_round, p_world, v_room.match_id, v_room.match_started_at,
      array(select user_id from public.room_players where room_id = p_room))
    on conflict (room_id, round) do update set world = excluded.world, match_id = excluded.match_id,
      started_at = excluded.started_at, players = excluded.players;
  delete from private.round_results where told_at < now() - interval '1 day';
  delete from private.room_rounds where created_at < now() - interval '7 days';
end $$;

select private.open_calls();
