/** The sign-up of kid accounts as the hosted service runs it; the local server has its own beside its database. */
import { householdOf } from "../server/addresses";
import { type KidAccounts, signUpKid } from "../server/kidSignup";

declare const Deno: {
  env: { get(name: string): string | undefined };
  serve(handler: (request: Request) => Promise<Response>): void;
};

const url = Deno.env.get("SUPABASE_URL");
const key = Deno.env.get("SUPABASE_SERVICE_ROLE_KEY") ?? "";

/** No cookies are involved, so the game may call from its web address and from the shells of the phone apps. */
const OPEN = {
  "access-control-allow-origin": "*",
  "access-control-allow-headers": "authorization, x-client-info, apikey, content-type",
};

async function ask<T>(method: string, path: string, body?: object): Promise<{ ok: boolean; data: T }> {
  const headers = { apikey: key, authorization: `Bearer ${key}`, "content-type": "application/json" };
  const answer = await fetch(`${url}/${path}`, { method, headers, body: body && JSON.stringify(body) });
  const data = (await answer.json().catch(() => null)) as T & { error_code?: string };
  if (!answer.ok && data?.error_code !== "email_exists") throw new Error(`${path}: ${answer.status}`);
  return { ok: answer.ok, data };
}

const accounts: KidAccounts = {
  gate: async (address) =>
    (await ask<string>("POST", "rest/v1/rpc/kid_signup_gate", { p_address: address })).data,
  async create(email, password, app_metadata) {
    const make = () =>
      ask("POST", "auth/v1/admin/users", { email, password, email_confirm: true, app_metadata });
    if ((await make()).ok) return true;
    // The domain never receives mail, so whoever took the name by an ordinary sign-up cannot have confirmed it.
    const { data: id } = await ask<string | null>("POST", "rest/v1/rpc/kid_squatter", { p_email: email });
    if (!id) return false;
    const { data: squatter } = await ask<{ email_confirmed_at?: string }>("GET", `auth/v1/admin/users/${id}`);
    if (squatter.email_confirmed_at) return false;
    await ask("DELETE", `auth/v1/admin/users/${id}`);
    return (await make()).ok;
  },
};

Deno.serve(async (request) => {
  if (request.method === "OPTIONS") return new Response(null, { status: 204, headers: OPEN });
  // The service puts the caller's address first. Whoever forges it gets past the limit for one address, not past that
  // for all.
  const address = householdOf(request.headers.get("x-forwarded-for")?.split(",")[0].trim() ?? "");
  const body = (await request.json().catch(() => null)) as Record<string, unknown> | null;
  const answer = await signUpKid(body ?? {}, address, accounts).catch((error) => {
    console.error(error.message);
    return { status: 500, body: { error: "server_error" } };
  });
  return Response.json(answer.body, { status: answer.status, headers: OPEN });
});
