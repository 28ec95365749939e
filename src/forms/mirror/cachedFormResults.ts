import type { Reference } from '@apollo/client'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { type FormFragment, fragments, getForms } from '#/data/dashboard/documents'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import type { FormResultCacheAction } from '#/data/formResultMirror'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import type { FormResultPayload } from '#/data/queryapi/writes/payloads'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { encodeGlobalId } from '#/util/globalId'
import { makeLocalOnlyId } from '#/util/localIds'
import { buildCachedFormResult, findListed } from './buildCachedFormResult'

/** A form of the shift, or any other of the tenant's. */
async function findForm(
  shiftForms: readonly FormFragment[],
  formId: number,
): Promise<FormFragment | undefined> {
  const isIt = (form: FormFragment) => Number(form.formId) === Number(formId)
  const known = shiftForms.find(isIt)
  if (known) return known
  const answer = await AppStore.graphClient?.query({ query: getForms, fetchPolicy: 'network-only' })
  return answer?.data?.forms?.edges.map(({ node }) => node).find(isIt)
}

const allocationNamed = (id: EntityId) =>
  cacheId('TrackingAllocation', encodeGlobalId('TrackingAllocation', id)!)

const readForms = (allocationId: EntityId) =>
  dashboardCache().readFragment({
    id: allocationNamed(allocationId),
    fragment: fragments.trackingAllocationFormResults,
    fragmentName: 'trackingAllocationFormResults',
  })

const resultFragment = { fragment: fragments.formResult, fragmentName: 'formResult' }

/** A result that the server has told of, on whichever shift. */
const readResult = (id: EntityId) =>
  dashboardCache().readFragment({
    ...resultFragment,
    id: cacheId('FormResult', encodeGlobalId('FormResult', id)!),
  })

/**
 * The cards of a day read form results from the dashboard's cache, which hears nothing of the older APIs: what was written
 * there is written here too, so that nobody is asked for the same form again.
 */
export async function updateCachedFormResult(
  action: FormResultCacheAction,
  formResult: FormResultPayload,
): Promise<void> {
  const here = inThisSession()
  const id = formResult.id!
  const allocationId = formResult.allocation?.id ?? formResult.order_resource_date_id
  const shift = allocationId ? readForms(allocationId) : null
  const shiftForms = [...(shift?.requiredForms ?? []), ...(shift?.nonRequiredForms ?? [])]
  // A shared one may lie on the shift of somebody else.
  const form = readResult(id)?.form ?? (shift && (await here(findForm(shiftForms, formResult.form.id))))
  if (!form) return
  const listed = (shift && findListed(shift, id)) ?? readResult(id)
  const record = buildCachedFormResult(action, form, formResult, listed)
  const name = cacheId('FormResult', record.id)
  const list = form.collaborative ? 'collaborativeOrderFormResults' : 'myFormResults'
  const cache = dashboardCache()
  cache.batch({
    update() {
      cache.writeFragment({ ...resultFragment, id: name, data: record, overwrite: true })
      if (!listed)
        cache.modify<Record<typeof list, readonly Reference[]>>({
          id: allocationNamed(allocationId!),
          fields: { [list]: (results: readonly Reference[] | null) => [...(results ?? []), { __ref: name }] },
        })
    },
  })
}

/** A result that was made on the device has its id from the server. */
export const setCachedFormResultDbId = (localId: EntityId, serverId: EntityId): void =>
  void writeCacheFields(cacheId('FormResult', makeLocalOnlyId(Number(localId))), {
    formResultDbId: Number(serverId),
  })
