import type { MaterialTransaction } from '#/data/queryapi/records'
import type { MaterialTransactionDocket } from '#/data/queryapi/writes/materialTransactions'

/** A form shows one docket of an item: the first with a picture. */
export const shownDocket = ({ dockets }: MaterialTransaction) => dockets.find(({ image }) => image)

/** A change has to send the others too, or they are lost. */
export const otherDockets = (item: MaterialTransaction): MaterialTransactionDocket[] =>
  item.dockets
    .filter((docket) => docket !== shownDocket(item))
    .map(({ image, number, docket_date }) => ({ image: image ? { path: image } : null, number, docket_date }))
