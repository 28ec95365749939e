import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getForm } from '#/data/queryapi/reads'
import type { Form } from '#/data/queryapi/records'
import type { LockHolder } from '#/data/queryapi/writes/formLocks'
import { FullForm } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { ExistingFormResult } from './FormEditing'
import { FormSaveBanner } from './FormSaveBanner'
import { OpenForm } from './OpenForm'

export interface LockedByOther {
  /** Who has it, and what became of it meanwhile. */
  lockBannerType: 'locked' | 'refreshingLock' | 'submittedWhileLocked'
  holder?: LockHolder | null
  /** The user asks whether it is free. */
  onRefresh: () => void
}

export interface FormResultEditorProps {
  formId: string
  /** The result's id: the server's, or the device's own. A new result has none. */
  savedId?: string
  /** What the form begins with. */
  existingFormResult?: ExistingFormResult
  /** The route's path. */
  location: string
  /** What the form shall begin with is still on its way. */
  isLoading?: boolean
  /** It was opened from a shift. */
  isAllocationForm?: boolean
  /** Somebody else is at it: it can only be read. */
  lockedByOther?: LockedByOther
  /** The user leaves without submitting; else one page back. */
  onBackButtonPress?: () => void
  /** Else one page back. */
  /** The form stays as it was submitted until this has ended. */
  onSuccessfulSubmit?: () => unknown
}

/** Where a form is filled in: it keeps each answer by itself, and goes in when the user submits it. */
export function FormResultEditor(props: FormResultEditorProps) {
  const { formId, existingFormResult, isLoading = false, location } = props
  const found = useRecord(getForm, formId)
  // A draft has its form with it.
  const form = found ?? (found === null ? templateIn(existingFormResult) : undefined)
  const isWaiting = isLoading || form === undefined
  // What was answered here before joins a result that is free again.
  const { modified_time, unsent } = { ...existingFormResult }
  if (form && !isWaiting) return <OpenForm {...props} key={`${modified_time} ${unsent}`} form={form} />
  return (
    <Screen
      rawTitle={form ? `${t('Form')}: ${form.title}` : t('Form')}
      location={location}
      onBackButtonPress={props.onBackButtonPress ?? (() => RouteStore.pop())}
    >
      {isWaiting && (
        <Screen.SubToolbar>
          <FormSaveBanner type="loading" title="" />
        </Screen.SubToolbar>
      )}
      <Screen.Content>
        <FullForm isLoading={isWaiting} />
      </Screen.Content>
    </Screen>
  )
}

const templateIn = (result: ExistingFormResult | undefined): Form | null =>
  result?.form && 'display_meta' in result.form ? (result.form as Form) : null
