/** One answer as the server keeps it: its family stands in a key of its own, `'$type:radio': 1`. */
export interface ResultDataEntry {
  field_id: number | string
  value?: unknown
  /** A text of one's own beside the choices of a radio or checkbox field. */
  other?: string
  label?: string
  attachment?: string
  attachments?: string[]
  filenames?: string[]
  filepaths?: string[]
  /** Of a group and of a repeating field. */
  results?: ResultDataEntry[]
  value1?: unknown
  value2?: unknown
  calculation?: unknown
  break_time?: number
  total_time?: number
  [type: `$type:${string}`]: 1
}

const typeMark = '$type:'

/** What an entry says of its family; one is enough. */
export const entryTypes = (entry: ResultDataEntry): string[] =>
  Object.keys(entry).flatMap((name) => (name.startsWith(typeMark) ? [name.slice(typeMark.length)] : []))

export interface ChosenEntity {
  id: number
  label: string
}

/** The answers of a whole template. */
export interface FormAnswers {
  client?: ChosenEntity | null
  project?: ChosenEntity | null
  asset?: ChosenEntity | null
  worker?: ChosenEntity | null
  supplier?: ChosenEntity | null
  supervisor?: ChosenEntity | null
  result_data: ResultDataEntry[]
}

/** A form result as the server or the device keeps it; what the engine does not know of stays in it. */
export interface StoredFormResult {
  client?: object | null
  project?: object | null
  asset?: object | null
  worker?: object | null
  supplier?: object | null
  supervisor?: object | null
  result_data?: readonly object[] | null
}

/** What a form hands to its host: the answers laid over the result that it was given. */
export interface PreparedFormResult extends FormAnswers {
  form: { id: number }
  email?: { to: string; subject: string; message: string }
  submit_location?: { latitude: number; longitude: number }
  [attribute: string]: unknown
}
