import { randomUUID } from 'node:crypto'
import { exportJWK, generateKeyPair, jwtVerify, type CryptoKey, type JWK } from 'jose'
import { bearerToken } from '../caller'
import { Refusal, type Call } from '../http'
import type { Account, People } from '../people'

export interface SignedIn {
  account: Account
  /** The tenants that the token names: someone added later has to sign in anew. */
  tenantIds: string[]
}

/** Made once for a process: nothing else at the start takes as long. */
let keys: Promise<{ publicKey: CryptoKey; signingKey: JWK }> | undefined
async function makeKeys() {
  const { publicKey, privateKey } = await generateKeyPair('RS256', { extractable: true })
  return {
    publicKey,
    signingKey: { ...(await exportJWK(privateKey)), use: 'sig', alg: 'RS256', kid: randomUUID() },
  }
}

/** The tokens that the identity server gives out, as the other services check them. */
export class AccessTokens {
  private constructor(
    readonly issuer: string,
    readonly signingKey: JWK,
    private readonly publicKey: CryptoKey,
    private readonly people: () => People,
  ) {}

  static async make(issuer: string, people: () => People) {
    const { publicKey, signingKey } = await (keys ??= makeKeys())
    return new AccessTokens(issuer, signingKey, publicKey, people)
  }

  async authenticate({ headers }: Pick<Call, 'headers'>): Promise<SignedIn> {
    const { payload } = await jwtVerify(bearerToken(headers), this.publicKey, {
      issuer: this.issuer,
      typ: 'at+jwt',
    }).catch(() => {
      throw new Refusal(401, 'Unauthorised')
    })
    const account = this.people().account(payload.sub ?? '')
    if (!account) throw new Refusal(401, 'Unauthorised')
    return {
      account,
      tenantIds: Object.values(Object(payload.tenantUsers)).flatMap((users) => Object.keys(Object(users))),
    }
  }
}
