/*
 * Sums up the linked timesheets of a diary for its overview page. Without timesheets it renders
 * only a button for adding some. Otherwise it shows a tappable card with the number of workers and
 * the totals of breaks, assets and allowances, followed by notices on incomplete timesheets and
 * untracked workers. It keeps no state: all of it is worked out from `data` on each render, and
 * taps go to the two callbacks.
 */
import { ChevronCardList } from '#/components/kit/ChevronCardList'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { ItemField } from '#/components/kit/ItemField'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { t } from '#/foundation/texts/translator'
import { formatTimesheetEntryCounts } from '#/timesheets/cards/entryCounts'
import { countWorkersWithIncompleteTimesheets } from '../linkedTimesheets'
import { AddSectionButton } from '../parts/AddSectionButton'
import { untrackedAllocations } from '../untrackedWorkers'
import type { SiteDiaryData } from '../useSiteDiary'
import { workersNotice } from '../workersNotice'

interface TimesheetsSummaryProps {
  data: SiteDiaryData
  onAddClick: () => void
  onSummaryClick: () => void
}

/**
 * A missing count adds 0, so counts of 2, null and 1 give 3. The comma in `<Item,>` makes a TSX
 * parser read a type parameter and not an element.
 */
const sum = <Item,>(items: readonly Item[], count: (item: Item) => number | null | undefined) =>
  items.reduce((total, item) => total + (count(item) ?? 0), 0)

/** Whose work the diary holds, and whose is missing. */
export function TimesheetsSummary({ data, onAddClick, onSummaryClick }: TimesheetsSummaryProps) {
  const { linkedTimesheets: timesheets } = data
  // Returning here also leaves out both notices, so untracked workers are not mentioned until a
  // timesheet is linked.
  if (timesheets.length === 0)
    return <AddSectionButton text={t('siteDiary.addTimsheets')} onClick={onAddClick} />
  return (
    <>
      <SectionHeader text={t('Timesheets')} />
      <ChevronCardList onClick={onSummaryClick}>
        <ItemField
          readonly
          label={t('Workers')}
          value={`${timesheets.length} ${t(timesheets.length === 1 ? 'Worker' : 'Workers')}`}
        />
        <ItemField
          readonly
          noLine
          label={t('siteDiary.entries')}
          value={formatTimesheetEntryCounts({
            breakCount: sum(timesheets, ({ breakCount }) => breakCount),
            assetCount: sum(timesheets, ({ assetTimes }) => assetTimes?.length),
            allowanceCount: sum(timesheets, ({ allowances }) => allowances?.length),
          })}
        />
      </ChevronCardList>
      <InlineNotice
        severity="alert"
        message={workersNotice('incomplete', countWorkersWithIncompleteTimesheets(timesheets))}
      />
      <InlineNotice severity="info" message={workersNotice('untracked', untrackedAllocations(data).length)} />
    </>
  )
}
