import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, test, vi } from 'vitest'
import type { SelectableEntry, SelectableItem } from '../lists/SelectableItem'
import { mergeSelectedItems } from './mergeSelectedItems'
import { SelectAllList } from './SelectAllList'

const choice = (primary: string): SelectableItem => ({ value: primary, primary })
const [a, b, c, d] = ['A', 'B', 'C', 'D'].map(choice)
const items: SelectableEntry[] = [a, { groupTitle: 'G', items: [b, c] }, d]
const names = (entries: readonly SelectableEntry[]): string[] =>
  entries.map((entry) =>
    'groupTitle' in entry ? `${entry.groupTitle}(${names(entry.items).join('')})` : String(entry.primary),
  )

beforeEach(cleanup)

test.each([
  { selected: [], shown: ['A', 'G(BC)', 'D'] },
  { selected: [c], shown: ['C', 'A', 'G(B)', 'D'] },
  { selected: [c, b], shown: ['C', 'B', 'A', 'D'] },
  { selected: [{ ...a, primary: 'A2' }], shown: ['A2', 'A', 'G(BC)', 'D'] },
])('what is chosen comes first: $shown', ({ selected, shown }) => {
  const merged = mergeSelectedItems(items, selected)
  expect(names(merged)).toEqual(shown)
  expect(merged.filter((entry) => 'isSelected' in entry)).toHaveLength(selected.length)
})

test.each([
  { selected: [], tap: 'B', chosen: ['B'] },
  { selected: [a, b], tap: 'A', chosen: ['B'] },
  { selected: [], tap: 'Select All', chosen: ['A', 'B', 'C', 'D'] },
  { selected: [a, b, c, d], tap: 'Deselect all', chosen: [] },
  // The list holds only what a search has found.
  { selected: [choice('Z'), a], tap: 'Select All', chosen: ['Z', 'A', 'B', 'C', 'D'] },
])('a tap on "$tap" leaves $chosen', async ({ selected, tap, chosen }) => {
  const onChange = vi.fn<(chosen: SelectableItem[]) => void>()
  render(<SelectAllList {...{ items, selected, onChange }} hasSelectAll />)
  await userEvent.click(screen.getByText(tap))
  expect(names(onChange.mock.calls[0][0])).toEqual(chosen)
})
