/** Pages that a child enters only with an account of their own. */
export function isOnlineRoute(path: string): boolean {
  return /^\/(online\/?$|room\/|io(\/|$)|box-hunt(\/|$)|heroes)/.test(path);
}

/** The staff console. */
export const isAdminRoute = (path: string): boolean => /^\/admin\/?$/.test(path);
