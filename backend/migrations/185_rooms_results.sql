-- How a round ended, as its players have seen it. Every client judges a round by what it hears, and whoever was away
-- has missed some: it takes the result of those who watched. Their word stays here after they have gone on into the
-- next round.
create table private.round_results (
  room_id uuid not null,
  round int not null,
  user_id uuid not null references auth.users on delete cascade,
  told_at timestamptz not null default clock_timestamp(),
  places jsonb not null, -- the first place first
  primary key (room_id, round, user_id),
  foreign key (room_id, round) references private.room_rounds on delete cascade
);

-- Keeps the caller's first word, if one is given, and answers with everybody's, the first told first. None is
-- preferred here: who has watched the round knows better than the server which of them can be true.
create function public.online_round_results(p_room_id uuid, p_round int, p_places jsonb default null) returns jsonb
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
    insert into private.round_results (room_id, round, user_id, places)
      values (p_room_id, p_round, v_uid, p_places) on conflict do nothing;
  end if;
  return (select coalesce(jsonb_agg(places order by told_at), '[]') from private.round_results
    where room_id = p_room_id and round = p_round);
end $$;

select private.open_calls('online_round_results');
