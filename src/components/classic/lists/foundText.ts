import { t } from '#/foundation/texts/translator'

/** "1 item found"; none at all are "0 items". */
export const foundText = (count: number): string =>
  t(count === 1 ? 'search.found.single' : 'search.found.plural', count)
