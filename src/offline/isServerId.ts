/** Ids made on the device are times in milliseconds, far longer than those that the server gives. */
export const isServerId = (id: number | string | null | undefined): boolean => !!id && String(id).length < 11
