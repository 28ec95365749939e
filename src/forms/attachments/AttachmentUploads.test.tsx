/*
 * Checks what a draft keeps of an uploaded file: the path where it is stored, and of its content
 * either the whole, a smaller picture or nothing.
 */
import { expect, test, vi } from 'vitest'
import { makeSmallPicture } from '#/device/pictures'
import { OfflineStore } from '#/offline/OfflineStore'
import { AttachmentUploads } from './AttachmentUploads'

// Just the shrinking is replaced; `isSmallPicture` stays real.
vi.mock('#/device/pictures', async (original) => ({
  ...(await original<object>()),
  makeSmallPicture: vi.fn(),
}))

const small = 'data:image/jpeg;base64,c21hbGw='
/**
 * Eight characters repeated 50,000 times make a payload of 400,000.
 */
const large = `data:image/jpeg;base64,${'bGFyZ2Uh'.repeat(50_000)}`
const file = 'data:application/pdf;base64,cGFwZXI='

test.each([
  { what: 'a small photo', content: small, kept: small },
  { what: 'a large photo, made small', content: large, kept: small },
  { what: 'a file that can’t be seen', content: file, kept: '' },
])('a draft keeps $what, beside the place where it is stored', async ({ content, kept }) => {
  // Offline, `add` hands the file straight to the store and notes neither a path nor a small
  // picture.
  OfflineStore.setConnection('online')
  vi.mocked(makeSmallPicture).mockResolvedValue(small)
  const uploads = new AttachmentUploads(async () => ({ data: content, path: 'forms/1' }))
  await uploads.add('1', content)
  // `add` returns before the upload ends, so the path is not known until this has passed.
  await uploads.settled()
  const draft = uploads.withPaths([
    { '$type:imagecapture': 1, attachments: [content], filenames: ['1'], filepaths: [''] },
  ])
  expect(draft).toMatchObject([{ attachments: [kept], filepaths: ['forms/1'] }])
  // It is opened again, and kept again.
  expect(new AttachmentUploads(vi.fn()).withPaths(draft)).toMatchObject(draft)
})
