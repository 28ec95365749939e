import { settings } from '#/util/settings'

/** Of the maker's library what we call. */
interface ViewingApplication {
  k3D: unknown
  bubble: { search: (wanted: { type: string }) => { data: unknown }[] }
  registerViewer: (kind: unknown, viewer: unknown) => void
  loadDocument: (address: string, onSuccess: () => void, onFailure: (reason: unknown) => void) => void
  selectItem: (data: unknown) => void
  getCurrentViewer: () => { tearDown: () => void } | null | undefined
  finish: () => void
}

interface ViewerLibrary {
  Initializer: (options: { env: string; accessToken: string }, onReady: () => void) => void
  ViewingApplication: new (elementId: string) => ViewingApplication
  GuiViewer3D?: unknown
  Private?: { GuiViewer3D: unknown }
}

const ownFile = (name: string) => `${location.origin}/model-viewer/${name}`

/** Puts a file into the page, where it stays. The browser runs none whose digest is another. */
function load(id: string, make: () => HTMLScriptElement | HTMLLinkElement): Promise<void> {
  if (document.getElementById(id)) return Promise.resolve()
  const element = make()
  element.id = id
  element.crossOrigin = 'anonymous'
  return new Promise((resolve, reject) => {
    element.onload = () => resolve()
    element.onerror = () => {
      element.remove()
      reject(new Error(`${id} could not be loaded`))
    }
    document.head.append(element)
  })
}

export async function loadViewerFiles(): Promise<void> {
  await load('autodeskViewerCSS', () =>
    Object.assign(document.createElement('link'), {
      rel: 'stylesheet',
      href: settings.VITE_BIM_STYLES_URL || ownFile('viewer.css'),
      integrity: settings.VITE_BIM_STYLES_DIGEST ?? '',
    }),
  )
  await load('autodeskViewerScript', () =>
    Object.assign(document.createElement('script'), {
      src: settings.VITE_BIM_SCRIPT_URL || ownFile('viewer.js'),
      integrity: settings.VITE_BIM_SCRIPT_DIGEST ?? '',
    }),
  )
}

interface Wanted {
  elementId: string
  accessToken: string
  address: string
  onFailure: (reason: unknown) => void
}

/** Shows a document in an element of the page; gives the function that ends it. */
export function startViewer({ elementId, accessToken, address, onFailure }: Wanted): () => void {
  const library = (window as unknown as { Autodesk: { Viewing: ViewerLibrary } }).Autodesk.Viewing
  let application: ViewingApplication | undefined
  let isOver = false
  const showFirst = (shown: ViewingApplication) => {
    const [model] = shown.bubble.search({ type: 'geometry' })
    if (model) shown.selectItem(model.data)
    else console.error('Document contains no viewables.')
  }
  library.Initializer({ env: 'AutodeskProduction', accessToken }, () => {
    if (isOver) return
    const started = (application = new library.ViewingApplication(elementId))
    started.registerViewer(started.k3D, library.GuiViewer3D ?? library.Private?.GuiViewer3D)
    started.loadDocument(
      address,
      () => !isOver && showFirst(started),
      (reason) => !isOver && onFailure(reason),
    )
  })
  return () => {
    isOver = true
    application?.getCurrentViewer()?.tearDown()
    application?.finish()
  }
}
