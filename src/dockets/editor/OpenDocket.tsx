import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { askToLeave } from '#/components/classic/askToLeave'
import { ImageModal } from '#/components/classic/ImageModal'
import { Screen } from '#/components/classic/Screen'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import { onBackground } from '#/device/lifecycle'
import { pickPhotos } from '#/forms/attachments/pickPhotos'
import { FormBanner } from '#/forms/editor/FormBanner'
import { usePreview } from '#/forms/editor/usePreview'
import { FullForm } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { confirmSubmission } from '../confirmSubmission'
import { unsigned, type DocketSignature } from '../records/EditedDocket'
import { telling } from '../telling'
import type { DigitalDocketEditorProps } from './DigitalDocketEditor'
import { DocketEditing } from './DocketEditing'
import { DocketSignFooter } from './DocketSignFooter'
import { withOneRowPerWorkerRule } from './oneRowPerWorker'

interface OpenDocketProps extends DigitalDocketEditorProps {
  template: DigitalDocketTemplate
  onGoBack: () => void
}

/** One visit to a docket whose template is here. */
export const OpenDocket = observer(function OpenDocket({
  template,
  savedId,
  existingDocketResult: existing,
  failed,
  location,
  onGoBack,
}: OpenDocketProps) {
  const [editing] = useState(() => {
    const { actionId } = RouteStore
    return new DocketEditing({
      template,
      savedId,
      existing,
      failed,
      onKept(id) {
        // A reload finds the draft. The worker may have gone on to another page.
        if (RouteStore.actionId === actionId)
          RouteStore.rename('/docketTemplate/:id/saved/:savedId', { id: template.id, savedId: id })
      },
    })
  })
  useEffect(() => {
    const stop = onBackground(() => void editing.keep())
    return () => {
      stop()
      editing.end()
    }
  }, [editing])
  const [metadata] = useState(() => ({ ...withOneRowPerWorkerRule(template), title: null }))
  const [dataManager] = useState(() => new AutocompleteFetch())
  const [signature, setSignature] = useState(unsigned)
  const [isSigning, setIsSigning] = useState(false)
  const [isSubmitting, setIsSubmitting] = useState(false)
  /** What the form is checked for. */
  const [pending, setPending] = useState<'preview' | 'sign'>()
  const [isValidating, setIsValidating] = useState(false)
  const [picture, setPicture] = useState<{ url: string; name: string } | null>(null)
  const preview = usePreview({ make: () => editing.preview(signature), isPdf: true })
  useEffect(() => void AppStore.getLocationService().refreshGeolocation(), [])

  const { isOffline } = OfflineStore
  const canReview = isOffline || !template.merge_template
  const hasGone = useRef(false)
  const goBack = () => {
    if (hasGone.current) return
    hasGone.current = true
    onGoBack()
  }

  const begin = (action: 'preview' | 'sign') => {
    setPending(action)
    setIsValidating(true)
  }
  const review = () =>
    telling(async () => {
      await editing.save()
      const params = { id: template.id, savedId: editing.savedId }
      // The way back leads to the draft.
      RouteStore.rename('/docketTemplate/:id/saved/:savedId', params)
      RouteStore.push('/docketTemplate/:id/saved/:savedId/review', params)
      LegacyAnalytics.track('Dockets', 'Review', 'Opened')
    })
  const onValidate = async (isValid: boolean) => {
    setIsValidating(false)
    if (!isValid) setIsSigning(false)
    else if (pending === 'sign') setIsSigning(true)
    else await (canReview ? review() : preview.show())
    setPending(undefined)
  }
  const changeSignature = (changed: DocketSignature) => {
    preview.forget()
    setSignature(changed)
  }
  const save = () =>
    telling(() =>
      whileSessionLasts(async (here) => {
        await here(editing.save())
        await here(DialogStore.open({ title: 'Success', body: 'dockets.saveSuccess' }))
        goBack()
      }),
    )
  const submit = () =>
    telling(() =>
      whileSessionLasts(async (here) => {
        const isConfirmed = await here(confirmSubmission())
        if (!isConfirmed) return
        setIsSubmitting(true)
        const isSubmitted = await here(editing.submit(signature).finally(() => setIsSubmitting(false)))
        if (!isSubmitted) return
        await here(DialogStore.open({ title: 'Success', body: 'dockets.submit.success' }))
        goBack()
      }),
    )
  const leave = async () => {
    if (!editing.hasChanges) return goBack()
    if (!(await askToLeave())) return
    await editing.giveUp()
    goBack()
  }

  const reason = failed?.errorMessages?.[0]
  const isLoadingPreview = pending === 'preview'
  const isUploading = editing.uploads.running > 0
  return (
    <Screen
      rawTitle={template.title}
      location={location}
      rememberScroll
      onBackButtonPress={() => void leave()}
    >
      {reason && (
        <Screen.SubToolbar>
          <FormBanner icon="failed" look="failed">
            {t('online.createDigitalDocketError', template.title, reason)}
          </FormBanner>
        </Screen.SubToolbar>
      )}
      <Screen.Content>
        <FullForm
          metadata={metadata}
          result={existing}
          dataManager={dataManager}
          viewMode={isSigning || isLoadingPreview ? 'readonly' : 'edit'}
          validate={isValidating}
          onValidate={(isValid) => void onValidate(isValid)}
          onChangeMap={(value) => {
            preview.forget()
            editing.change(value)
          }}
          online={!isOffline}
          onUpload={editing.uploads.add}
          onAddPhoto={pickPhotos}
          onOpenImage={(url, name) => setPicture({ url, name })}
          showClear={false}
          showEmailForm={false}
          onSave={save}
          formNotFoundMessageKey="dockets.notFound"
        />
        <DocketSignFooter
          isSigning={isSigning}
          signature={signature}
          onSignatureChange={changeSignature}
          canReview={canReview}
          isLoadingPreview={isLoadingPreview}
          isBusy={!!pending || isSubmitting || isUploading}
          hint={isUploading ? t('form.button.tooltip.uploading') : undefined}
          onPreview={() => begin('preview')}
          onGetItSigned={() => begin('sign')}
          onCancel={() => {
            changeSignature(unsigned)
            setIsSigning(false)
          }}
          onSubmit={() => void submit()}
        />
        {preview.viewer}
        <ImageModal isOpen={!!picture} image={picture} hideOptions onClose={() => setPicture(null)} />
      </Screen.Content>
    </Screen>
  )
})
