/** Whose data the storage holds after a logout. */
export const NOBODY = '/'

/** Whose data the storage holds, as `session_owner` tells it. */
export const sessionOwner = (tenantId: string, userId: number | string) => `${tenantId}/${userId}`
