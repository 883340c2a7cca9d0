-- Only a round's players may join its channel, no host can start endless rounds, and deleted accounts can't
-- report results: tables that were created after the others get the trigger `need_account` too.

-- Channel rights are checked every few seconds, and each start deletes the rounds of earlier days.
create index on private.room_rounds (match_id);
create index on private.room_rounds (created_at);

-- Who may join a private channel, and write to it. Kinds: "broadcast" and "presence".
create or replace function private.channel_allowed(p_topic text, p_kind text, p_write boolean) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  v_uid uuid := auth.uid();
  v_topic text[] := regexp_match(p_topic,
    '^quillmoor-(match|bossrush)-([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})(-m)?$');
begin
  if private.is_deleted(v_uid) then
    return false;
  end if;
  if p_topic ~ '^quillmoor-(io|aon|aoncamp)-[a-z0-9]+-2$' then
    -- Menus count the players of a world before anybody signs in.
    return v_uid is not null or (p_kind = 'presence' and not p_write);
  end if;
  if v_uid is null then
    return false;
  end if;
  if v_topic[1] = 'match' and v_topic[3] is null then
    -- Doesn't ask for a seat: players finish their round after the host has closed the room.
    return exists (select from private.room_rounds where match_id = v_topic[2]::uuid and v_uid = any (players));
  elsif v_topic[1] = 'bossrush' then
    return exists (select from private.boss_members where run_id = v_topic[2]::uuid and user_id = v_uid);
  end if;
  return p_topic ~ '^quillmoor-heroes-h[0-9]+$';
end $$;

-- All clients derive the round's plan from the seat list, so seats that were given up are deleted now. A seat
-- that its owner is writing at this moment is skipped: waiting for it could end in a deadlock.
create or replace function private.start_round(p_room uuid, p_round int, p_world text) returns void
language plpgsql set search_path = '' as $$
declare
  v_room public.rooms;
begin
  select * into v_room from public.rooms where id = p_room;
  -- Every round leaves rows behind for a day. No honest host starts this many, in all rooms together.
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
  delete from private.room_rounds where created_at < now() - interval '1 day';
end $$;

do $$
declare
  v_table regclass;
begin
  for v_table in
    select distinct conrelid from pg_constraint c
    where confrelid = 'auth.users'::regclass and connamespace in ('public'::regnamespace, 'private'::regnamespace)
      and not exists (select from pg_trigger where tgrelid = conrelid and tgname = 'need_account')
  loop
    execute format('create trigger need_account before insert on %s
      for each statement execute function private.need_account()', v_table);
  end loop;
end $$;

select private.open_calls();
