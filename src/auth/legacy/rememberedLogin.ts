import { AppStore } from '#/state/stores/AppStore'
import { rememberedPassword } from '#/offline/rememberedPassword'
import { storageService } from '#/offline/storageService'

export interface LoginInput {
  login_id: string
  username: string
  password: string
  /** "uk" exists on the login screens only: it is served as "us". */
  region: string
  rememberMe: boolean
}

/** One byte for each character; what doesn't fit, and the mark of that, is written in percent signs first. */
const encode = (name: string) =>
  // oxlint-disable-next-line no-control-regex
  btoa(/^[\0-$&-\xff]*$/.test(name) ? name : encodeURIComponent(name))

function decode(stored: string): string {
  try {
    const name = atob(stored)
    return name.includes('%') ? decodeURIComponent(name) : name
  } catch {
    return ''
  }
}

/** What the login screens begin with; an unset region is Australia. */
export async function readRememberedLogin(): Promise<LoginInput> {
  const { client_id, username, region, rememberme } = await storageService.getUserData()
  return {
    login_id: client_id ?? '',
    username: decode(username ?? ''),
    password: (await rememberedPassword.get()) ?? '',
    region: region && region !== 'none' ? region : 'aus',
    rememberMe: rememberme ?? true,
  }
}

export async function rememberUser({ login_id, username }: Pick<LoginInput, 'login_id' | 'username'>) {
  await storageService.setItem('client_id', login_id)
  await storageService.setItem('username', encode(username))
}

/** A phone keeps the login when the user wants it; a browser keeps the Client ID alone. */
export async function rememberLogin(input: LoginInput): Promise<void> {
  const { isWebClient } = AppStore.device
  if (!isWebClient && input.rememberMe) {
    await storageService.setItem('rememberme', true)
    await rememberUser(input)
    await rememberedPassword.set(input.password)
    return
  }
  if (isWebClient) await storageService.setItem('client_id', input.login_id)
  else await storageService.removeItem('client_id')
  await storageService.removeItem('rememberme')
  await storageService.removeItem('username')
  await rememberedPassword.remove()
}
