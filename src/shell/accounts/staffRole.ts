import { callRpc } from "../../core/rpc";

const STAFF_ROLES = ["owner", "super_admin", "admin"] as const;

export type StaffRole = (typeof STAFF_ROLES)[number] | "player";

/** Whatever the server answers that is no staff role is a player. */
export function normaliseRole(answer: unknown): StaffRole {
  return STAFF_ROLES.find((role) => role === answer) ?? "player";
}

/** The role of the signed-in account. Fails with the server's message. */
export async function getMyAdminLevel(): Promise<StaffRole> {
  return normaliseRole(await callRpc("my_admin_level"));
}
