/*
 * Lists the forms that can be begun, narrowed by a search that is mirrored in the route. A tap
 * opens a new form at once, unless the device already holds one in progress: then a sheet asks
 * whether to view what was begun or to start another. Viewing is left to the host, which gets the
 * form as a filter choice.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { FilterChoice } from '#/components/classic/filterFields'
import { SearchInput } from '#/components/classic/inputs/SearchInput'
import { OptionsSheet } from '#/components/classic/OptionsSheet'
import { getFormList } from '#/data/queryapi/reads'
import type { Form } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { FormProgressStore } from '#/offline/progressStores'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { TemplateList } from './TemplateList'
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
  // The route's search counts only at the first rendering; from then on this state leads and find
  // writes it back.
  const [search, setSearch] = useState(firstSearch)
  const [isTyping, setIsTyping] = useState(false)
  const [begun, setBegun] = useState<Form>()

  // Runs once the input reports a text, and ends the typing state that onTypingStart began. The
  // route is replaced, so searches do not pile up in the history. An emptied search is not
  // tracked.
  const find = (text: string) => {
    RouteStore.replace('/forms/:tab/:search?', { tab: 'forms', search: text })
    setIsTyping(false)
    setSearch(text)
    if (text) track('Searched')
  }

  const marksBegun = FeatureFlags.formsEnableNewFormInProgressFlow.isEnabled()
  // Ids are made numbers here and in toRow, because a Set would not match "602" with 602. With the
  // flag off the set is empty, and every form opens directly.
  const draftForms = new Set(marksBegun ? FormProgressStore.findAll().map(({ id }) => Number(id)) : [])
  const open = ({ id }: Form) => RouteStore.push('/form/:id', { id })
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
      <TemplateList
        search={search}
        isTyping={isTyping}
        read={getFormList}
        toRow={(form: Form) => {
          const isBegun = draftForms.has(Number(form.id))
          return {
            key: form.id,
            title: form.title,
            isBegun,
            onClick() {
              // Setting begun is what opens the sheet; nothing is opened or tracked as a new form
              // yet.
              if (isBegun) return setBegun(form)
              open(form)
              LegacyAnalytics.track('Forms', 'New form', 'Opened')
            },
          }
        }}
        foundText={(count) =>
          count === 1 ? t('forms.singleFormFound') : t('forms.multipleFormsFound', count)
        }
        loadingText={t('forms.loadingMore')}
      />
      <OptionsSheet
        isOpen={!!begun}
        onClose={() => setBegun(undefined)}
        options={[
          {
            name: 'dehaze',
            text: t('forms.viewInProgress'),
            onClick() {
              track('View in progress forms')
              // The sheet is open only while begun is set, so there is a form to hand over here.
              onViewInProgress({ value: begun!.id, label: begun!.title })
            },
          },
          {
            name: 'file',
            text: t('forms.startNew'),
            onClick() {
              track('Start new form that is already in progress')
              // Goes straight to open; the check in toRow would only lead back to this sheet.
              open(begun!)
            },
          },
        ]}
      />
    </>
  )
})
