/*
 * Holds a form from its first answers to the moment the host receives them. makeForm builds the
 * fields, the starting values and the validation services; after that the current answers live in
 * a ref and the e-mail in state. The buttons' handlers read both, validate where needed and pass a
 * prepared result to the host's callbacks through useRunning. Clearing resets the ref and the
 * e-mail, then tells both Forms through a counter.
 */
import { Map as PersistentMap } from 'immutable'
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { t, translator } from '#/foundation/texts/translator'
import { leaveInput } from '#/device/keyboard'
import { currentPosition } from '#/device/location'
import type { FieldMetadata } from '../FieldMetadata'
import { FieldDefinitionsStore } from '../FieldDefinitionsStore'
import { Form } from '../Form'
import type { SubmitFormProps } from '../FormProps'
import type { PreparedFormResult } from '../FormResult'
import type { FormChange, FormValueMap } from '../FormValueMap'
import { mergeOver } from '../mergeOver'
import { buildTopLevelFields } from '../topLevelFields'
import { translateFromFormResult } from '../translateFromFormResult'
import { translateToFormResult } from '../translateToFormResult'
import { ValidationService } from '../ValidationService'
import {
  emailFormValidation,
  emailHasData,
  getEmailContactDetails,
  transformContactEmailData,
} from './emailFields'
import { SubmitButtons } from './SubmitButtons'
import { useFileUploads } from './useFileUploads'
import { useRunning } from './useRunning'
import './SubmitForm.css'

/** Fills in a whole template. Its host saves and sends what it hands over. */
export function SubmitForm(props: SubmitFormProps) {
  const { metadata, result, hideTopLevelFields = false, disableSaveButton = false, ...rest } = props
  const {
    showClear = true,
    showEmailForm = true,
    onEmailChange,
    validate,
    onValidate,
    onChangeMap,
    ...buttons
  } = rest
  const { onClear, onSave, onPreview, onSubmit, email: begunEmail, ...shown } = buttons
  const { dataManager, viewMode = 'edit' } = shown
  const isEditable = viewMode === 'edit'
  const hasEmailForm = isEditable && showEmailForm

  // Made for the first render only. New metadata or another result in later props changes neither
  // the fields nor the answers shown, so a different form needs a new mount.
  const [made] = useState(() => makeForm(props))
  const { fields, firstValue, emptyValue, validationService, emailValidationService } = made
  // A ref, so that an answer alone causes no render here and a handler still reads the latest one,
  // even after waiting.
  const value = useRef(firstValue)
  // Kept here: its form goes while the answers are only read, such as for a preview, or there is no connection.
  const [email, setEmail] = useState<FormValueMap>(begunEmail ?? PersistentMap())
  const [contacts, setContacts] = useState(() => getEmailContactDetails(metadata, firstValue))
  // Depends on the identity of contacts, which is why updateValue keeps the old object when
  // nothing in it has changed.
  const emailFields = useMemo(() => emailFormValidation(contacts), [contacts])
  const [clear, setClear] = useState(0)
  const { running, run } = useRunning()
  const { isUploading, updateFileUploadMap } = useFileUploads()

  const updateValue = (changed: FormValueMap, change?: FormChange) => {
    value.current = changed
    const chosen = getEmailContactDetails(metadata, changed)
    // getEmailContactDetails may return a new object for the same ids. Storing it would rebuild
    // the e-mail fields on each change of any answer.
    setContacts((before) => (JSON.stringify(before) === JSON.stringify(chosen) ? before : chosen))
    onChangeMap?.(changed, change)
  }
  // The e-mail is validated only once the answers are valid, and not at all while its form is
  // hidden.
  const validateForm = () =>
    validationService.validate(fields, value.current) &&
    (!hasEmailForm || emailValidationService.validate(emailFields, email))
  const updateEmail = (written: FormValueMap) => {
    setEmail(written)
    onEmailChange?.(written)
  }
  // What is set after the merge wins over the same keys of the earlier result. An e-mail goes
  // along only if its form is shown and something is written in it.
  const prepareFormResult = (): PreparedFormResult => ({
    ...mergeOver(result, translateToFormResult(value.current, fields)),
    form: { id: metadata.id },
    ...(hasEmailForm && emailHasData(email) && { email: transformContactEmailData(email) }),
  })

  // An effect event sees the latest answers, e-mail and callbacks without being a dependency of
  // the effect below.
  const answerHost = useEffectEvent(() => {
    leaveInput()
    onValidate?.(validateForm(), prepareFormResult())
  })
  useEffect(() => {
    // Answers once each time validate turns true. To ask again, the host has to set it to false in
    // between.
    if (validate) answerHost()
  }, [validate])

  const clearForm = async () => {
    // Anything falsy stops the clearing, undefined included, so a host with onClear must resolve
    // to something truthy.
    if (onClear && !(await onClear())) return
    // The form tells of it only when its fields have settled: nobody may send the old answers until then.
    value.current = emptyValue
    setEmail(PersistentMap())
    // Only the change of the number matters: both Forms get it as clear.
    setClear((times) => times + 1)
  }
  // A falsy entry leaves its button out. Save hands over the answers unvalidated, so an unfinished
  // form can be kept; preview and submit validate first.
  const actions = {
    clear: showClear && clearForm,
    save: onSave && (() => run('save', () => onSave(prepareFormResult()))),
    preview:
      onPreview &&
      (() => run('preview', () => (validateForm() ? onPreview(prepareFormResult()) : undefined))),
    submit:
      onSubmit &&
      (() =>
        run('submit', async () => {
          if (!validateForm()) return
          // Taken before the wait for a position, so what goes out is what was validated, even if
          // somebody goes on typing meanwhile.
          const prepared = prepareFormResult()
          const submit_location = metadata.require_geolocation ? await findPosition() : undefined
          await onSubmit({ ...prepared, ...(submit_location && { submit_location }) })
        })),
  }

  return (
    <div className="submit-form">
      {!hideTopLevelFields && metadata.title && (
        <h1 className="submit-form-title">{translator.replaceTerms(metadata.title)}</h1>
      )}
      <Form
        {...shown}
        {...{ viewMode, validationService, clear }}
        metadata={fields}
        value={firstValue}
        onChangeMap={updateValue}
        isUploading={updateFileUploadMap}
      />
      {hasEmailForm && (
        <section aria-label={t('forms.emailFormTitle')}>
          <h2 className="submit-form-email">{t('forms.emailFormTitle')}</h2>
          <Form
            {...{ dataManager, clear }}
            metadata={emailFields}
            value={email}
            ordinalType="none"
            validationService={emailValidationService}
            onChangeMap={updateEmail}
          />
        </section>
      )}
      {isEditable && <SubmitButtons {...{ actions, running, isUploading, disableSaveButton }} />}
    </div>
  )
}

function makeForm({ metadata, result, dataManager, hideTopLevelFields }: SubmitFormProps) {
  if (!metadata) throw new Error('Quorvane Forms - SubmitForm: Invalid metadata')
  const questions = (metadata.display_meta?.fields ?? []) as FieldMetadata[]
  // The fields ahead of the questions are validated and translated like them, so hiding them takes
  // them out of both steps too.
  const fields = hideTopLevelFields ? questions : [...buildTopLevelFields(metadata), ...questions]
  // Both validation services share this store, but only the one for the answers gets the
  // dataManager.
  const fieldDefinitionsStore = new FieldDefinitionsStore()
  return {
    fields,
    emptyValue: fieldDefinitionsStore.getDefaults(fields),
    firstValue: fieldDefinitionsStore.withDefaults(fields, translateFromFormResult(result, metadata)),
    validationService: new ValidationService(fieldDefinitionsStore, dataManager),
    emailValidationService: new ValidationService(fieldDefinitionsStore),
  }
}

/** Without a position the answers go out without one. */
async function findPosition(): Promise<PreparedFormResult['submit_location']> {
  try {
    // Waits ten seconds at most, as the timeout is in milliseconds; submit is held up for that
    // long.
    const { coords } = await currentPosition({ enableHighAccuracy: true, timeout: 10_000 })
    return { latitude: coords.latitude, longitude: coords.longitude }
  } catch (error) {
    console.error(`Failed to capture geolocation - ${error instanceof Error ? error.message : error}`)
    return undefined
  }
}
