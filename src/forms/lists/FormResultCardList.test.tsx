/*
 * Renders one card per case and checks its history text, its lock warning and its Delete button.
 * The signed-in user is number 11, Mia, so whatever Noah, number 13, has done or holds counts as
 * another's.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { runInAction } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import type { FormResult } from '#/data/queryapi/records'
import { AppStore } from '#/state/stores/AppStore'
import { FormResultCardList } from './FormResultCardList'

const me = { id: 11, full_name: 'Mia Torres' }
const noah = { id: 13, full_name: 'Noah Webb' }
const heldBy = (person: object) => ({ id: 1, lockedBy: { ...person, type: { id: 1, label: 'Worker' } } })

/**
 * The changes replace whole properties: a case that gives its own form without is_shareable has a
 * form that is not shared.
 */
const result = (changes: object) =>
  ({
    id: 1,
    form: { id: 602, title: 'Toolbox talk', is_shareable: true },
    status: { name: 'completed' },
    created_by: me,
    created_time: '2024-05-07T09:00:00',
    modified_by: me,
    modified_time: '2024-05-08T10:00:00',
    past_versions: [],
    client: { id: 4, label: 'Harbour Civil' },
    ...changes,
  }) as unknown as FormResult

beforeEach(() => {
  cleanup()
  runInAction(() => (AppStore.user = { user_id: 11, fullName: 'Mia Torres' } as never))
})

// An omitted isLocked or canDelete is expected to be false. The lookahead (?! \|) makes sure that
// no second deed follows the creation.
test.each<[string, object, { text: RegExp; isLocked?: boolean; canDelete?: boolean }]>([
  ['one’s own', {}, { text: /Mia Torres - May 7, 2024, 9:00 am \(Created\)(?! \|)/, canDelete: true }],
  [
    'one that somebody else has edited',
    { modified_by: noah, past_versions: [{ created_by: me }], in_progress: true },
    { text: /\(Created\) \| Noah Webb - May 8, 2024, 10:00 am \(Last Edited\)/ },
  ],
  [
    'of a form that nobody shares',
    { form: { id: 603, title: 'Plant' }, modified_by: noah, past_versions: [{ created_by: noah }] },
    { text: /\(Created\)(?! \|)/, canDelete: true },
  ],
  ['one that I hold', { is_locked: true, lock: heldBy(me) }, { text: /Toolbox/, canDelete: true }],
  [
    'one that another holds',
    { is_locked: true, lock: heldBy(noah) },
    { text: /Toolbox/, isLocked: true, canDelete: true },
  ],
  ['one whose lock has run out', { lock: heldBy(noah) }, { text: /Toolbox/, canDelete: true }],
])('%s tells its history, and whether it can be deleted', (_, changes, { text, isLocked, canDelete }) => {
  // Without onDelete the card would have no Delete button to look at.
  render(<FormResultCardList formResults={[result(changes)]} onDelete={vi.fn()} />)
  const card = screen.getByTestId('global-list-card')
  expect(card.textContent).toMatch(text)
  expect(card.textContent).toContain('Harbour Civil')
  // A lock record alone is not enough: the case without is_locked expects no warning, though Noah
  // is named as holder.
  expect(card.textContent!.includes('Worker Noah Webb is editing this form.')).toBe(!!isLocked)
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Delete' }).disabled).toBe(!canDelete)
})
