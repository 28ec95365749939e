import { runInAction } from 'mobx'
import { personalClient } from '#/data/clients/GraphQLBatchClient'
import { OfflineStore } from '#/offline/OfflineStore'
import { type Here, whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { list, text } from '#/util/parsers'

/** There may be none, or gaps between them. */
const messages = list(text)

const query = /* GraphQL */ `
  query getSystemMessageList($version: String!) {
    SystemMessages(version: $version)
  }
`

async function readMessages(here: Here): Promise<readonly string[] | null> {
  const { device } = AppStore
  await here(device.ready)
  if (OfflineStore.isOffline) return null
  const variables = { version: device.gt1Version }
  const answer = await here(personalClient.query<{ SystemMessages: unknown }>({ query, variables }, false))
  if (!answer.success) return null
  const told = messages(answer.body.SystemMessages) ?? []
  runInAction(() => (AppStore.systemMessages = told))
  return told
}

/** What the platform has to say to the users of this version; null when that can't be read. */
export const getSystemMessageList = async (): Promise<readonly string[] | null> =>
  (await whileSessionLasts(readMessages)) ?? null
