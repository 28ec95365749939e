interface Choice {
  accept?: string
  multiple?: boolean
  /** A phone's browser then opens its camera. */
  camera?: boolean
}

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
    // Older browsers don't tell when it is closed; but who taps the page has closed it. A photo may still come.
    window.addEventListener('pointerdown', () => setTimeout(finish, 5000), { once: true })
    // Some browsers drop the events of a field that is not on the page.
    document.body.append(input)
    input.click()
  })
}
