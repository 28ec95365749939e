interface Overlay extends HTMLElement {
  backdropDismiss?: boolean
  /** False as soon as it begins to close. */
  presented?: boolean
  dismiss(data: unknown, role: string): Promise<boolean>
}

const kitOverlays = ['ion-modal', 'ion-alert', 'ion-action-sheet', 'ion-popover', 'ion-loading']
  .map((tag) => `${tag}:not(.overlay-hidden)`)
  .join()

/** From the highest down: the app's own overlays, then the older kit's dialogs. They listen to the Escape key. */
const escapable = ['[data-overlay]', '.MuiModal-root:not(.MuiModal-hidden)']

/**
 * Gives the way back to the dialog or sheet on top, if one is open. One that a tap outside doesn't close
 * stays, and so does the page under it.
 */
export function dismissTopOverlay(): boolean {
  const top = [...document.querySelectorAll<Overlay>(kitOverlays)].findLast(
    ({ presented }) => presented !== false,
  )
  // What was opened from a dialog of the kit stands in it.
  const older = escapable.map((selector) => newest(selector, top)).find((overlay) => overlay)
  if (top && !older) {
    if (top.backdropDismiss) void top.dismiss(undefined, 'backdrop')
    return true
  }
  older?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  return !!older
}

const newest = <Element extends HTMLElement>(
  selector: string,
  within: ParentNode = document,
): Element | undefined => [...within.querySelectorAll<Element>(selector)].at(-1)
