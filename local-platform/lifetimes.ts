/** In seconds. A test shortens what it wants to see end. */
export interface Lifetimes {
  /** Of the identity server's token. */
  accessToken: number
  /** How long a refresh token that was used already still works. */
  refreshGrace: number
  serviceToken: number
  /** Of an address of the object storage. */
  signedAddress: number
}

export const usualLifetimes = (): Lifetimes => ({
  accessToken: 3600,
  refreshGrace: 10,
  serviceToken: 3600,
  signedAddress: 15 * 60,
})
