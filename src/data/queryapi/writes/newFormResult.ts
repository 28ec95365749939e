import { isMe } from '#/state/isMe'
import { success, type ApiResult } from '../../clients/ApiResult'
import type { Once } from '../../clients/ApiClient'
import { getCommandClient } from '../../clients/clients'
import { callerCorrects, sendOnce, type FirstTry, type Sending, type Write } from '#/data/writing/sendOnce'
import { ask, isAnothers, made, newestFirst, type Made } from './findArrived'
import { toSent, type SentAnswers } from './formChange'
import type { FormResultPayload } from './payloads'

/** `had`: what an earlier try had brought there. Whatever was answered since is still to follow. */
export type Created = ApiResult<{ data: { id: number }; had?: SentAnswers }>

/** A result keeps the second in which it was begun, whatever becomes of it. */
export const secondOf = (time: string | null | undefined) => Math.floor(Date.parse(time ?? '') / 1000) || null

interface Begun extends SentAnswers {
  form: number
  begun: number | null
}

/** Known by its user, its form and that second: others may have gone on with it, and submitted it. */
async function findBegun({ form, begun, ...had }: Begun, first: FirstTry): Promise<Created | undefined> {
  const rows = await ask<Made>('FormResults', made, { exact: { form_id: form }, options: newestFirst })
  const found = rows.findLast(
    (row) =>
      isMe(row.created_by) && !isAnothers(row, first) && !!begun && secondOf(row.created_time) === begun,
  )
  return found && success({ data: { id: found.id }, had })
}

const postFormResult = (result: FormResultPayload, options: Once): Promise<Created> =>
  getCommandClient().post('/form-results', result, !options.isQuiet, undefined, options)

const newFormResult: Write<FormResultPayload, Created, Begun> = {
  name: 'formResult',
  isOfOpenDraft: true,
  essence: (result) => ({
    form: Number(result.form.id),
    begun: secondOf(result.created_time),
    ...toSent(result),
  }),
  find: findBegun,
  recordOf: ({ body }) => body?.data.id,
  correct: callerCorrects,
  send: postFormResult,
}

/** Its files are stored. `draft`: its id on the device. */
export const sendNewFormResult = (result: FormResultPayload, sending: Sending<Created>): Promise<Created> =>
  sendOnce(newFormResult, result, { ...sending, isStored: true })
