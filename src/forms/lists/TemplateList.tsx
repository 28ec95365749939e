import { Icon } from '#/components/classic/Icon'
import { EndOfList } from '#/components/classic/lists/EndOfList'
import { FailedList } from '#/components/classic/lists/FailedList'
import { ListMessage } from '#/components/classic/lists/ListMessage'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import { classNames } from '#/components/kit/classNames'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import './TemplateList.css'

interface TemplateRow {
  key: string | number
  title: string
  /** The user has begun one. */
  isBegun?: boolean
  onClick: () => void
}

interface TemplateListProps<Template> {
  search: string
  /** Another text is on its way. */
  isTyping: boolean
  /** One row more than fits the page tells that there is another; null when it can't be had. */
  read: (params: { title: string; page: number }) => Promise<readonly Template[] | null>
  toRow: (template: Template) => TemplateRow
  /** Stands ahead of them. */
  firstRow?: TemplateRow | false
  /** Says how many there are. */
  foundText: (count: number) => string
  /** Already translated: says that more is on its way. */
  loadingText?: string
}

/** What one can begin to fill in: the tenant's forms, or its dockets. */
export function TemplateList<Template>(props: TemplateListProps<Template>) {
  const { search, isTyping, read, toRow, firstRow, foundText, loadingText } = props
  const list = usePagedFetch(search, (page) => read({ title: search, page }))
  if (isTyping || list.isLoading) return <SkeletonLines />
  const rows = [...(firstRow ? [firstRow] : []), ...list.nodes.map(toRow)]
  return (
    <>
      {rows.map(({ key, title, isBegun, onClick }, at) => (
        <button
          key={key}
          type="button"
          className={classNames('template-row', isBegun && 'begun')}
          style={{ animationDelay: `${(at % queryApiPageSize) * 40}ms` }}
          onClick={onClick}
        >
          <span>{title}</span>
          <Icon name="goForward" color="hint" />
        </button>
      ))}
      {list.hasFailed ? (
        <FailedList onRetry={() => void list.loadMore()} />
      ) : list.hasMore ? (
        <EndOfList itemCount={rows.length} onReached={list.loadMore} loadingText={loadingText} />
      ) : (
        <ListMessage>{foundText(rows.length)}</ListMessage>
      )}
    </>
  )
}
