import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import type { FilterChoice } from '#/components/classic/filterFields'
import { Icon } from '#/components/classic/Icon'
import { SearchInput } from '#/components/classic/inputs/SearchInput'
import { EndOfList } from '#/components/classic/lists/EndOfList'
import { FailedList } from '#/components/classic/lists/FailedList'
import { ListMessage } from '#/components/classic/lists/ListMessage'
import { OptionsSheet } from '#/components/classic/OptionsSheet'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { formListPageSize, getFormList } from '#/data/queryapi/reads'
import type { Form } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { FormProgressStore } from '#/offline/progressStores'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import './FormsTab.css'

const track = (label: string) => LegacyAnalytics.track('Forms', 'Forms list', label)

/** The forms that the user can begin. */
export const FormsTab = observer(function FormsTab({
  firstSearch,
  onViewInProgress,
}: {
  firstSearch: string
  onViewInProgress: (form: FilterChoice) => void
}) {
  const [search, setSearch] = useState(firstSearch)
  const [isTyping, setIsTyping] = useState(false)
  const [begun, setBegun] = useState<Form>()
  const list = usePagedFetch(search, (page) => getFormList({ title: search, page }))

  const hasTyped = useRef(false)
  useEffect(() => {
    if (!hasTyped.current || list.isLoading) return
    hasTyped.current = false
    if (search) track('Searched')
  })
  const find = (text: string) => {
    hasTyped.current = true
    RouteStore.replace('/forms/:tab/:search?', { tab: 'forms', search: text })
    setIsTyping(false)
    setSearch(text)
  }

  const marksBegun = FeatureFlags.formsEnableNewFormInProgressFlow.isEnabled()
  const draftForms = new Set(marksBegun ? FormProgressStore.findAll().map(({ id }) => Number(id)) : [])
  const open = ({ id }: Form) => RouteStore.push('/form/:id', { id })
  const count = list.nodes.length
  return (
    <>
      <div className="forms-search">
        <SearchInput
          defaultSearch={search}
          settlingTime={1000}
          onTypingStart={() => setIsTyping(true)}
          onChange={find}
        />
      </div>
      {isTyping || list.isLoading ? (
        <SkeletonLines />
      ) : list.hasFailed ? (
        <FailedList onRetry={list.loadMore} />
      ) : (
        <>
          {list.nodes.map((form, at) => {
            const isBegun = draftForms.has(Number(form.id))
            return (
              <button
                key={form.id}
                type="button"
                className={`forms-row ${isBegun ? 'begun' : ''}`}
                style={{ animationDelay: `${(at % formListPageSize) * 40}ms` }}
                onClick={() => {
                  if (isBegun) return setBegun(form)
                  open(form)
                  LegacyAnalytics.track('Forms', 'New form', 'Opened')
                }}
              >
                <span>{form.title}</span>
                <Icon name="goForward" color="hint" />
              </button>
            )
          })}
          {list.hasMore ? (
            <EndOfList itemCount={count} onReached={list.loadMore} loadingText={t('forms.loadingMore')} />
          ) : (
            <ListMessage>
              {count === 1 ? t('forms.singleFormFound') : t('forms.multipleFormsFound', count)}
            </ListMessage>
          )}
        </>
      )}
      <OptionsSheet
        isOpen={!!begun}
        onClose={() => setBegun(undefined)}
        options={[
          {
            name: 'dehaze',
            text: t('forms.viewInProgress'),
            onClick() {
              track('View in progress forms')
              onViewInProgress({ value: begun!.id, label: begun!.title })
            },
          },
          {
            name: 'file',
            text: t('forms.startNew'),
            onClick() {
              track('Start new form that is already in progress')
              open(begun!)
            },
          },
        ]}
      />
    </>
  )
})
