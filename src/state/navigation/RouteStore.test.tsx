import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { getHashPath } from './hashPath'
import { type LeaveQuestion, RouteStore, RouteStoreClass } from './RouteStore'

// The program's own store would answer the browser's back as well.
RouteStore.dispose()

let store: RouteStoreClass

/** A new start of the program at the address that the page has. */
function start(): RouteStoreClass {
  store?.dispose()
  store = new RouteStoreClass()
  return store
}

function startAt(address: string, stored?: unknown): RouteStoreClass {
  window.history.replaceState(null, '', address)
  localStorage.clear()
  if (stored !== undefined) localStorage.setItem('navigation_stack', JSON.stringify(stored))
  return start()
}

/** The browser's own way back, which tells the page afterwards. */
async function goBack(): Promise<void> {
  const moved = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
  window.history.back()
  await moved
}

beforeEach(() => void startAt('#/'))
afterEach(() => store.dispose())

test('a reload in the middle of a modal layer finds the whole way back', () => {
  store.push('/myitems')
  store.pushModal('/myitems/orders/create')
  store.push('/form/:id', { id: 7 })

  const again = start()
  expect(again.navigationStack).toEqual([
    ['/', '/myitems'],
    ['/myitems/orders/create', '/form/7'],
  ])
  again.popModal()
  expect(getHashPath()).toBe('/myitems')
})

test('a device without room for the way back still opens every page', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  store.push('/myitems')
  store.push('/form/:id', { id: 7 })
  store.back()
  expect([store.currentPath, getHashPath()]).toEqual(['/myitems', '/myitems'])
})

describe('a page that was left further down', () => {
  /** As long as what it has loaded. */
  class LoadingPage {
    length = 300
    private top = 0
    get scrollTop() {
      return this.top
    }
    set scrollTop(top: number) {
      this.top = Math.min(top, this.length)
    }
  }
  let page: LoadingPage
  beforeEach(() => {
    vi.useFakeTimers()
    store.push('/myitems')
    store.saveScroll('/', { current: { scrollTop: 1000 } })
    store.pop()
    page = new LoadingPage()
    store.restoreScroll('/', { current: page })
    vi.advanceTimersByTime(1000)
    expect(page.scrollTop).toBe(300)
  })
  afterEach(() => void vi.useRealTimers())

  test('is there again once it has loaded', () => {
    page.length = 2000
    vi.advanceTimersByTime(1000)
    expect(page.scrollTop).toBe(1000)
    page.scrollTop = 1500
    vi.advanceTimersByTime(60_000)
    expect(page.scrollTop).toBe(1500)
  })

  test('stays where the user has gone meanwhile', () => {
    page.scrollTop = 100
    page.length = 2000
    vi.advanceTimersByTime(60_000)
    expect(page.scrollTop).toBe(100)
  })
})

describe('a start takes no stack', () => {
  test.each([
    ['that ends elsewhere', [['/', '/form/8']]],
    ['that is broken', [['/', '/form/7'], []]],
    ['that is none', 'form'],
  ])('%s', (_, stored) => {
    expect(startAt('#/form/7', stored).navigationStack).toEqual([['/', '/form/7']])
    expect(localStorage.getItem('navigation_stack')).toBeNull()
  })
})

test('moves by pattern', () => {
  const here = () => store.navigationStack
  for (const id of ['a', 'b', 'a', 'c']) store.push('/form/:id', { id })
  store.popToLast(['/menu', '/form/:id'])
  expect(here()).toEqual([['/', '/form/a', '/form/b', '/form/a', '/form/c']])

  store.popTo('/form/:id')
  expect(here()).toEqual([['/', '/form/a']])

  store.push('/form/:id', { id: 'a' })
  expect(here()).toEqual([['/', '/form/a']])
  store.push('/form/:id', { id: 'a' }, '', true)
  expect(here()).toEqual([['/', '/form/a', '/form/a']])

  store.replace('/form/:id', { id: 'b' })
  store.removeFromStack({ depth: 2 })
  expect(here()).toEqual([['/', '/form/b']])

  store.pop(9)
  expect(here()).toEqual([['/']])
  expect(getHashPath()).toBe('/')

  vi.spyOn(console, 'error').mockImplementation(() => {})
  store.push('/menu')
  store.popToRoot('/shifts')
  store.popTo('/menu')
  expect(here()).toEqual([['/shifts']])
})

test('a missing value changes nothing', () => {
  expect(() => store.pushModal('/form/:id', { id: '' })).toThrow()
  expect(() => store.push('/form/:id', { id: '' })).toThrow()
  expect([store.navigationStack, store.currentNavStack]).toEqual([[['/']], 0])
})

test('back after a failed screen leaves a modal layer by its first page', () => {
  store.push('/menu')
  store.pushModal('/pdf')
  store.setToPrevious()
  expect([getHashPath(), store.currentNavStack]).toEqual(['/menu', 0])
  store.setToPrevious()
  store.setToPrevious()
  expect(getHashPath()).toBe('/')
  expect(start().navigationStack).toEqual([['/']])
})

describe('the browser’s back', () => {
  test('is one page back, and a reload after it finds the rest of the stack', async () => {
    store.push('/menu')
    store.push('/myitems')
    await goBack()
    expect([getHashPath(), store.location.pathname]).toEqual(['/menu', '/menu'])
    expect(start().navigationStack).toEqual([['/', '/menu']])
  })

  test('closes a modal layer from its first page', async () => {
    store.push('/menu')
    store.pushModal('/pdf')
    await goBack()
    expect(store.navigationStack).toEqual([['/', '/menu']])
    expect(store.lastAction).toBe('pop-modal')
  })

  test('asks the page on top, which keeps its address and its place', async () => {
    store.push('/menu')
    store.push('/form/:id', { id: 7 })
    const leave = vi.fn()
    const release = store.registerLeaveGuard({ actionId: store.actionId, leave })
    const before = store.actionId

    await goBack()
    expect(leave).toHaveBeenCalledOnce()
    expect([getHashPath(), store.actionId]).toEqual(['/form/7', before])

    store.pop()
    expect(getHashPath()).toBe('/menu')
    // The page that slides out has no say in leaving the next one.
    await goBack()
    expect(leave).toHaveBeenCalledOnce()
    expect(getHashPath()).toBe('/')
    release()
  })
})

test('every step that the user takes away from a page is asked about there, once, and none that follows a save', () => {
  const steps: Record<string, () => void> = {
    push: () => store.push('/menu'),
    pushModal: () => store.pushModal('/pdf'),
    back: () => store.back(),
    'the phone’s back': () => store.onBackButtonPress(),
    'a step of several parts': () =>
      store.leaveFor(() => {
        store.pop()
        store.push('/menu')
      }),
  }
  for (const [name, take] of Object.entries(steps)) {
    store.popToRoot()
    store.pushModal('/form/:id', { id: 7 })
    const ask = vi.fn<LeaveQuestion>()
    store.registerLeaveGuard({ actionId: store.actionId, ask })
    const before = structuredClone(store.getNavigationStack())
    take()
    expect([name, ask.mock.calls.length, store.getNavigationStack()]).toEqual([name, 1, before])
    // The user says yes.
    ask.mock.lastCall![0]()
    expect([name, ask.mock.calls.length]).toEqual([name, 1])
    expect(store.currentPath).not.toBe('/form/7')
  }
  store.popToRoot()
  store.push('/form/:id', { id: 7 })
  const ask = vi.fn<LeaveQuestion>()
  store.registerLeaveGuard({ actionId: store.actionId, ask })
  store.stepBack()
  expect([ask.mock.calls.length, store.currentPath]).toEqual([0, '/'])
})

test('a login token stays out of storage, logs and analytics', () => {
  const told: unknown[] = []
  store.onRouteChange((...change) => told.push(change))
  store.push('/login/sso/:region/:token', { region: 'aus', token: 'secret' })
  store.push('/menu')
  expect(JSON.stringify([told, localStorage, store.getNavigationStack()])).not.toContain('secret')
  store.pop()
  expect(getHashPath()).toBe('/login/sso/aus/secret')
})

test('the next user does not find the pages of the one before', () => {
  store.push('/form/:id', { id: 7 })
  store.forgetPages()
  expect([store.navigationStack, getHashPath()]).toEqual([[['/']], '/'])
})
