interface Choice {
  /** As the "accept" of a file field, such as "image/*,.pdf"; all kinds when left out. */
  accept?: string
  multiple?: boolean
  /** A phone's browser then opens its camera. */
  camera?: boolean
}

/**
 * Some pickers don't tell when they are closed; but who taps the page some time later has closed it. The tap that opens one
 * is often two. A picture may still come for as long as `patience`.
 */
export const isPickerLeft = (patience: number): Promise<void> =>
  new Promise((resolve) => {
    const wait = () =>
      window.addEventListener('pointerdown', () => setTimeout(resolve, patience), { once: true })
    setTimeout(wait, 3000)
  })

/** Opens the browser's file picker; gives no file when the user closes it. Call it from a tap. */
export function chooseFiles({ accept = '', multiple = false, camera = false }: Choice): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = multiple
    if (camera) input.setAttribute('capture', 'environment')
    input.hidden = true
    const finish = () => {
      resolve([...(input.files ?? [])])
      input.remove()
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    void isPickerLeft(5000).then(finish)
    // Some browsers drop the events of a field that is not on the page.
    document.body.append(input)
    input.click()
  })
}
