import { makeAutoObservable, observableRef } from 'mobx'
import { browserLocalStorage } from '#/offline/browserLocalStorage'
import { parseStored } from '#/offline/storageKeys'
import { leaveApp, onBackButton } from '#/device/backButton'
import { leaveInput } from '#/device/keyboard'
import { onSessionEnd } from '#/util/sessionEnd'
import { dismissTopOverlay } from './dismissTopOverlay'
import { HashHistory, type HistoryAction, type HistoryLocation } from './HashHistory'
import { getHashPath } from './hashPath'
import { matchPattern } from './matchPattern'
import { redactPath } from './redactPath'
import { resolveRoute, type RouteArguments } from './resolveRoute'
import type { RoutePattern } from './routes'

export type RouteAction = 'push' | 'pop' | 'push-modal' | 'pop-modal'

/** What a page has to say when it is left, as long as it is on top. */
export interface LeaveGuard {
  /** The `actionId` at which the page was opened. */
  actionId: number
  /** Its own way back. */
  leave?: () => void
  ask?: LeaveQuestion
}

/**
 * Asks before something is lost, and goes when the user may. `to` is the page that they open, where it is known; the way
 * back has none.
 */
export type LeaveQuestion = (go: () => void, to?: RoutePattern) => void

type RouteChangeListener = (path: string, previousPath: string | undefined, pushed: boolean) => void

interface ElementReference {
  readonly current: { scrollTop: number } | null
}

const storageKey = 'navigation_stack'
const scrollDelay = 250
/** How often a page that was left further down is looked at again, while it gets its content. */
const scrollTries = 40

/**
 * The app's navigator: layers of paths, the last path of the last layer on screen. A modal screen opens a
 * layer of its own, and closing it drops the layer whole.
 */
export class RouteStoreClass {
  /** The address on screen; after a redirect the stack still holds the path that led there. */
  location: HistoryLocation
  navigationStack: string[][]
  currentNavStack = 0
  lastRouteAction: RouteAction = 'push-modal'
  rootPath = '/'

  readonly resolveRoute = resolveRoute
  readonly historyInstance = new HashHistory()
  private currentActionId = 0
  private lastPath = getHashPath() || undefined
  /** The address of the page on top, when that is not the one at which it was opened. */
  private renamedAs: string | undefined
  private lastRouteChangeTime = Date.now()
  private scrollPosStore = new Map<string, number>()
  private leaveGuards: LeaveGuard[] = []
  /** The user may go: nothing more is asked of this step. */
  private isLeaving = false
  private routeChangeListeners = new Set<RouteChangeListener>()
  private stopBackButton: (() => void) | undefined
  private unregisterHistoryListener: () => void

  constructor() {
    this.location = this.historyInstance.location
    this.navigationStack = this.makeStartStack()
    this.currentNavStack = this.navigationStack.length - 1
    makeAutoObservable<
      RouteStoreClass,
      | 'lastPath'
      | 'renamedAs'
      | 'lastRouteChangeTime'
      | 'scrollPosStore'
      | 'leaveGuards'
      | 'isLeaving'
      | 'routeChangeListeners'
      | 'stopBackButton'
      | 'unregisterHistoryListener'
    >(
      this,
      {
        location: observableRef,
        historyInstance: false,
        rootPath: false,
        lastPath: false,
        renamedAs: false,
        lastRouteChangeTime: false,
        scrollPosStore: false,
        leaveGuards: false,
        isLeaving: false,
        isGuarded: false,
        routeChangeListeners: false,
        stopBackButton: false,
        unregisterHistoryListener: false,
        resolveRoute: false,
        getNavigationStack: false,
      },
      { autoBind: true },
    )
    this.unregisterHistoryListener = this.historyInstance.listen(this.onHistoryChange)
    this.registerBackButtonListener()
    onSessionEnd(() => this.scrollPosStore.clear())
  }

  private makeStartStack(): string[][] {
    const path = getHashPath()
    const start = [path && path !== this.rootPath ? [this.rootPath, path] : [this.rootPath]]
    const stored = this.loadStackFromLocalStorage()
    if (stored?.at(-1)?.at(-1) === start[0]!.at(-1)) return stored!
    this.clearStackFromLocalStorage()
    return start
  }

  get lastAction(): RouteAction {
    return this.lastRouteAction
  }

  set lastAction(action: RouteAction) {
    this.lastRouteAction = action
    this.currentActionId += 1
  }

  /** Counts the steps: whatever is keyed by it starts afresh with each one. */
  get actionId(): number {
    return this.currentActionId
  }

  private get layer(): string[] {
    return this.navigationStack[this.currentNavStack]!
  }

  get currentPath(): string | undefined {
    return this.layer.at(-1)
  }

  get previousPath(): string | undefined {
    return this.layer.at(-2)
  }

  get isOnLoginScreen(): boolean {
    return /^\/(login|legacyLogin)(\/|$)/.test(this.currentPath ?? '')
  }

  /** For logs and analytics: without the values of secret parameters. */
  getNavigationStack(): string[][] {
    return this.navigationStack.map((layer) => layer.map(redactPath))
  }

  getCurrentPath(): string | undefined {
    return this.currentPath
  }

  getLastRouteChangeTime(): number {
    return this.lastRouteChangeTime
  }

  /** Goes to a screen, unless it is on top already and `force` is not set. The page on top is asked first. */
  push<Pattern extends RoutePattern>(
    pattern: Pattern,
    ...[params, query, force = false]: RouteArguments<Pattern, [query?: string, force?: boolean]>
  ): void {
    const path = resolveRoute(pattern, params, query)
    if (force || this.currentPath !== path) this.leaveFor(() => this.open(path), pattern)
  }

  private open(path: string): void {
    this.layer.push(path)
    this.lastAction = 'push'
    this.setHash(path)
  }

  /** Takes paths off the current layer, never its first. */
  pop(count = 1): void {
    if (this.layer.length > 1) {
      this.layer.splice(Math.max(1, this.layer.length - count))
      this.lastAction = 'pop'
    }
    if (this.currentPath !== getHashPath()) this.setHash(this.currentPath!)
    else this.saveStackToLocalStorage()
  }

  /** Back to the oldest page of the layer that has one of the patterns. */
  popTo(pattern: RoutePattern | readonly RoutePattern[]): void {
    this.popDownTo(
      pattern,
      this.layer.findIndex((path) => matchesAny(pattern, path)),
    )
  }

  /** Back to the newest page of the layer that has one of the patterns. */
  popToLast(pattern: RoutePattern | readonly RoutePattern[]): void {
    this.popDownTo(
      pattern,
      this.layer.findLastIndex((path) => matchesAny(pattern, path)),
    )
  }

  private popDownTo(pattern: RoutePattern | readonly RoutePattern[], index: number): void {
    if (index < 0) {
      console.error(`${String(pattern)} is not on the navigation stack`)
      this.popToRoot()
    } else if (index < this.layer.length - 1) {
      this.pop(this.layer.length - 1 - index)
    }
  }

  /** Puts another path in the place of the page on top, without a step. */
  replace<Pattern extends RoutePattern>(pattern: Pattern, ...[params]: RouteArguments<Pattern>): void {
    const path = resolveRoute(pattern, params)
    this.layer[this.layer.length - 1] = path
    this.replaceHash(path)
  }

  /**
   * The page on top stays as it is, but goes by another address from now on: a reload, and the way back to it, open what is
   * there.
   */
  rename<Pattern extends RoutePattern>(pattern: Pattern, ...[params]: RouteArguments<Pattern>): void {
    this.renamedAs = resolveRoute(pattern, params)
    this.layer[this.layer.length - 1] = this.renamedAs
    this.showAddress(this.renamedAs)
  }

  /** A record that was made on the device has another id from now on; no other has had the old one. */
  changeId(oldId: string, newId: string): void {
    const changed = (path: string) =>
      path
        .split('/')
        .map((part) => (part === oldId ? newId : part))
        .join('/')
    const before = this.currentPath
    this.setNavigationStack(this.navigationStack.map((layer) => layer.map(changed)))
    const path = this.currentPath!
    if (path === before) this.saveStackToLocalStorage()
    else if (this.renamedAs === before) this.showAddress((this.renamedAs = path))
    else this.replaceHash(path)
  }

  private showAddress(path: string): void {
    this.historyInstance.rename(path)
    this.saveStackToLocalStorage()
  }

  /** The same in a layer of its own. */
  pushModal<Pattern extends RoutePattern>(pattern: Pattern, ...[params]: RouteArguments<Pattern>): void {
    const path = resolveRoute(pattern, params)
    this.leaveFor(() => this.openLayer(path), pattern)
  }

  private openLayer(path: string): void {
    this.navigationStack.push([path])
    this.currentNavStack += 1
    this.lastAction = 'push-modal'
    this.setHash(path)
  }

  /** Closes the current layer with every page that was opened in it. */
  popModal(): void {
    if (this.navigationStack.length === 1) return this.popToRoot()
    this.dropLayer()
    this.lastAction = 'pop-modal'
    this.setHash(this.currentPath!)
  }

  private dropLayer(): void {
    this.navigationStack.pop()
    this.currentNavStack -= 1
  }

  popToRoot(newRootPath?: string): void {
    if (newRootPath) this.rootPath = newRootPath
    this.setNavigationStack([[this.rootPath]])
    this.lastAction = 'pop-modal'
    this.setHash(this.rootPath)
  }

  /** The next user finds no page of this one. Whoever is about to sign in stays there; the address may hold a link for it. */
  forgetPages(): void {
    if (!this.isOnLoginScreen) this.popToRoot()
  }

  /** Drops pages that the user shall not come back to; `depth` 1 is the layer's last. */
  removeFromStack({ depth = 1, amount = 1, previousStack = 0 } = {}): void {
    const layer = this.navigationStack[this.currentNavStack - previousStack]
    if (!layer) return
    layer.splice(Math.max(0, layer.length - depth), Math.min(amount, layer.length - 1))
  }

  /** One page back for the start that follows; the screens stay as they are. */
  setToPrevious(): void {
    if (this.layer.length > 1) this.layer.pop()
    else if (this.currentNavStack > 0) this.dropLayer()
    this.setHash(this.currentPath!)
  }

  setNavigationStack(stack: string[][]): void {
    this.navigationStack = stack
    this.currentNavStack = stack.length - 1
  }

  /** What the user's way back does, whichever button it came from: the page's own back action, else one step back. */
  back(): void {
    leaveInput()
    const own = this.guards().findLast(({ leave }) => leave)
    if (own) own.leave!()
    else this.leaveFor(this.stepBack)
  }

  /** One page back, and out of a modal layer from its first page. For whoever has nothing more to lose: it asks nothing. */
  stepBack(): void {
    if (this.layer.length === 1 && this.currentNavStack > 0) this.popModal()
    else this.pop()
  }

  /**
   * Every way out of the page on top goes by here, and past all that would be lost with it. Called by whoever does more than
   * to open another page.
   */
  leaveFor(go: () => void, to?: RoutePattern): void {
    const questions = this.isLeaving ? [] : this.guards().flatMap(({ ask }) => ask ?? [])
    const leave = () => {
      this.isLeaving = true
      try {
        go()
      } finally {
        this.isLeaving = false
      }
    }
    questions.reduce<() => void>((next, ask) => () => ask(next, to), leave)()
  }

  /** Gives the function that takes it away again. */
  registerLeaveGuard(guard: LeaveGuard): () => void {
    this.leaveGuards.push(guard)
    return () => {
      this.leaveGuards = this.leaveGuards.filter((registered) => registered !== guard)
    }
  }

  /** The page on top has a way back of its own now. */
  get isGuarded(): boolean {
    return this.guards().some(({ leave }) => leave)
  }

  /** A page that is sliding out still has its own, but not the say. */
  private guards(): LeaveGuard[] {
    return this.leaveGuards.filter((guard) => guard.actionId === this.actionId)
  }

  setHash(path: string): void {
    this.lastRouteChangeTime = Date.now()
    this.historyInstance.push(path)
    this.saveStackToLocalStorage()
    this.lastPath = path
  }

  replaceHash(path: string): void {
    this.historyInstance.replace(path)
    this.saveStackToLocalStorage()
  }

  saveStackToLocalStorage(): void {
    try {
      browserLocalStorage.setItem(storageKey, JSON.stringify(this.getNavigationStack()))
    } catch (error) {
      // On a full device the way back does not outlive a reload; the step itself is made.
      console.error('[gt]: Unable to store the navigation:', error)
    }
  }

  loadStackFromLocalStorage(): string[][] | undefined {
    return parseStored(storageKey, browserLocalStorage.getItem(storageKey))
  }

  clearStackFromLocalStorage(): void {
    browserLocalStorage.removeItem(storageKey)
  }

  saveScroll(locationKey: string, element: ElementReference): void {
    if (element.current) this.scrollPosStore.set(locationKey, element.current.scrollTop)
  }

  /** Only on the way back; a page that is opened anew begins at its top. */
  restoreScroll(locationKey: string, element: ElementReference): void {
    if (this.lastAction !== 'pop' && this.lastAction !== 'pop-modal') return
    const offset = this.scrollPosStore.get(locationKey) ?? 0
    this.scrollPosStore.delete(locationKey)
    setTimeout(scrollDownTo, scrollDelay, element, offset)
  }

  /** A component that answers the back button itself takes the store's listener off meanwhile. */
  registerBackButtonListener(): void {
    this.stopBackButton ??= onBackButton(this.onBackButtonPress)
  }

  unregisterBackButtonListener(): void {
    this.stopBackButton?.()
    this.stopBackButton = undefined
  }

  onBackButtonPress(): void {
    if (dismissTopOverlay()) return
    const isAtRoot = this.layer.length === 1 && this.currentNavStack === 0
    if (isAtRoot && this.guards().length === 0) void leaveApp()
    else this.back()
  }

  /** Told of every push and replace, with paths fit for analytics. */
  onRouteChange(listener: RouteChangeListener): () => void {
    this.routeChangeListeners.add(listener)
    return () => void this.routeChangeListeners.delete(listener)
  }

  private onHistoryChange(location: HistoryLocation, action: HistoryAction): void {
    if (action === 'POP') return this.onBrowserBack(location)
    this.location = location
    this.renamedAs = undefined
    const pushed = this.lastAction === 'push' || this.lastAction === 'push-modal'
    if (!pushed && action === 'PUSH') return
    const previous = this.lastPath && redactPath(this.lastPath)
    for (const listener of this.routeChangeListeners)
      listener(redactPath(location.pathname), previous, pushed)
  }

  /** The browser has already moved: whoever has a say in leaving gets the page's address back first. */
  private onBrowserBack(location: HistoryLocation): void {
    const isOverlay = dismissTopOverlay()
    if (isOverlay || this.guards().length > 0)
      this.historyInstance.putBack(this.renamedAs ?? this.location.pathname + this.location.search)
    else this.location = location
    if (!isOverlay) this.back()
  }

  dispose(): void {
    this.unregisterHistoryListener()
    this.historyInstance.dispose()
    this.unregisterBackButtonListener()
  }
}

/** Follows a page that grows, until it is long enough or the user moves it. */
function scrollDownTo(element: ElementReference, offset: number, reached = 0, tries = scrollTries): void {
  const area = element.current
  if (!area || area.scrollTop < reached) return
  area.scrollTop = offset
  if (area.scrollTop < offset - 1 && tries > 0)
    setTimeout(scrollDownTo, scrollDelay, element, offset, area.scrollTop, tries - 1)
}

const matchesAny = (patterns: RoutePattern | readonly RoutePattern[], path: string) =>
  [patterns].flat().some((pattern) => matchPattern(pattern, path))

export const RouteStore = new RouteStoreClass()
