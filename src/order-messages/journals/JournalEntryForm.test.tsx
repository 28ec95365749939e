import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { JournalEntryForm } from './JournalEntryForm'

/** The server's answer, when the test says so. */
const answers = vi.hoisted((): ((answer: { success: boolean }) => void)[] => [])
vi.mock('#/data/queryapi/writes/orderJournals', () => ({
  addOrderJournal: () => new Promise((resolve) => answers.push(resolve)),
}))

test('nothing is added to a message while it is sent, and all of it is there when that fails', async () => {
  const onClose = vi.fn<() => void>()
  render(<JournalEntryForm identifier={1} onJournalSubmit={() => undefined} onClose={onClose} />)
  const text = screen.getByRole<HTMLTextAreaElement>('textbox')
  const isOpen = () => !text.closest('[inert]')
  fireEvent.change(text, { target: { value: 'Gate 1 is shut' } })
  fireEvent.click(screen.getByText('Add'))
  await waitFor(() => expect([answers.length, isOpen()]).toEqual([1, false]))
  answers[0]!({ success: false })
  await waitFor(() => expect(isOpen()).toBe(true))
  expect([text.value, onClose.mock.calls]).toEqual(['Gate 1 is shut', []])
})
