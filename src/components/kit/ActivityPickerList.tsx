import { IonList } from '@ionic/react'
import { ListHeader } from './SectionHeader'
import type { ReactNode } from 'react'
import { listPageSize } from '#/util/listPaging'
import { getActivities, type ActivityEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { ChoiceItem } from './ChoiceItem'
import { PagedRows } from './PagedRows'
import { usePagedList } from './usePagedList'

export interface ActivityPickerListProps {
  header?: string
  search: string
  activityIds?: readonly string[]
  excludeActivityIds?: readonly string[]
  /** Shows the activities in the order of `activityIds`. */
  inGivenOrder?: boolean
  isHighlighted: (activity: ActivityEntityFragment) => boolean
  showUnits: boolean
  onTap: (activity: ActivityEntityFragment) => void
  footer?: ReactNode
}

export function ActivityPickerList({
  header,
  search,
  activityIds,
  excludeActivityIds,
  inGivenOrder = false,
  isHighlighted,
  showUnits,
  onTap,
  footer,
}: ActivityPickerListProps) {
  const list = usePagedList(
    getActivities,
    {
      // An order of its own can't be told from one page.
      first: inGivenOrder && activityIds ? Math.max(listPageSize, activityIds.length) : listPageSize,
      search,
      activityIds: activityIds && [...activityIds],
      excludeActivityIds: excludeActivityIds && [...excludeActivityIds],
    },
    (data) => data.activities,
  )
  // The break is an activity of the system: nobody chooses it.
  const activities = list.nodes.filter((activity) => !activity.isSystem)
  if (inGivenOrder && activityIds) {
    const place = new Map(activityIds.map((id, index) => [id, index]))
    activities.sort((a, b) => (place.get(a.id) ?? Infinity) - (place.get(b.id) ?? Infinity) || 0)
  }

  return (
    <PagedRows
      list={list}
      isEmpty={activities.length === 0}
      footer={footer}
      errorMessage={t('timesheet.activities.error')}
      emptyMessage={t('timesheet.activities.other.notFound')}
    >
      <IonList>
        {header && <ListHeader text={header} />}
        {activities.map((activity) => (
          <ChoiceItem key={activity.id} isChosen={isHighlighted(activity)} onClick={() => onTap(activity)}>
            {activity.externalId ? `${activity.externalId} - ${activity.name}` : activity.name}
            {showUnits && activity.unitOfMeasureLabel && (
              <div className="caption">{activity.unitOfMeasureLabel}</div>
            )}
          </ChoiceItem>
        ))}
      </IonList>
    </PagedRows>
  )
}
