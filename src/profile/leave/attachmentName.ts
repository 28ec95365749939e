/** The name of the file at an address; an address without one has none. */
export const attachmentName = (address: string): string | undefined =>
  address.split(/[?#]/)[0]!.match(/\/([^/]+)$/)?.[1]
