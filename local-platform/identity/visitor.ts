import { createHash, randomBytes } from 'node:crypto'
import { clientId } from './index'

export interface Tokens {
  access_token: string
  refresh_token: string
  id_token: string
}

/** Plays a browser at the identity server without one: keeps cookies, follows the way back to the app. */
export class Visitor {
  readonly callback: string
  readonly clientId = clientId
  private readonly cookies = new Map<string, string>()

  constructor(private readonly origin: string) {
    this.callback = `${origin}/auth-callback.html`
  }

  /** Signs in with a password and changes the code for tokens. */
  async signIn(email: string, password = 'groundtally'): Promise<Tokens> {
    const verifier = randomBytes(32).toString('base64url')
    const page = await this.authorise({
      code_challenge: challengeOf(verifier),
      code_challenge_method: 'S256',
    })
    const back = await this.submit(page, { step: 'password', email, password })
    return (await this.exchange(codeOf(back), verifier)).json()
  }

  /** Opens the sign-in page; gives its address, or the one that leads back to the app. */
  authorise(more: Record<string, string>): Promise<Response> {
    const query = new URLSearchParams({
      client_id: clientId,
      response_type: 'code',
      scope: 'openid offline_access',
      redirect_uri: this.callback,
      state: 'state',
      prompt: 'login',
      ...more,
    })
    return this.open(`${this.origin}/identity/oauth2/authorize?${query}`)
  }

  submit(page: Response, form: Record<string, string>): Promise<Response> {
    return this.open(page.url, { method: 'POST', body: new URLSearchParams(form) })
  }

  exchange(code: string, verifier: string): Promise<Response> {
    return this.token({
      grant_type: 'authorization_code',
      code,
      redirect_uri: this.callback,
      code_verifier: verifier,
    })
  }

  refresh(refreshToken: string): Promise<Response> {
    return this.token({ grant_type: 'refresh_token', refresh_token: refreshToken })
  }

  /** Opens the logout page, whose form a browser sends by itself. */
  async logOut(address: string): Promise<Response> {
    const text = await (await this.open(address)).text()
    const [, action = ''] = /action="([^"]+)"/.exec(text) ?? []
    const [, xsrf = ''] = /name="xsrf" value="([^"]+)"/.exec(text) ?? []
    return this.open(action, { method: 'POST', body: new URLSearchParams({ xsrf, logout: 'yes' }) })
  }

  /** Whom the identity server's own pages know in this browser. */
  async isKnown(): Promise<boolean> {
    return (await this.open(`${this.origin}/identity/account/`)).ok
  }

  /** Stops at the app's own page, which this visitor doesn't need: its address holds the answer. */
  async open(address: string, init: RequestInit = {}): Promise<Response> {
    const cookie = [...this.cookies].map((pair) => pair.join('=')).join('; ')
    const answer = await fetch(address, { ...init, headers: { cookie }, redirect: 'manual' })
    for (const line of answer.headers.getSetCookie()) {
      const [, name, value] = /^([^=]+)=([^;]*)/.exec(line)!
      this.cookies.set(name, value)
    }
    const next = answer.headers.get('location')
    if (!next || next.startsWith(this.callback)) return answer
    return this.open(new URL(next, address).href)
  }

  private token(form: Record<string, string>): Promise<Response> {
    const body = new URLSearchParams({ client_id: clientId, ...form })
    return fetch(`${this.origin}/identity/oauth2/token`, { method: 'POST', body })
  }
}

export const challengeOf = (verifier: string) => createHash('sha256').update(verifier).digest('base64url')

/** The code in the address that leads back to the app. */
export function codeOf(back: Response): string {
  const location = back.headers.get('location')
  const code = location && new URL(location).searchParams.get('code')
  if (!code) throw new Error(`Not signed in: ${back.status} ${location ?? back.url}`)
  return code
}
