/*
 * Lets the user pick one worker role, from the recommended ones or from a paged query of the
 * others. The search text is held in the picker, filters the recommended roles on the device and
 * goes into the query for the rest. Unlike a list whose query leaves out the recommended records,
 * this one removes them itself from the pages that were loaded.
 */
import { IonList } from '@ionic/react'
import { useState } from 'react'
import { ChoiceItem } from '#/components/kit/ChoiceItem'
import { PagedRows } from '#/components/kit/PagedRows'
import { PickerFrame, type ViewContext } from '#/components/kit/PickerFrame'
import { usePagedList } from '#/components/kit/usePagedList'
import { getWorkerRoles, type WorkerRoleFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { RecommendedFirst } from './RecommendedFirst'

interface WorkerRolePickerProps {
  viewContext?: ViewContext
  /** Global id. */
  selectedRoleId?: string | null
  onRoleSelect: (role: WorkerRoleFragment) => void
  onBack: () => void
  /** These come first, and all the others behind a tap. */
  recommendedRoles?: readonly WorkerRoleFragment[]
  recommendedTitle?: string
  /**
   * Told of the text in addition to the picker's own state. The lists depend on that state alone,
   * so they work the same without this callback.
   */
  onSearch?: (text: string) => void
}

/** Chooses what a worker works as: the tenant's task. */
export function WorkerRolePicker({
  viewContext = 'page',
  onBack,
  recommendedRoles = [],
  recommendedTitle = t('siteDiary.roles.recommended'),
  onSearch,
  ...selection
}: WorkerRolePickerProps) {
  // Feeds both groups, so it must be set even when the caller listens to the search as well.
  const [search, setSearch] = useState('')
  return (
    <PickerFrame
      viewContext={viewContext}
      title={t('timesheet.roleSelector.title')}
      onBack={onBack}
      backText={t('Cancel')}
      searchPlaceholder={t('timesheet.role.searchPlaceholder')}
      onSearch={(text) => {
        setSearch(text)
        onSearch?.(text)
      }}
    >
      <RecommendedFirst
        recommended={recommendedRoles}
        nameOf={({ name }) => name}
        search={search}
        title={recommendedTitle}
        emptyMessage={t('timesheet.role.notFound')}
        showOthersText={t('siteDiary.roles.showOther')}
        othersTitle={t('siteDiary.roles.other')}
        rows={(roles) => <RoleRows {...selection} roles={roles} />}
        others={<OtherRoleList {...selection} search={search} without={recommendedRoles} />}
      />
    </PickerFrame>
  )
}

type Selection = Pick<WorkerRolePickerProps, 'selectedRoleId' | 'onRoleSelect'>

/**
 * Draws the recommended roles and the others alike. The callback gets the role object of the
 * tapped row, so both sources have to supply complete `WorkerRoleFragment` values.
 */
const RoleRows = ({
  roles,
  selectedRoleId,
  onRoleSelect,
}: Selection & { roles: readonly WorkerRoleFragment[] }) => (
  <IonList>
    {roles.map((role) => (
      <ChoiceItem key={role.id} isChosen={role.id === selectedRoleId} onClick={() => onRoleSelect(role)}>
        {role.name}
      </ChoiceItem>
    ))}
  </IonList>
)

interface OtherRoleListProps extends Selection {
  search: string
  /**
   * Matched by id; the other fields of these roles play no part.
   */
  without: readonly WorkerRoleFragment[]
}

function OtherRoleList({ search, without, ...selection }: OtherRoleListProps) {
  // The query sorts by name, and the filter and map below keep that order.
  const list = usePagedList(
    getWorkerRoles,
    { input: { search, orderBy: 'ASC_NAME' } },
    (data) => data.workerRoles,
  )
  // With A and B recommended, loaded nodes A, B and C leave only C. Nodes A and B alone leave
  // nothing although the list itself isn't empty, which is why `isEmpty` is worked out from these
  // roles and passed on. The map names each field that goes on to `onRoleSelect`: one that is
  // added to the query doesn't arrive there until it is listed here too.
  const roles = list.nodes
    .filter(({ id }) => !without.some((role) => role.id === id))
    .map(({ __typename, id, name, workerRoleId, requirements }) => ({
      __typename,
      id,
      name,
      workerRoleId,
      requirements,
    }))
  return (
    <PagedRows
      list={list}
      isEmpty={roles.length === 0}
      errorMessage={t('timesheet.role.error')}
      emptyMessage={t('timesheet.role.notFound')}
    >
      <RoleRows {...selection} roles={roles} />
    </PagedRows>
  )
}
