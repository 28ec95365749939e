import { runInAction } from 'mobx'
import { personalClient } from '#/data/clients/GraphQLBatchClient'
import { OfflineStore } from '#/offline/OfflineStore'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { list, text } from '#/util/parsers'

/** There may be none, or gaps between them. */
const messages = list(text)

const query = /* GraphQL */ `
  query getSystemMessageList($version: String!) {
    SystemMessages(version: $version)
  }
`

/** What the platform has to say to the users of this version. */
export const getSystemMessageList = (): Promise<void> =>
  whileSessionLasts(async (here) => {
    const { device } = AppStore
    await here(device.ready)
    if (OfflineStore.isOffline) return
    const variables = { version: device.gt1Version }
    const answer = await here(personalClient.query<{ SystemMessages: unknown }>({ query, variables }, false))
    runInAction(() => {
      if (answer.success) AppStore.systemMessages = messages(answer.body.SystemMessages) ?? []
    })
  })
