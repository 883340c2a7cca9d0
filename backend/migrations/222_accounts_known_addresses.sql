-- Strangers who guess at an account's password must not shut out its owner.

-- Where each account was last signed in. Tries to sign in from there don't count for the account. Only the local
-- server writes it: the hosted service limits sign-ins itself.
create table private.known_addresses (
  user_id uuid primary key references auth.users on delete cascade,
  hashes text[] not null -- of the last ten addresses, the newest first
);
revoke all on private.known_addresses from public, anon, authenticated;

do $$ begin
  -- Tests run this file without the one that makes the function.
  if to_regprocedure('private.need_account()') is not null then
    create trigger need_account before insert on private.known_addresses
      for each statement execute function private.need_account();
  end if;
end $$;

select private.open_calls();
