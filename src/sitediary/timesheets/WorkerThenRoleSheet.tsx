/*
 * Lets the user pick a worker and then a role, in one sheet with two steps, and derives the
 * workers and roles to recommend from allocations. After a worker is picked, takeWorker may settle
 * the matter at once; otherwise the role picker follows and onChosen gets both. The sheet does not
 * close itself after a choice, so the callbacks have to do that.
 */
import { useState } from 'react'
import { Sheet } from '#/components/kit/Sheet'
import type {
  SupervisorTrackingAllocationFragment,
  WorkerFragment,
  WorkerRoleFragment,
} from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { OtherWorkersPicker } from '#/timesheets/pickers/OtherWorkersPicker'
import { WorkerRolePicker } from '#/timesheets/pickers/WorkerRolePicker'

type Allocations = readonly SupervisorTrackingAllocationFragment[]

/** Each worker once, by their database id as the picker wants it. */
export const workersOf = (allocations: Allocations): WorkerFragment[] =>
  distinct(
    allocations.flatMap(({ worker }) =>
      worker
        ? {
            __typename: 'Worker' as const,
            id: String(worker.workerId),
            fullName: worker.fullName,
            avatarUrl: worker.avatarUrl,
          }
        : [],
    ),
  )

/** What the crew was scheduled as. */
export const rolesOf = (allocations: Allocations): WorkerRoleFragment[] =>
  distinct(
    allocations.flatMap(({ shift }) =>
      shift?.workerRole ? { ...shift.workerRole, requirements: null } : [],
    ),
  )

/**
 * Keeps an item only where its id occurs first, so ids 7, 3, 7 leave 7 and 3 in that order; the
 * last one is dropped because findIndex gives 0 and not 2.
 */
const distinct = <Item extends { id: unknown }>(items: Item[]): Item[] =>
  items.filter(({ id }, place) => items.findIndex((other) => other.id === id) === place)

interface WorkerThenRoleSheetProps {
  isOpen: boolean
  onClose: () => void
  /** These come first. */
  scheduledWorkers: readonly WorkerFragment[]
  scheduledRoles: readonly WorkerRoleFragment[]
  /** By their database ids: who is there already. */
  excludedIds?: readonly number[]
  /** Takes a worker of whom no role has to be told, and says so. */
  takeWorker: (worker: WorkerFragment) => boolean
  /**
   * Called only after takeWorker has returned false for this worker and a role has been picked.
   */
  onChosen: (worker: WorkerFragment, role: WorkerRoleFragment) => void
}

/** Chooses a worker, and then what they worked as. */
export const WorkerThenRoleSheet = ({ isOpen, onClose, ...steps }: WorkerThenRoleSheetProps) => (
  <Sheet isOpen={isOpen} onClose={onClose}>
    <Steps {...steps} onClose={onClose} />
  </Sheet>
)

function Steps(props: Omit<WorkerThenRoleSheetProps, 'isOpen'>) {
  // Scheduled workers are recommended already, so their ids join excludedIds in the list of those
  // to leave out.
  const { onClose, scheduledWorkers, scheduledRoles, excludedIds = [], takeWorker, onChosen } = props
  // Kept when the user goes back from the role, so the picker still marks the worker chosen
  // before; only isAtRole decides which step shows.
  const [worker, setWorker] = useState<WorkerFragment>()
  const [isAtRole, setAtRole] = useState(false)
  if (worker && isAtRole)
    return (
      <WorkerRolePicker
        viewContext="modal"
        recommendedRoles={scheduledRoles}
        recommendedTitle={t('siteDiary.roles.scheduled')}
        onBack={() => setAtRole(false)}
        onRoleSelect={(role) => onChosen(worker, role)}
      />
    )
  return (
    <OtherWorkersPicker
      recommendedWorkers={scheduledWorkers}
      recommendedTitle={t('siteDiary.recommendedWorkers')}
      excludeWorkerIds={[...scheduledWorkers.map(({ id }) => Number(id)), ...excludedIds]}
      selectedWorkerId={worker?.id}
      handleCancel={onClose}
      handleWorkerSelect={(chosen) => {
        // True ends it here: no role is asked and the step stays as it is.
        if (takeWorker(chosen)) return
        setWorker(chosen)
        setAtRole(true)
      }}
    />
  )
}
