-- Players who were away get their seat back, a host who is sharing the code keeps the room, and two players
-- who look for a match at the same moment meet.

-- ---------------------------------------------------------------------------------------------------------
-- Whose seat it is
-- ---------------------------------------------------------------------------------------------------------

-- Closing the tab keeps the seat. So does leaving in a round's first seconds: a child may have swiped.
create function private.holds_seat(p_seat public.room_players) returns boolean
language sql stable set search_path = '' as $$
  select p_seat.left_at is null
    or exists (select from public.rooms where id = p_seat.room_id and now() < match_started_at + interval '10 seconds')
$$;

create function private.has_place(p_room public.rooms, p_user uuid) returns boolean
language sql stable set search_path = '' as $$
  select (select count(*) from public.room_players where room_id = p_room.id and user_id <> p_user) < p_room.max_players
$$;

create or replace function private.take_seat() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_room public.rooms;
begin
  new := private.seat_look(new);
  -- One call at a time, so that the last seat is given only once.
  select * into v_room from public.rooms where id = new.room_id for update;
  if not found then
    raise exception 'This room is closed.';
  end if;
  perform from public.room_players s
    where room_id = new.room_id and user_id = new.user_id and private.holds_seat(s) for update;
  if found then
    return new; -- a rejoin: the upsert goes on as an update
  end if;
  if v_room.status <> 'lobby' then
    raise exception 'That match has already started.';
  elsif not v_room.is_public and v_room.host_id <> new.user_id then
    raise exception 'This room needs a PIN.';
  elsif not private.has_place(v_room, new.user_id) then
    raise exception 'This room is full.';
  end if;
  return new;
end $$;

create or replace function private.keep_seat() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if (new.room_id, new.user_id) is distinct from (old.room_id, old.user_id) then
    raise exception 'A seat stays in its room.';
  end if;
  new := private.seat_look(new);
  new.seen_at := now();
  if private.holds_seat(old) then
    new.left_at := null;
  end if;
  return new;
end $$;

-- All clients of a round derive its plan from the seat list, also after a reload, so a seat that is left
-- during a round stays until the next one. The lock waits for a start that is under way. It isn't the lock of
-- the room's row: closing a room holds that one and waits for the seats. A start deletes marked seats with
-- `skip locked`, because their owner may be in here.
create or replace function private.leave_seat() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform pg_advisory_xact_lock_shared(hashtext(old.room_id::text));
  if exists (select from public.rooms where id = old.room_id and status = 'playing') then
    update public.room_players set left_at = now() where room_id = old.room_id and user_id = old.user_id;
    return null;
  end if;
  return old;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Ways in
-- ---------------------------------------------------------------------------------------------------------

-- Called by procedures that have found a free place for the caller, or the caller's own seat.
create function private.seat_caller(p_room public.rooms, p_character_id text, p_color_id text) returns void
language plpgsql set search_path = '' as $$
declare
  v_seat public.room_players;
begin
  v_seat.user_id := private.uid();
  v_seat.character_id := coalesce(p_character_id, '');
  v_seat.color_id := coalesce(p_color_id, '');
  v_seat := private.seat_look(v_seat);
  insert into public.room_players (room_id, user_id, username, character_id, color_id)
    values (p_room.id, v_seat.user_id, v_seat.username, v_seat.character_id, v_seat.color_id)
    on conflict (room_id, user_id) do update set username = excluded.username,
      character_id = excluded.character_id, color_id = excluded.color_id, is_ready = false, seen_at = now(),
      left_at = null;
end $$;

-- Refusals are returned and not raised: an error would undo the counting of the try. Tries are also counted
-- for each PIN. When strangers have used them up, the host can let friends in with a new PIN.
create or replace function public.join_private_room(
  p_code text, p_pin text, p_username text, p_character_id text, p_color_id text
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_room public.rooms;
  v_pin private.room_pins;
  v_refusal text;
begin
  select * into v_room from public.rooms where code = upper(p_code) for update;
  select * into v_pin from private.room_pins where room_id = v_room.id;
  v_refusal := case
    when v_room.id is null then 'not_found'
    when exists (select from public.room_players s
      where room_id = v_room.id and user_id = v_uid and private.holds_seat(s)) then null
    when v_room.is_public then 'not_private'
    when v_room.status <> 'lobby' then 'started'
    when not private.hit('pin:' || v_uid, 5, 60) then 'rate_limited'
    when not private.hit('pins:' || v_uid, 20, 3600)
      or not private.hit('pins:' || coalesce(v_pin.salt, v_room.id), 60, 3600) then 'rate_limited_hour'
    when (v_pin.hash = private.pin_hash(v_pin.salt, p_pin)) is not true then 'wrong_pin'
    when not private.has_place(v_room, v_uid) then 'full'
  end;
  if v_refusal is not null then
    return jsonb_build_object('ok', false, 'reason', v_refusal, 'room', null);
  end if;
  perform private.seat_caller(v_room, p_character_id, p_color_id);
  return jsonb_build_object('ok', true, 'reason', null, 'room', v_room);
end $$;

-- Whether the host is present: strangers are sent to no other room. A hidden page writes its seat only every
-- minute or two.
create function private.is_attended(p_room public.rooms) returns boolean
language sql stable set search_path = '' as $$
  select exists (select from public.room_players
    where room_id = p_room.id and user_id = p_room.host_id and seen_at > now() - interval '150 seconds')
$$;

-- Seats the caller in a room that waits for players, or in a new one. A repeated call leads to the same seat.
create function public.quick_match(p_character_id text, p_color_id text) returns public.rooms
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_id uuid;
  v_room public.rooms;
begin
  -- One call at a time, so that two players who search at the same moment meet.
  perform pg_advisory_xact_lock(hashtext('quick match'));
  for v_id in
    select r.id from public.rooms r
    where status = 'lobby' and is_public and private.is_attended(r) and private.has_place(r, v_uid)
    order by exists (select from public.room_players where room_id = r.id and user_id <> v_uid) desc,
      exists (select from public.room_players where room_id = r.id and user_id = v_uid) desc, created_at desc
  loop
    select * into v_room from public.rooms where id = v_id and status = 'lobby' and is_public for update;
    if found and private.has_place(v_room, v_uid) then
      perform private.seat_caller(v_room, p_character_id, p_color_id);
      return v_room;
    end if;
  end loop;
  for v_try in 1..100 loop
    insert into public.rooms (code, host_id, seed)
      values ('QM-' || 1000 + floor(random() * 9000)::int, v_uid, floor(random() * 100000)::int)
      on conflict (code) do nothing returning * into v_room;
    if found then
      perform private.seat_caller(v_room, p_character_id, p_color_id);
      return v_room;
    end if;
  end loop;
  raise exception 'This room code is taken.';
end $$;

-- Limits a host to three rooms. Those that quick match opens count like those that players open themselves.
drop trigger limit_rooms on public.rooms;
create trigger limit_rooms after insert on public.rooms referencing new table as opened
  for each statement execute function private.limit_rooms();

-- ---------------------------------------------------------------------------------------------------------
-- Rooms without a host
-- ---------------------------------------------------------------------------------------------------------

-- A phone freezes the page while its player shares the code in another app. So a room stays for 15 minutes
-- without its host, and players with the code can join it. A new room waits as long for its host.
create or replace function public.list_lobby_rooms() returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  perform private.uid();
  delete from public.rooms where id in (
    select r.id from public.rooms r
    left join public.room_players host on host.room_id = r.id and host.user_id = r.host_id
    where (r.status = 'lobby' and coalesce(host.seen_at, r.created_at) < now() - interval '15 minutes')
      or (r.status = 'playing' and r.match_started_at < now() - interval '60 minutes')
    for update of r skip locked
  );
  return (
    select coalesce(jsonb_agg(jsonb_build_object('id', id, 'code', code, 'world', world,
      'players', (select count(*) from public.room_players where room_id = r.id), 'max_players', max_players,
      'is_private', not is_public, 'game_mode', game_mode) order by created_at desc), '[]')
    from (
      select * from public.rooms o where status = 'lobby' and private.is_attended(o) order by created_at desc limit 50
    ) r
  );
end $$;

-- An open lobby writes its own seat every minute. Each such write deletes what closed tabs left behind.
-- Locked rows are left for the next write: waiting for them could end in a deadlock.
create or replace function private.sweep_lobby() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_host uuid;
begin
  if not exists (select from public.room_players
    where room_id = new.room_id and seen_at < now() - interval '3 minutes') then
    return null;
  end if;
  select host_id into v_host from public.rooms
    where id = new.room_id and status = 'lobby' for update skip locked;
  if not found then
    return null;
  end if;
  perform from public.room_players
    where room_id = new.room_id and user_id = v_host and seen_at < now() - interval '15 minutes'
    for update skip locked;
  if found then
    delete from public.rooms where id = new.room_id;
  else
    delete from public.room_players where id in (
      select id from public.room_players
      where room_id = new.room_id and user_id <> v_host and seen_at < now() - interval '3 minutes'
      for update skip locked
    );
  end if;
  return null;
end $$;

select private.open_calls('join_private_room', 'quick_match', 'list_lobby_rooms');
