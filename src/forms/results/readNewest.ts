import { getFormResult } from '#/data/queryapi/reads'
import type { FormResult } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'

/** A result as it is now, not as a list had it; null when it can't be had. */
export function readNewest(id: string, { isQuiet = true } = {}): Promise<FormResult | null> {
  PagedStore.formResults.flushCache()
  return getFormResult(id, { isQuiet })
}
