import { IonButton, IonLoading } from '@ionic/react'
import { ListHeader } from '#/components/kit/SectionHeader'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { AvatarRowSkeleton } from '#/components/kit/AvatarRowSkeleton'
import { askToLeave } from '#/components/kit/askToLeave'
import { Page } from '#/components/kit/Page'
import { PagedRows } from '#/components/kit/PagedRows'
import { useBusy, useOneAtATime } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { formatShortDate } from '#/util/dates'
import { MessageService } from '#/util/MessageService'
import { shiftTimeRangeText } from '../shiftTimes'
import { shiftAnalytics } from '../shifts/shiftAnalytics'
import { AddResourceSheets } from './AddResourceSheets'
import { AllocationAvatarItem } from './AllocationAvatarItem'
import { isStaged, type AllocationRow } from './AllocationRow'
import { readStaff, saveStaff } from './saveAllocations'
import { useShift } from './useShift'
import { useStagedAllocations } from './useStagedAllocations'

const text = (name: string) => t(`shiftDetails.allocations.${name}`)

/** Who and what works on a shift. What a supervisor changes here is sent when they save it. */
export const ShiftDetails = observer(function ShiftDetails({
  match,
}: RouteProps<'/myitems/orders/:id/shifts/:shiftId'>) {
  const { id, shiftId } = match.params
  const { shift, allocations, refetch } = useShift(shiftId)
  const staged = useStagedAllocations({ rows: allocations.nodes, areAll: !allocations.hasMore })
  const { rows } = staged
  const [isSaving, whileSaving] = useBusy()
  const [draft] = useState(() => crypto.randomUUID())
  const oneAtATime = useOneAtATime()
  useEffect(() => () => shiftAnalytics.forget(), [])

  const open = ({ id: allocationId }: AllocationRow) =>
    RouteStore.push('/myitems/orders/:id/shifts/:shiftId/allocations/:allocationId', {
      id,
      shiftId,
      allocationId,
    })
  const remove = (row: AllocationRow) => {
    staged.remove(row)
    if (row.worker) shiftAnalytics.removeWorker(row.worker.id)
  }

  const save = () =>
    whileSessionLasts(async (here) => {
      const { removals, additions, purgeRemovals: onRemoved } = staged
      const shown = { shown: allocations.nodes, areAll: !allocations.hasMore }
      const edit = { ...shown, removals, additions, draft, onRemoved }
      const result = await here(whileSaving(saveStaff(shiftId, edit)))
      if (result.success) {
        staged.purgeAdditions()
        shiftAnalytics.allocated(shift!.startAt)
        RouteStore.pop()
        MessageService.addMessage({ variant: 'success', text: text('save.success') })
        return
      }
      // Others may have staffed it too: who is gone is removed already, who is there is seen.
      void readStaff(shiftId).catch(() => undefined)
      const why = 'isChanged' in result ? [result.error] : [text('save.error'), result.error]
      const told = why.filter(Boolean).join(': ')
      MessageService.addMessage({ variant: 'error', text: told })
    })

  return (
    <Page
      title={t('shiftDetails.title')}
      onLeave={staged.exist && askToLeave}
      onRefresh={refetch}
      loading={
        allocations.isLoading &&
        ['30%', '60%'].map((width) => <AvatarRowSkeleton key={width} width={width} />)
      }
      missing={!shift && text('error')}
      footer={staged.exist && <IonButton onClick={() => void oneAtATime(save)}>{text('save')}</IonButton>}
    >
      {shift && (
        <p className="body-1 ion-padding-horizontal">
          {[
            shift.workerRole?.name,
            formatShortDate(shift.startAt),
            shiftTimeRangeText(shift.startAt, shift.endAt),
          ]
            .filter(Boolean)
            .join(' · ')}
        </p>
      )}
      {shift && (
        <AddResourceSheets
          shift={shift}
          // Nobody can be on a shift twice; a machine may have several who operate it.
          excludedWorkerIds={rows.flatMap(({ worker }) => worker?.id ?? [])}
          excludedAssetIds={staged.additions.flatMap(({ asset }) => asset?.id ?? [])}
          assetIdsAlone={rows.flatMap(({ worker, asset }) => (!worker && asset ? asset.id : []))}
          onPicked={staged.add}
        />
      )}
      <ListHeader text={text('list.header')} />
      <PagedRows
        list={allocations}
        isEmpty={rows.length === 0}
        errorMessage={text('error')}
        emptyMessage={text('noItems')}
      >
        <div role="list">
          {rows.map((row) => (
            <AllocationAvatarItem
              key={row.id}
              row={row}
              onClick={
                FeatureFlags.mobileSchedulingEnableConflicts.isEnabled() && !isStaged(row)
                  ? () => open(row)
                  : undefined
              }
              onRemove={() => remove(row)}
            />
          ))}
        </div>
      </PagedRows>
      <IonLoading isOpen={isSaving} message={text('saving')} />
    </Page>
  )
})
