import type { ReactNode } from 'react'
import type { DataManager } from './autocomplete/DataManager'
import type { FieldMetadata } from './FieldMetadata'
import type { FieldServices, ViewMode } from './FieldProps'
import type { FormMetadata } from './FormMetadata'
import type { PreparedFormResult, StoredFormResult } from './FormResult'
import type { FormChange, FormValueMap } from './FormValueMap'
import type { ValidationService } from './ValidationService'

interface Shown extends FieldServices {
  /** Serves the choices of autocompletes. */
  dataManager?: DataManager
  viewMode?: ViewMode
  online?: boolean
  /** Pictures beside the questions. */
  icons?: boolean
  /** Anything but "numeric" leaves the questions without numbers. */
  ordinalType?: string
  /** A layout, in which `TemplateField` places the questions. */
  children?: ReactNode
}

/** A host hears of the value once after each mount, when all fields have settled, and then of each change. */
export interface FormProps extends Shown {
  metadata: readonly FieldMetadata[]
  /** Plain data goes by the ids of the fields. */
  value?: FormValueMap | Readonly<Record<string, unknown>>
  onChange?: (value: Record<string, unknown>, change?: FormChange) => void
  onChangeMap?: (value: FormValueMap, change?: FormChange) => void
  /** The host's own, to ask whether the form is valid; its messages show in the form. */
  validationService?: ValidationService
  /** Each rise empties the form. */
  clear?: number
}

type Handler = (result: PreparedFormResult) => unknown

/** The value and the field list are taken when the form is made: another `key` makes a new one. */
export interface SubmitFormProps extends Shown {
  metadata: FormMetadata
  result?: StoredFormResult | null
  hideTopLevelFields?: boolean
  showClear?: boolean
  showEmailForm?: boolean
  /** What was written in the e-mail before. */
  email?: FormValueMap
  onEmailChange?: (email: FormValueMap) => void
  disableSaveButton?: boolean
  onChangeMap?: (value: FormValueMap, change?: FormChange) => void
  /** A false answer keeps the answers. */
  onClear?: () => boolean | Promise<boolean>
  /** Each has its button; the button is busy until the returned promise ends. */
  onSave?: Handler
  onPreview?: Handler
  onSubmit?: Handler
  /** Turned on, it asks for a validation, which `onValidate` answers. */
  validate?: boolean
  onValidate?: (isValid: boolean, result: PreparedFormResult) => void
}

/** What screens show: a loading state, the form, or a word that there is none. */
export interface FullFormProps extends Omit<SubmitFormProps, 'metadata'> {
  metadata?: FormMetadata | null
  isLoading?: boolean
  formNotFoundMessageKey?: string
  resultNotFoundMessageKey?: string
  requireResult?: boolean
}
