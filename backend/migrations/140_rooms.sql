-- Rooms: finding and listing them, PINs, rounds with their rewards, and the vote on the next map. Making a
-- room, its settings, seats and ready flags are writes to the tables.

-- The clock that all players of a round share.
create function public.server_now() returns timestamptz
language sql volatile security definer set search_path = '' as $$ select clock_timestamp() $$;

-- ---------------------------------------------------------------------------------------------------------
-- Finding a room
-- ---------------------------------------------------------------------------------------------------------

-- A private room is found too, so that its PIN can be asked for; its match stays among its players.
create function public.find_room_by_code(p_code text) returns setof public.rooms
language plpgsql stable security definer set search_path = '' as $$
declare
  v_room public.rooms;
begin
  perform private.uid();
  select * into v_room from public.rooms where code = upper(p_code);
  if not found then
    return;
  end if;
  if not private.sees_room(v_room.id) then
    v_room.match_id := null;
    v_room.match_started_at := null;
  end if;
  return next v_room;
end $$;

create function public.count_room_players(p_room_id uuid) returns int
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.uid();
  return (select count(*) from public.room_players where room_id = p_room_id);
end $$;

-- Clears away rooms that their host has left behind, then lists the others. A host sits down in a second
-- request, so a new room has a minute for it.
create function public.list_lobby_rooms() returns jsonb
language plpgsql security definer set search_path = '' as $$
begin
  perform private.uid();
  delete from public.rooms where id in (
    select r.id from public.rooms r
    left join public.room_players host on host.room_id = r.id and host.user_id = r.host_id
    where (r.status = 'lobby' and r.created_at < now() - interval '1 minute'
        and coalesce(host.seen_at, '-infinity') < now() - interval '3 minutes')
      or (r.status = 'playing' and r.match_started_at < now() - interval '60 minutes')
    for update of r skip locked
  );
  return (
    select coalesce(jsonb_agg(jsonb_build_object('id', id, 'code', code, 'world', world,
      'players', (select count(*) from public.room_players where room_id = r.id), 'max_players', max_players,
      'is_private', not is_public, 'game_mode', game_mode) order by created_at desc), '[]')
    from (select * from public.rooms where status = 'lobby' order by created_at desc limit 50) r
  );
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Private rooms
-- ---------------------------------------------------------------------------------------------------------

-- The caller's own room, locked.
create function private.hosted(p_room uuid) returns public.rooms
language plpgsql set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_room public.rooms;
begin
  select * into v_room from public.rooms where id = p_room for update;
  if not found then
    raise exception 'This room is closed.';
  elsif v_room.host_id <> v_uid then
    raise exception 'Only the host can do this.';
  end if;
  return v_room;
end $$;

create function private.pin_hash(p_salt uuid, p_pin text) returns bytea
language sql immutable set search_path = '' as $$ select sha256(convert_to(p_salt || p_pin, 'UTF8')) $$;

create function public.set_room_privacy(p_room_id uuid, p_private boolean, p_pin text) returns public.rooms
language plpgsql security definer set search_path = '' as $$
declare
  v_room public.rooms := private.hosted(p_room_id);
  v_salt uuid := gen_random_uuid();
begin
  if not p_private then
    delete from private.room_pins where room_id = v_room.id;
  elsif p_pin ~ '^[0-9]{4}$' then
    insert into private.room_pins (room_id, salt, hash)
      values (v_room.id, v_salt, private.pin_hash(v_salt, p_pin))
      on conflict (room_id) do update set salt = excluded.salt, hash = excluded.hash;
  else
    raise exception 'The PIN is 4 digits, nothing else.';
  end if;
  if v_room.is_public = p_private then
    update public.rooms set is_public = not p_private where id = v_room.id returning * into v_room;
  end if;
  return v_room;
end $$;

-- Refusals are replies: an error would undo the counting of the try.
create function public.join_private_room(
  p_code text, p_pin text, p_username text, p_character_id text, p_color_id text
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_room public.rooms;
  v_seat public.room_players;
  v_refusal text;
begin
  select * into v_room from public.rooms where code = upper(p_code) for update;
  v_refusal := case
    when v_room.id is null then 'not_found'
    when v_room.is_public then 'not_private'
    when v_room.status <> 'lobby' then 'started'
    when not private.hit('pin:' || v_uid, 5, 60) then 'rate_limited'
    when not private.hit('pins:' || v_uid, 20, 3600) or not private.hit('pins:' || v_room.id, 60, 3600)
      then 'rate_limited_hour'
    when not exists (
      select from private.room_pins where room_id = v_room.id and hash = private.pin_hash(salt, p_pin)
    ) then 'wrong_pin'
    when (select count(*) from public.room_players where room_id = v_room.id and user_id <> v_uid)
      >= v_room.max_players then 'full'
  end;
  if v_refusal is not null then
    return jsonb_build_object('ok', false, 'reason', v_refusal, 'room', null);
  end if;
  v_seat.user_id := v_uid;
  v_seat.character_id := coalesce(p_character_id, '');
  v_seat.color_id := coalesce(p_color_id, '');
  v_seat := private.seat_look(v_seat);
  insert into public.room_players (room_id, user_id, username, character_id, color_id)
    values (v_room.id, v_uid, v_seat.username, v_seat.character_id, v_seat.color_id)
    on conflict (room_id, user_id) do update set username = excluded.username,
      character_id = excluded.character_id, color_id = excluded.color_id, is_ready = false, seen_at = now(),
      left_at = null;
  return jsonb_build_object('ok', true, 'reason', null, 'room', v_room);
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- Rounds
-- ---------------------------------------------------------------------------------------------------------

-- All clients derive the round's plan from the seat list, so seats that were given up go now and not later. A
-- seat that its owner is just writing is left alone: waiting for it could end in a deadlock.
create function private.start_round(p_room uuid, p_round int, p_world text) returns void
language plpgsql set search_path = '' as $$
declare
  v_room public.rooms;
begin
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
  delete from private.room_rounds where created_at < now() - interval '1 day';
end $$;

create function public.online_start_match(p_room_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_room public.rooms := private.hosted(p_room_id);
begin
  if v_room.status = 'lobby' then
    perform private.start_round(v_room.id, 1, v_room.world);
  end if;
end $$;

-- The map with the most votes; a tie for the most, or no vote at all, keeps the current one.
create function public.online_start_next_round(p_room_id uuid, p_round int) returns void
language plpgsql security definer set search_path = '' as $$
declare
  v_room public.rooms := private.hosted(p_room_id);
  v_winners text[] := array(
    select map_id from public.room_map_votes where room_id = v_room.id and round = p_round
    group by map_id order by count(*) desc fetch first row with ties
  );
begin
  if v_room.status = 'playing' and p_round = v_room.round_no + 1 then
    perform private.start_round(v_room.id, p_round,
      case cardinality(v_winners) when 1 then v_winners[1] else v_room.world end);
  end if;
end $$;

-- Pays a player's round once, also after the room is closed; a repeat shows the same amounts.
create function public.online_settle_round(
  p_room_id uuid, p_round int, p_position int, p_total_players int, p_percent double precision, p_kos int,
  p_eliminated boolean
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
  v_round private.room_rounds;
  v_place int := case when p_total_players > 1 then p_position end;
  v_kos int := least(greatest(p_kos, 0), 10);
  v_paid jsonb;
begin
  select * into v_round from private.room_rounds where room_id = p_room_id and round = p_round for update;
  if (v_uid = any (v_round.players)) is not true then
    raise exception 'You did not play this round.';
  elsif now() < v_round.started_at + interval '5 seconds' then
    raise exception 'This round has only just begun.';
  elsif v_round.paid ? v_uid::text then
    return v_round.paid -> v_uid::text;
  end if;
  v_paid := private.pay(v_uid,
    case v_place when 1 then 200 when 2 then 130 when 3 then 100 else 60 end + 15 * v_kos,
    case v_place when 1 then 100 when 2 then 65 when 3 then 50 else 30 end + 5 * v_kos, true);
  v_paid := jsonb_build_object('xp', v_paid -> 'grantedXp', 'coins', v_paid -> 'grantedCoins');
  if p_position = 1 and cardinality(v_round.players) > 1 then
    perform private.state(v_uid);
    update private.player_state set online_wins = online_wins + 1 where user_id = v_uid;
  end if;
  update private.room_rounds set paid = paid || jsonb_build_object(v_uid, v_paid)
    where room_id = p_room_id and round = p_round;
  return v_paid;
end $$;

-- ---------------------------------------------------------------------------------------------------------
-- The vote on the next round's map. Votes share the room's lock, which a start takes alone, so that every
-- vote is counted or refused.
-- ---------------------------------------------------------------------------------------------------------

-- The first call draws the maps; everybody gets the same ones.
create function public.open_map_vote(p_room_id uuid, p_round int) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_room public.rooms;
  v_options text[];
begin
  perform private.uid();
  select * into v_room from public.rooms where id = p_room_id and private.sees_room(id) for share;
  if v_room.status = 'playing' and p_round = v_room.round_no + 1 then
    insert into private.room_rounds (room_id, round, options)
      values (v_room.id, p_round, v_room.world || array(
        select id from private.catalog where kind = 'worlds' and id <> v_room.world order by random() limit 3
      )) on conflict do nothing;
  end if;
  select options into v_options from private.room_rounds
    where room_id = v_room.id and round = p_round and options <> '{}';
  if not found then
    raise exception 'There is no vote on this round.';
  end if;
  return jsonb_build_object('options', v_options, 'current', v_options[1], 'round', p_round);
end $$;

create function public.cast_map_vote(p_room_id uuid, p_round int, p_map_id text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_uid uuid := private.uid();
begin
  perform from public.rooms where id = p_room_id for share;
  if not exists (select from public.room_players where room_id = p_room_id and user_id = v_uid) then
    raise exception 'Only players of this room can vote.';
  elsif not exists (
    select from private.room_rounds
    where room_id = p_room_id and round = p_round and started_at is null and p_map_id = any (options)
  ) then
    raise exception 'This vote is over.';
  end if;
  insert into public.room_map_votes as v (room_id, round, user_id, map_id)
    values (p_room_id, p_round, v_uid, p_map_id)
    on conflict (room_id, round, user_id) do update set map_id = excluded.map_id
      where v.map_id <> excluded.map_id;
  return jsonb_build_object('counts', (
    select jsonb_object_agg(map_id, n) from (
      select map_id, count(*) as n from public.room_map_votes
      where room_id = p_room_id and round = p_round group by map_id
    ) t
  ));
end $$;

-- The start has decided; before it there is no world yet.
create function public.resolve_map_vote(p_room_id uuid, p_round int) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.uid();
  return jsonb_build_object('world', (
    select world from private.room_rounds where room_id = p_room_id and round = p_round
  ));
end $$;

select private.open_calls('server_now', 'find_room_by_code', 'count_room_players', 'list_lobby_rooms',
  'set_room_privacy', 'join_private_room', 'online_start_match', 'online_start_next_round',
  'online_settle_round', 'open_map_vote', 'cast_map_vote', 'resolve_map_vote');
