/**
 * Pages that a child enters only with an account of their own. The boss rush and the all-or-nothing campaign are not
 * among them: those send everybody without an account to the sign-in page.
 */
export function isOnlineRoute(path: string): boolean {
  return /^\/(online\/?$|room\/|io(\/|$)|box-hunt(\/|$)|heroes)/.test(path);
}

/** The staff console. */
export const isAdminRoute = (path: string): boolean => /^\/admin\/?$/.test(path);
