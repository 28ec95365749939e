interface Overlay extends HTMLElement {
  backdropDismiss?: boolean
  dismiss(data: unknown, role: string): Promise<boolean>
}

const kitOverlays = ['ion-modal', 'ion-alert', 'ion-action-sheet', 'ion-popover', 'ion-loading']
  .map((tag) => `${tag}:not(.overlay-hidden)`)
  .join()

/**
 * Gives the way back to the dialog or sheet on top, if one is open. One that a tap outside doesn't close
 * stays, and so does the page under it.
 */
export function dismissTopOverlay(): boolean {
  const top = [...document.querySelectorAll<Overlay>(kitOverlays)].at(-1)
  if (top) {
    if (top.backdropDismiss) void top.dismiss(undefined, 'backdrop')
    return true
  }
  // The older kit's dialogs listen to the Escape key.
  const older = [...document.querySelectorAll('.MuiModal-root:not(.MuiModal-hidden)')].at(-1)
  older?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  return !!older
}
