/*
 * Checks the life of the app-wide dialog from the reactive variable to its host: closing in two
 * steps, one dialog opening another, and the end of a session. `Dialog` is replaced by a plain
 * element whose accessible name tells whether it is open, and `dismissed` plays the end of its
 * closing.
 */
import { act, cleanup, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { clearSessionData } from '#/util/sessionEnd'
import type { DialogProps } from './Dialog'
import { GlobalDialog } from './GlobalDialog'
import { globalDialogDetailsVar, openGlobalDialog } from './openGlobalDialog'

/** The kit's modal without its animation: it tells of its end when the test says so. */
let dismissed: () => void = () => undefined
vi.mock('./Dialog', () => ({
  Dialog: ({ isOpen, onDidDismiss, children }: DialogProps) => {
    // Set anew at each render, so a test calls the handler of the latest one.
    dismissed = () => onDidDismiss?.(new CustomEvent('didDismiss') as never)
    return (
      <div role="dialog" aria-label={isOpen ? 'open' : 'closed'}>
        {children as ReactNode}
      </div>
    )
  },
}))
// The variable outlives a test; without the reset its dialog would show in the next one.
afterEach(() => {
  cleanup()
  globalDialogDetailsVar(null)
})

const tap = (name: string) => act(() => screen.getByText(name).click())
const open = (header: string, onClick = () => undefined as void) =>
  act(() => openGlobalDialog({ header, primaryButton: { text: 'OK', onClick } }))

test('a button closes the dialog, which keeps its texts until it has left the screen', () => {
  render(<GlobalDialog />)
  open('Delete the diary?')
  tap('OK')
  // `getByRole` throws when nothing matches, so the query is itself the check.
  screen.getByRole('dialog', { name: 'closed' })
  screen.getByText('Delete the diary?')
  act(() => dismissed())
  expect(globalDialogDetailsVar()).toBeNull()
})

test('a dialog that is opened by the button of another stays', () => {
  render(<GlobalDialog />)
  open('First', () => openGlobalDialog({ header: 'Second' }))
  tap('OK')
  // The late end of the first dialog must not clear the details of the second.
  act(() => dismissed())
  screen.getByRole('dialog', { name: 'open' })
  screen.getByText('Second')
})

test('no dialog of one user is open for the next', () => {
  // Opened before the host is mounted: the details live in the variable, not in the component.
  open('Submit the diary?')
  clearSessionData()
  render(<GlobalDialog />)
  screen.getByRole('dialog', { name: 'closed' })
})
