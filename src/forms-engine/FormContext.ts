import { createContext, use } from 'react'
import type { DataManager } from './autocomplete/DataManager'
import type { FieldServices, ViewMode } from './FieldProps'
import type { FieldDefinitionsStore } from './FieldDefinitionsStore'
import type { FormState } from './FormState'

/** What all fields of a form share. It stays the same object while somebody types. */
export interface FormContextValue {
  state: FormState
  fieldDefinitionsStore: FieldDefinitionsStore
  /** Missing where the host gives no source of choices. */
  findChoices?: DataManager['get']
  viewMode: ViewMode
  online: boolean
  icons: boolean
  ordinalType: string
  services: FieldServices
}

export const FormContext = createContext<FormContextValue | null>(null)

export function useForm(): FormContextValue {
  const form = use(FormContext)
  if (!form) throw new Error('A field of a form stands outside of any form')
  return form
}
