-- There are 9,000 room codes, and one host holds three at most. A new room is never refused for the old ones,
-- which closed tabs leave behind: it takes the place of the one that has been quiet longest.

create function private.limit_rooms() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_host uuid := auth.uid();
begin
  if (select count(*) from opened) > 1 then
    raise exception 'Open one room at a time.';
  end if;
  -- One after the other, so that rooms opened at the same time count each other.
  perform pg_advisory_xact_lock(hashtext('host:' || v_host));
  delete from public.rooms where id in (
    select r.id from public.rooms r
    where r.host_id = v_host and r.id not in (select id from opened)
    order by greatest(r.created_at, r.match_started_at,
      (select max(seen_at) from public.room_players where room_id = r.id)) desc
    offset 3 - (select count(*) from opened)
  );
  return null;
end $$;
create trigger limit_rooms after insert on public.rooms referencing new table as opened
  for each statement when (current_user in ('anon', 'authenticated')) execute function private.limit_rooms();

select private.open_calls();
