import { runInAction } from 'mobx'
import { personalClient } from '#/data/clients/GraphQLBatchClient'
import { OfflineStore } from '#/offline/OfflineStore'
import { AppStore } from '#/state/stores/AppStore'

const query = /* GraphQL */ `
  query getSystemMessageList($version: String!) {
    SystemMessages(version: $version)
  }
`

/** What the platform has to say to the users of this version. */
export async function getSystemMessageList(): Promise<void> {
  const { device, session } = AppStore
  await device.ready
  if (OfflineStore.isOffline) return
  const variables = { version: device.gt1Version }
  const answer = await personalClient.query<{ SystemMessages: string[] }>({ query, variables }, false)
  if (!answer.success || session !== AppStore.session) return
  runInAction(() => {
    AppStore.systemMessages = answer.body.SystemMessages
  })
}
