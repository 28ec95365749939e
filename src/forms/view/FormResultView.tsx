import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getAssetFormResult, getFormResult, getTeamFormResult } from '#/data/queryapi/reads'
import { FullForm } from '#/forms-engine'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { ShownFormResult } from './ShownFormResult'

/** By whose list it was opened from. */
const reads: Record<string, typeof getFormResult> = { asset: getAssetFormResult, team: getTeamFormResult }

/** A result that was handed in. One of somebody else's list can only be read. */
export function FormResultView({ match }: RouteProps<'/formresult/:id/:type?'>) {
  const { id, type } = match.params
  const result = useRecord((type && reads[type]) || getFormResult, id)
  if (result)
    return (
      <ShownFormResult result={result} canEdit={!type && result.form.results_editable} location={match.url} />
    )
  return (
    <Screen title="Form" location={match.url}>
      <Screen.Content>
        <FullForm isLoading={result === undefined} formNotFoundMessageKey="forms.resultNotFound" />
      </Screen.Content>
    </Screen>
  )
}
