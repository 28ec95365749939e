/*
 * Shows one submitted docket, fetched by id, with a menu for copying it or taking it off a
 * timesheet. The outer component handles loading, a missing record and the menu; ShownDocket draws
 * the record's details, the read-only form, the signature and, where allowed, the e-mail form.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { DetailRowList } from '#/components/classic/DetailRowList'
import { IconButton } from '#/components/classic/IconButton'
import { OptionsSheet } from '#/components/classic/OptionsSheet'
import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getDigitalDocket } from '#/data/queryapi/reads'
import type { DigitalDocket } from '#/data/queryapi/records'
import { EmailForm } from '#/forms/email/EmailForm'
import { useFormServices } from '#/forms/useFormServices'
import { FullForm } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { makeFormattedDate } from '#/util/dates'
import { SignatureInput } from '../editor/SignatureInput'
import { nameIn } from '../list/docketCardRows'
import { emailDocketResult } from './emailDocketResult'
import './DocketResultView.css'

interface DocketResultViewProps {
  id: string
  /** The route's path. */
  location: string
  /** The docket belongs to a timesheet that can still be changed. */
  onRemoveFromTimesheet?: () => void
}

/** A submitted docket, to read, to send by e-mail and to begin another one with. */
export function DocketResultView({ id, location, onRemoveFromTimesheet }: DocketResultViewProps) {
  // Undefined while loading and null when there is none; the form below shows its loading state
  // for the first and the not-found message for the second.
  const docket = useRecord(getDigitalDocket, id)
  const [isChoosing, setIsChoosing] = useState(false)
  const copy = {
    text: t('docket.copyDocket'),
    name: 'copy' as const,
    // Passes only the id: the copy screen reads the docket again by itself.
    onClick: () => RouteStore.push('/digitaldocket/copy/:id', { id }),
  }
  // Undefined without the callback, and the menu then offers just the copy.
  const remove = onRemoveFromTimesheet && {
    text: t('docket.removeFromTimesheet'),
    name: 'delete' as const,
    onClick: onRemoveFromTimesheet,
  }
  // The title falls back to a general word until the docket is there. The options button waits for
  // the docket as well, so the menu can't be opened for one that is loading or missing.
  return (
    <Screen rawTitle={docket?.docket_template.title ?? t('Docket')} location={location} rememberScroll>
      <Screen.AppBarButtons>
        {docket && <IconButton name="options" color="selected" onClick={() => setIsChoosing(true)} />}
      </Screen.AppBarButtons>
      <Screen.Content>
        {docket ? (
          <ShownDocket docket={docket} />
        ) : (
          <FullForm isLoading={docket === undefined} formNotFoundMessageKey="dockets.resultNotFound" />
        )}
        <OptionsSheet
          isOpen={isChoosing}
          onClose={() => setIsChoosing(false)}
          options={remove ? [remove, copy] : [copy]}
        />
      </Screen.Content>
    </Screen>
  )
}

/**
 * A component of its own, so its hooks run only once there is a docket. As an observer it draws
 * again when observable state that it reads changes, which the e-mail condition below depends on.
 */
const ShownDocket = observer(function ShownDocket({ docket }: { docket: DigitalDocket }) {
  const { id, docket_template: template, created_by, created_time, client, project, supervisor } = docket
  // The services go into the form, while openedPicture has to be placed by this component, at the
  // end; without it a picture opened from the form would have nowhere to show.
  const { services, openedPicture } = useFormServices()
  // Sending needs a connection, a merge template and the platform setting. If one of them is
  // lacking, the e-mail form is left out rather than disabled.
  const canEmail =
    !OfflineStore.isOffline &&
    !!template.merge_template &&
    AppStore.settingIsTrue(PlatformSettingKey.showEmailDigitalDocket)
  // The ID row gets its text only for an id that isServerId accepts. The form is given just the
  // template's id and display_meta, so that client, project and supervisor aren't shown a second
  // time.
  return (
    <>
      <DetailRowList
        rows={[
          { label: 'ID', text: isServerId(id) && String(id) },
          {
            label: 'Date',
            text: created_time && makeFormattedDate(created_time, 'timeZone').as('longStringDate'),
          },
          { label: 'Description', text: template.description },
          { label: 'forms.submittedBy', text: created_by?.full_name },
          { label: 'Client', text: nameIn(client) },
          { label: 'Project', text: nameIn(project) },
          { label: 'Supervisor', text: nameIn(supervisor) },
        ]}
      />
      <FullForm
        // The rows above tell of the records.
        metadata={{ id: template.id, display_meta: template.display_meta }}
        result={docket}
        viewMode="readonly"
        {...services}
      />
      <div className="docket-signature">
        <SignatureInput disabled name={docket.signature_name} signature={docket.signature_image} />
      </div>
      {canEmail && (
        <EmailForm
          title="docket.email.title"
          onSendEmail={(email, draft) => emailDocketResult(docket.id, email, draft)}
        />
      )}
      {openedPicture}
    </>
  )
})
