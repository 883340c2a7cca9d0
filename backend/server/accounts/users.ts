/** The accounts themselves: who signs in with what, and what their tokens say of them. */
import type { Database } from "../db";
import { hashPassword } from "./passwords";

export interface User {
  id: string;
  email: string;
  password: string;
  created_at: Date;
  last_sign_in_at: Date | null;
  raw_app_meta_data: Record<string, unknown>;
  raw_user_meta_data: Record<string, unknown>;
}

interface NewUser {
  email: string;
  password: string;
  /** What the player may change, such as the wished name. */
  userData?: Record<string, unknown>;
  /** What only the server writes. */
  appData?: Record<string, unknown>;
}

/** The new account's id, or null when the e-mail address has one already. */
export async function createUser(
  db: Database,
  { email, password, userData = {}, appData = {} }: NewUser,
): Promise<string | null> {
  const [row] = await db.query<{ id: string }>(
    `insert into auth.users (email, password, raw_user_meta_data, raw_app_meta_data)
     values ($1, $2, $3, $4) on conflict (email) do nothing returning id`,
    [email, await hashPassword(password), userData, { provider: "email", providers: ["email"], ...appData }],
  );
  return row?.id ?? null;
}

export async function findUser(db: Database, by: "id" | "email", value: string): Promise<User | undefined> {
  return (await db.query<User>(`select * from auth.users where ${by} = $1`, [value]))[0];
}

export async function writeUserData(db: Database, id: string, data: Record<string, unknown>): Promise<User> {
  const sql = "update auth.users set raw_user_meta_data = $2 where id = $1 returning *";
  return (await db.query<User>(sql, [id, data]))[0];
}

/** As the client library expects a user. */
export function userRecord(user: User): Record<string, unknown> {
  return {
    id: user.id,
    aud: "authenticated",
    role: "authenticated",
    email: user.email,
    email_confirmed_at: user.created_at,
    confirmed_at: user.created_at,
    last_sign_in_at: user.last_sign_in_at,
    app_metadata: user.raw_app_meta_data,
    user_metadata: user.raw_user_meta_data,
    identities: [],
    created_at: user.created_at,
    updated_at: user.created_at,
  };
}
