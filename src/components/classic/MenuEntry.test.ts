/*
 * Checks when a menu entry is shown: the table covers the settings that hide it, the last test the
 * role it asks for.
 */
import { expect, test } from 'vitest'
import { isEntryShown, type MenuEntry } from './MenuEntry'

/**
 * Hidden if the feature is 0, or if both supervisor settings are 0. With the feature at 1 and the
 * supervisors at 0 and 1, `and` has no match and `or` only one of two, so the entry shows.
 */
const siteDiary: MenuEntry['hideSettings'] = {
  and: [{ setting: 'feat_site_diary', value: 0 }],
  or: [
    { setting: 'is_project_supervisor', value: 0 },
    { setting: 'is_role_supervisor', value: 0 },
  ],
}
const items: MenuEntry['hideSettings'] = [{ setting: 'mobile_menu_hide_items', value: 1 }]

test.each([
  ['an empty list hides nothing', [], {}, true],
  ['a matching setting hides', items, { mobile_menu_hide_items: '1' }, false],
  ['settings come as numbers too', items, { mobile_menu_hide_items: 1 }, false],
  ['another value shows', items, { mobile_menu_hide_items: '0' }, true],
  ['a missing setting never matches', items, {}, true],
  ['a part that is absent hides nothing', { and: [] }, {}, true],
  ['the feature is off', siteDiary, { feat_site_diary: '0', is_project_supervisor: '1' }, false],
  [
    'no kind of supervisor',
    siteDiary,
    { feat_site_diary: '1', is_project_supervisor: '0', is_role_supervisor: '0' },
    false,
  ],
  [
    'one kind of supervisor',
    siteDiary,
    { feat_site_diary: '1', is_project_supervisor: '0', is_role_supervisor: '1' },
    true,
  ],
] as const)('%s', (_, hideSettings, settings, isShown) => {
  // Without a `permission` the empty set of roles hides nothing, so the result comes from the
  // settings alone.
  expect(isEntryShown({ hideSettings }, new Set(), settings)).toBe(isShown)
})

test('an entry for a role shows only to who holds it', () => {
  const entry = { permission: 'apporders' } as const
  expect(isEntryShown(entry, new Set(['appcontacts']), {})).toBe(false)
  expect(isEntryShown(entry, new Set(['apporders']), {})).toBe(true)
})
