import type { Adapter, AdapterPayload } from 'oidc-provider'

interface Row {
  payload: AdapterPayload
  until: number
}

const BELONG_TO_A_GRANT = ['AccessToken', 'AuthorizationCode', 'RefreshToken']

/** Sessions, codes and tokens in memory. A refresh token that was used already works again for a moment. */
export class IdentityStore {
  private readonly rows = new Map<string, Row>()

  constructor(private readonly graceSeconds: () => number) {}

  adapter(model: string): Adapter {
    const { rows } = this
    const key = (id: string) => `${model}:${id}`
    const find = (id: string): AdapterPayload | undefined => {
      const row = rows.get(key(id))
      if (!row || row.until < Date.now()) return undefined
      const { consumed, ...unused } = row.payload
      // The answer with the new token may have been lost on the way: the device asks again with the old one.
      const inGrace = typeof consumed === 'number' && Date.now() / 1000 - consumed < this.graceSeconds()
      return model === 'RefreshToken' && inGrace ? unused : row.payload
    }
    return {
      find: async (id) => find(id),
      findByUid: async (uid) => {
        const entry = [...rows].find(([k, { payload }]) => k.startsWith(key('')) && payload.uid === uid)
        return entry && find(entry[0].slice(key('').length))
      },
      findByUserCode: async () => undefined,
      upsert: async (id, payload, expiresIn) => {
        rows.set(key(id), { payload, until: expiresIn ? Date.now() + expiresIn * 1000 : Infinity })
      },
      consume: async (id) => {
        const row = rows.get(key(id))
        if (row) row.payload.consumed ??= Math.floor(Date.now() / 1000)
      },
      destroy: async (id) => void rows.delete(key(id)),
      revokeByGrantId: async (grantId) => {
        for (const [k, { payload }] of rows)
          if (payload.grantId === grantId && BELONG_TO_A_GRANT.some((name) => k.startsWith(name)))
            rows.delete(k)
      },
    }
  }
}
