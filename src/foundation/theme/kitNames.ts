/** What the kit leaves unsaid to those who hear the screen. */

interface IconElement extends HTMLElement {
  componentWillLoad: () => void
}

/** An icon without a name of its own is decoration. */
void customElements.whenDefined('ion-icon').then(({ prototype }) => {
  const { componentWillLoad } = prototype as IconElement
  prototype.componentWillLoad = function (this: IconElement) {
    if (!this.hasAttribute('aria-label')) this.setAttribute('aria-hidden', 'true')
    componentWillLoad.call(this)
  }
})

/** A modal has the name of its heading; one without a heading needs an `aria-label`. */
function nameModal({ target }: Event) {
  const modal = target as HTMLElement
  const headings = [...modal.querySelectorAll<HTMLElement>('ion-title, h1, h2')]
  const title = headings.map((heading) => heading.innerText?.trim()).find(Boolean)
  if (title) modal.shadowRoot?.querySelector('[role=dialog]')?.setAttribute('aria-label', title)
}
document.addEventListener('ionModalWillPresent', nameModal)
// The inside of a modal that opens with its page comes a little later.
document.addEventListener('ionModalDidPresent', nameModal)
