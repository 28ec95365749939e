import { observer } from 'mobx-react-lite'
import { ListMessage } from '#/components/classic/lists/ListMessage'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import type { FormResult, LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { splitFormResultsByTask } from '../../operations/formResults'
import { LegacyFormResultCard, type ResultActions } from './LegacyFormResultCard'

interface FormResultGroupListProps extends ResultActions {
  allocation: LegacyAllocation
  formResults: readonly FormResult[]
  isLoading?: boolean
}

/** Form results of a crew: those of the shift's own task before all others. */
export const FormResultGroupList = observer(function FormResultGroupList({
  allocation,
  formResults,
  isLoading = false,
  ...actions
}: FormResultGroupListProps) {
  if (isLoading) return <SkeletonLines />
  const nothing = <ListMessage>{t('search.empty')}</ListMessage>
  const cards = (results: readonly FormResult[]) =>
    results.length > 0
      ? results.map((result) => <LegacyFormResultCard key={result.id} formResult={result} {...actions} />)
      : nothing
  if (formResults.length === 0 || OfflineStore.isOffline) return cards(formResults)

  const { myTaskForms, otherTasksForms } = splitFormResultsByTask(allocation, formResults)
  return (
    <>
      <h3 className="form-results-header">{t('MyTask', myTaskForms.length)}</h3>
      {cards(myTaskForms)}
      <h3 className="form-results-header">{t('OtherTasks', otherTasksForms.length)}</h3>
      {cards(otherTasksForms)}
    </>
  )
})
