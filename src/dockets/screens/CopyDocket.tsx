/*
 * Fetches a submitted docket, turns it into the beginnings of a new one and opens the editor on
 * that. Until the record is there a loading screen shows, and a record that can't be had gets a
 * message instead.
 */
import { useMemo } from 'react'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getDigitalDocket } from '#/data/queryapi/reads'
import { whyMissing } from '#/data/reading/whyMissing'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DigitalDocketEditor } from '../editor/DigitalDocketEditor'
import { copyOfDocket } from './copyOfDocket'

/** A new docket that says the same as a submitted one. */
export function CopyDocket({ match }: RouteProps<'/digitaldocket/copy/:id'>) {
  const docket = useRecord(getDigitalDocket, match.params.id)
  // Each call of copyOfDocket builds new objects; the memo hands the editor the same copy until
  // the docket itself changes.
  const copy = useMemo(() => docket && copyOfDocket(docket), [docket])
  // Null means missing and undefined means still loading. This test must come first, as the next
  // one would catch null too and load for ever.
  if (docket === null)
    return <MissingRecord title="Docket" icon="docket" reason={whyMissing('dockets.resultNotFound')} />
  if (!docket || !copy)
    return (
      <Screen rawTitle={t('digitalDockets.digitalDocket')}>
        <Screen.Content isLoading />
      </Screen>
    )
  return (
    <DigitalDocketEditor
      templateId={String(docket.docket_template.id)}
      existingDocketResult={copy}
      location={match.url}
      // Past the docket from which the copy was made.
      onGoBack={() => RouteStore.pop(2)}
    />
  )
}
