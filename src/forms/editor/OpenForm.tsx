import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { InformationCard } from '#/components/classic/cards/InformationCard'
import { ImageModal } from '#/components/classic/ImageModal'
import { Screen } from '#/components/classic/Screen'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import type { Form } from '#/data/queryapi/records'
import { previewFormResult } from '#/data/queryapi/writes/formDocuments'
import { FullForm, type PreparedFormResult } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { pickPhotos } from '../attachments/pickPhotos'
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
import { usePreview } from './usePreview'

/** One visit to a form whose template is here. */
export const OpenForm = observer(function OpenForm({
  form,
  savedId,
  existingFormResult,
  location,
  isAllocationForm = false,
  repairs,
  lockedByOther,
  onBackButtonPress = () => RouteStore.pop(),
  onSuccessfulSubmit = () => RouteStore.pop(),
}: FormResultEditorProps & { form: Form }) {
  const title = form.title
  const [editing] = useState(() => {
    const { actionId } = RouteStore
    return new FormEditing({
      form,
      savedId,
      existing: existingFormResult,
      repairs,
      onBegun(id) {
        // A reload finds the draft. The user may have gone on to another page.
        if (RouteStore.actionId === actionId)
          RouteStore.rename('/form/:id/saved/:saved_id', { id: form.id, saved_id: id })
      },
      onChange: () => FormLockManager.restartUsersLockTimer(),
      onOvertaken() {
        if (RouteStore.actionId !== actionId) return
        const params = { id: form.id, saved_id: editing.savedId }
        RouteStore.push('/form/:id/saved/:saved_id', params, undefined, true)
        RouteStore.removeFromStack({ depth: 2 })
      },
    })
  })
  useEffect(() => editing.start(), [editing])

  const { isOffline } = OfflineStore
  const isChecking = useFormLock({
    savedId: editing.savedId,
    form,
    modifiedTime: existingFormResult?.modified_time,
    isOffline,
    isReadOnly: !!lockedByOther,
    hasChanges: () => editing.hasChanges,
    onBackground: editing.keepDraft,
  })
  const isSyncing = useIsSyncing(repairs?.queueId)

  const [dataManager] = useState(() => new AutocompleteFetch())
  const [pending, setPending] = useState<FormAction>()
  const [isValidating, setIsValidating] = useState(false)
  const [picture, setPicture] = useState<{ url: string; name: string } | null>(null)
  const [result] = useState(() => startingResult(form, existingFormResult))

  const preview = usePreview({
    // The server makes it of what it has.
    make: async () => ((await editing.save()) ? previewFormResult(editing.savedId) : undefined),
    isPdf: form.merge_template?.is_pdf_export,
  })
  const hasGone = useRef(false)
  /** One way leads on, whatever else was tapped meanwhile. */
  const go = (way: () => void) => {
    if (hasGone.current) return
    hasGone.current = true
    way()
  }
  const begin = (action: FormAction) => {
    setPending(action)
    setIsValidating(true)
  }
  const actions: Record<FormAction, (answers: PreparedFormResult) => unknown> = {
    submit: async (answers) => {
      if (await submitForm(editing, answers, { form, isAllocationForm })) go(onSuccessfulSubmit)
    },
    preview: preview.show,
    review: async () => {
      if (!(await editing.save())) return
      LegacyAnalytics.track('Forms', 'Review', 'On Review Open')
      RouteStore.push('/form/:id/review/:savedId', { id: form.id, savedId: editing.savedId })
    },
  }
  const onValidate = async (isValid: boolean, answers: PreparedFormResult) => {
    setIsValidating(false)
    if (isValid && pending) await actions[pending](answers)
    setPending(undefined)
  }
  const leave = async () => {
    await editing.leave()
    go(onBackButtonPress)
  }

  const isReadOnly = !!lockedByOther || pending === 'preview' || pending === 'submit'
  const isUploading = editing.uploads.running > 0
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
        <FullForm
          metadata={{ ...form, title: null }}
          result={result}
          dataManager={dataManager}
          viewMode={isReadOnly ? 'readonly' : 'edit'}
          validate={isValidating}
          onValidate={(isValid, answers) => void onValidate(isValid, answers)}
          onChangeMap={(value) => {
            preview.forget()
            editing.change(value)
          }}
          online={!isOffline}
          onUpload={editing.uploads.add}
          onAddPhoto={pickPhotos}
          onOpenImage={(url, name) => setPicture({ url, name })}
          showClear={false}
          showEmailForm={!isOffline && AppStore.settingIsTrue(PlatformSettingKey.showEmailFormResults)}
        />
        {!lockedByOther && (
          <FormEditorFooter
            canPreview={!!form.merge_template && !isOffline}
            canReview={editing.isBegun}
            isBusy={!!pending || isUploading || isSyncing}
            running={pending}
            hint={isUploading ? t('form.button.tooltip.uploading') : undefined}
            onAction={begin}
          />
        )}
        {preview.viewer}
        <ImageModal isOpen={!!picture} image={picture} hideOptions onClose={() => setPicture(null)} />
      </Screen.Content>
    </Screen>
  )
})
