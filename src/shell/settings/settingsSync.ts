/** The settings' copy on the account; `accountSettings.ts` fills this when it loads. */
export const settingsSync: { queuePush: (() => void) | null } = { queuePush: null };
