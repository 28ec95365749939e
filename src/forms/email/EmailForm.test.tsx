/*
 * Drives EmailForm as a user would, in its three settings: with plain addresses and a Send button,
 * with contacts on offer, and with a host that has its own button. The sender's address comes from
 * the token in AppStore, and the confirmation is answered through DialogStore instead of a click.
 */
import { act, cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { runInAction } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { EmailForm } from './EmailForm'

const user = userEvent.setup()
/**
 * The expression matches part of the name, so whatever else a label carries, such as a star, does
 * not matter.
 */
const box = (label: string) => screen.getByRole<HTMLInputElement>('textbox', { name: new RegExp(label) })
const button = (name: string) => screen.getByRole('button', { name })
/**
 * Answering lets the waiting send go on and set state, hence act. A dialog has to be open already.
 */
const confirm = () => act(() => DialogStore.confirm(DialogStore.shown!))

beforeEach(() => {
  cleanup()
  Element.prototype.scrollIntoView = vi.fn()
  runInAction(() => (AppStore.token = { exp: 1, user_id: 11, email: 'mia@example.com' }))
})

test('an e-mail goes to all its addresses once they are right and the user is sure, and again after a failure', async () => {
  // The first call fails and later ones succeed, which covers the way back to Send as well as the
  // end.
  const onSendEmail = vi.fn().mockResolvedValueOnce({ success: false }).mockResolvedValue({ success: true })
  render(<EmailForm recipient="ann@example.com, jo" onSendEmail={onSendEmail} />)
  expect(box('Your email').value).toBe('mia@example.com')
  await user.type(box('Email subject'), 'Done')
  await user.click(button('Send'))
  expect(await screen.findByText('Invalid email.')).toBeTruthy()
  expect(DialogStore.shown).toBeUndefined()

  await user.type(box('Send to'), '@example.com')
  await user.click(button('Send'))
  // Valid fields alone send nothing; the dialog has to be confirmed first.
  expect(onSendEmail).not.toHaveBeenCalled()
  await confirm()
  expect(onSendEmail.mock.lastCall![0]).toEqual({
    recipient: 'ann@example.com, jo@example.com',
    from: 'mia@example.com',
    subject: 'Done',
    body: '',
  })
  await user.click(button('Send'))
  await confirm()
  // The button is disabled once the e-mail is sent, so this click must not open a dialog again.
  await user.click(button('Email sent'))
  expect(DialogStore.shown).toBeUndefined()
})

test('where contacts are offered, typed addresses are checked one by one and go out as one text', async () => {
  const onSendEmail = vi.fn()
  const open = (recipient: string) =>
    render(
      <EmailForm
        recipient={recipient}
        emailContactDetails={{ clientId: 1, projectId: null, supplierId: null }}
        dataManager={{ get: async () => [], hasData: () => true }}
        onSendEmail={onSendEmail}
      />,
    )
  const { unmount } = open('ann@example.com,jo')
  await user.type(box('Email subject'), 'Done')
  await user.click(button('Send'))
  expect(await screen.findByText('Invalid email.')).toBeTruthy()
  unmount()

  // There is no space after this comma, yet the text that goes out has one, since the addresses
  // are split and joined again.
  open('ann@example.com,jo@example.com')
  await user.type(box('Email subject'), 'Done')
  await user.click(button('Send'))
  await confirm()
  expect(onSendEmail.mock.lastCall![0]).toMatchObject({ recipient: 'ann@example.com, jo@example.com' })
})

test('a host with a button of its own hears of what the user changes', async () => {
  const onSendEmail = vi.fn()
  render(<EmailForm noSubmit onSendEmail={onSendEmail} />)
  expect(screen.queryByRole('button', { name: 'Send' })).toBeNull()
  // Leaves time for a call that the first rendering might cause, before checking that there was
  // none.
  await act(() => new Promise((resolve) => setTimeout(resolve, 10)))
  expect(onSendEmail).not.toHaveBeenCalled()
  await user.type(box('Email body'), 'H')
  expect(onSendEmail.mock.calls.map(([email]) => email)).toEqual([
    { recipient: '', from: 'mia@example.com', subject: '', body: 'H' },
  ])

  // Nobody has to write one; who begins one sees what it needs.
  expect(screen.queryByText(/\*$/)).toBeNull()
  await user.type(box('Send to'), 'ann@example.com')
  // Three stars for recipient, sender and subject; the body is not required. They appear because
  // the recipient is no longer empty.
  expect(screen.getAllByText(/\*$/)).toHaveLength(3)
  expect(onSendEmail.mock.lastCall![0]).toMatchObject({ recipient: 'ann@example.com', body: 'H' })
})
