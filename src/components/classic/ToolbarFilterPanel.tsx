import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState, type RefObject } from 'react'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { getHashRoute } from '#/state/navigation/hashPath'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { getOrderStatuses } from '#/data/queryapi/reads/orders'
import { orderStatusLabel } from '#/foundation/texts/statusLabels'
import { useSteady } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { makeFilterFields, type FilterName, type FilterValues } from './filterFields'
import { keepRequiredDates, restrictToThreeMonths, type RequiredDates } from './filterRules'
import { filterForm, type FilterFormProps } from './filterForm'
import { Icon } from './Icon'
import { Typography } from './Typography'
import './ToolbarFilterPanel.css'

export interface ToolbarFilters {
  filters: readonly FilterName[]
  /** What the list is filtered by now, over the defaults. */
  filterValues?: FilterValues
  /** The day when no other is chosen, where that changes while the page is open. */
  defaultDate?: string
  onValuesChanged: (values: FilterValues) => void
  /** Told of every change at once; the values then follow when the changes have settled. */
  onChangeStart?: () => void
  isInitiallyOpen?: boolean
  /** These dates can't be emptied. */
  isRequired?: RequiredDates
  dateFromToRules?: { defaultFrom?: string; defaultTo?: string; restrictedThreeMonth?: boolean }
}

interface PanelProps extends ToolbarFilters {
  /** The page: another page with the same filters is opened and closed on its own. */
  route: string
  /** The page's scrolling content. */
  scrollRef: RefObject<HTMLElement | null>
}

const changeDelay = 500
/** In rem of 8 px. */
const fieldHeight = 8
const rem = 8

/** What is chosen belongs to the page, which gives it back in `filterValues`. */
export function ToolbarFilterPanel(props: PanelProps) {
  const { filters, route, scrollRef, isInitiallyOpen = false } = props
  const fullHeight = fieldHeight * filters.length + 1
  const [{ isOpen, openedAt, scrollTop }, change] = useKeptState(`Filter ${route} ${isInitiallyOpen}`, {
    isOpen: isInitiallyOpen,
    /** Scroll positions of the content: when the panel last opened, and now. */
    openedAt: 0,
    scrollTop: 0,
  })
  const [values, setValues] = useState(() => firstValues(props))
  const report = useSteady(props.onValuesChanged)
  const pendingReport = useRef<ReturnType<typeof setTimeout>>(undefined)
  /** The form tells its value once when it comes: that is no change. */
  const awaitsFirstReport = useRef(true)

  useEffect(() => () => clearTimeout(pendingReport.current), [])
  const hasStatus = filters.includes('orderStatus')
  // They go into the store, from which the form has its choices.
  usePagedFetch(`statuses ${hasStatus}`, async () => (hasStatus ? getOrderStatuses() : []), Infinity)

  // The panel makes room for the content that is scrolled, and closes when none of it is left.
  useEffect(() => {
    const content = scrollRef.current
    if (!isOpen || !content) return
    let [position, before] = [openedAt, -1]
    const follow = () => {
      // The content jumps back when the panel's height changes.
      if (content.scrollTop === before) return
      ;[position, before] = [content.scrollTop, position]
      change({ scrollTop: position, isOpen: position - openedAt <= fullHeight * rem })
    }
    content.addEventListener('scroll', follow, { passive: true })
    return () => content.removeEventListener('scroll', follow)
  }, [isOpen, openedAt, fullHeight, scrollRef, change])

  const toggle = () => {
    awaitsFirstReport.current = !isOpen
    const position = scrollRef.current?.scrollTop ?? 0
    change(isOpen ? { isOpen: false } : { isOpen: true, openedAt: position, scrollTop: position })
    AnalyticsTracker.track('ToggleFilter', { isOpen: !isOpen, path: getHashRoute() })
  }

  const take = (reported: FilterValues) => {
    const { isRequired = {}, dateFromToRules, onChangeStart, onValuesChanged } = props
    const allowed = dateFromToRules?.restrictedThreeMonth ? restrictToThreeMonths(reported, values) : reported
    const next = keepRequiredDates(allowed, values, isRequired)
    setValues(next)

    if (awaitsFirstReport.current) {
      awaitsFirstReport.current = false
      return
    }
    if (!onChangeStart) return onValuesChanged(next)
    onChangeStart()
    clearTimeout(pendingReport.current)
    pendingReport.current = setTimeout(() => report(next), changeDelay)
  }

  return (
    <div className="filter-panel">
      <button type="button" className="filter-panel-button" aria-expanded={isOpen} onClick={toggle}>
        <span className="filter-panel-icon">
          <Icon name="filter" />
          {filters.some((name) => !isEmpty(values[name])) && (
            <span className="filter-panel-badge" data-testid="filter-badge" />
          )}
        </span>
        <Typography className="filter-panel-title">{t('Filter')}</Typography>
        <Icon name={isOpen ? 'viewLess' : 'viewMore'} />
      </button>
      {isOpen && (
        <div
          className="filter-panel-form"
          style={{ height: `${fullHeight - Math.max(scrollTop - openedAt, 0) / rem}rem` }}
        >
          <FilterForm filters={filters} value={values} onChange={take} />
        </div>
      )}
    </div>
  )
}

const FilterForm = observer(function FilterForm({
  filters,
  ...form
}: Omit<FilterFormProps, 'fields'> & { filters: readonly FilterName[] }) {
  const Form = filterForm()
  const statuses = PagedStore.orderStatuses.getData().filter((status) => status !== undefined)
  const choices = statuses.map((status) => ({ value: status.id, label: orderStatusLabel(status) }))
  return <Form {...form} fields={makeFilterFields(filters, choices)} />
})

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

function firstValues({ defaultDate, dateFromToRules, filterValues }: ToolbarFilters): FilterValues {
  return {
    date: defaultDate ?? '',
    dateFrom: dateFromToRules?.defaultFrom ?? '',
    dateTo: dateFromToRules?.defaultTo ?? '',
    client: null,
    asset: null,
    project: null,
    task: null,
    form: null,
    digital_docket_template: null,
    orderStatus: '',
    searchText: '',
    ...filterValues,
  }
}
