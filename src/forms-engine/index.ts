/** The forms of the tenants and the app's own small ones. Texts come from the app's translator. */
export type { AutocompleteItem, DataManager, QueryParams } from './autocomplete/DataManager'
export type { FieldId, FieldMetadata, FieldType } from './FieldMetadata'
export type { ViewMode } from './FieldProps'
export type { FormMetadata } from './FormMetadata'
export type { FormAnswers, PreparedFormResult, ResultDataEntry, StoredFormResult } from './FormResult'
export type { FormChange, FormValueMap } from './FormValueMap'
export type { Validation, ValidationProps } from './Validation'
