/** The element that the mobile kit puts its overlays into: ours stand among them. */
export const overlayRoot = (): Element => document.querySelector('ion-app') ?? document.body
