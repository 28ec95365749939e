/*
 * Loads the submitted form result that the route names, then looks on the device for a correction
 * of it, and hands both to ShownFormResult. Until both are there, or when the record turns out to
 * be null, a FullForm without a result stands in their place.
 */
import { useEffect, useState } from 'react'
import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getAssetFormResult, getFormResult, getTeamFormResult } from '#/data/queryapi/reads'
import { FullForm } from '#/forms-engine'
import type { FormResult } from '#/data/queryapi/records'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { findCorrected } from './corrections'
import { ShownFormResult } from './ShownFormResult'

/** By whose list it was opened from. */
const reads: Record<string, typeof getFormResult> = { asset: getAssetFormResult, team: getTeamFormResult }

/** A result that was handed in. One of somebody else's list can only be read. */
export function FormResultView({ match }: RouteProps<'/formresult/:id/:type?'>) {
  const { id, type } = match.params
  // Without a type, or with one that `reads` does not list, the plain getFormResult is used.
  const result = useRecord((type && reads[type]) || getFormResult, id)
  const canEdit = !type && !!result?.form.results_editable
  // Undefined while the search still runs; an object without a result once it ended and found no
  // correction.
  const [corrected, setCorrected] = useState<{ result?: FormResult }>()
  useEffect(() => {
    if (result)
      void (canEdit ? findCorrected(result) : Promise.resolve(undefined)).then((found) =>
        setCorrected({ result: found }),
      )
  }, [result, canEdit])
  if (result && corrected)
    return (
      <ShownFormResult result={result} corrected={corrected.result} canEdit={canEdit} location={match.url} />
    )
  return (
    <Screen title="Form" location={match.url}>
      <Screen.Content>
        <FullForm isLoading={result !== null} formNotFoundMessageKey="forms.resultNotFound" />
      </Screen.Content>
    </Screen>
  )
}
