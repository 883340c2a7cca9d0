-- Only a round's players may join its channel in DAZIDA DE too: whoever is on it is believed.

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
  -- `heroes_my_match_state` enters a player before it names the round.
  return exists (select from private.heroes_players
    where no = substring(p_topic from '^quillmoor-heroes-h([1-9][0-9]{0,17})$')::bigint and user_id = v_uid);
end $$;

select private.open_calls();
