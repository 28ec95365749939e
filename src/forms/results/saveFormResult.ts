import { formResultMirror } from '#/data/formResultMirror'
import type { EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { isServerId } from '#/offline/isServerId'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { deliver, type DeliveryOptions, type Outcome } from './deliver'

/** Keeps an unfinished result; the repair of a submitted one stays submitted. */
export async function saveFormResult(
  formResult: EditedFormResult,
  options?: DeliveryOptions,
): Promise<Outcome> {
  const here = inThisSession()
  const record = { ...formResult, in_progress: formResult.in_progress ?? true }
  const outcome = await here(deliver(record, 'inProgressFormUpdate', options))
  if (outcome.success && !isServerId(formResult.id))
    await here(
      formResultMirror.updateCachedFormResult('createFirstFormResult', { ...record, id: outcome.id }),
    )
  return outcome
}

/** The first change of a visit to a result that the server has: whoever wrote the former answers stays known. */
export async function saveNewFormResultVersion(
  formResult: EditedFormResult,
  options?: DeliveryOptions,
): Promise<Outcome> {
  const here = inThisSession()
  const submit_location = formResult.form.require_geolocation
    ? await here(AppStore.getLocationService().getGeolocation())
    : { latitude: null, longitude: null }
  const record = { ...formResult, in_progress: formResult.in_progress ?? true, submit_location }
  const outcome = await here(deliver(record, 'inProgressFormUpdate', { ...options, asVersion: true }))
  if (outcome.success)
    await here(
      formResultMirror.updateCachedFormResult(
        record.in_progress ? 'createNewFormResultVersion' : 'submitFormResult',
        record,
      ),
    )
  return outcome
}
