import { observer } from 'mobx-react-lite'
import { Component, type RefObject } from 'react'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { getHashRoute } from '#/state/navigation/hashPath'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { persistState } from '#/state/navigation/persistState'
import { getOrderStatuses } from '#/data/queryapi/reads/orders'
import { orderStatusLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { makeFilterFields, type FilterName, type FilterValues } from './filterFields'
import { keepRequiredDates, restrictToThreeMonths, type RequiredDates } from './filterRules'
import { filterForm, type FilterFormProps } from './filterForm'
import { Icon } from './Icon'
import { Typography } from './Typography'
import './ToolbarFilterPanel.css'

export interface ToolbarFilters {
  filters: readonly FilterName[]
  /** Laid over the defaults at first. */
  filterValues?: FilterValues
  onValuesChanged: (values: FilterValues) => void
  /** Told of every change at once; the values then follow when the changes have settled. */
  onChangeStart?: () => void
  isInitiallyOpen?: boolean
  /** These dates can't be emptied. */
  isRequired?: RequiredDates
  defaultDate?: string
  dateFromToRules?: { defaultFrom?: string; defaultTo?: string; restrictedThreeMonth?: boolean }
}

interface PanelProps extends ToolbarFilters {
  /** The page: another page with the same filters has values of its own. */
  route: string
  /** The page's scrolling content. */
  scrollRef: RefObject<HTMLElement | null>
}

interface PanelState {
  filterOpen: boolean
  formValue: FilterValues
  /** Scroll positions of the content: when the panel last opened, and now. */
  lastOpenedY: number
  scrollTop: number
}

const changeDelay = 500
/** In rem of 8 px. */
const fieldHeight = 8
const rem = 8

class FilterPanel extends Component<PanelProps, PanelState> {
  static displayName = 'ToolbarFilterPanel'

  state: PanelState = {
    filterOpen: this.props.isInitiallyOpen ?? false,
    formValue: firstValues(this.props),
    lastOpenedY: 0,
    scrollTop: 0,
  }
  /** The form tells its value once when it comes: that is no change. */
  private awaitsFirstReport = true
  private pendingReport: ReturnType<typeof setTimeout> | undefined
  private positionBefore: number | undefined
  private content: HTMLElement | null = null

  componentDidMount(): void {
    if (this.props.filters.includes('orderStatus')) void getOrderStatuses()
    this.content = this.props.scrollRef.current
    this.content?.addEventListener('scroll', this.followScroll, { passive: true })
  }

  componentWillUnmount(): void {
    clearTimeout(this.pendingReport)
    this.content?.removeEventListener('scroll', this.followScroll)
  }

  private get fullHeight(): number {
    return fieldHeight * this.props.filters.length + 1
  }

  private toggle = (): void => {
    const isOpen = !this.state.filterOpen
    this.awaitsFirstReport = isOpen
    const lastOpenedY = isOpen ? (this.content?.scrollTop ?? 0) : this.state.lastOpenedY
    this.setState({ filterOpen: isOpen, lastOpenedY })
    AnalyticsTracker.track('ToggleFilter', { isOpen, path: getHashRoute() })
  }

  /** The panel makes room for the content that is scrolled, and closes when none of it is left. */
  private followScroll = (): void => {
    const position = this.content?.scrollTop ?? 0
    // The content jumps back when the panel's height changes.
    if (position === this.positionBefore) return
    this.positionBefore = this.state.scrollTop
    const isPassed = position - this.state.lastOpenedY > this.fullHeight * rem
    this.setState({ scrollTop: position, filterOpen: this.state.filterOpen && !isPassed })
  }

  private change = (reported: FilterValues): void => {
    const { isRequired = {}, dateFromToRules, onChangeStart, onValuesChanged } = this.props
    const current = this.state.formValue
    const allowed = dateFromToRules?.restrictedThreeMonth
      ? restrictToThreeMonths(reported, current)
      : reported
    const values = keepRequiredDates(allowed, current, isRequired)
    this.setState({ formValue: values })

    if (this.awaitsFirstReport) {
      this.awaitsFirstReport = false
      return
    }
    if (!onChangeStart) return onValuesChanged(values)
    onChangeStart()
    clearTimeout(this.pendingReport)
    this.pendingReport = setTimeout(() => this.props.onValuesChanged(values), changeDelay)
  }

  render() {
    const { filters } = this.props
    const { filterOpen, formValue, lastOpenedY, scrollTop } = this.state
    const scrolledRem = Math.max(scrollTop - lastOpenedY, 0) / rem
    return (
      <div className="filter-panel">
        <button
          type="button"
          className="filter-panel-button"
          aria-expanded={filterOpen}
          onClick={this.toggle}
        >
          <span className="filter-panel-icon">
            <Icon name="filter" />
            {filters.some((name) => !isEmpty(formValue[name])) && (
              <span className="filter-panel-badge" data-testid="filter-badge" />
            )}
          </span>
          <Typography className="filter-panel-title">{t('Filter')}</Typography>
          <Icon name={filterOpen ? 'viewLess' : 'viewMore'} />
        </button>
        {filterOpen && (
          <div
            className="filter-panel-form"
            style={{ height: `${Math.max(this.fullHeight - scrolledRem, 0)}rem` }}
          >
            <FilterForm filters={filters} value={formValue} onChange={this.change} />
          </div>
        )}
      </div>
    )
  }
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

export const ToolbarFilterPanel = persistState<PanelProps, PanelState>(FilterPanel)
