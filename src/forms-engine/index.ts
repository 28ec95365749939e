/**
 * The forms of the tenants (`FullForm`) and the app's own small ones (`Form`). Their texts come from the app's
 * translator, which has the user's language and the tenant's words.
 */
export type { AutocompleteItem, DataManager, QueryParams } from './autocomplete/DataManager'
export { ConditionsService } from './ConditionsService'
export type { EntryType } from './fieldDefinitions'
export { FieldDefinitionsStore } from './FieldDefinitionsStore'
export type { FieldId, FieldMetadata, FieldType } from './FieldMetadata'
export type { PickedPhoto, UploadedFile, ViewMode } from './FieldProps'
export { Form } from './Form'
export type { FormMetadata } from './FormMetadata'
export type { FormProps, FullFormProps, SubmitFormProps } from './FormProps'
export { entryTypes } from './FormResult'
export type { FormAnswers, PreparedFormResult, ResultDataEntry, StoredFormResult } from './FormResult'
export type { FormChange, FormValueMap } from './FormValueMap'
export { FullForm } from './submit/FullForm'
export { SubmitForm } from './submit/SubmitForm'
export { TemplateField } from './TemplateField'
export { translateFromFormResult } from './translateFromFormResult'
export { translateToFormResult } from './translateToFormResult'
export type { Validation, ValidationProps } from './Validation'
export { ValidationService } from './ValidationService'
export { hasAddresses, recipientField, type Recipient } from './submit/recipientField'
