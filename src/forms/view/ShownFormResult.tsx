/*
 * Shows a submitted result and lets it be sent by e-mail or edited in place. Each change goes to
 * one CorrectionKeeper, which stores it on the device, so a page that ended early can begin again
 * with `corrected`. Submitting stores the correction, waits for the uploads, saves the new version
 * and only then forgets the correction. Giving up the edit or leaving the page forgets it as well,
 * except while a submit is running.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { mayLeave } from '#/components/classic/mayLeave'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import type { FormResult } from '#/data/queryapi/records'
import { emailFormResult } from '#/data/queryapi/writes/formDocuments'
import { onBackground } from '#/device/lifecycle'
import { FullForm, type PreparedFormResult } from '#/forms-engine'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { onTabChange } from '#/offline/tabInUse'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { AttachmentUploads } from '../attachments/AttachmentUploads'
import { uploadFormAttachment } from '../attachments/storeAttachment'
import type { Email, EmailContactDetails } from '../email/emailFields'
import { EmailForm } from '../email/EmailForm'
import { useFormServices } from '../useFormServices'
import { CorrectionKeeper } from './corrections'
import { FormResultDetails } from './FormResultDetails'
import { saveEditedResult } from './saveEditedResult'

/** The records that the form asks for have people who may want to read the answers. */
function contactsOf({ form, client, project, supplier }: FormResult): EmailContactDetails {
  // One required kind is enough to pass on the ids of all three records; when none is required,
  // every id is null.
  const isAskedFor = form.require_client || form.require_project || form.require_supplier
  const idOf = (record: { id: number } | null) => (isAskedFor && record ? record.id : null)
  return { clientId: idOf(client), projectId: idOf(project), supplierId: idOf(supplier) }
}

interface ShownFormResultProps {
  result: FormResult
  /** As it was being corrected when its page ended. */
  corrected?: FormResult
  canEdit: boolean
  /** The route's path. */
  location: string
}

/** To read, to send by e-mail, and to correct. */
export const ShownFormResult = observer(function ShownFormResult({
  result,
  corrected,
  canEdit,
  location,
}: ShownFormResultProps) {
  const { id, form } = result
  // The kept correction takes precedence over the result in the form until editing is given up.
  const [begunWith, setBegunWith] = useState(corrected)
  // It is also the key of FullForm, so a change of it mounts the form anew and drops whatever
  // answers the old one held.
  const [isEdited, setIsEdited] = useState(!!corrected)
  const [hasChanges, setHasChanges] = useState(!!corrected)
  const [isSubmitting, whileSubmitting] = useBusy()
  const { services, openedPicture } = useFormServices()
  // Made by an initialiser so that renders share one instance; the keeper below and the submit
  // have to see the same uploads.
  const [uploads] = useState(
    () =>
      new AttachmentUploads((filename, dataUrl) =>
        uploadFormAttachment({ formId: form.id, formSavedId: String(id), filename, dataUrl }),
      ),
  )
  // One keeper for the life of the component. It goes on comparing with the result of the first
  // render, even if the prop changes later.
  const [correction] = useState(() => new CorrectionKeeper(result, uploads))
  // A delayed store may not get its turn once the app is in the background or the component is
  // gone, so both moments store at once.
  useEffect(() => {
    const stops = [onBackground(() => void correction.keep()), onTabChange(() => void correction.keepAgain())]
    return () => {
      for (const stop of stops) stop()
      // After forget() the keeper has no value, so this call stores nothing and a correction that
      // was given up does not come back.
      void correction.keep()
    }
  }, [correction])
  // Governs both the e-mail form below and the one offered through FullForm.
  const canEmail = !OfflineStore.isOffline && AppStore.settingIsTrue(PlatformSettingKey.showEmailFormResults)

  const edit = () => {
    AnalyticsTracker.track('EditFormResult', { formId: form.id })
    setIsEdited(true)
  }
  const stopEditing = () => {
    // Comes with a cancelled timer, so a change made within the last second is not stored after
    // all.
    void correction.forget()
    setBegunWith(undefined)
    setIsEdited(false)
    setHasChanges(false)
    return true
  }
  const leave = async () => {
    // What is on its way arrives without them.
    if (isSubmitting) return RouteStore.pop()
    // When the user decides to stay, nothing has been touched yet and editing goes on.
    if (!(await mayLeave(hasChanges))) return
    await correction.forget()
    RouteStore.pop()
  }
  const submit = (answers: PreparedFormResult) =>
    whileSessionLasts(async (here) => {
      // Remembers the navigation state at the moment of submitting. Any later change of actionId
      // means the user has moved on, and a pop would then close the wrong page.
      const { actionId } = RouteStore
      const isHere = () => RouteStore.actionId === actionId
      const save = async () => {
        // Stored before the wait for uploads, which can be long, so the answers outlive a page
        // that ends meanwhile.
        await here(correction.keep())
        await here(uploads.settled())
        // Has to follow settled(): before that, uploads may still be running and their paths
        // unknown.
        const result_data = uploads.withPaths(answers.result_data)
        const isSaved = await here(saveEditedResult(result, { ...answers, result_data }, isHere))
        // A refused version leaves the correction on the device, so the user can try again.
        if (isSaved) await here(correction.forget())
        return isSaved
      }
      if ((await here(whileSubmitting(save()))) && isHere()) RouteStore.pop()
    })
  const sendEmail = (email: Email, draft: string) => {
    AnalyticsTracker.track('SendFormResultEmail')
    return emailFormResult(email, id, draft)
  }

  return (
    <Screen
      rawTitle={form.title}
      location={location}
      rememberScroll
      waiting={isSubmitting}
      onBackButtonPress={() => void leave()}
    >
      <Screen.Content>
        {!isEdited && <FormResultDetails result={result} />}
        <FullForm
          key={String(isEdited)}
          metadata={{ ...form, title: null }}
          result={begunWith ?? result}
          viewMode={isEdited && !isSubmitting ? 'edit' : 'readonly'}
          {...services}
          showEmailForm={canEmail}
          onUpload={uploads.add}
          onChangeMap={(value, change) => {
            // A call without a change is ignored for a fresh form. When the form began with a kept
            // correction it counts, because the new keeper starts empty and needs those answers
            // too.
            if (!change && !begunWith) return
            setHasChanges(true)
            correction.change(value)
          }}
          onClear={stopEditing}
          onSubmit={submit}
        />
        {!isEdited && canEmail && (
          <EmailForm
            title="forms.emailFormResult"
            emailContactDetails={contactsOf(result)}
            dataManager={services.dataManager}
            onSendEmail={sendEmail}
          />
        )}
        {openedPicture}
      </Screen.Content>
      {canEdit && !isEdited && (
        <Screen.ToolbarButtons grow>
          <GlobalButton buttonText={t('forms.editResult')} fullWidth onClick={edit} />
        </Screen.ToolbarButtons>
      )}
    </Screen>
  )
})
