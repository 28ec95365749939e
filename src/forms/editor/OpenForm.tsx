/*
 * Draws the page of an open form around one `FormEditing`, which lives as long as the component
 * and does the saving. Its observable state comes back as the banner and the result's id, so the
 * component has to be an observer. Review and submit leave the page only when `FormEditing`
 * reports success; going back doesn't wait for that. With `lockedByOther` the form is read-only
 * and has no footer.
 */
import { fromJS } from 'immutable'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { InformationCard } from '#/components/classic/cards/InformationCard'
import { Screen } from '#/components/classic/Screen'
import type { Form } from '#/data/queryapi/records'
import { previewFormResult } from '#/data/queryapi/writes/formDocuments'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import type { FormValueMap } from '#/forms-engine'
import { FormLockManager } from '../locks/FormLockManager'
import { useFormLock } from '../locks/useFormLock'
import { FormEditing } from './FormEditing'
import { FormEditorFooter, type FormAction } from './FormEditorFooter'
import type { FormResultEditorProps } from './FormResultEditor'
import { FormSaveBanner } from './FormSaveBanner'
import { LockBanner } from './LockBanner'
import { startingResult } from './startingResult'
import { submitForm } from './submitForm'
import { useIsSyncing } from './useIsSyncing'
import { useFilledForm } from './useFilledForm'

/** One visit to a form whose template is here. */
export const OpenForm = observer(function OpenForm({
  form,
  savedId,
  existingFormResult,
  location,
  isAllocationForm = false,
  lockedByOther,
  onBackButtonPress = () => RouteStore.pop(),
  onSuccessfulSubmit = () => RouteStore.pop(),
}: FormResultEditorProps & { form: Form }) {
  const title = form.title
  // Made once, from the props of the first render: later props don't reach it. `FormResultEditor`
  // gives another `key` when the result is a different one, and that mounts everything here anew.
  const [editing] = useState(() => {
    // Saving can go on after the user has left, so both route callbacks compare with this id
    // before they touch the route.
    const { actionId } = RouteStore
    return new FormEditing({
      form,
      savedId,
      existing: existingFormResult,
      onBegun(id) {
        // A reload finds the draft. The user may have gone on to another page.
        if (RouteStore.actionId === actionId)
          RouteStore.rename('/form/:id/saved/:saved_id', { id: form.id, saved_id: id })
      },
      // The first value that the engine reports doesn't count as a change, so opening a form
      // doesn't restart the timer.
      onChange: () => FormLockManager.restartUsersLockTimer(),
      onOvertaken() {
        if (RouteStore.actionId !== actionId) return
        // Read at this moment and not from the props: the id may have changed from the device's to
        // the server's during the visit.
        const params = { id: form.id, saved_id: editing.savedId }
        RouteStore.push('/form/:id/saved/:saved_id', params, undefined, true)
        RouteStore.removeFromStack({ depth: 2 })
      },
    })
  })
  // `start` returns the function that ends the visit, and React calls it on unmount; unsaved
  // answers are then still brought on.
  useEffect(() => editing.start(), [editing])
  const [email, setEmail] = useState(
    () => existingFormResult?.begunEmail && (fromJS(existingFormResult.begunEmail) as FormValueMap),
  )
  // The state here feeds the engine and `showEmailForm`; `FormEditing` writes the same e-mail to
  // the device a second after the last change.
  const changeEmail = (changed: FormValueMap) => {
    setEmail(changed)
    editing.changeEmail(changed)
  }

  const { isOffline } = OfflineStore
  const isFormLockedByOtherUser = !!lockedByOther
  const isChecking = useFormLock({ editing, form, isOffline, isFormLockedByOtherUser })
  const isSyncing = useIsSyncing(editing.savedId)

  // Fixed for the visit, so that a save in between doesn't put other starting values under what
  // the user is filling in.
  const [result] = useState(() => startingResult(form, existingFormResult))
  const { show, begin, go, pending, ...filled } = useFilledForm<FormAction>({
    editing,
    preview: {
      // The server makes it of what it has.
      make: async () => ((await editing.save()) ? previewFormResult(editing.savedId) : undefined),
      isPdf: form.merge_template?.is_pdf_export,
    },
    actions: {
      submit: async (answers) => {
        // After a refusal the user stays on the page, and `FormEditing` takes up its autosave
        // again.
        if (await submitForm(editing, answers, { form, isAllocationForm })) await go(onSuccessfulSubmit)
      },
      preview: (_, showPreview) => showPreview(),
      review: async () => {
        // The review page finds the result by its id, so it opens only after a successful save.
        // The id is read after that, because a save can replace it.
        if (!(await editing.save())) return
        LegacyAnalytics.track('Forms', 'Review', 'On Review Open')
        RouteStore.push('/form/:id/review/:savedId', { id: form.id, savedId: editing.savedId })
      },
    },
  })
  const leave = async () => {
    // Waits two seconds at most, then the page changes even if the save still runs.
    await editing.leave()
    await go(onBackButtonPress)
  }
  // The engine checks and hands over an e-mail only while it can be written.
  const isSubmitting = pending === 'submit' && !filled.isValidating

  return (
    <Screen
      rawTitle={`${t('Form')}: ${title}`}
      location={location}
      rememberScroll
      onBackButtonPress={() => void leave()}
    >
      <Screen.SubToolbar>
        {lockedByOther ? (
          <LockBanner {...lockedByOther} />
        ) : (
          <FormSaveBanner
            type={isSyncing ? 'syncing' : isChecking ? 'loading' : editing.state}
            title={title}
            reason={editing.reason}
          />
        )}
      </Screen.SubToolbar>
      <Screen.Content>
        {form.description && (
          <InformationCard
            topRightText={`# ${form.id}`}
            rows={[{ label: 'Description', icon: 'form', text: form.description }]}
          />
        )}
        {show({
          metadata: { ...form, title: null },
          result,
          viewMode: isFormLockedByOtherUser || pending === 'preview' || isSubmitting ? 'readonly' : 'edit',
          email,
          onEmailChange: changeEmail,
          // One that was begun goes with the form as soon as there is a connection again.
          showEmailForm:
            (!isOffline || !!email?.some(Boolean)) &&
            AppStore.settingIsTrue(PlatformSettingKey.showEmailFormResults),
        })}
        {!isFormLockedByOtherUser && (
          <FormEditorFooter
            canPreview={!!form.merge_template && !isOffline}
            canReview={editing.isBegun}
            isBusy={filled.isBusy || isSyncing}
            running={pending}
            hint={filled.hint}
            onAction={begin}
          />
        )}
      </Screen.Content>
    </Screen>
  )
})
