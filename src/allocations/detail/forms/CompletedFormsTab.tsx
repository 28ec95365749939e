import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { useLazyFetch } from '#/data/queryapi/fetching/useLazyFetch'
import { getAllocationFormResultList, getFormResultList } from '#/data/queryapi/reads'
import type { FormResult, LegacyAllocation } from '#/data/queryapi/records'
import { FormResultCardList } from '#/forms/lists/FormResultCardList'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { getHashRoute } from '#/state/navigation/hashPath'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { isOwnFormResult } from '../../operations/formResults'
import { ofTaskDate } from '../../operations/getUnfilledRequiredForms'
import type { InCrewMode } from '../InCrewMode'
import { afterOtherTask } from './afterOtherTask'
import { FormResultGroupList } from './FormResultGroupList'

/** What was handed in for a shift, by the worker or by the crew. */
export const CompletedFormsTab = observer(function CompletedFormsTab({
  allocation,
  isCrewAllocation,
}: InCrewMode) {
  const { isOffline } = OfflineStore
  const isShared = FeatureFlags.formsEnableCollaboration.isEnabled()
  const [{ showTeam }, change] = useKeptState(`completed forms of allocation ${allocation.id}`, {
    showTeam: false,
  })
  const showsCrew = !isOffline && (showTeam || isShared)
  const { formResults, isLoading } = useSubmitted(allocation, isCrewAllocation, showsCrew)

  const toggleTeam = () => {
    AnalyticsTracker.track('ToggleCheckbox', {
      name: 'show team form results',
      action: showTeam ? 'un-check' : 'check',
      path: getHashRoute(),
      parent: 'allocation form results',
    })
    change({ showTeam: !showTeam })
  }
  const open = (result: FormResult) =>
    afterOtherTask(allocation, result, 'forms.openSubmittedOtherTask', () =>
      RouteStore.push('/formresult/:id/:type?', { id: result.id }),
    )
  return (
    <>
      {!isCrewAllocation && !isShared && (
        <label className="team-results-choice">
          <input type="checkbox" checked={showTeam} disabled={isOffline} onChange={toggleTeam} />
          {t('forms.teamFormResults')}
        </label>
      )}
      {isShared ? (
        <FormResultGroupList {...{ allocation, formResults, isLoading }} onClick={open} />
      ) : (
        <FormResultCardList
          {...{ formResults, isLoading }}
          type={showTeam || isCrewAllocation ? 'team' : undefined}
        />
      )}
      {isOffline && (
        <EmptyStateNotice
          icon="noInternet"
          primaryText={t('allocations.offlineForms.primary')}
          secondaryText={t('allocations.offlineForms.secondary')}
        />
      )}
    </>
  )
})

/** The latest first. */
function useSubmitted(allocation: LegacyAllocation, isCrewAllocation: boolean, showsCrew: boolean) {
  const [loadOwn, own] = useLazyFetch(getFormResultList)
  const [loadCrews, crews] = useLazyFetch(getAllocationFormResultList)
  useEffect(() => {
    if (isCrewAllocation) return
    if (showsCrew) void loadCrews({ inProgress: false, allocationId: allocation.id })
    else void loadOwn({ inProgress: false, ...ofTaskDate(allocation) })
    // oxlint-disable-next-line react/exhaustive-deps
  }, [allocation.id, isCrewAllocation, showsCrew])

  if (isCrewAllocation) {
    const submitted = allocation.my_form_results.filter(({ in_progress }) => !in_progress)
    // The allocation holds less of them than a list does.
    const results = submitted.map((result) => ({ past_versions: [], ...result }) as unknown as FormResult)
    return { formResults: results.toReversed(), isLoading: false }
  }
  const { data, isLoading } = showsCrew ? crews : own
  const shown = showsCrew ? data : data.filter(isOwnFormResult)
  return { formResults: shown.toReversed(), isLoading }
}
