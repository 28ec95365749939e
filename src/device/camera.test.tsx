import { afterEach, describe, expect, it, vi } from 'vitest'
import { pickPhotos } from './camera'
import { chooseFiles } from './fileInput'
import { leavePhone, playPhone } from '#/testing/recording'

afterEach(leavePhone)

const fail = (message: string) => () => {
  throw new Error(message)
}

describe('on a phone', () => {
  it('gives the photo with its bytes and asks for a picture that a site can send', async () => {
    const phone = playPhone()
    phone.answer('Camera.getPhoto', () => ({ webPath: '/_capacitor_file_/tmp/photo.jpg' }))
    const blob = new Blob(['bytes'], { type: 'image/jpeg' })
    vi.stubGlobal('fetch', async () => ({ blob: async () => blob }))
    const result = await pickPhotos({ source: 'camera', saveToGallery: true })
    expect(result).toMatchObject({ cancelled: false, denied: false, files: [{ name: 'photo.jpg' }] })
    expect(result.files[0]!.dataUrl).toBe(`data:image/jpeg;base64,${btoa('bytes')}`)
    expect(phone.callsOf('Camera.getPhoto')).toMatchObject([
      { width: 1512, quality: 100, saveToGallery: true, source: 'CAMERA' },
    ])
  })

  it.each([
    ['User cancelled photos app', { cancelled: true, denied: false }],
    ['No image picked', { cancelled: true, denied: false }],
    ['User denied access to camera', { cancelled: false, denied: true }],
    ['User denied access to photos', { cancelled: false, denied: true }],
  ])('takes "%s" for no failure', async (message, outcome) => {
    playPhone().answer('Camera.getPhoto', fail(message))
    expect(await pickPhotos({ source: 'library' })).toEqual({ files: [], ...outcome })
  })

  it('passes on what went wrong', async () => {
    playPhone().answer('Camera.pickImages', fail('Unable to process bitmap'))
    await expect(pickPhotos({ source: 'library', multiple: true })).rejects.toThrow('bitmap')
  })

  it('waits no longer for a camera that never answers than until its user is back for a while', async () => {
    vi.useFakeTimers()
    playPhone().answer('Camera.getPhoto', () => new Promise(() => undefined))
    const picking = pickPhotos({ source: 'camera' })
    await vi.advanceTimersByTimeAsync(60_000)
    window.dispatchEvent(new Event('pointerdown'))
    await vi.advanceTimersByTimeAsync(30_000)
    expect(await picking).toEqual({ files: [], cancelled: true, denied: false })
    vi.useRealTimers()
  })
})

it('takes a closed file picker for a cancelled pick, and leaves nothing on the page', async () => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    this.dispatchEvent(new Event('cancel'))
  })
  expect(await pickPhotos({ source: 'library' })).toEqual({ files: [], cancelled: true, denied: false })
  expect(document.querySelector('input')).toBeNull()
})

it('has the file that is chosen at leisure after two taps on the button', async () => {
  vi.useFakeTimers()
  vi.spyOn(HTMLInputElement.prototype, 'click').mockReturnValue()
  const picking = chooseFiles({})
  window.dispatchEvent(new Event('pointerdown'))
  await vi.advanceTimersByTimeAsync(60_000)
  const input = document.querySelector('input')!
  Object.defineProperty(input, 'files', { value: [new File(['x'], 'gate.txt')] })
  input.dispatchEvent(new Event('change'))
  vi.useRealTimers()
  expect(await picking).toMatchObject([{ name: 'gate.txt' }])
})
