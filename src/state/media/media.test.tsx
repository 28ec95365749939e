import { afterEach, beforeEach, describe, expect, it, vi, type MockInstance } from 'vitest'
import { RouteStore } from '../navigation/RouteStore'
import { leavePhone, playPhone, type RecordedPhone } from '#/testing/recording'
import { storageService } from '#/offline/storageService'
import { MessageService } from '#/util/MessageService'
import {
  capturePhoto,
  fileExtension,
  fileNameFromUrl,
  getPdfViewerUrl,
  getWatchedPosition,
  openDirections,
  openDocument,
  pickImages,
  startPositionWatch,
  stopPositionWatch,
  type PickedImage,
} from '.'

afterEach(leavePhone)

it.each([
  ['https://s/a/Report.PDF?sig=1.x', 'pdf', 'Report.PDF'],
  ['https://s/a/b/My%20File.docx?X=1', 'docx', 'My File.docx'],
  ['https://s/a/100%.png?X=1', 'png', '100%.png'],
  ['https://s/a/b/file.pdf', 'pdf', 'https://s/a/b/file.pdf'],
  ['https://s/a/?X=1', 'https://s/a/', 'https://s/a/?X=1'],
])('reads kind and name of %s', (address, extension, name) => {
  expect(fileExtension(address)).toBe(extension)
  expect(fileNameFromUrl(address)).toBe(name)
})

describe('opening', () => {
  let open: MockInstance<typeof window.open>
  beforeEach(() => {
    open = vi.spyOn(window, 'open').mockReturnValue(null)
  })

  it('shows a PDF in the app, a picture outside, and one that is only on the device over the screen', async () => {
    await openDocument('https://s/a.pdf?sig=1')
    expect(await getPdfViewerUrl()).toBe('https://s/a.pdf?sig=1')
    expect(RouteStore.getCurrentPath()).toBe('/pdf')
    RouteStore.popModal()
    await openDocument('https://s/a.JPG')
    expect(open.mock.calls.map(([address]) => address)).toEqual(['https://s/a.JPG'])
    HTMLDialogElement.prototype.showModal ??= () => undefined
    await openDocument('data:image/png;base64,AAAA')
    expect(document.querySelector('dialog img')?.getAttribute('src')).toBe('data:image/png;base64,AAAA')
    expect(open).toHaveBeenCalledOnce()
  })

  it.each([
    ['ios', 'maps://www.google.com/maps?daddr=-27.5,153'],
    ['android', 'https://www.google.com/maps?daddr=-27.5,153'],
    [undefined, 'https://www.google.com/maps/dir/?api=1&destination=-27.5,153'],
  ] as const)('finds the way with the maps of %s', (platform, address) => {
    if (platform) playPhone({ platform })
    openDirections(-27.5, 153)
    expect(open.mock.lastCall![0]).toBe(address)
  })
})

describe('pictures', () => {
  const images: PickedImage[] = []
  const messages: string[] = []
  let phone: RecordedPhone
  beforeEach(() => {
    images.length = messages.length = 0
    phone = playPhone()
    vi.spyOn(MessageService, 'addMessage').mockImplementation(({ text }) => {
      messages.push(text)
      return null
    })
    vi.stubGlobal('fetch', async (address: string) => ({
      blob: async () => new Blob([new Uint8Array(address.includes('big') ? 1_310_720 : 1_048_576)]),
    }))
  })

  it('come with name and size, and follow the user’s wish to keep them', async () => {
    await storageService.setItem('save_to_gallery', true)
    phone.answer('Camera.getPhoto', () => ({ webPath: '/big.jpg' }))
    phone.answer('Camera.pickImages', () => ({ photos: [{ webPath: '/one.jpg' }, { webPath: '/big.jpg' }] }))
    await capturePhoto('camera', (image) => images.push(image))
    await pickImages((picked) => images.push(...picked))
    expect(images.map(({ filename, size }) => [filename, size])).toEqual([
      ['camera_upload.jpg', '1.25 MB'],
      ['file-upload-0.jpg', '1 MB'],
      ['file-upload-1.jpg', '1.25 MB'],
    ])
    expect(phone.callsOf('Camera.getPhoto')).toMatchObject([{ saveToGallery: true }])
  })

  it.each([
    ['User cancelled photos app', []],
    ['User denied access to photos', [expect.stringContaining('You have blocked')]],
    ['Out of memory', ['An error occurred attaching the image: Out of memory.']],
  ])('that fail with "%s" tell the user what they need to know', async (message, texts) => {
    phone.answer('Camera.getPhoto', () => {
      throw new Error(message)
    })
    await capturePhoto('library', (image) => images.push(image))
    expect([images, messages]).toEqual([[], texts])
  })
})

describe('the position while work time is tracked', () => {
  const at = (latitude: number) => ({ timestamp: 1, coords: { latitude, longitude: 2, accuracy: 3 } })

  it('is the latest reading, and reading it ends the watch', async () => {
    const phone = playPhone()
    await startPositionWatch()
    await startPositionWatch()
    await phone.heard('Geolocation', 'position')
    phone.play('Geolocation', 'position', at(1))
    phone.play('Geolocation', 'position', at(5))
    expect(await getWatchedPosition()).toMatchObject({ latitude: 5, longitude: 2 })
    expect(phone.callsOf('Geolocation.getCurrentPosition')).toEqual([])
    await vi.waitFor(() => expect(phone.callsOf('Geolocation.clearWatch')).toHaveLength(1))
    phone.answer('Geolocation.getCurrentPosition', () => at(7))
    expect(await getWatchedPosition()).toMatchObject({ latitude: 7 })
  })

  it('is no longer followed in the background', async () => {
    const phone = playPhone()
    await startPositionWatch()
    await Promise.all([phone.heard('Geolocation', 'position'), phone.heard('App', 'appStateChange')])
    phone.play('App', 'appStateChange', { isActive: false })
    await vi.waitFor(() => expect(phone.callsOf('Geolocation.clearWatch')).toHaveLength(1))
  })

  it('is never asked for, and a stop while the phone is asked holds', async () => {
    const phone = playPhone()
    const starting = startPositionWatch()
    stopPositionWatch()
    await starting
    phone.answer('Geolocation.checkPermissions', () => ({ location: 'prompt' }))
    await startPositionWatch()
    expect(await getWatchedPosition()).toBeNull()
    const asked = ['watchPosition', 'getCurrentPosition', 'requestPermissions']
    expect(asked.flatMap((method) => phone.callsOf(`Geolocation.${method}`))).toEqual([])
  })
})
