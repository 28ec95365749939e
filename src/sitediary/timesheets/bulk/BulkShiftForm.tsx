/*
 * Edits one shift whose workers all get the same activities and allowances. Only the open state of
 * the sheet for adding lives here; everything else comes through props, and changes go back as
 * whole new lists by way of edit. Workers are of two kinds: scheduled ones, taken out and brought
 * back by allocation id, and loose ones, held in the shift together with a role.
 */
import { useState } from 'react'
import { Divider } from '#/components/kit/Divider'
import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { TimesheetOverview } from '#/timesheets/cards/Overview'
import { TimesheetActivityList } from '#/timesheets/editor/activities/TimesheetActivityList'
import { validateTimesheetEntry } from '#/timesheets/editor/validateTimesheetEntry'
import { AllowancePicker } from '#/timesheets/pickers/AllowancePicker'
import { autoAddedBreakIds } from '#/timesheets/record/breaks'
import { closeActivityGap, insertActivity } from '#/timesheets/record/entries'
import { earliestStart, isoDatePart, latestEnd } from '#/util/dates'
import { AddSectionButton } from '../../parts/AddSectionButton'
import { DiaryOrder } from '../../parts/DiaryOrder'
import type { SiteDiaryData } from '../../useSiteDiary'
import { orderActivityIds } from '../orderActivityIds'
import { rolesOf, WorkerThenRoleSheet, workersOf } from '../WorkerThenRoleSheet'
import { BulkWorkerList } from './BulkWorkerList'
import { shiftHours, type BulkShift, type ShiftEdits } from './bulkShifts'
import type { useSiteDiaryBulkTimesheets } from './useSiteDiaryBulkTimesheets'

/**
 * Takes over the hook's result as it is, except shifts and hasChanges: the form gets its single
 * shift as a prop of its own.
 */
interface BulkShiftFormProps extends Omit<
  ReturnType<typeof useSiteDiaryBulkTimesheets>,
  'shifts' | 'hasChanges'
> {
  shift: BulkShift
  siteDiary: SupervisorSiteDiaryFragment
  trackingAllocations: SiteDiaryData['trackingAllocations']
}

/** One shift: its workers, and the work, breaks and allowances that they all get. */
export function BulkShiftForm(props: BulkShiftFormProps) {
  const { shift, siteDiary, trackingAllocations, busyIds, removedFrom, remove, bringBack } = props
  const { key, activities, allowances, looseWorkers, allocations } = shift
  // The sheet this opens offers the workers removed from the shift first, and leaves out those
  // that busyIds names and the loose ones already added.
  const [isAdding, setAdding] = useState(false)
  // Binds the key of this shift, so the handlers below name only the fields that change.
  const edit = (change: ShiftEdits) => props.edit(key, change)
  // Used twice: as the workers the sheet recommends, and in takeWorker to find the allocation to
  // bring back.
  const removed = removedFrom(key)
  const workers = allocations.length + looseWorkers.length
  // Hours for a single worker, multiplied by the number of workers in the overview. With 8 hours
  // of work, three allocations and one loose worker, it shows 8 * 4 = 32.
  const hours = shiftHours(shift)
  return (
    <>
      <DiaryOrder order={siteDiary.order} />
      <TimesheetOverview
        title={t('siteDiary.overview.title')}
        date={siteDiary.date}
        startAt={earliestStart(activities)}
        endAt={latestEnd(activities)}
        workHours={hours.work * workers}
        breakHours={hours.breaks * workers}
      />
      <Divider />
      <BulkWorkerList
        workers={[
          ...allocations.map(({ id, worker, shift: scheduled }) => ({
            key: id,
            fullName: worker!.fullName,
            avatarUrl: worker!.avatarUrl,
            roleName: scheduled?.workerRole?.name,
            // Goes by allocation id, the same kind of id that bringBack takes to undo it.
            onRemove: () => remove(id),
          })),
          ...looseWorkers.map((loose, place) => ({
            key: `${loose.worker.id} ${place}`,
            fullName: loose.worker.fullName,
            avatarUrl: loose.worker.avatarUrl,
            roleName: loose.role.name,
            // Compares the objects themselves and not the worker ids, so exactly the entry of this
            // row goes.
            onRemove: () => edit({ looseWorkers: looseWorkers.filter((other) => other !== loose) }),
          })),
        ]}
      />
      <AddSectionButton text={`+ ${t('siteDiary.addWorker')}`} onClick={() => setAdding(true)} />
      <Divider />
      <TimesheetActivityList
        timesheetDate={isoDatePart(shift.startAt)}
        shift={shift}
        zone={shift.zone}
        activities={activities}
        projectId={siteDiary.site?.project?.id}
        orderActivityIds={orderActivityIds(siteDiary)}
        onCreate={(entry) => edit({ activities: insertActivity(entry, activities) })}
        onUpdate={(entry) => {
          // The same call as for a new entry, so insertActivity has to cope with an entry whose
          // earlier form is already in the list.
          edit({ activities: insertActivity(entry, activities) })
          autoAddedBreakIds([])
        }}
        onDelete={(id) => edit({ activities: closeActivityGap(id, activities) })}
        validate={(entry) => validateTimesheetEntry(entry, activities)}
      />
      <Divider />
      <AllowancePicker allowances={allowances} onSave={(chosen) => edit({ allowances: chosen })} />
      <WorkerThenRoleSheet
        isOpen={isAdding}
        onClose={() => setAdding(false)}
        scheduledWorkers={workersOf(removed)}
        scheduledRoles={rolesOf(trackingAllocations)}
        excludedIds={[...busyIds(shift), ...looseWorkers.map(({ worker }) => Number(worker.id))]}
        takeWorker={({ id }) => {
          // The picker's id is a string and workerId a number, so they are compared as strings.
          const allocation = removed.find(({ worker }) => String(worker?.workerId) === id)
          // Not one of the removed, so the sheet goes on to ask for a role and the worker ends up
          // among the loose ones.
          if (!allocation) return false
          // A removed worker comes back with the allocation they had, which is why no role is
          // asked.
          bringBack(allocation.id)
          setAdding(false)
          return true
        }}
        onChosen={(worker, role) => {
          // Builds a new array with the worker at the end instead of changing the one held by the
          // shift.
          edit({ looseWorkers: [...looseWorkers, { worker, role }] })
          setAdding(false)
        }}
      />
    </>
  )
}
