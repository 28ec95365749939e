import { useEffect, useState } from 'react'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DigitalDocketEditor } from '../editor/DigitalDocketEditor'
import type { EditedDocket } from '../records/EditedDocket'
import { crewDocket } from './crewDocket'

/** A new docket of a shift, with a row for each worker of the crew. */
export function AllocationDocket({
  match,
}: RouteProps<'/docketTemplate/:id/allocation/:allocationId/:crewIds?'>) {
  const { id, allocationId, crewIds } = match.params
  const [prefill, setPrefill] = useState<{ docket?: EditedDocket }>()
  useEffect(() => {
    const crew = crewIds ? crewIds.split(',') : []
    void crewDocket(id, allocationId, crew).then((docket) => setPrefill({ docket }))
  }, [id, allocationId, crewIds])
  return (
    <DigitalDocketEditor
      templateId={id}
      existingDocketResult={prefill?.docket}
      isLoading={!prefill}
      location={match.url}
      // Past the page on which the crew was chosen.
      onGoBack={() => RouteStore.pop(crewIds ? 2 : 1)}
    />
  )
}
