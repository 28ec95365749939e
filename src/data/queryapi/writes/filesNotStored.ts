import { t } from '#/foundation/texts/translator'
import { failed, NOT_SENT, type ApiResult } from '../../clients/ApiResult'
import { reportApiError } from '../../clients/reportApiError'

/** The answer to a write that was held back because its files could not be stored. */
export function filesNotStored(showDialog = true): ApiResult<never> {
  const error = t('error.s3Upload')
  void reportApiError({ error: new Error(error), showRawError: true, showDialog })
  return failed(NOT_SENT, error)
}
