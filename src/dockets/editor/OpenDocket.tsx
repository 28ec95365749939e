import { useReactiveVar } from '@apollo/client/react'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'
import { mayLeave } from '#/components/classic/mayLeave'
import { Screen } from '#/components/classic/Screen'
import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import { onBackground } from '#/device/lifecycle'
import { FormBanner } from '#/forms/editor/FormBanner'
import { useFilledForm } from '#/forms/editor/useFilledForm'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { getQueuedDocket } from '#/offline/queue/lookups'
import { onTabChange, onTabLeave } from '#/offline/tabInUse'
import { queueVersion } from '#/offline/queue/queueVersion'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { confirmSubmission } from '../confirmSubmission'
import { unsigned, type DocketSignature } from '../records/EditedDocket'
import { submissionOf } from '../records/submitDocket'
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
  location,
  onGoBack,
}: OpenDocketProps) {
  const [editing] = useState(() => {
    const { actionId } = RouteStore
    return new DocketEditing({
      template,
      savedId,
      existing,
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
  const [signature, setSignature] = useState(unsigned)
  const [isSigning, setIsSigning] = useState(false)
  const submission = submissionOf(editing.savedId)
  useEffect(() => void AppStore.getLocationService().refreshGeolocation(), [])

  const { isOffline } = OfflineStore
  const canReviewDocket = isOffline || !template.merge_template
  const review = () =>
    telling(async () => {
      await editing.save()
      const params = { id: template.id, savedId: editing.savedId }
      // The way back leads to the draft.
      RouteStore.rename('/docketTemplate/:id/saved/:savedId', params)
      RouteStore.push('/docketTemplate/:id/saved/:savedId/review', params)
      LegacyAnalytics.track('Dockets', 'Review', 'Opened')
    })
  const { show, begin, go, pending, forgetPreview, ...filled } = useFilledForm<'preview' | 'sign'>({
    editing,
    preview: { make: () => editing.preview(signature), isPdf: true },
    actions: {
      sign: () => setIsSigning(true),
      preview: (_, showPreview) => (canReviewDocket ? review() : showPreview()),
    },
  })
  const goBack = () => go(onGoBack)
  const follow = useEffectEvent(async () => {
    const { actionId } = RouteStore
    const news = submission ? undefined : await editing.pickUp()
    if (news === 'submitted')
      void DialogStore.open({ title: 'Success', body: 'dockets.submit.success' }).then(() => {
        if (RouteStore.actionId === actionId) void goBack()
      })
    if (news === 'changed') {
      const params = { id: template.id, savedId: editing.savedId }
      RouteStore.push('/docketTemplate/:id/saved/:savedId', params, undefined, true)
      RouteStore.removeFromStack({ depth: 2 })
    }
    return !!news
  })
  useEffect(() => {
    const stops = [onTabLeave(editing.putDown), onTabChange(() => follow())]
    return () => stops.forEach((stop) => stop())
  }, [editing])
  const closeIfSubmitted = useEffectEvent(async (sent: Promise<boolean>) => {
    const { actionId } = RouteStore
    const isSubmitted = await sent.catch(() => false)
    if (isSubmitted && !editing.isSubmitting && RouteStore.actionId === actionId) goBack()
  })
  // Its review may have sent it before the worker came back here.
  useEffect(() => void (submission && closeIfSubmitted(submission)), [submission])
  const changeSignature = (changed: DocketSignature) => {
    forgetPreview()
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
        const { actionId } = RouteStore
        const isOnPage = () => RouteStore.actionId === actionId
        if (!(await here(editing.submit(signature, isOnPage))) || !isOnPage()) return
        await here(DialogStore.open({ title: 'Success', body: 'dockets.submit.success' }))
        goBack()
      }),
    )
  const leave = async () => {
    if (!(await mayLeave(editing.hasChanges))) return
    await editing.giveUp()
    goBack()
  }

  useReactiveVar(queueVersion)
  const reason = getQueuedDocket(editing.savedId)?.errorMessages?.[0]
  const isLoadingPreview = pending === 'preview'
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
        {show({
          metadata,
          result: existing,
          viewMode: isSigning || isLoadingPreview || submission ? 'readonly' : 'edit',
          showEmailForm: false,
          onSave: save,
          formNotFoundMessageKey: 'dockets.notFound',
        })}
        <DocketSignFooter
          isSigning={isSigning}
          signature={signature}
          onSignatureChange={changeSignature}
          canReview={canReviewDocket}
          isLoadingPreview={isLoadingPreview}
          isBusy={filled.isBusy || !!submission}
          hint={filled.hint}
          onPreview={() => begin('preview')}
          onGetItSigned={() => begin('sign')}
          onCancel={() => {
            changeSignature(unsigned)
            setIsSigning(false)
          }}
          onSubmit={() => void submit()}
        />
      </Screen.Content>
    </Screen>
  )
})
