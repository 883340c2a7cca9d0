-- A call without a session has a code of its own. A device that wakes from a long sleep may call before it has renewed
-- its sign-in, and takes a plain exception for the last word on a reward.
create or replace function private.uid() returns uuid
language plpgsql stable set search_path = '' as $$
declare
  v_uid uuid := auth.uid();
begin
  if v_uid is null then
    raise exception 'not authenticated' using errcode = 'insufficient_privilege';
  end if;
  return v_uid;
end $$;

select private.open_calls();
