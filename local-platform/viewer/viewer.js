// Stands in for the model viewer: every document opens and shows a box with its address.
;(() => {
  class GuiViewer3D {
    tearDown() {
      // `element` is missing until `registerViewer` sets it, hence the `?.`.
      this.element?.replaceChildren()
    }
  }
  class ViewingApplication {
    k3D = '3D'
    constructor(id) {
      this.element = document.getElementById(id)
    }
    registerViewer(_kind, Viewer) {
      // The element is handed over after construction, so a viewer's constructor cannot use it
      // yet.
      this.viewer = new Viewer()
      this.viewer.element = this.element
    }
    loadDocument(address, onSuccess, onFailure) {
      // Failure is reported at once, within the call; success comes 50 ms later.
      if (!address.startsWith('urn:')) return onFailure(4)
      this.address = address
      // Whatever is searched for, one item called "Model" is found.
      this.bubble = { search: () => [{ data: { name: 'Model' } }] }
      setTimeout(() => onSuccess(this), 50)
    }
    selectItem() {
      const box = document.createElement('div')
      box.className = 'model'
      box.textContent = this.address
      this.element.replaceChildren(box)
    }
    getCurrentViewer() {
      return this.viewer
    }
    finish() {}
  }
  const Initializer = (_options, onReady) => setTimeout(onReady)
  window.Autodesk = { Viewing: { Initializer, ViewingApplication, Private: { GuiViewer3D }, GuiViewer3D } }
})()
