import type { QueryResult } from '../../clients/GraphQLBatchClient'
import type { Once } from '../../clients/ApiClient'
import { nobodyCanTell, sendOnce } from '#/data/writing/sendOnce'

/** Sends an e-mail that the back end writes; `letter` tells it from others. */
export const sendEmail = <Body>(
  letter: object,
  draft: string,
  send: (options: Once) => Promise<QueryResult<Body>>,
): Promise<QueryResult<Body>> =>
  sendOnce(
    {
      name: 'email',
      find: nobodyCanTell,
      send: (_: object, options): Promise<QueryResult<Body>> => send(options),
    },
    letter,
    { draft },
  )
