/**
 * The kit takes a closing dialog out of the page and puts it back a moment later. When React drops the dialog
 * meanwhile, because its page has gone, it isn't there to be removed, and must not come back.
 */
void customElements.whenDefined('ion-app').then((App) => {
  const dropped = new WeakSet<Node>()
  const { removeChild, insertBefore } = Node.prototype
  Object.assign(App.prototype, {
    removeChild(this: Node, child: Node) {
      dropped.add(child)
      return child.parentNode === this ? removeChild.call(this, child) : child
    },
    insertBefore(this: Node, node: Node, next: Node | null) {
      return dropped.has(node) ? node : insertBefore.call(this, node, next)
    },
  })
})
