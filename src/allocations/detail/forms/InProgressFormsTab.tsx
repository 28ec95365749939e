import { observer } from 'mobx-react-lite'
import { useCallback, useEffect } from 'react'
import { useLazyFetch } from '#/data/queryapi/fetching/useLazyFetch'
import { getAllocationFormResultList } from '#/data/queryapi/reads'
import type { FormResult, LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { askToDelete } from '#/forms/lists/askToDelete'
import { FormResultCardList } from '#/forms/lists/FormResultCardList'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { afterOtherTask } from './afterOtherTask'
import { FormResultGroupList } from './FormResultGroupList'

/** What was begun of a shift's forms, as the server has it. */
export const InProgressFormsTab = observer(function InProgressFormsTab({
  allocation,
}: {
  allocation: LegacyAllocation
}) {
  const { id: allocationId } = allocation
  const [load, { data, isLoading }] = useLazyFetch(getAllocationFormResultList)
  const reload = useCallback(() => {
    PagedStore.formResults.flushCache()
    return load({ allocationId: String(allocationId), inProgress: true })
  }, [load, allocationId])
  useEffect(() => void reload(), [reload])

  const look = {
    formResults: data,
    isLoading,
    onClick: (result: FormResult) =>
      afterOtherTask(allocation, result, 'inProgressForms.editOtherTask', () =>
        RouteStore.push('/form/:id/inprogress/:form_result_id', {
          id: result.form.id,
          form_result_id: result.id,
        }),
      ),
    onDelete: (result: FormResult) => askToDelete(result, reload),
  }
  return FeatureFlags.formsEnableCollaboration.isEnabled() ? (
    <FormResultGroupList allocation={allocation} {...look} />
  ) : (
    <FormResultCardList {...look} />
  )
})
