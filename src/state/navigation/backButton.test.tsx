/*
 * Drives the shared `RouteStore` through its back-button handler and checks who gets the press: an
 * open overlay first, then the top page's own way back, then the page stack, and leaving the app
 * last. `Page` renders nothing and only hands `leave` to the hook. The store outlives each test,
 * so the reset before each one matters.
 */
import { cleanup, render } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { leaveApp } from '#/device/backButton'
import { RouteStore } from './RouteStore'
import { useLeaveGuard } from './useLeaveGuard'

// The store registers its listener while its module loads, so `onBackButton` has to exist by then
// and return a function that takes the listener off.
vi.mock('#/device/backButton', () => ({ onBackButton: () => () => {}, leaveApp: vi.fn() }))

const press = () => RouteStore.onBackButtonPress()

function Page({ leave }: { leave?: () => void }) {
  useLeaveGuard(leave)
  return null
}

// Pages are unmounted before the stack is reset, and the mocks are cleared last, so that no call
// made on the way counts in the next test.
beforeEach(() => {
  cleanup()
  document.body.replaceChildren()
  RouteStore.popToRoot('/')
  vi.clearAllMocks()
})

test('the phone’s back button goes page by page and then out of the app', () => {
  RouteStore.push('/menu')
  press()
  expect([RouteStore.currentPath, vi.mocked(leaveApp).mock.calls.length]).toEqual(['/', 0])
  press()
  expect(leaveApp).toHaveBeenCalledOnce()
})

test('a page with something to say is asked, as it is now, and only while it is on top', () => {
  RouteStore.push('/form/:id', { id: 7 })
  const [first, second] = [vi.fn(), vi.fn()]
  const { rerender } = render(<Page leave={first} />)
  rerender(<Page leave={second} />)
  press()
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1])
  expect(RouteStore.currentPath).toBe('/form/7')

  // No `leave` is found now, so `back` falls through to `stepBack` and '/form/7' is popped.
  rerender(<Page />)
  press()
  expect(RouteStore.currentPath).toBe('/')
})

test('a text is taken over from its input before the page is asked', () => {
  RouteStore.push('/form/:id', { id: 7 })
  const order: string[] = []
  const { container } = render(
    <>
      <input onBlur={() => order.push('text')} />
      <Page leave={() => order.push('page')} />
    </>,
  )
  // `back` leaves the input before it looks for a guard; without focus there would be no blur to
  // record.
  container.querySelector('input')!.focus()
  press()
  expect(order).toEqual(['text', 'page'])
})

test('an open dialog goes first; one that has to be answered stays', () => {
  RouteStore.push('/menu')
  const dialog = Object.assign(document.createElement('ion-modal'), {
    presented: true,
    backdropDismiss: true,
    dismiss: vi.fn(),
  })
  document.body.append(dialog)
  press()
  expect(dialog.dismiss).toHaveBeenCalledOnce()
  dialog.backdropDismiss = false
  press()
  expect(dialog.dismiss).toHaveBeenCalledOnce()
  // It is closing, and still on its way out.
  dialog.presented = false
  expect(RouteStore.currentPath).toBe('/menu')
  press()
  expect(RouteStore.currentPath).toBe('/')
})

test('a dialog of the older kit goes before the modal that it was opened from', () => {
  // `presented` stays unset here: only an explicit false counts as closing, so this modal is taken
  // as open.
  const modal = Object.assign(document.createElement('ion-modal'), {
    backdropDismiss: true,
    dismiss: vi.fn(),
  })
  const dialog = document.createElement('div')
  dialog.className = 'MuiModal-root'
  dialog.addEventListener('keydown', ({ key }) => key === 'Escape' && dialog.remove())
  modal.append(dialog)
  document.body.append(modal)
  press()
  expect([dialog.isConnected, modal.dismiss.mock.calls.length]).toEqual([false, 0])
  press()
  expect(modal.dismiss).toHaveBeenCalledOnce()
})
