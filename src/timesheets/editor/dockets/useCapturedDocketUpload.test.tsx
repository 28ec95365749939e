/*
 * Checks that a submit outlives the page that began it: saving is blocked while the photo is under
 * way, and the docket still reaches the edited timesheet after the page is gone. The upload is a
 * promise that the test resolves by hand, so the time in between can be looked at. The save
 * buttons are rendered apart from the page and therefore stay when it goes.
 */
import { ApolloProvider } from '@apollo/client/react'
import { act, render, renderHook, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { createDashboardClient } from '#/data/dashboard/client'
import { uploadCapturedDocketAttachment } from '#/data/files/pictureUploads'
import { AppStore } from '#/state/stores/AppStore'
import { emptyTimesheet } from '../../creation/creation'
import { editIdOf } from '../../editing'
import { readTimesheet, writeTimesheet } from '../../record/timesheet'
import { TimesheetSaveButtons } from '../TimesheetSaveButtons'
import { useEditing } from '../useEditing'
import { useCapturedDocketUpload } from './useCapturedDocketUpload'

vi.mock('#/data/files/pictureUploads', () => ({ uploadCapturedDocketAttachment: vi.fn() }))

it('keeps a docket whose photo is still on its way when the page is left, and sends nothing without it', async () => {
  // The hook gets this client through the provider, and looks in its cache for the timesheet
  // before it writes the docket.
  const client = (AppStore.graphClient = await createDashboardClient())
  const wrapper = ({ children }: { children: ReactNode }) => (
    <ApolloProvider client={client}>{children}</ApolloProvider>
  )
  writeTimesheet(emptyTimesheet('7', '2027-01-04'))
  let arrive!: (path: string) => void
  // A promise runs its executor at once, so arrive is set as soon as this line is done.
  vi.mocked(uploadCapturedDocketAttachment).mockReturnValue(new Promise((resolve) => (arrive = resolve)))
  const nothing = () => undefined
  render(
    <TimesheetSaveButtons disableSave={false} disableSubmit={false} onSave={nothing} onSubmit={nothing} />,
  )
  const canSave = () => !screen.getByText<HTMLIonButtonElement>('Save').disabled

  const page = renderHook(
    () => {
      useEditing('7', {})
      return useCapturedDocketUpload(editIdOf('7'), null)
    },
    { wrapper },
  )
  page.rerender()
  expect(canSave()).toBe(true)
  const image = { localUrl: 'data:,', filename: 'docket.jpg' } as never
  let submitted!: Promise<unknown>
  // The void keeps the promise from act, which would otherwise wait for an upload that only
  // arrive() can end.
  act(() => void (submitted = page.result.current.submit({ number: '12', image }, null)))
  expect(canSave()).toBe(false)
  // The page has to go before the photo arrives: in the other order the test would pass without
  // showing that the submit goes on alone.
  page.unmount()
  arrive('stored/docket.jpg')
  await act(() => submitted)
  expect(canSave()).toBe(true)
  expect(readTimesheet(editIdOf('7'))!.capturedDocket).toMatchObject({
    number: '12',
    filePath: 'stored/docket.jpg',
  })
})
