import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { requestPasswordReset } from '#/data/dashboard/documents'
import { rememberedPassword } from '#/offline/rememberedPassword'
import { storageService } from '#/offline/storageService'
import { GraphqlFetchClient } from './GraphqlFetchClient'
import { hasEmptyField } from './login'
import { rememberUser, type LoginInput } from './rememberedLogin'

/** Asks for an e-mail with which the user sets a new password. */
export async function passwordReset(
  input: Pick<LoginInput, 'login_id' | 'username' | 'region'>,
): Promise<void> {
  const { login_id, username } = input
  if (hasEmptyField({ login_id, username })) return
  const region = servedRegion(input.region)
  void storageService.setItem('region', region)
  const variables = { clientId: login_id.trim(), username: username.trim() }
  const answer = await new GraphqlFetchClient(region).query(requestPasswordReset, variables)
  if (!answer.success) return
  await rememberUser(input)
  await rememberedPassword.remove()
  await DialogStore.open({ title: 'login.reset.success' })
  RouteStore.pop()
}

/** The United Kingdom has no services of its own. */
export const servedRegion = (region: string) => (region === 'uk' ? 'us' : region)
