import { isoDatePart } from '#/util/dates'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments } from '#/data/dashboard/documents'
import { getAllocationSubjects, getForm } from '#/data/queryapi/reads'
import type { Form, LegacyAllocation } from '#/data/queryapi/records'
import { OfflineStore } from '#/offline/OfflineStore'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import { encodeGlobalId } from '#/util/globalId'
import type { ExistingFormResult } from '../editor/FormEditing'

interface Named {
  id: number
  name: string | null
}
const labelled = ({ id, name: label }: Named) => ({ id, label })

/** What the shift's record knows of the records that the form asks for. */
function prefillAllocationData(form: Form, allocation: LegacyAllocation): ExistingFormResult {
  const { id, date, my_assets, order, user } = allocation
  const asset = my_assets?.[0]?.asset
  return {
    allocation: { id, date },
    form: { id: form.id },
    ...(order && { order_id: order.id, order_resource_date_id: id }),
    ...(form.require_asset && asset && { asset: labelled(asset) }),
    ...(form.require_client &&
      order?.client && {
        client: labelled(order.client),
        ...(form.require_project && order.project && { project: labelled(order.project) }),
      }),
    ...(form.require_worker && user && { worker: { id: user.id, label: user.full_name } }),
  }
}

/** The same from the day that the device has. */
function fromCachedDay(form: Form | null, formId: number, id: number): ExistingFormResult | undefined {
  const allocation = dashboardCache().readFragment({
    id: cacheId('TrackingAllocation', encodeGlobalId('TrackingAllocation', id)!),
    fragment: fragments.trackingAllocation,
    fragmentName: 'trackingAllocation',
  })
  if (!allocation) return undefined
  const { shift, order, asset, site } = allocation
  const { user } = AppStore
  return {
    allocation: { id, date: shift ? isoDatePart(shift.startAt) : undefined },
    form: { id: formId },
    order_resource_date_id: id,
    ...(order && { order_id: order.orderId }),
    ...(asset && { asset: labelled({ id: asset.assetId, name: asset.name }) }),
    ...(site?.client && { client: labelled({ id: site.client.clientId, name: site.client.name }) }),
    ...(site?.project && { project: labelled({ id: site.project.projectId, name: site.project.name }) }),
    ...(form?.require_worker && user && { worker: { id: user.user_id, label: user.fullName } }),
  }
}

/** What a form of a shift begins with. It belongs to the shift also when nothing can be had of that. */
export async function prefillFromShift(formId: string, allocationId: string): Promise<ExistingFormResult> {
  const isOnDevice = FeatureFlags.appEnableDailyLog.isEnabled() && OfflineStore.isOffline
  const [form, allocation] = await Promise.all([
    getForm(formId),
    isOnDevice ? null : getAllocationSubjects(allocationId),
  ])
  if (form && allocation) return prefillAllocationData(form, allocation)
  const id = Number(allocationId)
  return (
    fromCachedDay(form, Number(formId), id) ?? {
      form: { id: Number(formId) },
      allocation: { id },
      order_resource_date_id: id,
    }
  )
}
