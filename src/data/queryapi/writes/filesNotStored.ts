import { t } from '#/foundation/texts/translator'
import { NOT_SENT, type ApiResult } from '../../clients/ApiResult'
import { reportApiError } from '../../clients/reportApiError'

/** The answer to a write that was held back because its files could not be stored; the user is told. */
export function filesNotStored(): ApiResult<never> {
  const error = t('error.s3Upload')
  void reportApiError({ error: new Error(error), showRawError: true })
  return { success: false, status: NOT_SENT, error, body: null }
}
