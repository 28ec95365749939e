import type { MaterialTransaction } from '#/data/queryapi/records'
import type { MaterialTransactionDocket } from '#/data/queryapi/writes/materialTransactions'

/** A form shows the first docket of an item; a change has to send the others too, or they are lost. */
export const otherDockets = ({ dockets }: MaterialTransaction): MaterialTransactionDocket[] =>
  dockets
    .slice(1)
    .map(({ image, number, docket_date }) => ({ image: image ? { path: image } : null, number, docket_date }))
