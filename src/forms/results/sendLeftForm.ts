import type { EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import type { Outcome } from './deliver'
import { saveFormResult } from './saveFormResult'
import { submitFormResultRecord } from './submitFormResult'

/** What a draft has and the server lacks goes out by itself. */
export const sendLeftForm = (draft: EditedFormResult): Promise<Outcome> =>
  (draft.in_progress === false ? submitFormResultRecord : saveFormResult)(draft, { isLeaving: true })
