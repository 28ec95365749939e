import type { AutocompleteItem, QueryParams } from './autocomplete/DataManager'
import type { FieldMetadata } from './FieldMetadata'
import type { FieldMessages } from './FormValueMap'

export type ViewMode = 'edit' | 'readonly'

export interface UploadedFile {
  data: string
  path?: string
}

export interface PickedPhoto {
  filename?: string
  data?: string
}

/** What a host does for the fields of its form. */
export interface FieldServices {
  /** Stores a file, given as a data address; rejects when it could not. */
  onUpload?: (filename: string, data: string) => Promise<UploadedFile>
  onAddPhoto?: (fromLibrary: boolean, severalAllowed: boolean) => Promise<PickedPhoto[]>
  onOpenImage?: (address: string, filename: string) => void
  /** Told when a field, known by its key, begins and ends to upload. */
  isUploading?: (uploadKey: string, isUploading: boolean) => void
}

export interface FieldData {
  /** The choices that the field has asked for. */
  autocomplete: readonly AutocompleteItem[]
  /** The answers that the field's `field_data` names. */
  fieldData: Readonly<Record<string, number | string | null | undefined>>
}

/** What a field's component is given. Its question, number and place are the affair of the frame around it. */
export interface FieldProps<Answer = unknown> extends FieldServices {
  metadata: FieldMetadata
  /** The type's default while the field is unanswered. */
  value: Answer
  /** The same function for the life of the field. */
  onChange: (answer: Answer) => void
  /** For what took its time: it counts also after the field has left the page, unless its item was deleted. */
  onArrival: (addTo: (newest: Answer) => Answer) => void
  invalidMsgs: FieldMessages
  viewMode: ViewMode
  online?: boolean

  /** These two only where the definition says `requiresData`. */
  data?: FieldData
  /**
   * Asks for choices, which arrive in `data`. It is another function as soon as an answer that narrows the field has
   * changed: the field then asks again with an empty text. What it had picked from the old list is gone already.
   */
  onRequestData?: (request: QueryParams) => Promise<void>
}
