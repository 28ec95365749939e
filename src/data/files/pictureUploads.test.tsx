import { renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import type { PickedImage } from '#/state/media'
import * as hooks from '#/foundation/hooks'
import { runMutation } from '../dashboard/runMutation'
import { uploadCapturedDocketImage, useUploadImages } from './pictureUploads'

vi.mock('../dashboard/runMutation')
vi.mock('#/foundation/hooks')

const image = (filename: string): PickedImage => ({
  filename,
  localUrl: 'data:image/png;base64,AAAA',
  blob: new Blob(['a'], { type: 'image/png' }),
  size: '1 MB',
})

const toast = {
  error: vi.fn<(text: string) => void>(),
  info: vi.fn<() => void>(),
  success: vi.fn<() => void>(),
}

beforeEach(() => {
  vi.mocked(hooks.useToast).mockReturnValue(toast)
  vi.mocked(runMutation).mockImplementation(async (_, { variables }) => {
    const { fileName, mimeType, uploadType } = variables as Record<string, string>
    if (fileName === 'unsigned.png') return { success: false, error: 'No' }
    const filePath = `${uploadType}/${mimeType}/${fileName}`
    return { success: true, data: { makeFileUploadUrl: { url: `https://s/${fileName}`, filePath } } as never }
  })
  vi.stubGlobal('fetch', async (url: string) => ({
    ok: !url.includes('refused'),
    status: 403,
    headers: new Headers(),
    blob: async () => image('').blob,
  }))
  vi.spyOn(console, 'error').mockReturnValue()
})

it('stores pictures all together or not at all', async () => {
  const { uploadImages } = renderHook(useUploadImages).result.current
  const upload = (...names: string[]) => uploadImages(names.map(image), 'siteDiaryQuantity', 'Try again')
  const path = 'siteDiaryQuantity/image/png'
  expect(await upload('a.png', 'b.png')).toEqual({
    success: true,
    imageUrls: [`${path}/a.png`, `${path}/b.png`],
  })
  const copied = await uploadImages(['https://s/of-another-record'], 'siteDiaryQuantity')
  expect(copied.imageUrls).toEqual([`${path}/picture.png`])
  expect(toast.error).not.toHaveBeenCalled()
  for (const bad of ['refused.png', 'unsigned.png'])
    expect(await upload('a.png', bad)).toEqual({ success: false, imageUrls: [] })
  expect(toast.error.mock.calls).toEqual([['Try again'], ['Try again']])
})

it('uploads a docket’s picture only when it is new', async () => {
  const onError = vi.fn<() => void>()
  expect(await uploadCapturedDocketImage({ data: image('a.png'), onError })).toEqual({
    filename: 'a.png',
    filepath: 'capturedDocketAttachment/image/png/a.png',
  })
  expect(await uploadCapturedDocketImage({ data: { url: 'https://s/stored' }, onError })).toEqual({})
  expect(onError).not.toHaveBeenCalled()
  expect(await uploadCapturedDocketImage({ data: image('refused.png'), onError })).toEqual({})
  expect(onError).toHaveBeenCalledOnce()
})
