import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getDigitalDocketTemplate } from '#/data/queryapi/reads'
import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import { FullForm } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { DocketDraft } from '../records/docketDrafts'
import type { EditedDocket } from '../records/EditedDocket'
import { OpenDocket } from './OpenDocket'

export interface DigitalDocketEditorProps {
  templateId: string
  /** Of the draft, or of the refused docket, that is gone on with. A new docket has none. */
  savedId?: string
  /** What the docket begins with. */
  existingDocketResult?: EditedDocket
  /** That is still on its way. */
  isLoading?: boolean
  /** The route's path. */
  location: string
  /** The way back, also after the docket was saved or submitted; else one page. */
  onGoBack?: () => void
}

/** Where a digital docket is filled in, signed and submitted. */
export function DigitalDocketEditor(props: DigitalDocketEditorProps) {
  const { templateId, existingDocketResult, isLoading = false, location } = props
  const { onGoBack = () => RouteStore.pop() } = props
  const found = useRecord(getDigitalDocketTemplate, templateId)
  const template = found ?? (found === null ? templateIn(existingDocketResult) : undefined)
  const isWaiting = isLoading || template === undefined
  if (template && !isWaiting) return <OpenDocket {...props} template={template} onGoBack={onGoBack} />
  return (
    <Screen rawTitle={t('digitalDockets.digitalDocket')} location={location} onBackButtonPress={onGoBack}>
      <Screen.Content>
        <FullForm isLoading={isWaiting} formNotFoundMessageKey="dockets.notFound" />
      </Screen.Content>
    </Screen>
  )
}

/** A draft has its template with it. */
const templateIn = (docket: EditedDocket | undefined): DigitalDocketTemplate | null =>
  (docket as Partial<DocketDraft> | undefined)?.docket_template ?? null
