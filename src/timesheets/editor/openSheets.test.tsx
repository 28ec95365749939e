/*
 * Checks that an open sheet holds off what the server answers, and that closing it lets the answer
 * in if nothing was changed. Both tests begin with openSheet(), which writes a first answer,
 * starts editing, opens the sheet and then writes a second answer with the same work under another
 * id. They differ in whether the entry is changed before the sheet closes.
 */
import { ApolloProvider } from '@apollo/client/react'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it } from 'vitest'
import { createDashboardClient } from '#/data/dashboard/client'
import { AppStore } from '#/state/stores/AppStore'
import { emptyTimesheet } from '../creation/creation'
import { editIdOf } from '../editing'
import { setTimesheetActivities } from '../record/edits'
import { makeLabour } from '../record/entries'
import { readTimesheet, writeTimesheet } from '../record/timesheet'
import { useOpenSheet } from './openSheets'
import { useEditing } from './useEditing'

const id = '7'
const day = '2027-01-04'
const activity = {
  __typename: 'Activity',
  id: 'a',
  activityId: 1,
  name: 'Formwork',
  sortOrder: 1,
  isPayable: true,
  isSystem: false,
  unitOfMeasureLabel: null,
  externalId: null,
  projects: [],
} as never

/** The server has the same work by another id since each save. */
const answer = (entryId: string) =>
  writeTimesheet({
    ...emptyTimesheet(id, day),
    activities: [{ ...makeLabour(`${day}T07:00:00Z`, `${day}T15:00:00Z`, activity), id: entryId }],
  })
/**
 * Reads the copy that is edited, under its own id, whereas answer() writes to the timesheet under
 * the plain one.
 */
const entries = () => readTimesheet(editIdOf(id))!.activities!

/** Opens the timesheet, and then one of its sheets, while the server answers. */
async function openSheet() {
  const client = (AppStore.graphClient = await createDashboardClient())
  const wrapper = ({ children }: { children: ReactNode }) => (
    <ApolloProvider client={client}>{children}</ApolloProvider>
  )
  answer('before')
  const page = renderHook(
    ({ isOpen }) => {
      useOpenSheet(isOpen)
      useEditing(id, {})
    },
    { wrapper, initialProps: { isOpen: false } },
  )
  // Taken before the second answer, as a real sheet would hold the entry it was opened for.
  const [edited] = entries()
  page.rerender({ isOpen: true })
  await act(async () => answer('after'))
  return { edited: edited!, close: () => page.rerender({ isOpen: false }) }
}

it('an open sheet changes the entry for which it was opened, whatever the server answers meanwhile', async () => {
  const { edited, close } = await openSheet()
  act(() => setTimesheetActivities(editIdOf(id), entries(), { ...edited, endAt: `${day}T13:00:00` }))
  close()
  // One entry that ends at 13:00 shows that the change replaced its entry: it was neither added
  // beside it nor lost to the 15:00 of the second answer.
  expect(entries().map(({ endAt }) => endAt?.slice(11, 16))).toEqual(['13:00'])
})

it('a sheet that was closed without a change leaves the timesheet as the server has it by now', async () => {
  const { close } = await openSheet()
  // The second answer is in by now, yet the old id is still there, because the sheet is open.
  expect(entries()[0]!.id).toBe('before~edit')
  close()
  expect(entries()[0]!.id).toBe('after~edit')
})
