/*
 * Checks how the files of answers get from the device to storage, from a single upload up to the
 * sending of whole form drafts. A stubbed `fetch` plays the storage and keeps what it takes in
 * `stored`, while a mocked mutation hands out the signed addresses. An address therefore decides
 * the outcome: one with "refused" gets a 403, one with "lost" gets no answer, and others are
 * stored. The map is emptied before each test, so a test sees only its own uploads.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { files } from '#/device/files'
import { leavePhone, playPhone } from '#/testing/recording'
import { storageService } from '#/offline/storageService'
import { mutationClient } from '../clients/GraphQLBatchClient'
import { RestClient } from '../clients/RestClient'
import {
  deleteSyncedFormAttachments,
  hasUnsentAttachments,
  uploadResultDataAttachments,
} from './resultAttachments'
import { sendFormDrafts } from '../sendFormDrafts'
import { fetchFileBlob, uploadToSignedUrl } from './uploadFile'

const ok = <Body,>(body: Body) => ({ success: true as const, status: 200, body })
const photo = (text: string) => `data:image/jpeg;base64,${btoa(text)}`

/** What arrived in the storage, by address; "refused" is not taken. */
const stored = new Map<string, Blob>()

beforeEach(() => {
  stored.clear()
  vi.stubGlobal('fetch', async (url: string, { body }: { body: Blob }) => {
    if (url.includes('refused')) return new Response(null, { status: 403 })
    if (url.includes('lost')) throw new TypeError('Failed to fetch')
    stored.set(url, body)
    return new Response(null, { status: 204 })
  })
  vi.spyOn(mutationClient, 'mutation').mockImplementation(async (payload) => {
    const { query, variables } = payload as {
      query: string
      variables: { filename: string; formId?: number }
    }
    // The path shows which way a file was signed: `2.jpg` becomes `5/2.jpg` for form 5 and
    // `docket/2.jpg` when there is no form id.
    const path = [variables.formId ?? 'docket', variables.filename].join('/')
    const signed = { createSignedUrl: { url: `https://storage/${path}`, path } }
    return ok(query.includes('FormResults {') ? { FormResults: signed } : { DigitalDockets: signed }) as never
  })
})
afterEach(leavePhone)

it.each([
  ['https://storage/a', { success: true, status: 200 }],
  ['https://storage/refused', { success: false, status: 403, error: 'Unable to upload to S3' }],
  ['https://storage/lost', { success: false, status: null, error: 'Unable to upload to S3' }],
])('counts a file as stored only when the storage says so: %s', async (url, answer) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  expect(await uploadToSignedUrl(url, new Blob(['a']))).toMatchObject(answer)
})

it('takes nothing else for a file that is gone', async () => {
  // The 404 has a body, which would pass for the file's content if the status were not looked at.
  vi.stubGlobal('fetch', async () => new Response('Not found', { status: 404 }))
  await expect(fetchFileBlob('/_capacitor_file_/data/Forms/1/1.jpg')).rejects.toThrow('1.jpg')
})

it('reads data addresses of both kinds', async () => {
  // The three characters are the bytes FF 2B 2F. Kept as text, the first would take two bytes in
  // UTF-8 and the size would be 4.
  const blob = await fetchFileBlob(photo('\u00ff+/'))
  expect([blob.type, blob.size]).toEqual(['image/jpeg', 3])
  // `%20` has to be decoded to one space: 3 bytes, not 5.
  expect((await fetchFileBlob('data:text/plain,a%20b')).size).toBe(3)
})

describe('the files of answers', () => {
  // The first file has a stored path and the second has none, so one answer covers both cases.
  // Paths belong to attachments by their place in the list.
  const answer = {
    '$type:imagecapture': true,
    field_id: 1,
    attachments: [photo('one'), photo('two')],
    filenames: ['1.jpg', '2.jpg'],
    filepaths: ['known/1.jpg'],
  }
  const other = { '$type:text': true, value: 'a' }
  const group = {
    '$type:array': true,
    results: [{ '$type:fieldgroup': true, results: [answer, other] }, answer],
  }

  it('are uploaded where they are not yet, at any depth, and named by their stored paths', async () => {
    const sent = {
      '$type:imagecapture': true,
      field_id: 1,
      filenames: ['1.jpg', '2.jpg'],
      filepaths: ['known/1.jpg', '5/2.jpg'],
    }
    expect(await uploadResultDataAttachments([other, answer, group], 5)).toEqual([
      other,
      sent,
      { '$type:array': true, results: [{ '$type:fieldgroup': true, results: [sent, other] }, sent] },
    ])
    // `1.jpg` keeps its known path and is not sent. The map is keyed by address, so this tells
    // what was stored, not how often.
    expect([...stored.keys()]).toEqual(['https://storage/5/2.jpg'])
    // Without a form id the answer keeps an empty `attachments` list; with one the field is left
    // out.
    expect(await uploadResultDataAttachments([answer])).toEqual([
      { ...sent, filepaths: ['known/1.jpg', 'docket/2.jpg'], attachments: [] },
    ])
  })

  it('stay as they are when one can’t be stored, and hold the result back', async () => {
    vi.spyOn(console, 'error').mockReturnValue()
    const data = [answer, { ...answer, filenames: ['1.jpg', 'refused.jpg'] }]
    const result = await uploadResultDataAttachments(data, 5)
    // The very same array comes back, so even the file that could be stored leaves no trace in the
    // answers.
    expect(result).toBe(data)
    expect(hasUnsentAttachments(result)).toBe(true)
    expect(hasUnsentAttachments([group])).toBe(true)
    // An answer without the type tag must still be recognised as one with files.
    const { '$type:imagecapture': _, ...ofNewKind } = answer
    expect(hasUnsentAttachments([ofNewKind])).toBe(true)
    expect(hasUnsentAttachments(await uploadResultDataAttachments([group], 5))).toBe(false)
    // Contents that are still there don't count as unsent once there is a path at their place.
    expect(hasUnsentAttachments([{ ...answer, filepaths: ['a', 'b'] }, other])).toBe(false)
  })

  it('leave the phone once the server has them', async () => {
    playPhone()
    await files().writeText('Forms/12/1.jpg', 'A')
    // Answers that name no files leave the folder alone, even under the right id.
    await deleteSyncedFormAttachments({ formResult: { id: 12, result_data: [other] } })
    expect(await files().exists('Forms/12')).toBe(true)
    await deleteSyncedFormAttachments({ formResult: { id: 12, result_data: [answer] } })
    expect(await files().exists('Forms/12')).toBe(false)
  })

  it('of form drafts that an update handed over go with them, each to its owner’s session', async () => {
    vi.spyOn(console, 'error').mockReturnValue()
    const draft = (id: string, userId: number, filename: string) => ({
      id,
      owner: { tenantId: 'acme', userId },
      item: { id, form: { id: 5 }, result_data: [{ ...answer, filenames: ['1.jpg', filename] }] },
    })
    // Three outcomes in one run: the first draft can be sent, the second has a photo that the
    // storage refuses, and the third belongs to user 8 while user 7 is signed in.
    const drafts = [draft('1', 7, 'a.jpg'), draft('2', 7, 'refused.jpg'), draft('3', 8, 'a.jpg')]
    await storageService.setItem('offline.formDraftsToSend', drafts)
    AppStore.user = { tenant_id: 'acme', user_id: 7 } as SessionUser
    const post = vi.spyOn(RestClient.prototype, 'post').mockResolvedValue(ok({ data: { id: 9 } }))
    await sendFormDrafts()
    expect(post.mock.calls.map(([url, body]) => [url, body])).toMatchObject([
      [
        '/form-results',
        { form: { id: 5 }, in_progress: true, result_data: [{ filepaths: ['known/1.jpg', '5/a.jpg'] }] },
      ],
    ])
    // The id in the item is the draft's own, so it stays out of the request.
    expect(post.mock.lastCall![1]).not.toHaveProperty('id')
    const waiting = await storageService.getItem('offline.formDraftsToSend')
    expect(waiting?.map(({ id }) => id)).toEqual(['2', '3'])
  })
})
