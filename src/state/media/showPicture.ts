import { onBackButton } from '#/device/backButton'

/** Shows a picture that is only on this device over the whole screen, until the user taps it or goes back. */
export function showPicture(address: string): void {
  const dialog = document.createElement('dialog')
  dialog.style.cssText =
    'border:0;padding:0;width:100vw;height:100vh;max-width:none;max-height:none;background:#000'
  const image = document.createElement('img')
  image.src = address
  image.alt = ''
  image.style.cssText = 'width:100%;height:100%;object-fit:contain'
  dialog.append(image)
  const release = onBackButton(() => dialog.close())
  dialog.addEventListener('click', () => dialog.close())
  dialog.addEventListener('close', () => {
    release()
    dialog.remove()
  })
  document.body.append(dialog)
  dialog.showModal()
}
