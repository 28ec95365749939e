import { useMemo, useRef, useState } from 'react'
import { ActionBarScreen } from '#/components/classic/ActionBarScreen'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { addDocket } from '#/data/queryapi/writes/docketDocuments'
import type { DocketCreate } from '#/data/queryapi/writes/payloads'
import { useFormServices } from '#/forms/useFormServices'
import { Form, ValidationService } from '#/forms-engine'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { usePicturesComing } from '#/state/media'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { capturedDocketFields } from './capturedDocketFields'
import './DocketCapture.css'

interface Choice {
  value: string | number
  label: string
}

interface Answers {
  attachment?: readonly { data: string; filename?: string }[] | null
  number?: string
  docket_date?: string
  comments?: string
  client?: Choice | null
  project?: Choice | null
}

const idOf = (choice: Choice | null | undefined) => choice && { id: choice.value }

/** Null while there is no photo. */
const toDocket = ({ attachment, client, project, ...details }: Answers): DocketCreate | null =>
  attachment?.[0]
    ? {
        comments: details.comments,
        docket_date: details.docket_date,
        number: details.number,
        image: attachment[0],
        client: idOf(client) ?? undefined,
        project: idOf(project) ?? undefined,
      }
    : null

/** A paper docket is sent as a photo of it. */
export function DocketCapture({ match }: RouteProps<'/docket/capture'>) {
  const fields = useMemo(() => capturedDocketFields(), [])
  const { services, openedPicture } = useFormServices()
  const [validation] = useState(() => new ValidationService(undefined, services.dataManager))
  const [isSubmitting, whileSubmitting] = useBusy()
  const isWaiting = usePicturesComing()
  const [draft] = useState(() => crypto.randomUUID())
  const answers = useRef<Answers>({})

  const submit = () =>
    whileSessionLasts(async (here) => {
      const docket = toDocket(answers.current)
      if (!validation.validate(fields, { ...answers.current }) || !docket) return
      const { actionId } = RouteStore
      const { success } = await here(whileSubmitting(addDocket(docket, draft)))
      if (!success) return
      await here(DialogStore.open({ title: 'Success', body: 'docketCapture.message.success' }))
      if (RouteStore.actionId === actionId) RouteStore.pop()
    })
  return (
    <ActionBarScreen title="Docket" location={match.url} waiting={isSubmitting}>
      <ActionBarScreen.Content className="docket-capture">
        <Form
          metadata={fields}
          {...services}
          validationService={validation}
          viewMode={isSubmitting ? 'readonly' : 'edit'}
          ordinalType="none"
          onChange={(value) => {
            answers.current = value
          }}
        />
        {openedPicture}
      </ActionBarScreen.Content>
      <ActionBarScreen.ActionBarButtons grow>
        <GlobalButton buttonText={t('Cancel')} variant="ghost" fullWidth onClick={() => RouteStore.back()} />
        <GlobalButton
          buttonText={t('Submit')}
          fullWidth
          isDisabled={isSubmitting || isWaiting}
          onClick={submit}
        />
      </ActionBarScreen.ActionBarButtons>
    </ActionBarScreen>
  )
}
