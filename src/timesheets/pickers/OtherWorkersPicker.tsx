/*
 * Renders a modal picker that returns one worker, taken from a recommended few or from a paged
 * query of the others. The search text lives in the picker's state: the frame writes it,
 * `RecommendedFirst` filters the recommended workers with it on the device, and the query for the
 * others gets it as a variable. Both groups are drawn by the same rows, so a tap in either reports
 * the whole worker through the same callback.
 */
import { IonList } from '@ionic/react'
import { useState } from 'react'
import { AvatarRowSkeleton } from '#/components/kit/AvatarRowSkeleton'
import { ChoiceItem } from '#/components/kit/ChoiceItem'
import { InitialsAvatar } from '#/components/kit/InitialsAvatar'
import { PagedRows } from '#/components/kit/PagedRows'
import { PickerFrame } from '#/components/kit/PickerFrame'
import { usePagedList } from '#/components/kit/usePagedList'
import { type WorkerFragment, workers as workersQuery } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { RecommendedFirst } from './RecommendedFirst'

interface OtherWorkersPickerProps {
  handleCancel: () => void
  handleWorkerSelect: (worker: WorkerFragment) => void
  /**
   * Compared with the id of each row, so null or undefined leaves no row chosen.
   */
  selectedWorkerId?: WorkerFragment['id'] | null
  /** These come first, and all the others behind a tap. */
  recommendedWorkers?: readonly WorkerFragment[]
  recommendedTitle?: string
  /** Not among the others. */
  excludeWorkerIds?: readonly number[]
}

/** Chooses a worker: one of those who are scheduled, or any other of the tenant. */
export function OtherWorkersPicker({
  handleCancel,
  recommendedWorkers = [],
  recommendedTitle,
  excludeWorkerIds = [],
  ...selection
}: OtherWorkersPickerProps) {
  // Kept above both lists, so a text typed before the others are opened already applies when they
  // mount and query.
  const [search, setSearch] = useState('')
  return (
    <PickerFrame
      viewContext="modal"
      title={t('siteDiary.bulkTimesheets.add.header')}
      onBack={handleCancel}
      backText={t('siteDiary.bulkTimesheets.add.cancel')}
      searchPlaceholder={t('siteDiary.bulkTimesheets.add.search')}
      onSearch={setSearch}
    >
      <RecommendedFirst
        recommended={recommendedWorkers}
        nameOf={({ fullName }) => fullName}
        search={search}
        title={recommendedTitle}
        emptyMessage={t('siteDiary.noScheduledWorkers')}
        showOthersText={t('siteDiary.showRecommendedWorkers.button')}
        othersTitle={t('siteDiary.otherWorkers')}
        rows={(workers) => <WorkerRows {...selection} workers={workers} />}
        others={
          <OtherWorkerList
            {...selection}
            search={search}
            excludeWorkerIds={excludeWorkerIds}
            emptyMessage={
              recommendedWorkers.length > 0 ? t('siteDiary.noOtherWorkers') : t('siteDiary.noWorkers')
            }
          />
        }
      />
    </PickerFrame>
  )
}

/**
 * What the picker hands on untouched to the rows of both groups. It collects these with a rest
 * parameter, so a new prop that isn't destructured there travels along in the spread as well.
 */
type Selection = Pick<OtherWorkersPickerProps, 'selectedWorkerId' | 'handleWorkerSelect'>

/**
 * The choice is matched by id and not by object, since the selected worker is known here only by
 * its id. A worker without a name gets an empty alt text.
 */
const WorkerRows = ({
  workers,
  selectedWorkerId,
  handleWorkerSelect,
}: Selection & { workers: readonly WorkerFragment[] }) => (
  <IonList>
    {workers.map((worker) => (
      <ChoiceItem
        key={worker.id}
        isChosen={worker.id === selectedWorkerId}
        start={<InitialsAvatar src={worker.avatarUrl} alt={worker.fullName ?? ''} />}
        onClick={() => handleWorkerSelect(worker)}
      >
        {worker.fullName}
      </ChoiceItem>
    ))}
  </IonList>
)

interface OtherWorkerListProps extends Selection {
  search: string
  /**
   * The recommended workers are not added to this by the picker; a caller that wants them kept out
   * of the others has to name their ids too.
   */
  excludeWorkerIds: readonly number[]
  emptyMessage: string
}

function OtherWorkerList({ search, excludeWorkerIds, emptyMessage, ...selection }: OtherWorkerListProps) {
  // The exclusion goes into the query's variables, and the nodes that come back are shown as they
  // are. The spread makes a new array on each render, so these variables are equal by content and
  // not by identity.
  const list = usePagedList(
    workersQuery,
    { search, excludeWorkerIds: [...excludeWorkerIds] },
    (data) => data.workers,
  )
  return (
    <PagedRows
      list={list}
      errorMessage={t('siteDiary.otherWorkers.error')}
      emptyMessage={emptyMessage}
      placeholder={<WorkerRowSkeletons />}
    >
      <WorkerRows {...selection} workers={list.nodes} />
    </PagedRows>
  )
}

/**
 * The rows have no data and never change their order, so the index will do as key.
 */
const WorkerRowSkeletons = () => (
  <IonList>
    {Array.from({ length: 4 }, (_, row) => (
      <AvatarRowSkeleton key={row} />
    ))}
  </IonList>
)
